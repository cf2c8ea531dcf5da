// Whole frames of the real game with a crowd in the meadow. The client starts as it always does and signs in
// at a practice server; then the crowd's messages come as frames of that server. The recording device draws,
// or, "ThroughGl", the graphics library without triangles. A frame's time is the processor time of the
// main thread, so a busy machine counts little.
//
//     Time        the median of 1,000 frames; of those that enter, the slowest frame
//     slowest     in milliseconds
//     perEntity   microseconds of the median for each one of the crowd
//     allocations in a frame, outside protobuf's parsing; scriptBytes: what Lua asks for
//     draws       calls in a frame
//     newPages    of memory, for those that enter: on some virtual machines these are most of the time
#include <algorithm>
#include <cstring>
#include <ctime>
#include <dlfcn.h>
#include <execinfo.h>
#include <sys/resource.h>

#include "app/Client.h"
#include "app/bench/Crowd.h"
#include "app/bench/CrowdCheck.h"
#include "app/bench/OwnProcess.h"
#include "app/bench/UnpaintedDevice.h"
#include "engine/app/Application.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/Background.h"
#include "engine/core/bench/Allocations.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "lua/ScriptState.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "sample/server/PracticeServer.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

constexpr int kSettlingFrames = 120, kMeasuredFrames = 1000;

double ThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

long CountPageFaults() {
    rusage usage{};
    getrusage(RUSAGE_THREAD, &usage);
    return usage.ru_minflt;
}

bool IsParsing() {
    void* callers[64];
    return std::any_of(callers, callers + backtrace(callers, int(std::size(callers))), [](void* caller) {
        Dl_info found{};
        return dladdr(caller, &found) && found.dli_sname && std::strstr(found.dli_sname, "protobuf") &&
               (std::strstr(found.dli_sname, "Parse") || std::strstr(found.dli_sname, "MergeFromImpl"));
    });
}

/// The running game and the crowd that it is told of.
class Meadow {
public:
    Meadow(Vector2 middle, int heroesOfTen) : crowd(middle, heroesOfTen) {}

    std::unique_ptr<GpuDevice> MakeDevice(bool isGl) {
        if (isGl) {
            auto device = std::make_unique<UnpaintedDevice>();
            m_Gl = device.get();
            return device;
        }
        auto device = std::make_unique<RecordingDevice>();
        m_Recording = device.get();
        return device;
    }

    /// Answers the time of each, from the quickest to the slowest. `watch` hears of their allocations.
    std::vector<double> Play(int frames, void (*watch)() = nullptr) {
        std::vector<double> times;
        while (std::ssize(times) < frames) {
            const std::string messages = crowd.NextFrame();
            Forget();
            WaitForWorkers();  // these frames would outrun the loading
            const double scriptMemory = ScriptState::Current()->GetMemory(), start = ThreadMilliseconds();
            WatchAllocations(watch);
            if (!messages.empty()) FacadeNet::GetManager()->OnReceiveData(messages);
            FrameLoop::RunFrame(1.0 / Crowd::kFramesPerSecond, FrameRenderer::Current());
            WatchAllocations(nullptr);
            times.push_back(ThreadMilliseconds() - start);
            scriptBytes += std::max(ScriptState::Current()->GetMemory() - scriptMemory, 0.0) * 1024;
        }
        std::ranges::sort(times);
        return times;
    }
    /// Lets them in, and plays until their models have come, which is a few in each frame.
    void Settle(int count) {
        crowd.Enter(count);
        Play(kSettlingFrames + count / 8);
    }
    void Forget() {  ///< what was drawn
        if (m_Recording) m_Recording->Forget();
        if (m_Gl) m_Gl->drawCount = 0;
    }
    double CountDraws() const { return m_Gl ? m_Gl->drawCount : double(m_Recording->Draws().size()); }

    Crowd crowd;
    double scriptBytes = 0;  ///< so far

private:
    RecordingDevice* m_Recording = nullptr;  // one of the two
    UnpaintedDevice* m_Gl = nullptr;
};

struct Setting {
    Vector2 middle;
    int heroesOfTen = 1;
    bool isThroughGl = false;
};

