#include "assets/facade/ResFacade.h"
#include "assets/load/XResourceLoader.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "framework/transform/GameView.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/tests/DisplayTest.h"
#include "ui/hud/UIRoot.h"

namespace halcyon::test {

/// With a HUD that shows the numbers of fights.
class NumbersTest : public DisplayTest {
protected:
    void SetUp() override {
        DisplayTest::SetUp();
        const Ref<SceneObject> container = SceneObject::New("Numbers", TypeOf<RectTransform>());
        const Ref<Camera> camera = GameView::GetWorldCamera();
        camera->GetTransform()->SetPosition({0, 10, 0});
        container->AddComponent<Canvas>()->SetCamera(camera);
        container->GetTransform()->AsRect()->SetSizeDelta({1920, 1080});
        UIRoot::GetInstance()->m_FloatDigitContainer = container->GetTransform();
        FloatDigitManager::DestroyInstance();  // an earlier one knows another HUD
    }
    void TearDown() override {
        FloatDigitManager::DestroyInstance();
        DisplayTest::TearDown();
    }
};

TEST_F(NumbersTest, NoneIsShownByWhatAReplacedBundleMade) {
    const Ref<FloatDigitManager> numbers = FloatDigitManager::GetInstance();
    const Ref<SceneObject> idle = numbers->GetNodeGameObject(), taken = numbers->GetNodeGameObject();
    numbers->ReleaseNodeGameObject(idle);
    const std::string path = "UI/FloatDigit/UIFloatDigitText.prefab";
    const Ptr<ObjectTemplate> old = ResFacade::LoadPrefabByPath(path);
    const auto loader = XResourceLoader::GetInstance();
    loader->ReopenBundle(*loader->GetBundleName(path));
    FramesUntil([&] { return ResFacade::LoadPrefabByPath(path) != old; });
    const Ref<SceneObject> present = numbers->GetNodeGameObject();
    EXPECT_NE(present, idle);
    numbers->ReleaseNodeGameObject(taken);
    EXPECT_NE(numbers->GetNodeGameObject(), taken);
    numbers->ReleaseNodeGameObject(present);
    EXPECT_EQ(numbers->GetNodeGameObject(), present);
}

HALCYON_LUA_FIXTURE(NumbersTest);

}  // namespace halcyon::test
