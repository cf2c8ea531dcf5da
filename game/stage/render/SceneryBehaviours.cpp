/*
 * Small behaviours that run on their own objects. SpecialEffectsDisplay works in three steps:
 * OnFirstFrame brings the settings into range, OnFrame compares its clock with startTime, and
 * OnDisplay switches the object and plans the next showing. Sun places itself anew in each frame,
 * and ObjAutoDestory only waits for a timer.
 */
#include "game/stage/render/SceneryBehaviours.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/math/MathUtil.h"

namespace halcyon {

void SpecialEffectsDisplay::OnFirstFrame() {
    if (!ShowObject) return GetObject()->Destroy();
    constexpr float kShortestInterval = 0.03334f;
    minIntervalTime = std::max(minIntervalTime, kShortestInterval);
    // Keeps the range of the random pause from being empty or reversed: 3 and 2 become 3 and 4.
    if (maxIntervalTime <= minIntervalTime) maxIntervalTime = minIntervalTime + 1;
    startTime = startTimeIsRandom ? float(Random::Shared().Int(0, 10)) : std::max(startTime, 0.0f);
    if (displayTime < 0) displayTime = 1;
    // Only a start of exactly 0 shows the object at once; otherwise OnFrame does so when the clock
    // has passed startTime.
    m_IsShown = startTime == 0;
    ShowObject->SetActive(m_IsShown);
}

void SpecialEffectsDisplay::OnFrame() {
    if (displayTime <= 0 && displayTime != -1) return;
    if (m_IsShown && m_Time > startTime + displayTime) OnDisplay(false);
    if (!m_IsShown && m_Time > startTime) OnDisplay(true);
    m_Time += float(Clock::Step());
}

void SpecialEffectsDisplay::OnDisplay(bool isShown) {
    m_IsShown = isShown;
    if (ShowObject) ShowObject->SetActive(isShown);
    if (isShown) return;
    // Counts from the planned end, not from the clock, so a late frame does not shift the
    // schedule. With a start of 2, a display time of 1 and a pause of 1.5, the next showing begins
    // at 4.5.
    startTime += displayTime + Random::Shared().Float(minIntervalTime, maxIntervalTime);
    if (ShowTimes > 0) --ShowTimes;
}

HALCYON_DESCRIBE(SpecialEffectsDisplay) {
    type.Setting("ShowObject", &SpecialEffectsDisplay::ShowObject)
        .Setting("startTime", &SpecialEffectsDisplay::startTime)
        .Setting("startTimeIsRandom", &SpecialEffectsDisplay::startTimeIsRandom)
        .Setting("minIntervalTime", &SpecialEffectsDisplay::minIntervalTime)
        .Setting("maxIntervalTime", &SpecialEffectsDisplay::maxIntervalTime)
        .Setting("displayTime", &SpecialEffectsDisplay::displayTime)
        .Setting("ShowTimes", &SpecialEffectsDisplay::ShowTimes);
}

void Sun::OnFrame() {
    m_CurrentRotateX += m_RotateSpeed * float(Clock::Step());
    // The angle starts again from exactly 0, without the part by which it went over.
    if (m_CurrentRotateX > 360) m_CurrentRotateX = 0;
    const Quaternion rotation = Quaternion::Euler({m_CurrentRotateX, 0, 0});
    // The place is derived from the same rotation that is set below, so the two must change
    // together.
    GetTransform()->SetPosition(MathUtil::GetCameraPosition({}, rotation, m_CurrentDistance));
    GetTransform()->SetRotation(rotation);
}

HALCYON_DESCRIBE(Sun) {
    type.Setting("m_RotateSpeed", &Sun::m_RotateSpeed)
        .Setting("m_CurrentDistance", &Sun::m_CurrentDistance)
        .Setting("m_CurrentRotateX", &Sun::m_CurrentRotateX);
}

HALCYON_DESCRIBE(ObjAutoDestory) {
    type.Method("DeleteObj", &ObjAutoDestory::DeleteObj);
}

}  // namespace halcyon
