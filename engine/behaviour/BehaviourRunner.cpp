/*
 * Runs copies of a tree's actions one after another, frame by frame. Start makes the copies if
 * there are none, and OnFrame asks RunTurn for the current action's status and picks what follows.
 * m_Turn is that action's index, or -1 while nothing runs. An action may stop or replace the tree
 * from inside its own call, which RunTurn notices by comparing m_Stops.
 */
#include "engine/behaviour/BehaviourRunner.h"

#include <utility>

#include "engine/core/Boundary.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

int BehaviourAction::Get(const SharedInt& variable) const {
    const Ref<BehaviourRunner> runner = m_Runner.As<BehaviourRunner>();
    return runner ? runner->GetVariable(variable.name) : 0;
}

int BehaviourRunner::GetVariable(const std::string& name) const {
    const auto found = m_Variables.find(name);
    return found == m_Variables.end() ? 0 : found->second;
}

void BehaviourRunner::SetTree(Ptr<BehaviourTree> tree) {
    Stop();
    m_Tree = std::move(tree);
    // With no copies left, the next Start takes them from the new tree; a plain Stop keeps them
    // and their state.
    m_Actions.clear();
}

void BehaviourRunner::Start() {
    if (IsRunning() || !m_Tree) return;
    if (m_Actions.empty())
        for (const Ptr<BehaviourAction>& action : m_Tree->actions) {
            if (!action) continue;
            m_Actions.push_back(CopyObject(*action).As<BehaviourAction>());
            m_Actions.back()->m_Runner = this;
        }
    // If there is nothing to run, the turn stays at -1, so RunTurn never indexes an empty list.
    if (!m_Actions.empty()) m_Turn = 0;
}

void BehaviourRunner::Stop() {
    m_Turn = -1;
    m_HasTurnBegun = false;
    ++m_Stops;
}

void BehaviourRunner::OnEnabled() {
    if (startsWhenEnabled) Start();
}

TaskStatus BehaviourRunner::RunTurn() {
    // Holding the action here keeps it alive when its own call reaches SetTree, which clears
    // m_Actions.
    const Ptr<BehaviourAction> action = m_Actions[std::size_t(m_Turn)];
    const unsigned stops = m_Stops;
    TaskStatus status = TaskStatus::Running;
    const bool isSound = Guarded("behaviour tree", [&] {
        if (!std::exchange(m_HasTurnBegun, true)) action->OnStart();
        if (m_Stops == stops) status = action->OnUpdate();
    });
    if (!isSound) Stop();
    // After a stop the status is out of date; Running makes OnFrame return without touching the
    // turn.
    return m_Stops == stops ? status : TaskStatus::Running;
}

void BehaviourRunner::OnFrame() {
    while (IsRunning()) {
        const TaskStatus status = RunTurn();
        if (status == TaskStatus::Running) return;
        m_HasTurnBegun = false;
        if (status == TaskStatus::Success && ++m_Turn < int(m_Actions.size())) continue;
        // Failure and the last success both end here. With two actions, success at turn 1 raises
        // it to 2, which must not stay as an index.
        m_Turn = restartsWhenComplete ? 0 : -1;
        return;
    }
}

HALCYON_DESCRIBE(BehaviourAction) {}
HALCYON_DESCRIBE(BehaviourTree) {
    type.Stored("actions", &BehaviourTree::actions);
}
HALCYON_DESCRIBE(BehaviourRunner) {
    type.Stored("tree", &BehaviourRunner::m_Tree)
        .Property("tree", &BehaviourRunner::GetTree, &BehaviourRunner::SetTree)
        .Setting("startsWhenEnabled", &BehaviourRunner::startsWhenEnabled)
        .Setting("restartsWhenComplete", &BehaviourRunner::restartsWhenComplete)
        .Property("isRunning", &BehaviourRunner::IsRunning)
        .Method("GetVariable", &BehaviourRunner::GetVariable)
        .Method("SetVariable", &BehaviourRunner::SetVariable)
        .Method("Start", &BehaviourRunner::Start)
        .Method("Stop", &BehaviourRunner::Stop);
}

}  // namespace halcyon
