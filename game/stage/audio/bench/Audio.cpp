#include "engine/core/bench/Measure.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "game/stage/audio/AudioModule.h"

namespace halcyon {
namespace {

/// The clock stands still, so the controllers wait for their clip for ever.
void AudioFrame50Waiting(benchmark::State& state) {
    const LogRecorder log;  // no bundle has the clip
    const auto module = Make<AudioModule>();
    for (int i = 0; i < 50; ++i) {
        const Ref<SoundController> controller = module->CreateSoundController();
        controller->PlaySound("Click", false);
        module->RestoreSoundController(controller);
        if (controller->IsAllComplete()) state.SkipWithError("a controller does not wait");
    }
    Measure(state, [&] { module->OnUpdate(); });
    World::Clear();
}
BENCHMARK(AudioFrame50Waiting);

}  // namespace
}  // namespace halcyon
