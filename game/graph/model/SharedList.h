/*
 * Holds objects or enumerators in a ValueList that C++ and scripts work on together. Copying a
 * SharedList copies the reference, not the items, while FieldIo gives a loaded or copied field a
 * list of its own. Items are converted on each read: enumerators come out by value, objects by
 * reference after a check of their type. Scripts may also pass a plain table, which is turned into
 * a new list.
 */
#pragma once

#include <algorithm>
#include <type_traits>
#include <vector>

#include "engine/object/Inline.h"
#include "engine/object/Value.h"
#include "engine/object/ValueList.h"
#include "engine/script/ConvertList.h"

namespace halcyon {

/// A list of objects or enumerators that scripts get itself, not as a copy. What they put into it is checked
/// where it is read.
template <class T>
class SharedList {
public:
    using Item = std::conditional_t<std::is_enum_v<T>, T, T&>;

    SharedList() = default;
    // Null stands for an empty list, which keeps m_List usable in the methods below.
    explicit SharedList(Ptr<ValueList> list) : m_List(list ? list : Make<ValueList>()) {}

    int GetCount() const { return m_List->GetCount(); }
    Item operator[](int index) const { return Checked(m_List->At(index)); }

    /// For a walk that runs no script.
    template <class Visit>
    void ForEach(const Visit& visit) const {
        for (int i = 0; i < GetCount(); ++i)
            visit((*this)[i]);
    }
    /// The first one, or nothing.
    template <class Condition>
    T* Find(const Condition& condition) const {
        // Usable for objects only: an enumerator comes out of Checked by value and cannot bind to
        // T&.
        for (const Value& item : m_List->items)
            if (T& object = Checked(item); condition(object)) return &object;
        return nullptr;
    }

    void Add(const std::conditional_t<std::is_enum_v<T>, T, Ptr<T>>& item) { m_List->Add(ToValue(item)); }
    void RemoveAt(int index) { m_List->items.erase(m_List->items.begin() + index); }
    const Ptr<ValueList>& Share() const { return m_List; }

private:
    static Item Checked(const Value& item) {
        if constexpr (std::is_enum_v<T>) {
            return FromValue<T>(item);
        } else {
            Object* object = item.ToObject(TypeOf<T>());
            // Raised when an item is no T, so a wrong entry from a script shows up at the first
            // read and not when it is put in.
            if (!object) throw Error("A list of " + TypeOf<T>().GetName() + " has a gap");
            return *static_cast<T*>(object);
        }
    }

    Ptr<ValueList> m_List = Make<ValueList>();
};

/// One of our lists is taken as it is; a table becomes a new one.
template <class T>
struct ScriptConvert<SharedList<T>> {
    using Shared = ScriptConvert<Ptr<ValueList>>;
    // The kinds of a vector are declared, not those of Shared, since a table has to be accepted as
    // well.
    static constexpr ParameterKinds kKinds = ScriptConvert<std::vector<Value>>::kKinds;
    static SharedList<T> Read(ScriptStack& stack, int index) {
        const bool isTable = stack.KindOf(index) == ArgumentKind::Table;
        // Items of a table are taken over into a new list, so later changes in C++ do not reach
        // the script's table. A list of ours stays shared.
        return SharedList<T>(isTable ? Make<ValueList>(stack.ReadList(index)) : Shared::Read(stack, index));
    }
    static void Push(ScriptStack& stack, const SharedList<T>& list) { Shared::Push(stack, list.Share()); }
};

template <class T>
struct FieldIo<SharedList<T>> {
    static void Read(SharedList<T>& field, const DataNode& data, FieldReader& reader) {
        std::vector<Inline<T>> objects;
        // Reads into a local vector first: if this throws, the field still has its old list.
        FieldIo<decltype(objects)>::Read(objects, data, reader);
        field = {};
        for (const Ptr<T>& object : objects)
            field.Add(object);
    }
    static void Copy(SharedList<T>& field, const SharedList<T>& source, FieldCopier& copier) {
        // After a plain copy the field may share its list with the source; emptying that list in
        // place would lose the items about to be copied.
        field = {};
        source.ForEach([&](const T& object) { field.Add(CopyObject(object, &copier).template As<T>()); });
    }
};

}  // namespace halcyon
