/*
 * Measures three costs of the graph runtime: an idle tick of the facade, a tick with 64 branches
 * hung on one parallel node, and loading a long chain. Add builds the graphs; since it numbers
 * nodes in the order of adding, callers can name the node to hang from by a plain number. Setup
 * stays outside the measured call.
 */
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/core/bench/Measure.h"
#include "game/graph/runtime/GraphFacade.h"
#include "game/graph/runtime/GraphNodeRuntime.h"
#include "game/play/bench/Registry.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/MoveComponent.h"

namespace halcyon {

namespace {

using Settings = std::initializer_list<std::pair<const char*, std::string>>;

/// Hangs a new node on that port of the node `after`.
void Add(GraphNodeData& graph, const char* kind, int after = 0, const char* port = "Out",
         Settings settings = {}) {
    // Ids run from 1 without gaps as long as nodes come only through here. The first node's edge
    // leaves id 0, which no node has.
    const auto node = Make<NodeVO>(kind, graph.getNodeCount() + 1);
    const auto flow = Make<NodePropertyVO>();
    flow->portList.Add(Make<PortVO>(PortType::OutPort, "Out"));
    flow->portList.Add(Make<PortVO>(PortType::SubOutPort, "Branch"));
    node->getNodePropertyList().Add(flow);
    for (const auto& [key, value] : settings)
        node->getNodePropertyList().Add(Make<NodePropertyVO>(key, value));
    graph.addNode(*node);
    const auto edge = Make<EdgeVO>();
    edge->FromNodeGuid = after;
    edge->FromPortName = port;
    edge->ToNodeGuid = node->GetNodeGuid();
    graph.addEdge(*edge);
}

void GraphTickIdle(benchmark::State& state) {
    Measure(state, &GraphFacade::Tick);
}
BENCHMARK(GraphTickIdle);

void GraphTick64BranchesOf8Gliding(benchmark::State& state) {
    const Registry registry;
    const auto graph = Make<GraphNodeData>();
    Add(*graph, "EntryNode");
    Add(*graph, "ParallelGraphNode", 1);
    for (EntityId id = 2; id < 10; ++id) {
        const auto glider = MakeEntity<GameEntity>(id);
        glider->Get<MoveComponent>()->InitMoveData({}, {0, 0, 1}, 1);
        Entities().AddEntity(*glider);
        Add(*graph, "Glide", 2, "Branch",
            {{"entityId", Text::From(id)}, {"position", "50,0,0"}, {"speed", "1e-9"}, {"isBlink", "False"}});
    }
    // With the 8 gliders, nodes 3 to 10, these make 64 branches on node 2, as nodes 11 to 66.
    for (int i = 0; i < 56; ++i)
        Add(*graph, "ActionNode", 2, "Branch");

    const auto runtime = Make<GraphNodeRuntime>();
    runtime->GetGraphNodeFactory()->Regist("Glide", Type::Find("ChangePositionNode"));
    runtime->loadgraph(*graph);
    runtime->playGraph({});
    Clock::Advance(0.02);
    Measure(state, [&] { runtime->Tick(); });
}
BENCHMARK(GraphTick64BranchesOf8Gliding);

void GraphBuild500Nodes(benchmark::State& state) {
    const auto graph = Make<GraphNodeData>();
    Add(*graph, "EntryNode");
    // Node last + 1 hangs on node last, so 500 action nodes follow the entry in one chain, up to
    // id 501.
    for (int last = 1; last <= 500; ++last)
        Add(*graph, "ActionNode", last, "Out", {{"delayTime", "0.5"}});
    const auto runtime = Make<GraphNodeRuntime>();
    Measure(state, [&] { runtime->loadgraph(*graph); });
}
BENCHMARK(GraphBuild500Nodes);

}  // namespace

}  // namespace halcyon
