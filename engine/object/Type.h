#pragma once

#include <array>
#include <cstring>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/object/StoredField.h"
#include "engine/object/Value.h"
#include "engine/script/ScriptStack.h"

namespace halcyon {

struct ComponentHooks;
struct TypeAccess;
template <class C>
class ClassBuilder;

struct Member;

/// Names and their numbers, as an enumeration lists them: "A, B = 4, C".
std::vector<std::pair<std::string, int>> ParseIds(std::string_view list);

/// How members of one signature are called: the same for all of them.
struct CallShape : CallKinds {
    /// Reads the arguments, calls and leaves the results; answers how many. `self` is the Object, or the
    /// record.
    int (*call)(const Member& member, void* self, ScriptStack& stack);
    /// Leaves the default of the result's kind: what a destroyed object answers.
    int (*answerNothing)(ScriptStack& stack);
    /// It only answers yes or no. Unless it has other forms, scripts read it like a property.
    bool isQuestion;
};

/// One thing that scripts reach by name. Several of one name are overloads.
struct Member {
    enum class Kind : std::uint8_t {
        Method,
        Static,
        Constructor,
        Getter,
        Setter,
        StaticGetter,
        StaticSetter,
        Constant,
        Extension,  ///< a static function that takes the object first
    };

    /// A function, a member function or a pointer to a field, as bytes.
    struct Callee {
        void* words[2];
    };

    const char* name;
    Kind kind;
    const CallShape* shape;  ///< none for constants
    Callee callee;
    std::vector<Value> defaults;  ///< of the last parameters; the value of a constant

    template <class F>
    static Callee Pack(F function) {
        static_assert(sizeof(F) <= sizeof(Callee) && std::is_trivially_copyable_v<F>);
        Callee callee{};
        std::memcpy(&callee, &function, sizeof function);
        return callee;
    }
    template <class F>
    F GetCallee() const {
        F function;
        std::memcpy(&function, &callee, sizeof function);
        return function;
    }
};

/// What is known of a class at run time. One description serves four users: templates and data assets (stored
/// fields), copies of objects, components by name, and scripts (members). See ClassBuilder.h.
class Type {
public:
    /// Unknown names give null. Where two classes share a name, the second carries a prefix: "Grid.MathUtil".
    static const Type* Find(std::string_view name);
    static const std::vector<const Type*>& All();
    /// For HALCYON_ENUM: registers an enumeration.
    static const Type& OfIds(const char* name, std::type_index enumeration, std::string_view ids);

    const std::string& GetName() const { return m_Name; }
    const Type* GetBase() const { return m_Base; }
    int GetIndex() const { return m_Index; }  ///< in All()
    int GetDepth() const { return int(m_Line.size()) - 1; }
    /// Derived classes count as their base.
    bool IsA(const Type& base) const {
        std::size_t depth = base.m_Line.size() - 1;
        return depth < m_Line.size() && m_Line[depth] == &base;
    }
    bool Implements(std::type_index interface) const;
    std::type_index GetClass() const { return m_Class; }

    /// Made with its default constructor; null for static and abstract ones.
    Object* Create() const { return m_Create ? m_Create() : nullptr; }
    bool CanCreate() const { return m_Create != nullptr; }

    const std::vector<StoredField>& GetOwnFields() const { return m_Fields; }
    const StoredField* FindField(std::string_view name) const;  ///< bases too

    const std::vector<Member>& GetOwnMembers() const { return m_Members; }

    /// The hooks that the class or a base overrides, as bits (components only).
    std::uint32_t GetHooks() const { return m_Hooks; }
    int GetOrder() const { return m_Order; }

