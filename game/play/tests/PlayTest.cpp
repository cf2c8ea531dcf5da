/*
 * Runs game play in a test without a window or a line, frame by frame, driven from C++ or from
 * Lua. The content is opened for each suite and the tables are loaded once; each test then gets a
 * camera, a hud, flat ground, the modules and the globals that its script calls. What a test
 * watches or listens to is collected in two lists that the helpers share. Teardown adds the
 * remaining entities to the first list, leaves the scene, runs frames and garbage collections so
 * that handles can let go, and reports whatever in the list still lives.
 */
#include "game/play/tests/PlayTest.h"

#include <thread>
#include <utility>

#include "api/client/client_message.pb.h"
#include "app/Main.h"
#include "app/ModuleFacade.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/tests/OpenTables.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/Background.h"
#include "engine/asset/Bundle.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/navigation/Navigator.h"
#include "engine/object/LiveObjects.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/RectTransform.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/time/TickUtil.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/presentation/headup/FloatingComponent.h"
#include "game/play/tests/SampleContent.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/Leaving.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/audio/SoundController.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "scripted/LuaScriptManager.h"
#include "scripted/XUIResourceImpl.h"
#include "ui/hud/UIRoot.h"

namespace halcyon::test {
namespace {

std::string ReadSource(const std::string& path) {
    return Files::Read(HALCYON_SOURCE "/" + path);
}

/// The sample's table, and behind it the rows of rows/NAME.tsv. Tables last for the whole run.
template <class Table>
void LoadWithTestRows(const std::string& name) {
    // The two files are joined as plain text, so the sample's file has to end with a line break,
    // or the first test row would run into its last row.
    const OpenTables files(name, ReadSource("sample/content/Config/" + name + ".tsv") +
                                     ReadSource("game/play/tests/rows/" + name + ".tsv"));
    GetTable<Table>().loadAll();
}

void LoadTables() {
    LoadWithTestRows<DeviceInteractCTable>("deviceInteract");
    LoadWithTestRows<DynamicObjectShowCTable>("dynamicObjectShow");
    LoadWithTestRows<SceneDynamicObjectCTable>("sceneDynamicObject");
    LoadWithTestRows<ItemCTable>("item");
    LoadWithTestRows<SceneCTable>("scene");
    LoadWithTestRows<SkillCTable>("skill");
    LoadWithTestRows<SkillLvCTable>("skillLv");
    LoadWithTestRows<SkillIndicatorCTable>("skillIndicator");
    LoadWithTestRows<SkillAddShowCTable>("skillAddShow");
    LoadWithTestRows<SkillMainShowCTable>("skillMainShow");
    LoadWithTestRows<FightObjectCTable>("fightObject");
    LoadWithTestRows<SkillElementCTable>("skillElement");
    LoadWithTestRows<SkillElementLvCTable>("skillElementLv");
    LoadWithTestRows<EarthCTable>("earth");
    LoadWithTestRows<BuildingCTable>("building");
    LoadWithTestRows<BuildingLevelCTable>("buildingLevel");
    LoadWithTestRows<BuildingVariantCTable>("buildingVariant");
}

void SetGround(std::string_view graphs) {
    PathFindingManager::GetInstance()->GetNavigator()->SetMap(NavMap(PackJson(Json::Parse(graphs))));
}

void MakeGameCamera() {
    const Ref<SceneObject> main = SceneObject::New("Main"), camera = SceneObject::New("UniqueCamera");
    main->SurviveSceneLoads();
    camera->GetTransform()->SetParent(main->GetTransform());
    camera->GetTransform()->SetRotation(Quaternion::Euler({90, 0, 0}));
    camera->AddComponent<Camera>()->SetOrthographic(true);
    camera->AddComponent<SoundController>();
}

std::vector<Ref<Transform>> FindShown(const std::string& name) {
    std::vector<Ref<Transform>> found;
    for (const Scene* scene : Scene::All())
        for (const Ref<SceneObject>& root : scene->GetRoots())
            root->GetTransform()->Walk([&](Transform& part) {
                // A part that is not active hides all that is below it, so nothing shown is missed
                // by not going down there. Names are matched by their beginning: "Fish" also finds
                // "FishTail".
                const bool isShown = part.Owner()->IsActiveInHierarchy();
                if (isShown && part.Owner()->GetName().starts_with(name)) found.push_back(&part);
                return isShown;
            });
    return found;
}

// The content, already in its wire form, is wrapped as the only message of a frame and handed to
// the network manager as bytes, so that the manager has to unpack it as it does with real traffic.
void Receive(int messageId, std::string content) {
    api::client::ClientOutboundMessages frame;
    api::client::ClientOutboundMessage& message = *frame.add_messages();
    message.set_message_id(api::client::MessageId(messageId));
    message.set_content(std::move(content));
    FacadeNet::GetManager()->OnReceiveData(Protocol::Write(frame));
}

/// "Hud", with the containers "Titles", "Names", "Bubbles", "Countdowns", "Effects" and "Path".
void MakeHud() {
    const Ref<UIRoot> hud = SceneObject::New("Hud")->AddComponent<UIRoot>();
    const auto container = [&](const char* name) {
        const Ref<Transform> node = SceneObject::New(name, TypeOf<RectTransform>())->GetTransform();
        node->SetParent(hud->GetTransform());
        return node;
    };
    hud->m_ActorTitleContainer = container("Titles");
    hud->m_TextContainer = container("Names");
    hud->m_BubbleContainer = container("Bubbles");
    hud->m_CapturePetContainer = container("Countdowns");
    hud->effectRoot = container("Effects");
    hud->m_PathContainer = container("Path");
    hud->GetObject()->SurviveSceneLoads();
}

// These handles do not keep their objects alive: one that tests false after the scene has been
// left stands for an object that is gone, which is what teardown checks.
std::vector<Ref<Object>> g_Watched;
std::vector<std::pair<int, GlobalEventListener::Listener>> g_Listeners;

// Takes the components that the entity has at this moment. One added later is caught by the second
// call in teardown, if the entity is still registered then.
void Watch(GameEntity& entity) {
    g_Watched.push_back(&entity);
    for (AbstractEntityComponent* component : entity.GetComponents())
        g_Watched.push_back(component);
}

void Listen(int event, const GlobalEventListener::Listener& listener) {
    GlobalEventListener::AddListener(event, listener);
    // Kept so that teardown can take it off again; otherwise a listener of one test could hear the
    // events of the next.
    g_Listeners.emplace_back(event, listener);
}

}  // namespace

void PlayTest::SetUpTestSuite() {
    Log::SetShown(LogKind::Line, false);
    // The initializer of a static runs once in the process, so a second suite skips the loading
    // while the lines around it run again.
    [[maybe_unused]] static const bool isLoaded = (LoadTables(), true);
    OpenSampleContent();
    XUIResource::SetInstance(Make<XUIResourceImpl>());
}

void PlayTest::TearDownTestSuite() {
    XUIResource::SetInstance(nullptr);
    VersionManager::DestroyInstance();
    while (!Bundle::AllOpen().empty())
        Bundle::AllOpen().back()->Unload(true);
    Bundle::SetKey({});
}

void PlayTest::SetUp() {
    Scene::ReplaceAllWith(Scene::Add("Empty"));  // the last test may have ended on a level
    ScriptTest::SetUp();
    VersionManager::GetInstance()->InitAppBundleMap();
    XResourceLoader::ServeAll();
    FacadeNet::Init();
    MakeGameCamera();
    MakeHud();
    // One walkable square of 198 by 198 around the origin, made of its four corners and a single
    // node that joins them.
    SetGround(R"([{"vertices": [[-99, -99], [99, -99], [99, 99], [-99, 99]], "nodes": [[0, 1, 2, 3]]}])");
    ModuleFacade::InitModule();

    ScriptState& scripts = Scripts();
    AddGlobals(scripts);
    // Scripts give the seconds first and C++ the count: runFrames(0.2, 5) becomes Frames(5, 0.2),
    // which is one second in five frames.
    scripts.SetGlobal("runFrames", Callback([](double seconds, int count) { Frames(count, seconds); }));
    scripts.SetGlobal("framesUntil", Callback(&FramesUntil));
    scripts.SetGlobal("entities", &Entities());
    scripts.SetGlobal("modules", &ModuleManager::OfGame());
    scripts.SetGlobal("findShown", Callback(&FindShown));
    scripts.SetGlobal("ground", Callback(&SetGround));
    scripts.SetGlobal("receiveBytes", Callback(&Receive));
    scripts.SetGlobal("countObjects", Callback(&CountLiveObjects));
    scripts.SetGlobal("listen", Callback(&Listen));
    scripts.SetGlobal("swipe", Callback([](float x, float y, bool isOverUi) {
                          Gesture swipe;
                          swipe.delta = {x, y};
                          swipe.isOverUi = isOverUi;
                          GameInputManager::GetInstance()->EventOnSwipe(swipe);
                      }));
    scripts.SetGlobal("watch", Callback([](const Value& thing) {
                          if (auto* entity = thing.As<GameEntity>()) return Watch(*entity);
                          g_Watched.push_back(thing.ToObject());
                      }));
    // Comes last, so that the script finds the modules and all the globals above.
    RunLuaFile(scripts, "game/play/tests/PlayTest.lua");
}

void PlayTest::TearDown() {
    // Has to come before the scene is left, while the entities are still registered and can be
    // listed.
    Entities().ForEach([](GameEntity* entity) { Watch(*entity); });
    // Removed before the scene is left, so that these listeners do not hear the events of leaving.
    // The exchange also empties the list for the next test.
    for (const auto& [event, listener] : std::exchange(g_Listeners, {}))
        GlobalEventListener::RemoveListener(event, listener);
    WorldManager::GetInstance()->LeaveCurrentScene();
    EndWhatBelongsToScene();                   // most tests have entered none
    Frames(20, 0.2);                           // the last dying model has gone
    for (int round = 0; round < 3; ++round) {  // a script's handle may hold what holds the next one
        Scripts().CollectGarbage();
        Frames();
    }
    // The modules are cleared only after this check, so an entity that a module still holds counts
    // as alive.
    for (const Ref<Object>& thing : std::exchange(g_Watched, {}))
        if (thing) ADD_FAILURE() << "Still alive: " << thing.Get()->ToString();

    ModuleManager::OfGame().Clear();
    ScriptTest::TearDown();
}

void PlayTest::Frames(int count, double seconds) {
    for (int i = 0; i < count; ++i) {
        WaitForWorkers();  // a load takes as many frames on a busy machine as on an idle one
        // The order matters: the engine's frame, then the game's ticks, and only then the floating
        // parts, so that they are placed by what the ticks have moved.
        FrameLoop::RunFrame(seconds);
        Main::Tick();
        FloatingComponent::PlaceAll();
    }
}

void PlayTest::FramesUntil(const Callback<bool()>& isDone) {
    constexpr double kPatience = 60;
    // The condition is asked before each frame, so none runs if it holds from the start. Patience
    // is measured in real time, since workers do not go by the 0.02 seconds of a frame, and the
    // pause leaves them some of the processor.
    for (const Stopwatch waited; !isDone(); Frames()) {
        if (waited.Seconds() > kPatience) throw Error("Waited in vain");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

void PlayTest::Run(const char* script, const char* name) {
    Scripts().Run(script, name);
}

ScriptState& PlayTest::Scripts() {
    return LuaScriptManager::GetInstance()->GetMainState();
}

HALCYON_LUA_FIXTURE(PlayTest);

}  // namespace halcyon::test
