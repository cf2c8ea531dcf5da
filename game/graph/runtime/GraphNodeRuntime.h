#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "game/graph/model/GraphNodeData.h"
#include "game/graph/runtime/FlowNodes.h"

namespace halcyon {

/// Which class plays which kind of stored node.
class GraphNodeFactory final : public Counted {
    HALCYON_CLASS(GraphNodeFactory, Counted)
public:
    void Regist(const std::string& kind, const Type* nodeClass);  ///< a name that is taken is an Error
    bool IsRegistered(const std::string& kind) const { return m_NodeTypeSet.contains(kind); }
    const Type* getNodeClass(const std::string& kind) const;  ///< ActionNode for an unknown one
    Ptr<GraphNode> CreateGraphNode(NodeVO& stored);           ///< with all of its branches

private:
    friend class GraphNodeRuntime;

    Ref<GraphNodeRuntime> m_Runtime;
    std::unordered_map<std::string, const Type*> m_NodeTypeSet;
    std::vector<Ref<GraphNode>> m_Created;  // for the graph that is loaded
    std::vector<Ptr<NodeVO>> m_Building;    // the node that is being built, and those whose branch it lies in
};

/// Plays one graph at a time.
class GraphNodeRuntime final : public Counted {
    HALCYON_CLASS(GraphNodeRuntime, Counted)
public:
    using Observer = Callback<void(GraphNode*)>;
    static constexpr const char *Node_EntryNode = "EntryNode", *Node_ActionNode = "ActionNode",
                                *Node_ParallelGraphNode = "ParallelGraphNode";

    GraphNodeRuntime();
    ~GraphNodeRuntime() override { DiscardNodes(); }

    /// Drops the tree of before without stopping it. A bad graph is an Error, and so is one that a node's
    /// script loads while the node itself is being built.
    void loadgraph(GraphNodeData& graph);
    /// The action runs in the tick that finds the graph finished. After an Error nothing plays.
    void playGraph(Callback<void()> onComplete);
    void Stop();  ///< the action never runs
    void Tick();
    bool IsPlaying() const { return m_SequeceGraphNode && m_SequeceGraphNode->IsPlaying(); }
    bool HasAction() const { return bool(m_CompleteCallback); }  ///< which runs if nobody stops it

    GraphNodeFactory* GetGraphNodeFactory() const { return m_GraphNodeFactory.Get(); }
    GraphNodeData* GetGraphNodeData() const { return m_GraphNodeData.Get(); }

    void SetNodeStartCallback(Observer observer) { m_NodeStartCallback = std::move(observer); }
    void SetNodeCompleteCallback(Observer observer) { m_NodeCompleteCallback = std::move(observer); }
    void OnNodeStart(GraphNode* node) { m_NodeStartCallback(node); }
    void OnNodeComplete(GraphNode* node) { m_NodeCompleteCallback(node); }

private:
    void DiscardNodes();

    const Ptr<GraphNodeFactory> m_GraphNodeFactory = Make<GraphNodeFactory>();
    Ptr<GraphNodeData> m_GraphNodeData;
    Ptr<SequenceGraphNode> m_SequeceGraphNode;
    Callback<void()> m_CompleteCallback;
    Observer m_NodeStartCallback, m_NodeCompleteCallback;
};

}  // namespace halcyon
