/*
 * Passes questions about conditions on to functions of a script module. Init looks these up by
 * name and keeps them; the public methods then call them through Ask, which logs an error where a
 * function is absent.
 */
#include "scripted/ConditionFacade.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "scripted/LuaFacade.h"

namespace halcyon {

void ConditionFacade::Init() {
    const Ptr<ScriptTable> rules = LuaFacade::GetTable("Condition2.ConditionFacade2");
    // A repeated Init replaces all three, so that calls go to the functions of the current
    // scripts.
    for (Function* function : {&s_IsFit, &s_Register, &s_UnRegister})
        function->function = rules->GetFunction(function->name);
}

template <class R, class A>
R ConditionFacade::Function::Ask(int conditionId, const A& argument) const {
    if (function) return function->Call<R>(conditionId, argument);
    XLogger::LogError("The scripts have no " + std::string(name) + " to ask for condition " +
                      std::to_string(conditionId));
    // This is false for isFit and nothing for the other two, so the caller carries on.
    return R();
}

bool ConditionFacade::isFit(int conditionId, const Value& target) {
    // Ids below 1 are settled before the scripts are asked, so they hold even ahead of Init.
    return conditionId < 1 || s_IsFit.Ask<bool>(conditionId, target);
}
void ConditionFacade::RegisterCondition(int conditionId, const WhenChanged& callback) {
    s_Register.Ask<void>(conditionId, callback);
}
void ConditionFacade::UnRegisterCondition(int conditionId, const WhenChanged& callback) {
    s_UnRegister.Ask<void>(conditionId, callback);
}

HALCYON_DESCRIBE(ConditionFacade) {
    type.Method("Init", &ConditionFacade::Init)
        .Method("isFit", &ConditionFacade::isFit, nullptr)
        .Method("RegisterCondition", &ConditionFacade::RegisterCondition)
        .Method("UnRegisterCondition", &ConditionFacade::UnRegisterCondition);
}

}  // namespace halcyon
