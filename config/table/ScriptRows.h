/*
 * Converts cells, lists and rows into values for scripts. ToScriptList builds the script's list on
 * the first request and keeps it in the slot that all copies of the CellList share, so later
 * requests return the same object. The ToScriptItem overloads convert the items, and the
 * ScriptConvert specializations push results onto the script stack.
 */
#pragma once

#include <concepts>

#include "config/table/CVO.h"
#include "engine/script/ConvertList.h"

// How rows and their lists pass to the scripts: always the same object, which a script can only read.
namespace halcyon {

template <class T>
Value ToScriptItem(const T& item) {
    return ToValue(item);
}
// Declared ahead because it and ToScriptList call each other for lists within lists.
template <class T, char Separator>
Value ToScriptItem(const CellList<T, Separator>& list);
inline Value ToScriptItem(const std::optional<IdCount>& pair) {
    // A missing pair still takes its place as an empty Value, so indexes agree with those of the
    // CellList.
    return pair ? Value::Record(TypeOf<IdCount>(), &*pair) : Value();
}
template <std::derived_from<CVO> Row>
Value ToScriptItem(const Row* row) {
    return const_cast<Row*>(row);
}

template <class T, char Separator>
Counted* ToScriptList(const CellList<T, Separator>& list) {
    Ptr<Counted>& known = list.ForScripts();
    if (!known) {
        std::vector<Value> items;
        items.reserve(list.size());
        for (const T& item : list)
            items.push_back(ToScriptItem(item));
        known = Make<ValueList>(std::move(items), ValueList::ReadOnly);
    }
    return known.Get();
}
template <class T, char Separator>
Value ToScriptItem(const CellList<T, Separator>& list) {
    return ToScriptList(list);
}

template <class T, char Separator>
struct ScriptConvert<CellList<T, Separator>> {
    static constexpr ParameterKinds kItems = ResultKinds<T>();
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Object), 0, &TypeOf<ValueList>,
                                           nullptr, &kItems};
    static void Push(ScriptStack& stack, const CellList<T, Separator>& list) {
        stack.PushObject(ToScriptList(list));
    }
};

/// A row, a group or a text that a table has or has not.
template <class T>
struct ScriptConvert<const T*> {
    static constexpr ParameterKinds kKinds =
        ResultKinds<std::conditional_t<std::is_base_of_v<CVO, T>, Ptr<T>, T>>();
    static void Push(ScriptStack& stack, const T* found) {
        // A missing row is pushed as a null object, while a missing group or text is pushed as
        // nothing.
        if constexpr (std::is_base_of_v<CVO, T>)
            stack.PushObject(const_cast<T*>(found));
        else
            found ? ScriptConvert<T>::Push(stack, *found) : stack.PushNothing();
    }
};

}  // namespace halcyon
