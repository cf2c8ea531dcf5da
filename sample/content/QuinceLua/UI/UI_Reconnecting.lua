-- Why the player has to wait. He may go back to the title screen instead; at the login he is there already.

local Line = require("Net.Line")

local SUDDEN = 1000  -- milliseconds in which it takes no tap, for it opens by itself under a finger that plays

local UI_Reconnecting = Class("UI_Reconnecting")

function UI_Reconnecting:OnSetParent(config)
    config.uiLayer = UILayer.Alert  -- above the busy overlay
end

function UI_Reconnecting:InitWindow(window)
    self.text, self.label = window:GetUI("Text"), window:GetUI("Label")
    window:GetUI("Cancel"):SetClickCallback(function()
        if TimeUtil.GetClientMs() - self.openedAt < SUDDEN then return end
        if Line.role then Line.AskToLeave() else Line.Leave() end
    end)
end

function UI_Reconnecting:OnOpenWindow()
    self.openedAt = TimeUtil.GetClientMs()
    self.text:SetData(LangFacade.GetLang(Line.notice))
    self.label:SetData(LangFacade.GetLang(Line.role and "net_to_title" or "net_cancel"))
end

return UI_Reconnecting
