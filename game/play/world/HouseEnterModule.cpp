/*
 * Switches what the camera draws as the own player goes in and out of houses and halls. The calls
 * of the header end in MoveTo, which compares both flags with the new ones, sets the place mask
 * and lets the others in view check whether they are in shot.
 */
#include "game/play/world/HouseEnterModule.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/parts/LocationComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

void HouseEnterModule::MoveTo(bool isInHouse, bool isInHall) {
    if (isInHouse == m_IsInHouse && isInHall == m_IsInHall) return;
    CameraManager& camera = *CameraManager::GetInstance();
    // Read only when coming from outdoors: later the camera's mask is already one that was set
    // here.
    if (!m_IsInHouse && !m_IsInHall) m_OutdoorMask = camera.GetPlaceMask();
    // While he stays in a hall the mask stays, even if the house flag changes.
    if (!isInHall)
        camera.ChangePlaceMask(isInHouse ? InnerLayerMask : m_OutdoorMask);
    else if (!m_IsInHall)
        camera.ChangePlaceMask(m_OutdoorMask | 1 << GameConsts::InnerLayer);
    m_IsInHouse = isInHouse;
    m_IsInHall = isInHall;

    Entities().ForEachInAOI([](GameEntity* entity) {
        auto* location = entity->Get<LocationComponent>();
        if (location && !Entities().IsMaster(*entity)) location->CheckIsInShot();
    });
}

HALCYON_DESCRIBE(HouseEnterModule) {
    using Self = HouseEnterModule;
    type.Constructor<>()
        .Constant("InnerLayerMask", InnerLayerMask)
        .Property("IsMasterEnterHall", &Self::IsMasterEnterHall)
        .Method("EnterHouse", &Self::EnterHouse)
        .Method("ExitHouse", &Self::ExitHouse)
        .Method("TriggerHouseHall", &Self::TriggerHouseHall);
}

}  // namespace halcyon
