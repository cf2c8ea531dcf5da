/*
 * Extends the display fixture with a 1920 by 1080 canvas on the world camera, which the HUD takes
 * as its container for floating numbers, and offers the result to Lua tests.
 */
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
        // The manager has to go before the base class removes the actors and checks the pools.
        FloatDigitManager::DestroyInstance();
        DisplayTest::TearDown();
    }
};

HALCYON_LUA_FIXTURE(NumbersTest);

}  // namespace halcyon::test
