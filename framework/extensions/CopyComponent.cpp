/*
 * Copies one component into another by running script getters and setters against each other on
 * the script stack, then copying stored fields. It goes from the exact class up to, but not
 * including, Component. The caller's stack values are set aside meanwhile and put back under the
 * result.
 */
#include "framework/extensions/CopyComponent.h"

#include <algorithm>
#include <exception>

#include "engine/script/ScriptStack.h"

namespace halcyon {
namespace {

// Looks only among the members of this one class, so a setter whose getter is declared at another
// level is skipped.
const Member* FindGetter(const Type& type, std::string_view name) {
    const auto& members = type.GetOwnMembers();
    const auto getter = std::ranges::find_if(members, [&](const Member& member) {
        return member.kind == Member::Kind::Getter && member.name == name;
    });
    return getter == members.end() ? nullptr : &*getter;
}

/// References point where they pointed.
struct PlainCopier final : FieldCopier {
    Object* Translate(Object* target) override { return target; }
};

}  // namespace

void PushCopyOf(ScriptStack& stack, Ref<Component> target, Ref<Component> source) {
    Object *to = target.Get(), *from = source.Get();
    if (!to || !from || &to->GetType() != &from->GetType()) return stack.PushNothing();

    // A getter leaves its result where a setter looks for its argument: at the bottom of an empty stack.
    std::vector<Value> arguments;
    for (int i = 0; i < stack.GetCount(); ++i)
        arguments.push_back(stack.ReadValue(i));
    // Without this the setter would read the caller's first argument instead of the getter's
    // result.
    stack.Pop(stack.GetCount());
    PlainCopier copier;
    for (const Type* level = &to->GetType(); level != &Component::StaticType(); level = level->GetBase()) {
        for (const Member& setter : level->GetOwnMembers()) {
            const Member* getter =
                setter.kind == Member::Kind::Setter ? FindGetter(*level, setter.name) : nullptr;
            if (!getter) continue;
            try {
                getter->shape->call(*getter, from, stack);
                setter.shape->call(setter, to, stack);
            } catch (const std::exception&) {
            }
            // Also clears what a failed getter or setter left behind, so the next property starts
            // from an empty stack.
            stack.Pop(stack.GetCount());
        }
        // Fields come after the properties of their level, so they overwrite what those setters
        // did to them.
        for (const StoredField& field : level->GetOwnFields())
            field.type->copy(field.At(to), field.At(from), copier);
    }
    for (const Value& argument : arguments)
        stack.PushValue(argument);
    stack.PushObject(to);
}

}  // namespace halcyon
