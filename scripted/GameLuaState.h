#pragma once

#include "engine/script/ScriptObjects.h"
#include "framework/state/BaseState.h"

namespace halcyon {

/// A state of the game that a script runs: "LoginState" is a new object of the module "GameState.LoginState"
/// each time it is entered. The script may have the functions OnStateEnter and OnStateExit.
class GameLuaState final : public BaseState {
    HALCYON_CLASS(GameLuaState, BaseState)
protected:
    void OnStateEnter() override;
    void OnStateExit() override;
    void OnRelease() override { OnStateExit(); }

private:
    Ptr<ScriptTable> m_LuaTable;
    Ptr<ScriptFunction> m_OnExitFunc;
};

}  // namespace halcyon
