/*
 * Scrolls content inside a viewport by writing its anchored position. The drag methods move it
 * directly and add up the distance in m_Dragged; OnLateFrame turns that into m_Velocity, and once
 * the drag ends Coast uses it up. GetWayBack measures how far the content lies outside its limits,
 * and dragging and coasting both correct themselves by it. Placement versions show whether
 * anything has moved, whoever moved it, and so when ValueChanged is due.
 */
#include "engine/controls/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

constexpr float kSpeedKept = 0.135f;  // of the speed is left after a second of coasting
constexpr float kSlowest = 1;         // units a second; below that it stands
constexpr float kRounding = 0.01f;    // units

/// Beyond the limits the content follows less and less, and never by more than the viewport.
float GiveWay(float beyond, float viewSize) {
    // The result grows with the distance but stays below viewSize: with a viewport of 100, 100
    // units beyond become about 35 and 1000 about 85.
    return (1 - 1 / (std::abs(beyond) * 0.55f / viewSize + 1)) * viewSize * (beyond < 0 ? -1.0f : 1.0f);
}

}  // namespace

Ref<RectTransform> ScrollView::GetViewport() const {
    // The fallback can be null too if the transform is no rectangle, so callers check the result.
    return m_Viewport ? m_Viewport : Ref<RectTransform>(GetTransform()->AsRect());
}

void ScrollView::SetContent(Ref<RectTransform> content) {
    m_Content = content;
    // Versions and grip belong to the old content. Clearing m_IsKnown makes the next late frame
    // record the new versions without calling ValueChanged.
    m_IsKnown = m_IsDragging = false;
    m_Velocity = {};
}

