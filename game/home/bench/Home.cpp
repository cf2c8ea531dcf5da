/*
 * Measures loading, updating and drawing a large home. LargeHome builds the whole setting once per
 * benchmark: sample content, camera, navigation, modules, land and 128 buildings, and it waits
 * until the visible models are loaded. The benchmarks then time single calls on it, and some of
 * them report counters or an error if the scene is not what they meant to measure.
 */
#include "assets/facade/ResFacade.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/bench/Measure.h"
#include "engine/navigation/Navigator.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "framework/constants/GameConsts.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/time/TimeFacade.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/yard/YardModule.h"
#include "game/play/bench/Registry.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/tests/SampleContent.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "online/FacadeNet.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {
namespace {

constexpr int kWidth = 156, kHeight = 72, kBuildings = 128, kPerRow = 16;
// Seconds of real time that WaitForModels allows.
constexpr double kPatience = 30;
constexpr int kField = 101, kWorkshop = 601;
constexpr Vector3 kMiddle{kWidth * HomeCells::CellSize / 2, 0, kHeight* HomeCells::CellSize / 2};

// One graph of 72 equal rows with 156 dots each, so the navigation grid has as many cells as the
// home.
std::string WriteGraph() {
    const std::string row = '"' + std::string(kWidth, '.') + '"';
    std::string rows = row;
    for (int y = 1; y < kHeight; ++y)
        rows += "," + row;
    return R"([{"origin": [0, 0], "cellSize": 0.5, "rows": [)" + rows + "]}]";
}

/// A large home of the sample's buildings, on patches of all three grounds. Its owner stands in the middle.
class LargeHome {
public:
    LargeHome() {
        // The order matters: content and loaders come before the parts that load from them, the
        // land before the buildings that stand on it, and both before LoadHome.
        test::OpenSampleContent();
        VersionManager::GetInstance()->InitAppBundleMap();
        XResourceLoader::ServeAll();
        XFacade::Init();
        PoolManager::Init();
        FacadeNet::Init();
        const Ref<SceneObject> eye = SceneObject::New("UniqueCamera");
        eye->GetTransform()->SetParent(SceneObject::New("Main")->GetTransform());
        camera = eye->AddComponent<Camera>();
        camera->SetOrthographic(true);
        const Ref<UIRoot> hud = SceneObject::New("Hud", TypeOf<RectTransform>())->AddComponent<UIRoot>();
        hud->m_BubbleContainer = hud->GetTransform();
        PathFindingManager::GetInstance()->GetNavigator()->SetMap(
            NavMap(PackJson(Json::Parse(WriteGraph()))));
        ModuleManager::OfGame().Add<YardModule>();

        CameraManager::GetInstance()->LookAtNow(kMiddle);  // whose surroundings are in view
        const Ptr<PlayerRoleEntity> owner = MakeEntity<PlayerRoleEntity>(Entities().GetMasterId());
        Entities().AddEntity(*owner);
        owner->Get<MoveComponent>()->TransferToPosition(kMiddle);
        owner->Tick(0.02f);
        // Patches of 10 by 6 cells with grounds 1 to 3. Column 25 of row 13 gives 25 / 10 + 13 / 6
        // = 4, and 1 + 4 % 3 = 2. DescribeLand passes this list on, so it must be full by then.
        for (int i = 0; i < kWidth * kHeight; ++i)
            grounds.push_back(1 + (i % kWidth / 10 + i / kWidth / 6) % 3);
        DescribeLand();
        DescribeBuildings();
        home->LoadHome();
        WaitForModels();
    }
    ~LargeHome() {
        // The home is cleared while the registry still exists; the registry goes next, and the
        // modules and the scene follow.
        home->Clear();
        m_Registry.reset();
        ModuleManager::OfGame().Remove<HomeBuildModule>();
        ModuleManager::OfGame().Remove<YardModule>();
        World::Clear();
    }

