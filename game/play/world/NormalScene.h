#pragma once

#include <vector>

#include "framework/events/CallOwner.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/world/BaseScene.h"

namespace halcyon {

class GameBaseModule;

/// Sets up the objects that the tables place in a scene, and takes everything down again when it is left.
///
/// It is ready, and says so in the next frame (On_Scene_Prepared), once its level is loaded, it was entered,
/// and the own player has come after that. A home also waits for its buildings.
class NormalScene final : public BaseScene, CallOwner {
    HALCYON_CLASS(NormalScene, BaseScene)
public:
    using ReleasedByOwner = void;
    NormalScene();                 ///< it listens for its level until Destroy
    static void EndWhatIsBound();  ///< all that lives only as long as a scene

    Ref<Transform> getRoleRoot() override { return GetSceneRoot(SceneRoot::Role); }
    Ref<Transform> getEffectRoot() override { return GetSceneRoot(SceneRoot::Effect); }
    Ref<Transform> getBuildingRoot() override { return GetSceneRoot(SceneRoot::Building); }
    Ref<Transform> getNpcRoot() override { return GetSceneRoot(SceneRoot::Npc); }
    Ref<Transform> getMonsterRoot() override { return GetSceneRoot(SceneRoot::Monster); }

    void Enter(int sceneId) override;
    void Leave() override;
    void Destroy() override;
    static void ForgetRole();  ///< the player has left the game, not only a scene
    bool IsReady() const override { return m_IsSceneLoaded && m_IsSceneInit && m_IsMasterEnter; }

    // Objects of the table "sceneDynamicObject"; the key of its row is the id of each.
    void AddNpcByStaticId(int staticId, bool isTemporary);
    void AddNpcByGroupId(int groupId, bool isTemporary);  ///< but the types that the server shows
    void RemoveTmpNpc();
    void RemoveTmpNpc(int staticId);

private:
    void CreateNpc(const SceneDynamicObjectCVO& row, bool isTemporary);

    void OnSceneLoaded(const Value&) { Fulfil(m_IsSceneLoaded); }
    void OnMasterEnterScene(const Value&);
    void OnHomeInit(const Value&);
    void Fulfil(bool& condition);
    void StopWaiting();

    std::vector<EntityId> m_TmpNpcs;
    bool m_IsSceneLoaded = false, m_IsSceneInit = false, m_IsMasterEnter = false;
    bool m_IsLeaving = false;
    int m_Visit = 0;  // counts the leavings: an announcement belongs to one visit
};

}  // namespace halcyon
