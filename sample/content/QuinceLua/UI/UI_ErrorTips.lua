-- Floats over everything for a moment and shows its parameter: a text, or a row of a text and its picture. The middle of
-- the screen's upper edge is its own, so it covers neither a window nor the HUD.

local SECONDS = 2.5

local UI_ErrorTips = Class("UI_ErrorTips")

function UI_ErrorTips:OnSetParent(config)
    config.uiLayer = UILayer.Alert
    config.uiType = UIType.other
end

function UI_ErrorTips:InitWindow(window)
    self.window = window
end

function UI_ErrorTips:OnSetParam(tip)
    self.text, self.picture = tip, nil
    if type(tip) == "userdata" then self.text, self.picture = tip:GetItemAt(0), tip:GetItemAt(1) end
end

function UI_ErrorTips:OnOpenWindow()
    local text, picture = self.window:GetUI("Text"), self.window.transform:Find("Panel/Picture").object
    text:SetData(self.text)
    picture:SetActive(self.picture ~= nil)
    if self.picture then
        picture:GetComponent("Image").sprite = self.picture
        picture.transform.localPosition = Vector3(-text.object:GetComponent("Label").preferredWidth / 2 - 44, 0)
    end
    self:StopTimer()
    self.timer = TimeFacade.CallLater(SECONDS, function() XUIManager.CloseWindow("UI_ErrorTips") end)
end

function UI_ErrorTips:StopTimer()
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.timer = nil
end
UI_ErrorTips.OnCloseWindow = UI_ErrorTips.StopTimer

return UI_ErrorTips
