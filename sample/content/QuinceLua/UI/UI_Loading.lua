-- Covers everything until the next scene is ready.

local World = require("Game.World")

local UI_Loading = Class("UI_Loading")

function UI_Loading:OnSetParent(config)
    config.uiLayer = UILayer.Top
    config.uiType = UIType.fullScreen
    config.cacheTime = math.huge
end

function UI_Loading:InitWindow(window)
    self.place = window.transform:Find("Place").object:GetComponent("Label")
    self.bar = window.transform:Find("Bar").object:GetComponent("Slider")
end

function UI_Loading:OnOpenWindow()
    self.place.text = World.GetPlaceName()
    World.onProgress = function() self.bar.value = World.progress end
    World.onProgress()
end

function UI_Loading:OnCloseWindow()
    World.onProgress = nil
end

return UI_Loading
