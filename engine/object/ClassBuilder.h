#pragma once

#include "engine/object/FieldTypes.h"
#include "engine/object/Type.h"
#include "engine/script/Invoke.h"

// Describing a class: one macro in its body, one function in its .cpp.
//
//     class XSlider : public XBaseComponent {
//         HALCYON_CLASS(XSlider, XBaseComponent)
//     ...
//     HALCYON_DESCRIBE(XSlider) {
//         type.Stored("m_Fill", &XSlider::m_Fill)           // templates, data assets and copies know it
//             .Method("SetValue", &XSlider::SetValue)       // scripts call it: slider:SetValue(3)
//             .Property("value", &XSlider::GetValue, &XSlider::SetValue);
//     }
//
// Facades and structs use HALCYON_PLAIN(Class). Classes of others use HALCYON_DESCRIBED(Class) behind them
// and HALCYON_DESCRIBE_PLAIN(Class) in a .cpp. Enumerations describe themselves: see HALCYON_ENUM in Type.h.
namespace halcyon {

/// Picks an overload by its arguments: Overload<int, float>(&XTween::MoveTo).
template <class... A>
struct OverloadPicker {
    template <class R, class C>
    constexpr auto operator()(R (C::*function)(A...)) const {
        return function;
    }
    template <class R, class C>
    constexpr auto operator()(R (C::*function)(A...) const) const {
        return function;
    }
    template <class R>
    constexpr auto operator()(R (*function)(A...)) const {
        return function;
    }
};
template <class... A>
constexpr OverloadPicker<A...> Overload{};

/// One without captures.
template <class F>
concept Lambda = std::is_class_v<F> && requires(F function) {
    +function;
};
template <class F>
concept Function = MethodPointer<F> || std::is_function_v<std::remove_pointer_t<F>> || Lambda<F>;
template <class F>
concept Variable = !std::is_function_v<F>;

/// The part of a ClassBuilder that does not depend on the class, so it is not compiled for every member.
class TypeBuilder {
public:
    explicit TypeBuilder(Type& type) : m_Type(type) {}

protected:
    static void Add(Type& type, Member::Kind kind, const char* name, const CallShape* shape,
                    Member::Callee callee);
    static void AddDefault(Type& type, Value value);  // to the member added last
    void AddIds(std::string_view ids);

    /// Until main starts, a description may grow.
    static Type& Reopen(const Type& type) { return const_cast<Type&>(type); }

    Type& m_Type;
};

template <class C>
class ClassBuilder : private TypeBuilder {
public:
    using TypeBuilder::TypeBuilder;

    /// A field that is stored in templates and data assets and taken over by copies.
    template <class F, class D>
    ClassBuilder& Stored(const char* name, F D::*field) {
        m_Type.m_Fields.push_back({name, FieldTypeOf<F>(), FieldOffset(static_cast<F C::*>(field))});
        return *this;
    }

    /// A member function, a static one or a lambda, then the defaults of its last parameters. One whose name
    /// is that of a Lua operation ("__add", "__len") serves it; "__index" and "__newindex" take all keys but
    /// names. An "__index" that takes a text gets the names of no member too. With "__len" and an "__index"
    /// that counts from 0, `pairs` walks the object.
    ///
    /// No script can know what is a function here and what a property. So what only answers yes or no reads
    /// as a property, and what a property answers may be called: both pool.IsFull and pool:IsFull() work.
    template <class F, class... D>
    ClassBuilder& Method(const char* name, F function, D&&... defaults) {
        return Add(MethodPointer<F> ? Member::Kind::Method : Member::Kind::Static, name,
                   Shared<C>(Plain(function)), defaults...);
    }

    /// A static function that also reads as a member of its first argument's class: camera:Shake(2).
    template <class R, class First, class... A, class... D>
    ClassBuilder& Extension(const char* name, R (*function)(First, A...), D&&... defaults) {
        using Extended = typename ExtendedClass<std::remove_cvref_t<First>>::Type;
        if constexpr (!std::is_same_v<Extended, C>) Method(name, function, defaults...);
        Add(Reopen(TypeOf<Extended>()), Member::Kind::Extension, name, function, defaults...);
        return *this;
    }
    template <Lambda F, class... D>
    ClassBuilder& Extension(const char* name, F function, D&&... defaults) {
        return Extension(name, +function, defaults...);
    }

    /// Getter alone: read-only. Static functions make a static property, unless they take the object.
    template <Function G>
    ClassBuilder& Property(const char* name, G getter) {
        if constexpr (requires(C & object) { getter(object); })
            return Add(Member::Kind::Getter, name, OfObject(Plain(getter)));
        else
            return Add(MethodPointer<G> ? Member::Kind::Getter : Member::Kind::StaticGetter, name,
                       Shared<C>(Plain(getter)));
    }
    template <class G, class S>
    ClassBuilder& Property(const char* name, G getter, S setter) {
        Property(name, getter);
        return Add(MethodPointer<S> ? Member::Kind::Setter : Member::Kind::StaticSetter, name,
                   Shared<C>(Plain(setter)));
    }

