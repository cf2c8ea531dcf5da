#pragma once

#include <cstdint>
#include <vector>

#include "game/graph/runtime/GraphNode.h"

namespace halcyon {

using GraphNodeList = std::vector<Ptr<GraphNode>>;

/// Plays its children one after another. A tick takes it past one finished child at most.
class SequenceGraphNode final : public GraphNode {
    HALCYON_CLASS(SequenceGraphNode, GraphNode)
public:
    void AddChildNode(GraphNode& child);
    void AddChildNode(const GraphNodeList& children);

private:
    void OnStartPlay() override;
    void OnTick() override;
    void OnStop() override;
    void PlayCurrent();

    GraphNodeList m_GraphNodeList;
    std::size_t m_CurrentNodeIndex = 0;
};

/// A node with a branch for each edge that leaves its SubOutPorts.
class BranchingGraphNode : public GraphNode {
    HALCYON_CLASS(BranchingGraphNode, GraphNode)
protected:
    void OnInit() override;
    void OnStop() override;

    void ForEachBranch(void (GraphNode::*step)());

    GraphNodeList m_ChildNodeList;
};

/// Plays all of its branches at once, until the last has finished.
class ParallelGraphNode final : public BranchingGraphNode {
    HALCYON_CLASS(ParallelGraphNode, BranchingGraphNode)
    void OnStartPlay() override { ForEachBranch(&GraphNode::startPlay); }
    void OnTick() override;
};

/// Plays one branch, by chance. No name leads to it until somebody registers one.
class SelectorGraphNode final : public BranchingGraphNode {
    HALCYON_CLASS(SelectorGraphNode, BranchingGraphNode)
public:
    bool IsBranchComplete() const { return !m_RandomNode || m_RandomNode->IsComplete(); }

private:
    void OnStartPlay() override;
    void OnTick() override;
    void OnStop() override;

    Ptr<GraphNode> m_RandomNode;
};

/// Waits for more than "delayTime" seconds. It also stands in for every kind that is not registered.
class ActionNode final : public GraphNode {
    HALCYON_CLASS(ActionNode, GraphNode)
    void OnInit() override;
    void OnStartPlay() override;
    void OnTick() override;

    double m_StartTime = -1, m_DelayTime = 2000;  // whole milliseconds
};

/// The main chain begins behind it.
class EntryNode final : public GraphNode {
    HALCYON_CLASS(EntryNode, GraphNode)
    void OnStartPlay() override { complete(); }
};

}  // namespace halcyon
