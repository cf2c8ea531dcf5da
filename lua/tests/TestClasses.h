/*
 * Declares sample types with different lifetimes and signatures: animals owned in one place and
 * pointed at by Ref, counted boxes, a class of static functions and a plain record. Many methods
 * return a fixed or echoed value, so a caller can tell from the result which function ran and
 * whether its arguments came through unchanged. Dog adds a second base to Animal, and Kennel
 * creates dogs and takes either base as an argument. Box::living and Kennel's fields are shared by
 * the whole process.
 */
#pragma once

#include <memory>
#include <optional>

#include "engine/object/CallbackChain.h"
#include "engine/object/Type.h"

// One class of every kind that scripts meet.
namespace halcyon::test {

// Calm is 0 and Happy is 3, so the numbers have a gap and a mood can't be treated as a list
// position.
HALCYON_ENUM(Mood, Calm, Happy = 3)

/// Owned by one place and held by handles, as scene objects and components are.
class Animal : public Object {
    HALCYON_CLASS(Animal, Object)
public:
    const std::string& GetName() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    Ref<Animal> GetFriend() const { return m_Friend; }
    void SetFriend(Ref<Animal> animal) { m_Friend = animal; }
    double Add(double a, double b) { return a + b; }
    Vector3 GetPosition() const { return {1, 2, 3}; }
    // Virtual, so a call through an Animal reference or member pointer reaches Dog's version: "Rex
    // barks" rather than "Rex is silent".
    virtual std::string Speak() const { return m_Name + " is silent"; }
    void Destroy() { BecomeGone(); }
    std::string ToString() const override { return m_Name; }

    CallbackChain<int> Fed;
    Mood mood = Mood::Calm;

private:
    std::string m_Name = "nobody";
    Ref<Animal> m_Friend;
};

// Not derived from Object, so a Ref<IHowls> points at a different base of Dog than a Ref<Animal>
// does.
struct IHowls {
    virtual void Howl() = 0;
};

class Dog final : public Animal, public IHowls {
    HALCYON_CLASS(Dog, Animal)
public:
    void Howl() override {}
    std::string Speak() const override { return GetName() + " barks"; }
    // The argument is ignored; only the number of calls is kept.
    void Fetch(int) { ++fetched; }
    int fetched = 0;
};

/// A counted object with constructors, overloads, defaults and callbacks.
class Box final : public Counted {
    HALCYON_CLASS(Box, Counted)
public:
    explicit Box(int size = 1) : m_Size(size) { ++living; }
    // Delegates to the constructor above, so living rises once for each box, matching the single
    // decrement in the destructor.
    Box(std::string label, int size) : Box(size) { m_Label = std::move(label); }
    ~Box() override { --living; }

    int GetSize() const { return m_Size; }
    const std::string& GetLabel() const { return m_Label; }
    // Size 9 is not large yet, 10 is.
    bool IsLarge() const { return m_Size > 9; }
    bool Holds() const { return m_Size > 0; }
    bool Holds(int size) const { return m_Size >= size; }

    // Each overload answers with a word of its own, which names the one that was chosen. A new
    // overload needs its own word and its own line in the description.
    std::string Put(int) { return "int"; }
    std::string Put(double) { return "double"; }
    std::string Put(const std::string&) { return "text"; }
    std::string Put(int, int) { return "two ints"; }
    std::string Put(Ref<Animal>) { return "animal"; }
    std::string Put(Ref<Dog>) { return "dog"; }
    std::string Put(Vector3) { return "vector"; }
    std::string Put(Callback<void()>) { return "function"; }
    std::string Put(const std::vector<int>&) { return "list"; }
    std::string Put(const Type*) { return "class"; }

    bool Measure(float* width, float* height) const;
    // A box of size 3 gives 3 and 6.
    std::vector<int> GetSizes() const { return {m_Size, m_Size * 2}; }
    void Load(const std::string& path, Callback<void(Ptr<Box>, bool)> done);

    Callback<int(int, const std::string&)> onOpen;
    static int living;

private:
    int m_Size;
    std::string m_Label;
};

/// A static facade.
struct Kennel {
    HALCYON_PLAIN(Kennel)

    static Ref<Dog> MakeDog(std::string name);
    static bool HasOrAdd(int& flags, int flag);
    static int Sum(const std::vector<int>& numbers);
    static void CountTo(int last, ItemList* list);
    static bool IsHowler(Ref<IHowls> animal) { return bool(animal); }
    static std::string Greet(Ref<Animal> animal, const std::string& greeting);
    static bool IsNothing(Ref<Animal> animal) { return !animal; }
    static std::string NameOf(ClassOrNothing type) { return type ? type->GetName() : "unknown"; }
    // The id has to keep all 64 bits: 9007199254740993, for one, would change if it passed through
    // a double.
    static std::int64_t Same(std::int64_t id) { return id; }
    // Covers the upper half of the range too, which a signed 64-bit integer can't hold as a
    // positive number.
    static std::uint64_t SameUnsigned(std::uint64_t id) { return id; }
    static Bytes Echo(Bytes bytes) { return bytes; }
    static Value Any(const Value& value) { return value; }
    static int Narrow(int number) { return number; }
    static void Fail(const std::string& text);
    static void Count(ScriptStack& stack);

    static int visitors;
    static std::vector<std::unique_ptr<Dog>> dogs;
    static Callback<int(int)> twice;
    static Callback<void()> onClosed;
};

/// A nested record with a text.
struct Ticket {
    int number = 0;
    std::string owner;
    bool operator==(const Ticket&) const = default;
};
HALCYON_DESCRIBED(Ticket)

}  // namespace halcyon::test