    // What the scripts do before LoadHome
    void DescribeLand() const {
        home->InitHome(Entities().GetMasterId(), 1, kWidth, kHeight);
        home->SetTerrain(grounds);
        home->GetPart<HomeCells>().Unlock({0, 0, kWidth - 1, kHeight - 1});
    }
    // Sixteen buildings to a row, 7 cells apart, with rows 6 apart. Number 17 is a field with id
    // 117 at 29, 18; the last, 127, stands at 127, 54, still inside the 156 by 72 cells.
    void DescribeBuildings() const {
        for (int i = 0; i < kBuildings; ++i)
            home->GetPart<HomeBuildings>().AddBuildingInfo(EntityId(100 + i), i % 2 ? kField : kWorkshop,
                                                           22 + i % kPerRow * 7, 12 + i / kPerRow * 6, 0, 0,
                                                           0, 0, false, 0, 0);
    }
    // Runs frames by hand, since no main loop turns here. At least one frame passes before the
    // first count, and buildings that are not shown are not waited for.
    void WaitForModels() const {
        const Stopwatch waited;
        do {
            if (waited.Seconds() > kPatience) throw Error("The buildings' models do not come");
            FrameLoop::RunFrame(0.02);
            PoolManager::Tick();
            ResFacade::UpdateLoader();
        } while (Count([](const auto& display) { return display.IsShow() && !display.IsLoaded(); }) > 0);
    }
    // Fails the run unless all 128 buildings exist, since a home with fewer would give a time that
    // looks too good.
    void Report(benchmark::State& state) const {
        state.counters["inView"] = Count([](const auto& display) { return display.IsLoaded(); });
        if (Count([](const auto&) { return true; }) != kBuildings)
            state.SkipWithError("Buildings are missing");
    }

    const Ptr<HomeBuildModule> home = ModuleManager::OfGame().Add<HomeBuildModule>();
    std::vector<int> grounds;
    Ref<Camera> camera;

private:
    // Takes a plain function pointer, so the conditions passed in cannot capture anything.
    int Count(bool (*holds)(const BuildingDisplayComponent&)) const {
        int count = 0;
        for (const Ptr<HomeBuildingEntity>& building : home->GetPart<HomeBuildings>().GetAll())
            count += holds(*building->Get<BuildingDisplayComponent>());
        return count;
    }

    // Declared after the home module, so the module is added before the registry is made, and both
    // exist when the constructor's body runs.
    std::optional<Registry> m_Registry{std::in_place};
};

/// The buildings' models are in their pools. Those of the ground end with each visit.
void HomeLoad(benchmark::State& state, bool isNewVisit) {
    const LargeHome visit;
    for (auto _ : state) {
        // Clearing and describing happen off the clock, so that LoadHome alone is timed. A new
        // visit clears the land as well and describes it again before the buildings.
        state.PauseTiming();
        visit.home->GetPart<HomeBuildings>().Clear();
        if (isNewVisit) {
            visit.home->Clear();
            visit.DescribeLand();
        }
        visit.DescribeBuildings();
        // The frame's work after the clearing is kept out of the measured time too.
        FrameLoop::RunFrame(0.02);
        state.ResumeTiming();
        visit.home->LoadHome();
    }
    // The last load may still be fetching models, which would make the count in view too low.
    visit.WaitForModels();
    visit.Report(state);
}
BENCHMARK_CAPTURE(HomeLoad, WarmPools, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HomeLoad, NewVisit, true)->Unit(benchmark::kMillisecond);

/// What every update with painted ground costs beside its changes.
void HomeUpdateTerrainUnchanged(benchmark::State& state) {
    const LargeHome visit;
    // These are the same grounds that DescribeLand has set, so no cell differs.
    Measure(state, [&] { visit.home->UpdateTerrain(visit.grounds); });
}
BENCHMARK(HomeUpdateTerrainUnchanged)->Unit(benchmark::kMicrosecond);

void HomeTimerStep(benchmark::State& state) {
    const LargeHome visit;
    Measure(state, [&] { visit.home->OnTimerUpdate(0); });
    visit.Report(state);
}
BENCHMARK(HomeTimerStep)->Unit(benchmark::kMicrosecond);

/// All of it at once, which is more than a player ever sees.
void HomeDrawGround(benchmark::State& state) {
    const LargeHome visit;
    RecordingDevice device;
    FrameRenderer renderer(device);
    // Only the ground layer is drawn, from straight above the middle. The view's size is half the
    // home's width, the longer of its two sides.
    visit.camera->SetCullingMask(1 << GameConsts::GroundLayer);
    visit.camera->SetOrthographicSize(kMiddle.x);
    visit.camera->GetTransform()->SetPosition(kMiddle + Vector3(0, 10, 0));
    visit.camera->GetTransform()->SetRotation(Quaternion::Euler({90, 0, 0}));
    Measure(state, [&] {
        // Forgetting the earlier draws leaves those of a single frame for the counter below.
        device.Forget();
        renderer.DrawFrame();
    });
    state.counters["draws"] = double(device.Draws().size());
    if (device.Draws().empty()) state.SkipWithError("The ground does not show");
}
BENCHMARK(HomeDrawGround)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace halcyon
