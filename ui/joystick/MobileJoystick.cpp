/*
 * Turns one finger, or the keys, into a push of length 0 to 1, feeds it to two axes and reports
 * what happens through callbacks. Control does this in each step: it finds the push, moves the
 * thumb, steps the axes and raises the move events from their values. The pointer handlers only
 * switch the state between Normal, Pressed and Canceling and raise the touch events. Rest is the
 * common way back to idle, and all joysticks share one count of pressed ones.
 */
#include "ui/joystick/MobileJoystick.h"

#include <algorithm>

#include "engine/controls/TextField.h"
#include "engine/core/Clock.h"
#include "engine/events/EventSystem.h"
#include "engine/events/Gestures.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/FixedStep.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace halcyon {

namespace {

constexpr float kRestingAlpha = 0.3f, kFadeSeconds = 0.3f;

/// In the order of RectAnchor.
constexpr Vector2 kAnchors[]{{},           {0, 0},    {0.5f, 0}, {1, 0},    {0, 0.5f},
                             {0.5f, 0.5f}, {1, 0.5f}, {0, 1},    {0.5f, 1}, {1, 1}};

}  // namespace

// ---- Life ----

void MobileJoystick::OnCreated() {
    m_Rect = GetTransform()->AsRect();
    m_Group = GetComponent<CanvasGroup>();
    if (m_Group) m_Group->SetAlpha(kRestingAlpha);
    // Saved before a dynamic joystick is hidden below, since OnEnabled puts these flags back.
    m_StartsVisible = m_IsVisible;
    m_StartsActivated = m_IsActivated;
    if (m_Rect) m_Home = m_Rect->GetAnchoredPosition();
    if (m_Rect && IsDynamic()) {
        m_Rect->SetAnchorMin({});
        m_Rect->SetAnchorMax({});
        m_IsVisible = false;
    }
    // Called directly because the flags were set without their setters, so the group, images and
    // cancel area do not match them yet.
    ShowVisibility();
}

void MobileJoystick::OnFirstFrame() {
    TouchControl::OnFirstFrame();
    // OnEnabled shows whatever m_StartsVisible says, but a dynamic joystick has to wait for a
    // finger.
    if (IsDynamic()) SetVisible(false);
}

void MobileJoystick::OnEnabled() {
    SetVisible(m_StartsVisible);
    SetActivated(m_StartsActivated);
}

void MobileJoystick::OnDisabled() {
    if (IsTouched()) EndTouch(IsCanceling(), false);
    // EndTouch lets inertia run on; a disabled joystick gets no more steps, so the axes are cut to
    // 0 here.
    m_AxisX->Stop();
    m_AxisY->Stop();
    if (std::exchange(m_IsMoving, false)) onMoveEnd(Ref(this));  // keys have pushed it, or inertia
    // Read before the joystick is hidden, or OnEnabled would bring it back invisible.
    m_StartsVisible = m_IsVisible;
    SetVisible(false);
    SetActivated(false);
}

// ---- Each frame ----

void MobileJoystick::OnFixedStep() {
    if (m_UsesFixedSteps) Control(kFixedStep);
}

void MobileJoystick::OnFrame() {
    // The order lets a dynamic joystick appear, take the finger and answer it in one frame:
    // TakeFreeFinger skips an invisible one. Control runs either here or in OnFixedStep, so the
    // axes are stepped by one clock only.
    if (IsDynamic()) FollowNewTouch();
    TakeFreeFinger();
    if (!m_UsesFixedSteps) Control(Clock::Step());
}

void MobileJoystick::FollowNewTouch() {
    const RectTransform* parent = m_Rect && m_Rect->Parent() ? m_Rect->Parent()->AsRect() : nullptr;
    // A second finger must not pull it from under the first one.
    if (const Touch* touch =
            parent && m_IsActivated && !IsTouched() ? FindNewTouch(AreaType(m_Area)) : nullptr) {
        const Ref<Graphic> hit = EventSystem::FindTopHit(touch->position);
        const auto point = EventSystem::FindLocalPoint(*parent, touch->position);
        // A touch on some other graphic does not summon the joystick; one on nothing, or on the
        // joystick itself, does.
        if (point && (!hit || hit->GetObject() == GetObject())) {
            m_Rect->SetLocalPosition({*point, m_Rect->GetLocalPosition().z});
            SetVisible(true);
        }
    }
    // Counts the touches on the whole screen, not just its own, so a visible joystick that no
    // finger took still goes home once all are lifted.
    if (m_IsVisible && GetTouchCount() == 0) GoHome();
}

