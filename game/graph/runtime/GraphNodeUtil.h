#pragma once

#include "game/graph/runtime/FlowNodes.h"

namespace halcyon {

/// Builds the tree by the edges of the runtime's graph. A missing port, edge or target ends a chain quietly;
/// a circle is an Error. Branches may meet: each then gets nodes of its own.
class GraphNodeUtil {
    HALCYON_PLAIN(GraphNodeUtil)

    /// What follows `from` over OutPorts.
    static GraphNodeList createSequeceConnectNodeList(GraphNodeRuntime& runtime, NodeVO& from);
    static Ptr<GraphNode> createConnectNode(GraphNodeRuntime& runtime, NodeVO& from, PortType type);
    /// What hangs on its SubOutPorts: single nodes, and sequences.
    static GraphNodeList createParallelConnectNodeList(GraphNodeRuntime& runtime, NodeVO& from);

    static PortVO* getPortVO(NodeVO& node, PortType type);
    static std::vector<Ptr<PortVO>> getPortVOList(NodeVO& node, PortType type);
};

}  // namespace halcyon