/// Starts the game, and hands it over once the player stands in the meadow with the HUD open.
void InMeadow(const Setting& setting, const std::function<void(Meadow&)>& measure) {
    const TemporaryFolder data;
    practice::PracticeServer server;
    Json settings = Json::Parse(Files::Read(HALCYON_SOURCE "/sample/settings.json"));
    server.AddSettings(settings);
    const practice::PrivateFile settingsFile(settings.Write());

    Meadow meadow(setting.middle, setting.heroesOfTen);
    Client client({.data = data.path,
                   .settings = settingsFile.Path(),
                   .offscreen = true,
                   .script = HALCYON_SOURCE "/app/bench/enter.lua",
                   .strict = true},
                  [&] { return meadow.MakeDevice(setting.isThroughGl); });
    const int exitCode = client.Run([&] {
        if (!ScriptState::Current() || !XUIManager::IsWindowOpened("UI_Main")) return meadow.Forget();
        measure(meadow);
        Application::Quit(0);
    });
    if (exitCode != 0) throw Error("The player has not come into the meadow");
}

void Report(benchmark::State& state, double milliseconds) {
    for (auto _ : state)
        state.SetIterationTime(milliseconds / 1000);
}

void Standing(benchmark::State& state, int size, Sight sight, int heroesOfTen, bool isThroughGl) {
    constexpr float kNorthward[] = {0, 14, 100};  // by sight
    InMeadow({{0, kNorthward[int(sight)]}, heroesOfTen, isThroughGl}, [&](Meadow& meadow) {
        meadow.Settle(size);
        CheckCrowd(meadow.crowd, sight);

        const std::vector<double> times = meadow.Play(kMeasuredFrames);
        const double median = times[times.size() / 2];
        state.counters["slowest"] = times.back();
        if (size > 0) state.counters["perEntity"] = median * 1000 / size;
        state.counters["draws"] = meadow.CountDraws();

        static int allocations = 0;  // asking who allocates is slow, so these are frames of their own
        meadow.scriptBytes = 0;
        meadow.Play(kMeasuredFrames, [] { allocations += !IsParsing(); });
        state.counters["allocations"] = double(allocations) / kMeasuredFrames;
        state.counters["scriptBytes"] = meadow.scriptBytes / kMeasuredFrames;
        CheckCrowd(meadow.crowd, sight);
        Report(state, median);
    });
}

/// Nothing of theirs is in a pool yet.
void Entering(benchmark::State& state, int present, int newcomers) {
    InMeadow({}, [&](Meadow& meadow) {
        meadow.Settle(present);
        meadow.crowd.Enter(newcomers);
        const long faults = CountPageFaults();
        const std::vector<double> times = meadow.Play(2 * Crowd::kFramesPerSecond);
        state.counters["newPages"] = double(CountPageFaults() - faults);
        CheckCrowd(meadow.crowd, Sight::OnScreen);
        Report(state, times.back());
    });
}

template <class... Arguments>
void Add(const std::string& name, void (*measure)(benchmark::State&, Arguments...), Arguments... arguments) {
    RegisterInOwnProcess("Crowd" + name, [=](benchmark::State& state) { measure(state, arguments...); });
}

[[maybe_unused]] const bool kIsRegistered = [] {
    for (const int size : {0, 100, 1000, 5000})
        Add("Of" + std::to_string(size), &Standing, size, Sight::OnScreen, 1, false);
    Add("Of1000Heroes", &Standing, 1000, Sight::OnScreen, 10, false);
    Add("Of1000ThroughGl", &Standing, 1000, Sight::OnScreen, 1, true);
    Add("Of1000HeroesThroughGl", &Standing, 1000, Sight::OnScreen, 10, true);
    Add("BesideScreen", &Standing, 1000, Sight::BesideScreen, 1, false);
    Add("OutOfView", &Standing, 1000, Sight::OutOfView, 1, false);
    Add("Enters200", &Entering, 0, 200);
    Add("Enters200To800", &Entering, 800, 200);
    return true;
}();

}  // namespace
}  // namespace halcyon
