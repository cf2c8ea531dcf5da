#pragma once

#include "engine/script/ConvertJson.h"

namespace halcyon::pelican {

/// Names and values that go along with records and requests. To scripts they are a table that is shared with
/// them: what they write into it arrives, and a table of their own may take its place.
class Attributes {
public:
    class Table;

    Attributes(Json values = Json::EmptyObject());
    explicit Attributes(Ptr<Table> table) : m_Table(std::move(table)) {}
    const Ptr<Table>& GetTable() const { return m_Table; }

    operator const Json&() const;
    const Json& operator[](std::string_view name) const;  ///< null where there is no such one
    Json& operator[](std::string_view name);
    std::string Write() const;

private:
    Ptr<Table> m_Table;
};

}  // namespace halcyon::pelican

template <>
struct halcyon::ScriptConvert<halcyon::pelican::Attributes> {
    using Attributes = pelican::Attributes;
    static constexpr ParameterKinds kKinds = ScriptConvert<Value>::kKinds;
    static Attributes Read(ScriptStack& stack, int index);
    static void Push(ScriptStack& stack, const Attributes& attributes);
};
