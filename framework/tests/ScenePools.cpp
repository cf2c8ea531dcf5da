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

/// Templates that arrive when the test says so.
class SlowTemplates final : public TemplateSource {
public:
    struct OneLoading final : Loading {
        explicit OneLoading(SlowTemplates& source) : source(source) { ++source.loading; }
        ~OneLoading() override { --source.loading; }
        bool IsDone() override { return source.arrived; }
        void Stop() override { ++source.stopped; }
        SlowTemplates& source;
    };
    Ptr<ObjectTemplate> Load(const std::string& path) override { return Assets::Load<ObjectTemplate>(path); }
    Ptr<Loading> LoadAsync(const std::string&) override { return Make<OneLoading>(*this); }

    bool arrived = false;
    int loading = 0, stopped = 0;
};

constexpr Snippet kPools[] = {
    {"TheLastOneGivenBackIsTakenFirst", R"lua(
        local a, b = take(), take()
        assert(a ~= b and a.activeInHierarchy and a.transform.parent == nil)
        give(a)
        give(b)
        assert(not b.activeInHierarchy and b.transform.parent.object.name == "Box.prefab")
        assert(take() == b and take() == a)
        assert(pool().countAll == 2 and pool().countActive == 2 and pool().countInactive == 0))lua"},
    {"TakingRestoresThePlacement", R"lua(
        local box = take()
        assert(box.transform.localScale == Vector3(2, 2, 2) and box.transform.position == Vector3(1, 2, 3))
        box.transform.localScale = Vector3(1, 1, 1)
        box.transform.localEulerAngles = Vector3(0, 90, 0)
        box.name = "changed"
        give(box)
        assert(take() == box and box.transform.position == Vector3() and box.transform.localScale == Vector3(2, 2, 2))
        assert(box.transform.localEulerAngles == Vector3() and box.name == "changed"))lua"},
    {"GivingBackTwiceIsHarmless", R"lua(
        local box = take()
        give(box)
        give(box)
        assert(pool().countInactive == 1)
        give(nil)
        assert(logged() == "PoolObject DestroyObject NULL GameObject:\n"))lua"},
    {"MisusedMarkersAreReported", R"lua(
        local marker = take():GetComponent("ReuseGameObject")
        assert(marker.PrefabPath == "Box.prefab" and not marker.IsReleased and marker:IsCreateByPool())
        marker:Init("Other.prefab", pool())
        marker:Get()
        marker:Release()
        marker:Release()
        PoolManager.DEBUG = false
        marker:Release()
        PoolManager.DEBUG = true
        assert(logged() == "ReuseGameObject Can Not Be Init More Than Once!\nReuseGameObject May Get More Than Once\n"
            .. "ReuseGameObject May Release More Than Once\n"))lua"},
    {"PooledObjectsBelowAreRescued", R"lua(
        local plain, outer, inner = SceneObject.New("plain"), take(), take()
        outer.transform:SetParent(plain.transform)
        inner.transform:SetParent(outer.transform)
        inner:SetActive(false)
        give(plain)
        frame()
        assert(ObjectIsNull(plain) and pool().countInactive == 2 and inner.transform.parent == outer.transform.parent))lua"},
    {"AMissingTemplateGivesNothing", R"lua(
        assert(PoolManager.LoadGameObject("none.prefab") == nil)
        assert(logged() == "Can not CreateGameObject From Pool:none.prefab\n")
        wait(119)
        assert(PoolManager.HasGameObjectPool("none.prefab"))
        wait(3)
        assert(not PoolManager.HasGameObjectPool("none.prefab")))lua"},
    {"APoolKeepsAHundredAndOne", R"lua(
        local boxes = {}
        for i = 1, 102 do boxes[i] = take() end
        for i = 1, 102 do give(boxes[i]) end
        frame()
        assert(ObjectIsNull(boxes[102]) and pool().countInactive == 101 and pool().countAll == 101))lua"},
    {"IdleObjectsAndEmptyPoolsEnd", R"lua(
        local box, user = take(), take()
        give(box)
        wait(119)
        assert(not ObjectIsNull(box))
        wait(2)
        assert(ObjectIsNull(box) and pool().countAll == 1 and pool().countInactive == 0)
        wait(300)
        assert(pool())  -- one is in use
        give(user)
        wait(121)
        wait(118)
        assert(ObjectIsNull(user) and pool())
        wait(4)
        assert(not pool())
        assert(take()))lua"},
    {"AnIdleObjectDestroyedByOthersCountsOnce", R"lua(
        local user, box = take(), take()
        give(box)
        box:DestroyNow()
        assert(pool().countAll == 1)
        wait(260)
        assert(pool() and pool().countAll == 1 and pool().countInactive == 0)
        give(user)
        user:DestroyNow()
        assert(take() == nil and logged() == "从对象池Cache中取出NULL对象:Box.prefab\n" and take()))lua"},
    {"APoolDestroyedByOthersIsMadeAnew", R"lua(
        local box = take()
        pool().object:DestroyNow()
        give(box)
        frame()
        assert(ObjectIsNull(box) and logged() == "找不到改对象的对象池，直接销毁:Box.prefab\n")
        box = take()
        pool().object:DestroyNow()
        local other = take()
        give(box)  -- it moves to the new pool
        assert(pool().countAll == 2 and take() == box))lua"},
    {"ACopyOfATakenObjectCanBeGivenBack", R"lua(
        local copy = copyOf(take())
        assert(pool().countAll == 2)
        give(copy)
        assert(pool().countInactive == 1 and take() == copy)
        local sleeping = take()
        sleeping:SetActive(false)
        copy = copyOf(sleeping)  -- it never wakes
        give(copy)
        frame()
        assert(ObjectIsNull(copy) and pool().countAll == 3))lua"},
    {"DelayedGiveBacks", R"lua(
        local a, b, inner = take(), take(), take()
        inner.transform:SetParent(a.transform)
        for delay, box in pairs {[1] = a, [1.5] = inner, [3] = b} do pools():DestroyObject(box, delay) end
        wait(2)
        assert(pool().countInactive == 2 and b.activeInHierarchy)
        give(b)
        assert(take() == b)
        wait(2)
        assert(b.activeInHierarchy)  -- its wait was over with the first give-back
        pools():DestroyObject(b, 0)
        assert(pool().countInactive == 3)
        pools():DestroyObject(take().transform)
        pools():DestroyObject(take().transform, 5)
        pools().object:GetComponent("GameObjectDelayRelease"):ReleaseAllNow()
        assert(pool().countInactive == 3))lua"},

    // Queued gets
    {"AQueuedGetAnswersInALaterTick", R"lua(
        local got = {}
        local function note(box) got[#got + 1] = box end
        PoolManager.LoadGameObjectAsync("Box.prefab", note)
        frame()
        while #got == 0 and os.clock() < 60 do frame() end  -- the template comes from the open bundle
        assert(#got == 1 and got[1].activeInHierarchy)
        local request = PoolManager.LoadGameObjectAsync("Box.prefab", note)
        assert(#got == 1 and request.IsDone and not request.IsStoped)
        PoolManager.Tick()
        assert(#got == 2)
        PoolManager.LoadGameObjectAsync("none.prefab", function(box) got = box end)
        frame()
        assert(got == nil and logged():find("Can not CreateGameObject")))lua"},
    {"TenTemplatesLoadAtOnceInEachQueue", R"lua(
        loadSlowly()
        local calls = ""
        for i = 1, 11 do PoolManager.LoadGameObjectAsync("Box" .. i .. ".prefab", function() calls = calls .. "n" end) end
        PoolManager.LoadGameObjectAsyncHigh("High.prefab", function() calls = calls .. "h" end)
        PoolManager.Tick()
        assert(countLoads() == 11 and calls == "")
        templatesArrive()
        PoolManager.Tick()
        assert(calls == ("n"):rep(10) .. "h", calls)
        PoolManager.Tick()
        assert(calls == ("n"):rep(10) .. "hn", calls)
        logged())lua"},
    {"AStoppedRequestNeverAnswers", R"lua(
        loadSlowly()
        local function never() error("it was stopped") end
        local loading = PoolManager.LoadGameObjectAsync("Box.prefab", never)
        PoolManager.Tick()
        loading:StopRequest()
        PoolManager.LoadGameObjectAsync("Box.prefab", never):StopRequest()
        assert(loading.IsDone and loading.IsStoped and countLoads() == 0)
        templatesArrive()
        PoolManager.Tick())lua"},
    {"CompletionsMayFailStopAndAsk", R"lua(
        local calls, victim = "", nil
        local function ask(answer) return PoolManager.LoadGameObjectAsync("Box.prefab", answer) end
        take()
        ask(function() error("broken completion") end)
        ask(function(box)
            calls = calls .. "a"
            victim:StopRequest()
            give(box)
            ask(function() calls = calls .. "c" end)
        end)
        victim = ask(function() calls = calls .. "b" end)
        PoolManager.Tick()
        assert(calls == "a", calls)
        PoolManager.Tick()
        assert(calls == "ac" and logged():find("^GameObject LoadComplete Callback Error:\n.*broken completion")))lua"},

    // From inside the hooks of the object itself
    {"AnObjectMayGiveItselfBackAsItWakes", R"lua(
        local box = take()
        local hooks = box:AddComponent(HookCaller)
        give(box)
        hooks.onEnabled = function() give(box) end
        assert(take() == nil and pool().countInactive == 1)
        hooks.onEnabled = nil
        assert(take() == box))lua"},
    {"AnObjectMayDestroyItselfOrTakeAnotherAsItGoes", R"lua(
        local box, other = take(), nil
        local hooks = box:AddComponent(HookCaller)
        hooks.onDisabled = function() other = take(); give(box) end
        give(box)
        assert(other and other ~= box and pool().countInactive == 1)
        assert(take() == box)
        hooks.onDisabled = function() box:DestroyNow() end
        give(box)
        assert(ObjectIsNull(box) and pool().countInactive == 0 and pool().countAll == 1))lua"},
};

class ScenePools : public ScriptTest {
protected:
    void SetUp() override {
        ScriptTest::SetUp();
        m_Content = OpenTestFiles(
            {{"Box.prefab", R"({"name": "Box", "transform": {"position": [1, 2, 3], "scale": [2, 2, 2]}})"}});
        m_State->SetGlobal("copyOf", Callback<Ref<SceneObject>(Ref<SceneObject>)>(
                                         [](Ref<SceneObject> object) { return object->Copy(); }));
        m_State->SetGlobal("loadSlowly", Callback<void()>([this] { TemplateSource::Use(&m_Slow); }));
        m_State->SetGlobal("templatesArrive", Callback<void()>([this] { m_Slow.arrived = true; }));
        m_State->SetGlobal("countLoads", Callback<int()>([this] { return m_Slow.loading; }));
        m_State->Run(R"lua(
            function take() return PoolManager.LoadGameObject("Box.prefab") end
            function give(box) PoolManager.DestroyObject(box) end
            function pools() return GameObjectPoolsOfTest end
            function pool() return pools():GetGameObjectPool("Box.prefab") end
            function wait(seconds) frame(0.25, seconds * 4) end
            TimeFacade.CallFrame(PoolManager.Tick))lua",
                     "set-up");
        m_State->SetGlobal("GameObjectPoolsOfTest", World::FindAll<GameObjectPools>(true).front());
    }
    void TearDown() override {
        TemplateSource::Use(nullptr);
        ScriptTest::TearDown();
        m_Content->Unload(true);
    }

    Ptr<Bundle> m_Content;
    SlowTemplates m_Slow;
};
TEST_P(ScenePools, Hold) {
    m_State->Run(GetParam().text, GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(, ScenePools, testing::ValuesIn(kPools), NameOfSnippet);

TEST_F(ScenePools, AnOldLeaseReachesNothing) {
    Ref<SceneObject> box = PoolManager::LoadGameObject("Box.prefab");
    PoolLease old(box), same = old;
    EXPECT_EQ(old.Get(), box);
    old.GiveBack();
    EXPECT_FALSE(same);
    EXPECT_EQ(PoolManager::LoadGameObject("Box.prefab"), box);
    EXPECT_FALSE(same);
    same.GiveBack();
    EXPECT_TRUE(box->IsActiveInHierarchy());
}

}  // namespace
}  // namespace halcyon::test
