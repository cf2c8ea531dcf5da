/*
 * Turns touches into notices of touches, taps, swipes and pinches, apart from the events that go
 * to UI objects. Each frame follows every finger by itself in m_Down, then compares the first two
 * that are down to find a pinch. The two halves share state: a second finger on free ground stops
 * the others from starting a swipe or tapping, and a running pinch silences swipes. The wheel goes
 * through the same pinch code.
 */
#include "engine/events/Gestures.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Boundary.h"
#include "engine/core/Clock.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"

namespace halcyon {

Vector3 Gesture::GetWorldPoint(const Camera& camera, float depth) const {
    return camera.ScreenToWorldPoint({position, depth});
}

static Ref<Gestures> g_Service;

Ref<Gestures> Gestures::Get() {
    if (!g_Service) {
        Ref<SceneObject> object = SceneObject::New("Gestures");
        object->SurviveSceneLoads();
        g_Service = object->AddComponent<Gestures>();
    }
    return g_Service;
}

void Gestures::RunFrame() {
    // Does not create the service: until somebody has called Get, nobody can listen.
    if (g_Service && g_Service->IsActiveAndEnabled()) g_Service->HandleTouches();
}

void Gestures::OnDisabled() {
    // Fingers that are still down are forgotten without a TouchEnded, and ignored until they come
    // down again.
    m_Down.clear();
    End();
}

void Gestures::HandleTouches() {
    // The touch is copied and the size read in each round, as listeners run in between.
    for (std::size_t i = 0; i < Input::GetTouches().size(); ++i)
        Follow(Touch(Input::GetTouches()[i]), int(Input::GetTouches().size()));

    Touch fingers[2];
    int count = 0;
    for (const Touch& touch : Input::GetTouches()) {
        if (touch.phase >= TouchPhase::Ended) continue;
        if (count < 2) fingers[count] = touch;
        ++count;
    }
    const bool isOn = usesTwoFingers && count >= 2;
    // It must be the same two fingers in the same order. If one was exchanged, the pinch starts
    // anew, so that distances of different pairs are not compared.
    const bool goesOn = isOn && m_Fingers[0] == fingers[0].id && m_Fingers[1] == fingers[1].id;
    if (!goesOn) End();
    if (isOn) goesOn ? Step(fingers[0], fingers[1], count) : Start(fingers[0], fingers[1], count);
}

bool Gestures::IsMeantForUi(Vector2 position) const {
    constexpr float kSecondTapSeconds = 0.3f, kSecondTapPixels = 40;
    // A tap soon after one on the UI and close to it, within 0.3 seconds and 40 pixels, still
    // counts as meant for the UI, even if nothing lies there by then.
    const bool isSecondTap = Clock::UnscaledTime() - m_UiTap.time < kSecondTapSeconds &&
                             (position - m_UiTap.position).Length() < kSecondTapPixels;
    return isSecondTap || EventSystem::IsOverUi(position);
}

void Gestures::Follow(const Touch& touch, int count) {
    constexpr float kShortestSwipe = 10;  // pixels
    if (touch.phase == TouchPhase::Began) {
        // An id can come back before its end was seen; the old entry must not be found in place of
        // the new.
        std::erase_if(m_Down, [&](const Finger& finger) { return finger.id == touch.id; });
        m_Down.push_back({touch.id, touch.position, IsMeantForUi(touch.position)});
    }
    const auto finger = std::ranges::find(m_Down, touch.id, &Finger::id);
    if (finger == m_Down.end()) return;

    // First the books, then the notices: their listeners may do anything.
    const Finger before = *finger;
    Gesture gesture{.position = touch.position,
                    .delta = touch.position - before.position,
                    .finger = touch.id,
                    .touchCount = count,
                    .isOverUi = before.isOverUi};
    // The position stays put until a swipe begins, so small steps add up: 6 pixels and 6 more give
    // a first swipe of 12. After that any movement counts. A finger that is no longer alone cannot
    // begin a swipe, but goes on with one.
    const bool moves = before.isSwiping ? gesture.delta != Vector2()
                                        : before.isAlone && gesture.delta.Length() > kShortestSwipe;
    const bool ends = touch.phase >= TouchPhase::Ended;
    if (moves) finger->position = touch.position, finger->isSwiping = true;
    if (ends) m_Down.erase(finger);

    if (touch.phase == TouchPhase::Began) Tell(TouchStarted, gesture);
    // During a pinch the position was still moved on above, so the swipe does not jump when the
    // pinch is over.
    if (moves && !m_IsPinching) Tell(Swiped, gesture);
    if (!ends) return;
    gesture.delta = {};
    // A cancelled touch is no tap, nor is one that has swiped, even if it stood still at the end.
    const bool isTap = before.isAlone && !moves && !before.isSwiping && touch.phase == TouchPhase::Ended;
    if (isTap && before.isOverUi) m_UiTap = {touch.position, Clock::UnscaledTime()};
    if (isTap) Tell(Tapped, gesture);
    Tell(TouchEnded, gesture);
}

void Gestures::Start(const Touch& a, const Touch& b, int count) {
    m_Fingers[0] = a.id;
    m_Fingers[1] = b.id;
    m_Distance = (a.position - b.position).Length();
    m_Gesture = {};
    m_Gesture.position = (a.position + b.position) / 2;
    m_Gesture.touchCount = count;
    // The pinch is over the UI only if both fingers are, while the others lose isAlone only if
    // neither is. That mark stays until the finger is lifted, so the one left after a pinch does
    // not tap.
    m_Gesture.isOverUi = EventSystem::IsOverUi(a.position) && EventSystem::IsOverUi(b.position);
    // A thumb that rests on a button takes nothing from the other finger.
    if (!EventSystem::IsOverUi(a.position) && !EventSystem::IsOverUi(b.position))
        for (Finger& finger : m_Down)
            finger.isAlone = false;
}

void Gestures::Step(const Touch& a, const Touch& b, int count) {
    constexpr float kShortestPinch = 100;  // pixels by which the fingers part or come together
    const Vector2 middle = (a.position + b.position) / 2;
    // Measured from the distance at the last pinch, or at the start. From 200 apart, 290 does
    // nothing, 305 pinches by 105, and 310 then by 5.
    const float change = (a.position - b.position).Length() - m_Distance;
    m_Gesture.delta = middle - m_Gesture.position;
    m_Gesture.position = middle;
    m_Gesture.touchCount = count;
    if (m_IsPinching || std::abs(change) >= kShortestPinch) Pinch(change);
}

void Gestures::TurnWheel(float notches) {
    constexpr float kPixelsPerNotch = 25;
    // An id of -1 means that no pair is followed. While two fingers are down, the wheel would
    // spoil their distance.
    if (!IsActiveAndEnabled() || !usesTwoFingers || m_Fingers[0] >= 0) return;
    const Vector2 place = Input::GetPointerPosition();
    m_Gesture = {.position = place, .touchCount = 2, .isOverUi = EventSystem::IsOverUi(place)};
    Pinch(notches * kPixelsPerNotch);
    // Without this the pinch would count as still running, and swipes would stay silent.
    End();
}

void Gestures::Pinch(float change) {
    if (change == 0) return;
    m_IsPinching = true;
    m_Distance += change;
    m_Gesture.pinchDelta = change;
    // Goes out even over the UI, unlike the notices sent through Tell, so listeners have to look
    // at isOverUi themselves.
    Guarded("gesture", [&] { Pinched(m_Gesture); });
}

void Gestures::End() {
    m_Fingers[0] = m_Fingers[1] = -1;
    m_IsPinching = false;
}

void Gestures::Tell(const CallbackChain<Gesture>& notice, Gesture gesture) const {
    // A gesture over the UI is held back only while detectsUi is set.
    if (!gesture.isOverUi || !detectsUi) Guarded("gesture", [&] { notice(gesture); });
}

HALCYON_DESCRIBE(Gesture) {
    type.ReadOnly("position", &Gesture::position)
        .ReadOnly("delta", &Gesture::delta)
        .ReadOnly("deltaPosition", &Gesture::delta)
        .ReadOnly("touchCount", &Gesture::touchCount)
        .ReadOnly("pinchDelta", &Gesture::pinchDelta)
        .ReadOnly("isOverUi", &Gesture::isOverUi)
        .ReadOnly("isOverGui", &Gesture::isOverUi);
}
HALCYON_DESCRIBE(Gestures) {}

}  // namespace halcyon
