/*
 * Writes Lua annotations for the described types. WriteSignatures sorts the types and gives each
 * to a ClassWriter, which gathers text in two strings: annotations that belong before the line
 * making the class's table, and statements that fill the table after it. Describe turns accepted
 * kinds into type words, ArgumentsOf names the parameters, and DescribeCall joins both into a
 * `fun(...)` type. Describe and DescribeCall call each other, as a parameter may itself be a
 * callback.
 */
#include "tools/signatures/Signatures.h"

#include <algorithm>
#include <cctype>
#include <set>

#include "engine/core/Json.h"
#include "lua/MemberCall.h"

namespace halcyon {
namespace {

using Kind = Member::Kind;

// `---@meta` tells the Lua language server that the text holds declarations only, so it has to
// come first.
constexpr const char* kHead = R"(---@meta
-- What scripts may call, as halcyon-signatures wrote it.

---@param object any
---@return boolean # true for a destroyed one, too
function ObjectIsNull(object) end

-- As print, to the log: an error, a warning.
function printE(...) end
function printW(...) end
)";

// These are Lua's reserved words, `goto` among them since 5.2. None can follow a dot or colon, or
// name a parameter.
bool IsKeyword(std::string_view word) {
    static const std::set<std::string_view> words{
        "and", "break", "do",  "else", "elseif", "end",    "false",  "for",  "function", "goto",  "if",
        "in",  "local", "nil", "not",  "or",     "repeat", "return", "then", "true",     "until", "while"};
    return words.contains(word);
}
/// `end` is a member too.
std::string AsKey(const std::string& name) {
    // The bracketed form is valid both inside a table constructor and behind an owner.
    return IsKeyword(name) ? "[\"" + name + "\"]" : name;
}
// `Box` and `size` give `Box.size`, while `Box` and `end` give `Box["end"]`, without a dot before
// the bracket.
std::string Behind(const std::string& owner, const std::string& name) {
    return owner + (IsKeyword(name) ? "" : ".") + AsKey(name);
}

// ---- Values ----

bool Has(const ParameterKinds& kinds, ArgumentKind kind) {
    // Asks only for kinds taken as they are. Those accepted by conversion stand in `converted` and
    // do not show up in the written type.
    return kinds.exact & ParameterKinds::Set(kind);
}

std::string DescribeCall(const CallKinds& call);

std::string Describe(const ParameterKinds& kinds) {
    if (kinds.items) {
        const std::string item = Describe(*kinds.items);
        // `[]` binds tighter than `|` or a function type, so a compound item needs parentheses: an
        // integer or string item becomes `ValueList|(integer|string)[]`.
        const bool isOneWord = item.find_first_of("|( ") == item.npos;
        return "ValueList|" + (isOneWord ? item : "(" + item + ")") + "[]";
    }
    // A callback that takes a function is spelled out with its arguments. One held by a record
    // falls through and is written by the record's name; AddNamed adds its call as a note.
    if (kinds.callback && Has(kinds, ArgumentKind::Function)) return DescribeCall(*kinds.callback);
    const std::string type = kinds.type ? kinds.type().GetName() : "";
    // The order here is the order in the written union, and kinds that are not accepted are
    // skipped. An integer with a type of its own is written by that type's name.
    const std::pair<ArgumentKind, std::string> names[]{
        {ArgumentKind::Bool, "boolean"},      {ArgumentKind::Integer, type.empty() ? "integer" : type},
        {ArgumentKind::Decimal, "number"},    {ArgumentKind::Text, "string"},
        {ArgumentKind::Object, type},         {ArgumentKind::Record, type},
        {ArgumentKind::Function, "function"}, {ArgumentKind::Table, "table"},
        {ArgumentKind::Class, "table"},       {ArgumentKind::Other, "thread"}};
    std::string text;
    for (const auto& [kind, name] : names)
        if (Has(kinds, kind)) text += (text.empty() ? "" : "|") + name;
    return text.empty() ? "any" : text;
}

/// Descriptions know no names of parameters, so each is called after its kind.
std::string NameOf(const ParameterKinds& kinds) {
    // The first match wins, so a list of functions is "list" and a typed integer is called after
    // its type, not "number".
    if (kinds.items) return "list";
    if (Has(kinds, ArgumentKind::Function)) return "callback";
    if (kinds.type) {
        std::string name = kinds.type().GetName();
        // "Test.Kennel" becomes "kennel". Without a dot, rfind gives npos, and npos + 1 wraps to
        // 0, so nothing is erased.
        name.erase(0, name.rfind('.') + 1);
        name.front() = char(std::tolower(name.front()));
        return name;
    }
    if (Has(kinds, ArgumentKind::Bool)) return "flag";
    if (Has(kinds, ArgumentKind::Integer) || Has(kinds, ArgumentKind::Decimal)) return "number";
    if (Has(kinds, ArgumentKind::Text)) return "text";
    if (Has(kinds, ArgumentKind::Class)) return "class";
    return Has(kinds, ArgumentKind::Table) ? "table" : "value";
}

// ---- Calls ----

struct Argument {
    std::string name, kind;
    bool mayMiss = false;
};

/// Those from `first` on, as they are handed in.
std::vector<Argument> ArgumentsOf(const CallKinds& call, int first = 0) {
    std::vector<Argument> arguments;
    for (int i = first; i < call.parameterCount; ++i) {
        const std::string name = NameOf(call.parameters[i]);
        std::string unique = name;
        // Repeats get a number: three integers are number, number_2 and number_3. A reserved word
        // never stands alone, so a class `End` gives end_2.
        for (int number = 2; IsKeyword(unique) || std::ranges::count(arguments, unique, &Argument::name);
             ++number)
            unique = name + "_" + std::to_string(number);
        arguments.push_back({unique, Describe(call.parameters[i])});
    }
    if (call.isOpen) arguments.push_back({"...", "any"});
    return arguments;
}
/// Of a member. The object that an extension is called on stands before the others.
std::vector<Argument> ArgumentsOf(const Member& member) {
    const CallKinds& call = *member.shape;
    // An extension's first parameter is the object it is called on, which the colon already
    // passes. It is left out here but still counts in parameterCount.
    const int first = member.kind == Kind::Extension ? 1 : 0;
    std::vector<Argument> arguments = ArgumentsOf(call, first);
    // A parameter may be left out if nothing converts to it or if it has a default. Defaults
    // belong to the last parameters: with 3 parameters and 1 default, only i = 2 has one. The
    // index is shifted by `first`, as the list lacks the object.
    for (int i = first; i < call.parameterCount; ++i)
        arguments[i - first].mayMiss =
            (call.parameters[i].converted & ParameterKinds::Set(ArgumentKind::Nothing)) ||
            i >= call.parameterCount - int(member.defaults.size());
    return arguments;
}

// Takes the arguments apart from the call, so that callers can put `self` in front or mark
// optional ones. An optional integer and a Box result give `fun(number?: integer): Box`.
std::string DescribeCall(const std::vector<Argument>& arguments, const CallKinds& call) {
    std::string text;
    for (const auto& [name, kind, mayMiss] : arguments)
        text += (text.empty() ? "" : ", ") + name + (mayMiss ? "?: " : ": ") + kind;
    text = "fun(" + text + ")";
    for (int i = 0; i < call.resultCount; ++i)
        text += (i ? ", " : ": ") + Describe(call.results[i]);
    return text;
}
std::string DescribeCall(const CallKinds& call) {
    return DescribeCall(ArgumentsOf(call), call);
}

// ---- Classes ----

class ClassWriter {
public:
    explicit ClassWriter(const Type& type) : m_Type(type), m_Name(type.GetName()) {}

