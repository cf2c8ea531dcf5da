/*
 * Sorts the own player's position into a side for the trigger zone and one for the response zone,
 * and tells the entity's trigger hub when a side changes. Update runs on a tick or when the entity
 * is shown, asks Locate for both sides and passes them to the two setters. LeaveAll uses the same
 * setters to close both zones. The rectangular kind replaces only the measuring.
 */
#include "game/play/parts/RangeTriggerComponent.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/Subjects.h"
#include "game/play/parts/ActorInteractableComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

void RangeTriggerComponent::OnDisplayVisibleUpdate(bool isShow) {
    SetEnabled(isShow);
    if (isShow && !IsRelease()) Update();
}

void RangeTriggerComponent::Update() {
    const GameEntity* player = Entities().GetMaster();
    // While the player cannot interact, both sides stay as they were, so neither an entering nor a
    // leaving is sent.
    if (!player || player == FindEntity() || !player->Get<ActorInteractableComponent>()->CanInteract())
        return;

    const Zones<Side> now = Locate(player->GetDisplayPosition() - GetTriggerPos());
    SetTriggerSide(now.trigger);
    if (IsRelease() || !IsEnabled()) return;  // by what the entity has done just now
    // With a response radius of 2, a player who appears at distance 1 is not announced. At 3 the
    // flag is set, and back at 1 the entering is sent. Undecided does not set it.
    if (now.response == Side::Outside) m_CanResponseOnEnter = true;
    if (m_CanResponseOnEnter) SetResponseSide(now.response);
}

auto RangeTriggerComponent::Locate(Vector3 fromCentre) const -> Zones<Side> {
    const auto sideOf = [squared = fromCentre.SquaredLength()](float radius) {
        // A radius of 3 gives Inside below a square of 9 and Outside above it. At exactly 9 the
        // player keeps the side it had. Height counts here, unlike in the rectangles.
        if (radius <= 0 || squared == radius * radius) return Side::Undecided;
        return squared < radius * radius ? Side::Inside : Side::Outside;
    };
    return {sideOf(m_Radii.trigger), sideOf(m_Radii.response)};
}

void RangeTriggerComponent::LeaveAll() {
    SetTriggerSide(Side::Outside);
    SetResponseSide(Side::Outside);
}

void RangeTriggerComponent::SetTriggerSide(Side side) {
    // Undecided returns before the exchange and so is never stored. The new side is stored before
    // the hub hears of it, so a listener that causes LeaveAll finds it up to date.
    if (side == Side::Undecided || std::exchange(m_Player.trigger, side) == side) return;
    GameEntity& entity = GetEntity();
    TriggerSubject& hub = *entity.getTriggerSubject();
    side == Side::Inside ? hub.dispatchEntityEnter(entity) : hub.dispatchEntityLeave(entity);
}

void RangeTriggerComponent::SetResponseSide(Side side) {
    if (side == Side::Undecided || std::exchange(m_Player.response, side) == side) return;
    GameEntity& entity = GetEntity();
    TriggerSubject& hub = *entity.getTriggerSubject();
    side == Side::Inside ? hub.dispatchEntityEnterResponse(entity) : hub.dispatchEntityLeaveResponse(entity);
}

bool RectTriggerComponent::IsInRect(Vector3 localPosition, Vector2 rect) const {
    // The sizes are full widths: a rect of 4 by 2 reaches 2 to each side along x and 1 along z.
    return std::abs(localPosition.x) <= rect.x / 2 && std::abs(localPosition.z) <= rect.y / 2;
}

auto RectTriggerComponent::Locate(Vector3 fromCentre) const -> Zones<Side> {
    const auto sideOf = [&](Vector2 size) {
        if (size.x <= 0 || size.y <= 0) return Side::Undecided;
        return IsInRect(fromCentre, size) ? Side::Inside : Side::Outside;
    };
    return {sideOf(m_Sizes.trigger), sideOf(m_Sizes.response)};
}

HALCYON_DESCRIBE(RangeTriggerComponent) {
    using Self = RangeTriggerComponent;
    type.Constructor<GameEntity&>()
        .Property("Offset", &Self::m_Offset)
        .Property("CanResponseOnEnter", &Self::m_CanResponseOnEnter)
        .Method("SetRange", &Self::SetRange)
        .Method("GetTriggerPos", &Self::GetTriggerPos);
}

HALCYON_DESCRIBE(RectTriggerComponent) {
    type.Constructor<GameEntity&>()
        .Method("SetRange", &RectTriggerComponent::SetRange)
        .Method("IsInRect", &RectTriggerComponent::IsInRect);
}

}  // namespace halcyon
