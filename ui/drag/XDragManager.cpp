/*
 * Runs one drag at a time, kept in g_Drag. StartDrag records the icon, tells its container, and
 * then floats either the container's own object or a copy of the icon. UpdatePosition follows the
 * finger. StopDrag takes a last position, clears the drag and then calls the receivers, while
 * CancelDrag clears it without a call. The place outlives the drag, because receivers use it to
 * find what lies under the finger.
 */
#include "ui/drag/XDragManager.h"

#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/CallbackChain.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/drag/XDragContainer.h"
#include "ui/drag/XDragIcon.h"

namespace halcyon {

namespace {

struct Drag {
    // While this is set a drag runs, even if nothing floats.
    Ref<XDragIcon> icon;
    Ref<SceneObject> floating;
    bool isCopy = false;  // else the container's own object, which stays
    Vector2 place;        // on the screen
};
Drag g_Drag;

CallbackChain<Ref<XDragIcon>>& Receivers() {
    // Made on first use and not destroyed, so its life does not depend on the order in which
    // statics go.
    static auto& receivers = *new CallbackChain<Ref<XDragIcon>>;
    return receivers;
}

void DestroyCopy() {
    if (!g_Drag.isCopy || !g_Drag.floating) return;
    // Taken out of g_Drag first, so that code run by the destruction finds no floating object.
    const Ref<SceneObject> copy = std::exchange(g_Drag.floating, nullptr);
    copy->Destroy();
    copy->SetActive(false);
}

/// Above all else on its canvas, at its full size, and in nobody's way.
void Float(SceneObject& object, Canvas& canvas) {
    Transform& transform = *object.GetTransform();
    // The parent comes first, since the order among siblings and the local scale are relative to
    // it.
    transform.SetParent(canvas.GetTransform());
    transform.SetAsLastSibling();
    transform.SetLocalScale({1, 1, 1});
    if (const Ref<Image> image = object.GetComponentInChildren<Image>(true)) image->SetHittable(false);
}

void MoveFloating(Vector2 screenPoint) {
    // Noted even when nothing floats, or a drop without a picture would be looked for at an old
    // place.
    g_Drag.place = screenPoint;
    const Transform* parent = g_Drag.floating ? g_Drag.floating->GetTransform()->Parent() : nullptr;
    if (!parent || !parent->AsRect()) return;
    if (const auto point = EventSystem::FindLocalPoint(*parent->AsRect(), screenPoint))
        g_Drag.floating->GetTransform()->SetLocalPosition(*point);
}

}  // namespace

void XDragManager::AddDropCallback(Receiver receiver) {
    Receivers().Add(std::move(receiver));
}

void XDragManager::RemoveDropCallback(const Receiver& receiver) {
    Receivers().Remove(receiver);
    // g_Drag.icon stays, so a later StopDrag still calls the receivers that are left. An object of
    // the container's own is not touched.
    DestroyCopy();
}

void XDragManager::StartDrag(Ref<XDragIcon> icon, Vector3 screenPoint) {
    if (g_Drag.icon || !icon || !icon->IsActiveAndEnabled()) return;
    // Complete before the callback below, which may ask for the dragged icon or cancel it.
    g_Drag = {icon, nullptr, false, screenPoint.XY()};
    const Ref<XDragContainer> container = icon->GetContainer();
    if (container) {
        const auto param = Make<XDragParam>();
        param->fromContainer = container;
        param->fromDragIcon = icon;
        param->fromIndex = container->GetIconIndex(icon);
        // The field starts as 0, which would mean the first icon; there is no target yet.
        param->toIndex = -1;
        container->CallStartDragCallback(param);
    }
    // Checked again after the callback. Without a canvas the drag goes on unseen and can still be
    // dropped.
    const Ref<Canvas> canvas = icon && g_Drag.icon == icon ? Canvas::Above(icon->GetObject().Get()) : nullptr;
    // If the callback cancels and starts the same icon again, the inner call has already set the
    // floating object, and going on would make a second copy.
    if (!canvas || g_Drag.floating) return;  // the callback has ended it, or begun it anew

    const Ref<SceneObject> own = container ? container->getDragIcon() : nullptr;
    g_Drag.isCopy = !own;
    g_Drag.floating = own ? own : icon->CopyIcon();
    if (g_Drag.floating && canvas) Float(*g_Drag.floating, *canvas);
    MoveFloating(screenPoint.XY());
}

void XDragManager::UpdatePosition() {
    const Ptr<PointerEvent> finger =
        EventSystem::FindFinger(g_Drag.icon ? g_Drag.icon->GetObject() : nullptr);
    MoveFloating(finger ? finger->position : Input::GetPointerPosition());
}

void XDragManager::setDragGoScale(float x, float y, float z) {
    if (g_Drag.floating) g_Drag.floating->GetTransform()->SetLocalScale({x, y, z});
}

void XDragManager::CancelDrag() {
    // The icon goes first, so that what runs during the destruction sees no drag. The container's
    // own object is merely let go at the end, neither destroyed nor hidden.
    g_Drag.icon = nullptr;
    DestroyCopy();
    g_Drag.floating = nullptr;
}

void XDragManager::StopDrag() {
    // Needs the icon, by which the finger is found, so it comes before CancelDrag.
    UpdatePosition();
    const Ref<XDragIcon> icon = g_Drag.icon;
    // Cleared before the receivers run, so that one of them may start a new drag; StartDrag
    // refuses while an icon is set.
    CancelDrag();
    if (icon) Receivers()(icon);
}

Ref<XDragIcon> XDragManager::GetDraggedIcon() {
    return g_Drag.icon;
}

Vector2 XDragManager::GetFingerPosition() {
    return g_Drag.place;
}

HALCYON_DESCRIBE(XDragParam) {
    type.Constructor<>()
        .Property("fromContainer", &XDragParam::fromContainer)
        .Property("toContainer", &XDragParam::toContainer)
        .Property("fromIndex", &XDragParam::fromIndex)
        .Property("toIndex", &XDragParam::toIndex)
        .Property("fromDragIcon", &XDragParam::fromDragIcon)
        .Property("toDragIcon", &XDragParam::toDragIcon);
}

HALCYON_DESCRIBE(XDragManager) {
    type.Method("AddDropCallback", &XDragManager::AddDropCallback)
        .Method("RemoveDropCallback", &XDragManager::RemoveDropCallback)
        .Method("StartDrag", &XDragManager::StartDrag)
        .Method("UpdatePosition", &XDragManager::UpdatePosition)
        .Method("StopDrag", &XDragManager::StopDrag)
        .Method("setDragGoScale", &XDragManager::setDragGoScale);
}

}  // namespace halcyon