    std::string Write() {
        // A type with constants and no members of its own is written as an enumeration; with
        // members, its constants become plain entries of the class's table.
        if (m_Type.GetOwnMembers().empty() && !m_Type.GetConstants().empty()) return WriteEnumeration();
        for (const auto& [name, number] : m_Type.GetConstants())
            m_Members += Behind(m_Name, name) + " = " + std::to_string(number) + "\n";
        for (const Member& member : m_Type.GetOwnMembers())
            Add(member);
        const std::string base = m_Type.GetBase() ? ": " + m_Type.GetBase()->GetName() : "";
        // The fields must directly follow the `---@class` line, and the members need the table to
        // exist, since the text is valid Lua that can be run.
        return "\n---@class " + m_Name + base + "\n" + m_Fields + m_Name + " = {}\n" + m_Members;
    }

private:
    std::string WriteEnumeration() const {
        std::string text = "\n---@enum " + m_Name + "\n" + m_Name + " = {\n";
        for (const auto& [name, number] : m_Type.GetConstants())
            text += "    " + AsKey(name) + " = " + std::to_string(number) + ",\n";
        return text + "}\n";
    }

    // Sorts a member by its kind and name. Setters get no line of their own; they only decide
    // whether a property is marked read-only.
    void Add(const Member& member) {
        const std::string_view name = member.name;
        if (member.kind == Kind::Constructor) {
            // A constructor is an overload of the class itself, because scripts call the class:
            // `Box(3)`.
            m_Fields += "---@overload " + DescribeCall(ArgumentsOf(member), *member.shape) + "\n";
        } else if (member.kind == Kind::Constant) {
            AddConstant(member.name, member.defaults.front());
        } else if (name.starts_with("__")) {
            AddOperation(name.substr(2), *member.shape);
        } else if (member.kind == Kind::Static || member.kind == Kind::StaticGetter) {
            AddNamed(member, SetOf(Kind::Static, Kind::StaticGetter), SetOf(Kind::StaticSetter));
        } else if (member.kind != Kind::Setter && member.kind != Kind::StaticSetter) {
            AddNamed(member, SetOf(Kind::Method, Kind::Extension, Kind::Getter), SetOf(Kind::Setter));
        }
    }

