-- What a player may choose. Each choice holds at once.

local Row = require("Core.Base.Row")
local Settings = require("Setting.Settings")

local RATES = {30, 60, 120}

local UI_Settings = Class("UI_Settings")

function UI_Settings:OnSetParent(config)
    config.uiLayer = UILayer.PopUp
end

function UI_Settings:InitWindow(window)
    local function slider(name, get, set)
        local widget = window:GetUI(name)
        widget:SetData(get())
        widget:SetChangeCallback(function(value) set(math.floor(value + 0.5)) end)
    end
    local function switch(name, setting, isOff)
        local widget = window:GetUI(name)
        widget:SetSelect((Settings.Get(setting) == 0) == isOff)
        widget:SetSwitchCallback(function() Settings.Set(setting, widget:GetSelect() ~= isOff and 1 or 0) end)
    end
    local function choices(name, texts, chosen, choose)
        local list, rows = window:GetUI(name), XUIDataList()
        for _, text in ipairs(texts) do rows:Add(Row(nil, text)) end
        list:SetData(rows)
        list:SetSelectIndex(chosen - 1)
        list:SetToggleCallback(function(choice)
            choose(choice.index + 1)
            return true
        end)
    end

    slider("Music", AudioFacade.GetMusicVolume, AudioFacade.SetMusicVolume)
    slider("Sounds", AudioFacade.GetSoundVolume, AudioFacade.SetSoundVolume)
    switch("Mute", "Sound", true)
    for _, name in ipairs({"Titles", "Models", "Effects", "Pets"}) do switch(name, "Other" .. name, false) end

    local rate = 1
    for i, each in ipairs(RATES) do
        if each <= Settings.Get("FrameRate") then rate = i end
    end
    choices("Rates", RATES, rate, function(i) Settings.Set("FrameRate", RATES[i]) end)
    choices("Languages", Settings.LANGUAGES, Settings.Get("Language"), function(i) Settings.Set("Language", i) end)
    window:GetUI("Done"):SetClickCallback(function() XUIManager.CloseWindow("UI_Settings") end)
end

function UI_Settings:OnCloseWindow()
    AudioFacade.SaveVolume()
end

return UI_Settings
