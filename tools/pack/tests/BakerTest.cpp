/*
 * Compares an animation baked into a mesh, a material and stored bone matrices with the same
 * skeleton posed live, by drawing one of them at a time and counting the pixels that differ. The
 * fixture bakes the sample's files, opens the resulting bundle and puts both renderers before one
 * camera; the tests then set the same clip and time on both sides. The last test compares no
 * pictures and checks which recipes Bake takes.
 */
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/tests/GlTest.h"
#include "engine/skeleton/GPUAnimationAsset.h"
#include "engine/skeleton/tests/SkeletonStage.h"
#include "tools/pack/Baker.h"
#include "tools/pack/Pieces.h"
#include "tools/pack/PlannedBundle.h"

namespace halcyon {
namespace {

/// The sample's Puddle, live and baked, before a camera.
class PuddleTest : public GlTest {
protected:
    void SetUp() override {
        GlTest::SetUp();
        if (IsSkipped()) return;
        Problems problems;
        // The files go into the second bundle and the first stays empty, so the baking has to
        // leave Baked.mesh and the rest in the one bundle that is opened.
        std::vector<PlannedBundle> bundles(2);
        for (const ContentFile& file :
             FindContent({HALCYON_SOURCE "/sample", HALCYON_BUILD "/made"}, "content"))
            if (file.path.starts_with("Monster/Puddle/")) bundles[1].Add(file, Pieces(), problems);
        BakeRecipes(bundles, problems);
        ASSERT_EQ(problems.GetAll(), std::vector<std::string>());
        m_Bundle = bundles[1].Open();

        const Ref<Camera> camera = SceneObject::New("Camera")->AddComponent<Camera>();
        camera->GetTransform()->SetPosition({0, 0.6f, -5});
        camera->SetOrthographic(true);
        camera->SetOrthographicSize(0.8f);
        m_Live = SceneObject::New("Live")->AddComponent<SkeletonRenderer>();
        m_Live->SetAsset(Assets::Load<SkeletonAsset>("Monster/Puddle/Puddle.asset"));
        m_Baked = SceneObject::New("Baked")->AddComponent<MeshRenderer>();
        m_Baked->SetMesh(Assets::Load<Mesh>("Monster/Puddle/Baked.mesh"));
        m_Baked->SetSharedMaterial(Assets::Load<Material>("Monster/Puddle/Baked.mat"));
        m_Clips = Assets::Load<GPUAnimationAsset>("Monster/Puddle/Baked.asset");
    }
    void TearDown() override {
        // The objects go first, since they show assets of the bundle. There is no bundle if SetUp
        // stopped early.
        World::Clear();
        if (m_Bundle) m_Bundle->Unload(true);
    }

    Picture ShotOf(Ref<Renderer> shown) {
        m_Live->SetEnabled(shown == m_Live);
        m_Baked->SetEnabled(shown == m_Baked);
        m_Renderer->DrawFrame();
        return Shot();
    }
    // A pixel counts if red, green and blue are off by more than 12 together: 4 + 4 + 4 passes as
    // the same, 5 + 4 + 4 does not. b must hold as many texels as a.
    static int CountDifferences(const Picture& a, const Picture& b) {
        int count = 0;
        for (std::size_t i = 0; i < a.texels.size(); ++i) {
            const Color32 x = a.texels[i], y = b.texels[i];
            count += std::abs(x.r - y.r) + std::abs(x.g - y.g) + std::abs(x.b - y.b) > 12;
        }
        return count;
    }