    /// Records: structs that are copied from hand to hand.
    struct RecordOperations {
        std::size_t size;
        void (*create)(void* place);
        void (*copy)(void* place, const void* source);
        void (*destroy)(void* place);                 ///< null when there is nothing to do
        bool (*equal)(const void* a, const void* b);  ///< null when it has no ==
    };
    const RecordOperations* GetRecord() const { return m_Record; }
    /// Names and numbers, both ways. An enumeration has nothing else.
    const std::vector<std::pair<std::string, int>>& GetConstants() const { return m_Constants; }
    const std::string* FindNameOf(int number) const;
    const int* FindNumberOf(std::string_view name) const;
    /// A member, one of its range, or 0, which fields and cells hold until they are set.
    bool TakesNumber(std::int64_t number) const;

private:
    template <class C>
    friend class ClassBuilder;
    friend class TypeBuilder;
    friend struct TypeRegistry;

    std::string m_Name;
    const Type* m_Base = nullptr;
    int m_Index = 0;
    std::vector<const Type*> m_Line;  // from the root down to this one
    std::type_index m_Class = typeid(void);
    std::vector<std::type_index> m_Interfaces;
    Object* (*m_Create)() = nullptr;
    std::vector<StoredField> m_Fields;
    std::vector<Member> m_Members;
    std::uint32_t m_Hooks = 0;
    int m_Order = 0;
    const RecordOperations* m_Record = nullptr;
    std::vector<std::pair<std::string, int>> m_Constants;
    std::pair<int, int> m_Range;
};

/// A parameter for which scripts may hand in nil or an unknown name. A plain `const Type*` refuses both.
struct ClassOrNothing {
    ClassOrNothing(const Type* type = nullptr) : type(type) {}
    operator const Type*() const { return type; }
    const Type* operator->() const { return type; }
    const Type* type;
};

/// The description of any C++ class that has one.
template <class T>
const Type& TypeOf() {
    if constexpr (requires { T::StaticType(); })
        return T::StaticType();
    else
        return DescribedType(static_cast<T*>(nullptr));
}

}  // namespace halcyon

/// In the body of a facade (static members only) or a struct that is copied from hand to hand; leaves the
/// access `public`.
#define HALCYON_PLAIN(Class)                                    \
public:                                                         \
    static const ::halcyon::Type& StaticType();                 \
                                                                \
private:                                                        \
    friend struct ::halcyon::TypeAccess;                        \
    static void Describe(::halcyon::ClassBuilder<Class>& type); \
                                                                \
public:

/// Behind a struct that keeps no macro in its body, or an enumeration whose names come from a table.
#define HALCYON_DESCRIBED(Class) const ::halcyon::Type& DescribedType(Class*);

/// An enumeration that scripts, templates and tables know by the same names. This line is all it takes:
///
///     HALCYON_ENUM(TextOverflow, Show, Cut, Shrink)
#define HALCYON_ENUM(Enum, ...) HALCYON_ENUM_AS(Enum, #Enum, __VA_ARGS__)
#define HALCYON_ENUM_AS(Enum, name, ...) \
    enum class Enum { __VA_ARGS__ };     \
    HALCYON_ID_TYPE(Enum, name, #__VA_ARGS__)

/// The same for numbers that code uses as such: PlotEventDefine::Open_Function is an int.
#define HALCYON_ID_CLASS(Class, ...) \
    struct Class {                   \
        HALCYON_IDS(__VA_ARGS__)     \
    };                               \
    HALCYON_ID_TYPE(Class, #Class, Class::kIds)

/// In the body of a class that has other members too. Its description has the line `type.AddIds(kIds)`.
#define HALCYON_IDS(...)        \
    enum : int { __VA_ARGS__ }; \
    static constexpr std::string_view kIds = #__VA_ARGS__;

#define HALCYON_ID_TYPE(Class, name, ids)                                                      \
    inline const ::halcyon::Type& DescribedType(Class*) {                                      \
        static const ::halcyon::Type& type = ::halcyon::Type::OfIds(name, typeid(Class), ids); \
        return type;                                                                           \
    }                                                                                          \
    inline const ::halcyon::Type& g_TypeOf##Class = DescribedType(static_cast<Class*>(nullptr));
