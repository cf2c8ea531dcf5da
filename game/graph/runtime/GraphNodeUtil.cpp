/*
 * Follows the stored edges from port to target and has the runtime's factory create a node for
 * each target. OutPorts give a chain that plays in order; SubOutPorts give branches, each built
 * from its first node and the chain behind it. The runtime must have its graph set before a chain
 * or branch is built.
 */
#include "game/graph/runtime/GraphNodeUtil.h"

#include <unordered_set>

#include "engine/object/ClassBuilder.h"
#include "framework/modules/Need.h"
#include "game/graph/runtime/GraphNodeRuntime.h"

namespace halcyon {

namespace {

GraphNodeData& GraphOf(const GraphNodeRuntime& runtime) {
    return Need(runtime.GetGraphNodeData(), "the runtime's graph");
}

// One step along an edge: the port of that type, the edge that leaves it, then the node at the
// edge's end. Null at any of the three means there is no next node.
NodeVO* FindNext(const GraphNodeData& graph, NodeVO& from, PortType type) {
    const PortVO* port = GraphNodeUtil::getPortVO(from, type);
    const EdgeVO* edge = port ? graph.getEdgeFromNode(from.GetNodeGuid(), port->GetPortName()) : nullptr;
    return edge ? graph.getNodeByGuid(edge->ToNodeGuid) : nullptr;
}

Ptr<GraphNode> CreateBranch(GraphNodeRuntime& runtime, const Ptr<NodeVO>& head) {
    const Ptr<GraphNode> first = runtime.GetGraphNodeFactory()->CreateGraphNode(*head);
    const GraphNodeList chain = GraphNodeUtil::createSequeceConnectNodeList(runtime, *head);
    // A head with nothing behind it is returned bare. With A, B and C in a row, the chain is B and
    // C, and the sequence gets A, B, C.
    if (chain.empty()) return first;
    const auto sequence = Make<SequenceGraphNode>();
    sequence->Init(runtime, nullptr);
    sequence->AddChildNode(*first);
    sequence->AddChildNode(chain);
    return sequence;
}

}  // namespace

GraphNodeList GraphNodeUtil::createSequeceConnectNodeList(GraphNodeRuntime& runtime, NodeVO& from) {
    const Ptr<GraphNodeData> graph = &GraphOf(runtime);
    GraphNodeList chain;
    // The start counts as passed, so an edge back to it is found too: for A to B to A, the set
    // holds A and B when A turns up again. Without the set the loop would never end.
    std::unordered_set<const NodeVO*> passed{&from};
    for (Ptr<NodeVO> node = &from; (node = FindNext(*graph, *node, PortType::OutPort));) {
        if (!passed.insert(node.Get()).second)
            throw Error(node->GetLabel() + ": its \"OutPort\" leads in a circle");
        chain.push_back(runtime.GetGraphNodeFactory()->CreateGraphNode(*node));
    }
    return chain;
}

Ptr<GraphNode> GraphNodeUtil::createConnectNode(GraphNodeRuntime& runtime, NodeVO& from, PortType type) {
    NodeVO* next = FindNext(GraphOf(runtime), from, type);
    return next ? runtime.GetGraphNodeFactory()->CreateGraphNode(*next) : nullptr;
}

GraphNodeList GraphNodeUtil::createParallelConnectNodeList(GraphNodeRuntime& runtime, NodeVO& from) {
    const Ptr<GraphNodeData> graph = &GraphOf(runtime);
    GraphNodeList branches;
    // Each edge of each port makes a branch of its own, in the order of the ports and then of
    // their edges. An edge whose target is not in the graph is skipped.
    for (const Ptr<PortVO>& port : getPortVOList(from, PortType::SubOutPort))
        for (const Ptr<EdgeVO>& edge : graph->getEdgeListFromNode(from.GetNodeGuid(), port->GetPortName()))
            if (NodeVO* head = graph->getNodeByGuid(edge->ToNodeGuid))
                branches.push_back(CreateBranch(runtime, head));
    return branches;
}

PortVO* GraphNodeUtil::getPortVO(NodeVO& node, PortType type) {
    // Ports belong to properties, not to the node itself. This takes the first property that has a
    // port of the type, while getPortVOList gathers the ports of all of them.
    const NodePropertyVO* owner = node.getNodePropertyList().Find(
        [=](const NodePropertyVO& property) { return property.getPort(type); });
    return owner ? owner->getPort(type) : nullptr;
}

std::vector<Ptr<PortVO>> GraphNodeUtil::getPortVOList(NodeVO& node, PortType type) {
    std::vector<Ptr<PortVO>> ports;
    node.getNodePropertyList().ForEach([&](const NodePropertyVO& property) {
        property.portList.ForEach([&](PortVO& port) {
            if (port.getType() == type) ports.push_back(&port);
        });
    });
    return ports;
}

HALCYON_DESCRIBE(GraphNodeUtil) {
    type.Method("createSequeceConnectNodeList", &createSequeceConnectNodeList)
        .Method("createConnectNode", &createConnectNode)
        .Method("createParallelConnectNodeList", &createParallelConnectNodeList)
        .Method("getPortVO", &getPortVO)
        .Method("getPortVOList", &getPortVOList);
}

}  // namespace halcyon
