/*
 * Derives the size and local position of a rectangle from its anchors, pivot, anchored position
 * and size delta, and converts points of the screen into its space. Setters change one of these
 * inputs and call Arrange, which stores the result and, when the size differs, goes on to the
 * children through RectangleChanged. Changes from outside a layout pass also ask for a pass, while
 * SizeInLayout and PlaceInLayout run inside one and do not. A position that is written directly
 * takes the opposite way and is turned back into an anchored position. m_Piece links the rectangle
 * to what a canvas keeps of it; while it is negative, changes of look and place are not reported
 * there.
 */
#include "engine/ui/RectTransform.h"

#include <algorithm>

#include "engine/layout/Layout.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Snapshot.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

// Without a parent that is a rectangle this is zero, so the anchors add nothing and the size
// equals the size delta.
Vector2 RectTransform::ParentSize() const {
    return Parent() && Parent()->AsRect() ? Parent()->AsRect()->m_Size : Vector2();
}

// The point between the anchors that belongs to the pivot, measured from the parent's pivot, which
// is the origin of its space. With anchors 0 and 1, a pivot of 0.25 and a parent 200 wide around
// its middle: (0.25 - 0.5) * 200 = -50.
Vector2 RectTransform::AnchorPoint() const {
    const RectTransform* parent = Parent() ? Parent()->AsRect() : nullptr;
    if (!parent) return {};
    Vector2 anchor = m_AnchorMin + (m_AnchorMax - m_AnchorMin) * m_Pivot;
    return (anchor - parent->m_Pivot) * parent->m_Size;
}

void RectTransform::Arrange(bool inLayout) {
    Vector2 size = (m_AnchorMax - m_AnchorMin) * ParentSize() + m_SizeDelta;
    Vector2 position = AnchorPoint() + m_AnchoredPosition;
    if (position != m_Position.XY()) {
        m_Position = {position, m_Position.z};
        PlacementChanged();
    }
    // A mere move ends here: children depend on the size and pivot of their parent, not on its
    // position.
    if (size == m_Size) return;
    // Must be stored before RectangleChanged, because the children read it through ParentSize and
    // AnchorPoint.
    m_Size = size;
    PlacementChanged();
    RectangleChanged(inLayout);
}

void RectTransform::RectangleChanged(bool inLayout) {
    LookChanged();
    if (!inLayout) Layout::MarkForRebuild(*this);
    // Each child's Arrange may notify hooks in turn, so the loop runs over a snapshot and not over
    // the list itself.
    Snapshot<Transform>(Children()).ForEach([&](Transform& child) {
        if (child.AsRect()) child.AsRect()->Arrange(inLayout);
    });
    // Comes after the children, so a listener finds the rectangles below already arranged.
    if (Owner() && Owner()->IsActiveInHierarchy())
        ComponentHooks::Notify(*Owner(), ComponentHooks::RectChanged);
}

void RectTransform::OnSurroundingsChanged() {
    m_Piece = -1;  // a canvas that it comes back to does not know what has changed meanwhile
    Arrange();
    Layout::MarkForRebuild(*this);  // the pass that it was waiting for may have started above it
    Canvas::NotifyBelow(*this);
}

// Order has no part in the anchors, so nothing is arranged here; only the drawing order and a
// layout of the parent can depend on it.
void RectTransform::OnOrderChanged() {
    if (!Owner() || !Parent()) return;
    // Its own canvas, if it has one, moves as a whole.
    if (Owner()->IsActiveInHierarchy()) Canvas::MarkAbove(Parent()->Owner());
    if (Parent()->AsRect()) Layout::MarkForRebuild(*Parent()->AsRect());
}

template <class T>
void RectTransform::Change(T& field, T value) {
    // An equal value ends here and costs neither an arrangement nor a layout pass. Without an
    // owner the change is dropped.
    if (field == value || !Owner()) return;
    field = value;
    Arrange();
}

void RectTransform::SetAnchorMin(Vector2 anchor) {
    Change(m_AnchorMin, anchor);
}
void RectTransform::SetAnchorMax(Vector2 anchor) {
    Change(m_AnchorMax, anchor);
}
void RectTransform::SetAnchoredPosition(Vector2 position) {
    Change(m_AnchoredPosition, position);
}
void RectTransform::SetSizeDelta(Vector2 size) {
    Change(m_SizeDelta, size);
}

