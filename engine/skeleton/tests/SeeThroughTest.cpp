/*
 * Draws a doll at half alpha and reads pixels back, to check that its slots fade as one picture.
 * Blended one by one, the red body would shine through the blue shirt.
 */
#include "engine/asset/tests/TestContent.h"
#include "engine/render/tests/GlTest.h"
#include "engine/render/tests/WorldStage.h"
#include "engine/skeleton/SkeletonRenderer.h"

namespace halcyon {

using SeeThroughTest = GlTest;

/// A blue shirt covers the right half of a red body.
TEST_F(SeeThroughTest, NoSlotShowsThoseBehindIt) {
    const Ptr<Bundle> files =
        OpenTestFiles({{"red.png", EncodePng(Picture(400, 400, {255, 0, 0}))},
                       {"blue.png", EncodePng(Picture(200, 400, {0, 0, 255}))},
                       {"Doll.asset", R"({"class": "SkeletonAsset", "bones": [{"name": "root"}],
                           "slots": [{"name": "body", "bone": "root", "attachment": "body"},
                                     {"name": "shirt", "bone": "root", "attachment": "shirt"}],
                           "skins": [{"attachments": [
                               {"slot": "body", "sprite": "red.png"},
                               {"slot": "shirt", "sprite": "blue.png", "position": [1000, 0]}]}]})"}});
    const WorldStage stage;
    // Over black, half alpha leaves 255 at about 128.
    stage.camera->SetBackground({0, 0, 0, 1});
    const auto doll = stage.Add<SkeletonRenderer>();
    doll->SetAsset(Assets::Load<SkeletonAsset>("Doll.asset"));
    const auto block = Make<PropertyBlock>();
    block->SetFloat(PropertyId("_Alpha"), 0.5f);
    doll->SetPropertyBlock(block.Get());

    m_Renderer->DrawFrame();
    const Picture shot = Shot();
    // Both points lie 6 pixels beside the middle, where the shirt's left edge runs: one on the
    // bare body, one on the shirt.
    const Color32 body = shot.At(kSide / 2 - 6, kSide / 2), shirt = shot.At(kSide / 2 + 6, kSide / 2);
    EXPECT_TRUE(std::abs(body.r - 128) < 3 && body.b == 0) << int(body.r) << " " << int(body.b);
    // Separate blending would leave about 64 of red here, a half of the body's half.
    EXPECT_TRUE(shirt.r == 0 && std::abs(shirt.b - 128) < 3) << int(shirt.r) << " " << int(shirt.b);
    files->Unload(true);
}

}  // namespace halcyon
