/*
 * Shows each entry of a provider in a widget, copying the template when there are too few and
 * hiding those left over. UpdateDisplay does this work; SetData and initialization both lead to
 * it, and it ends by applying the selection and the cell modifier. Events of the items come back
 * through OnPartEvent and OnToggle, which turn the sender into its index in m_Items. Filling items
 * may run scripts that change this very list, so the loops look items up by index each time and
 * stop when a newer display has begun.
 */
#include "ui/list/XList.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "ui/list/CellModifiers.h"
#include "ui/list/ListTweens.h"
#include "ui/widget/IXToggle.h"
#include "ui/widget/PartList.h"

namespace halcyon {

namespace {

IXToggle* AsToggle(const Ref<XBaseComponent>& item) {
    return item ? ComponentAs<IXToggle>(item.Get()) : nullptr;
}

}  // namespace

void XList::OnInitComponent() {
    m_Modifier = GetComponent<XListCellModifyer>();
    PartList::Show(m_Template, false);
    // Items present at initialization make the list static: it then neither renames, shows nor
    // hides its items, though it may still add copies.
    m_IsStatic = !m_Items.empty();
    // Goes through a copy, as binding might change m_Items. The list itself may be among its items
    // and must not be bound to itself.
    for (const Ref<XBaseComponent>& item : std::vector(m_Items))
        if (item && item != this) Bind(*item);
    UpdateDisplay();
}

void XList::OnDestroyComponent() {
    XSelectionList::OnDestroyComponent();
    PartList::DestroyWidgets(m_Items);
}

// ---- Items ----

void XList::Bind(XBaseComponent& item) {
    HookPart(item);
    if (IXToggle* toggle = AsToggle(&item)) toggle->SetSelectCallback({this, &XList::OnToggle});
}

Ref<XBaseComponent> XList::MakeItem() {
    if (!m_Template || !m_Template->GetComponent<XBaseComponent>()) {
        // The exchange sets the flag while testing it, so a list complains once and not at each
        // display.
        if (!std::exchange(m_HasComplained, true))
            XLogger::LogError(ToString() + " has no template with a widget");
        return nullptr;
    }
    const Ref<SceneObject> object = m_Template->Copy(GetTransform());
    if (!object) return nullptr;
    const Ref<XBaseComponent> item = object->GetComponent<XBaseComponent>();
    // The size is taken before the item is added, so the first copy in an empty list gets 0 behind
    // its name.
    if (!m_IsStatic) object->SetName(object->GetName() + std::to_string(GetSize()));
    // Listed before it is activated and bound, so that IndexOf finds it if either step raises an
    // event.
    m_Items.push_back(item);
    object->SetActive(true);
    if (item) Bind(*item);
    return item;
}

Ref<XBaseComponent> XList::GetItemAt(int index) {
    return index >= 0 && index < GetSize() ? m_Items[std::size_t(index)] : nullptr;
}

int XList::IndexOf(const Object* wanted) const {
    return PartList::IndexOf(m_Items, [&](const XBaseComponent& item) { return &item == wanted; });
}

int XList::FindIndexDeep(const Ref<SceneObject>& object) const {
    return PartList::IndexOf(m_Items, [&](const XBaseComponent& item) {
        return object && object->GetTransform()->IsChildOf(item.GetTransform());
    });
}

void XList::SetUIList(std::vector<Ref<XBaseComponent>> items) {
    m_Items = std::move(items);
    InitComponent();
}

// ---- Data ----

void XList::SetData(const Value& data) {
    const auto provider = FromValue<Ptr<XUIDataList>>(data);
    InitComponent();
    m_Provider = provider;
    UpdateDisplay();
}

void XList::UpdateDisplay() {
    // Each display takes a new number. If the fifth one sets off a SetData, that runs as the
    // sixth, and the fifth stops at its next goesOn.
    const unsigned display = ++m_Display;
    const auto goesOn = [&] { return display == m_Display && !IsGone(); };
    const Ptr<XUIDataList> provider = m_Provider;

    int count = 0;
    for (; provider && count < provider->GetSize() && goesOn(); ++count) {
        // Without a usable template the display ends with the items there are; count then tells
        // how many were filled.
        if (count >= GetSize() && !MakeItem()) break;
        Value data;
        // An entry that fails to load leaves the data empty, and its item is still shown, so later
        // entries keep their places.
        XLogger::Guard([&] { data = provider->GetItemAt(count); });
        const Ref<XBaseComponent> item = GetItemAt(count);
        if (!item || !goesOn()) continue;
        item->SetDataIndex(count);
        if (!m_IsStatic) item->SetVisible(true);
        if (item && goesOn()) SetUIValueInner(item, data);
    }
    // With five items and three entries, items 3 and 4 are hidden and kept for longer data.
    for (int i = count; !m_IsStatic && i < GetSize() && goesOn(); ++i)
        if (const Ref<XBaseComponent> item = GetItemAt(i)) item->SetVisible(false);
    // Comes after the filling, because items just made have not been told yet whether they are
    // selected.
    if (goesOn()) ShowSelection();
    for (int i = 0; m_Modifier && i < count && goesOn(); ++i)
        if (const Ref<XBaseComponent> item = GetItemAt(i)) m_Modifier->OnUpdateCellModify(*item, i);
}

void XList::Refresh() {
    for (int i = 0; i < GetSize(); ++i)
        if (const Ref<XBaseComponent> item = GetItemAt(i)) XLogger::Guard([&] { item->Refresh(); });
}

void XList::OnPartEvent(WidgetEvent event, const XClickParam& click) {
    XClickParam told = click;
    // The index is that of the item in this list, whatever the click carried before; it is -1 for
    // a sender not listed.
    told.index = IndexOf(click.actionUIGroup.Target());
    Raise(event, told);
}

// ---- Selection ----

void XList::SetMultiSelectIndex(int index, bool add) {
    if (!m_IsMultiSelect) return;
    SetListed(index, add);
    ShowSelection();
}

void XList::ShowSelection() {
    for (int i = 0; i < GetSize(); ++i) {
        const Ref<XBaseComponent> item = GetItemAt(i);
        IXToggle* toggle = AsToggle(item);
        if (!toggle) continue;
        toggle->SetSelect(IsSelected(i));
        if (!m_IsSelectedTopmost || !item) continue;
        // Moves the items among their siblings only; m_Items keeps its order and indexes stay
        // valid. With 1 of three selected, the siblings end up as 2, 0, 1.
        IsSelected(i) ? item->GetTransform()->SetAsLastSibling() : item->GetTransform()->SetAsFirstSibling();
    }
}

void XList::OnSelectionMoved(int to, int from) {
    // Clearing comes first, so an item that is both old and new ends up selected. An index outside
    // the list, such as -1, does nothing.
    if (IXToggle* toggle = AsToggle(GetItemAt(from))) toggle->SetSelect(false);
    if (IXToggle* toggle = AsToggle(GetItemAt(to))) toggle->SetSelect(true);
}

void XList::OnToggle(Ref<IXToggle> pressed) {
    const int index = IndexOf(pressed.Target());
    const Ref<XBaseComponent> item = GetItemAt(index);
    // Ends here for a toggle that is not, or no longer, among the items.
    if (!item) return;
    const Value data = item->GetData();
    // Only data that is an XUIDataList yields a parameter; otherwise an empty value goes along
    // with the index.
    Toggle({index, data.As<XUIDataList>() ? ParamOf(data) : Value()}, item->GetObject()->GetName());
}

HALCYON_DESCRIBE(XList) {
    type.Stored("mItemTemplate", &XList::m_Template)
        .Stored("mItemList", &XList::m_Items)
        .Setting("mListEffect", &XList::m_Effect)
        .Stored("mIsSelectedTopmost", &XList::m_IsSelectedTopmost)
        .Property("Size", &XList::GetSize)
        .Method("GetData", &XList::GetProvider)
        .Method("GetUI", &XList::GetItemAt)
        .Method("GetTemplate", &XList::GetTemplate)
        .Method("SetMultiSelectIndex", &XList::SetMultiSelectIndex)
        .Method("GetMultiSelectState", &XList::GetMultiSelectState)
        .Method("GetSelectItemParam", &XList::GetSelectItemParam)
        .Method("FindIndexDeep", &XList::FindIndexDeep)
        .Method("SetUIList", &XList::SetUIList);
}

}  // namespace halcyon
