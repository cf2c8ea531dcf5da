/*
 * Walks an entity along a searched path. AutoPath ends a running walk, borrows a seeker and starts
 * the search; OnSearchComplete takes the first step through GoOn, and the MoveComponent asks for
 * the further ones through OnPointReached. When the points run out, GoOn books Complete for the
 * end of the frame. Complete and StopAutoPath both go through End, which clears the walk's state
 * before the callback runs, so the callback finds the component idle and can start another walk.
 */
#include "game/play/entity/AutoPathComponent.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/time/TimeFacade.h"
#include "game/play/battle/LockTargetComponent.h"
#include "game/play/entity/Ground.h"
#include "game/play/entity/MasterMoveComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "game/stage/navigation/PathSeeker.h"

namespace halcyon {

namespace {
constexpr float kThereAlready = 0.01f;
}

void AutoPathComponent::OnAdd() {
    GetEntity().Get<MoveComponent>()->SetMoveToNextPointFunc({this, &AutoPathComponent::OnPointReached});
}

void AutoPathComponent::AutoPath(Vector3 target, int traversableTags, AutoPathCallback onComplete,
                                 bool callInterrupt) {
    StopAutoPath(callInterrupt);
    StopAutoPath(false);  // one that the interrupted caller has started
    // The interrupted callback may have led to the release of this component. The new walk is then
    // dropped, and onComplete is not called.
    if (IsRelease()) return;
    const Vector3 position = GetEntity().GetDisplayPosition();
    // Compares squares to spare the root: a target 0.005 away gives 0.000025, below 0.0001, and
    // counts as reached. No seeker is taken and m_AutoPath stays false.
    if (SquaredDistance(target, position) < kThereAlready * kThereAlready)
        return onComplete(AutoPathResult::Arrived);

    m_AutoPath = true;
    m_OnComplete = std::move(onComplete);
    PathFindingManager& ground = *PathFindingManager::GetInstance();
    m_Seeker = ground.GetSeeker();
    m_Seeker->SetTraversableTags(traversableTags >= 1 ? traversableTags : ground.GetMapFilterFlag());
    m_Seeker->SearchPath(position, target, {this, &AutoPathComponent::OnSearchComplete});
}

void AutoPathComponent::StopAutoPath(bool callInterrupt) {
    if (!m_AutoPath) return;
    const AutoPathCallback report = End();
    if (callInterrupt) report(AutoPathResult::Interrupted);
}

bool AutoPathComponent::CanInterrupt() const {
    // The lock's protection binds a PlayerRoleEntity; all other entities can be interrupted at any
    // time.
    const auto* own = GetEntity().As<PlayerRoleEntity>();
    return !own || !own->Get<LockTargetComponent>()->IsLockProteced();
}

std::optional<std::vector<Vector3>> AutoPathComponent::GetPath() const {
    if (!m_Seeker) return std::nullopt;
    return m_Seeker->GetPath();
}

void AutoPathComponent::OnSearchComplete() {
    GameEntity& entity = GetEntity();
    // The result is ignored, so the event below goes out whether or not there was a point to walk
    // to.
    GoOn();
    if (entity.As<PlayerRoleEntity>())
        GlobalEventListener::DispatchEvent(GlobalEventDefine::OnMasterAutoPathComplete, &entity);
}

bool AutoPathComponent::OnPointReached() {
    return m_Seeker && m_Seeker->IsValid() && GoOn();
}

/// To the next point; false when there is none.
bool AutoPathComponent::GoOn() {
    if (m_Seeker->CompletedAllPoints()) {
        // A nonzero id means that Complete is already booked; a second booking would lose the id
        // that End needs to cancel it.
        if (!m_CompleteCoroutine)
            m_CompleteCoroutine =
                XTimeManager::GetInstance()->CallEndOfFrame({this, &AutoPathComponent::Complete});
        return false;
    }
    m_Seeker->ChangeToNextPoint();
    const Vector3 point = m_Seeker->GetCurrentPoint();
    GameEntity& entity = GetEntity();
    if (const auto* own = entity.As<PlayerRoleEntity>())
        own->Get<MasterMoveComponent>()->moveToTarget(point, false);
    else
        entity.Get<MoveComponent>()->MoveToTargetPosition(point);
    return true;
}

void AutoPathComponent::Complete() {
    // This coroutine is the one now running, so its id is cleared to keep End from stopping it.
    m_CompleteCoroutine = 0;
    // Must be read before End, which gives the seeker back.
    const bool isFound = m_Seeker && m_Seeker->IsGetPath();
    End()(isFound ? AutoPathResult::Arrived : AutoPathResult::NoPath);
}

// Takes the callback out of the member, so that one walk cannot report twice. The caller decides
// whether to call it or drop it.
AutoPathCallback AutoPathComponent::End() {
    m_AutoPath = false;
    if (m_CompleteCoroutine) TimeFacade::StopTimeCoroutine(std::exchange(m_CompleteCoroutine, 0));
    if (m_Seeker) PathFindingManager::GetInstance()->ReleaseSeeker(std::exchange(m_Seeker, nullptr));
    return std::exchange(m_OnComplete, nullptr);
}

HALCYON_DESCRIBE(AutoPathComponent) {
    using Self = AutoPathComponent;
    type.Constructor<GameEntity&>()
        .Property("IsAutoPath", &Self::IsAutoPath)
        .Method("AutoPath", &Self::AutoPath)
        .Method("StopAutoPath", &Self::StopAutoPath)
        .Method("CanInterrupt", &Self::CanInterrupt)
        .Method("GetPath", &Self::GetPath);
}

}  // namespace halcyon
