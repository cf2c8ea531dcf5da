-- The first state that scripts run. The content is up to date and every table can be read; the launch screen still
-- covers the picture.

local LuaInitState = Class("LuaInitState")

function LuaInitState:OnStateEnter()
    ModuleFacade.InitModule()
    require("Game.World").Init()
    require("Game.Home").Init()
    require("Game.Yard").Init()
    require("Game.Guide").Init()
    require("Game.Greeting").Init()
    require("Game.Bag").Init()
    require("Setting.Settings").ApplyAll()
    require("Net.ErrorTips").Init()
    require("Net.Line").Init()
    if GameConsts.ShowDebug then require("Game.GmButtons").Init() end

    local states = GameStateManager.Instance
    for _, name in ipairs({GameStateName.LoginState, GameStateName.RoleCreateState, GameStateName.GameState}) do
        states:RegisterState(name, GameLuaState())
    end
    UI_Launch.Close()
    states:ChangeState(GameStateName.LoginState)
end

return LuaInitState
