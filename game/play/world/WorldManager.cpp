/*
 * Moves the own player from scene to scene as the server orders, and holds back his messages while
 * the server has no place for him. EnterScene takes over a level loaded ahead, loads one, or
 * leaves and arrives again on the level that stands; OnScenePrepared later supplies the scene id,
 * navigation and camera limits and enters the scene. m_LineNumber, the line on which the player
 * was last heard of, decides in TellArrival and IsInTouchFor whether anything is sent. Listeners
 * called on the way may begin yet another scene, so LoadScene and EndScene look at m_CurrentScene
 * again after calling out.
 */
#include "game/play/world/WorldManager.h"

#include <memory>
#include <utility>

#include "api/client/message_id.pb.h"
#include "api/client/scene.pb.h"
#include "assets/facade/ResFacade.h"
#include "assets/split/TrellisHLODController.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/catalogue/SettingTables.h"
#include "config/table/ScriptRows.h"
#include "engine/asset/TextAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/modules/ModuleManager.h"
#include "framework/util/SystemUtil.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/entity/Ground.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/Leaving.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "scripted/messages/ConvertMessage.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

/// Seconds from a role's login. Servers that send it into a scene do so at once.
constexpr float kSendsOnWithin = 1;

constexpr const char* kFirstGraph = "Scene/NavGraph/260001_NavGraph.bytes";
constexpr const char* kFirstTemplates[] = {
    "Npc/NPC_200100_024/NPC_200100_024_r.prefab",
    "Npc/NPC_200100_027_a/NPC_200100_027_a_r.prefab",
    "Npc/NPC_200100_028/NPC_200100_028_r.prefab",
    "Npc/NPC_200100_005/NPC_200100_005_r.prefab",
    "Npc/Object_260001_002/Object_260001_002_r.prefab",
    "Npc/AirWall_260001_001/AirWall_260001_001_r.prefab",
    "Npc/Transport_260001_002_r.prefab",
    "Effect/CommonEffect/VFX_jobLevelUp.prefab",
    "Effect/CommonEffect/VFX_baseLevelUp.prefab",
    "UI/Prefab/UI_AreaTip.prefab",
    "UI/Prefab/UI_Main.prefab",
    "UI/Prefab/UI_Joystick.prefab",
    "UI/Prefab/UI_ItemQuickUse.prefab",
    "UI/Prefab/guide/UI_Guide.prefab",
    "UI/Prefab/instance/UI_InstanceMiniMap.prefab",
};

void LoadFirstAssets(const Callback<void()>& done) {
    // The counter starts at the full number, 15 templates and the graph making 16, before the
    // first request goes out. Counting up request by request could reach zero early if an asset
    // were reported at once. The callbacks share it, so it outlives this function.
    const auto waiting = std::make_shared<std::size_t>(std::size(kFirstTemplates) + 1);
    const AssetLoader::WhenDone count = [waiting, done](const Ptr<Asset>&) {
        if (--*waiting == 0) done();
    };
    const Ref<XResourceLoader> loader = XResourceLoader::GetInstance();
    loader->LoadAssetAsync(kFirstGraph, &TypeOf<TextAsset>(), count);
    for (const char* path : kFirstTemplates)
        loader->LoadAssetAsync(path, &TypeOf<ObjectTemplate>(), count);
}

const SceneCVO* FindScene(int sceneId) {
    return GetTable<SceneCTable>().getByID(sceneId);
}

void LogUnknownGroup(int sceneGroupId) {
    XLogger::LogError("找不到场景组：" + std::to_string(sceneGroupId));
}

// Gives an empty reference when no level of that name is there.
Ref<Scene> FindLevel(const std::string& name) {
    for (Scene* scene : Scene::All())
        if (scene->GetName() == name) return scene;
    return {};
}

}  // namespace

void WorldManager::InitManager() {
    // A second run would add the listeners below twice.
    if (std::exchange(m_Initialized, true)) return;
    PathFindingManager::GetInstance()->InitManager();
    for (const int notice : {XUIManager::WindowOpened, XUIManager::WindowClosed})
        XUIManager::Events().AddListener(notice, {this, &WorldManager::OnOpenCloseWindow});
    // There may be no window manager at this point; the pause then follows the two window events
    // alone.
    if (const Ref<XUIManager> windows = XUIManager::TryGetInstance())
        windows->RefreshCallbacks.Add({this, &WorldManager::PauseBehindFullScreen});
    GameInputManager::GetInstance();

    // Large ones, which the first blow or the first drop would otherwise wait for.
    GetTable<ItemCTable>().Init();
    GetTable<SkillMainShowCTable>().Init();
    GetTable<SkillAddShowCTable>().Init();
    GetTable<SkillIndicatorCTable>().Init();
}

