-- The player's choices, kept from run to run as whole numbers.

local function switch(apply)
    return function(number) apply(number ~= 0) end
end

local SETTINGS = {
    -- The launch has stored a language before any script runs, and reads it from this key.
    Language = {key = "LanguageTypePrefKey", default = 1, apply = SettingFacade.SetLanguageType},
    FrameRate = {default = 60, apply = SettingFacade.SetFrame},
    OtherTitles = {default = 1, apply = switch(SettingFacade.SetOtherPlayerTitleState)},
    OtherModels = {default = 1, apply = switch(SettingFacade.SetOtherPlayerModelShowState)},
    OtherEffects = {default = 1, apply = switch(SettingFacade.SetOtherPlayerEffectState)},
    OtherPets = {default = 1, apply = switch(SettingFacade.SetOtherPlayerPetState)},
}

local LANGUAGE_COUNT = 7

local Settings = {}

function Settings.Get(name)
    return PPFacade.GetInt(SETTINGS[name].key or name, SETTINGS[name].default)
end

function Settings.Set(name, number)
    PPFacade.SetInt(SETTINGS[name].key or name, number)
    SETTINGS[name].apply(number)
end

function Settings.NextLanguage()
    Settings.Set("Language", Settings.Get("Language") % LANGUAGE_COUNT + 1)
end

function Settings.ApplyAll()
    for name, setting in pairs(SETTINGS) do setting.apply(Settings.Get(name)) end
end

return Settings
