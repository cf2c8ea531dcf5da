/*
 * Moves the content of a ring list: eased moves, skips, drags that turn pages, and hints that
 * scroll while pressed. OnLateFrame first takes the step of a running move or held hint and then
 * asks m_Refill whether a refill is due, so cells follow in the same frame. m_Target is the item
 * of the running move, -1 when there is none, while m_Aim stays behind as the item from which
 * TurnPage counts. Places are distances from the start of the content along the main axis;
 * GetScrolled and SetScrolled convert them from and to the anchored position.
 */
#include <cmath>

#include "engine/controls/ScrollView.h"
#include "engine/core/Clock.h"
#include "engine/core/Numbers.h"
#include "engine/events/EventSystem.h"
#include "ui/list/ListTweens.h"
#include "ui/list/XRingList.h"
#include "ui/widget/PartList.h"

namespace halcyon {

namespace {

constexpr float kArrived = 0.1f;                     // units from its target at which an eased move ends
constexpr float kShortestScroll = 2;                 // a list that hides no more than this does not scroll
constexpr float kAtEnd = 0.001f;                     // of the hidden length
constexpr float kPullForMore = 50, kPullToEnd = -1;  // beyond the end

}  // namespace

void XRingList::OnLateFrame() {
    if (!m_Content) return;
    if (m_Target >= 0) StepEasedMove();
    if (m_HintsScroll) StepPressedHint();
    // The step above may have run a moveComplete handler that destroyed the list.
    if (!m_Content) return;

    if (!m_Refill.IsDue(m_Content->GetAnchoredPosition())) return;
    ForceUpdate();
    ShowHints();
    if (m_Effect) m_Effect->OnMove();
    if (!IsGone()) notices.valueChange();
}

// ---- Places ----

float XRingList::GetScrolled() const {
    const Vector2 position = m_Content->GetAnchoredPosition();
    // Content moves up or left to reveal what follows: x at -120 means the view starts at 120.
    return IsVertical() ? position.y : -position.x;
}

void XRingList::SetScrolled(float place) {
    const Vector2 position = m_Content->GetAnchoredPosition();
    m_Content->SetAnchoredPosition(IsVertical() ? Vector2{position.x, place} : Vector2{-place, position.y});
    if (m_View) m_View->StopMovement();
}

float XRingList::GetPlaceFor(int index) const {
    float place = m_Layout.StartOf(index);
    // Centres the item: one from 300 to 400 in a view of 200 gives (300 + 400 - 200) / 2 = 250.
    if (m_DragEffect == DragEffect::OneByOne) place = (place + m_Layout.EndOf(index) - GetViewLength()) / 2;
    return std::max(std::min(place, GetHiddenLength()), 0.0f);
}

void XRingList::SetScrollRectEnable(bool enabled) {
    if (m_View) m_View->SetEnabled(enabled);
}

void XRingList::SetScrollCallback(Callback<void()> callback) {
    const Ref<ScrollView> view = GetComponent<ScrollView>();
    if (!view) return;
    if (callback)
        view->ValueChanged.Add([callback](Vector2) { callback(); });
    else
        view->ValueChanged.Clear();
}

// ---- Moves and skips ----

bool XRingList::MoveToIndex(int index) {
    m_Aim = m_Target = index;
    notices.moveStart(index);
    return true;
}

void XRingList::OnMoveForwardAndBack(int count) {
    // Added as doubles, so that a large count cannot overflow; from item 10, a count of -15 gives
    // -5 and then 0.
    MoveToIndex(ClampToInt(std::max(std::min(double(GetStartIndex()) + count, GetSize() - 1.0), 0.0)));
}

void XRingList::StepEasedMove() {
    if (!m_Layout.Has(m_Target)) {
        m_Target = -1;
        return;
    }
    const float before = GetScrolled(), goal = GetPlaceFor(m_Target), share = float(Clock::Step()) * m_Speed;
    float place = Lerp(before, goal, share);
    // Far down a long list the last steps are lost to rounding.
    if (place == before && share > 0) place = goal;
    SetScrolled(place);
    // m_Target is cleared before the handler runs, so a move that the handler starts is kept.
    if (std::abs(goal - place) <= kArrived) notices.moveComplete(std::exchange(m_Target, -1));
}

void XRingList::SkipToIndex(int index) {
    // Also ends an eased move and sets m_Aim to 0, which is why m_Aim is assigned further down.
    ParkAll();
    if (!m_Layout.Has(index)) index = std::max(GetSize(), 0) - 1;
    if (!m_Layout.Has(index) || GetSize() <= 0 || !m_Content) return;
    SetScrolled(GetPlaceFor(index));
    m_Aim = index;
    ForceUpdate();
}

// ---- Drags ----

void XRingList::TurnPage(bool forward) {
    // From item 4 with 3 a page the targets are 7 and 1. One outside the layout is dropped rather
    // than cut to the last item.
    const int target = ClampToInt(m_Aim + (forward ? 1.0 : -1.0) * m_ItemsPerPage);
    if (m_Layout.Has(target)) MoveToIndex(target);
}

void XRingList::OnDragOnePage(bool forward) {
    if (m_DragEffect == DragEffect::PageByPage) TurnPage(forward);
}

void XRingList::OnBeginDrag(PointerEvent& event) {
    notices.beginDrag();
    if (m_DragEffect != DragEffect::OneByOne && m_DragEffect != DragEffect::PageByPage) {
        // The finger takes over: a running move ends without moveComplete.
        m_Aim = m_Target = -1;
        return;
    }
    if (m_DragEffect == DragEffect::OneByOne) m_ItemsPerPage = 1;
    SetScrollRectEnable(false);
    // A swipe across the list turns no page.
    const float along = Along(event.delta), across = IsVertical() ? event.delta.x : event.delta.y;
    // Dragging up, or left in a horizontal list, brings the next page.
    if (std::abs(along) > std::abs(across)) TurnPage(IsVertical() ? along > 0 : along < 0);
}

void XRingList::OnDrag(PointerEvent& event) {
    if (Along(event.delta) < 0) notices.dragBack();
}

void XRingList::OnEndDrag(PointerEvent&) {
    if (m_DragEffect == DragEffect::OneByOne) SetScrollRectEnable(true);
    const auto isPulledBy = [this](float length) {
        return m_Content && GetScrolled() - std::max(GetHiddenLength(), 0.0f) > length;
    };
    // A pull of 60 beyond the end raises both notices, since the second threshold lies 1 unit
    // before the end.
    if (isPulledBy(kPullForMore)) notices.dragMore();
    if (isPulledBy(kPullToEnd)) notices.dragToEnd();
}

// ---- Hints ----

bool XRingList::IsHintHeld(End end) const {
    return bool(EventSystem::FindFinger(HintAt(end)));
}

void XRingList::ShowHints() {
    if (!m_Content) return;
    const float hidden = GetHiddenLength(), before = GetScrolled();
    for (const End end : {Head, Tail}) {
        // With 1000 units hidden, a hint appears once more than 1 lies in its direction.
        const bool hasMore =
            hidden > kShortestScroll && (end == Head ? before : hidden - before) > hidden * kAtEnd;
        PartList::Show(HintAt(end), hasMore);
    }
}

void XRingList::StepPressedHint() {
    const bool isHeadHeld = IsHintHeld(Head);
    if (!m_Content || !(isHeadHeld || IsHintHeld(Tail))) return;
    const float place = GetScrolled() + (isHeadHeld ? -m_HintStep : m_HintStep);
    SetScrolled(std::max(std::min(place, GetHiddenLength()), 0.0f));
}

void XRingList::ShowMoreTips(bool show) {
    if (!m_MoreTip) return;
    if (show) {
        if (m_Layout.itemCount == 0 || !m_Content || GetHiddenLength() <= kShortestScroll) return;
        const RingLayout::CachePosition last = m_Layout.PositionOf(m_Layout.itemCount - 1);
        const Vector2 place = m_MoreTip->GetAnchoredPosition();
        m_MoreTip->SetAnchoredPosition(IsVertical() ? Vector2{place.x, last.endY}
                                                    : Vector2{last.endX, place.y});
    }
    m_MoreTip->GetObject()->SetActive(show);
}

}  // namespace halcyon