    /// A public field.
    template <Variable F, class D>
    ClassBuilder& Property(const char* name, F D::*field) {
        ReadOnly(name, field);
        return Add(Member::Kind::Setter, name, FieldSetter<CallRoot<C>, F>{Rooted(field)});
    }
    template <Variable F, class D>
    ClassBuilder& ReadOnly(const char* name, F D::*field) {
        return Add(Member::Kind::Getter, name, FieldGetter<CallRoot<C>, F>{Rooted(field)});
    }
    /// A public field that is stored too.
    template <Variable F, class D>
    ClassBuilder& Setting(const char* name, F D::*field) {
        return Stored(name, field).Property(name, field);
    }
    /// A public static variable.
    template <Variable F>
    ClassBuilder& Property(const char* name, F* variable) {
        ReadOnly(name, variable);
        return Add(Member::Kind::StaticSetter, name, VariableSetter<F>{variable});
    }
    template <Variable F>
    ClassBuilder& ReadOnly(const char* name, F* variable) {
        return Add(Member::Kind::StaticGetter, name, VariableGetter<F>{variable});
    }

    /// Scripts create one with Class(arguments...). Several constructors are overloads.
    template <class... A, class... D>
    ClassBuilder& Constructor(D&&... defaults) {
        return Add(Member::Kind::Constructor, "", &Construct<C, A...>, defaults...);
    }

    /// The same through a function, for objects that are not complete when their constructor ends: it may
    /// hand the new one around, which a constructor must not.
    template <class Handle, class... A, class... D>
    ClassBuilder& Factory(Handle (*make)(A...), D&&... defaults) {
        return Add(Member::Kind::Constructor, "", make, defaults...);
    }

    ClassBuilder& Constant(const char* name, Value value) {
        TypeBuilder::Add(m_Type, Member::Kind::Constant, name, nullptr, {});
        AddDefault(m_Type, std::move(value));
        return *this;
    }

    /// The numbers of HALCYON_IDS.
    ClassBuilder& AddIds(std::string_view ids) {
        TypeBuilder::AddIds(ids);
        return *this;
    }

    /// A member of an enumeration whose names come from a table.
    template <Enumeration E>
    ClassBuilder& Name(const char* name, E value) {
        m_Type.m_Constants.emplace_back(name, int(value));
        return *this;
    }

    /// Numbers that an enumeration takes beside its members: sets of flags, values without a name.
    ClassBuilder& Range(int least, int most) {
        m_Type.m_Range = {least, most};
        return *this;
    }

    /// An interface that the class offers: components are found by it, whatever their class.
    template <class I>
    ClassBuilder& Implements() {
        m_Type.m_Interfaces.emplace_back(typeid(I));
        return *this;
    }

    /// More members for a class that is described already: see HALCYON_EXTEND.
    static bool Extend(void (*describe)(ClassBuilder&)) {
        ClassBuilder builder(Reopen(TypeOf<C>()));
        describe(builder);
        return true;
    }

    /// In place of the default constructor, when the engine makes one by its type.
    ClassBuilder& MadeBy(Object* (*create)()) {
        m_Type.m_Create = create;
        return *this;
    }

    /// Steps of a lower order run first within one pass. Derived classes inherit it.
    ClassBuilder& Order(int order) {
        m_Type.m_Order = order;
        return *this;
    }

private:
    /// What an extension's first parameter stands for: XSlider&, XSlider*, Ref<XSlider>, Vector3...
    template <class P>
    struct ExtendedClass {
        using Type = std::remove_const_t<std::remove_pointer_t<P>>;
    };
    template <template <class> class Handle, class T>
    struct ExtendedClass<Handle<T>> {
        using Type = T;
    };

    template <class F>
    static auto Plain(F function) {
        if constexpr (Lambda<F>)
            return +function;
        else
            return function;
    }

    template <class R, class D>
    static ObjectGetter<D, R> OfObject(R (*getter)(D&)) {
        return {getter};
    }

    template <class F, class D>
    static auto Rooted(F D::*field) {
        return static_cast<F CallRoot<C>::*>(static_cast<F C::*>(field));
    }

    template <class F, class... D>
    ClassBuilder& Add(Member::Kind kind, const char* name, F callee, D&&... defaults) {
        Add(m_Type, kind, name, callee, defaults...);
        return *this;
    }
    template <class F, class... D>
    static void Add(Type& type, Member::Kind kind, const char* name, F callee, D&&... defaults) {
        TypeBuilder::Add(type, kind, name, &kCallShape<F>, Member::Pack(callee));
        (AddDefault(type, ToValue(defaults)), ...);
    }
};

/// The way into the private parts of described classes.
struct TypeAccess {
    template <class C>
    static void Describe(ClassBuilder<C>& type) {
        C::Describe(type);
    }