void WorldManager::OnDestroyed() {
    // The network manager may be gone before this one.
    if (FacadeNet::GetManager()) FacadeNet::RemoveAllListener();
}

// ---- From scene to scene ----------------------------------------------------------------------------------

void WorldManager::EnterScene(int sceneGroupId) {
    const SceneCVO* row = GetDefaultSceneCVO(sceneGroupId);
    // An unknown group changes nothing: the present scene, the pending preload and the timer stay
    // as they are.
    if (!row) return LogUnknownGroup(sceneGroupId);
    m_SceneGroupId = sceneGroupId;
    // Being sent into a scene proves that the server has the player on this line, so the timer
    // that waits for such a word is no longer needed.
    OnHeardOfPlayer();
    m_GoingOn.Cancel();

    // The preload is emptied before it is used. If its level has not come yet, the usual way below
    // is taken, and the late callback of PreLoadFirstScene finds another group number and records
    // nothing.
    if (m_Preload.sceneGroupId != 0 && m_Preload.sceneGroupId == sceneGroupId) {
        const Preload preload = std::exchange(m_Preload, {});
        if (preload.level) return EnterPreloaded(preload);
        XLogger::LogError("Scene Preload UnCompplete: " + std::to_string(sceneGroupId));
    }
    // m_SceneId still names the scene being left. It is -1 when the server has not named one, and
    // that always means loading.
    if (!m_CurrentScene || IsNeedLoadScene(m_SceneId, row->Key)) return LoadScene(*row);

    const Ptr<NormalScene> scene = m_CurrentScene;
    scene->Leave();
    scene->Arrive();
}

void WorldManager::LoadScene(const SceneCVO& row) {
    m_Preload = {};  // its level goes with all others
    const Ptr<NormalScene> scene = BeginNewScene();
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Start_Load_Scene);
    // A listener of the event may have sent the player on or out; loading for the replaced scene
    // would then bring in a level that nobody waits for.
    if (scene == m_CurrentScene) scene->Load(row, m_OnLoadProgress, m_OnLoadFailed);
}

void WorldManager::EnterPreloaded(const Preload& preload) {
    const Ptr<NormalScene> scene = BeginNewScene();
    // The new level becomes active before the old one is unloaded. Both are the same when the
    // level already stood as the active one at the time of the preload, and then it must stay.
    Scene::SetActive(preload.level);
    if (preload.before && preload.before != preload.level) preload.before->Unload();
    scene->TakeLevel();
}

// Leaves no scene behind before it makes the next, so that two are never current at once. The
// caller has to bring the level: by Load or by TakeLevel.
Ptr<NormalScene> WorldManager::BeginNewScene() {
    EndScene();
    Entities().RemoveAllActor();  // those who have come since the last visit, by late words about it
    return m_CurrentScene = Make<NormalScene>();
}

void WorldManager::ChangeLine(int lineId) {
    NeedModule<BattleModule>().RequestCastSkill(GetTable<SceneBaseCTable>().getChangeSceneSkill(), {}, 0,
                                                lineId);
}

void WorldManager::OnScenePrepared(const api::scene::ScenePrepareResponse& response) {
    OnHeardOfPlayer();
    // A repeated word for a scene already entered, or one for a scene that is over, is dropped
    // here. It has still counted as news of the player just above.
    if (m_CurrentScene && (m_CurrentScene->IsEnterScene() || m_CurrentScene->IsOver())) return;
    MaxLineNum = int(response.max_line_number());
    m_SceneId = int(response.scene_static_id());
    const SceneCVO* row = FindScene(m_SceneId);
    // The id is already set by now, but without a row the scene is not entered, and IsInTouchFor
    // keeps dropping messages for it.
    if (!row) return;
    LineId = row->LineId;

    const Ref<PathFindingManager> paths = PathFindingManager::GetInstance();
    paths->SetMapFilter(response.flags());
    paths->InitAstarData(m_SceneId);

    const Ref<CameraManager> camera = CameraManager::GetInstance();
    const auto& range = row->SceneRange;
    // The row holds two corners, while Rect takes a corner and a size: 10, 20, 110, 220 becomes a
    // Rect at 10, 20 of 100 by 200. A list of any other length gives an empty Rect.
    camera->ChangeLimitRect(
        range.size() == 4 ? Rect{range[0], range[1], range[2] - range[0], range[3] - range[1]} : Rect{});
    if (response.has_currentpos() && !Entities().GetMaster())  // else it follows him already
        camera->LookAtNow(FromServer(response.currentpos()));

    // Entering comes after navigation and camera are set, since from then on the scene counts as
    // entered and messages may go out.
    if (const Ptr<NormalScene> scene = m_CurrentScene) scene->Enter(m_SceneId);
    if (const auto parts = TrellisHLODController::GetInstance()) parts->SetStart();
}

