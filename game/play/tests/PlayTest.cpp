#include "game/play/tests/PlayTest.h"

#include "assets/facade/EngineResource.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/tests/OpenTables.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Json.h"
#include "engine/navigation/Navigator.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "framework/constants/VersionConfig.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/pool/PoolManager.h"
#include "framework/time/TickUtil.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/world/SceneModule.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "game/stage/settings/SettingModule.h"
#include "host/LuaScriptManager.h"
#include "online/FacadeNet.h"

namespace halcyon::test {
namespace {

std::string ReadSource(const std::string& path) {
    return Files::Read(HALCYON_SOURCE "/" + path);
}

/// The sample's table, and behind it the rows of rows/NAME.tsv. Tables last for the whole run.
template <class Table>
void LoadWithTestRows(const std::string& name) {
    const OpenTables files(name, ReadSource("sample/content/Config/" + name + ".tsv") +
                                     ReadSource("game/play/tests/rows/" + name + ".tsv"));
    GetTable<Table>().loadAll();
}

void OpenContent() {
    Log::SetShown(LogKind::Line, false);
    LoadWithTestRows<SkillElementCTable>("skillElement");
    LoadWithTestRows<SkillElementLvCTable>("skillElementLv");

    static const TemporaryFolder data;
    Folders folders = Folders::Get();
    folders.persistentData = data.path;
    folders.streamingAssets = HALCYON_BUILD "/content";
    Folders::Set(folders);
    VersionConfig::Load(HALCYON_BUILD "/settings.json");
    Assets::OpenBuiltIn(HALCYON_BUILD "/halcyon.builtin");
    EngineResource::SetInstance(Make<CustomEngineResource>());
}

ScriptState& Scripts() {
    return LuaScriptManager::GetInstance()->GetMainState();
}

void SetGround(std::string_view graphs) {
    PathFindingManager::GetInstance()->GetNavigator()->SetMap(NavMap(PackJson(Json::Parse(graphs))));
}

void MakeGameCamera() {
    const Ref<SceneObject> main = SceneObject::New("Main"), camera = SceneObject::New("UniqueCamera");
    main->SurviveSceneLoads();
    camera->GetTransform()->SetParent(main->GetTransform());
    camera->AddComponent<Camera>()->SetOrthographic(true);
}

std::vector<Ref<Object>> g_Watched;
std::vector<std::pair<int, GlobalEventListener::Listener>> g_Listeners;

void Watch(GameEntity& entity) {
    g_Watched.push_back(&entity);
    for (AbstractEntityComponent* component : entity.GetComponents())
        g_Watched.push_back(component);
}

void Listen(int event, const GlobalEventListener::Listener& listener) {
    GlobalEventListener::AddListener(event, listener);
    g_Listeners.emplace_back(event, listener);
}

}  // namespace

void PlayTest::SetUpTestSuite() {
    [[maybe_unused]] static const bool isOpen = (OpenContent(), true);
}

void PlayTest::SetUp() {
    ScriptTest::SetUp();
    VersionManager::GetInstance()->InitAppBundleMap();
    XResourceLoader::ServeAll();
    FacadeNet::Init();
    MakeGameCamera();
    SetGround(R"([{"vertices": [[-99, -99], [99, -99], [99, 99], [-99, 99]], "nodes": [[0, 1, 2, 3]]}])");
    UseModule<EntityModule>("ActorModule");
    UseModule<SettingModule>("SettingModule");
    UseModule<SceneModule>("SceneModule");

    ScriptState& scripts = Scripts();
    scripts.SetGlobal("logged", FromValue<Callback<std::string()>>(m_State->GetGlobal("logged")));
    scripts.SetGlobal("runFrames", Callback<void(int, double)>(&Frames));
    scripts.SetGlobal("entities", &Entities());
    scripts.SetGlobal("ground", Callback(&SetGround));
    scripts.SetGlobal("listen", Callback(&Listen));
    scripts.SetGlobal("watch", Callback([](const Value& thing) {
                          if (auto* entity = thing.As<GameEntity>()) return Watch(*entity);
                          g_Watched.push_back(thing.ToObject());
                      }));
    Run(ReadSource("game/play/tests/Prelude.lua").c_str(), "Prelude");
}

void PlayTest::TearDown() {
    Entities().ForEach([](GameEntity* entity) { Watch(*entity); });
    for (const auto& [event, listener] : std::exchange(g_Listeners, {}))
        GlobalEventListener::RemoveListener(event, listener);
    Entities().RemoveAllActor();
    Frames(20, 0.2);                           // the last dying model has gone
    for (int round = 0; round < 3; ++round) {  // a script's handle may hold what holds the next one
        Scripts().CollectGarbage();
        Frames();
    }
    for (const Ref<Object>& thing : std::exchange(g_Watched, {}))
        if (thing) ADD_FAILURE() << "Still alive: " << thing.Get()->ToString();

    for (const std::string& name : m_Modules)
        ModuleManager::OfGame().RemoveModule(name);
    ScriptTest::TearDown();
}

void PlayTest::UseModule(const std::string& name, const Ptr<BaseModule>& module) {
    ModuleManager::OfGame().AddModule(name, module);
    m_Modules.push_back(name);
    module->Init();
}

void PlayTest::Frames(int count, double seconds) {
    for (int i = 0; i < count; ++i) {
        FrameLoop::RunFrame(seconds);
        PoolManager::Tick();
        TickUtil::Tick();
        Entities().Tick(float(seconds));
    }
}

void PlayTest::Run(const char* script, const char* name) {
    Scripts().Run(script, name);
}

std::string PlayTest::Logged() {
    return FromValue<Callback<std::string()>>(m_State->GetGlobal("logged"))();
}

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(ScriptTest);

TEST_P(PlayTest, Holds) {
    Run(GetParam().text, GetParam().name);
}

}  // namespace halcyon::test
