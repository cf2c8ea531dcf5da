/*
 * Takes one node of a graph from ready through playing to finished and reports its start and end
 * to the runtime. Init binds the node to its runtime and stored data before anything plays. The
 * calls out of startPlay may end the node again, so it looks at the state after each of them.
 * Settings are looked up in the stored node, and a missing required one becomes an Error that
 * carries the node's label.
 */
#include "game/graph/runtime/GraphNode.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/graph/runtime/GraphNodeRuntime.h"

namespace halcyon {

void GraphNode::Init(GraphNodeRuntime& runtime, NodeVO* stored) {
    // A node that is set up again while it plays first ends its old run, still with the runtime
    // and data of that run.
    stop();
    m_GraphNodeRuntime = &runtime;
    m_NodeVo = stored;
    m_NodeId = stored ? stored->GetNodeGuid() : -1;
    OnInit();
}

void GraphNode::startPlay() {
    if (m_Parent && !m_Parent.Get()->IsPlaying()) return;
    m_State = State::Playing;
    // The state is Playing before canNext is asked, so an override may already finish the node;
    // the checks below then skip the start.
    m_CanNext = canNext();
    if (GraphNodeRuntime* runtime = GetRuntime(); runtime && IsPlaying()) runtime->OnNodeStart(this);
    if (IsPlaying()) OnStartPlay();
}

void GraphNode::complete() {
    if (!IsPlaying()) return;
    if (GraphNodeRuntime* runtime = GetRuntime()) runtime->OnNodeComplete(this);
    m_State = State::Finished;
    OnComplete();
}

void GraphNode::stop() {
    if (!IsPlaying()) return;
    // Finished is set before anyone is told, so a stop that comes back from the observer or from
    // OnStop returns at once.
    m_State = State::Finished;
    // Each call has a guard of its own: an observer that throws does not keep OnStop from running.
    if (GraphNodeRuntime* runtime = GetRuntime()) XLogger::Guard([&] { runtime->OnNodeComplete(this); });
    XLogger::Guard([&] { OnStop(); });
}

const NodePropertyVO* GraphNode::FindSetting(std::string_view key) const {
    return m_NodeVo ? m_NodeVo->getNodePropertyVo(key) : nullptr;
}

const NodePropertyVO& GraphNode::Require(std::string_view key) const {
    const NodePropertyVO* setting = FindSetting(key);
    if (!setting) Refuse(key, "is missing");
    return *setting;
}

void GraphNode::Refuse(std::string_view key, std::string_view problem) const {
    throw Error(GetLabel() + ": \"" + std::string(key) + "\" " + std::string(problem));
}

std::string GraphNode::GetLabel() const {
    return m_NodeVo ? m_NodeVo->GetLabel() : GetType().GetName();
}

GraphNodeRuntime* GraphNode::GetRuntime() const {
    return m_GraphNodeRuntime.Get();
}

void GraphNode::Adopt(GraphNode& child) {
    const GraphNode* top = this;
    while (top->m_Parent)
        top = top->m_Parent.Get();
    // A child without a parent can lie above this node only as the very top, so one comparison is
    // enough to keep the tree free of circles.
    if (child.m_Parent || &child == top) throw Error(child.GetLabel() + " has its place already");
    child.m_Parent = this;
}

HALCYON_DESCRIBE(GraphNode) {
    using Self = GraphNode;
    type.Property("nodeVo", &Self::GetNodeVo)
        .Property("nodeId", &Self::GetNodeId)
        .Property("isComplete", &Self::IsComplete)
        .Property("isPlaying", &Self::IsPlaying)
        .Method("Init", &Self::Init)
        .Method("startPlay", &Self::startPlay)
        .Method("stop", &Self::stop)
        .Method("Tick", &Self::Tick)
        .Method("getCanNext", &Self::getCanNext);
}

}  // namespace halcyon
