/*
 * Walks an entity to a point and reports how the walk ended. For the player's own role the walk
 * belongs to the shared Errand, for anybody else to the entity's MoveComponent; starting, ending
 * and asking whether one is under way all make that same choice. AutoPath, the way in for scripts,
 * deals with a target already reached and with the walk before it, then goes on to WalkTo.
 */
#include "game/play/parts/AutoPathComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/LockTargetComponent.h"
#include "game/play/entity/Ground.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/Errand.h"

namespace halcyon {

namespace {

// A distance, compared in squares to save the root: 0.005 away gives 0.000025, which is below
// 0.0001 and counts as arrived.
constexpr float kThereAlready = 0.01f;

bool IsOwnPlayer(const AutoPathComponent& path) {
    return path.GetEntity().As<PlayerRoleEntity>();
}

}  // namespace

void AutoPathComponent::WalkTo(Vector3 target, WhenEnded ended, int traversableTags) {
    if (!IsOwnPlayer(*this))
        return GetEntity().Get<MoveComponent>()->WalkPath(target, traversableTags, std::move(ended));
    Errand& errand = Errand::Present();
    // Begin takes over the ending and its result goes into WalkTo, so the errand exists before the
    // first step.
    errand.WalkTo(errand.Begin(std::move(ended)), target, traversableTags);
}

void AutoPathComponent::AutoPath(Vector3 target, int traversableTags, AutoPathCallback onComplete,
                                 bool callInterrupt) {
    if (IsRelease()) return;
    const bool isThere =
        SquaredDistance(target, GetEntity().GetDisplayPosition()) < kThereAlready * kThereAlready;
    // Stopped before the callback runs, or a new walk that the script begins in there would be
    // stopped as well.
    if (isThere) StopAutoPath(callInterrupt);
    if (isThere) return onComplete(int(WalkEnd::Arrived));
    // Tells the former walk Stopped before the new one begins; without callInterrupt, nothing is
    // ended here and WalkTo meets the old walk as it is.
    if (callInterrupt) End(WalkEnd::Stopped);
    WalkTo(target, TellScript(std::move(onComplete)), traversableTags);
}

void AutoPathComponent::StopAutoPath(bool callInterrupt) {
    if (!IsAutoPath()) return;
    if (IsOwnPlayer(*this))
        GetEntity().As<PlayerRoleEntity>()->Get<MasterMoveComponent>()->Stand();
    else
        GetEntity().Get<MoveComponent>()->Stand();
    // The entity stands still before the ending is told, and callInterrupt only chooses between
    // Stopped and Replaced.
    End(callInterrupt ? WalkEnd::Stopped : WalkEnd::Replaced);
}

void AutoPathComponent::End(WalkEnd how) {
    IsOwnPlayer(*this) ? Errand::Present().End(how) : GetEntity().Get<MoveComponent>()->LeavePath(how);
}

bool AutoPathComponent::IsAutoPath() const {
    return IsOwnPlayer(*this) ? Errand::Present().IsUnderWay() : GetEntity().Get<MoveComponent>()->IsOnPath();
}

bool AutoPathComponent::CanInterrupt() const {
    const auto* own = GetEntity().As<PlayerRoleEntity>();
    // Only the player's own role can refuse, while its target lock is protected.
    return !own || !own->Get<LockTargetComponent>()->IsLockProteced();
}

std::optional<std::vector<Vector3>> AutoPathComponent::GetPath() const {
    // Read from MoveComponent for the player's own role too, though its walk is started through
    // the Errand.
    return GetEntity().Get<MoveComponent>()->GetPath();
}

HALCYON_DESCRIBE(AutoPathComponent) {
    using Self = AutoPathComponent;
    // WalkTo is not offered to scripts, whose callbacks need the wrapping that AutoPath gives
    // them.
    type.Constructor<GameEntity&>()
        .Property("IsAutoPath", &Self::IsAutoPath)
        .Method("AutoPath", &Self::AutoPath)
        .Method("StopAutoPath", &Self::StopAutoPath)
        .Method("CanInterrupt", &Self::CanInterrupt)
        .Method("GetPath", &Self::GetPath);
}

}  // namespace halcyon
