#include "ui/drag/XDragIcon.h"

#include <cmath>

#include "engine/events/SendEvent.h"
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
    return m_Container && m_Container->dragable && CanDrag();
}

// ---- A gesture ----

bool XDragIcon::Follows(PointerEvent& event) {
    const bool isBusy = m_Operation != Operation_None || m_IsParentDragging;
    if (isBusy && event.pointerId != GetFinger()) return false;
    m_Pointer = &event;
    return true;
}

void XDragIcon::OnPointerDown(PointerEvent& event) {
    if (Follows(event)) m_StartPosition = event.position;
}

void XDragIcon::OnBeginDrag(PointerEvent& event) {
    if (Follows(event) && !MayDrag()) PassOnBeginning(event);
}

void XDragIcon::OnDrag(PointerEvent& event) {
    if (!Follows(event)) return;
    if (m_Operation == Operation_None) {
        m_Operation = MayDrag() && !m_IsParentDragging ? JudgeDragOperation(event) : Operation_DragParent;
        if (m_Operation == Operation_Drag) {
            m_StartPosition = event.position;
            Lift();
        }
    }
    if (m_Operation == Operation_Drag) {
        XDragManager::UpdatePosition();
    } else if (m_Operation == Operation_DragParent) {
        PassOnBeginning(event);
        if (m_IsParentDragging) SendEvent(GetParentObject(), &IDragHandler::OnDrag, event);
    }
}

void XDragIcon::OnEndDrag(PointerEvent& event) {
    if (!Follows(event)) return;
    if (std::exchange(m_IsParentDragging, false))
        SendEvent(GetParentObject(), &IEndDragHandler::OnEndDrag, event);
    Drop();
}

void XDragIcon::Lift() {
    m_Operation = XDragManager::GetDraggedIcon() ? Operation_DragParent : Operation_Drag;
    if (m_Pointer) m_Pointer->eligibleForClick = false;
    if (m_Operation == Operation_Drag) XDragManager::StartDrag(this, m_StartPosition);
}

void XDragIcon::Drop() {
    m_Operation = Operation_None;
    if (XDragManager::GetDraggedIcon() == this) XDragManager::StopDrag();
}

/// All its components hear, as if the finger had come down there: a ring list and its scroll view go
/// together.
Ref<SceneObject> XDragIcon::GetParentObject() const {
    return m_DragHandler && m_DragHandler->GetObject() != GetObject() ? m_DragHandler->GetObject() : nullptr;
}

void XDragIcon::PassOnBeginning(PointerEvent& event) {
    if (std::exchange(m_IsParentDragging, true)) return;
    event.eligibleForClick = false;  // the icon moves along under the finger
    SendEvent(GetParentObject(), &IBeginDragHandler::OnBeginDrag, event);
}

/// Its list may have parked it. It hears no more of this finger, also when it comes back with another item.
void XDragIcon::OnDisabled() {
    m_Operation = Operation_None;
    if (XDragManager::GetDraggedIcon() == this) XDragManager::CancelDrag();
    const bool wasScrolling = std::exchange(m_IsParentDragging, false);
    const Ptr<PointerEvent> event = std::exchange(m_Pointer, nullptr);
    if (!event) return;
    if (event->dragTarget == GetObject())
        event->dragTarget = wasScrolling || !event->dragging ? GetParentObject() : nullptr;
    else if (wasScrolling)
        SendEvent(GetParentObject(), &IEndDragHandler::OnEndDrag, *event);
}

HALCYON_DESCRIBE(XDragIcon) {
    type.Implements<IPointerDownHandler>()
        .Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Implements<IEndDragHandler>()
        .Stored("m_DragContainer", &XDragIcon::m_Container)
        .Stored("mImage", &XDragIcon::m_Image)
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
    constexpr float kShortestWay = 2;
    const Vector2 way = event.position - m_StartPosition;
    const bool isSideways =
        way.Length() > kShortestWay && std::abs(way.x * m_SidewaysWeight) > std::abs(way.y);
    return isSideways ? Operation_Drag : Operation_DragParent;
}

HALCYON_DESCRIBE(XHDragIcon) {
    type.Stored("hDragRatio", &XHDragIcon::m_SidewaysWeight);
}

// ---- XLongDragIcon ----

void XLongDragIcon::OnPointerDown(PointerEvent& event) {
    constexpr float kLongPress = 0.5f;
    if (!Follows(event)) return;
    XDragIcon::OnPointerDown(event);
    m_IsLongPress = false;
    m_Wait.Cancel();
    m_Wait = CallLater(kLongPress, {this, &XLongDragIcon::OnLongPress});
}

void XLongDragIcon::OnLongPress() {
    constexpr float kScale = 1.5f;
    if (m_AllowsLongPress && !m_AllowsLongPress()) return;
    m_IsLongPress = GetFinger() >= 0;  // the callback may have had it parked
    if (!MayDrag() || m_Operation != Operation_None || XDragManager::GetDraggedIcon()) return;
    Lift();
    if (m_Operation == Operation_Drag) XDragManager::setDragGoScale(kScale, kScale, kScale);
}

void XLongDragIcon::OnBeginDrag(PointerEvent& event) {
    if (Follows(event)) m_Wait.Cancel();
    XDragIcon::OnBeginDrag(event);
}

void XLongDragIcon::OnPointerUp(PointerEvent& event) {
    if (!Follows(event)) return;
    m_Wait.Cancel();
    Drop();
}

void XLongDragIcon::OnDisabled() {
    m_Wait.Cancel();
    m_IsLongPress = false;
    XDragIcon::OnDisabled();
}

HALCYON_DESCRIBE(XLongDragIcon) {
    type.Implements<IPointerUpHandler>().Method("SetLongPressCallBack", &XLongDragIcon::SetLongPressCallBack);
}

}  // namespace halcyon
