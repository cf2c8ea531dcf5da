/*
 * Steps the shared avoidance by the frame's time, after copying the script-visible settings into
 * it, so that a changed setting counts from the next Tick.
 */
#include "game/play/world/XRVOSimulator.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XRVOSimulator::Tick() {
    // The rate is a divisor below, so it is kept at 1 or more; 30 gives steps of about 0.033
    // seconds.
    desiredSimulationFPS = std::max(desiredSimulationFPS, 1);
    simulator.stepSeconds = 1 / float(desiredSimulationFPS);
    simulator.symmetryBias = symmetryBreakingBias;
    simulator.Update(float(Clock::Step()));
}

HALCYON_DESCRIBE(XRVOSimulator) {
    DescribeSingleton(type)
        .Method("Tick", &XRVOSimulator::Tick)
        .Property("desiredSimulationFPS", &XRVOSimulator::desiredSimulationFPS)
        .Property("symmetryBreakingBias", &XRVOSimulator::symmetryBreakingBias)
        .Property("movementPlane", &XRVOSimulator::movementPlane)
        .Property("workerThreads", &XRVOSimulator::workerThreads)
        .Property("doubleBuffering", &XRVOSimulator::doubleBuffering);
}

}  // namespace halcyon
