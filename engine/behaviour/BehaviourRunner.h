#pragma once

#include <map>

#include "engine/behaviour/BehaviourTree.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Runs a tree in its frame step. An action that succeeds hands over to the next in the same frame; one that
/// fails completes the tree, and one that throws stops it.
class BehaviourRunner : public Component {
    HALCYON_CLASS(BehaviourRunner, Component)
public:
    const Ptr<BehaviourTree>& GetTree() const { return m_Tree; }
    void SetTree(Ptr<BehaviourTree> tree);  ///< stops the one that runs

    int GetVariable(const std::string& name) const;  ///< 0 until it is set
    void SetVariable(const std::string& name, int value) { m_Variables[name] = value; }

    void Start();  ///< from the first action, unless it runs
    void Stop();
    bool IsRunning() const { return m_Turn >= 0; }

    bool startsWhenEnabled = true;
    bool restartsWhenComplete = false;  ///< in the next frame

protected:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnFrame() override;

private:
    TaskStatus RunTurn();

    Ptr<BehaviourTree> m_Tree;
    std::vector<Ptr<BehaviourAction>> m_Actions;  // they keep their state from one round to the next
    std::map<std::string, int> m_Variables;
    int m_Turn = -1;
    bool m_HasTurnBegun = false;
    unsigned m_Stops = 0;  // tells an action's caller that the action has stopped or restarted the tree
};

}  // namespace halcyon
