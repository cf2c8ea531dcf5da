/*
 * Keeps the table of described classes and enumerations, and reads and copies the fields their
 * descriptions list. Register enters a type and starts it from what its base holds at that moment,
 * so a base must be registered before its derived classes. Lookups then go by name in the table or
 * along a type's own bases. The table has no lock.
 */
#include "engine/object/Type.h"

#include <algorithm>
#include <tuple>
#include <unordered_map>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

// The keys are views into each type's own m_Name, so a registered type must keep its address and
// its name.
struct Names {
    std::unordered_map<std::string_view, const Type*> byName;
    std::vector<const Type*> all;
};
// Made on first use, since HALCYON_ENUM registers from static initialisers, whose order across
// files is not fixed. Never destroyed, so late lookups still work.
Names& AllNames() {
    static Names& names = *new Names;
    return names;
}

using Ids = std::vector<std::pair<std::string, int>>;

// Only names on both sides must match in number: against A = 1, B = 2 the list B = 2, C = 3
// agrees, B = 3 does not. A type without constants never agrees, and Register then aborts.
bool Agree(const Type& enumeration, const Ids& ids) {
    return !enumeration.GetConstants().empty() && std::ranges::all_of(ids, [&](const auto& id) {
        const int* known = enumeration.FindNumberOf(id.first);
        return !known || *known == id.second;
    });
}

}  // namespace

const Type* Type::Find(std::string_view name) {
    auto found = AllNames().byName.find(name);
    return found == AllNames().byName.end() ? nullptr : found->second;
}
const std::vector<const Type*>& Type::All() {
    return AllNames().all;
}

bool Type::Implements(std::type_index interface) const {
    for (const Type* type : m_Line)
        if (std::ranges::count(type->m_Interfaces, interface)) return true;
    return false;
}

const StoredField* Type::FindField(std::string_view name) const {
    for (const Type* type = this; type; type = type->m_Base)
        for (const StoredField& field : type->m_Fields)
            if (field.name == name) return &field;
    return nullptr;
}

const std::string* Type::FindNameOf(int number) const {
    for (const auto& [name, value] : m_Constants)
        if (value == number) return &name;
    return nullptr;
}
const int* Type::FindNumberOf(std::string_view wanted) const {
    for (const auto& [name, value] : m_Constants)
        if (name == wanted) return &value;
    return nullptr;
}

bool Type::TakesNumber(std::int64_t number) const {
    if (number == 0 || (number >= m_Range.first && number <= m_Range.second)) return true;
    // Compared first so that a wide number cannot pass as its low 32 bits: 4294967297 would
    // otherwise be looked up as 1.
    return number == int(number) && FindNameOf(int(number));
}

void TypeRegistry::Register(Type& type, const char* name, const Type* base, std::type_index classIndex) {
    type.m_Name = name;
    type.m_Class = classIndex;
    type.m_Base = base;
    if (base) {
        type.m_Line = base->m_Line;
        type.m_Order = base->m_Order;
    }
    // Each type ends its own line, at the position of its depth. IsA relies on this to compare one
    // entry instead of walking the bases.
    type.m_Line.push_back(&type);
    // Two classes under one name would make templates and scripts reach either by chance.
    if (!AllNames().byName.emplace(type.m_Name, &type).second) {
        std::fprintf(stderr, "Two classes are described as %s\n", name);
        std::abort();
    }
    type.m_Index = int(AllNames().all.size());
    AllNames().all.push_back(&type);
}

// A name without a number follows its predecessor, as in C++: "A, B = 4, C" gives 0, 4 and 5.
std::vector<std::pair<std::string, int>> ParseIds(std::string_view list) {
    std::vector<std::pair<std::string, int>> ids;
    int next = 0;
    for (const std::string_view entry : Text::Split(list, ",")) {
        const std::vector<std::string_view> sides = Text::Split(entry, "=");
        const std::string_view name = Text::Trim(sides.front());
        if (name.empty()) continue;  // behind the last comma
        if (sides.size() > 1) next = Text::Parse<int>(sides.back());
        ids.emplace_back(name, next++);
    }
    return ids;
}

const Type& Type::OfIds(const char* name, std::type_index enumeration, std::string_view ids) {
    Ids constants = ParseIds(ids);
    // Two parts of the program may each have names for the same numbers. They share one table, whose order
    // does not tell which of them came first.
    if (auto* known = const_cast<Type*>(Find(name)); known && Agree(*known, constants)) {
        Ids& all = known->m_Constants;
        std::ranges::move(constants, std::back_inserter(all));
        // Equal pairs must be neighbours for unique to drop them. Entries move here, so pointers
        // from FindNameOf or FindNumberOf must not be kept across a merge.
        std::ranges::sort(all, {}, [](const auto& id) { return std::tie(id.second, id.first); });
        all.erase(std::unique(all.begin(), all.end()), all.end());
        return *known;
    }
    Type& type = *new Type;  // never destroyed, as all others
    TypeRegistry::Register(type, name, nullptr, enumeration);
    type.m_Constants = std::move(constants);
    return type;
}

void TypeBuilder::AddIds(std::string_view ids) {
    std::ranges::copy(ParseIds(ids), std::back_inserter(m_Type.m_Constants));
}
void TypeBuilder::Add(Type& type, Member::Kind kind, const char* name, const CallShape* shape,
                      Member::Callee callee) {
    type.m_Members.push_back({name, kind, shape, callee, {}});
}
// Goes to the member added last, so it must follow that Add before the next one.
void TypeBuilder::AddDefault(Type& type, Value value) {
    type.m_Members.back().defaults.push_back(std::move(value));
}

void ReadFields(const Type& type, void* owner, const DataNode& data, FieldReader& reader,
                std::string_view except) {
    if (data.GetKind() != DataNode::Kind::Map) throw Error("the fields of a " + type.GetName() + " expected");
    data.ForEach([&](std::string_view name, const DataNode& value) {
        if (!except.empty() && name == except) return;
        const StoredField* field = type.FindField(name);
        if (!field) return reader.Report(type.GetName() + " has no field " + std::string(name));
        // Caught field by field: one bad value is reported, and the members after it are still
        // read.
        try {
            field->type->read(field->At(owner), value, reader);
        } catch (const Error& error) {
            reader.Report(type.GetName() + "." + field->name + ": " + error.Message());
        }
    });
}

// Goes by level and offset, not by name, so a base field that a derived one hides is copied too.
void CopyFields(const Type& type, void* owner, const void* source, FieldCopier& copier) {
    for (const Type* level = &type; level; level = level->GetBase())
        for (const StoredField& field : level->GetOwnFields())
            field.type->copy(field.At(owner), field.At(source), copier);
}

HALCYON_DESCRIBE(Counted) {}

const Type& Object::StaticType() {
    return TypeRegistry::Get<Object>("Object");
}
void Object::Describe(ClassBuilder<Object>& type) {
    type.Method("GetInstanceId", &Object::GetInstanceId).Method("ToString", &Object::ToString);
}

}  // namespace halcyon
