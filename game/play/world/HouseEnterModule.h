#pragma once

#include "framework/constants/GameConsts.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// What the camera draws while the own player is indoors: in a house only the inside, in a hall the inside
/// together with the world around it.
class HouseEnterModule final : public GameBaseModule {
    HALCYON_CLASS(HouseEnterModule, GameBaseModule)
public:
    static constexpr int InnerLayerMask = 1 << GameConsts::InnerLayer | 1 << GameConsts::NPCLayer |
                                          1 << GameConsts::PlayerLayer | 1 << GameConsts::WorldUILayer;

    void EnterHouse() { MoveTo(true, m_IsInHall); }
    void ExitHouse() { MoveTo(false, m_IsInHall); }
    void TriggerHouseHall(bool isInHall) { MoveTo(m_IsInHouse, isInHall); }
    void Leave() { MoveTo(false, false); }
    bool IsMasterEnterHall() const { return m_IsInHall; }

private:
    void MoveTo(bool isInHouse, bool isInHall);

    bool m_IsInHouse = false, m_IsInHall = false;
    int m_OutdoorMask = 0;
};

}  // namespace halcyon
