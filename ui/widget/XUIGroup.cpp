/*
 * Writes the items of a data list into elements by index. Set-up hooks the elements, so that their
 * pointer events reach the group. SetData keeps the list and runs UpdateDisplay, which hands the
 * pairs to SetUIValueInner; Refresh runs it again with the same list. The shorter of the two rows
 * sets the end.
 */
#include "ui/widget/XUIGroup.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Graphic.h"
#include "framework/log/XLogger.h"
#include "ui/widget/PartList.h"

namespace halcyon {

void XUIGroup::OnInitComponent() {
    using enum WidgetEvent;
    // Goes over a copy, so a change of m_Elements during the hooking cannot invalidate the loop.
    for (const Ref<Component>& element : std::vector(m_Elements)) {
        if (!element || element == this) continue;
        const Ref<Graphic> graphic = element.As<Graphic>();
        // What takes hits itself is hooked by its object, and another widget is hooked as a part;
        // a component that is neither stays unheard.
        if ((graphic && graphic->IsHittable()) || ComponentAs<IGraphicComponent>(element.Get()))
            Hook(element->GetObject(), {Click, LongPress, Up, Down, Enter, Exit});
        else if (const Ref<XBaseComponent> widget = element.As<XBaseComponent>())
            HookPart(*widget);
    }
}

void XUIGroup::OnDestroyComponent() {
    XBaseComponentGroup::OnDestroyComponent();
    PartList::DestroyWidgets(m_Elements);
}

void XUIGroup::SetData(const Value& data) {
    m_Data = FromValue<Ptr<XUIDataList>>(data);
    UpdateDisplay();
}

void XUIGroup::UpdateDisplay() {
    const Ptr<XUIDataList> data = m_Data;
    for (int i = 0; data && i < data->GetSize() && i < GetSize(); ++i) {
        const Value item = data->GetItemAt(i);
        // Getting an item or showing the one before may destroy the group or set other data. The
        // loop stops then, since going on would put old items over the new ones.
        if (IsGone() || data != m_Data) return;
        if (const Ref<Component> element = GetUI(i))
            SetUIValueInner(element, item);
        else
            XLogger::LogError("XUIGroup Lost Component,GroupName:" + GetObject()->GetName());
    }
}

void XUIGroup::SetUIList(std::vector<Ref<Component>> elements) {
    m_Elements = std::move(elements);
    // The list has to be in place before set-up, which hooks what it finds there.
    InitComponent();
}

Ref<Component> XUIGroup::GetUI(int index) const {
    return index >= 0 && index < GetSize() ? m_Elements[std::size_t(index)] : nullptr;
}

Ref<Component> XUIGroup::GetUI(const std::string& name) const {
    return PartList::Find(m_Elements, name);
}

int XUIGroup::GetIndex(const Ref<SceneObject>& object) const {
    return PartList::IndexOf(m_Elements,
                             [&](const Component& element) { return element.GetObject() == object; });
}

void XUIGroup::SetUIValue(int index, const Value& value) {
    SetUIValueInner(PartList::At(m_Elements, index), value);
}

void XUIGroup::SetUIValue(const std::string& name, const Value& value) {
    SetUIValueInner(GetUI(name), value);
}

HALCYON_DESCRIBE(XUIGroup) {
    type.Stored("mUIList", &XUIGroup::m_Elements)
        .Property("Size", &XUIGroup::GetSize)
        .Method("SetUIList", &XUIGroup::SetUIList)
        .Method("GetUIList", &XUIGroup::GetUIList)
        .Method("GetUI", Overload<int>(&XUIGroup::GetUI))
        .Method("GetUI", Overload<const std::string&>(&XUIGroup::GetUI))
        .Method("SetUIValue", Overload<int, const Value&>(&XUIGroup::SetUIValue))
        .Method("SetUIValue", Overload<const std::string&, const Value&>(&XUIGroup::SetUIValue))
        .Method("GetIndex", &XUIGroup::GetIndex);
}

}  // namespace halcyon
