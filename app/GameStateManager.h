#pragma once

#include "framework/modules/TSingleton.h"
#include "framework/state/StateMachine.h"

namespace halcyon {

struct GameStateName {
    HALCYON_PLAIN(GameStateName)
    static constexpr const char* LaunchState = "LaunchState";
    static constexpr const char* LuaInitState = "LuaInitState";
    // The scripts register these.
    static constexpr const char* LoginState = "LoginState";
    static constexpr const char* RoleCreateState = "RoleCreateState";
    static constexpr const char* GameState = "GameState";
};

/// What the game is doing at large. It begins with the launch; after that the scripts decide.
class GameStateManager final : public TSingleton<GameStateManager> {
    HALCYON_CLASS(GameStateManager, Counted)
public:
    GameStateManager();

    void RegisterState(const std::string& name, const Ptr<BaseState>& state);
    void ChangeState(const std::string& name);  ///< nothing happens when it is the current one
    /// The state of that class's name, which is entered anew when it is the current one.
    template <class State>
    void ChangeState() {
        m_StateMachine->ChangeState<State>();
    }
    void UpdateMachine() { m_StateMachine->UpdateMachine(); }
    std::string GetCurrentStateName() const { return m_StateMachine->GetCurrentStateName(); }

private:
    const Ptr<StateMachine> m_StateMachine = Make<StateMachine>();
};

}  // namespace halcyon
