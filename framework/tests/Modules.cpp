/*
 * Gives scripts three classes with which to drive the lives of modules and singletons. FakeModule
 * passes its hooks on to a callback, while PlainService and SceneService look themselves up from
 * inside their own hooks.
 */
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
    // Static and not set back here, so it counts over all instances.
    static inline int made = 0;
    PlainService() { ++made; }

protected:
    void Init() override { EXPECT_EQ(GetInstance(), Ptr<PlainService>(this)); }
    void OnDestroy() override {
        // The instance must still be found while it ends, and asking for its end once more from
        // here must do no harm.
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
    // Weighs ten so that the hooks can be told apart: one creation, one enabling and one Init that
    // find the instance give 1 + 1 + 10 = 12.
    void Init() override { steps += 10 * (GetInstance().Get() == this); }
};
HALCYON_DESCRIBE(SceneService) {
    DescribeSingleton(type).ReadOnly("steps", &SceneService::steps);
}

}  // namespace
}  // namespace halcyon::test
