#include "sdk/base/Attributes.h"

#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertCallback.h"

namespace halcyon::pelican {

class Attributes::Table final : public Counted {
    HALCYON_CLASS(Table, Counted)
public:
    explicit Table(Json values) : values(std::move(values)) {}

    Json values;

private:
    const Json& Read(std::string_view name) const { return values[name]; }
    void Write(const std::string& name, Json value);
    void WalkPairs(ScriptStack& stack) const;
};

void Attributes::Table::Write(const std::string& name, Json value) {
    if (value)
        values[name] = std::move(value);
    else
        values.Remove(name);
}

/// Over those that are there now.
void Attributes::Table::WalkPairs(ScriptStack& stack) const {
    const Callback<void(ScriptStack&)> next = [members = values.Members(),
                                               place = 0u](ScriptStack& stack) mutable {
        if (place == members.size()) return stack.PushNothing();
        const JsonMember& member = members[place++];
        stack.PushText(member.name);
        ScriptConvert<Json>::Push(stack, member.value);
    };
    ScriptConvert<Callback<void(ScriptStack&)>>::Push(stack, next);
}

HALCYON_DESCRIBE_AS(Attributes::Table, "Attributes") {
    type.Method("__index", &Table::Read)
        .Method("__newindex", &Table::Write)
        .Method("__pairs", &Table::WalkPairs);
}

Attributes::Attributes(Json values) : m_Table(Make<Table>(std::move(values))) {}

Attributes::operator const Json&() const {
    return m_Table->values;
}
const Json& Attributes::operator[](std::string_view name) const {
    return std::as_const(m_Table->values)[name];
}
Json& Attributes::operator[](std::string_view name) {
    return m_Table->values[name];
}
std::string Attributes::Write() const {
    return m_Table->values.Write();
}

}  // namespace halcyon::pelican

namespace halcyon {

using pelican::Attributes;

Attributes ScriptConvert<Attributes>::Read(ScriptStack& stack, int index) {
    if (stack.KindOf(index) == ArgumentKind::Object)
        return Attributes(Ptr<Attributes::Table>(ScriptConvert<Attributes::Table*>::Read(stack, index)));
    Json values = ScriptConvert<Json>::Read(stack, index);
    return values ? std::move(values) : Json::EmptyObject();
}
void ScriptConvert<Attributes>::Push(ScriptStack& stack, const Attributes& attributes) {
    stack.PushObject(attributes.GetTable().Get());
}

}  // namespace halcyon
