-- What the pages of UI_Widgets trade in: good number 1, 2, ... is always the same one.
local KINDS = {"Potion", "Shell", "Gem", "Apple", "Key"}
local QUALITIES = {"Plain", "Fine", "Old", "Rare", "Tiny", "Royal", "Lucky"}

local ICONS = {}
for _, kind in ipairs(KINDS) do ICONS[kind] = ResFacade.LoadSpriteByPath("UI/Widgets/" .. kind .. ".png") end

return function(number)
    local kind = KINDS[(number * 3 + number // 7) % #KINDS + 1]
    return {
        number = number, kind = kind, name = QUALITIES[number % #QUALITIES + 1] .. " " .. kind:lower(),
        icon = ICONS[kind], count = number * 37 % 99 + 1,
    }
end
