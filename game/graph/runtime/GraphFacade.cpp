/*
 * Holds the one graph runtime that timelines are played on, and drives it with `Tick`. Starting or
 * stopping a timeline first ends any plot, and only then touches the runtime. Node kinds are
 * registered with the factory of this same runtime.
 */
#include "game/graph/runtime/GraphFacade.h"

#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/modules/Need.h"
#include "game/graph/runtime/GraphNodeRuntime.h"
#include "game/play/world/IPlotPlayer.h"

namespace halcyon {

/// One that has lost the runtime would never end, nor give the world back.
static void EndPlot() {
    if (IPlotPlayer* plots = IPlotPlayer::Find()) plots->StopPlot(false);
}

GraphNodeRuntime* GraphFacade::GetTimelineGraph() {
    // Made on the first call, whichever method that comes from, and never deleted, so no
    // destructor runs for it at exit.
    static const auto& timelineGraph = *new Ptr(Make<GraphNodeRuntime>());
    return timelineGraph.Get();
}

void GraphFacade::Tick() {
    XLogger::Guard([] { GetTimelineGraph()->Tick(); });
}

void GraphFacade::playTimeline(const std::string& path, Callback<void()> onComplete) {
    // If the path yields no graph, nothing happens: a running plot goes on and `onComplete` is not
    // called.
    if (const auto graph = ResFacade::LoadDataAssetByPath(path).As<GraphNodeObject>())
        playTimeline(*graph, std::move(onComplete));
}

void GraphFacade::playTimeline(GraphNodeObject& graph, Callback<void()> onComplete) {
    // Must come before the load, while the runtime still holds the plot's graph.
    EndPlot();
    GraphNodeRuntime& runtime = *GetTimelineGraph();
    runtime.loadgraph(Need(graph.getGraphData(), "the asset's graph"));
    runtime.playGraph(std::move(onComplete));
}

void GraphFacade::stopTimeline() {
    EndPlot();
    GetTimelineGraph()->Stop();
}

void GraphFacade::RegistTimelineNode(const std::string& kind, const Type* nodeClass) {
    GetTimelineGraph()->GetGraphNodeFactory()->Regist(kind, nodeClass);
}

HALCYON_DESCRIBE(GraphFacade) {
    type.Property("timelineGraph", &GetTimelineGraph)
        .Method("Init", &Init)
        .Method("Tick", &Tick)
        .Method("playTimeline", Overload<const std::string&, Callback<void()>>(&playTimeline), nullptr)
        .Method("playTimeline", Overload<GraphNodeObject&, Callback<void()>>(&playTimeline), nullptr)
        .Method("stopTimeline", &stopTimeline)
        .Method("RegistTimelineNode", &RegistTimelineNode);
}

}  // namespace halcyon