void WorldManager::LeaveCurrentScene() {
    EndScene();
    EndWhatBelongsToRole();
}

void WorldManager::EndScene() {
    // A listener of the leaving may have begun yet another one.
    while (const Ptr<NormalScene> scene = m_CurrentScene) {
        // The local pointer keeps the scene alive through both calls. The member is cleared only
        // if it still holds this scene; a newer one is left in place and ended by the next turn,
        // so the loop returns with no scene at all.
        scene->Leave();
        scene->Destroy();
        if (scene == m_CurrentScene) m_CurrentScene = nullptr;
    }
    m_SceneId = -1;  // also when a late word has set it after the last visit
}

void WorldManager::PreLoadFirstScene(int sceneGroupId, Callback<void()> done) {
    // An earlier preload is forgotten, though its callback still comes and calls its own done.
    m_Preload = {};
    const SceneCVO* row = GetDefaultSceneCVO(sceneGroupId);
    if (!row) LogUnknownGroup(sceneGroupId);
    // An unknown group still gets the first assets, so done is called and whoever waits for it is
    // not left hanging.
    if (!row || row->IsSplit) return LoadFirstAssets(done);  // parts are streamed only around a player

    // The active level is noted now, because the new one is loaded beside it and EnterPreloaded
    // has to know which one to unload.
    m_Preload = {.sceneGroupId = sceneGroupId, .level = {}, .before = Scene::GetActive()};
    // Levels are named by their number: a SceneSource of 12 is looked for as "12".
    const std::string level = std::to_string(row->SceneSource);
    const Callback<void()> loaded(this, [this, sceneGroupId, level, done] {
        // Another preload, or the entering of the scene, may have replaced the record meanwhile;
        // the level is noted only for the group that asked for it.
        if (m_Preload.sceneGroupId == sceneGroupId) m_Preload.level = FindLevel(level);
        LoadFirstAssets(done);
    });
    // A level that is there already is used as it is; loading it additively would bring in a
    // second copy.
    if (FindLevel(level)) return loaded();
    ResFacade::LoadSceneAsync(level, {}, loaded, SceneMode::Additive);
}

// ---- In touch with the server -----------------------------------------------------------------------------

bool WorldManager::IsOnSameLine() const {
    return m_LineNumber == FacadeNet::GetManager()->GetLineNumber();
}

void WorldManager::OnHeardOfPlayer() {
    m_LineNumber = FacadeNet::GetManager()->GetLineNumber();
}

void WorldManager::OnRoleLoggedIn() {
    // The server has already spoken of the player on this line, so there is nothing to wait for.
    if (IsOnSameLine()) return;
    // The line is remembered with the call: if it has changed by the time the call comes, that
    // login is out of date and nothing is done.
    const auto goOn = [this, line = FacadeNet::GetManager()->GetLineNumber()] {
        if (line == FacadeNet::GetManager()->GetLineNumber()) GoOn();
    };
    m_GoingOn.Cancel();
    m_GoingOn = CallLater(kSendsOnWithin, {this, goOn});
}

void WorldManager::GoOn() {
    // Silence for the whole wait is taken to mean that the server goes on with the player where he
    // was. This has to come first, as TellArrival sends only when the line numbers agree.
    OnHeardOfPlayer();
    // The old line may have taken the arrival along, or the answer to it.
    if (m_CurrentScene && m_CurrentScene->IsStanding()) TellArrival();
}

void WorldManager::TellArrival() const {
    if (IsOnSameLine()) FacadeNet::SendMsg(api::client::CLIENT_ENTER_SCENE);
}

bool WorldManager::IsInTouchFor(int messageId) {
    // Without a current scene the line alone decides; with one, the server must have prepared it
    // as well.
    if (IsOnSameLine() && (!m_CurrentScene || m_CurrentScene->IsEnterScene())) return true;
    const int line = FacadeNet::GetManager()->GetLineNumber();
    if (std::exchange(m_MutedLine, line) != line)
        Log::Line(
            Format("The server has the player in no scene yet: {0} and what follows is dropped", messageId));
    return false;
}

void WorldManager::Send(int messageId, const google::protobuf::Message& message) {
    if (IsInTouchFor(messageId)) FacadeNet::SendMsg(messageId, message);
}

// ---- Questions --------------------------------------------------------------------------------------------

const SceneCVO* WorldManager::GetDefaultSceneCVO(int sceneGroupId) const {
    // The first row listed for the group stands for it; a group without rows gives null, which
    // callers must test.
    const auto lines = GetTable<SceneCTable>().getListByIndex(sceneGroupId);
    return lines.size() > 0 ? lines[0] : nullptr;
}

