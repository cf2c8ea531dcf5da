#pragma once

#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "framework/util/FrameBudget.h"
#include "game/play/Forward.h"
#include "online/GameBaseModule.h"

namespace com::brindle::halcyon::api {
class Int64Wrapper;
namespace scene {
class ChangeSceneNotify;
class EmptyEffectNotify;
class MapFilterFlags;
class MonsterAiStateNotify;
class PetCatchNotify;
class ScenePrepareResponse;
class ShowDynamicObjectNotify;
}  // namespace scene
}  // namespace com::brindle::halcyon::api

namespace halcyon {

/// Where the server's word about the scene arrives: who comes, moves and goes, what happens to them, which
/// walls are open. A message about somebody who is not here is passed over; one that makes no sense is logged
/// and changes nothing.
class SceneModule final : public GameBaseModule {
    HALCYON_CLASS(SceneModule, GameBaseModule)
public:
    void OnLeaveScene();      ///< forgets the walls
    void OnLanguageChange();  ///< of the titles

    // Air walls stand on ground of their tag, which the server opens and closes.
    void AddAirWall(AirwWallComponent& wall);
    void RemoveAirWall(AirwWallComponent& wall);
    bool IsWallOpen(int wallTag) const;
    void UpdateAirWall();
    void CheckWallRemove();  ///< those that have opened for good leave the scene

    // Obstacle walls are cast in a fight.
    void AddObstacleWall(ObstacleWallComponent& wall);
    void RemoveObstacleWall(ObstacleWallComponent& wall);
    bool CheckObstacleWall(GameEntity* entity, Vector3 start, Vector3 end) const;  ///< true: it may pass

    /// Each step of the own player inside the area raises On_Enter_ScenePosArea. A scene has one: x and y are
    /// its middle on the ground, z is its radius.
    void SetCheckPosAndRange(int sceneId, Vector3 area) { m_Areas[sceneId] = area; }

    // Objects of the tables that are there for a while. Outside a scene nothing happens.
    void AddTmpNpc(int staticId);
    void RemoveTmpNpcById(int staticId);
    void RemoveTmpNpc();

    void SwitchNpcAnimatorState(EntityId id, const std::string& stateName);
    int GetNpcFavourLevel(int npcId) const;  ///< 1 for one who does not know the player

protected:
    void OnInit() override;

private:
    void OnAoiMoveNotify(const api::scene::AOIMoveNotify& notify);
    void OnAoiEnterNotify(const api::scene::AOICreatureDetail& detail);
    void OnAoiLeaveNotify(const api::Int64Wrapper& id);
    void OnScenePrepareResponse(const api::scene::ScenePrepareResponse& response);
    void OnEmptyEffectNotify(const api::scene::EmptyEffectNotify& notify);
    void OnMonsterAiStateNotify(const api::scene::MonsterAiStateNotify& notify);
    void OnMapFilterFlagsNotify(const api::scene::MapFilterFlags& filter);
    void OnTeleportedNotify(const api::Int64Wrapper& id);
    void OnChangeSceneNotify(const api::scene::ChangeSceneNotify& notify);
    void OnPetCatchNotify(const api::scene::PetCatchNotify& notify);
    void OnShowDynamicObject(const api::scene::ShowDynamicObjectNotify& notify);
    void OnMasterMove(const Value& master);

    FrameBudget m_Newcomers{20};  // a crowd that comes at once would cost a long frame
    std::vector<Ref<AirwWallComponent>> m_AirWalls;
    std::vector<Ref<ObstacleWallComponent>> m_ObstacleWalls;
    std::unordered_map<int, Vector3> m_Areas;  // by scene id
};

}  // namespace halcyon
