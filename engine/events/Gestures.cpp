#include "engine/events/Gestures.h"

#include <cmath>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"

namespace halcyon {

Vector3 Gesture::GetWorldPoint(const Camera& camera, float depth) const {
    return camera.ScreenToWorldPoint({position, depth});
}

Ref<Gestures> Gestures::Get() {
    static Ref<Gestures>& service = *new Ref<Gestures>;
    if (!service) {
        Ref<SceneObject> object = SceneObject::New("Gestures");
        object->SurviveSceneLoads();
        service = object->AddComponent<Gestures>();
    }
    return service;
}

bool Gestures::IsFingerOverUi(int finger) {
    for (const Touch& touch : Input::GetTouches())
        if (touch.id == finger) return EventSystem::IsOverUi(touch.position);
    return false;
}

void Gestures::OnEnabled() {
    FrameLoop::Add(FramePhase::Pointers, {this, &Gestures::HandleTouches});
}
void Gestures::OnDisabled() {
    FrameLoop::Remove(FramePhase::Pointers, {this, &Gestures::HandleTouches});
    End();
}

void Gestures::HandleTouches() {
    Touch fingers[2];
    int count = 0;
    for (const Touch& touch : Input::GetTouches()) {
        if (touch.phase >= TouchPhase::Ended) continue;
        if (count < 2) fingers[count] = touch;
        ++count;
    }
    const bool isOn = usesTwoFingers && count >= 2;
    const bool goesOn = isOn && m_Fingers[0] == fingers[0].id && m_Fingers[1] == fingers[1].id;
    if (!goesOn) End();
    if (isOn) goesOn ? Step(fingers[0], fingers[1], count) : Start(fingers[0], fingers[1], count);
}

void Gestures::Start(const Touch& a, const Touch& b, int count) {
    m_Fingers[0] = a.id;
    m_Fingers[1] = b.id;
    m_Distance = (a.position - b.position).Length();
    m_Gesture = {};
    m_Gesture.position = (a.position + b.position) / 2;
    m_Gesture.touchCount = count;
    m_Gesture.isOverUi = EventSystem::IsOverUi(a.position) && EventSystem::IsOverUi(b.position);
    Tell(TwoFingersStarted);
}

void Gestures::Step(const Touch& a, const Touch& b, int count) {
    const Vector2 middle = (a.position + b.position) / 2;
    const float distance = (a.position - b.position).Length(), change = distance - m_Distance;
    m_Gesture.delta = middle - m_Gesture.position;
    m_Gesture.position = middle;
    m_Gesture.touchCount = count;
    m_Gesture.pinchDelta = std::abs(change);
    if (!recognizesPinch || change == 0 || (!m_IsPinching && std::abs(change) < minimumPinchLength)) return;
    m_IsPinching = true;
    m_Distance = distance;
    Tell(change < 0 ? PinchedIn : PinchedOut);
}

void Gestures::End() {
    m_Fingers[0] = m_Fingers[1] = -1;
    m_Gesture.delta = {};
    m_Gesture.pinchDelta = 0;
    if (std::exchange(m_IsPinching, false)) Tell(PinchEnded);
}

void Gestures::Tell(const CallbackChain<Gesture>& notice) {
    if (m_Gesture.isOverUi && detectsUi) return;
    try {
        notice(Gesture(m_Gesture));
    } catch (...) {
        Log::CurrentException("gesture");
    }
}

HALCYON_DESCRIBE(Gesture) {
    type.ReadOnly("position", &Gesture::position)
        .ReadOnly("delta", &Gesture::delta)
        .ReadOnly("touchCount", &Gesture::touchCount)
        .ReadOnly("pinchDelta", &Gesture::pinchDelta)
        .ReadOnly("isOverUi", &Gesture::isOverUi);
}
HALCYON_DESCRIBE(Gestures) {
    type.Property("TwoFingersStarted", &Gestures::TwoFingersStarted)
        .Property("PinchedIn", &Gestures::PinchedIn)
        .Property("PinchedOut", &Gestures::PinchedOut)
        .Property("PinchEnded", &Gestures::PinchEnded);
}

}  // namespace halcyon