Rect ScrollView::GetContentBounds(const RectTransform& viewport) const {
    const Matrix4 toView = viewport.GetWorldToLocal() * m_Content->GetLocalToWorld();
    const Rect rect = m_Content->GetRect();
    const Vector2 a = toView.Point(rect.Min()).XY(), b = toView.Point(rect.Max()).XY();
    Rect bounds{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
    // Bounds smaller than the viewport are padded to its size, split by the pivot. Content 60 wide
    // in a view of 100 lacks 40; a pivot of 0.5 puts 20 on either side, so aligning the bounds
    // centres the content.
    const Vector2 missing{std::max(viewport.GetSize().x - bounds.width, 0.0f),
                          std::max(viewport.GetSize().y - bounds.height, 0.0f)};
    bounds.x -= missing.x * m_Content->GetPivot().x;
    bounds.y -= missing.y * m_Content->GetPivot().y;
    bounds.width += missing.x;
    bounds.height += missing.y;
    return bounds;
}

Vector2 ScrollView::GetWayBack(Vector2 moved) const {
    Ref<RectTransform> viewport = GetViewport();
    if (m_Edge == ScrollEdge::Free || !m_Content || !viewport) return {};
    const Rect view = viewport->GetRect(), content = GetContentBounds(*viewport);
    auto back = [](float low, float high, float viewLow, float viewHigh) {
        // With a view from 0 to 100, content from 10 to 210 gives -10, and content from -150 to 50
        // gives 50. Both gaps cannot be open at once, as the bounds are at least as large as the
        // view.
        if (low > viewLow) return viewLow - low;
        return high < viewHigh ? viewHigh - high : 0.0f;
    };
    Vector2 way{
        m_IsHorizontal ? back(content.x + moved.x, content.Right() + moved.x, view.x, view.Right()) : 0,
        m_IsVertical ? back(content.y + moved.y, content.Top() + moved.y, view.y, view.Top()) : 0};
    // Tiny remainders count as none, so rounding errors do not keep the content moving.
    return {std::abs(way.x) < kRounding ? 0 : way.x, std::abs(way.y) < kRounding ? 0 : way.y};
}

void ScrollView::MoveContent(Vector2 position) {
    const Vector2 now = m_Content->GetAnchoredPosition();
    m_Content->SetAnchoredPosition({m_IsHorizontal ? position.x : now.x, m_IsVertical ? position.y : now.y});
}

// ---- Drag phases ----

void ScrollView::OnBeginDrag(PointerEvent& event) {
    Ref<RectTransform> viewport = GetViewport();
    if (!IsActiveAndEnabled() || !m_Content || !viewport) return;
    auto point = EventSystem::FindLocalPoint(*viewport, event.position);
    if (!point) return;
    m_IsDragging = true;
    m_DraggedTo = m_Content->GetAnchoredPosition();
    // Offset that is added to the pointer's point to place the content: content at 50 and pointer
    // at 30 give 20.
    m_Grip = m_DraggedTo - *point;
    m_Dragged = m_Velocity = {};
}

void ScrollView::OnDrag(PointerEvent& event) {
    Ref<RectTransform> viewport = GetViewport();
    if (!m_IsDragging || !m_Content || !viewport) return;
    auto point = EventSystem::FindLocalPoint(*viewport, event.position);
    if (!point) return;
    const Vector2 from = m_Content->GetAnchoredPosition();
    // Takes in what others wrote since the last step. If the content was moved from 50 to 80, a
    // grip of 20 becomes 50, and the content does not jump back.
    m_Grip += from - m_DraggedTo;
    Vector2 position = m_Grip + *point;
    const Vector2 back = GetWayBack(position - from);
    // This puts the content at its limit. Elastic edges then let it out again by the softened
    // distance; Free gets no way back, and Clamped stays at the limit.
    position += back;
    if (m_Edge == ScrollEdge::Elastic) {
        if (back.x != 0) position.x -= GiveWay(back.x, viewport->GetSize().x);
        if (back.y != 0) position.y -= GiveWay(back.y, viewport->GetSize().y);
    }
    MoveContent(position);
    // Read back rather than taken from position, because MoveContent leaves a locked axis where it
    // was.
    m_DraggedTo = m_Content->GetAnchoredPosition();
    m_Dragged += m_DraggedTo - from;
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    m_IsDragging = false;
}
void ScrollView::OnDisabled() {
    m_IsDragging = false;
    m_Velocity = {};
}

Vector2 ScrollView::FindDragFor(Vector2 notches) const {
    const Ref<RectTransform> viewport = GetViewport();
    if (!m_Content || !viewport) return {};
    const Vector2 hidden = GetContentBounds(*viewport).Size() - viewport->GetSize();
    const bool isWide = m_IsHorizontal && hidden.x > kRounding, isHigh = m_IsVertical && hidden.y > kRounding;
    // Without anything to scroll vertically, the wheel's up and down turns count as sideways ones.
    if (!isHigh) notches.x -= notches.y;
    return {isWide ? -notches.x : 0, isHigh ? -notches.y : 0};
}

// ---- Each frame ----

void ScrollView::OnLateFrame() {
    Ref<RectTransform> viewport = GetViewport();
    if (!m_Content || !viewport) return;
    auto standsStill = [&] {
        return m_IsKnown && m_Content->GetPlacementVersion() == m_LastContentVersion &&
               viewport->GetPlacementVersion() == m_LastViewVersion;
    };
    // At rest there is nothing to do. Less than one unit outside the limits is tolerated here.
    if (!m_IsDragging && m_Velocity == Vector2() && standsStill() && GetWayBack({}).SquaredLength() < 1)
        return;

    const float step = float(Clock::UnscaledStep());
    if (step > 0) {
        if (!m_IsDragging) {
            Coast(step);
        } else if (m_HasInertia) {
            // Blends the measured speed in instead of adopting it, which evens out jerky input. 5
            // units in a step of 0.02 s are 250 a second; at a weight of 0.2 a speed of 0 becomes
            // 50. The exchange starts the next measurement at zero.
            m_Velocity = Lerp(m_Velocity, std::exchange(m_Dragged, {}) / step, step * 10);
        }
    }
    if (standsStill()) return;
    // Stored before the callbacks run, so a move made by one of them is noticed in the next frame.
    m_LastContentVersion = m_Content->GetPlacementVersion();
    m_LastViewVersion = viewport->GetPlacementVersion();
    if (std::exchange(m_IsKnown, true)) ValueChanged(GetNormalizedPosition());
}

void ScrollView::Coast(float step) {
    Vector2 position = m_Content->GetAnchoredPosition();
    const Vector2 back = GetWayBack({});
    auto coast = [&](float& place, float& speed, float back) {
        if (m_Edge == ScrollEdge::Elastic && back != 0) {
            // Coming back does not depend on inertia; the spring also changes the speed.
            place = SmoothDamp(place, place + back, speed, m_Elasticity, step);
        } else {
            // The power makes the decay independent of the frame rate: 100 units a second fall to
            // 13.5 after one second, however many steps it takes.
            speed = m_HasInertia ? speed * std::pow(kSpeedKept, step) : 0;
            place += speed * step;
        }
        if (std::abs(speed) < kSlowest) speed = 0;
    };
    coast(position.x, m_Velocity.x, back.x);
    coast(position.y, m_Velocity.y, back.y);
    // Clamped edges are corrected after the move, so the content does not come to rest past them.
    if (m_Edge == ScrollEdge::Clamped) position += GetWayBack(position - m_Content->GetAnchoredPosition());
    MoveContent(position);
}

// ---- Normalised position ----

Vector2 ScrollView::GetNormalizedPosition() const {
    Ref<RectTransform> viewport = GetViewport();
    if (!m_Content || !viewport) return {0, 1};
    const Rect view = viewport->GetRect(), content = GetContentBounds(*viewport);
    const Vector2 hidden = content.Size() - view.Size();
    // Content 300 wide in a view of 100 hides 200; with its left edge 50 before the view's, that
    // reads as 0.25. Positions beyond the limits read as 0 or 1.
    return {hidden.x > kRounding ? Clamp01((view.x - content.x) / hidden.x) : 0,
            hidden.y > kRounding ? Clamp01((view.y - content.y) / hidden.y) : 1};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    Ref<RectTransform> viewport = GetViewport();
    if (!m_Content || !viewport || position == GetNormalizedPosition()) return;
    const Rect view = viewport->GetRect(), content = GetContentBounds(*viewport);
    const Vector2 hidden = content.Size() - view.Size();
    // The inverse of the reading: 0.25 of 200 hidden units puts the corner 50 before the view's.
    // The value is not clamped, and locked axes are moved as well.
    const Vector2 corner = view.Min() - position * hidden;
    m_Content->SetAnchoredPosition(m_Content->GetAnchoredPosition() + corner - content.Min());
    m_Velocity = {};
}

HALCYON_DESCRIBE(ScrollView) {
    type.Implements<IPointerEnterHandler>()
        .Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Implements<IEndDragHandler>()
        .Stored("content", &ScrollView::m_Content)
        .Stored("viewport", &ScrollView::m_Viewport)
        .Stored("horizontal", &ScrollView::m_IsHorizontal)
        .Stored("vertical", &ScrollView::m_IsVertical)
        .Stored("edge", &ScrollView::m_Edge)
        .Stored("elasticity", &ScrollView::m_Elasticity)
        .Stored("inertia", &ScrollView::m_HasInertia)
        .Property("content", &ScrollView::GetContent, &ScrollView::SetContent)
        .Property("viewport", &ScrollView::GetViewport, &ScrollView::SetViewport)
        .Property("horizontalNormalizedPosition", &ScrollView::GetHorizontalPosition,
                  &ScrollView::SetHorizontalPosition)
        .Property("verticalNormalizedPosition", &ScrollView::GetVerticalPosition,
                  &ScrollView::SetVerticalPosition)
        .Property("ValueChanged", &ScrollView::ValueChanged);
}

}  // namespace halcyon
