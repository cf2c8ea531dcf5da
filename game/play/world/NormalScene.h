#pragma once

#include <vector>

#include "framework/events/CallOwner.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/world/BaseScene.h"

namespace halcyon {

/// A visit to a scene, from the moment when the server sends the player there until he is sent on. Whatever
/// it waits for, it waits for no longer once it is destroyed.
///
///     Loading    the level is on its way; the server's word about the scene waits
///     Standing   the server knows, and prepares the scene. Of a split level only the shell stands
///     Entered    the objects of the tables are there; the own player comes, the buildings of a home, and the
///                parts of a split level
///     Ready      nothing is missing. On_Scene_Prepared says so in the next frame
///     Over       it cannot be entered: its level is missing, or it has been destroyed
class NormalScene final : public BaseScene, CallOwner {
    HALCYON_CLASS(NormalScene, BaseScene)
public:
    using ReleasedByOwner = void;

    Ref<Transform> getRoleRoot() override { return GetSceneRoot(SceneRoot::Role); }
    Ref<Transform> getEffectRoot() override { return GetSceneRoot(SceneRoot::Effect); }
    Ref<Transform> getBuildingRoot() override { return GetSceneRoot(SceneRoot::Building); }
    Ref<Transform> getNpcRoot() override { return GetSceneRoot(SceneRoot::Npc); }
    Ref<Transform> getMonsterRoot() override { return GetSceneRoot(SceneRoot::Monster); }

    void Load(const SceneCVO& row, const Callback<void(float)>& progress, Callback<void()> failed);
    void TakeLevel();  ///< the active one is its level
    void Arrive();     ///< tells the server that the level stands
    void Enter(int sceneId) override;
    void Leave() override;
    void Destroy() override;

    bool IsLoading() const { return m_State == State::Loading; }
    bool IsStanding() const { return m_State == State::Standing; }
    bool IsOver() const { return m_State == State::Over; }
    bool IsEnterScene() const override { return m_State == State::Entered || IsReady(); }
    bool IsReady() const override { return m_State == State::Ready; }

    // Objects of the table "sceneDynamicObject"; the key of its row is the id of each.
    void AddNpcByStaticId(int staticId, bool isTemporary);
    void AddNpcByGroupId(int groupId, bool isTemporary);  ///< but the types that the server shows
    void RemoveTmpNpc();
    void RemoveTmpNpc(int staticId);

private:
    enum class State { Loading, Standing, Entered, Ready, Leaving, Over };
    enum Missing { kNothing = 0, kLevel = 1, kHome = 2, kMaster = 4 };

    void OnShellLoaded();
    void OnFirstPartsLoaded();
    void OnLevelComplete();
    void Await(Missing thing, XEventDispatcher& events, int id);
    void OnCome(Missing thing);

    void CreateNpc(const SceneDynamicObjectCVO& row, bool isTemporary);

    State m_State = State::Loading;
    int m_Missing = kLevel;  // a set
    int m_Announcement = 0;  // of the readiness; a call of XTimeManager
    std::string m_Level;
    Callback<void()> m_OnFailed;
    std::vector<EntityId> m_TmpNpcs;
};

}  // namespace halcyon
