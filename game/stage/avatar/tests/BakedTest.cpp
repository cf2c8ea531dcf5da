/*
 * Checks baked GPU animation, and the looks that avatars paint on models, against a small
 * hand-made asset. The fixture sets up a world, a clock and a screen, and AddModel puts a quad
 * with the shared material and asset into it. The tests then drive time by hand through the clock,
 * the timed calls and the late steps, so nothing depends on real time. They cover batching, the
 * restoring of property blocks, pausing, and followers that stick to a bone.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/render/BuiltInShader.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Screen.h"
#include "engine/render/tests/WorldStage.h"
#include "engine/skeleton/SkeletonShaders.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/avatar/baked/GPUAnimationAvatar.h"
#include "game/stage/avatar/skeletal/SkelAvatarObject.h"
#include "game/stage/render/DepthBias.h"

namespace halcyon {

// All models of a test share m_Look and m_Asset, so a test that replaces the clips has to do so
// before it plays them.
class BakedTest : public testing::Test, protected WorldStage {
protected:
    BakedTest() {
        PoolManager::Init();
        Screen::SetSize(100, 100);
        while (Clock::Time() < 1)
            Clock::Advance(0.25);  // no clip begins before time does
        m_Look->SetInstanced(true);
        // A clip gives its name, first frame, frame count, frames per second, whether it loops,
        // and its bones. "idle" thus lasts 10 / 10 = 1 second, but "foot" has a place for the
        // first frame only. Its two rows (0, -2, 1) and (2, 0, 3) mean a turn of 90 degrees, a
        // scale of 2 and a shift to (1, 3).
        m_Asset->clips = {{"idle", 0, 10, 10, true, {{"foot", {{0, -2, 1, 2, 0, 3}}}}},
                          {"empty", 10, 0, 10, true, {}}};
    }

    Ref<GPUAnimation> AddModel() {
        const Ref<MeshRenderer> renderer = Add<MeshRenderer>();
        renderer->SetMesh(Mesh::Quad());
        renderer->SetSharedMaterial(m_Look);
        const Ref<GPUAnimation> animation = renderer->GetOrAddComponent<GPUAnimation>();
        animation->SetData(m_Asset);
        return animation;
    }

    Ptr<Material> m_Look = Make<Material>(BuiltInShader::Find(SkeletonShaders::kBaked));
    Ptr<GPUAnimationAsset> m_Asset = Make<GPUAnimationAsset>();
};

// Phases run from 0 to 0.999 and orders from 0 to 4995, every other avatar is flipped and ten of
// them glow. None of this may split the batch.
TEST_F(BakedTest, ACrowdIsOneDrawWhateverItsPhasesAndFlashes) {
    for (int i = 0; i < 1000; ++i) {
        const Ptr<GPUAnimationAvatar> avatar = Make<GPUAnimationAvatar>();
        avatar->SetDirSkeleton(FacingDir::Right, AddModel()->GetObject());
        avatar->PlayAnimationForce({"idle", true, 0, float(i) / 1000});
        avatar->GetLooks().SetOrder(i * 5);
        avatar->ChangeDir(i % 2 ? FacingDir::Left : FacingDir::Right);
        if (i % 100 == 0) avatar->GetLooks().SetGlow({1, 1, 1, 1});
    }
    RecordingDevice device;
    FrameRenderer(device).DrawFrame();
    // Has to be an ASSERT, since the next line takes the front of a list that could be empty.
    ASSERT_EQ(device.Draws().size(), 1u);
    EXPECT_EQ(device.Draws().front().instanceCount, 1000u);
}

TEST_F(BakedTest, LooksLeaveAloneWhatOthersGiveTheShaderAndModelsGoBackAsTheyCame) {
    const int map = PropertyId("_DepthBiasMap"), wind = PropertyId("_Wind");
    const Ptr<AvatarObject> kinds[] = {Make<GPUAnimationAvatar>(), Make<SkelAvatarObject>()};
    for (const Ptr<AvatarObject>& avatar : kinds) {
        const Ref<MeshRenderer> renderer = AddModel()->GetComponent<MeshRenderer>();
        renderer->GetObject()->AddComponent<SkelDepthBias>();
        PropertyBlock block;
        // Reads the renderer's block into the shared `block` before it checks, and the steps below
        // build on that copy.
        const auto expectBlock = [&](float glow, float blows) {
            renderer->GetPropertyBlock(block);
            EXPECT_TRUE(block.GetTexture(map));
            EXPECT_EQ(block.GetColor(AvatarUtil::ADDCOLOR_ID).a, glow);
            EXPECT_EQ(block.GetFloat(wind), blows);
        };
        avatar->SetDirSkeleton(FacingDir::Right, renderer->GetObject());
        avatar->GetLooks().SetGlow({1, 1, 1, 1});
        expectBlock(1, 0);
        // Adds to the copy that expectBlock has just read, so that setting it back keeps the map
        // and the glow and changes the wind alone.
        block.SetFloat(wind, 2);
        renderer->SetPropertyBlock(&block);
        avatar->GetLooks().ResetGlow();
        expectBlock(0, 2);
        avatar->GetLooks().SetGlow({1, 1, 1, 1});
        avatar->Release();
        // The depth map was there before the avatar got the model and stays. The wind came later,
        // so it goes with the glow.
        expectBlock(0, 0);
    }
}

// Paints two facings in turn and releases the doll while it faces up, so Release must also restore
// the model that is no longer current. The model for up came without a block and must end with an
// empty one, while the other keeps its block without the glow.
TEST_F(BakedTest, EachFacingOfADollHasAModelOfItsOwnToPaint) {
    const Ptr<SkelAvatarObject> doll = Make<SkelAvatarObject>();
    const Ref<MeshRenderer> right = AddModel()->GetComponent<MeshRenderer>();
    const Ref<MeshRenderer> up = AddModel()->GetComponent<MeshRenderer>();
    right->GetObject()->AddComponent<SkelDepthBias>();
    doll->SetDirSkeleton(FacingDir::Right, right->GetObject());
    doll->SetDirSkeleton(FacingDir::Up, up->GetObject());
    doll->GetLooks().SetGlow({1, 1, 1, 1});
    doll->ChangeDir(FacingDir::Up);
    doll->GetLooks().SetGlow({1, 0, 0, 1});
    doll->Release();
    PropertyBlock block;
    up->GetPropertyBlock(block);
    EXPECT_TRUE(block.IsEmpty());
    right->GetPropertyBlock(block);
    EXPECT_EQ(block.GetColor(AvatarUtil::ADDCOLOR_ID).a, 0);
}

TEST_F(BakedTest, APausedClipEndsOnlyAfterItHasGoneOn) {
    int ends = 0;
    // Timed calls run once, after all the steps, so an end that falls due on the way is still
    // noticed.
    const auto pass = [](int tenths) {
        while (--tenths >= 0)
            Clock::Advance(0.1);
        World::TimedCalls().Run(Clock::Time());
    };
    const Ref<GPUAnimation> animation = AddModel();
    animation->Play("idle", false, 0, [&] { ++ends; });
    pass(5);
    animation->Pause();
    // Two seconds are twice the length of the clip, so an end that went on counting in the pause
    // would show here.
    pass(20);
    EXPECT_EQ(ends, 0);
    animation->Play();
    // Played time is now 0.5 + 0.4 = 0.9 of 1 second, and the next pass takes it to 1.1. The
    // checks keep off 1.0 itself, as sums of 0.1 are not exact.
    pass(4);
    EXPECT_EQ(ends, 0);
    pass(2);
    EXPECT_EQ(ends, 1);
}

TEST_F(BakedTest, AFollowerTakesTheBonesPlaceAndStaysWhereTheDataEnds) {
    const Ref<GPUAnimation> animation = AddModel();
    animation->Play("idle", true);
    const auto follower = Add<GPUAnimationSkeletonFollower>();
    follower->PositionOffset = {1, 0, 0};
    follower->SetSkeleton("foot");
    follower->SetGPUAnimation(animation);
    const Transform& placed = *follower->GetTransform();
    // No late step has run yet, so the setters must have placed it. The offset (1, 0) goes through
    // the bone: x = 0 * 1 + 1 = 1 and y = 2 * 1 + 3 = 5.
    EXPECT_TRUE(Near(placed.GetPosition(), Vector3(1, 5, 0)));
    EXPECT_TRUE(Near(placed.GetLocalScale(), Vector3(2, 2, 1)));
    EXPECT_NEAR(placed.GetEulerAngles().z, 90, 0.01);

    // Now the offset is added after the bone's turn and scale: (1, 3) + (1, 0) = (2, 3).
    follower->GlobalOffset = true;
    World::RunLateSteps();
    EXPECT_TRUE(Near(placed.GetPosition(), Vector3(2, 3, 0)));

    // Moving the model shows whether the follower is placed again: if it were, it would leave (2,
    // 3, 0).
    animation->GetTransform()->SetPosition({9, 9, 9});
    animation->Play("idle", true, 0.55f);  // a frame that the bone lacks
    World::RunLateSteps();
    animation->Play("empty", true);
    animation->Pause();
    EXPECT_FALSE(animation->Valid());
    World::RunLateSteps();
    EXPECT_TRUE(Near(placed.GetPosition(), Vector3(2, 3, 0)));
}

TEST_F(BakedTest, AFollowerThatRestsHearsOfAnotherFlipBoneOrModel) {
    // A bone place without turn or scale, only shifted to (x, y).
    const auto at = [](float x, float y) { return GPUAnimationAsset::BonePlace{1, 0, x, 0, 1, y}; };
    m_Asset->clips = {
        {"idle", 0, 2, 10, true, {{"foot", {at(1, 1), at(1, 1)}}, {"head", {at(1, 5), at(1, 5)}}}},
        {"hop", 2, 2, 10, true, {{"foot", {at(1, 1), at(1, 2)}}, {"head", {at(1, 5), at(1, 6)}}}}};
    const Ref<GPUAnimation> still = AddModel(), hopping = AddModel();
    still->Play("idle", true);
    const auto follower = Add<GPUAnimationSkeletonFollower>();
    follower->EnableScale = follower->EnableRotation = false;
    const Ref<Transform> actor = SceneObject::New("actor")->GetTransform(), node = follower->GetTransform();
    // All three sit at the actor's origin, so a bone's place equals the local position expected of
    // the follower.
    for (const Ref<Transform>& part : {still->GetTransform(), hopping->GetTransform(), node})
        part->SetParent(actor, false);
    follower->SetSkeleton("foot");
    follower->SetGPUAnimation(still);
    // A tenth of a second is one frame at 10 per second. The second late step meets the same frame
    // again, which gives the follower the occasion to rest.
    const auto pass = [] {
        Clock::Advance(0.1);
        World::RunLateSteps();
        World::RunLateSteps();
    };
    pass();
    EXPECT_EQ(node->GetLocalPosition(), Vector3(1, 1, 0));
    actor->SetLocalScale({-1, 1, 1});
    pass();
    EXPECT_EQ(node->GetLocalScale().x, -1);

    follower->FollowFlip = false;
    pass();
    follower->SetSkeleton("head");
    pass();
    EXPECT_EQ(node->GetLocalPosition(), Vector3(1, 5, 0));
    hopping->Play("hop", true);  // from the very place where it rests
    follower->SetGPUAnimation(hopping);
    // One frame on, "head" is at (1, 6). A follower that compared places only when the model was
    // swapped would have found (1, 5) unchanged and slept on.
    pass();
    EXPECT_EQ(node->GetLocalPosition(), Vector3(1, 6, 0));
}

}  // namespace halcyon
