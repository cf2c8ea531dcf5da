-- The server has accepted the account; the player picks a role or makes one.

local RoleCreateState = Class("RoleCreateState")

function RoleCreateState:OnStateEnter()
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_Roles")
    require("Game.World").LoadWindows()
end

return RoleCreateState
