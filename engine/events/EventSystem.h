#pragma once

#include <optional>
#include <vector>

#include "engine/events/PointerEvent.h"

namespace halcyon {

class Graphic;
class RectTransform;
struct Touch;

/// Turns touches into pointer events for the UI. One stands in the scene; without it the UI is deaf.
///
/// The topmost hit decides. Press, release and click go to the nearest object from it upward that handles one
/// of them, drags independently to the nearest one that handles drags, so a pressed button still scrolls its
/// list. An object that one finger presses or drags is nothing to the others.
///
/// The mouse's wheel drags what scrolls under the pointer, and elsewhere it pinches.
class EventSystem : public Component {
    HALCYON_CLASS(EventSystem, Component)
public:
    static Ref<EventSystem> GetCurrent();  ///< the one that was enabled last
    static void RunFrame();                ///< hands it the touches of this frame

    /// The records of all fingers that are down.
    static const std::vector<Ptr<PointerEvent>>& GetFingers();
    /// The one that presses or drags the object, also while it hears the end; or nothing.
    static Ptr<PointerEvent> FindFinger(const Ref<SceneObject>& object);
    /// Gives a drag to another object, or to nobody. It begins there in the same frame, and those who have
    /// had the finger hear the end; no click follows.
    static void HandOver(PointerEvent& event, Ref<SceneObject> object);

    /// All that a pointer hits there, topmost first; `hits` is emptied first.
    static void FindHits(Vector2 screenPoint, std::vector<Ref<Graphic>>& hits);
    static Ref<Graphic> FindTopHit(Vector2 screenPoint);
    static bool IsOverUi(Vector2 screenPoint) { return bool(FindTopHit(screenPoint)); }

    /// Whether something else would take a press on its middle.
    static bool IsCovered(const Ref<Transform>& transform);

    /// Where a screen point lies in a rectangle, seen through the camera of its canvas. None when it misses
    /// the plane.
    static std::optional<Vector2> FindLocalPoint(const RectTransform& rect, Vector2 screenPoint);

    static Ref<SceneObject> GetSelected() { return s_Selected; }
    static void SetSelected(Ref<SceneObject> object);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Follow(const Touch& touch);
    void Press(PointerEvent& finger);
    void Drag(PointerEvent& finger);
    bool Scroll(Vector2 notches);  ///< false where nothing scrolls
    void Select(Ref<SceneObject> hit);

    // Fingers and the selection belong to all event systems, and stay while one takes over from another.
    static void Release(PointerEvent& finger, PointerEnding how, const Ref<SceneObject>& hit = nullptr);
    static void Enter(PointerEvent& finger, const Ref<SceneObject>& hit);
    static bool IsTaken(const Ref<SceneObject>& object, const PointerEvent& finger);  ///< by another one
    static void LetGoOfHidden();
    template <class EndHandler, class I>
    static void Begin(PointerEvent& finger, PointerEvent::Hold& hold, Ref<SceneObject> object,
                      void (I::*method)(PointerEvent&));
    template <class I>
    static void End(PointerEvent& finger, PointerEvent::Hold& hold, void (I::*method)(PointerEvent&),
                    PointerEnding how);
    static void EndPress(PointerEvent& finger, PointerEnding how);
    static void EndDrag(PointerEvent& finger, PointerEnding how);

    static inline Ref<SceneObject> s_Selected;

    float m_DragThreshold = 10;  // pixels that a pressed finger moves until it drags
};

}  // namespace halcyon
