#pragma once

#include "engine/script/ScriptObjects.h"

namespace halcyon {

/// Design rows name conditions by id. The rules behind them live in the scripts, in the module
/// "Condition2.ConditionFacade2"; this is how the game asks.
class ConditionFacade {
    HALCYON_PLAIN(ConditionFacade)

    /// Takes the functions of that module. Whenever a script-driven game state begins, this runs again.
    static void Init();

    /// Ids below 1 stand for no condition, which always holds. The target is an object or an entity's id.
    /// Before `Init` no condition holds, and an error is logged.
    static bool isFit(int conditionId, const Value& target = {});

    /// Called whenever the answer changes, until the same callback is handed in again.
    using WhenChanged = Callback<void(bool isFit)>;
    static void RegisterCondition(int conditionId, const WhenChanged& callback);
    static void UnRegisterCondition(int conditionId, const WhenChanged& callback);

private:
    struct Function {
        const char* name;
        Ptr<ScriptFunction> function;

        template <class R, class A>
        R Ask(int conditionId, const A& argument) const;
    };
    static inline Function s_IsFit{"isFit"}, s_Register{"RegisterConditionChange"},
        s_UnRegister{"UnRegisterCondition"};
};

}  // namespace halcyon
