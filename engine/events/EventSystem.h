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
/// list.
class EventSystem : public Component {
    HALCYON_CLASS(EventSystem, Component)
public:
    static Ref<EventSystem> GetCurrent();  ///< the one that was enabled last
    static void RunFrame();                ///< hands it the touches of this frame

    /// All that a pointer hits there, topmost first; `hits` is emptied first.
    static void FindHits(Vector2 screenPoint, std::vector<Ref<Graphic>>& hits);
    static Ref<Graphic> FindTopHit(Vector2 screenPoint);
    static bool IsOverUi(Vector2 screenPoint) { return bool(FindTopHit(screenPoint)); }

    /// Where a screen point lies in a rectangle, seen through the camera of its canvas. None when it misses
    /// the plane.
    static std::optional<Vector2> FindLocalPoint(const RectTransform& rect, Vector2 screenPoint);

    /// How far a pressed pointer moves until it drags, in pixels.
    float GetDragThreshold() const { return m_DragThreshold; }
    void SetDragThreshold(float pixels) { m_DragThreshold = pixels; }

    Ref<SceneObject> GetSelected() const { return m_Selected; }
    void SetSelected(Ref<SceneObject> object);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Pointer {
        int finger = 0;
        Ptr<PointerEvent> event;
        Vector2 position;                       // the touch's own: receivers rewrite the record
        Vector2 lastDrag;                       // where it was at the last drag event
        std::vector<Ref<SceneObject>> entered;  // from the hit upward
    };

    void HandleTouches();
    void Handle(const Touch& touch);
    void Press(Pointer& pointer, Ref<SceneObject> hit);
    void Drag(Pointer& pointer);
    void Release(Pointer& pointer, Ref<SceneObject> hit, bool isLost);
    void Enter(Pointer& pointer, Ref<SceneObject> hit);
    void Select(Ref<SceneObject> hit);

    float m_DragThreshold = 10;
    std::vector<Pointer> m_Pointers;
    Ref<SceneObject> m_Selected;
};

}  // namespace halcyon
