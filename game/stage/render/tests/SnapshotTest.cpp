/*
 * Checks how window backgrounds get a blurred picture of the screen or the world, using a device
 * that records its draws. An open background raises a request, the static XUIManager::takeShot; a
 * blur feature on the path of the UI camera or the world camera serves it while a frame is drawn,
 * and the background then shows the result. The order of opening, closing and running frames
 * therefore matters in each test. The evidence is the blur sizes recorded for a given target
 * width.
 */
#include "engine/platform/Files.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/render/Blur.h"
#include "game/stage/render/WindowBackgrounds.h"
#include "game/stage/render/tests/StageTest.h"
#include "ui/window/XUIManager.h"

namespace halcyon::test {
namespace {

class SnapshotTest : public StageTest {
protected:
    // A path's index is the renderer number of a camera. The UI camera below is built with
    // renderer 2 and so runs ofScreen; the world camera reaches ofWorld when it is switched to 4.
    SnapshotTest() {
        const auto pipeline = Make<RenderPipeline>();
        for (int i = 0; i <= 4; ++i) {
            const auto path = Make<RenderPath>();
            if (i == 2) path->AddFeature(ofScreen);
            if (i == 4) path->AddFeature(ofWorld);
            pipeline->AddPath(path);
        }
        RenderPipeline::Use(pipeline);
        ofScreen->blur_mat = ofWorld->blur_mat = Make<Material>(shader);

        stage.camera->GetObject()->SetName("UniqueCamera");
        stage.camera->GetTransform()->SetParent(SceneObject::New("Main")->GetTransform());
        root = Build(R"({"name": "UIRoot", "layer": "UI", "rect": {}, "Canvas": {"camera": "./Eye"},
            "XUIManager": {"mCacheRootGO": "./Root", "mOverlayCanvas": "./", "mUICamera": "./Eye"}, "children": [
                {"name": "Eye", "Camera": {"orthographic": true, "depth": 10, "clearsColor": false, "renderer": 2}},
                {"name": "Root", "rect": {}}]})");
        root->SetName("UIRoot");
        XUIManager::Init();
        manager = XUIManager::TryGetInstance();
    }

    template <class Background>
    Ref<Background> Open() {
        const Ref<SceneObject> object = SceneObject::New("Background", TypeOf<RectTransform>());
        object->GetTransform()->SetParent(root->GetTransform(), false);
        return object->AddComponent<Background>();
    }
    /// Of the last frame's draws into a target of that width.
    std::vector<float> BlurSizes(int width) const {
        // A blur pass is known by its single draw and by the word "reach" in its fragment source.
        // The offset comes from the fixture's shader, which also fits another shader made from the
        // same source.
        std::vector<float> sizes;
        for (const RecordingDevice::Pass& pass : device.Passes())
            if (pass.info.width == width && pass.drawCount == 1 &&
                device.Program(device.Draws()[pass.firstDraw].program).fragmentSource.find("reach") !=
                    std::string::npos)
                sizes.push_back(
                    device
                        .MaterialValue(pass.firstDraw, shader->FindProperty(PropertyId("_BlurSize"))->offset)
                        .x);
        return sizes;
    }

