-- The stick, which also follows the arrow keys and WASD. Its MoveControl does the walking.

local UI_Joystick = Class("UI_Joystick")

function UI_Joystick:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
end

return UI_Joystick
