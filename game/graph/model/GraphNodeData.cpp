/*
 * Stores a graph as two flat lists, nodes and edges, which are tied together only by the ids and
 * port names that the edges carry. Lookups scan the lists from the front, so their cost grows with
 * the graph. InitData works in a fixed order: each node is initialised and, if need be, numbered,
 * and then the edges are checked against the final ids. Removing a node leaves its edges dangling
 * until sortInvalidEdge runs.
 */
#include "game/graph/model/GraphNodeData.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

namespace {

template <class T, class Condition>
T* First(const std::vector<Inline<T>>& list, const Condition& condition) {
    for (const Ptr<T>& item : list)
        if (condition(*item)) return item.Get();
    return nullptr;
}

// The check comes first because reading or erasing through an iterator outside the list is
// undefined.
template <class List>
auto At(const List& list, int index) {
    CheckIndex(index, int(list.size()));
    return list.begin() + index;
}

// Compares addresses, not contents, so an equal copy is not removed. An object that is not in the
// list changes nothing.
template <class T>
void Remove(std::vector<Inline<T>>& list, const T* object) {
    const auto found = std::ranges::find_if(list, [=](const Ptr<T>& item) { return item.Get() == object; });
    if (found != list.end()) list.erase(found);
}

}  // namespace

std::string EdgeVO::ToString() const {
    return "FromNodeGuid:" + Text::From(FromNodeGuid) + ",FromPortName:" + FromPortName +
           ",ToNodeGuid:" + Text::From(ToNodeGuid) + ",ToPortName:" + ToPortName;
}

void GraphNodeData::InitData() {
    for (int i = 0; i < getNodeCount(); ++i) {
        const Ptr<NodeVO> node = m_NodeList[i];
        node->init(*this);
        if (node->GetNodeGuid() != 0) continue;
        // Searched anew for each node, so that ids just given count too: stored ids 0, 5, 0 become
        // 6, 5, 7.
        const int largest = getMaxNodeId();
        // Adding 1 to the largest int would overflow, which is undefined for signed numbers.
        if (largest == std::numeric_limits<int>::max()) throw Error("The graph has no more ids to give");
        node->setNodeGuid(largest + 1);
    }
    // Must come after the numbering: while a node still has the id 0, an edge that names 0 would
    // count as valid.
    sortInvalidEdge();
}

void GraphNodeData::sortInvalidEdge() {
    // Backwards, so that a removal shifts only edges already checked.
    for (int i = getEdgeCount(); i-- > 0;) {
        const Ptr<EdgeVO> edge = getEdgeAt(i);
        for (const int id : {edge->FromNodeGuid, edge->ToNodeGuid}) {
            if (getNodeByGuid(id)) continue;
            removeEdgeAt(i);
            XLogger::LogError("Remove Invalid Edge: Cannot Find Node：" + Text::From(id));
            // One missing end is enough. Going on could remove a second edge at this index, the
            // one that moved up.
            break;
        }
    }
}

NodeVO* GraphNodeData::getNodeAt(int index) const {
    return At(m_NodeList, index)->Get();
}
EdgeVO* GraphNodeData::getEdgeAt(int index) const {
    return At(m_EdgeList, index)->Get();
}

NodeVO* GraphNodeData::getNodeByGuid(int id) const {
    return First(m_NodeList, [=](const NodeVO& node) { return node.GetNodeGuid() == id; });
}
NodeVO* GraphNodeData::FindNodeOfKind(std::string_view kind) const {
    return First(m_NodeList, [=](const NodeVO& node) { return node.GetNodeName() == kind; });
}

int GraphNodeData::getMaxNodeId() const {
    // Starting at 1 means that the first id given in a graph without ids is 2.
    int largest = 1;
    for (const Ptr<NodeVO>& node : m_NodeList)
        largest = std::max(largest, node->GetNodeGuid());
    return largest;
}

EdgeVO* GraphNodeData::getEdgeFromNode(int id, const std::string& port) const {
    return First(m_EdgeList, [&](const EdgeVO& edge) { return edge.Leaves(id, port); });
}

