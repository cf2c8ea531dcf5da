/*
 * Owns the state machine for the game at large and opens it to scripts. The launch state and the
 * Lua start-up state are registered here, while the scripts add their own under the remaining
 * names.
 */
#include "app/GameStateManager.h"

#include "app/LaunchState.h"
#include "engine/object/ClassBuilder.h"
#include "scripted/GameLuaState.h"

namespace halcyon {

GameStateManager::GameStateManager() {
    RegisterState(GameStateName::LaunchState, Make<LaunchState>());
    RegisterState(GameStateName::LuaInitState, Make<GameLuaState>());
}

void GameStateManager::RegisterState(const std::string& name, const Ptr<BaseState>& state) {
    m_StateMachine->RegisterState(name, state);
}
void GameStateManager::ChangeState(const std::string& name) {
    if (name != GetCurrentStateName()) m_StateMachine->ChangeState(name);
}

HALCYON_DESCRIBE(GameStateName) {
    // Each constant has its own name as its value, so scripts and code use the same key.
    for (const char* name : {LaunchState, LuaInitState, LoginState, RoleCreateState, GameState})
        type.Constant(name, name);
}

HALCYON_DESCRIBE(GameStateManager) {
    // ChangeState is also a template; the typed pointer picks the version that takes a name.
    void (GameStateManager::*const changeState)(const std::string&) = &GameStateManager::ChangeState;
    DescribeSingleton(type)
        .Method("RegisterState", &GameStateManager::RegisterState)
        .Method("ChangeState", changeState)
        .Method("UpdateMachine", &GameStateManager::UpdateMachine)
        .Method("GetCurrentStateName", &GameStateManager::GetCurrentStateName);
}

}  // namespace halcyon
