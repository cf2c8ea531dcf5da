#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/script/ScriptObjects.h"
#include "game/play/parts/states/EntityState.h"
#include "scripted/LuaFacade.h"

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

void ActorLuaState::OnStateEnter() {
    GameEntity& owner = GetOwner();
    if (owner.IsRelease()) return;
    const Ptr<ScriptTable> script = m_LuaTable = LuaFacade::NewTable("Game.ActorState." + GetName());
    const Ref<ActorLuaState> self = this;
    script->Set("m_Entity", &owner);
    script->Set("ChangeState", Callback([self](const std::string& name, std::optional<Value> parameter) {
                    if (self) self.Get()->ChangeState(name, parameter.value_or(Value()));
                }));
    script->Set("CallLater", Callback([self, entry = m_Entry](float seconds, const Callback<void()>& action) {
                    if (self && self.Get()->m_Entry == entry) self.Get()->CallLater(seconds, action);
                }));
    script->Set("m_Param", GetParam());
    m_OnExitFunc = script->GetFunction("OnStateExit");
    if (const Ptr<ScriptFunction> enter = script->GetFunction("OnStateEnter")) enter->Call(script);
}

void ActorLuaState::OnStateExit() {
    ++m_Entry;
    const Ptr<ScriptTable> script = std::exchange(m_LuaTable, nullptr);
    if (const Ptr<ScriptFunction> exit = std::exchange(m_OnExitFunc, nullptr)) exit->Call(script);
}

HALCYON_DESCRIBE(ActorLuaState) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