    /// A function with all its forms, or a property.
    void AddNamed(const Member& member, KindSet all, KindSet setter) {
        // Each form of an overloaded function is a member of its own. The first to come writes
        // them all and the others stop here. The kinds are part of the key, so a static and an
        // object member may share a name.
        if (!m_Known.emplace(member.name, all).second) return;
        MemberSet set, setters;
        FindMembers(m_Type, member.name, all, set);
        const bool isStatic = setter == SetOf(Kind::StaticSetter);
        if (isStatic ? member.kind == Kind::Static : !set.IsProperty()) return AddFunction(set, isStatic);

        // A property has the type of its getter's first result.
        const ParameterKinds& kinds = member.shape->results[0];
        std::string text = Describe(kinds);
        if (kinds.callback && Has(kinds, ArgumentKind::Record))
            text += " # for " + DescribeCall(*kinds.callback);
        else if (!FindMembers(m_Type, member.name, setter, setters))
            text += " # read-only";
        // A static property is an entry of the class's table and needs a statement; one of an
        // object has no place there and stays an annotation.
        if (isStatic)
            m_Members += "---@type " + text + "\n" + Behind(m_Name, member.name) + " = nil\n";
        else
            m_Fields += "---@field " + AsKey(member.name) + " " + text + "\n";
    }