/// One that came down here and holds nothing: a dynamic joystick has appeared under it, and another one may
/// have been away.
void MobileJoystick::TakeFreeFinger() {
    if (!m_Rect || !m_IsActivated || !m_IsVisible || EventSystem::FindFinger(GetObject())) return;
    for (const Ptr<PointerEvent>& finger : EventSystem::GetFingers()) {
        const bool isFree = !finger->pressTarget && !finger->dragTarget;
        // The place of the press counts, not where the finger is now: one that came down elsewhere
        // and slid in is not taken.
        if (!isFree || !IsIn(*m_Rect, finger->pressPosition) || EventSystem::IsCovered(m_Rect)) continue;
        finger->dragTarget = GetObject();
        if (IsDynamic()) finger->pressTarget = GetObject();
        return;
    }
}

void MobileJoystick::Control(double seconds) {
    const Vector2 push = FindPush();
    ShowPush(push);
    StepAxes(push, !IsAtRest(push), seconds);

    // A callback may destroy the joystick, so self is tested again before later steps.
    const Ref<MobileJoystick> self = this;
    if (!IsAtRest(GetValues())) {
        if (!std::exchange(m_IsMoving, true)) onMoveStart(self, GetValues());
        // m_IsMoving is read again because a handler of onMoveStart may have disabled the
        // joystick, which already ended the move.
        if (self && m_IsMoving) onMove(self, GetValues());
    } else if (!IsTouched() && std::exchange(m_IsMoving, false)) {
        onMoveEnd(self);
    }
    // While a finger holds the thumb in the middle the move is not over: onMoveEnd waits for the
    // release. With inertia it waits until the axes have run down too.
    if (IsTouched()) onTouching(self);
    // A dynamic joystick hidden under the finger goes to rest without a touch event, and the later
    // OnPointerUp finds it untouched and stays silent as well.
    if (self && IsTouched() && IsDynamic() && !m_IsVisible) Rest();
}

// ---- The push ----

Vector2 MobileJoystick::FindPush() const {
    if (!m_IsActivated) return {};
    const Ptr<PointerEvent> finger = EventSystem::FindFinger(GetObject());
    // A static joystick follows its finger even when invisible; a dynamic one must be showing. For
    // keys it is the other way round.
    if (finger && (m_IsVisible || !IsDynamic())) return FindPush(*finger);

    // Keys push what a finger could, unless they write a text.
    const bool areKeysFree = m_FollowsKeys && (m_IsVisible || IsDynamic()) && !TextField::IsAnyEdited();
    const Vector2 keys = areKeysFree ? ReadKeys() : Vector2();
    return IsAtRest(keys) || EventSystem::IsCovered(GetTransform()) ? Vector2() : keys;
}

Vector2 MobileJoystick::FindPush(const PointerEvent& finger) const {
    const float radius = GetRadius();
    // A radius of 0 would divide by zero below, so it means no push.
    if (!HasDragged(finger) || !m_Rect || radius <= 0) return {};
    const auto point = EventSystem::FindLocalPoint(*m_Rect, finger.position);
    const auto origin =
        m_MeasuresFromMiddle ? Vector2() : EventSystem::FindLocalPoint(*m_Rect, finger.pressPosition);
    if (!point || !origin) return {};
    // A disabled axis is dropped before the length is limited, so the other can still reach 1.
    // With radius 50, a way of (80, 60) gives (0.8, 0.6); with Y disabled it is (80, 0) and gives
    // (1, 0).
    const Vector2 way = (*point - *origin) * Vector2{float(m_AxisX->enable), float(m_AxisY->enable)};
    return MoveToward(Vector2(), way, radius) / radius;
}

void MobileJoystick::ShowPush(Vector2 push) {
    if (m_Thumb) m_Thumb->SetAnchoredPosition(push * GetRadius());
}

bool MobileJoystick::HasDragged(const PointerEvent& finger) const {
    // With both settings on, a mere press counts as a drag, so such a joystick never raises
    // onClick.
    return finger.dragging || (m_MeasuresFromMiddle && m_JumpsOnPress);
}

float MobileJoystick::GetRadius() const {
    if (m_RadiusBase == RadiusBase::UserDefined || !m_Rect) return m_Radius;
    // Relies on the order of RadiusBase, where the two Delta values come first. A base 200 wide
    // with a thumb 80 wide gives (200 - 80) / 2 = 60 for DeltaWidth and 100 for Width. A thumb
    // larger than its base gives 0.
    const bool leavesOutThumb = m_Thumb && m_RadiusBase <= RadiusBase::DeltaHeight;
    const Vector2 room = m_Rect->GetSizeDelta() - (leavesOutThumb ? m_Thumb->GetSizeDelta() : Vector2());
    const bool isWide = m_RadiusBase == RadiusBase::DeltaWidth || m_RadiusBase == RadiusBase::Width;
    return std::max(isWide ? room.x : room.y, 0.0f) / 2;
}