void RectTransform::SetPivot(Vector2 pivot) {
    if (pivot == m_Pivot || !Owner()) return;
    m_Pivot = pivot;
    Arrange();
    // A new pivot leaves the size as it was, so Arrange stops before RectangleChanged. Yet the
    // rectangle has shifted around its origin and the children are placed from this pivot, so both
    // calls are made here.
    PlacementChanged();
    RectangleChanged(false);
}

void RectTransform::SetAnchoredPosition3D(Vector3 position) {
    // Only z is new in this call; x and y are written back as they are and follow through the
    // anchored position.
    SetLocalPosition({m_Position.XY(), position.z});
    SetAnchoredPosition(position.XY());
}

// The offsets and (anchored position, size beyond the anchors) say the same in two ways.
Vector2 RectTransform::GetOffsetMin() const {
    return m_AnchoredPosition - m_SizeDelta * m_Pivot;
}
Vector2 RectTransform::GetOffsetMax() const {
    return m_AnchoredPosition + m_SizeDelta * (Vector2(1, 1) - m_Pivot);
}
// Moves the lower-left corner and leaves the upper-right one in place. With pivot 0.5, position 0
// and size delta 100 the offsets are -50 and 50. Setting -70 makes it grow by 20: the position
// becomes -10 and the size delta 120, which gives -70 and still 50.
void RectTransform::SetOffsetMin(Vector2 offset) {
    Vector2 grown = GetOffsetMin() - offset;
    Vector2 position = m_AnchoredPosition - grown * (Vector2(1, 1) - m_Pivot);
    SetSizeDelta(m_SizeDelta + grown);
    SetAnchoredPosition(position);
}
// The mirror image: the upper-right corner moves and the lower-left stays, so the pivot takes its
// own share of the growth.
void RectTransform::SetOffsetMax(Vector2 offset) {
    Vector2 grown = offset - GetOffsetMax();
    Vector2 position = m_AnchoredPosition + grown * m_Pivot;
    SetSizeDelta(m_SizeDelta + grown);
    SetAnchoredPosition(position);
}

// Takes off what the anchors already contribute. With anchors 0.25 and 0.75 in a parent 200 wide
// they span 100, so a width of 130 needs a delta of 30. The other axis keeps its delta.
Vector2 RectTransform::SizeDeltaFor(Axis axis, float size) const {
    const Vector2 stretched = (m_AnchorMax - m_AnchorMin) * ParentSize();
    return axis == Horizontal ? Vector2{size - stretched.x, m_SizeDelta.y}
                              : Vector2{m_SizeDelta.x, size - stretched.y};
}
void RectTransform::SetSizeWithCurrentAnchors(Axis axis, float size) {
    SetSizeDelta(SizeDeltaFor(axis, size));
}

void RectTransform::SizeInLayout(Axis axis, float size) {
    if (!Owner()) return;
    // Written directly, since SetSizeDelta would ask for another pass in the middle of this one.
    m_SizeDelta = SizeDeltaFor(axis, size);
    Arrange(true);
}
// Puts both anchors on the left or top edge, so the size delta is the whole size. With start 10,
// size 40 and pivot 0.5, x becomes 30 and y becomes -30, because y grows upwards while start
// counts down from the top.
void RectTransform::PlaceInLayout(Axis axis, float start, float size) {
    if (!Owner()) return;
    if (axis == Horizontal) {
        m_AnchorMin.x = m_AnchorMax.x = 0;
        m_SizeDelta.x = size;
        m_AnchoredPosition.x = start + size * m_Pivot.x;
    } else {
        m_AnchorMin.y = m_AnchorMax.y = 1;
        m_SizeDelta.y = size;
        m_AnchoredPosition.y = -start - size * (1 - m_Pivot.y);
    }
    Arrange(true);
}

// The inverse of the sum in Arrange. Without it the next Arrange would put the rectangle back
// where it was before the write.
void RectTransform::OnPositionWritten() {
    m_AnchoredPosition = m_Position.XY() - AnchorPoint();
}

void RectTransform::LookChanged() const {
    if (m_Piece >= 0) Canvas::MarkPieceAround(*this);
}

/// What hangs directly below the canvas moves as a whole, and keeps its look.
void RectTransform::OnPartMoved() {
    if (m_Piece < 0 || !Parent()) return;
    const RectTransform* parent = Parent()->AsRect();
    Canvas::MarkPieceAround(*this, parent && parent->m_Piece >= 0);
}

void RectTransform::BecomeNothing() {
    Transform::BecomeNothing();
    m_AnchorMin = m_AnchorMax = m_Pivot = m_SizeDelta = m_Size = {};
}

