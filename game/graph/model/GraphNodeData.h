#pragma once

#include <string>
#include <vector>

#include "engine/asset/DataAsset.h"
#include "game/graph/model/NodeVO.h"

namespace halcyon {

class EdgeVO final : public Counted {
    HALCYON_CLASS(EdgeVO, Counted)
public:
    bool Leaves(int node, const std::string& port) const {
        return FromNodeGuid == node && FromPortName == port;
    }
    bool Reaches(int node, const std::string& port) const { return ToNodeGuid == node && ToPortName == port; }
    std::string ToString() const override;

    int FromNodeGuid = 0, ToNodeGuid = 0;
    std::string FromPortName, ToPortName;
};

/// Nodes, and the edges between their ports. Every search answers the first in the stored order, or nothing.
class GraphNodeData final : public Counted {
    HALCYON_CLASS(GraphNodeData, Counted)
public:
    /// Normalisation, for tools: brings the nodes in line with the definitions of the family, gives ids to
    /// those without, and drops edges that lead nowhere.
    void InitData();
    void sortInvalidEdge();

    int getNodeCount() const { return int(m_NodeList.size()); }
    int getEdgeCount() const { return int(m_EdgeList.size()); }
    NodeVO* getNodeAt(int index) const;  ///< outside the list: an Error
    EdgeVO* getEdgeAt(int index) const;
    NodeVO* getNodeByGuid(int id) const;
    NodeVO* FindNodeOfKind(std::string_view kind) const;
    int getMaxNodeId() const;  ///< at least 1
    EdgeVO* getEdgeFromNode(int id, const std::string& port) const;
    std::vector<Ptr<EdgeVO>> getEdgeListFromNode(int id, const std::string& port) const;
    std::vector<Ptr<EdgeVO>> getEdgeListToNode(int id, const std::string& port) const;  ///< one at most

    void addNode(NodeVO& node) { m_NodeList.emplace_back(&node); }
    void addEdge(EdgeVO& edge);           ///< one that is there already is logged
    void removeNode(const NodeVO* node);  ///< its edges stay
    void removeEdge(const EdgeVO* edge);
    void removeNodeAt(int index);
    void removeEdgeAt(int index);

    std::string graphExtention;  ///< its family

private:
    std::vector<Inline<NodeVO>> m_NodeList;
    std::vector<Inline<EdgeVO>> m_EdgeList;
};

/// A graph as an asset. Those of stories are "DataAsset/tlgraph/ID.tlgraph".
class GraphNodeObject final : public DataAsset {
    HALCYON_CLASS(GraphNodeObject, DataAsset)
public:
    GraphNodeObject() = default;
    explicit GraphNodeObject(GraphNodeData& graph) : _logicGraphData(&graph) {}  ///< as it is

    GraphNodeData* getGraphData() const { return _logicGraphData.Get(); }
    void InitData(GraphNodeData& graph);  ///< and normalises it

private:
    Inline<GraphNodeData> _logicGraphData;
};

}  // namespace halcyon
