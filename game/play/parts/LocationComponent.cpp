/*
 * On each move compares navigation tags: a change of the own player's tag tells HouseEnterModule
 * of entering or leaving, while other entities have their display told whether they share his tag.
 */
#include "game/play/parts/LocationComponent.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/HouseEnterModule.h"

namespace halcyon {

namespace {

std::uint32_t GetTag(const GameEntity& entity) {
    return entity.Get<MoveComponent>()->GetNavTagId();
}

}  // namespace

void LocationComponent::OnMoving() {
    if (!Entities().IsMaster(GetEntity())) return CheckIsInShot();
    const std::uint32_t tag = GetTag(GetEntity());
    // Stores the new tag and goes on only if it differs. Starting from 0, a first move outdoors
    // reports nothing.
    if (std::exchange(m_MasterTag, tag) == tag) return;
    HouseEnterModule& houses = NeedModule<HouseEnterModule>();
    tag ? houses.EnterHouse() : houses.ExitHouse();
}

void LocationComponent::CheckIsInShot() {
    const GameEntity* master = Entities().GetMaster();
    // While he is in the hall, a differing tag does not matter.
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>(); display && master)
        display->SetIsInSameShot(GetTag(GetEntity()) == GetTag(*master) ||
                                 NeedModule<HouseEnterModule>().IsMasterEnterHall());
}

HALCYON_DESCRIBE(LocationComponent) {
    type.Constructor<GameEntity&>().Method("CheckIsInShot", &LocationComponent::CheckIsInShot);
}

}  // namespace halcyon