    static constexpr int kEdgePixels = 8;
    Ptr<Bundle> m_Bundle;
    Ref<SkeletonRenderer> m_Live;
    Ref<MeshRenderer> m_Baked;
    Ptr<GPUAnimationAsset> m_Clips;
};

TEST_F(PuddleTest, BakedEqualsLive) {
    // At 30 frames a second 0.11 s is 3.3, so frame 3, far enough from the next one for rounding
    // not to matter. In clip 1, 0.91 s is 27.3, which loops round to 9. A pausedAt of 15 wins over
    // the time, and 9 s into a clip that does not loop shows its end.
    const struct {
        int clip;
        float elapsed, pausedAt;
        bool loops;
        int frame;
    } cases[] = {{1, 0.11f, -1, true, 3},  {1, 0.91f, -1, true, 9},   {1, 0.11f, 15, true, 15},
                 {0, 1.81f, -1, true, 54}, {2, 0.71f, -1, false, 21}, {2, 9, -1, false, 27}};
    Picture before = ShotOf(nullptr);
    for (const auto& test : cases) {
        const auto& clip = m_Clips->clips.at(std::size_t(test.clip));
        SCOPED_TRACE(clip.name + " " + std::to_string(test.frame));
        Material& material = *m_Baked->GetMaterial();
        material.SetVector(PropertyId("_AnimParams"),
                           {float(clip.startIndex), float(clip.length), clip.frameRate, 0});
        // The start is set back by elapsed, so the test need not wait for the clip to run.
        material.SetVector(PropertyId("_PlayParams"),
                           {float(Clock::Time()) - test.elapsed, test.pausedAt, float(test.loops), 0});
        m_Live->GetTracks()->SetAnimation(0, clip.name, false);
        m_Live->Advance(float(test.frame) / clip.frameRate);

        const Picture live = ShotOf(m_Live);
        // exchange hands over the former picture and keeps the new one; the first row is compared
        // with the empty background. A live renderer that shows nothing or stands still fails
        // here.
        EXPECT_GT(CountDifferences(live, std::exchange(before, live)), 10 * kEdgePixels);
        EXPECT_LE(CountDifferences(live, ShotOf(m_Baked)), kEdgePixels);
        EXPECT_GE(m_Baked->GetBounds().max.y + 1e-4f, m_Live->GetBounds().max.y);

        const auto& bone = clip.SkeletonDatas.at(3);
        const auto& place = bone.localToWorldMatrix.at(std::size_t(std::min(test.frame, clip.length - 1)));
        const Skeleton& skeleton = *m_Live->GetSkeleton();
        const Vector2 point =
            skeleton.GetBonePlaces()[std::size_t(skeleton.FindBone(bone.skeletonName))].Point({1000, 2000});
        // Baked places are in units a thousandth of the skeleton's: its point (1000, 2000) is (1,
        // 2) here, hence the factors 1 and 2 and the division.
        EXPECT_NEAR(place[0] + 2 * place[1] + place[2], point.x / 1000, 1e-3);
        EXPECT_NEAR(place[3] + 2 * place[4] + place[5], point.y / 1000, 1e-3);
    }
}

TEST_F(PuddleTest, BothShadersKnowEveryColourProperty) {
    m_Live->GetTracks()->SetAnimation(0, "idle", true);
    m_Live->PoseNow();
    m_Baked->GetMaterial()->SetVector(PropertyId("_PlayParams"), {0, 0, 1, 0});
    const Picture plain = ShotOf(m_Live);
    const struct {
        const char* name;
        Vector4 value;
        int mostDifferences = kEdgePixels;
    } cases[] = {
        {"_Color", {1, 0.2f, 0.2f, 1}},
        {"_AddColor", {1, 1, 1, 1}},
        {"_Alpha", {0.5f}, 100},  // the live one's parts cover each other then, up to their soft edges
        {"_BlendAmount", {0.8f}}};
    for (const auto& [name, value, mostDifferences] : cases) {
        const auto block = Make<PropertyBlock>();
        block->SetTexture(PropertyId("_BlendTex"), Texture::Plain({255, 0, 255}));
        block->SetVector(PropertyId(name), value);
        m_Live->SetPropertyBlock(block.Get());
        m_Baked->SetPropertyBlock(block.Get());
        // If both shaders ignored a property, their pictures would agree, so the live one has to
        // change first.
        EXPECT_GT(CountDifferences(ShotOf(m_Live), plain), 500) << name;
        const Picture live = ShotOf(m_Live);
        EXPECT_LE(CountDifferences(live, ShotOf(m_Baked)), mostDifferences) << name;
    }
}

TEST_F(PuddleTest, ARepackedSkinLooksTheSameAndHasOneMaterial) {
    const Picture before = ShotOf(m_Live);
    Skeleton& skeleton = *m_Live->GetSkeleton();
    skeleton.SetSkin(skeleton.GetAsset()->GetDefaultSkin()->Repack("packed"));
    EXPECT_EQ(m_Live->GetSharedMaterials().size(), 1u);
    EXPECT_LE(CountDifferences(ShotOf(m_Live), before), kEdgePixels);
}

using BakerTest = SkeletonStage;

TEST_F(BakerTest, RefusesWrongRecipes) {
    // rate goes in without quotes, so 1e9 is read as a number. The first call below shows that the
    // recipe is good; the others change one value of it.
    const auto bake = [](const std::string& animation, const std::string& rate, const std::string& bone) {
        return Bake(R"({"skeleton": "Doll.asset", "animations": [{"name": ")" + animation +
                        R"("}], "rate": )" + rate + R"(, "bones": [")" + bone + R"("]})",
                    "Baked");
    };
    EXPECT_EQ(bake("walk", "30", "arm").size(), 5u);
    EXPECT_THROW(bake("fly", "30", "arm"), Error);
    EXPECT_THROW(bake("walk", "0", "arm"), Error);
    EXPECT_THROW(bake("walk", "1e9", "arm"), Error);
    EXPECT_THROW(bake("walk", "30", "leg"), Error);
}

}  // namespace
}  // namespace halcyon
