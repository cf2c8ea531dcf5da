#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// Tells indoors from outdoors by the tag of the ground, where 0 is outdoors. Those who are not where the own
/// player is are hidden. No kind has one by itself.
class LocationComponent final : public AbstractEntityComponent, public IMoveObserver {
    HALCYON_PART(LocationComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void CheckIsInShot();

private:
    void OnMoving() override;
    void OnSyncDisplayPos() override { OnMoving(); }

    std::uint32_t m_MasterTag = 0;
};

}  // namespace halcyon