    void AddFunction(const MemberSet& set, bool isStatic) {
        // The first form becomes the real function below, the others overloads above it. An
        // overload is a plain function type, so it has to name `self`, which the colon adds for
        // the first form.
        for (std::size_t i = 1; i < set.members.size(); ++i) {
            std::vector<Argument> arguments = ArgumentsOf(*set.members[i]);
            if (!isStatic) arguments.insert(arguments.begin(), {"self", m_Name});
            m_Members += "---@overload " + DescribeCall(arguments, *set.members[i]->shape) + "\n";
        }
        // `function Box:end()` would not parse, so such a member is assigned: `Box["end"] =
        // function(self, number) end`. Without the colon, `self` has to be listed by hand.
        const bool isKeyword = IsKeyword(set.name);
        std::string names = isKeyword && !isStatic ? "self" : "";
        for (const Argument& argument : ArgumentsOf(*set.members.front())) {
            m_Members +=
                "---@param " + argument.name + (argument.mayMiss ? "? " : " ") + argument.kind + "\n";
            names += (names.empty() ? "" : ", ") + argument.name;
        }
        const CallKinds& call = *set.members.front()->shape;
        for (int i = 0; i < call.resultCount; ++i)
            m_Members += "---@return " + Describe(call.results[i]) + "\n";
        // An open call is open at both ends: it takes `...` and may return any number of values.
        if (call.isOpen) m_Members += "---@return any ...\n";
        if (isKeyword)
            m_Members += Behind(m_Name, set.name) + " = function(" + names + ") end\n";
        else
            m_Members += "function " + m_Name + (isStatic ? "." : ":") + set.name + "(" + names + ") end\n";
    }

    // Numbers and texts are written out. Any other value that is set becomes nil beneath a
    // `---@type` line, which must come directly before the assignment it describes.
    void AddConstant(const std::string& name, const Value& value) {
        std::string text = "nil";
        if (value.IsNumber()) {
            text = value.ToString();
        } else if (value.IsText()) {
            text = Json(value.ToText()).Write();
        } else if (value) {
            m_Members += "---@type " + ClassOf(value) + "\n";
        }
        m_Members += Behind(m_Name, name) + " = " + text + "\n";
    }
    static std::string ClassOf(const Value& value) {
        switch (value.GetKind()) {
            case Value::Kind::Vector2:
                return "Vector2";
            case Value::Kind::Vector3:
                return "Vector3";
            case Value::Kind::Color:
                return "Color";
            case Value::Kind::Record:
                return value.GetRecordType().GetName();
            default:
                return "any";
        }
    }

    // `index` becomes a field with a key type, and `len` and `unm` have no second operand to name.
    // Other operations are written only if the left operand is this class: a vector times a number
    // gives `mul(number)`, a number times a vector gives nothing.
    void AddOperation(std::string_view name, const CallKinds& call) {
        const std::string result = call.resultCount ? Describe(call.results[0]) : "any";
        if (name == "index") {
            m_Fields += "---@field [" + Describe(call.parameters[0]) + "] " + result + "\n";
        } else if (name == "len" || name == "unm") {
            m_Fields += "---@operator " + std::string(name) + ": " + result + "\n";
        } else if (call.parameterCount == 2 && Describe(call.parameters[0]) == m_Name) {
            const std::string other = Describe(call.parameters[1]);
            m_Fields += "---@operator " + std::string(name) + "(" + other + "): " + result + "\n";
        }
    }

    const Type& m_Type;
    const std::string m_Name;
    std::string m_Fields, m_Members;  // before and behind the line that makes the class's table
    // The views point into the names of the type's members, which have to outlive the writer.
    std::set<std::pair<std::string_view, KindSet>> m_Known;
};

}  // namespace

std::string WriteSignatures() {
    std::vector<const Type*> types = Type::All();
    // Sorting keeps the text the same from run to run and puts "Test" before "Test.Kennel", so an
    // outer class makes its table before anything is placed in it.
    std::ranges::sort(types, {}, &Type::GetName);
    std::string text = kHead;
    std::set<std::string> tables;
    for (const Type* type : types) {
        const std::string& name = type->GetName();
        // The type's own name goes in first, so that no later name behind a dot makes its table
        // again and empties it.
        tables.insert(name);
        // "Engine.XLogger" stands in a table that is no class.
        for (std::size_t dot = name.find('.'); dot != name.npos; dot = name.find('.', dot + 1))
            if (const std::string outer = name.substr(0, dot); tables.insert(outer).second)
                text += "\n" + outer + " = {}\n";
        text += ClassWriter(*type).Write();
    }
    return text;
}

}  // namespace halcyon