std::vector<Ptr<EdgeVO>> GraphNodeData::getEdgeListFromNode(int id, const std::string& port) const {
    std::vector<Ptr<EdgeVO>> edges;
    for (const Ptr<EdgeVO>& edge : m_EdgeList)
        if (edge->Leaves(id, port)) edges.push_back(edge);
    return edges;
}

std::vector<Ptr<EdgeVO>> GraphNodeData::getEdgeListToNode(int id, const std::string& port) const {
    const Ptr<EdgeVO> first = First(m_EdgeList, [&](const EdgeVO& edge) { return edge.Reaches(id, port); });
    // One copy of the hit or none, so a miss gives an empty list and not a null entry.
    return std::vector<Ptr<EdgeVO>>(first ? 1 : 0, first);
}

void GraphNodeData::addEdge(EdgeVO& edge) {
    // All four fields must match: edges from one port to two different nodes are both kept.
    const auto isSame = [&](const EdgeVO& other) {
        return other.Leaves(edge.FromNodeGuid, edge.FromPortName) &&
               other.Reaches(edge.ToNodeGuid, edge.ToPortName);
    };
    if (First(m_EdgeList, isSame)) return XLogger::LogError("error add same edge.");
    m_EdgeList.emplace_back(&edge);
}

void GraphNodeData::removeNode(const NodeVO* node) {
    Remove(m_NodeList, node);
}
void GraphNodeData::removeEdge(const EdgeVO* edge) {
    Remove(m_EdgeList, edge);
}
void GraphNodeData::removeNodeAt(int index) {
    m_NodeList.erase(At(m_NodeList, index));
}
void GraphNodeData::removeEdgeAt(int index) {
    m_EdgeList.erase(At(m_EdgeList, index));
}

void GraphNodeObject::InitData(GraphNodeData& graph) {
    // Attached before normalising, so the graph stays attached even if InitData throws.
    _logicGraphData = Ptr(&graph);
    graph.InitData();
}

HALCYON_DESCRIBE(EdgeVO) {
    type.Constructor<>()
        .Setting("FromNodeGuid", &EdgeVO::FromNodeGuid)
        .Setting("FromPortName", &EdgeVO::FromPortName)
        .Setting("ToNodeGuid", &EdgeVO::ToNodeGuid)
        .Setting("ToPortName", &EdgeVO::ToPortName);
}

HALCYON_DESCRIBE(GraphNodeData) {
    using Self = GraphNodeData;
    type.Stored("m_NodeList", &Self::m_NodeList)
        .Stored("m_EdgeList", &Self::m_EdgeList)
        .Setting("graphExtention", &Self::graphExtention)
        .Constructor<>()
        .Method("InitData", &Self::InitData)
        .Method("getNodeCount", &Self::getNodeCount)
        .Method("getEdgeCount", &Self::getEdgeCount)
        .Method("getNodeAt", &Self::getNodeAt)
        .Method("getEdgeAt", &Self::getEdgeAt)
        .Method("getNodeByGuid", &Self::getNodeByGuid)
        .Method("getMaxNodeId", &Self::getMaxNodeId)
        .Method("getEdgeFromNode", &Self::getEdgeFromNode)
        .Method("getEdgeListFromNode", &Self::getEdgeListFromNode)
        .Method("getEdgeListToNode", &Self::getEdgeListToNode)
        .Method("addNode", &Self::addNode)
        .Method("addEdge", &Self::addEdge)
        .Method("removeNode", &Self::removeNode)
        .Method("removeEdge", &Self::removeEdge)
        .Method("removeNodeAt", &Self::removeNodeAt)
        .Method("removeEdgeAt", &Self::removeEdgeAt)
        .Method("sortInvalidEdge", &Self::sortInvalidEdge);
}

HALCYON_DESCRIBE(GraphNodeObject) {
    using Self = GraphNodeObject;
    type.Stored("_logicGraphData", &Self::_logicGraphData)
        .Constructor<>()
        .Constructor<GraphNodeData&>()
        .Method("getGraphData", &Self::getGraphData)
        .Method("InitData", &Self::InitData);
}

}  // namespace halcyon
