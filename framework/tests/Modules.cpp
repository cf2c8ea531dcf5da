#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "framework/modules/TSingleton.h"
#include "framework/modules/XSingletonBehavior.h"
#include "framework/tests/ScriptTest.h"

namespace halcyon::test {
namespace {

class FakeModule final : public BaseModule {
    HALCYON_CLASS(FakeModule, BaseModule)
public:
    Callback<void(const std::string& step)> onStep;

protected:
    void OnInit() override { onStep("init"); }
    void OnRegist() override { onStep("regist"); }
    void OnDestroy() override { onStep("destroy"); }
};
HALCYON_DESCRIBE(FakeModule) {
    type.Constructor<>().Property("onStep", &FakeModule::onStep);
}

/// Both ask for themselves while they are made and while they end.
class PlainService final : public TSingleton<PlainService> {
    HALCYON_CLASS(PlainService, Counted)
public:
    static inline int made = 0;
    PlainService() { ++made; }

protected:
    void Init() override { EXPECT_EQ(GetInstance(), Ptr<PlainService>(this)); }
    void OnDestroy() override {
        EXPECT_TRUE(HasInstance());
        DestroyInstance();
    }
};
HALCYON_DESCRIBE(PlainService) {
    DescribeSingleton(type).ReadOnly("made", &PlainService::made);
}

class SceneService final : public XSingletonBehavior<SceneService> {
    HALCYON_CLASS(SceneService, Component)
public:
    int steps = 0;

protected:
    void OnCreated() override { steps += GetInstance().Get() == this; }
    void OnEnabled() override { steps += GetInstance().Get() == this; }
    void Init() override { steps += 10 * (GetInstance().Get() == this); }
};
HALCYON_DESCRIBE(SceneService) {
    DescribeSingleton(type).ReadOnly("steps", &SceneService::steps);
}

constexpr Snippet kModules[] = {
    {"ModulesAreInitialisedOnceInTheirOrder", R"lua(
        local manager, calls = ModuleManager(), ""
        local function add(name)
            local module = FakeModule()
            module.onStep = function(step)
                calls = calls .. name .. ":" .. step .. " "
                if name == "A" and step == "init" then add("C") end
            end
            manager:AddModule(name, module)
            return module
        end
        local a, b = add("B"), add("A")
        assert(manager:GetModule("A") == b and manager:GetModule("X") == nil and a.name == "FakeModule")
        manager:InitModule()
        manager:InitModule()
        a:Init()
        assert(calls == "B:init B:regist A:init A:regist C:init C:regist ", calls)
        fails("There is a module A already", function() manager:AddModule("A", a) end)
        assert(manager:GetModule("A") == b)
        manager:RemoveModule("A")
        manager:RemoveModule("X")
        assert(manager:GetModule("A") == nil)
        a:Destroy()
        assert(calls:find("B:destroy")))lua"},
    {"AFailingModuleStopsTheOthers", R"lua(
        local manager, calls = ModuleManager(), 0
        for i = 1, 2 do
            local module = FakeModule()
            module.onStep = function() calls = calls + 1; if calls == 1 then error("broken module") end end
            manager:AddModule(tostring(i), module)
        end
        fails("broken module", function() manager:InitModule() end)
        manager:InitModule()
        assert(calls == 3))lua"},
    {"PlainSingletons", R"lua(
        assert(not PlainService.HasInstance())
        PlainService.DestroyInstance()
        local service = PlainService.Instance
        assert(service == PlainService.GetInstance() and PlainService.HasInstance() and PlainService.made == 1)
        PlainService.DestroyInstance()
        assert(not PlainService.HasInstance() and PlainService.Instance ~= service and PlainService.made == 2)
        PlainService.DestroyInstance())lua"},
    {"SingletonsInTheScene", R"lua(
        local service = SceneService.Instance
        assert(service == SceneService.GetInstance() and service == SceneService.CreateInstance())
        assert(service.steps == 12 and service.object.name == "SceneService" and service.object.activeInHierarchy)
        fails("XSingleton Error,more than one instance:SceneService",
            function() XFacade.xEngineGO:AddComponent(SceneService) end)
        SceneService.DestroyInstance()
        SceneService.DestroyInstance()
        assert(ObjectIsNull(service) and SceneService.Instance.steps == 12))lua"},
};
HALCYON_SCRIPT_TESTS(Modules, kModules);

}  // namespace
}  // namespace halcyon::test
