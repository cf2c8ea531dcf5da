-- A window inside of UI_Main.

local UI_News = Class("UI_News")

function UI_News:InitWindow(window)
    window:GetUI("Ok"):SetClickCallback(function() window:CloseWindow() end)
end

return UI_News
