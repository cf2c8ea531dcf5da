/*
 * Plays graph nodes in order, side by side or by chance, or waits for a time. A parent starts its
 * children itself, passes its ticks down to them and then asks whether they are complete, so it
 * notices a finished child only on a tick. A stop is passed down to all children, including those
 * that have not begun or have already finished.
 */
#include "game/graph/runtime/FlowNodes.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "game/graph/runtime/GraphNodeRuntime.h"
#include "game/graph/runtime/GraphNodeUtil.h"

namespace halcyon {

// ---- Sequence ----

void SequenceGraphNode::AddChildNode(GraphNode& child) {
    Adopt(child);
    m_GraphNodeList.push_back(&child);
}
void SequenceGraphNode::AddChildNode(const GraphNodeList& children) {
    for (const Ptr<GraphNode>& child : children)
        AddChildNode(*child);
}

void SequenceGraphNode::OnStartPlay() {
    m_CurrentNodeIndex = 0;
    PlayCurrent();
}

void SequenceGraphNode::PlayCurrent() {
    // Also completes an empty sequence as soon as it starts.
    if (m_CurrentNodeIndex == m_GraphNodeList.size()) return complete();
    m_GraphNodeList[m_CurrentNodeIndex]->startPlay();
}

void SequenceGraphNode::OnTick() {
    GraphNode& current = *m_GraphNodeList[m_CurrentNodeIndex];
    current.Tick();
    // A child that completes in its own start is still noticed only here, so three such children
    // take three ticks.
    if (!current.IsComplete()) return;
    // A finished child that allows no next one completes the whole sequence; the children behind
    // it are not played.
    if (!current.getCanNext()) return complete();
    ++m_CurrentNodeIndex;
    PlayCurrent();
}

void SequenceGraphNode::OnStop() {
    for (const Ptr<GraphNode>& node : m_GraphNodeList)
        node->stop();
}

// ---- Branches ----

void BranchingGraphNode::OnInit() {
    // Without stored data there are no edges to follow, and the node has no branches.
    if (!GetNodeVo()) return;
    m_ChildNodeList = GraphNodeUtil::createParallelConnectNodeList(*GetRuntime(), *GetNodeVo());
    for (const Ptr<GraphNode>& branch : m_ChildNodeList)
        Adopt(*branch);
}

void BranchingGraphNode::OnStop() {
    ForEachBranch(&GraphNode::stop);
}

void BranchingGraphNode::ForEachBranch(void (GraphNode::*step)()) {
    for (const Ptr<GraphNode>& branch : m_ChildNodeList)
        (*branch.*step)();
}

void ParallelGraphNode::OnTick() {
    ForEachBranch(&GraphNode::Tick);
    // True for an empty list as well, so a node without branches completes on its first tick.
    if (std::ranges::all_of(m_ChildNodeList,
                            [](const Ptr<GraphNode>& branch) { return branch->IsComplete(); }))
        complete();
}

void SelectorGraphNode::OnStartPlay() {
    // No branch is chosen then, which `IsBranchComplete` counts as complete, so the first tick
    // ends the node.
    if (m_ChildNodeList.empty()) return;
    m_RandomNode = m_ChildNodeList[Random::Shared().Int(0, int(m_ChildNodeList.size()))];
    m_RandomNode->startPlay();
}

void SelectorGraphNode::OnTick() {
    // The local pointer keeps the branch alive through its tick, which may lead to `OnStop` and
    // clear the member.
    if (const Ptr<GraphNode> branch = m_RandomNode) branch->Tick();
    if (IsBranchComplete()) complete();
}

void SelectorGraphNode::OnStop() {
    m_RandomNode = nullptr;
    Super::OnStop();
}

// ---- Waiting ----

namespace {

double Milliseconds(double seconds) {
    return std::floor(seconds * 1000);
}

}  // namespace

void ActionNode::OnInit() {
    const NodePropertyVO* setting = FindSetting("delayTime");
    // The default of 2000 milliseconds stays in force.
    if (!setting) return;
    const std::optional<double> seconds = Text::TryParse<double>(setting->proValue);
    if (!seconds) Refuse("delayTime", "is no number: " + setting->proValue);
    m_DelayTime = Milliseconds(*seconds);
}

void ActionNode::OnStartPlay() {
    m_StartTime = Milliseconds(Clock::Time());
}

void ActionNode::OnTick() {
    // Strictly more: a delay of 0.5 seconds is 500, so the node still waits at 500 and completes
    // at 501.
    if (Milliseconds(Clock::Time()) - m_StartTime > m_DelayTime) complete();
}

HALCYON_DESCRIBE(SequenceGraphNode) {
    type.Constructor<>()
        .Method("AddChildNode", Overload<GraphNode&>(&SequenceGraphNode::AddChildNode))
        .Method("AddChildNode", Overload<const GraphNodeList&>(&SequenceGraphNode::AddChildNode));
}
HALCYON_DESCRIBE(BranchingGraphNode) {}
HALCYON_DESCRIBE(ParallelGraphNode) {}
HALCYON_DESCRIBE(SelectorGraphNode) {
    type.Property("isComplete", &SelectorGraphNode::IsBranchComplete);
}
HALCYON_DESCRIBE(ActionNode) {}
HALCYON_DESCRIBE(EntryNode) {}

}  // namespace halcyon
