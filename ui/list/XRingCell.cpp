/*
 * Keeps the item index and the place of one cell and hands the rest of what a list or map asks on
 * to the widget on the same object. InitComponent looks that widget up, so until it has run the
 * calls that forward to it do nothing or return a default. Toggles and groups are found by casting
 * the widget, and one of another kind ignores the request. A position goes to the toggle group
 * when the widget is one, otherwise to the cell's own transform.
 */
#include "ui/list/XRingCell.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "ui/widget/XToggleUIGroup.h"

namespace halcyon {

void XRingCell::InitComponent() {
    if (std::exchange(m_Inited, true)) return;
    m_Widget = GetComponent<XBaseComponent>();
    if (m_Widget) m_Widget->InitComponent();
    // Comes after the widget has been initialised, so that it too is told -1 and does not count as
    // showing an item.
    SetIndex(-1);
}

void XRingCell::DestroyComponent() {
    if (m_Widget) m_Widget->DestroyComponent();
}

void XRingCell::SetIndex(int index) {
    m_Index = index;
    if (m_Widget) m_Widget->SetDataIndex(index);
}

RectTransform* XRingCell::GetRectTransform() const {
    return GetTransform()->AsRect();
}

float XRingCell::GetWidth() const {
    return GetRectTransform() ? GetRectTransform()->GetSize().x : 0;
}

float XRingCell::GetHeight() const {
    return GetRectTransform() ? GetRectTransform()->GetSize().y : 0;
}

void XRingCell::SetPointXY(float x, float y) {
    // Kept even if neither branch below applies. GetPointXY does not read it but asks the toggle
    // group or the transform, which may have moved since.
    m_Place = {x, y};
    if (auto* toggle = WidgetAs<XToggleUIGroup>())
        toggle->SetPointXY(x, y);
    else if (RectTransform* rect = GetRectTransform())
        rect->SetAnchoredPosition({x, y});
}

Vector2 XRingCell::GetPointXY() const {
    if (const auto* toggle = WidgetAs<XToggleUIGroup>()) return toggle->GetPointXY();
    return GetRectTransform() ? GetRectTransform()->GetAnchoredPosition() : Vector2();
}

Vector2 XRingCell::GetShift() const {
    const auto* toggle = WidgetAs<XToggleUIGroup>();
    return toggle ? toggle->GetShift() : Vector2();
}

void XRingCell::SetData(const Value& item) {
    if (m_Widget) m_Widget->SetData(item);
}

void XRingCell::Refresh() {
    if (m_Widget) m_Widget->Refresh();
}

void XRingCell::SetSelect(bool selected) {
    if (auto* toggle = WidgetAs<IXToggle>()) toggle->SetSelect(selected);
}

void XRingCell::SetSelectCallback(Callback<void(Ref<XRingCell>)> callback) {
    auto* toggle = WidgetAs<IXToggle>();
    if (!toggle) return;
    m_OnSelect = std::move(callback);
    // The toggle reports itself, but the list needs the cell, so the lambda passes this one
    // instead. It reads m_OnSelect when pressed, so a later call here replaces the receiver.
    toggle->SetSelectCallback({this, [this](Ref<IXToggle>) { m_OnSelect(this); }});
}

void XRingCell::SetClickCallback(XBaseComponent::ClickCallback callback) {
    if (auto* group = WidgetAs<XBaseComponentGroup>())
        group->SetInnerCallback(WidgetEvent::Click, std::move(callback));
}

HALCYON_DESCRIBE(XRingCell) {
    type.Property("scrollDataIndex", &XRingCell::GetIndex, &XRingCell::SetIndex)
        .Property("Width", &XRingCell::GetWidth)
        .Property("Height", &XRingCell::GetHeight)
        .Method("InitComponent", &XRingCell::InitComponent)
        .Method("DestroyComponent", &XRingCell::DestroyComponent)
        .Method("GetRectTransform", &XRingCell::GetRectTransform)
        .Method("GetGameObject", &XRingCell::GetObject)
        .Method("GetXComponent", &XRingCell::GetXComponent)
        .Method("SetPointXY", &XRingCell::SetPointXY)
        .Method("GetPointXY", &XRingCell::GetPointXY)
        .Method("SetData", &XRingCell::SetData)
        .Method("GetData", &XRingCell::GetData)
        .Method("Refresh", &XRingCell::Refresh)
        .Method("SetSelect", &XRingCell::SetSelect)
        .Method("SetSelectCallback", &XRingCell::SetSelectCallback)
        .Method("SetClickCallback", &XRingCell::SetClickCallback)
        .Method("OnRecycle", &XRingCell::OnRecycle);
}

}  // namespace halcyon
