#pragma once

#include "engine/events/PointerEvent.h"
#include "engine/object/CallbackChain.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

/// At the ends of the content it moves on, gives way and comes back, or stops.
HALCYON_ENUM(ScrollEdge, Free, Elastic, Clamped)

/// Moves its content with the pointer. Whoever likes may write the content's position as well, also beyond
/// the limits and during a drag, which goes on from there.
///
/// Content smaller than the viewport rests in it by its pivot.
class ScrollView : public Component,
                   public IPointerEnterHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler {
    HALCYON_CLASS(ScrollView, Component)
public:
    Ref<RectTransform> GetContent() const { return m_Content; }
    void SetContent(Ref<RectTransform> content);
    Ref<RectTransform> GetViewport() const;  ///< its own rectangle where none is set
    void SetViewport(Ref<RectTransform> viewport) { m_Viewport = viewport; }
    void SetEdge(ScrollEdge edge) { m_Edge = edge; }

    /// From the left end 0 to the right end 1, from the bottom 0 to the top 1. Content that fits reads as its
    /// start: left, top.
    float GetHorizontalPosition() const { return GetNormalizedPosition().x; }
    void SetHorizontalPosition(float position) {
        SetNormalizedPosition({position, GetNormalizedPosition().y});
    }
    float GetVerticalPosition() const { return GetNormalizedPosition().y; }
    void SetVerticalPosition(float position) { SetNormalizedPosition({GetNormalizedPosition().x, position}); }
    Vector2 GetNormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    /// With the normalised position, once in each frame in which the content has moved.
    CallbackChain<Vector2> ValueChanged;

    void StopMovement() { m_Velocity = {}; }
    /// The direction of the drag that scrolls as the mouse's wheel turns; none while all is in view. A wheel
    /// that turns up and down also scrolls to the left and right.
    Vector2 FindDragFor(Vector2 notches) const;

    /// A finger that is put on it stops it.
    void OnPointerEnter(PointerEvent& event) override { StopMovement(); }
    // They read the record's position, and nothing else of it. Steps without a beginning are ignored.
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    Rect GetContentBounds(const RectTransform& viewport) const;  ///< at least as large as the viewport
    Vector2 GetWayBack(Vector2 moved) const;  ///< into the limits, once the content has been moved by so much
    void MoveContent(Vector2 position);
    void Coast(float step);

    Ref<RectTransform> m_Content, m_Viewport;
    bool m_IsHorizontal = true, m_IsVertical = true, m_HasInertia = true;
    ScrollEdge m_Edge = ScrollEdge::Elastic;
    float m_Elasticity = 0.1f;  // seconds in which it comes back

    bool m_IsDragging = false;
    Vector2 m_Grip;       // from the pointer to where it holds the content
    Vector2 m_DraggedTo;  // by the last step: whoever moves it meanwhile moves it in the pointer's grip
    Vector2 m_Dragged;    // so far by the pointer, since its speed was last measured
    Vector2 m_Velocity;   // units a second
    std::uint32_t m_LastContentVersion = 0, m_LastViewVersion = 0;
    bool m_IsKnown = false;  // the two versions belong to the present content
};

}  // namespace halcyon
