-- A role is logged in, and the server leads it through the world. The state lasts while a broken line comes back.

local World = require("Game.World")

local GameState = Class("GameState")

function GameState:OnStateExit()
    World.Leave()
end

return GameState