    /// Which hooks C overrides; a class without hooks has none.
    template <class C>
    static std::uint32_t HooksOf() {
        if constexpr (requires { typename C::Hooks; })
            return C::Hooks::template Of<C>();
        else
            return 0;
    }
};

/// Types describe themselves before main starts, each after its base.
struct TypeRegistry {
    static void Register(Type& type, const char* name, const Type* base, std::type_index classIndex);

    template <class C>
    static const Type& Get(const char* name) {
        static Type& type = *new Type;  // never destroyed: handles in static variables may ask for it
        if (type.m_Name.empty()) [[unlikely]]
            Fill<C>(type, name);
        return type;
    }

private:
    template <class C>
    static void Fill(Type& type, const char* name) {
        const Type* base = nullptr;
        if constexpr (requires { typename C::Super; }) base = &TypeOf<typename C::Super>();
        Register(type, name, base, typeid(C));
        if constexpr (std::is_base_of_v<Object, C>) {
            type.m_Hooks = TypeAccess::HooksOf<C>();
            if constexpr (std::is_default_constructible_v<C> && !std::is_abstract_v<C>)
                type.m_Create = []() -> Object* { return new C; };
        } else if constexpr (!std::is_enum_v<C> && std::is_copy_constructible_v<C> &&
                             std::is_default_constructible_v<C>) {
            type.m_Record = &kRecord<C>;
        }
        ClassBuilder<C> builder(type);
        if constexpr (requires { C::StaticType(); })
            TypeAccess::Describe(builder);
        else
            DescribeType(builder);
    }

    template <class C>
    static constexpr Type::RecordOperations MakeRecord() {
        static_assert(alignof(C) <= alignof(void*));
        Type::RecordOperations record{
            sizeof(C), [](void* place) { new (place) C(); },
            [](void* place, const void* source) { new (place) C(*static_cast<const C*>(source)); }, nullptr,
            nullptr};
        if constexpr (!std::is_trivially_destructible_v<C>)
            record.destroy = [](void* place) { static_cast<C*>(place)->~C(); };
        if constexpr (requires(const C& c) {
                          { c == c } -> std::convertible_to<bool>;
                      })
            record.equal = [](const void* a, const void* b) -> bool {
                return *static_cast<const C*>(a) == *static_cast<const C*>(b);
            };
        return record;
    }
    template <class C>
    static constexpr Type::RecordOperations kRecord = MakeRecord<C>();
};

}  // namespace halcyon

#define HALCYON_NAMED(number) HALCYON_NAMED_(number)
#define HALCYON_NAMED_(number) g_Described##number

/// Describes a class that has HALCYON_CLASS or HALCYON_PLAIN in its body. `type` is its ClassBuilder.
#define HALCYON_DESCRIBE(Class) HALCYON_DESCRIBE_AS(Class, #Class)
#define HALCYON_DESCRIBE_AS(Class, name)                                                             \
    const ::halcyon::Type& Class::StaticType() {                                                     \
        return ::halcyon::TypeRegistry::Get<Class>(name);                                            \
    }                                                                                                \
    [[maybe_unused]] static const ::halcyon::Type& HALCYON_NAMED(__COUNTER__) = Class::StaticType(); \
    void Class::Describe([[maybe_unused]] ::halcyon::ClassBuilder<Class>& type)

/// The same for enumerations and classes of others, announced with HALCYON_DESCRIBED.
#define HALCYON_DESCRIBE_PLAIN(Class) HALCYON_DESCRIBE_PLAIN_AS(Class, #Class)
#define HALCYON_DESCRIBE_PLAIN_AS(Class, name)                                  \
    static void DescribeType(::halcyon::ClassBuilder<Class>& type);             \
    const ::halcyon::Type& DescribedType(Class*) {                              \
        return ::halcyon::TypeRegistry::Get<Class>(name);                       \
    }                                                                           \
    [[maybe_unused]] static const ::halcyon::Type& HALCYON_NAMED(__COUNTER__) = \
        DescribedType(static_cast<Class*>(nullptr));                            \
    static void DescribeType([[maybe_unused]] ::halcyon::ClassBuilder<Class>& type)

/// In a .cpp of a higher folder: members that scripts find in a class beside its own.
#define HALCYON_EXTEND(Class)                                       \
    static void ExtendType(::halcyon::ClassBuilder<Class>& type);   \
    [[maybe_unused]] static const bool HALCYON_NAMED(__COUNTER__) = \
        ::halcyon::ClassBuilder<Class>::Extend(&ExtendType);        \
    static void ExtendType([[maybe_unused]] ::halcyon::ClassBuilder<Class>& type)
