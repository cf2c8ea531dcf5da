/*
 * Shows one of two sets of objects according to a single flag, and scales the group while it is
 * selected. A click on a mark comes through its listener, a click on an element through
 * OnPartEvent, and both end in OnToggleClick. With a select callback, that only hands over the
 * toggle, and the flag stays until somebody calls SetSelect; without one, it flips the flag
 * itself. SetSelect then swaps the objects and calls Grow.
 */
#include "ui/widget/XToggleUIGroup.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/widget/PartList.h"

namespace halcyon {

using PartList::Show;

void XToggleUIGroup::OnInitComponent() {
    XUIGroup::OnInitComponent();
    // Clicks are not in this list, as they come through the onClick that HookMark sets.
    for (const Ref<SceneObject>& mark : {m_Background, m_CheckMark})
        HookMark(mark, {WidgetEvent::Down, WidgetEvent::Up, WidgetEvent::LongPress});
    ShowMarks();
}

void XToggleUIGroup::HookMark(const Ref<SceneObject>& mark, std::initializer_list<WidgetEvent> events) {
    if (!mark) return;
    Hook(mark, events);
    XUIEventListener::Get(mark)->onClick = {this, &XToggleUIGroup::OnToggleClick};
}

void XToggleUIGroup::SetBackgroudGO(Ref<SceneObject> background) {
    m_Background = background;
    HookMark(background, {WidgetEvent::LongPress});
    Show(background, true);
}

void XToggleUIGroup::SetCheckMarkGO(Ref<SceneObject> checkMark) {
    m_CheckMark = checkMark;
    Show(checkMark, false);
    HookMark(checkMark, {WidgetEvent::LongPress});
}

void XToggleUIGroup::SetData(const Value& data) {
    InitComponent();
    XUIGroup::SetData(data);
}

void XToggleUIGroup::SetSelect(bool selected) {
    InitComponent();
    // The flag is stored in any case. Without a check mark, the objects and the scale then stay as
    // they are.
    if (std::exchange(m_IsSelected, selected) == selected || !m_CheckMark) return;
    ShowMarks();
    Grow();
}

void XToggleUIGroup::ShowMarks() {
    Show(m_Background, !m_IsSelected);
    for (const Ref<SceneObject>& object : m_WithBackground)
        Show(object, !m_IsSelected);
    Show(m_CheckMark, m_IsSelected);
    for (const Ref<SceneObject>& object : m_WithCheckMark)
        Show(object, m_IsSelected);
    Show(m_Content, m_IsSelected);
}

void XToggleUIGroup::SetPointXY(float x, float y) {
    m_Point = {x, y};
    m_HasPoint = true;
    if (RectTransform* rect = GetRectTransform()) rect->SetAnchoredPosition(m_Point);
    Grow();
}

static constexpr Vector2 kMiddle(0.5f, 0.5f), kTopLeft(0, 1);

/// About its middle, also when it hangs by its top left corner.
bool XToggleUIGroup::CanGrow() const {
    // A top left pivot also needs a point from SetPointXY, because Grow computes the position from
    // it; a middle pivot needs only the scale.
    const RectTransform* rect = m_SelectedScale > 0 && !IsGone() ? GetRectTransform() : nullptr;
    return rect && (rect->GetPivot() == kMiddle || (m_HasPoint && Near(rect->GetPivot(), kTopLeft)));
}

Vector2 XToggleUIGroup::GetShift() const {
    if (!CanGrow() || GetRectTransform()->GetPivot() == kMiddle) return {};
    // A group of 200 by 100 at scale 1.2 would spread right and down from its corner. Half of the
    // growth, 0.1 of the size, gives (-20, 10), left and up, which keeps the middle in place.
    // Unselected, the scale is 1 and the shift 0.
    return GetRectTransform()->GetSizeDelta() * Vector2{-1, 1} * ((GetScale() - 1) / 2);
}

void XToggleUIGroup::Grow() {
    if (!CanGrow()) return;
    RectTransform& rect = *GetRectTransform();
    // Counted from m_Point and not from the current position, so repeated calls do not add up and
    // deselecting leads back to the point.
    if (rect.GetPivot() != kMiddle) rect.SetAnchoredPosition(m_Point + GetShift());
    rect.SetLocalScale(Vector3(1, 1, 1) * GetScale());
}

void XToggleUIGroup::OnToggleClick(Ref<SceneObject>) {
    if (m_ActionOnSelect) return m_ActionOnSelect(Ref<IXToggle>(this));
    SetSelect(!m_IsSelected);
}

void XToggleUIGroup::OnPartEvent(WidgetEvent event, const XClickParam& click) {
    XUIGroup::OnPartEvent(event, click);
    // Asked only after the base call, so that a group gone by then is not toggled.
    if (event == WidgetEvent::Click && !IsGone()) OnToggleClick(GetObject());
}

HALCYON_DESCRIBE(XToggleUIGroup) {
    type.Implements<IXToggle>()
        .Setting("backgroudGO", &XToggleUIGroup::m_Background)
        .Setting("checkMarkGO", &XToggleUIGroup::m_CheckMark)
        .Setting("extraBackgroundMarkGos", &XToggleUIGroup::m_WithBackground)
        .Setting("extraCheckMarkGos", &XToggleUIGroup::m_WithCheckMark)
        .Setting("content", &XToggleUIGroup::m_Content)
        .Setting("mSelectScaleRatio", &XToggleUIGroup::m_SelectedScale)
        .Method("SetSelect", &XToggleUIGroup::SetSelect)
        .Method("SetSelectCallback", &XToggleUIGroup::SetSelectCallback)
        .Method("SetBackgroudGO", &XToggleUIGroup::SetBackgroudGO)
        .Method("SetCheckMarkGO", &XToggleUIGroup::SetCheckMarkGO)
        .Method("SetPointXY", &XToggleUIGroup::SetPointXY)
        .Method("GetPointXY", &XToggleUIGroup::GetPointXY);
}

HALCYON_DESCRIBE(XRingItemGroup) {}

}  // namespace halcyon
