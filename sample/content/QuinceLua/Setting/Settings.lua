-- The player's choices, kept from run to run as whole numbers.

local function switch(apply)
    return function(number) apply(number ~= 0) end
end

local SETTINGS = {
    -- The launch has stored a language before any script runs, and reads it from this key.
    Language = {key = "LanguageTypePrefKey", default = 1, apply = SettingFacade.SetLanguageType},
    -- The client reads this key and the other one of its kind at its start.
    Sound = {key = "CsSoundVolumeStatePrefKey", default = 1, apply = function(number)
        PPFacade.SetInt("CsMusicVolumeStatePrefKey", number)
        AudioFacade.SetSoundMute(number == 0)
        AudioFacade.SetMusicMute(number == 0)
    end},
    FrameRate = {default = 60, apply = SettingFacade.SetFrame},
    OtherTitles = {default = 1, apply = switch(SettingFacade.SetOtherPlayerTitleState)},
    OtherModels = {default = 1, apply = switch(SettingFacade.SetOtherPlayerModelShowState)},
    OtherEffects = {default = 1, apply = switch(SettingFacade.SetOtherPlayerEffectState)},
    OtherPets = {default = 1, apply = switch(SettingFacade.SetOtherPlayerPetState)},
}

local Settings = {LANGUAGES = {"简体中文", "繁體中文", "English", "한국어", "ไทย", "Indonesia", "Tiếng Việt"}}

function Settings.Get(name)
    return PPFacade.GetInt(SETTINGS[name].key or name, SETTINGS[name].default)
end

function Settings.Set(name, number)
    PPFacade.SetInt(SETTINGS[name].key or name, number)
    SETTINGS[name].apply(number)
end

function Settings.ApplyAll()
    for name, setting in pairs(SETTINGS) do setting.apply(Settings.Get(name)) end
end

return Settings
