-- Floats below the windows of a story and takes all touches. Its two bars frame the scene.

local UI_Mask = Class("UI_Mask")

function UI_Mask:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
    config.uiType = UIType.other
end

return UI_Mask
