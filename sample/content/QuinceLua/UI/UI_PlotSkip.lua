-- Floats above the windows of a story, and ends it.

local Story = require("Game.Story")

local UI_PlotSkip = Class("UI_PlotSkip")

function UI_PlotSkip:OnSetParent(config)
    config.uiLayer = UILayer.Top
    config.uiType = UIType.other
end

function UI_PlotSkip:InitWindow(window)
    window:GetUI("Skip"):SetClickCallback(Story.Skip)
end

-- No marker stays in the picture.
function UI_PlotSkip:OnOpenWindow()
    ModuleFacade.GetModule("SelectorModule"):Clear()
end

return UI_PlotSkip
