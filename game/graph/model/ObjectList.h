/*
 * Gives a typed view of a ValueList, whose items are untyped values. Copies of an ObjectList refer
 * to the same ValueList, so a change through one shows in the others, and ScriptConvert passes
 * that very list to scripts and back. The type of an item is tested on reading, in Checked.
 * Loading or copying a field through FieldIo breaks the sharing and builds a new list.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "engine/object/Inline.h"
#include "engine/object/Value.h"
#include "engine/object/ValueList.h"
#include "engine/script/Convert.h"

namespace halcyon {

/// A list of T that scripts get itself, not as a copy. What they put into it is checked where it is read.
template <class T>
class ObjectList {
public:
    ObjectList() = default;
    // A null list becomes an empty one, so the methods can use m_List without a test.
    explicit ObjectList(Ptr<ValueList> list) : m_List(list ? list : Make<ValueList>()) {}

    int GetCount() const { return m_List->GetCount(); }
    T& operator[](int index) const { return Checked(m_List->At(index)); }

    /// For a walk that runs no script.
    template <class Visit>
    void ForEach(const Visit& visit) const {
        // The count is read anew each round, so items appended by the visitor are visited too.
        for (int i = 0; i < GetCount(); ++i)
            visit((*this)[i]);
    }
    /// The first one, or nothing.
    template <class Condition>
    T* Find(const Condition& condition) const {
        // The condition must not add or remove items, as this loop walks with iterators.
        for (const Value& item : m_List->items)
            if (T& object = Checked(item); condition(object)) return &object;
        return nullptr;
    }

    void Add(const Ptr<T>& object) { m_List->Add(object); }
    // The index must lie between 0 and GetCount() - 1; erase does not check it.
    void RemoveAt(int index) { m_List->items.erase(m_List->items.begin() + index); }
    const Ptr<ValueList>& Share() const { return m_List; }

private:
    static T& Checked(const Value& item) {
        Object* object = item.ToObject(TypeOf<T>());
        if (!object) throw Error("A list of " + TypeOf<T>().GetName() + " has a gap");
        return *static_cast<T*>(object);
    }

    Ptr<ValueList> m_List = Make<ValueList>();
};

template <class T>
struct ScriptConvert<ObjectList<T>> {
    using Shared = ScriptConvert<Ptr<ValueList>>;
    static constexpr ParameterKinds kKinds = Shared::kKinds;
    static ObjectList<T> Read(ScriptStack& stack, int index) {
        return ObjectList<T>(Shared::Read(stack, index));
    }
    static void Push(ScriptStack& stack, const ObjectList<T>& list) { Shared::Push(stack, list.Share()); }
};

template <class T>
struct FieldIo<ObjectList<T>> {
    static void Read(ObjectList<T>& field, const DataNode& data, FieldReader& reader) {
        std::vector<Inline<T>> objects;
        FieldIo<decltype(objects)>::Read(objects, data, reader);
        // A new list instead of an emptied one: others who share the old list keep its items.
        field = {};
        for (const Ptr<T>& object : objects)
            field.Add(object);
    }
    static void Copy(ObjectList<T>& field, const ObjectList<T>& source, FieldCopier& copier) {
        field = {};
        source.ForEach([&](const T& object) { field.Add(CopyObject(object, &copier).template As<T>()); });
    }
};

}  // namespace halcyon
