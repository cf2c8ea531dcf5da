-- The first state that scripts run. The content is up to date and every table can be read; the launch screen still
-- covers the picture.

local LuaInitState = Class("LuaInitState")

function LuaInitState:OnStateEnter()
    UI_Launch.Close()
    XUIManager.OpenWindow("UI_LoginIn")
end

return LuaInitState
