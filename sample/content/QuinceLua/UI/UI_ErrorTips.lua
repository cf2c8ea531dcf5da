-- Floats over everything for a moment and shows its parameter.

local SECONDS = 2.5

local UI_ErrorTips = Class("UI_ErrorTips")

function UI_ErrorTips:OnSetParent(config)
    config.uiLayer = UILayer.Alert
    config.uiType = UIType.other
end

function UI_ErrorTips:InitWindow(window)
    self.window = window
end

function UI_ErrorTips:OnSetParam(text)
    self.text = text
end

function UI_ErrorTips:OnOpenWindow()
    self.window:GetUI("Text"):SetData(self.text)
    self:StopTimer()
    self.timer = TimeFacade.CallLater(SECONDS, function() XUIManager.CloseWindow("UI_ErrorTips") end)
end

function UI_ErrorTips:StopTimer()
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.timer = nil
end
UI_ErrorTips.OnCloseWindow = UI_ErrorTips.StopTimer

return UI_ErrorTips
