/*
 * Turns a stored graph into a tree of nodes and plays it. The factory picks a class for each
 * stored kind and lists what it creates; loadgraph puts the nodes that follow the entry under one
 * root sequence, playGraph starts that root, and Tick drives it until it is complete. A graph must
 * be loaded before it can play. Nodes and observers may load or stop graphs from within these
 * calls, so methods hold the root they began with and compare it with the current one before they
 * act on the result.
 */
#include "game/graph/runtime/GraphNodeRuntime.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "game/graph/runtime/GraphNodeUtil.h"

namespace halcyon {

void GraphNodeFactory::Regist(const std::string& kind, const Type* nodeClass) {
    // CreateGraphNode casts what the class creates to GraphNode without a test, and relies on this
    // one.
    if (!nodeClass || !nodeClass->IsA(TypeOf<GraphNode>()) || !nodeClass->CanCreate())
        throw Error("The class for \"" + kind + "\" is no graph node");
    if (!m_NodeTypeSet.emplace(kind, nodeClass).second)
        throw Error("The kind \"" + kind + "\" is registered already");
}

const Type* GraphNodeFactory::getNodeClass(const std::string& kind) const {
    const auto found = m_NodeTypeSet.find(kind);
    return found == m_NodeTypeSet.end() ? &TypeOf<ActionNode>() : found->second;
}

Ptr<GraphNode> GraphNodeFactory::CreateGraphNode(NodeVO& stored) {
    const Ptr<GraphNodeRuntime> runtime = m_Runtime.Get();
    if (!runtime) throw Error("The factory's runtime has gone");
    // A stored node that is still being built may not be asked for again. If a branch of A holds B
    // and a branch of B leads to A, the list is A, B when A comes up again, and that is an Error
    // instead of endless recursion. Two branches that meet in one node pass, since the first has
    // left the list by then.
    if (std::ranges::count(m_Building, Ptr(&stored)) > 0)
        throw Error(stored.GetLabel() + ": its \"SubOutPort\" leads in a circle");

    const Ptr<GraphNode> node = static_cast<GraphNode*>(getNodeClass(stored.GetNodeName())->Create());
    // Listed before Init, so that a node whose Init throws can still be discarded or stopped.
    m_Created.push_back(node.Get());
    m_Building.push_back(&stored);
    try {
        node->Init(*runtime, &stored);
    } catch (...) {
        // An entry left behind would make loadgraph refuse every later graph.
        m_Building.pop_back();
        throw;
    }
    m_Building.pop_back();
    return node;
}

GraphNodeRuntime::GraphNodeRuntime() {
    m_GraphNodeFactory->m_Runtime = this;
    m_GraphNodeFactory->Regist(Node_EntryNode, &TypeOf<EntryNode>());
    m_GraphNodeFactory->Regist(Node_ActionNode, &TypeOf<ActionNode>());
    m_GraphNodeFactory->Regist(Node_ParallelGraphNode, &TypeOf<ParallelGraphNode>());
}

void GraphNodeRuntime::DiscardNodes() {
    // The list is taken out first, so whatever OnDiscard sets off cannot change it during the
    // loop. Nodes that are gone already are passed over.
    for (const Ref<GraphNode>& created : std::exchange(m_GraphNodeFactory->m_Created, {}))
        if (const Ptr<GraphNode> node = created.Get()) node->OnDiscard();
}

void GraphNodeRuntime::loadgraph(GraphNodeData& graph) {
    if (!m_GraphNodeFactory->m_Building.empty()) throw Error("Another graph is still being built");
    m_CompleteCallback = nullptr;
    DiscardNodes();
    m_SequeceGraphNode = nullptr;
    // Set before the nodes are built, because GraphNodeUtil reads the edges from the runtime's
    // graph.
    m_GraphNodeData = &graph;
    const Ptr<NodeVO> entry = graph.FindNodeOfKind(Node_EntryNode);
    if (!entry) throw Error("The graph has no \"EntryNode\"");

    // The root becomes the runtime's own only when it is whole. If building throws, no root is
    // set, and playGraph reports that no graph is loaded. The entry marks the start and gets no
    // node itself.
    const auto root = Make<SequenceGraphNode>();
    root->Init(*this, nullptr);
    root->AddChildNode(GraphNodeUtil::createSequeceConnectNodeList(*this, *entry));
    m_SequeceGraphNode = root;
}

// Any node may reach a script that stops the runtime or loads another graph. The tree lasts as long as it is
// at work.

void GraphNodeRuntime::playGraph(Callback<void()> onComplete) {
    const Ptr<SequenceGraphNode> root = m_SequeceGraphNode;
    if (!root) throw Error("No graph is loaded");
    m_CompleteCallback = std::move(onComplete);
    try {
        root->startPlay();
    } catch (...) {
        // A script may have loaded another graph before the error came up; that one is left alone.
        if (root == m_SequeceGraphNode) Stop();
        throw;
    }
}

void GraphNodeRuntime::Stop() {
    // A stopped root counts as complete, so the next Tick would run the action if it were still
    // here.
    m_CompleteCallback = nullptr;
    const std::vector<Ref<GraphNode>> nodes = m_GraphNodeFactory->m_Created;  // a script may load others
    if (const Ptr<SequenceGraphNode> root = m_SequeceGraphNode) root->stop();
    // Where a node that is being stopped asks for this stop, the first one has not come to all of them yet.
    for (const Ref<GraphNode>& created : nodes)
        if (const Ptr<GraphNode> node = created.Get()) node->stop();
}

void GraphNodeRuntime::Tick() {
    const Ptr<SequenceGraphNode> root = m_SequeceGraphNode;
    if (!root) return;
    root->Tick();
    // The root is compared again because a node may have replaced the tree during its tick. The
    // member is emptied before the action runs, so the action runs once and may itself play a
    // graph with a new one.
    if (root == m_SequeceGraphNode && root->IsComplete()) std::exchange(m_CompleteCallback, nullptr)();
}

HALCYON_DESCRIBE(GraphNodeFactory) {
    using Self = GraphNodeFactory;
    type.Method("Regist", &Self::Regist)
        .Method("getNodeClass", &Self::getNodeClass)
        .Method("CreateGraphNode", &Self::CreateGraphNode);
}

HALCYON_DESCRIBE(GraphNodeRuntime) {
    using Self = GraphNodeRuntime;
    type.Constructor<>()
        .Constant("Node_EntryNode", Node_EntryNode)
        .Constant("Node_ActionNode", Node_ActionNode)
        .Constant("Node_ParallelGraphNode", Node_ParallelGraphNode)
        .Property("isPlaying", &Self::IsPlaying)
        .Property("graphNodeFactory", &Self::GetGraphNodeFactory)
        .Property("graphNodeData", &Self::GetGraphNodeData)
        .Method("loadgraph", &Self::loadgraph)
        .Method("playGraph", &Self::playGraph, nullptr)
        .Method("Stop", &Self::Stop)
        .Method("Tick", &Self::Tick)
        .Method("SetNodeStartCallback", &Self::SetNodeStartCallback)
        .Method("SetNodeCompleteCallback", &Self::SetNodeCompleteCallback)
        .Method("OnNodeStart", &Self::OnNodeStart)
        .Method("OnNodeComplete", &Self::OnNodeComplete);
}

}  // namespace halcyon
