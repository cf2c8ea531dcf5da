-- The server has been silent for a moment. The player may wait, or go back to the title screen; at the login he is there already.

local Line = require("Net.Line")

local UI_Reconnecting = Class("UI_Reconnecting")

function UI_Reconnecting:OnSetParent(config)
    config.uiLayer = UILayer.Alert  -- above the busy overlay
end

function UI_Reconnecting:InitWindow(window)
    self.text, self.label = window:GetUI("Text"), window:GetUI("Label")
    window:GetUI("Cancel"):SetClickCallback(Line.Leave)
end

function UI_Reconnecting:OnOpenWindow()
    self.text:SetData(LangFacade.GetLang(Line.role and "net_reconnecting" or "net_busy"))
    self.label:SetData(LangFacade.GetLang(Line.role and "net_to_title" or "net_cancel"))
end

return UI_Reconnecting