std::array<Vector3, 4> RectTransform::GetWorldCorners() const {
    Rect rect = GetRect();
    const Matrix4& toWorld = GetLocalToWorld();
    return {toWorld.Point({rect.x, rect.y}), toWorld.Point({rect.x, rect.Top()}),
            toWorld.Point({rect.Right(), rect.Top()}), toWorld.Point({rect.Right(), rect.y})};
}

Rect RectTransform::GetBounds(const Transform& space) const {
    Matrix4 toSpace = space.GetWorldToLocal();
    // Starts inside out, so the first corner sets both ends. This rectangle counts even when its
    // object is inactive.
    Vector2 low{1e30f, 1e30f}, high{-1e30f, -1e30f};
    const_cast<RectTransform*>(this)->Walk([&](Transform& transform) {
        if (!transform.AsRect() || (&transform != this && !transform.Owner()->IsActiveSelf())) return false;
        // All four corners are needed, as a turned rectangle may have its extremes at any of them.
        for (Vector3 corner : transform.AsRect()->GetWorldCorners()) {
            Vector3 p = toSpace.Point(corner);
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
        return true;
    });
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- Under pointers ----

Ray SightThrough(Vector2 screenPoint, const Camera* camera) {
    return camera ? camera->ScreenPointToRay(screenPoint) : Ray{{screenPoint, 0}, {0, 0, 1}};
}

std::optional<Vector2> RectTransform::PointInSight(const Ray& sight) const {
    // Solves origin + x * right + y * up = a point of the line; right and up need not be at right angles.
    const auto& m = GetLocalToWorld().m;
    // The matrix keeps the axes in its first three rows and the origin in m[3]. The axes are not
    // normalized, so the result comes out in local units whatever the scale.
    const Vector3 right{m[0][0], m[0][1], m[0][2]}, up{m[1][0], m[1][1], m[1][2]};
    const Vector3 start = sight.origin - Vector3(m[3][0], m[3][1], m[3][2]);
    // At right angles to both the line and up, so a product with it removes these two unknowns and
    // leaves x alone.
    const Vector3 acrossUp = Cross(sight.direction, up);
    // The limit below is relative to the lengths of the axes, so a tiny scale is no reason to
    // refuse. With a scale of zero both sides are 0 and the test still catches it before the
    // division.
    const float slope = Dot(right, acrossUp);
    // Seen from the edge, or without a size.
    if (slope * slope <= 1e-12f * right.SquaredLength() * up.SquaredLength()) return std::nullopt;
    return Vector2{Dot(start, acrossUp) / slope, Dot(sight.direction, Cross(start, right)) / slope};
}

std::optional<Vector2> RectTransform::ScreenToLocalPoint(Vector2 screenPoint, const Camera* camera) const {
    return PointInSight(SightThrough(screenPoint, camera));
}

bool RectTransform::ContainsScreenPoint(Vector2 screenPoint, const Camera* camera) const {
    const std::optional<Vector2> point = ScreenToLocalPoint(screenPoint, camera);
    return point && GetRect().Contains(*point);
}

// Only the inputs are stored. Size and rect follow from them in Arrange and have no setter; the
// offsets write to the anchored position and size delta.
HALCYON_DESCRIBE(RectTransform) {
    type.Stored("anchorMin", &RectTransform::m_AnchorMin)
        .Stored("anchorMax", &RectTransform::m_AnchorMax)
        .Stored("pivot", &RectTransform::m_Pivot)
        .Stored("anchoredPosition", &RectTransform::m_AnchoredPosition)
        .Stored("sizeDelta", &RectTransform::m_SizeDelta)
        .Property("anchorMin", &RectTransform::GetAnchorMin, &RectTransform::SetAnchorMin)
        .Property("anchorMax", &RectTransform::GetAnchorMax, &RectTransform::SetAnchorMax)
        .Property("pivot", &RectTransform::GetPivot, &RectTransform::SetPivot)
        .Property("anchoredPosition", &RectTransform::GetAnchoredPosition,
                  &RectTransform::SetAnchoredPosition)
        .Property("sizeDelta", &RectTransform::GetSizeDelta, &RectTransform::SetSizeDelta)
        .Property("offsetMin", &RectTransform::GetOffsetMin, &RectTransform::SetOffsetMin)
        .Property("offsetMax", &RectTransform::GetOffsetMax, &RectTransform::SetOffsetMax)
        .Property("size", &RectTransform::GetSize)
        .Property("rect", &RectTransform::GetRect);
}

}  // namespace halcyon
