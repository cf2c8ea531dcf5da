/*
 * Runs a game state through a script object that is made anew on entering and passed to its own
 * functions on entering and leaving.
 */
#include "scripted/GameLuaState.h"

#include "engine/object/ClassBuilder.h"
#include "scripted/ConditionFacade.h"
#include "scripted/LuaFacade.h"

namespace halcyon {

void GameLuaState::OnStateEnter() {
    m_OnExitFunc = nullptr;  // of the last time, should this one fail
    m_LuaTable = LuaFacade::NewTable("GameState." + GetName());
    m_OnExitFunc = m_LuaTable->GetFunction("OnStateExit");
    // The exit function is already kept here, so it can run even if entering fails.
    if (const Ptr<ScriptFunction> enter = m_LuaTable->GetFunction("OnStateEnter")) enter->Call(m_LuaTable);
    ConditionFacade::Init();
}

void GameLuaState::OnStateExit() {
    if (m_OnExitFunc) m_OnExitFunc->Call(m_LuaTable);
}

HALCYON_DESCRIBE(GameLuaState) {
    type.Constructor<>();
}

}  // namespace halcyon