bool WorldManager::IsInTypeScene(WorldSceneType type) const {
    // A negative id means that no scene is known, so the table is not asked.
    const SceneCVO* row = m_SceneId < 0 ? nullptr : FindScene(m_SceneId);
    return row && row->SceneType == int(type);
}

bool WorldManager::IsInHomeScene() const {
    return m_SceneId >= 1 &&
           (IsInTypeScene(WorldSceneType::Home) || IsInTypeScene(WorldSceneType::HomeInner));
}

// Two rows that share a SceneSource, such as two lines of one map, need no loading. When either
// row is unknown the levels cannot be compared, and loading is the answer.
bool WorldManager::IsNeedLoadScene(int oldSceneId, int newSceneId) const {
    if (oldSceneId < 0) return true;
    const SceneCVO* from = FindScene(oldSceneId);
    const SceneCVO* to = FindScene(newSceneId);
    return !from || !to || from->SceneSource != to->SceneSource;
}

Vector2 WorldManager::GetCurrentSceneNavSize() const {
    return PathFindingManager::GetInstance()->GetNavGraphSize();
}

Vector2 WorldManager::GetCurrentSceneNavBoundsMin() const {
    return PathFindingManager::GetInstance()->GetNavGraphBoundsMin();
}

// ---- The picture ------------------------------------------------------------------------------------------

void WorldManager::OnOpenCloseWindow(const Value&) {
    if (!XUIManager::takeShot) PauseBehindFullScreen();  // a window's background still needs the world
}

void WorldManager::PauseBehindFullScreen() {
    // The state is set afresh from the windows each time, so the same call both pauses and
    // resumes.
    CameraManager::GetInstance()->SetRenderPaused(XUIManager::IsFullScreen());
}

int WorldManager::GetFps() const {
    return SystemUtil::GetFps();
}

void WorldManager::SetFps(int fps) {
    SystemUtil::SetFps(fps);
}

// Runs without end from the first frame and writes the rate about once a second. The wait can
// overshoot, so frames are divided by the time that really passed: 61 frames in 1.02 seconds give
// 59.8, stored as 60. Unscaled time keeps a slowed or halted game clock from distorting the
// result.
Routine WorldManager::MeasureFrameRate() {
    for (;;) {
        const double began = Clock::UnscaledTime();
        const std::int64_t firstFrame = Clock::FrameNumber();
        co_await Wait::RealSeconds(1);
        // Guards the division against a clock that has not moved.
        if (const double seconds = Clock::UnscaledTime() - began; seconds > 0)
            SetFps(int(std::nearbyint(double(Clock::FrameNumber() - firstFrame) / seconds)));
    }
}

HALCYON_DESCRIBE(WorldManager) {
    using Self = WorldManager;
    DescribeSingleton(type)
        .Method("InitManager", &Self::InitManager)
        .Method("ChangeLine", &WorldManager::ChangeLine)
        .Method("EnterScene", &Self::EnterScene)
        .Method("OnScenePrepared", &Self::OnScenePrepared)
        .Method("LeaveCurrentScene", &Self::LeaveCurrentScene)
        .Method("PreLoadFirstScene", &Self::PreLoadFirstScene, Value())
        .Method("SetLoadProgressCallback", &Self::SetLoadProgressCallback)
        .Method("SetLoadFailedCallback", &Self::SetLoadFailedCallback)
        .Method("GetCurrentScene", &Self::GetCurrentScene)
        .Method("GetSceneId", &Self::GetSceneId)
        .Method("GetSceneGroupId", &Self::GetSceneGroupId)
        .Method("GetDefaultSceneCVO", &Self::GetDefaultSceneCVO)
        .Method("IsInTypeScene", &Self::IsInTypeScene)
        .Method("IsInHomeScene", &Self::IsInHomeScene)
        .Method("IsInInstanceScene", &Self::IsInInstanceScene)
        .Method("IsInTeamInstanceScene", &Self::IsInTeamInstanceScene)
        .Method("IsNeedLoadScene", &Self::IsNeedLoadScene)
        .Method("GetCurrentSceneNavSize", &Self::GetCurrentSceneNavSize)
        .Method("GetCurrentSceneNavBoundsMin", &Self::GetCurrentSceneNavBoundsMin)
        .Property("LineId", &Self::LineId)
        .Property("MaxLineNum", &Self::MaxLineNum)
        .Property("IsCapturePetState", &Self::IsCapturePetState)
        .Property("Fps", &Self::GetFps, &Self::SetFps);
}

}  // namespace halcyon
