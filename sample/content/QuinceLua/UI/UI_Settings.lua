-- What a player may choose. Each choice holds at once.

local Row = require("Core.Base.Row")
local Settings = require("Setting.Settings")

local RATES = {30, 60, 120}

local UI_Settings = Class("UI_Settings")

function UI_Settings:OnSetParent(config)
    config.uiLayer = UILayer.PopUp
end

function UI_Settings:InitWindow(window)
    local shows = {}  -- each brings one widget up to date
    self.show = function() for _, show in ipairs(shows) do show() end end

    local function slider(name, get, set)
        local widget = window:GetUI(name)
        shows[#shows + 1] = function() widget:SetData(get()) end
        widget:SetChangeCallback(function(value) set(math.floor(value + 0.5)) end)
    end
    local function switch(name, setting, isOff)
        local widget = window:GetUI(name)
        shows[#shows + 1] = function() widget:SetSelect((Settings.Get(setting) == 0) == isOff) end
        widget:SetSwitchCallback(function() Settings.Set(setting, widget:GetSelect() ~= isOff and 1 or 0) end)
    end
    local function choices(name, texts, getChosen, choose)
        local list, rows = window:GetUI(name), XUIDataList()
        for _, text in ipairs(texts) do rows:Add(Row(nil, text)) end
        list:SetData(rows)
        shows[#shows + 1] = function() list:SetSelectIndex(getChosen() - 1) end
        list:SetToggleCallback(function(choice)
            choose(choice.index + 1)
            return true
        end)
    end

    slider("Music", AudioFacade.GetMusicVolume, AudioFacade.SetMusicVolume)
    slider("Sounds", AudioFacade.GetSoundVolume, AudioFacade.SetSoundVolume)
    switch("Mute", "Sound", true)
    for _, name in ipairs({"Titles", "Models", "Effects", "Pets"}) do switch(name, "Other" .. name, false) end

    local function getRate()
        local rate = 1
        for i, each in ipairs(RATES) do
            if each <= Settings.Get("FrameRate") then rate = i end
        end
        return rate
    end
    choices("Rates", RATES, getRate, function(i) Settings.Set("FrameRate", RATES[i]) end)
    choices("Languages", Settings.LANGUAGES, SettingFacade.GetLanguageType, function(i) Settings.Set("Language", i) end)
    window:GetUI("Done"):SetClickCallback(function() XUIManager.CloseWindow("UI_Settings") end)
end

function UI_Settings:RegistWindow()
    SettingFacade.AddLanguageTypeSettingDataChangedEvent(self.show)
end

function UI_Settings:UnRegistWindow()
    SettingFacade.RemoveLanguageTypeSettingDataChangedEvent(self.show)
end

function UI_Settings:OnOpenWindow()
    self.show()
end

-- This writes the other choices, too, which may have failed before.
function UI_Settings:OnCloseWindow()
    if not AudioFacade.SaveVolume() then XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("main_not_kept")) end
end

return UI_Settings
