-- A role is logged in. The state lasts while a broken line comes back.

local Line = require("Net.Line")

local GameState = Class("GameState")

function GameState:OnStateEnter()
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_Main", Line.role and Line.role.name)
end

return GameState