int MobileJoystick::GetTouchCount() const {
    return int(Input::GetTouches().size());
}

int MobileJoystick::GetPointerId() const {
    const Ptr<PointerEvent> finger = EventSystem::FindFinger(GetObject());
    return finger ? finger->pointerId : -1;
}

// ---- The finger ----

void MobileJoystick::OnPointerDown(PointerEvent&) {
    if (!m_IsActivated) return;
    SetState(State::Pressed);
    // The axes have not been stepped for this press yet, so the values are those of the last step.
    onTouchStart(Ref(this), GetValues());
}

void MobileJoystick::OnDrag(PointerEvent& event) {
    const bool isCanceling = m_CancelArea && IsIn(*m_CancelArea, event.position);
    // Goes on only when the finger crosses the edge of the cancel area, so handlers hear of each
    // crossing once. The thumb keeps following the finger inside it.
    if (!IsTouched() || isCanceling == IsCanceling()) return;
    SetState(isCanceling ? State::Canceling : State::Pressed);
    OnCancelingState(Ref(this), isCanceling);
}

void MobileJoystick::OnPointerUp(PointerEvent& event) {
    const bool isCanceled = IsCanceling() || event.ending == PointerEnding::Lost;
    if (IsTouched()) EndTouch(isCanceled, !isCanceled && !HasDragged(event));
}

/// It is at rest before anybody hears of it.
void MobileJoystick::EndTouch(bool isCanceled, bool isClick) {
    const Ref<MobileJoystick> self = this;
    // If inertia carries the axes on, Rest answers false and a later Control raises onMoveEnd.
    // m_IsMoving is cleared before the callback, so a handler that disables the joystick does not
    // cause a second one.
    if (Rest()) {
        m_IsMoving = false;
        onMoveEnd(self);
    }
    (isCanceled ? OnTouchCancel : onTouchUp)(self);
    if (isClick) onClick(self);
}

// Raises no events itself; callers decide what to report.
bool MobileJoystick::Rest() {
    ShowPush({});
    SetState(State::Normal);
    if (IsDynamic()) GoHome();
    return StopAxes();
}

// ---- Looks ----

void MobileJoystick::SetState(State state) {
    const State before = std::exchange(m_State, state);
    if (before == state) return;
    // Counts Pressed alone: Normal to Pressed adds 1, Pressed to Canceling takes it away, and
    // Canceling to Normal changes nothing.
    s_PressedCount += int(state == State::Pressed) - int(before == State::Pressed);
    if (state == State::Pressed) m_Gestures = Gestures::Get();
    if (m_Gestures) m_Gestures->usesTwoFingers = s_PressedCount == 0;
    if (!m_Group || state == State::Canceling) return;
    // A fade still running would go on raising the alpha after it was set back to rest.
    if (m_Fade) m_Fade->Kill();
    if (state == State::Pressed)
        m_Fade = Tweens::Fade(m_Group, 1, kFadeSeconds);
    else
        m_Group->SetAlpha(kRestingAlpha);
}

void MobileJoystick::GoHome() {
    SetVisible(false);
    if (m_Rect) m_Rect->SetAnchoredPosition(m_Home);
}

void MobileJoystick::SetVisible(bool visible) {
    if (std::exchange(m_IsVisible, visible) != visible) ShowVisibility();
}

void MobileJoystick::SetActivated(bool activated) {
    if (std::exchange(m_IsActivated, activated) == activated) return;
    ShowVisibility();
    // A touch cut off here gets no touch event, but m_IsMoving stays set, so Control still reports
    // the end of a move.
    if (!activated) Rest();
}

void MobileJoystick::ShowVisibility() {
    // Only a dynamic joystick has its images switched. A static one stays drawn when invisible and
    // merely stops taking hits.
    for (const Ref<RectTransform>& part : {m_Rect, m_Thumb})
        if (const Ref<Image> image = part && IsDynamic() ? part->GetComponent<Image>() : nullptr)
            image->SetEnabled(m_IsVisible || !m_HidesImages);
    if (m_Group) m_Group->SetBlocksHits(m_IsVisible && m_IsActivated);
    if (m_CancelArea) m_CancelArea->GetObject()->SetActive(m_IsVisible);
}

