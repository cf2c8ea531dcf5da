/*
 * Decides whether a drag belongs to the icon or to the handler around it, and passes an accepted
 * one to XDragManager. A begun drag is judged once; after that, moves update the floating object
 * and the end either drops or cancels. Whether an icon is lifted is asked of the manager and not
 * stored here. The sideways variant changes the judgement, while the long press variant lifts from
 * a timer, before a drag has begun.
 */
#include "ui/drag/XDragIcon.h"

#include <cmath>

#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "ui/drag/XDragContainer.h"
#include "ui/widget/XUIGroup.h"

namespace halcyon {

void XDragIcon::OnCreated() {
    if (m_FindsComponents) SetComponent();
}

void XDragIcon::SetComponent() {
    // The search starts at the parent because the icon is itself an IBeginDragHandler and could be
    // its own answer.
    if (const SceneObject* parent = m_DragHandler ? nullptr : GetObject()->ParentObject())
        m_DragHandler = dynamic_cast<Component*>(parent->GetComponentInParent<IBeginDragHandler>().Get());
    if (!m_Image) m_Image = GetComponent<Image>();
    if (!m_Group) m_Group = GetComponentInParent<XUIGroup>();
    if (!m_Container) m_Container = GetComponentInParent<XDragContainer>();
}

Value XDragIcon::GetSuggestParam() const {
    return m_Group ? m_Group->GetUiParam() : Value();
}

Ref<SceneObject> XDragIcon::CopyIcon() const {
    const Ref<SceneObject> copy = m_Image ? m_Image->GetObject()->Copy() : nullptr;
    // Anchors that lie apart make the size delta a difference to the parent's size. Once they are
    // joined it is the size itself, so an image stretched to 100 wide is copied with 100.
    if (RectTransform* rect = copy && m_Image ? copy->GetTransform()->AsRect() : nullptr) {
        rect->SetAnchorMax(rect->GetAnchorMin());  // it keeps its size under any parent
        rect->SetSizeDelta(m_Image->GetRectTransform().GetSize());
    }
    return copy;
}

bool XDragIcon::CanDrag() const {
    return m_Image && m_Image->IsActiveAndEnabled();
}

bool XDragIcon::MayDrag() const {
    // CanDrag is virtual, so a long press icon also demands its press here.
    return m_Container && m_Container->dragable && CanDrag();
}

// ---- A gesture ----

/// Also when the icon alone goes, and its object stays under the finger.
void XDragIcon::OnDisabled() {
    // Cancels instead of stopping, so that no container hears a drop of an icon that has gone.
    if (IsLifted()) XDragManager::CancelDrag();
}

bool XDragIcon::IsLifted() const {
    return XDragManager::GetDraggedIcon() == this;
}

void XDragIcon::OnBeginDrag(PointerEvent& event) {
    // A long press may have lifted it before the finger moved; that drag goes on without a new
    // judgement.
    if (IsLifted()) return;
    // Operation_None and Operation_DragParent end alike: the event is handed over.
    if (MayDrag() && !XDragManager::GetDraggedIcon() && JudgeDragOperation(event) == Operation_Drag)
        return Lift(event);
    // A template may set a handler on the icon's own object; handing over to that would bring the
    // event back here.
    const bool hasParent = m_DragHandler && m_DragHandler->GetObject() != GetObject();
    EventSystem::HandOver(event, hasParent ? m_DragHandler->GetObject() : nullptr);
}

void XDragIcon::OnDrag(PointerEvent&) {
    if (IsLifted()) XDragManager::UpdatePosition();
}

void XDragIcon::OnEndDrag(PointerEvent& event) {
    Drop(event);
}

void XDragIcon::Lift(PointerEvent& event) {
    // Letting go after a lift is then no click.
    event.eligibleForClick = false;
    XDragManager::StartDrag(this, event.position);
}

void XDragIcon::Drop(const PointerEvent& event) {
    // Both the end of the drag and the lifted pointer may come here for one gesture. The first
    // clears the manager's icon, so the second does nothing.
    if (IsLifted())
        event.ending == PointerEnding::LetGo ? XDragManager::StopDrag() : XDragManager::CancelDrag();
}

HALCYON_DESCRIBE(XDragIcon) {
    type.Implements<IPointerDownHandler>()
        .Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Implements<IEndDragHandler>()
        .Stored("m_DragContainer", &XDragIcon::m_Container)
        .Setting("mImage", &XDragIcon::m_Image)
        .Stored("m_UIGroup", &XDragIcon::m_Group)
        .Stored("m_autoFindContainer", &XDragIcon::m_FindsComponents)
        .Stored("m_DragHandler", &XDragIcon::m_DragHandler)
        .Constant("Operation_None", Operation_None)
        .Constant("Operation_Drag", Operation_Drag)
        .Constant("Operation_DragParent", Operation_DragParent)
        .Property("container", &XDragIcon::GetContainer)
        .Method("SetComponent", &XDragIcon::SetComponent)
        .Method("GetSuggestParam", &XDragIcon::GetSuggestParam)
        .Method("JudgeDragOperation", &XDragIcon::JudgeDragOperation)
        .Method("CanDrag", &XDragIcon::CanDrag)
        .Method("CopyIcon", &XDragIcon::CopyIcon);
}

// ---- XHDragIcon ----

XDragIcon::Operation XHDragIcon::JudgeDragOperation(PointerEvent& event) {
    // With weight 1, a way of (6, 4) drags and (4, 6) scrolls; with weight 2, (4, 6) drags too,
    // since 8 > 6. A way of (1, 1) is about 1.4 long and too short to judge, so it scrolls.
    constexpr float kShortestWay = 2;
    const Vector2 way = event.position - event.pressPosition;
    const bool isSideways =
        way.Length() > kShortestWay && std::abs(way.x * m_SidewaysWeight) > std::abs(way.y);
    return isSideways ? Operation_Drag : Operation_DragParent;
}

HALCYON_DESCRIBE(XHDragIcon) {
    type.Setting("hDragRatio", &XHDragIcon::m_SidewaysWeight);
}

// ---- XLongDragIcon ----

void XLongDragIcon::OnPointerDown(PointerEvent&) {
    constexpr float kLongPress = 0.5f;
    m_IsLongPress = false;
    m_Wait = CallLater(kLongPress, {this, &XLongDragIcon::OnLongPress});
}

void XLongDragIcon::OnLongPress() {
    constexpr float kScale = 1.5f;
    // A refusal leaves m_IsLongPress false, so a later move goes to the scroll view. Without a
    // callback the press is allowed.
    if (m_AllowsLongPress && !m_AllowsLongPress()) return;
    const Ptr<PointerEvent> finger = EventSystem::FindFinger(GetObject());
    // Must be set before MayDrag, which reaches CanDrag and fails without it.
    m_IsLongPress = bool(finger);  // the callback may have had it parked
    if (!finger || !MayDrag() || XDragManager::GetDraggedIcon()) return;
    Lift(*finger);
    // The container's start callback may have ended the drag. The scale comes after the lift
    // because floating sets it back to 1.
    if (IsLifted()) XDragManager::setDragGoScale(kScale, kScale, kScale);
}

void XLongDragIcon::OnPointerUp(PointerEvent& event) {
    // Otherwise a short tap could still lift the icon after the finger has left.
    m_Wait.Cancel();
    Drop(event);
}

HALCYON_DESCRIBE(XLongDragIcon) {
    type.Implements<IPointerUpHandler>().Method("SetLongPressCallBack", &XLongDragIcon::SetLongPressCallBack);
}

}  // namespace halcyon
