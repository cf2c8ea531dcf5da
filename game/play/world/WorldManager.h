#pragma once

#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "framework/modules/XSingletonBehavior.h"
#include "game/play/world/NormalScene.h"

namespace com::brindle::halcyon::api::scene {
class ScenePrepareResponse;
}
namespace google::protobuf {
class Message;
}

namespace halcyon {

/// The column "sceneType". Scripts find the protocol's names for the same numbers in its table, too.
HALCYON_ENUM_AS(WorldSceneType, "SceneType", Main, Field, Instance, Group, Home, HomeInner, Beginner,
                TeamInstance, EndlessTower, Dungeon, DungeonBoss, AFKInstance, AbyssInstance, YardScene)

/// Follows the server from scene to scene. A scene group is a map; its scenes, the rows, are its lines.
///
///     the server                 here                       global events
///     change the scene      ->   the old one is left        On_Leave_Scene
///                                the level loads            On_Start_Load_Scene, On_Scene_Load_Complete
///                           <-   CLIENT_ENTER_SCENE
///     the scene is prepared ->   it is entered
///     the own player        ->                              On_Master_Enter_Scene, then On_Scene_Prepared
///
/// A group on the level that stands already is entered without loading.
class WorldManager final : public XSingletonBehavior<WorldManager> {
    HALCYON_CLASS(WorldManager, Component)
public:
    void InitManager();  ///< after the modules are made; later calls do nothing

    void EnterScene(int sceneGroupId);
    void ChangeLine(int lineId);  ///< asks for it, by casting a skill
    void OnScenePrepared(const api::scene::ScenePrepareResponse& response);
    /// At any moment. The level stays until another one is loaded.
    void LeaveCurrentScene();
    /// Loads the group's level beside the present one, and what the first minutes of a game need.
    void PreLoadFirstScene(int sceneGroupId, Callback<void()> done);
    void SetLoadProgressCallback(Callback<void(float fraction)> progress) {
        m_OnLoadProgress = std::move(progress);
    }
    /// There is no such level, or it is damaged. The player is nowhere then, until he is sent on or leaves.
    void SetLoadFailedCallback(Callback<void()> failed) { m_OnLoadFailed = std::move(failed); }

    /// For the scene, once its level stands; dropped without the player on the present line.
    void TellArrival() const;
    /// Whatever the server says of the own player proves that it has him on the present line. After a break
    /// some servers send him into his scene anew, and others go on where he was.
    void OnHeardOfPlayer();
    void OnRoleLoggedIn();
    /// Whether the server takes what the player does here. It does not until it has prepared the scene, and
    /// not from a break of the line until it has him on the next one. The log tells of the first message that
    /// is dropped on a line.
    bool IsInTouchFor(int messageId);
    /// What the player does here; dropped while out of touch.
    void Send(int messageId, const google::protobuf::Message& message);

    NormalScene* GetCurrentScene() const { return m_CurrentScene.Get(); }  ///< nothing outside the world
    int GetSceneId() const { return m_SceneId; }  ///< -1 until the server has said it
    int GetSceneGroupId() const { return m_SceneGroupId; }
    const SceneCVO* GetDefaultSceneCVO(int sceneGroupId) const;

    bool IsInTypeScene(WorldSceneType type) const;
    bool IsInHomeScene() const;
    bool IsInInstanceScene() const { return m_SceneId >= 1 && IsInTypeScene(WorldSceneType::Instance); }
    bool IsInTeamInstanceScene() const {
        return m_SceneId >= 1 && IsInTypeScene(WorldSceneType::TeamInstance);
    }
    bool IsNeedLoadScene(int oldSceneId, int newSceneId) const;

    Vector2 GetCurrentSceneNavSize() const;
    Vector2 GetCurrentSceneNavBoundsMin() const;

    int GetFps() const;  ///< of the last second
    void SetFps(int fps);

    int LineId = -1;
    int MaxLineNum = 10;
    bool IsCapturePetState = false;

protected:
    void OnFirstFrame() override { StartRoutine(MeasureFrameRate()); }
    void OnDestroyed() override;

private:
    struct Preload {
        int sceneGroupId = 0;  // 0: none is pending
        Ref<Scene> level;      // once it stands
        Ref<Scene> before;
    };

    bool IsOnSameLine() const;
    void GoOn();
    void LoadScene(const SceneCVO& row);
    void EnterPreloaded(const Preload& preload);
    Ptr<NormalScene> BeginNewScene();
    void EndScene();
    void PauseBehindFullScreen();
    void OnOpenCloseWindow(const Value& name);
    Routine MeasureFrameRate();

    Ptr<NormalScene> m_CurrentScene;
    int m_SceneId = -1, m_SceneGroupId = -1;
    int m_LineNumber = 0;  // of the line on which the server has last spoken of the player
    int m_MutedLine = -1;  // of the one on which the log has last told of a dropped message
    TimedCall m_GoingOn;   // unless the server sends the player on
    Callback<void(float)> m_OnLoadProgress;
    Callback<void()> m_OnLoadFailed;
    Preload m_Preload;
    bool m_Initialized = false;
};

}  // namespace halcyon
