#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <type_traits>

namespace halcyon {

class Object;
class Type;
template <class C>
class ClassBuilder;
struct ComponentHooks;
struct TypeAccess;

/// Where handles look for their target. Slots are never freed, so a handle may outlive everything.
struct ObjectSlot {
    Object* object = nullptr;
    std::uint32_t generation = 0;  ///< moves on when the object dies
};

/// The root of all classes that templates, scripts and values can name.
///
/// Scene objects and components have one owner, the scene, and are held by `Ref`. Everything else is counted
/// (see Counted.h) and held by `Ptr`. A class describes itself with HALCYON_CLASS in its header and
/// HALCYON_DESCRIBE in its .cpp (see ClassBuilder.h).
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    /// Those of one size lie side by side, in the order in which they were made: a walk over many waits less
    /// for memory. That of one that is deleted serves the next.
    static void* operator new(std::size_t size);
    static void operator delete(void* memory, std::size_t size);

    static const Type& StaticType();
    virtual const Type& GetType() const { return StaticType(); }

    /// A number for log texts; never used twice in a run.
    int GetInstanceId() const { return m_InstanceId; }

    /// "Name (Class)" for things with a name, the class name for others.
    virtual std::string ToString() const;

    /// A destroyed object counts as nothing in every test, however it is held.
    bool IsGone() const { return m_Gone; }
    /// Held by `Ptr`; see Counted.
    bool IsCounted() const { return m_Counted; }

    ObjectSlot* GetSlot() { return m_Slot ? m_Slot : TakeSlot(); }

protected:
    explicit Object(bool counted = false);

    /// From now on every handle reads as nothing. The memory stays until its owner lets go.
    void BecomeGone();

    /// Called on the stand-in behind a dead handle (see Nothing.h): getters must answer their kind's default.
    virtual void BecomeNothing() {}

private:
    friend struct NothingAccess;
    friend struct TypeAccess;
    static void Describe(ClassBuilder<Object>& type);
    ObjectSlot* TakeSlot();

    ObjectSlot* m_Slot = nullptr;
    int m_InstanceId;
    bool m_Gone = false;
    bool m_Counted;
};

template <class T>
concept ObjectClass = std::is_base_of_v<Object, T>;
template <class T>
concept Enumeration = std::is_enum_v<T>;
/// A handle to U may become a handle to T.
template <class U, class T>
concept CountsAs = std::is_convertible_v<U*, T*>;

}  // namespace halcyon

/// In the body of a class below Object; leaves the access `private`.
#define HALCYON_CLASS(Class, Base)                    \
public:                                               \
    using Super = Base;                               \
    static const ::halcyon::Type& StaticType();       \
    const ::halcyon::Type& GetType() const override { \
        return StaticType();                          \
    }                                                 \
                                                      \
private:                                              \
    friend struct ::halcyon::TypeAccess;              \
    friend struct ::halcyon::ComponentHooks;          \
    static void Describe(::halcyon::ClassBuilder<Class>& type);
