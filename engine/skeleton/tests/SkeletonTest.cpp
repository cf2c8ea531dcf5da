/*
 * Tests skeletons from the outside: they play or dress the doll of `SkeletonStage`, step it and
 * look at bones, vertices and the names of textures. Most steps call `Advance` or `PoseNow` on the
 * doll directly, while the follower needs whole frames. The last test breaks the doll's files one
 * by one and reads the log.
 */
#include "engine/core/tests/LogRecorder.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/RenderSeparator.h"
#include "engine/skeleton/tests/SkeletonStage.h"

namespace halcyon {
namespace {

using SkeletonTest = SkeletonStage;

// Variadic, so that the coordinates can be passed bare; they become the arguments of one
// `Vector3`.
#define EXPECT_AT(actual, ...) EXPECT_LT((Vector3(actual) - Vector3(__VA_ARGS__)).Length(), 1e-3)

// Names come in drawing order, one for each material, so neighbours that share a material show up
// once.
std::string TexturesOf(Renderer& renderer) {
    std::string names;
    for (const Ptr<Material>& material : renderer.GetSharedMaterials())
        names += material->GetTexture(PropertyId("_MainTex"))->GetName() + " ";
    return names;
}

Ptr<AttachmentImage> ImageOf(const char* path) {
    return AttachmentImage::FromSprite(Assets::Load<Sprite>(path));
}

// "wave" keys only the arm's rotation, so the position set by hand survives it. "far" keys the
// position, and once the tracks are cleared the arm falls back to the asset's (0, 100), not to (7,
// 8).
TEST_F(SkeletonTest, ASetBoneStaysUntilItIsKeyed) {
    Figure().SetBonePosition(Figure().FindBone("arm"), {7, 8});
    Play(0, "wave");
    m_Doll->Advance(0.1f);
    EXPECT_AT(Arm().position, 7, 8);
    Play(0, "far");
    m_Doll->Advance(0.1f);
    Tracks().ClearTracks();
    m_Doll->PoseNow();
    EXPECT_AT(Arm().position, 0, 100);
}

TEST_F(SkeletonTest, AimsByTheKeyedWeightAlsoInAMirror) {
    const auto hand = [&] { return Figure().GetBonePlaces()[std::size_t(Figure().FindBone("hand"))].origin; };
    Figure().SetBonePosition(Figure().FindBone("aim"), {0, 900});
    EXPECT_AT(hand(), 200, 100);
    Play(1, "point");
    m_Doll->PoseNow();
    // The target is straight above the arm, 90 degrees from where the hand points. The weight of
    // 0.5 turns it by 45, so the hand lies 200 * 0.7071 = 141.42 to the side and as much above the
    // arm's 100.
    EXPECT_AT(hand(), 141.4214f, 241.4214f);
    Figure().SetScaleX(-1);
    EXPECT_AT(hand(), -141.4214f, 241.4214f);
}

TEST_F(SkeletonTest, WeightsPullAtAMesh) {
    Figure().SetSkinNamed("cape");
    Play(0, "far");
    m_Doll->PoseNow();
    EXPECT_EQ(TexturesOf(*m_Doll), "blue ") << "the eye, which the skin lacks, stays and joins it";
    const std::vector<Vertex>& vertices = m_Doll->GetMesh()->GetVertices();
    // Three points of the cape and four corners of the eye.
    ASSERT_EQ(vertices.size(), 7u);
    EXPECT_AT(vertices[0].position, -0.05f, -0.05f);
    // The corner at -0.05 hangs half on the arm, which has moved by 1, so it moves by 0.5. The one
    // before hangs on the root and stays, the one after goes the whole way.
    EXPECT_AT(vertices[1].position, 0.45f, 0.05f);
    EXPECT_AT(vertices[2].position, 1.05f, 0.05f);
}

TEST_F(SkeletonTest, DressingShowsAtOnceAndChangesNobodyElse) {
    // The new doll is inactive, so no frame step can help its changes to show. The first one stays
    // as it was, to prove that it is not touched.
    const Ref<SkeletonRenderer> other = std::exchange(m_Doll, MakeDoll(false));
    EXPECT_EQ(TexturesOf(*m_Doll), "red blue ");
    // The attachment still belongs to the asset's shared skin, and so does the skin in the next
    // line.
    EXPECT_THROW(Figure().GetAttachment(Hat)->SetImage(ImageOf("red.png")), Error);
    EXPECT_THROW(Figure().GetAsset()->GetDefaultSkin()->Remove(Hat, "hat"), Error);

    Figure().SetAttachment(Body, nullptr);
    Figure().SetSkinNamed("default");
    EXPECT_EQ(TexturesOf(*m_Doll), "blue ") << "a hidden slot stays hidden";
    Figure().GetSkin()->Find(Hat, "hat")->SetImage(ImageOf("red.png"));
    EXPECT_EQ(TexturesOf(*m_Doll), "blue red ");
    // The eye has the first four vertices. The hat's picture of 20 by 10 pixels is centred on (0,
    // 0.3), so its corner is 0.1 to the left and 0.05 below.
    EXPECT_AT(m_Doll->GetMesh()->GetVertices()[4].position, -0.1f, 0.25f);

    Figure().GetSkin()->Find(Eye, "shut")->SetImage(nullptr);
    for (const Ref<SkeletonRenderer>& doll : {m_Doll, other}) {
        doll->GetTracks()->SetAnimation(0, "walk", false);
        doll->Advance(0.5f);
    }
    // With the body hidden and "shut" without an image, only the hat is left. The other doll shows
    // its red body and the red "shut" in one material, hence 8 vertices.
    EXPECT_EQ(TexturesOf(*m_Doll), "red ");
    EXPECT_EQ(m_Doll->GetMesh()->GetVertexCount(), 4);
    EXPECT_EQ(TexturesOf(*other), "red ");
    EXPECT_EQ(other->GetMesh()->GetVertexCount(), 8);
}

TEST_F(SkeletonTest, OwnMaterialsOutlastABlinkAndCanBePutBack) {
    const std::vector<Ptr<Material>> originals = m_Doll->GetSharedMaterials(), own = m_Doll->GetMaterials();
    Play(0, "walk", true);
    m_Doll->Advance(0.5f);
    // At 0.5 the eye is shut and red, so the blue material is out of use.
    EXPECT_EQ(m_Doll->GetSharedMaterials(), std::vector{own[0]});
    // 1.1 seconds in all is 0.1 into the second loop, before the key at 0.2. The eye is open again
    // and must get back its own material, not the shared one.
    m_Doll->Advance(0.6f);
    EXPECT_EQ(m_Doll->GetSharedMaterials(), own);
    m_Doll->SetSharedMaterials(originals);
    EXPECT_EQ(m_Doll->GetSharedMaterials(), originals);
}

TEST_F(SkeletonTest, AMaterialThatStandsInTwoPlacesIsReplacedByItsFirst) {
    // The blue eye between them keeps the two red pictures from joining, so one material stands at
    // places 0 and 2.
    Figure().SetAttachment(Hat, Figure().GetAttachment(Body));
    ASSERT_EQ(TexturesOf(*m_Doll), "red blue red ");
    const Ptr<Material> original = m_Doll->GetSharedMaterial(), own = m_Doll->GetMaterial();
    EXPECT_EQ(m_Doll->GetSharedMaterial(), own);
    EXPECT_EQ(m_Doll->GetSharedMaterials()[2], own);
    m_Doll->SetSharedMaterial(original);
    EXPECT_EQ(m_Doll->GetSharedMaterial(), original);
    m_Doll->SetSharedMaterial(own);
    EXPECT_EQ(m_Doll->GetSharedMaterial(), own);
}

TEST_F(SkeletonTest, SeparatorSplitsAtItsSlotsAlsoInACopy) {
    m_Doll->SetSeparatorSlots({"cut"});
    m_Doll->GetObject()->AddComponent<RenderSeparator>();
    const Ref<SkeletonRenderer> copy = m_Doll->GetObject()->Copy()->GetComponent<SkeletonRenderer>();
    // The copy must go on without the doll it was made from.
    m_Doll->GetObject()->DestroyNow();
    const Ref<RenderSeparator> separator = copy->GetComponent<RenderSeparator>();
    const auto& parts = separator->GetParts();
    // The parts are children and are copied along, so a copy that added its own to them would have
    // more than two.
    ASSERT_EQ(copy->GetTransform()->GetChildCount(), 2);
    EXPECT_EQ(parts[1]->GetSortingOrder(), 5);
    const auto shown = [&] {
        return TexturesOf(*copy) + "| " + TexturesOf(*parts[0]) + "| " + TexturesOf(*parts[1]);
    };
    EXPECT_EQ(shown(), "| red | blue ");
    separator->SetEnabled(false);
    // Switched off, the separator hands everything back to the doll's own renderer.
    EXPECT_EQ(shown(), "red blue | | ");
}

TEST_F(SkeletonTest, FollowerTakesWhatItsSwitchesSay) {
    m_Doll->GetTransform()->SetPosition({5, 0, 2});
    const Ref<BoneFollower> follower = SceneObject::New("Follower")->AddComponent<BoneFollower>();
    const Ref<Transform> place = follower->GetTransform();
    follower->SetSkeleton(m_Doll);
    follower->SetBoneName("tail");
    EXPECT_FALSE(follower->IsBoneFound());
    follower->SetBoneName("hand");
    follower->followZPosition = false;
    Play(0, "wave");
    FrameLoop::RunFrame(0.1);
    // "wave" swings the hand to 200 above the arm's 100, which is 0.3. The depth stays 0, not the
    // doll's 2, because `followZPosition` is off.
    EXPECT_AT(place->GetPosition(), 5, 0.3f, 0);
    EXPECT_AT(place->GetRight(), 0, 1, 0);

    Tracks().ClearTracks();
    Figure().SetScaleX(-1);
    follower->followZPosition = true;
    FrameLoop::RunFrame(0.1);
    // The mirrored hand is at 5 - 0.2 = 4.8 and 0.1 up. The point's x is subtracted and its y
    // added, which shows that the follower is mirrored too, not just moved.
    EXPECT_AT(place->TransformPoint({1, 1, 0}), 3.8f, 1.1f, 2);

    m_Doll->GetObject()->DestroyNow();
    FrameLoop::RunFrame(0.1);
    EXPECT_FALSE(follower->IsBoneFound());
}

TEST_F(SkeletonTest, WhatDoesNotFitIsRefused) {
    const struct {
        const char *right, *wrong, *told;
    } cases[] = {
        {R"("parent": "arm")", R"("parent": "leg")", "bone hand: there is no bone leg"},
        {R"({"name": "root"})", R"({"name": "root", "parent": "hand"})", "form a circle"},
        {R"("name": "cut")", R"("name": "eye")", "two slots eye"},
        {R"("bone": "hand")", R"("bone": "paw")", "slot eye: there is no bone paw"},
        {R"("attachment": "hat")", R"("attachment": "cap")", "no skin has an attachment cap"},
        {R"("aim": "arm")", R"("aim": "root")", "turns with the bone that aims"},
        {R"("position": [0, 300])", R"("region": "hat")", "no atlas has a region hat"},
        {"[0, 1, 2]", "[0, 1, 3]", "three numbers of points"},
        {R"({"arm": 1}])", R"({"leg": 1}])", "there is no bone leg"},
        {R"([0.5, "right"])", R"([-1, "right"])", "out of order"},
        {"[1, [100, 0]]", "[2, [100, 0]]", "behind the end"},
        {R"([0.2, "shut"])", R"([0.2, "wink"])", "animation walk: no skin has an attachment wink"},
    };
    LogRecorder log;
    for (const auto& test : cases) {
        // Closes the files of `SetUp` or of the case before. The last ones stay open for the
        // fixture's own call.
        TearDown();
        std::vector<TestFile> files = DollFiles();
        for (TestFile& file : files)
            if (const std::size_t at = file.text.find(test.right); at != std::string::npos)
                file.text.replace(at, std::string_view(test.right).size(), test.wrong);
        OpenTestFiles(files);
        Assets::Load<SkeletonAsset>("Doll.asset");
        // Refusals are read from the log, not caught. Taking the text after each load keeps the
        // cases apart.
        const std::string told = log.Take();
        EXPECT_NE(told.find(test.told), std::string::npos) << test.told << " is not in: " << told;
    }
}

}  // namespace
}  // namespace halcyon
