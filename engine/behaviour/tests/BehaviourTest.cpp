/*
 * Checks the order in which a runner calls its actions by having them write a story. Each OnStart
 * adds the shared variable, each OnUpdate its letter, and the loop a bar after every frame, so
 * "7R|S7S|" means that the first action ran on, then succeeded and handed over within the second
 * frame.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/behaviour/BehaviourRunner.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

std::string g_Story;
// Lets an action reach its runner, since m_Runner is private to BehaviourAction.
Ref<BehaviourRunner> g_Runner;

/// Each update does what the next of its letters says: Run, Succeed, Fail, Throw, or replace the tree (X).
class ScriptedAction : public BehaviourAction {
    HALCYON_CLASS(ScriptedAction, BehaviourAction)
public:
    void OnStart() override { g_Story += std::to_string(Get(id)); }
    TaskStatus OnUpdate() override {
        // The position outlives a round, so "RS" gives R, S, and R again after a restart. The
        // letters must not be empty, or the remainder would divide by zero.
        const char letter = letters[m_Next++ % letters.size()];
        g_Story += letter;
        if (letter == 'T') throw Error("on purpose");
        // The Success returned afterwards must have no effect, so the second action stays out of
        // the story.
        if (letter == 'X') g_Runner->SetTree(nullptr);
        return letter == 'R'   ? TaskStatus::Running
               : letter == 'F' ? TaskStatus::Failure
                               : TaskStatus::Success;
    }
    std::string letters;
    SharedInt id{"ID"};

private:
    std::size_t m_Next = 0;
};
HALCYON_DESCRIBE(ScriptedAction) {
    type.Stored("letters", &ScriptedAction::letters).Stored("id", &ScriptedAction::id);
}

TEST(BehaviourTrees, RunTheirActionsInTurn) {
    LogRecorder log;
    const struct {
        std::vector<const char*> actions;
        bool restarts;
        const char* story;
    } cases[] = {
        {{"RS", "S"}, false, "7R|S7S||"},   {{"RS", "S"}, true, "7R|S7S|7R|"},
        {{"FS", "S"}, true, "7F|7S7S|7F|"}, {{"T", "S"}, true, "7T|||"},
        {{"X", "S"}, true, "7X|||"},        {{}, true, "|||"},
    };
    for (const auto& [actions, restarts, story] : cases) {
        const auto tree = Make<BehaviourTree>();
        for (const char* letters : actions) {
            const auto action = Make<ScriptedAction>();
            action->letters = letters;
            tree->actions.emplace_back(action);
        }
        // Both runners share one tree and must tell the same story, which fails if the first one
        // advances the tree's own actions.
        for (int runner = 0; runner < 2; ++runner) {  // the second finds the tree as new
            g_Runner = SceneObject::New("Runner")->AddComponent<BehaviourRunner>();
            g_Runner->restartsWhenComplete = restarts;
            g_Runner->SetTree(tree);
            // Has to come before the first frame, because OnStart would otherwise record 0.
            g_Runner->SetVariable("ID", 7);
            g_Runner->Start();
            for (int frame = 0; frame < 3; ++frame, g_Story += '|')
                FrameLoop::RunFrame(0.02);
            EXPECT_EQ(std::exchange(g_Story, ""), story);
            EXPECT_EQ(log.Take().empty(), story[1] != 'T');
            World::Clear();
        }
    }
}

}  // namespace
}  // namespace halcyon
