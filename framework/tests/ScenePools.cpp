/*
 * Lets Lua cases and one C++ test try out the object pools on a small prefab. A script can switch
 * to SlowTemplates, whose loads stay pending until templatesArrive is called, and count the loads
 * that are alive in between. The two components report from inside their enabling and disabling
 * hooks.
 */
#include "engine/asset/tests/TestContent.h"
#include "engine/object/ClassBuilder.h"
#include "framework/objectpool/PoolLease.h"
#include "framework/objectpool/TemplateSource.h"
#include "framework/tests/ScriptTest.h"

namespace halcyon::test {
namespace {

/// Hands its hooks to a script.
class HookCaller final : public Component {
    HALCYON_CLASS(HookCaller, Component)
public:
    Callback<void()> onEnabled, onDisabled;

protected:
    void OnEnabled() override { onEnabled(); }
    void OnDisabled() override { onDisabled(); }
};
HALCYON_DESCRIBE(HookCaller) {
    type.Property("onEnabled", &HookCaller::onEnabled).Property("onDisabled", &HookCaller::onDisabled);
}

/// Hands itself to a script as it wakes, from its first time on.
class WakingBox final : public Component {
    HALCYON_CLASS(WakingBox, Component)
public:
    // Static because an object may wake while it is being made, before a script has it in hand to
    // set a callback on it.
    static inline Callback<void(Ref<SceneObject>)> onWake;

protected:
    void OnEnabled() override { onWake(GetObject()); }
};
HALCYON_DESCRIBE(WakingBox) {
    type.Property("onWake", &WakingBox::onWake);
}

/// Templates that arrive when the test says so.
class SlowTemplates final : public TemplateSource {
public:
    // Its lifetime is the count: loading rises and falls with the objects, while Stop only counts
    // the call. The source must outlive it.
    struct OneLoading final : Loading {
        explicit OneLoading(SlowTemplates& source) : source(source) { ++source.loading; }
        ~OneLoading() override { --source.loading; }
        // All loads share one flag, so they are done together.
        bool IsDone() override { return source.arrived; }
        void Stop() override { ++source.stopped; }
        SlowTemplates& source;
    };
    // Loading at once does not wait for arrived.
    Ptr<ObjectTemplate> Load(const std::string& path) override { return Assets::Load<ObjectTemplate>(path); }
    Ptr<Loading> LoadAsync(const std::string&) override { return Make<OneLoading>(*this); }

    bool arrived = false;
    int loading = 0, stopped = 0;
};

class ScenePools : public ScriptTest {
protected:
    void SetUp() override {
        ScriptTest::SetUp();
        // The base comes first, since it makes the m_State that the globals below go into.
        m_Content = OpenTestFiles(
            {{"Box.prefab", R"({"name": "Box", "transform": {"position": [1, 2, 3], "scale": [2, 2, 2]}})"}});
        m_State->SetGlobal("copyOf", Callback<Ref<SceneObject>(Ref<SceneObject>)>(
                                         [](Ref<SceneObject> object) { return object->Copy(); }));
        m_State->SetGlobal("loadSlowly", Callback<void()>([this] { TemplateSource::Use(&m_Slow); }));
        m_State->SetGlobal("templatesArrive", Callback<void()>([this] { m_Slow.arrived = true; }));
        m_State->SetGlobal("countLoads", Callback<int()>([this] { return m_Slow.loading; }));
        m_State->SetGlobal("GameObjectPoolsOfTest", World::FindAll<GameObjectPools>(true).front());
    }
    void TearDown() override {
        // The source goes back before m_Slow dies with the fixture. The content is unloaded last,
        // when the base has cleared the world that uses it.
        TemplateSource::Use(nullptr);
        ScriptTest::TearDown();
        m_Content->Unload(true);
    }

    Ptr<Bundle> m_Content;
    SlowTemplates m_Slow;
};
HALCYON_LUA_FIXTURE(ScenePools);

TEST_F(ScenePools, AnOldLeaseReachesNothing) {
    Ref<SceneObject> box = PoolManager::LoadGameObject("Box.prefab");
    // Both copies stand for one loan, so giving back through one ends the other.
    PoolLease old(box), same = old;
    EXPECT_EQ(old.Get(), box);
    old.GiveBack();
    EXPECT_FALSE(same);
    // The pool hands out the very same object again, so comparing objects could not tell the old
    // loan from the new one.
    EXPECT_EQ(PoolManager::LoadGameObject("Box.prefab"), box);
    EXPECT_FALSE(same);
    // A late return through the ended lease must leave the new loan alone, so the box stays
    // active.
    same.GiveBack();
    EXPECT_TRUE(box->IsActiveInHierarchy());
}

}  // namespace
}  // namespace halcyon::test
