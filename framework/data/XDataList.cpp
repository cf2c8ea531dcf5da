#include "framework/data/XDataList.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

std::vector<Value> XDataList::GetItems() {
    std::vector<Value> items;
    for (int i = 0, size = GetSize(); i < size; ++i)
        items.push_back(GetItemAt(i));
    return items;
}

void XDataList::AddAll(const std::vector<Value>& items) {
    for (const Value& item : items)
        Add(item);
}

HALCYON_DESCRIBE(XDataList) {
    type.Constructor<>()
        .Property("Size", &XDataList::GetSize)
        .Method("SetSize", &XDataList::SetSize)
        .Method("__len", &XDataList::GetSize)
        .Method("__index", &XDataList::GetItemAt)
        .Method("__newindex", &XDataList::SetItemAt)
        .Method("GetItemAt", &XDataList::GetItemAt)
        .Method("SetItemAt", &XDataList::SetItemAt)
        .Method("GetAllItem", &XDataList::GetAllItem)
        .Method("Add", &XDataList::Add)
        .Extension("Add", [](XDataList& list, const ValueList& items) { list.AddAll(items.items); })
        .Method("AddAt", &XDataList::AddAt)
        .Method("Remove", &XDataList::Remove)
        .Method("RemoveAt", &XDataList::RemoveAt)
        .Method("Clear", &XDataList::Clear)
        .Method("IndexOf", &XDataList::IndexOf)
        .Extension("IntIndexOf", [](XDataList& list, int item) { return list.IndexOf(item); });
}

bool XUIDataList::Refuses(const char* change) const {
    if (IsLazy()) XLogger::LogError(std::string("lazy XUIDataList cannot ") + change);
    return IsLazy();
}

void XUIDataList::SetSize(int size) {
    if (!Refuses("SetSize")) XDataList::SetSize(size);
}
void XUIDataList::Add(const Value& item) {
    if (!Refuses("Add")) XDataList::Add(item);
}
void XUIDataList::AddAll(const std::vector<Value>& items) {
    if (!Refuses("Add")) XDataList::AddAll(items);
}
void XUIDataList::Clear() {
    m_UiParam = {};
    XDataList::Clear();
}

HALCYON_DESCRIBE(XUIDataList) {
    type.Constructor<Value>(nullptr)
        .Property("uiParam", &XUIDataList::GetUiParam, &XUIDataList::SetUiParam)
        .Property("IsLazy", &XUIDataList::IsLazy)
        .Method("SetDataSource", &XUIDataList::SetDataSource)
        .Method("SetDataSourceSize", &XUIDataList::SetDataSourceSize)
        .Extension("AddStr", [](XUIDataList& list, const std::string& text) { list.Add(text); })
        .Extension("AddInt", [](XUIDataList& list, int number) { list.Add(number); });
}

}  // namespace halcyon
