/*
 * Supplies the bodies, static fields and script descriptions of a set of small sample classes. A
 * description ties a name to a C++ member, so a call by that name lands in one of the short
 * functions here or in the header, and its result tells what arrived. Ownership differs between
 * them: a Box is counted, while the dogs vector owns what MakeDog creates. Kennel's fields are
 * static, so a change made by one caller is still there for the next.
 */
#include "lua/tests/TestClasses.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon::test {

int Box::living = 0;
int Kennel::visitors = 0;
std::vector<std::unique_ptr<Dog>> Kennel::dogs;
Callback<int(int)> Kennel::twice = [](int x) { return 2 * x; };
Callback<void()> Kennel::onClosed;

bool Box::Measure(float* width, float* height) const {
    *width = float(m_Size), *height = 0.5f;
    return true;
}
// The callback runs before Load returns, and the label is set first, so the callback already sees
// the new path.
void Box::Load(const std::string& path, Callback<void(Ptr<Box>, bool)> done) {
    m_Label = path;
    done(this, true);
}

Ref<Dog> Kennel::MakeDog(std::string name) {
    // The vector owns the dog and the returned Ref points at it. When the vector grows, only the
    // unique_ptrs move, so dogs handed out earlier keep their addresses.
    dogs.push_back(std::make_unique<Dog>());
    dogs.back()->SetName(std::move(name));
    return dogs.back().get();
}
bool Kennel::HasOrAdd(int& flags, int flag) {
    // The flag is a bit index, not a mask, and the shift binds tighter than the &. With flags 5
    // and flag 1, 5 & 2 is 0, so the answer is true and flags becomes 7; a second call answers
    // false. The test has to come before the bit is set.
    bool added = !(flags & 1 << flag);
    flags |= 1 << flag;
    return added;
}
int Kennel::Sum(const std::vector<int>& numbers) {
    int sum = 0;
    for (int number : numbers)
        sum += number;
    return sum;
}
// Old items are dropped first, so a last of 3 leaves exactly 1, 2, 3, and a last below 1 leaves
// the list empty.
void Kennel::CountTo(int last, ItemList* list) {
    if (!list) return;
    list->Clear();
    for (int i = 1; i <= last; ++i)
        list->Add(i);
}
std::string Kennel::Greet(Ref<Animal> animal, const std::string& greeting) {
    // Without an animal, the greeting "Hello" gives "Hello nothing".
    return greeting + " " + (animal ? animal->GetName() : "nothing");
}
void Kennel::Count(ScriptStack& stack) {
    // The count is read before the push, so the pushed integer does not include itself.
    stack.PushInteger(stack.GetCount());
}
void Kennel::Fail(const std::string& text) {
    throw Error(text);
}

HALCYON_DESCRIBE(Animal) {
    type.Property("name", &Animal::GetName, &Animal::SetName)
        .Property("friend", &Animal::GetFriend, &Animal::SetFriend)
        .Property("mood", &Animal::mood)
        .Property("Fed", &Animal::Fed)
        .Property("position", &Animal::GetPosition)
        .Method("Add", &Animal::Add)
        .Method("GetPosition", &Animal::GetPosition)
        .Method("GetFriend", &Animal::GetFriend)
        .Method("Speak", &Animal::Speak)
        .Method("Destroy", &Animal::Destroy);
}
HALCYON_DESCRIBE(Dog) {
    type.Method("Fetch", &Dog::Fetch).ReadOnly("fetched", &Dog::fetched);
}
HALCYON_DESCRIBE(Box) {
    // The 1 repeats the default in the C++ constructor, since default arguments are not part of a
    // signature; change both together.
    type.Constructor<int>(1)
        .Constructor<std::string, int>()
        .Property("size", &Box::GetSize)
        .Property("label", &Box::GetLabel)
        .Property("onOpen", &Box::onOpen)
        .Property("isEmpty", [](Box& box) { return box.GetSize() == 0; })
        .Method("IsLarge", &Box::IsLarge)
        .Method("Holds", Overload<>(&Box::Holds))
        .Method("Holds", Overload<int>(&Box::Holds))
        .Method("Put", Overload<int>(&Box::Put))
        .Method("Put", Overload<double>(&Box::Put))
        .Method("Put", Overload<const std::string&>(&Box::Put))
        .Method("Put", Overload<int, int>(&Box::Put))
        .Method("Put", Overload<Ref<Animal>>(&Box::Put))
        .Method("Put", Overload<Ref<Dog>>(&Box::Put))
        .Method("Put", Overload<Vector3>(&Box::Put))
        .Method("Put", Overload<Callback<void()>>(&Box::Put))
        .Method("Put", Overload<const std::vector<int>&>(&Box::Put))
        .Method("Put", Overload<const Type*>(&Box::Put))
        .Method("Measure", &Box::Measure)
        .Method("GetSizes", &Box::GetSizes)
        .Method("Load", &Box::Load);
}
// "Hello" exists only as a default in this description; C++ callers of Greet must pass a greeting.
HALCYON_DESCRIBE_AS(Kennel, "Test.Kennel") {
    type.Method("MakeDog", &Kennel::MakeDog)
        .Method("HasOrAdd", &Kennel::HasOrAdd)
        .Method("Sum", &Kennel::Sum)
        .Method("CountTo", &Kennel::CountTo)
        .Method("IsHowler", &Kennel::IsHowler)
        .Extension("Greet", &Kennel::Greet, "Hello")
        .Extension("IsNothing", &Kennel::IsNothing)
        .Method("NameOf", &Kennel::NameOf)
        .Method("Same", &Kennel::Same)
        .Method("SameUnsigned", &Kennel::SameUnsigned)
        .Method("Echo", &Kennel::Echo)
        .Method("Any", &Kennel::Any)
        .Method("Narrow", &Kennel::Narrow)
        .Method("Fail", &Kennel::Fail)
        .Method("Count", &Kennel::Count)
        .Property("visitors", &Kennel::visitors)
        .Property("twice", &Kennel::twice)
        .Property("onClosed", &Kennel::onClosed)
        .Constant("Places", 12);
}
HALCYON_DESCRIBE_PLAIN_AS(Ticket, "Test.Kennel.Ticket") {
    type.Constructor<>()
        .Constructor<int, std::string>()
        .Property("number", &Ticket::number)
        .Property("owner", &Ticket::owner);
}

}  // namespace halcyon::test
