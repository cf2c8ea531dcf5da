/*
 * Drives scene objects through creation, frames, copying, reparenting and destruction, and checks
 * both the state left behind and the order of the hooks. Witness components append their hooks to
 * the global g_Calls; TakeCalls joins and empties that list, so an expectation sees just what
 * happened since the take before it. The fixture empties the list before a test and clears the
 * World after it, since both outlive a single test. No test waits for real time: they step frames,
 * advance the Clock or pass a time in.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

std::vector<std::string> g_Calls;

// Entries are joined by one space, so "a:created" and "a:enabled" read "a:created a:enabled", and
// no calls at all read "".
std::string TakeCalls() {
    std::string all;
    for (const std::string& call : g_Calls)
        all += (all.empty() ? "" : " ") + call;
    g_Calls.clear();
    return all;
}

/// Writes down its hooks as "name:hook" and runs what a test hangs on them.
class Witness : public Component {
    HALCYON_CLASS(Witness, Component)
public:
    std::string m_Text = "constructor";
    Ref<SceneObject> m_Friend;
    std::vector<Ref<Witness>> m_Witnesses;
    // Left out of the description below, so a copy starts again from this initialiser.
    int m_NotStored = 0;
    std::function<void(std::string_view hook)> m_Then;

protected:
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnDisabled() override { Note("disabled"); }
    void OnFirstFrame() override { Note("first"); }
    void OnFrame() override { Note("frame"); }
    void OnDestroyed() override { Note("destroyed"); }

private:
    // The name is read before m_Then runs, because m_Then may destroy the object and a destroyed
    // one has an empty name.
    void Note(std::string_view hook) {
        g_Calls.push_back(GetObject()->GetName() + ":" + std::string(hook));
        if (m_Then) m_Then(hook);
    }
};
HALCYON_DESCRIBE(Witness) {
    type.Stored("text", &Witness::m_Text)
        .Stored("friend", &Witness::m_Friend)
        .Stored("witnesses", &Witness::m_Witnesses);
}

class SceneTest : public testing::Test {
protected:
    // World::Clear in the TearDown of the test before still fires hooks, and those must not leak
    // into this one.
    void SetUp() override { TakeCalls(); }
    void TearDown() override { World::Clear(); }

    // The parent is set before the component is added, so the first hooks already run with the
    // object in its place in the tree.
    static Ref<Witness> Add(const char* name, Ref<Transform> parent = nullptr) {
        Ref<SceneObject> object = SceneObject::New(name);
        object->GetTransform()->SetParent(parent, false);
        return object->AddComponent<Witness>();
    }
};

TEST_F(SceneTest, HooksFollowActivityAndTheEnabledFlag) {
    Ref<SceneObject> object = SceneObject::New("a");
    // Deactivated before the component arrives, so even "created" is held back until the first
    // activation.
    object->SetActive(false);
    Ref<Witness> witness = object->AddComponent<Witness>();
    EXPECT_EQ(TakeCalls(), "");
    object->SetActive(true);
    EXPECT_EQ(TakeCalls(), "a:created a:enabled");
    // "first" precedes the first "frame" only, hence two steps give three calls.
    World::RunFrameSteps();
    World::RunFrameSteps();
    EXPECT_EQ(TakeCalls(), "a:first a:frame a:frame");
    // The step taken while disabled adds no "frame", and enabling again does not repeat "created".
    // Destroying an enabled component disables it first.
    witness->SetEnabled(false);
    World::RunFrameSteps();
    witness->SetEnabled(true);
    object->DestroyNow();
    EXPECT_EQ(TakeCalls(), "a:disabled a:enabled a:disabled a:destroyed");
    EXPECT_FALSE(witness);
}

TEST_F(SceneTest, ADestroyedObjectIsHarmlessAndReadsAsNothing) {
    LogRecorder log;  // a debug build warns of each call
    Ref<SceneObject> object = SceneObject::New("a");
    Ref<Transform> transform = object->GetTransform();
    transform->SetLocalPosition({1, 2, 3});
    object->Destroy();
    EXPECT_TRUE(object);  // until the end of the frame
    World::DestroyDoomed();
    EXPECT_FALSE(object);
    // Nobody reset these handles: once the target is gone they compare equal to null and to an
    // empty handle.
    EXPECT_EQ(transform, nullptr);
    EXPECT_EQ(object, Ref<SceneObject>());
    object->SetActive(true);
    object->Destroy();
    transform->SetLocalPosition({1, 2, 3});
    // Getters on a gone object fall back to a default value, so the scale too reads as Vector3().
    EXPECT_EQ(transform->GetLocalPosition(), Vector3());
    EXPECT_EQ(transform->GetLocalScale(), Vector3());
    EXPECT_EQ(object->GetName(), "");
    EXPECT_FALSE(object->AddComponent<Witness>());
}

TEST_F(SceneTest, WhatIsMovedOutOfADoomedObjectSurvives) {
    Ref<Witness> parent = Add("parent");
    Ref<Witness> child = Add("child", parent->GetTransform());
    parent->GetObject()->Destroy();
    // What dies along with the parent is settled in DestroyDoomed, not in Destroy, so leaving the
    // tree between the two is enough.
    child->GetTransform()->SetParent(nullptr);
    World::DestroyDoomed();
    EXPECT_FALSE(parent);
    EXPECT_TRUE(child);
}

TEST_F(SceneTest, WhatHasBegunFirstEndsLast) {
    const Ref<Witness> service = Add("service"), first = Add("first"), window = Add("window"),
                       second = Add("second");
    // Survivors form a group of their own that World::Clear ends after the rest. Within each group
    // the order is the reverse of creation: second, first, then window, service.
    for (const Ref<Witness>& survivor : {service, window})
        survivor->GetObject()->SurviveSceneLoads();
    // Checks in every hook from here on that service is still there, its own "destroyed" included.
    // The lambdas refer to a local, so World::Clear has to run inside the test and not be left to
    // TearDown.
    for (const Ref<Witness>& each : {service, first, window, second})
        each->m_Then = [&](std::string_view) { EXPECT_TRUE(service); };
    TakeCalls();
    World::Clear();
    EXPECT_EQ(TakeCalls(),
              "second:disabled second:destroyed first:disabled first:destroyed "
              "window:disabled window:destroyed service:disabled service:destroyed");
}

TEST_F(SceneTest, HooksMayDestroyTheirOwnObjectOrItsParent) {
    for (const char* when : {"enabled", "frame", "disabled", "destroyed"}) {
        for (bool parentToo : {false, true}) {
            SCOPED_TRACE(std::string(when) + (parentToo ? " parent" : " self"));
            Ref<Witness> parent = Add("parent");
            Ref<Witness> child = Add("child", parent->GetTransform());
            // Set after Add, so the "enabled" of creation has passed already; that case is reached
            // by switching the component off and on below.
            child->m_Then = [=](std::string_view hook) {
                const Ref<Witness> victim = parentToo ? parent : child;
                if (hook == when && victim) victim->GetObject()->DestroyNow();
            };
            World::RunFrameSteps();
            // Each step is guarded because an earlier one may have ended the child: with "frame"
            // it is gone here, with "disabled" after this line, with "destroyed" only in the
            // explicit DestroyNow.
            if (child) child->SetEnabled(false);
            if (child) child->SetEnabled(true);
            if (child) child->GetObject()->DestroyNow();
            EXPECT_FALSE(child);
            // A child that destroys itself leaves the parent standing, which is then removed so
            // that the next of the eight passes starts without it.
            EXPECT_EQ(bool(parent), !parentToo);
            if (parent) parent->GetObject()->DestroyNow();
            World::DestroyDoomed();
        }
    }
}

TEST_F(SceneTest, ACopyTakesTheStoredFieldsAndPointsIntoItself) {
    Ref<Witness> root = Add("root");
    Ref<Witness> child = Add("child", root->GetTransform());
    Ref<Witness> outside = Add("outside");
    root->m_Text = "changed";
    root->m_NotStored = 5;
    root->m_Friend = child->GetObject();
    // One reference into the copied tree, one empty and one to the outside: the first must be
    // redirected to the copy, the other two kept as they are.
    root->m_Witnesses = {root, nullptr, outside};
    TakeCalls();

    Ref<Witness> copy = root->GetObject()->Copy()->GetComponent<Witness>();
    EXPECT_EQ(TakeCalls(), "root:created root:enabled child:created child:enabled");
    EXPECT_EQ(copy->m_Text, "changed");
    EXPECT_EQ(copy->m_NotStored, 0);
    EXPECT_EQ(copy->m_Friend, copy->GetTransform()->GetChild(0)->GetObject());
    EXPECT_EQ(copy->m_Witnesses, (std::vector<Ref<Witness>>{copy, nullptr, outside}));
}

TEST_F(SceneTest, PlacementFollowsTheParentAndSurvivesReparenting) {
    Ref<Transform> parent = SceneObject::New("parent")->GetTransform();
    Ref<Transform> child = SceneObject::New("child")->GetTransform();
    parent->SetPosition({10, 0, 0});
    parent->SetEulerAngles({0, 90, 0});
    parent->SetLocalScale({2, 2, 2});
    child->SetPosition({1, 2, 3});
    // By default the world placement is kept and the local values are worked out anew; passing
    // false keeps the local values instead.
    child->SetParent(parent);
    EXPECT_TRUE(Near(child->GetPosition(), {1, 2, 3}));
    EXPECT_TRUE(Near(child->GetRotation(), Quaternion()));
    EXPECT_TRUE(Near(child->GetWorldScale(), {1, 1, 1}));
    child->SetParent(nullptr, false);
    Vector3 local = child->GetLocalPosition();
    child->SetParent(parent, false);
    EXPECT_EQ(child->GetLocalPosition(), local);
    child->SetLocalPosition({0, 0, 1});
    // Local (0, 0, 1) is scaled by 2 to (0, 0, 2), turned 90 degrees about y to (2, 0, 0) and
    // moved by the parent's (10, 0, 0).
    EXPECT_TRUE(Near(child->GetPosition(), {12, 0, 0}));
    parent->SetPosition({0, 0, 0});
    EXPECT_TRUE(Near(child->GetPosition(), {2, 0, 0}));
    // The child is already below the parent, so this would close a loop.
    EXPECT_THROW(parent->SetParent(child), Error);
}

TEST_F(SceneTest, FindsByPathTagClassAndOrder) {
    Ref<Witness> root = Add("root");
    Ref<Witness> panel = Add("panel", root->GetTransform());
    Ref<Witness> item = Add("item", panel->GetTransform());
    item->GetObject()->SetTag("Hall");
    EXPECT_EQ(SceneObject::Find("root/panel/item"), item->GetObject());
    EXPECT_EQ(SceneObject::Find("item"), item->GetObject());
    EXPECT_EQ(SceneObject::FindWithTag("Hall"), item->GetObject());
    // The search counts the object it starts from: root, panel and item.
    EXPECT_EQ(root->GetObject()->GetComponentsInChildren<Witness>().size(), 3u);
    EXPECT_EQ(item->GetComponentInParent<Witness>(), item);
    // Deactivating panel hides item as well. SceneObject::Find and the default component search
    // skip both, while Transform::Find and FindAll with true still reach them.
    panel->GetObject()->SetActive(false);
    EXPECT_FALSE(SceneObject::Find("root/panel/item"));
    EXPECT_EQ(root->GetTransform()->Find("panel/item"), item->GetTransform());
    EXPECT_EQ(root->GetObject()->GetComponentsInChildren<Witness>().size(), 1u);
    EXPECT_EQ(World::FindAll<Witness>(true).size(), 3u);
}

TEST_F(SceneTest, TimedCallsRunOncePerIntervalAndEndWithTheirComponent) {
    Ref<Witness> owner = Add("owner");
    int once = 0, often = 0, everyFrame = 0;
    owner->CallLater(0.1f, [&] { ++once; });
    owner->CallRepeating(0.1f, 0.1f, [&] { ++often; });
    owner->CallRepeating(0, 0, [&] { ++everyFrame; });
    double start = Clock::Time();
    // A single Run catches up on all that is due by 0.35: one call at 0.1, three at 0.1, 0.2 and
    // 0.3, and an interval of 0 runs once per Run.
    World::TimedCalls().Run(start + 0.35);
    EXPECT_EQ(std::tuple(once, often, everyFrame), std::tuple(1, 3, 1));
    owner->DestroyNow();
    World::TimedCalls().Run(start + 9);
    EXPECT_EQ(std::tuple(once, often, everyFrame), std::tuple(1, 3, 1));
}

// Each increment shows how far the body has come. The routine keeps a reference, so the counter
// must outlive it.
Routine Count(int& steps) {
    ++steps;
    co_await Wait::NextFrame();
    ++steps;
    co_await Wait::Until([&steps] { return steps == 10; });
    ++steps;
}

TEST_F(SceneTest, RoutinesEndWhenTheirObjectIsDeactivated) {
    Ref<Witness> owner = Add("owner");
    int steps = 0, stopped = 0;
    owner->StartRoutine(Count(steps));
    Routines::Run();
    EXPECT_EQ(steps, 1);
    // Without the clock moving, Run above did not count as a next frame. After it, the second Run
    // only asks the Until condition again, which fails at 2.
    Clock::Advance(0.02);
    Routines::Run();
    Routines::Run();
    EXPECT_EQ(steps, 2);
    steps = 10;
    Routines::Run();
    EXPECT_EQ(steps, 11);

    // The body runs up to its first wait before the deactivation, so the counter is 1 already.
    // Reactivating does not resume the routine, and it stays 1.
    owner->StartRoutine(Count(stopped));
    owner->GetObject()->SetActive(false);
    owner->GetObject()->SetActive(true);
    Clock::Advance(0.02);
    Routines::Run();
    EXPECT_EQ(stopped, 1);
}

}  // namespace
}  // namespace halcyon
