#pragma once

#include "engine/scene/SceneObject.h"

namespace halcyon {

/// How a press or a drag ends: the player lets go; the system or another object takes the finger away; or
/// what it held has been switched off or destroyed under it.
HALCYON_ENUM(PointerEnding, None, LetGo, Lost, Hidden)

/// What one finger is doing, from its press to its release. All receivers share the record and may rewrite
/// it: the next receiver sees the change, and who is named as a target has the finger from then on. Handlers
/// may also be called directly with it.
class PointerEvent final : public Counted {
    HALCYON_CLASS(PointerEvent, Counted)
public:
    int pointerId = 0;  ///< the finger
    Vector2 position;   ///< screen pixels from the lower left
    Vector2 pressPosition;
    Vector2 delta;                  ///< since the last drag event
    bool dragging = false;          ///< has moved past the threshold; still set in the click of that press
    bool eligibleForClick = false;  ///< pressed, and nobody else has taken the drag
    PointerEnding ending = PointerEnding::None;  ///< while a release or the end of a drag is told
    Ref<SceneObject> pressTarget;                ///< gets the release and the click
    Ref<SceneObject> dragTarget;

private:
    friend class EventSystem;

    /// An object that the finger has to itself, or is in, and its components that hear the end.
    struct Hold {
        Ref<SceneObject> object;
        std::vector<Ref<Component>> told;
    };
    Hold m_Press, m_Drag;
    std::vector<Hold> m_Entered;  // from the hit upward
    Vector2 m_Place;              // the touch's own: receivers rewrite the record
    Vector2 m_LastDrag;           // where it was at the last drag event
};

// What a component may handle; its class says so with ClassBuilder::Implements. All enabled components of the
// receiving object get the event. Whoever was there when a press or a drag began, or a pointer came in, hears
// the end exactly once, also when it has been switched off.

struct IPointerDownHandler {
    virtual ~IPointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct IPointerUpHandler {
    virtual ~IPointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct IPointerClickHandler {
    virtual ~IPointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
/// Pointers enter what they hit and all that is above it. Fingers leave it when they are lifted.
struct IPointerEnterHandler {
    virtual ~IPointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExitHandler {
    virtual ~IPointerExitHandler() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct IBeginDragHandler {
    virtual ~IBeginDragHandler() = default;
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct IDragHandler {
    virtual ~IDragHandler() = default;
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct IEndDragHandler {
    virtual ~IEndDragHandler() = default;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};
/// A press selects the nearest component above the hit that can be selected; one elsewhere selects none.
struct ISelectable {
    virtual ~ISelectable() = default;
    virtual bool CanBeSelected() const { return true; }
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
};

}  // namespace halcyon
