/*
 * Measures what a frame costs when about 10000 particles are stepped and turned into quads,
 * without sending them to a graphics device.
 */
#include "engine/core/bench/Measure.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/World.h"

namespace halcyon {

static void ParticlesSteppedAndMeshed10000(benchmark::State& state) {
    const Ref<ParticleSystem> system = SceneObject::New("Particles")->AddComponent<ParticleSystem>();
    system->rate = 10000;
    system->mostParticles = 12000;
    system->acceleration = {0, -1};
    DrawList list;
    const auto frame = [&] {
        system->Simulate(1.0f / 60);
        list.Clear();
        list.AddViewer(Frustum::Of(Matrix4::Orthographic(-9, 9, -9, 9, -9, 9)), 1);
        static_cast<DrawSource&>(*system).Draw(list);
    };
    // Two seconds of warm-up outlast the life of one second, so births and deaths balance near
    // 10000 before measuring begins.
    for (int i = 0; i < 120; ++i)
        frame();
    Measure(state, frame);
    // Four vertices make one particle's quad.
    state.counters["particles"] = double(list.Items().at(0).vertices.size() / 4);
    World::Clear();
}
BENCHMARK(ParticlesSteppedAndMeshed10000);

}  // namespace halcyon
