/*
 * Tests that hooks may change the tree while the engine is at work on it, and that late steps
 * pause and resume with what they rest on. Meddler runs a given deed in a given hook and checks
 * that its own hooks alternate properly; ExpectSettled compares what it has seen with what the
 * objects say. Sleeper counts its late steps and rests after them. Further tests cover a dying
 * root, empty handles, the end of a routine and the inherited order of steps. The world is static
 * and shared, so the fixture clears it after each test.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {
namespace {

using Hook = ComponentHooks::Bit;

/// Does something once, in one of its hooks, and sees that its hooks come in a possible order.
class Meddler : public Component {
    HALCYON_CLASS(Meddler, Component)
public:
    // If OnCreated has come, OnDestroyed must have come too before the memory goes. A component
    // that was never created passes.
    ~Meddler() override { EXPECT_FALSE(m_IsAlive) << "created but never destroyed"; }

    // None of the hooks below hands Quit to Meddle, so a Meddler left at this value does nothing.
    Hook when = Hook::Quit;
    std::function<void()> deed;
    bool isRunning = false;

protected:
    void OnCreated() override { Step(m_IsAlive, true, Hook::Created); }
    void OnEnabled() override { Step(isRunning, true, Hook::Enabled); }
    void OnDisabled() override { Step(isRunning, false, Hook::Disabled); }
    void OnDestroyed() override { Step(m_IsAlive, false, Hook::Destroyed); }
    void OnFrame() override { Meddle(Hook::Frame); }
    void OnParentChanged() override { Meddle(Hook::ParentChanged); }
    void OnRectChanged() override { Meddle(Hook::RectChanged); }
    void OnCanvasChanged() override { Meddle(Hook::CanvasChanged); }

private:
    // `next` is the state after the hook. If the old state is the same, the hook has come twice,
    // such as Enabled without a Disabled in between. The second check finds wrong nesting: Enabled
    // before Created, or Destroyed while still running. The deed comes last, so the hooks that it
    // sets off already meet the new state.
    void Step(bool& state, bool next, Hook hook) {
        EXPECT_NE(std::exchange(state, next), next) << "twice in a row: " << hook;
        EXPECT_TRUE(m_IsAlive || !isRunning);
        Meddle(hook);
    }
    void Meddle(Hook hook) {
        // The deed is moved out before it runs. It therefore runs once, even if it brings about
        // the same hook again, and it lives in a temporary and not in the Meddler, which it may
        // destroy.
        if (hook == when && deed) std::exchange(deed, {})();
    }

    bool m_IsAlive = false;
};
HALCYON_DESCRIBE(Meddler) {
    type.Order(LateBoneFollowers);
}

class Heir : public Meddler {
    HALCYON_CLASS(Heir, Meddler)
};
// Sets no order, so the one that the last test reads must come from Meddler.
HALCYON_DESCRIBE(Heir) {}

/// Rests after every step.
class Sleeper : public Component {
    HALCYON_CLASS(Sleeper, Component)
public:
    std::vector<Ref<Component>> causes;
    int steps = 0;

protected:
    void OnLateFrame() override {
        ++steps;
        // Causes that are gone are passed over. With none left it would not rest at all and would
        // step in every pass.
        for (const Ref<Component>& cause : causes)
            if (cause) World::RestUntilChange(*this, *cause);
    }
};
HALCYON_DESCRIBE(Sleeper) {}

class HookTest : public testing::Test {
protected:
    void TearDown() override { World::Clear(); }

    /// A rectangle that grows with its parent.
    static Ref<SceneObject> Add(const Ref<SceneObject>& parent = nullptr) {
        const Ref<SceneObject> object = SceneObject::New("object", RectTransform::StaticType());
        object->AddComponent<Meddler>();
        object->AddComponent<Meddler>();
        object->GetTransform()->AsRect()->SetAnchorMin({});
        // The parent comes last, when both Meddlers are there to notice it.
        if (parent) object->GetTransform()->SetParent(parent->GetTransform(), false);
        return object;
    }

    // Takes in the inactive ones too. Each object is held against its parent's own answer, so a
    // wrong state shows at the level where it begins. A Meddler has to be running exactly when its
    // object is active in the hierarchy and it is enabled itself.
    static void ExpectSettled() {
        for (const Ref<Meddler>& meddler : World::FindAll<Meddler>(true)) {
            const SceneObject &object = *meddler->GetObject(), *parent = object.ParentObject();
            const bool isActive = object.IsActiveSelf() && (!parent || parent->IsActiveInHierarchy());
            EXPECT_EQ(object.IsActiveInHierarchy(), isActive);
            EXPECT_EQ(meddler->isRunning, isActive && meddler->IsEnabled());
        }
    }
};

TEST_F(HookTest, AnyHookMayDoAnythingToTheTree) {
    // Outside the loops, because the deeds hold references to these handles; each round gives them
    // new objects.
    Ref<SceneObject> root, own, child;
    Ref<Meddler> meddler;
    const std::pair<const char*, std::function<void()>> deeds[]{
        {"activates its root", [&] { root->SetActive(true); }},
        {"deactivates its root", [&] { root->SetActive(false); }},
        {"disables itself", [&] { meddler->SetEnabled(false); }},
        {"destroys itself", [&] { meddler->DestroyNow(); }},
        {"destroys its object", [&] { own->DestroyNow(); }},
        {"destroys its root", [&] { root->DestroyNow(); }},
        {"destroys its child", [&] { child->DestroyNow(); }},
        {"leaves its parent", [&] { own->GetTransform()->SetParent(nullptr); }},
        {"adds a child", [&] { Add(own); }},
        {"adds siblings",
         [&] {
             for (int i = 0; i < 9; ++i)
                 Add(root);
         }},
        {"adds components",
         [&] {
             for (int i = 0; i < 9; ++i)
                 own->AddComponent<Meddler>();
         }},
        {"copies its object", [&] { own->Copy(root->GetTransform()); }},
        {"changes the scene", [] { Scene::ReplaceAllWith(Scene::Add("next")); }},
    };
    LogRecorder log;  // refusals, and calls on what a deed has destroyed
    // Eight hooks times thirteen deeds make 104 rounds, each with a fresh tree: `own` and a
    // sibling below the root, and `child` below `own`.
    for (Hook hook : {Hook::Created, Hook::Enabled, Hook::Disabled, Hook::Destroyed, Hook::Frame,
                      Hook::ParentChanged, Hook::RectChanged, Hook::CanvasChanged})
        for (const auto& [name, deed] : deeds) {
            SCOPED_TRACE(std::string(name) + " in hook " + std::to_string(hook));
            root = Add();
            // Switched off before `meddler` is added, so that its Created and Enabled wait for the
            // first step of `life`. By then its hook and deed are set.
            root->SetActive(false);
            own = Add(root);
            child = Add(own);
            Add(root);
            bool isDone = false;
            meddler = own->AddComponent<Meddler>();
            meddler->when = hook;
            // Noted before the deed runs, so that one which ends in an Error counts as well.
            meddler->deed = [&, &deed = deed] { isDone = true, deed(); };
            own->AddComponent<Meddler>();

            // One whole life, in which each tested hook has to come up at some point: switched on,
            // one frame, another size, another parent, switched off, destroyed.
            const std::function<void()> life[]{
                [&] { root->SetActive(true); },
                [&] { FrameLoop::RunFrame(0.02); },
                [&] {
                    root->GetTransform()->AsRect()->SetSizeDelta({30, 40});
                },
                [&] { root->GetTransform()->SetParent(Add()->GetTransform()); },
                [&] { root->SetActive(false); },
                [&] { root->DestroyNow(); },
            };
            for (const auto& step : life) {
                // A deed may have destroyed the root. The remaining steps then fall away, but what
                // is left of the world must still be settled.
                if (root) step();
                ExpectSettled();
            }
            // Without this check, a hook that never came would let the round pass with nothing
            // tested.
            EXPECT_TRUE(isDone);
            World::Clear();
        }
    log.Take();
}

TEST_F(HookTest, ADyingRootHasLeftItsSceneAndTakesNoChildren) {
    const Ref<SceneObject> root = Add(), other = Add();
    const Ref<Meddler> meddler = root->GetComponent<Meddler>();
    // Disabled comes while DestroyNow is under way, so the deed sees a root that is half gone. It
    // ends by replacing the scenes, which destroys `other` from within the destruction of `root`.
    meddler->when = Hook::Disabled;
    meddler->deed = [&] {
        EXPECT_EQ(root->GetScene()->GetRoots(), std::vector{other});
        EXPECT_THROW(other->GetTransform()->SetParent(root->GetTransform()), Error);
        Scene::ReplaceAllWith(Scene::Add("next"));
    };
    root->DestroyNow();
    EXPECT_FALSE(root || other);
}

TEST_F(HookTest, WhatIsGoneAnswersNothingAndStartsNothing) {
    LogRecorder log;
    EXPECT_FALSE(Ref<Meddler>()->IsEnabled());
    EXPECT_FALSE(Ref<SceneObject>()->IsActiveSelf());
    // A live transform without children would throw here; without an owner GetChild answers null.
    EXPECT_FALSE(Ref<Transform>()->GetChild(0));
    EXPECT_FALSE(Ref<Meddler>()->CallRepeating(0, 0, [] {}).IsPending());
    log.Take();
}

TEST_F(HookTest, TheLocalsOfARoutineEndBeforeTheirComponent) {
    const Ref<Meddler> meddler = Add()->GetComponent<Meddler>();
    bool hasEnded = false;
    // The closure is gone after this statement, while the suspended routine lives on. The lambda
    // therefore captures nothing and takes what it needs as parameters, which a coroutine keeps in
    // its own frame.
    meddler->StartRoutine([](Meddler& owner, bool& hasEnded) -> Routine {
        // A shared_ptr made from null with a deleter still calls that deleter, which makes it a
        // probe for the moment the locals end. It asks the component itself, which must be gone by
        // then but still in memory; DestroyDoomed sees to that by dropping routines before it
        // empties the graveyard.
        const std::shared_ptr<void> local(nullptr, [&](void*) { hasEnded = owner.IsGone(); });
        // Far longer than the single frame of 0.02, so the routine cannot run out by itself.
        co_await Wait::Seconds(100);
    }(*meddler, hasEnded));
    meddler->Destroy();
    FrameLoop::RunFrame(0.02);
    EXPECT_TRUE(hasEnded);
}

TEST_F(HookTest, WhoRestsGoesOnAfterAnyOfItsCausesHasChanged) {
    const Ref<SceneObject> cause = SceneObject::New("cause"), holder = SceneObject::New("holder");
    const Ref<Sleeper> sleeper = SceneObject::New("sleeper")->AddComponent<Sleeper>();
    // Two passes tell the cases apart: 1 is a step followed by rest, 2 would be no rest, and 0
    // means that it is still resting. The count goes back to 0 for the next check.
    const auto steps = [&] {
        World::RunLateSteps();
        World::RunLateSteps();
        return std::exchange(sleeper->steps, 0);
    };
    // Two causes, its own transform among them: a change to either one must be enough.
    sleeper->causes = {cause->GetTransform(), sleeper->GetTransform()};
    EXPECT_EQ(steps(), 1);
    EXPECT_EQ(steps(), 0);

    const std::pair<const char*, std::function<void()>> changes[]{
        {"turned",
         [&] {
             cause->GetTransform()->SetLocalEulerAngles({0, 90, 0});
         }},
        {"moved",
         [&] {
             sleeper->GetTransform()->SetPosition({1, 2, 3});
         }},
        {"has another parent", [&] { cause->GetTransform()->SetParent(holder->GetTransform(), false); }},
        {"enabled anew", [&] { sleeper->SetEnabled(false), sleeper->SetEnabled(true); }},
        {"changed while that was off",
         [&] {
             // A change must not bring back the steps of a component that is off; they return when
             // its object is switched on.
             sleeper->GetObject()->SetActive(false);
             cause->GetTransform()->SetLocalScale({2, 2, 2});
             EXPECT_EQ(steps(), 0);
             sleeper->GetObject()->SetActive(true);
         }},
    };
    // The order matters: the third change puts `cause` below `holder`, and the check after the
    // loop builds on that.
    for (const auto& [name, change] : changes) {
        change();
        EXPECT_EQ(steps(), 1) << name;
    }
    // This moves `cause` in the world, but MakeStale wakes those that rest on `holder` and not
    // those that rest on what lies below it.
    holder->GetTransform()->SetPosition({1, 1, 1});
    EXPECT_EQ(steps(), 0) << "it still stands where it stood in its parent";
    cause->DestroyNow();
    // The end of a cause wakes as well. Sleeper then rests on its own transform alone, so two
    // passes again give one step.
    EXPECT_EQ(steps(), 1);
}

TEST_F(HookTest, TheOrderOfStepsIsInherited) {
    EXPECT_EQ(Heir::StaticType().GetOrder(), LateBoneFollowers);
}

}  // namespace
}  // namespace halcyon
