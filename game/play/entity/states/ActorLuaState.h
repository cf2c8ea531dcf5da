#pragma once

#include "engine/script/ScriptObjects.h"
#include "game/play/entity/states/EntityState.h"

namespace halcyon {

/// A state of an entity that a script runs: registered as "Dance", it is a new object of the module
/// "Game.ActorState.Dance" each time it is entered. The script may have the functions OnStateEnter and
/// OnStateExit, and finds in its object:
///
///     m_Entity, m_Param
///     ChangeState(name, parameter)    both without self
///     CallLater(seconds, action)      ends when the state is left
class ActorLuaState final : public EntityState {
    HALCYON_CLASS(ActorLuaState, EntityState)
public:
    using Super::Super;

private:
    void OnStateEnter() override;
    void OnStateExit() override;
    void OnRelease() override { OnStateExit(); }

    Ptr<ScriptTable> m_LuaTable;  // only while it is entered: it holds the entity
    Ptr<ScriptFunction> m_OnExitFunc;
    unsigned m_Entry = 0;  // moves on at every exit
};

}  // namespace halcyon
