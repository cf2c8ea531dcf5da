-- Covers everything until the next scene is ready. While it fades it still takes the taps: after a journey another button lies
-- under the finger.

local Line = require("Net.Line")
local World = require("Game.World")

local FADING = 0.4   -- seconds
local PATIENCE = 15  -- likewise, without progress; then the player may give up

local UI_Loading = Class("UI_Loading")

function UI_Loading:OnSetParent(config)
    config.uiLayer = UILayer.Top
    config.uiType = UIType.fullScreen
    config.cacheTime = math.huge
end

function UI_Loading:InitWindow(window)
    self.window, self.group = window, window.object:GetComponent("CanvasGroup")
    self.place = window.transform:Find("Place").object:GetComponent("Label")
    self.bar = window.transform:Find("Bar").object:GetComponent("Slider")
    window:GetUI("Leave"):SetClickCallback(Line.AskToLeave)
end

function UI_Loading:OnOpenWindow()
    self.window.IsFullScreen, self.group.alpha = true, 1
    self.place.text = World.GetPlaceName()
    World.onProgress = function() self:ShowProgress() end
    World.onReady = function() self:Fade() end
    self:ShowProgress()
end

function UI_Loading:ShowProgress()
    if self.timer and self.bar.value == World.progress then return end
    self:StopWaiting()
    self.bar.value = World.progress
    self.timer = TimeFacade.CallLater(PATIENCE, function() self.window:GetUI("Leave").object:SetActive(true) end)
end

function UI_Loading:StopWaiting()
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.timer = nil
    self.window:GetUI("Leave").object:SetActive(false)
end

function UI_Loading:Fade()
    self:StopWaiting()
    self.window.IsFullScreen = false  -- the world is drawn again
    self.fading = XTween.DOFade(self.group, 0, FADING, 0, function() XUIManager.CloseWindow("UI_Loading") end)
end

function UI_Loading:OnCloseWindow()
    World.onProgress, World.onReady = nil, nil
    self:StopWaiting()
    XTween.KillTween(self.fading)
end

return UI_Loading