void MobileJoystick::SetAnchor(RectAnchor anchor) {
    if (std::exchange(m_Anchor, anchor) != anchor) PlaceAtAnchor();
}

void MobileJoystick::SetAnchorOffset(Vector2 offset) {
    if (Near(offset, m_AnchorOffset)) return;
    m_AnchorOffset = offset;
    PlaceAtAnchor();
}

void MobileJoystick::PlaceAtAnchor() {
    RectTransform* rect = GetTransform()->AsRect();
    // Entry 0 of kAnchors only fills the place of UserDefined, which leaves the rectangle where it
    // is.
    if (!rect || m_Anchor == RectAnchor::UserDefined || std::size_t(m_Anchor) >= std::size(kAnchors)) return;
    const Vector2 anchor = kAnchors[std::size_t(m_Anchor)];
    const Vector2 inward{anchor.x == 1 ? -1.0f : 1.0f, anchor.y == 1 ? -1.0f : 1.0f};
    rect->SetAnchorMin(anchor);
    rect->SetAnchorMax(anchor);
    // Moves the rectangle in by half its size, then by the offset. For BottomRight, anchor (1, 0),
    // size (200, 100) and offset (10, 20) give (-100, 50) + (-10, 20) = (-110, 70). On a centred
    // axis the size adds nothing.
    rect->SetAnchoredPosition(rect->GetSizeDelta() * (Vector2{0.5f, 0.5f} - anchor) +
                              m_AnchorOffset * inward);
}

// ---- Descriptions ----

HALCYON_DESCRIBE(MobileJoystick) {
    using Self = MobileJoystick;
    // For fields whose stored name and property name are the same. Those below differ in name, or
    // need a setter that also updates the looks.
    const auto setting = [&](const char* name, auto field) {
        type.Stored(name, field).Property(name, field);
    };
    setting("joystickType", &Self::m_Type);
    setting("DynamicTypeHide", &Self::m_HidesImages);
    setting("radiusBase", &Self::m_RadiusBase);
    setting("radiusBaseValue", &Self::m_Radius);
    setting("joystickArea", &Self::m_Area);
    setting("cancelingArea", &Self::m_CancelArea);
    setting("enableKeySimulation", &Self::m_FollowsKeys);
    setting("useFixedUpdate", &Self::m_UsesFixedSteps);
    setting("thumb", &Self::m_Thumb);

    type.Implements<IPointerDownHandler>()
        .Implements<IDragHandler>()
        .Implements<IPointerUpHandler>()
        .Stored("isNoOffsetThumb", &Self::m_MeasuresFromMiddle)
        .Stored("isNoOffsetThumbOnPointerDown", &Self::m_JumpsOnPress)
        .Stored("_anchor", &Self::m_Anchor)
        .Stored("_anchorOffet", &Self::m_AnchorOffset)
        .Stored("_visible", &Self::m_IsVisible)
        .Stored("_activated", &Self::m_IsActivated)
        .Property("IsNoOffsetThumb", &Self::m_MeasuresFromMiddle)
        .Property("IsNoOffsetThumbOnPointerDown", &Self::m_JumpsOnPress)
        .Property("anchor", &Self::GetAnchor, &Self::SetAnchor)
        .Property("anchorOffet", &Self::GetAnchorOffset, &Self::SetAnchorOffset)
        .Property("visible", &Self::IsVisible, &Self::SetVisible)
        .Property("activated", &Self::IsActivated, &Self::SetActivated)
        .ReadOnly("isMoving", &Self::m_IsMoving)
        .Property("isOnTouch", &Self::IsTouched)
        .Property("isOnDrag", &Self::IsPushed)
        .Property("isCanceling", &Self::IsCanceling)
        .Property("thumbPosition", &Self::GetThumbPosition)
        .Property("pointerId", &Self::GetPointerId)
        .Method("GetTouchCount", &Self::GetTouchCount)
        .Property("onMoveStart", &Self::onMoveStart)
        .Property("onMove", &Self::onMove)
        .Property("onMoveEnd", &Self::onMoveEnd)
        .Property("onTouchStart", &Self::onTouchStart)
        .Property("onTouching", &Self::onTouching)
        .Property("onTouchUp", &Self::onTouchUp)
        .Property("onClick", &Self::onClick)
        .Property("OnCancelingState", &Self::OnCancelingState)
        .Property("OnTouchCancel", &Self::OnTouchCancel);
}

}  // namespace halcyon
