-- The title screen. Nothing is connected.

local LoginState = Class("LoginState")

function LoginState:OnStateEnter()
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_LoginIn")
end

return LoginState
