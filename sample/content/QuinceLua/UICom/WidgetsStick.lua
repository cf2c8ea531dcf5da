-- A joystick, or the keys, move a dot. A touch that ends on "Cancel" takes its way back.
local COLOURS = {Color(0.56, 0.89, 0.88, 1), Color(0.96, 0.61, 0.69, 1), Color(1, 0.83, 0.37, 1)}
local HINT = "Push the stick, or use the arrow keys"

local WidgetsStick = Class("WidgetsStick")

function WidgetsStick:OnInitComponent(page)
    local stick, info, dot = page:GetUI("Joystick"), page:GetUI("Info"), page:GetUI("Dot")
    local place, start, colour = dot.transform, nil, 1
    info.text = HINT

    stick:SetOnMoveCallback(function(joystick)
        local field, from = place.parent.rect, place.anchoredPosition
        local function within(value, size) return math.max(math.min(value, size / 2 - 40), 40 - size / 2) end
        place.anchoredPosition = Vector2(within(from.x + joystick.axisX.axisSpeedValue, field.width),
                                         within(from.y + joystick.axisY.axisSpeedValue, field.height))
    end)
    stick:SetOnTouchStartCallback(function() start = place.anchoredPosition end)
    stick:SetOnCancelingStateCallback(function(_, isCanceling) info.text = isCanceling and "Let go to return" or HINT end)
    stick:SetOnTouchCancelCallback(function() place.anchoredPosition, info.text = start, HINT end)
    page:GetUI("Paint"):SetClickCallback(function()
        colour = colour % #COLOURS + 1
        dot.color = COLOURS[colour]
    end)
end

return WidgetsStick