    const std::string source = Files::Read(HALCYON_SOURCE "/sample/builtin/Shader/Vk/PostEffectBlur.shader");
    const Ptr<Shader> shader = Make<Shader>(source);
    const Ptr<UIBlurFeature> ofScreen = Make<UIBlurFeature>();
    const Ptr<SceneBlurFeature> ofWorld = Make<SceneBlurFeature>();
    Ref<SceneObject> root;
    Ref<XUIManager> manager;
};

// Two passes for each iteration, with the size growing by 1 from 2 to 5.
const std::vector<float> kFourIterations{2, 2, 3, 3, 4, 4, 5, 5};

TEST_F(SnapshotTest, TheScreenIsTakenOnceAndShownInTheNextFrame) {
    const Ref<XUIBGUIBlur> background = Open<XUIBGUIBlur>();
    Frames();
    // A quarter of the screen's width: 640 / 4 = 160.
    EXPECT_EQ(BlurSizes(160), kFourIterations);
    EXPECT_FALSE(XUIManager::takeShot);
    // Still transparent in the frame that takes the picture, so it does not cover what is being
    // taken.
    EXPECT_EQ(background->GetColor().a, 0);
    Frames();
    EXPECT_TRUE(BlurSizes(160).empty());
    EXPECT_EQ(background->GetColor().a, 1);
    EXPECT_EQ(background->GetTexture(), manager->uiBlurRt);
}

TEST_F(SnapshotTest, TheWorldIsTakenThroughRendererFour) {
    // At full size the world's passes are 640 wide, which keeps them apart from the screen's at
    // 160.
    ofWorld->blur_down_sample = 0;
    const Ref<XUIBGScreenShot> background = Open<XUIBGScreenShot>();
    // The switch happens on opening, before a frame runs; once the request is served the camera is
    // back at 0.
    EXPECT_EQ(stage.camera->GetRenderer(), 4);
    EXPECT_EQ(background->GetTexture(), manager->sceneBlurRt);
    Frames();
    EXPECT_EQ(BlurSizes(640), kFourIterations);
    EXPECT_TRUE(BlurSizes(160).empty()) << "the first pass has served the request";
    EXPECT_EQ(stage.camera->GetRenderer(), 0);
}

TEST_F(SnapshotTest, AWorldThatIsPausedIsTakenAllTheSame) {
    ofWorld->blur_down_sample = 0;
    // The pause must not hold up the request, or the background would wait for as long as the
    // world stands still.
    CameraManager::GetInstance()->SetRenderPaused(true);
    Open<XUIBGScreenShot>();
    Frames();
    EXPECT_EQ(BlurSizes(640), kFourIterations);
    EXPECT_FALSE(XUIManager::takeShot);
    EXPECT_EQ(stage.camera->GetRenderer(), 0);
}

TEST_F(SnapshotTest, ARequestThatCannotBeServedStaysUntilABackgroundGoes) {
    LogRecorder log;
    // Without a material neither feature can blur, so the request is still there after two frames.
    // Disabling the one open background withdraws it and gives the camera its renderer back.
    ofScreen->blur_mat = ofWorld->blur_mat = nullptr;
    const Ref<XUIBGScreenShot> background = Open<XUIBGScreenShot>();
    Frames(2);
    EXPECT_TRUE(XUIManager::takeShot);
    background->SetEnabled(false);
    EXPECT_FALSE(XUIManager::takeShot);
    EXPECT_EQ(stage.camera->GetRenderer(), 0);
    EXPECT_NE(log.Take().find("XUIManager.takeShot wrong: UIRoot"), std::string::npos);
}

TEST_F(SnapshotTest, AWindowThatClosesLeavesTheRequestToTheOneThatReplacesIt) {
    const Ref<XUIBGUIBlur> closing = Open<XUIBGUIBlur>();
    Frames(2);
    // Raises a new request while the first background is still enabled. Closing that one must not
    // withdraw it, since another background still waits: one frame takes the picture, the next
    // shows it.
    const Ref<XUIBGUIBlur> opening = Open<XUIBGUIBlur>();
    closing->SetEnabled(false);
    Frames(2);
    EXPECT_EQ(opening->GetColor().a, 1);
}

TEST_F(SnapshotTest, AFrozenBackgroundKeepsItsCopyAndLeavesNothing) {
    int living = 0;
    for (int i = 0; i < 100; ++i) {
        const Ref<XUIBGUIBlurNoRefresh> background = Open<XUIBGUIBlurNoRefresh>();
        Frames(2);
        const Ptr<Texture> copy = background->GetTexture();
        // A texture apart from uiBlurRt, so later shots into that one cannot change it.
        ASSERT_TRUE(copy && copy != manager->uiBlurRt);
        background->OnRefresh();
        ASSERT_EQ(background->GetTexture(), copy);
        background->GetObject()->DestroyNow();
        // By the eleventh round, things made once and kept exist already, so the count must not
        // have grown after the other 89.
        if (i == 10) living = device.LivingThings();
    }
    EXPECT_EQ(device.LivingThings(), living);
    EXPECT_TRUE(manager->RefreshCallbacks.IsEmpty());
}

TEST_F(SnapshotTest, AnotherSizeOfTheScreenIsTakenAnew) {
    const Ref<XUIBGUIBlurNoRefresh> frozen = Open<XUIBGUIBlurNoRefresh>();
    // Ties the rectangle to its parent's size, so that it changes along with the screen.
    frozen->GetRectTransform().SetAnchorMax({1, 1});
    Frames(2);
    // Holding the old texture also keeps its address from being used again, which would spoil the
    // comparison below.
    const Ptr<Texture> old = frozen->GetTexture();
    Screen::SetSize(320, 360);
    Frames();
    // A quarter again: 320 / 4 = 80.
    EXPECT_EQ(BlurSizes(80), kFourIterations);
    Frames();
    EXPECT_TRUE(frozen->GetTexture() && frozen->GetTexture() != old);
    EXPECT_EQ(frozen->GetColor().a, 1);
    Frames();
    EXPECT_TRUE(BlurSizes(80).empty());
}

TEST_F(SnapshotTest, BlurringInPlaceNeedsItsShader) {
    RenderPipeline::GetPath(0)->AddFeature(Make<PostEffectBlur>());
    Frames();
    EXPECT_TRUE(device.Draws().empty());
    // The feature failed to find its shader in the frame before, and must try again once the file
    // is there.
    OpenTestFiles({{"Shader/Vk/PostEffectBlur.shader", source}});
    Frames();
    EXPECT_EQ(BlurSizes(640), kFourIterations);
}

}  // namespace
}  // namespace halcyon::test
