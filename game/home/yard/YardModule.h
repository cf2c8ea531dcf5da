#pragma once

#include <vector>

#include "game/home/PetPool.h"
#include "online/GameBaseModule.h"

namespace halcyon {

struct YardBuildingCVO;

/// The parameter of On_Building_Click.
class YardEventParam final : public Counted {
    HALCYON_CLASS(YardEventParam, Counted)
public:
    int buildingId = 0;
    int state = 0;  ///< that its bubble shows
};

/// The yard that the player is in, from InitYard to Clear: a building for each row of "yardBuilding", and the
/// pets. The scripts read the server's messages and feed it. A key without a building is passed over.
class YardModule final : public GameBaseModule {
    HALCYON_CLASS(YardModule, GameBaseModule)
public:
    void InitYard(EntityId owner);
    void Clear();  ///< leaves the entities to the scene
    EntityId GetHomeOwner() const { return m_HomeOwner; }
    bool IsSelfHome() const;

    void UpdateBuilding();
    void ChangeBuildingInfo(int staticId, int state, int level, bool isUpdate);
    void SetBuildingStationInfo(int staticId, int stationIndex, std::uint64_t produceEndTime, EntityId petUid,
                                int petStaticId, int outputType, int produecId);
    void SetBuildingUIState(int staticId, int state);
    void OnUIClick(int buildingId, int state);

    // See PetPool.
    void AddHomePet(EntityId id, int petStaticId) { m_Pets.Add(id, petStaticId); }
    void AddNewPet(EntityId id, int petStaticId, float x, float z) { m_Pets.AddAt(id, petStaticId, x, z); }
    void RemoveHomePet(EntityId id) { m_Pets.Remove(id); }
    HomePetEntity* GetHomePet(EntityId id, int petStaticId) { return m_Pets.Take(id, petStaticId); }
    void GiveBackPet(HomePetEntity* pet) { m_Pets.GiveBack(pet); }
    void OnTimerUpdate(int count) { m_Pets.Tick(); }
    PetPool& GetPets() { return m_Pets; }  ///< of the home too

private:
    void OnDestroy() override { Clear(); }
    void CreateBuilding(const YardBuildingCVO& row);

    std::vector<int> m_Buildings;  // their keys, in the table's order
    PetPool m_Pets;
    EntityId m_HomeOwner = 0;
    TimedCall m_Tick;
};

}  // namespace halcyon
