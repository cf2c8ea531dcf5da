#pragma once

#include <cstdint>
#include <map>

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// The state and level of a building of the yard, and the work at its stations.
class YardBuildingStateComponent final : public AbstractEntityComponent {
    HALCYON_PART(YardBuildingStateComponent, AbstractEntityComponent)
public:
    static constexpr int kBuildingSite = 1;  ///< a state; 0 is built, and -1 not known yet
    using Super::Super;

    // With `isUpdate` the change happens before the player's eyes.
    void UpdateState(int state, bool isUpdate);
    void UpdateLevel(int level, bool isUpdate);
    /// The output types: 1 a crop, which grows until it is taken; from 2 on a product, until the end time.
    void SetStationInfo(int stationIndex, std::uint64_t produceEndTime, EntityId petUid, int petStaticId,
                        int outputType, int produecId);
    void ShowBuildingAnimation();

    int GetBuildingState() const { return m_BuildingState; }
    bool IsBuilding() const;  ///< during that animation
    bool IsWorking() const { return !m_WorkEnds.empty(); }

private:
    void OnTick(float) override;
    void OnBuilt();
    void ShowWork(int stationIndex);

    int m_BuildingState = -1, m_BuildingLevel = 0;
    std::map<int, std::uint64_t> m_WorkEnds;  // by the server's clock, of the stations that work
};

}  // namespace halcyon
