/*
 * Draws a small model of three coloured quads and judges render features by the pixels read back.
 * The fixture hangs the parts under one combiner; three tests combine, revert and spoil them, and
 * look at the picture or at what is left behind. The other two put a pipeline of their own to use,
 * one that counts overdraw and one that grabs the picture for later passes. A picture shows the
 * scene as it stood at its Draw, so references are drawn before the change they are compared with.
 */
#include <algorithm>

#include "engine/app/FrameLoop.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/render/CommandList.h"
#include "engine/render/tests/GlTest.h"
#include "engine/render/tests/WorldStage.h"
#include "game/stage/render/GrabRendererFeature.h"
#include "game/stage/render/OverDraw.h"
#include "game/stage/render/XSkinnedMeshCombiner.h"

namespace halcyon {
namespace {

constexpr Color32 kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255};

/// A model of three parts: red and green ones on bones, and a plain blue one.
class PicturesTest : public GlTest {
protected:
    // The members are initialized before this runs, so arm is already a child of the combiner and
    // moves along with it here. Red and green hang on bones; the hat has no skin and is placed by
    // its own node.
    void SetUp() override {
        GlTest::SetUp();
        combiner->GetTransform()->SetPosition({0.5f, -1, 0});
        AddSkinned(AddNode("left", {-3, 0, 0}), kRed);
        green = AddSkinned(arm, kGreen);
        const Ref<MeshRenderer> plain = AddNode("hat", {0, 3, 0})->GetObject()->AddComponent<MeshRenderer>();
        plain->SetMesh(Mesh::Quad());
        Paint(*plain, kBlue);
        Log::SetShown(LogKind::Line, false);
    }

    // The place counts from the combiner, as the parent is set without keeping the world position.
    // The hat's name matters: a test looks it up with Find.
    Ref<Transform> AddNode(const char* name, Vector3 place) {
        const Ref<Transform> node = SceneObject::New(name)->GetTransform();
        node->SetParent(combiner->GetTransform(), false);
        node->SetLocalPosition(place);
        node->SetLocalScale({2, 2, 2});
        return node;
    }
    // The skin has one bone with an identity bind matrix, so the quad appears where that bone
    // stands. The part's own node lies elsewhere, at (1, 1, 0), so a combine that went by the node
    // would show in the picture.
    Ref<SkinnedMeshRenderer> AddSkinned(Ref<Transform> bone, Color32 color) {
        // A mesh of its own, since the skin is written into it and the hat uses Mesh::Quad() as it
        // is.
        const auto mesh = Make<Mesh>(Mesh::Quad().Get());
        mesh->SetSkin(std::vector<BoneWeight>(4), {Matrix4()});
        const auto part = AddNode("part", {1, 1, 0})->GetObject()->AddComponent<SkinnedMeshRenderer>();
        part->SetMesh(mesh);
        part->SetBones({bone});
        Paint(*part, color);
        return part;
    }
    static void Paint(Renderer& part, Color32 color) {
        part.GetMaterial()->SetTexture(PropertyId("_MainTex"), Make<Texture>(Picture(64, 64, color)));
    }
    std::vector<Color32> Draw() {
        m_Renderer->DrawFrame();
        return Shot().texels;
    }
    /// The pictures in an atlas bleed into each other at their rims.
    static int CountDifferences(const std::vector<Color32>& a, const std::vector<Color32>& b) {
        // Numbers a colour by its channels above 127, so a slight bleed is no difference: (255, 0,
        // 0) and (200, 40, 0) both give 1, while (0, 255, 0) gives 2.
        const auto strongest = [](Color32 c) { return (c.r > 127) + 2 * (c.g > 127) + 4 * (c.b > 127); };
        int count = 0;
        // Goes by the length of the first picture, so the second must not be shorter.
        for (std::size_t i = 0; i < a.size(); ++i)
            count += strongest(a[i]) != strongest(b[i]);
        return count;
    }

    WorldStage stage;
    Ref<XSkinnedMeshCombiner> combiner = WorldStage::Add<XSkinnedMeshCombiner>();
    Ref<Transform> arm = AddNode("arm", {2, 0, 0});
    Ref<SkinnedMeshRenderer> green;
};

TEST_F(PicturesTest, ACombinedModelLooksLikeItsParts) {
    // The second round starts from the pose that the first one left, which is why its reference
    // picture is drawn anew.
    for (const auto combine : {&XSkinnedMeshCombiner::CombineAll, &XSkinnedMeshCombiner::CombineMeshOnly}) {
        const std::vector<Color32> before = Draw();
        (*combiner.*combine)();
        EXPECT_FALSE(green->IsEnabled());
        EXPECT_LE(CountDifferences(Draw(), before), 2);

        // Moved while combined: a bone and a part without bones, since the combined mesh has to
        // follow both. The reverted parts must then give the same picture.
        arm->Translate({0, 1.5f, 0});
        combiner->GetTransform()->Find("hat")->Translate({-1, 0, 0});
        const std::vector<Color32> moved = Draw();
        // Proves that the moves reach the picture at all; otherwise the last comparison could pass
        // with nothing moved.
        EXPECT_GT(CountDifferences(moved, before), 100);
        combiner->RevertRender();
        EXPECT_LE(CountDifferences(Draw(), moved), 2);
    }
}

TEST_F(PicturesTest, AFailedCombineChangesNothing) {
    LogRecorder log;
    combiner->CombineAll();
    const Ref<SkinnedMeshRenderer> earlier = combiner->GetComponent<SkinnedMeshRenderer>();
    green->GetMesh()->SetTriangles({0, 1, 2}, 1);  // a sub-mesh without a material
    combiner->CombineAll();
    EXPECT_NE(log.Take().find("a material for each sub-mesh"), std::string::npos);
    // The earlier result outlives the refusal, and the source mesh keeps its own uv, (1, 1) at
    // vertex 2, instead of a place in an atlas.
    EXPECT_TRUE(earlier);
    EXPECT_EQ(green->GetMesh()->GetVertices()[2].uv, Vector2(1, 1));

    // With no earlier result to fall back on, a refused combine must leave the parts themselves
    // shown.
    combiner->RevertRender();
    combiner->CombineAll();
    EXPECT_TRUE(green->IsEnabled());
    EXPECT_NE(log.Take(), "");
}

TEST_F(PicturesTest, WhatACombineMadeGoesWithItsRenderer) {
    // Even rounds drop the result by reverting, odd ones by combining in the other way, so both
    // ways out are tried 50 times.
    for (int i = 0; i < 100; ++i) {
        combiner->CombineAll();
        const Ref<SkinnedMeshRenderer> combined = combiner->GetComponent<SkinnedMeshRenderer>();
        // These references do not keep their targets alive; they turn false once the mesh, the
        // material and its texture are gone.
        const Ref<Asset> made[] = {combined->GetMesh().Get(), combined->GetSharedMaterial().Get(),
                                   combined->GetSharedMaterial()->GetTexture(PropertyId("_MainTex")).Get()};
        if (i % 2)
            combiner->CombineMeshOnly();
        else
            combiner->RevertRender();
        FrameLoop::RunFrame(0);
        ASSERT_FALSE(made[0] || made[1] || made[2]);
    }
}

TEST_F(PicturesTest, TheOverdrawViewDrawsAllWithItsMaterialAndIsSampled) {
    const auto tally =
        Make<Material>(Make<Shader>("float _ZTest 8\nfloat _Cull 0\npass Forward\nvertex\n"
                                    "void main() { gl_Position = ClipPosition(); }\nfragment\nout vec4 "
                                    "color;\nvoid main() { color = vec4(0, 1, 0, 1); }\n"));
    const std::vector<Color32> parts = Draw();
    // Counts whatever is not black, so it relies on a black background.
    const auto covered = std::ranges::count_if(parts, [](Color32 c) { return c.r || c.g || c.b; });
    const auto pipeline = Make<RenderPipeline>();
    pipeline->AddPath(Make<OverDrawRendererData>(nullptr, tally));
    RenderPipeline::Use(pipeline);
    // The tally material paints pure green, so the green pixels must be exactly as many as the
    // parts covered before.
    EXPECT_EQ(std::ranges::count(Draw(), kGreen), covered);

    const auto sampler = Make<SceneEvla>(stage.camera, kSide, kSide, 0, 48, 25);  // on the arm
    int total = 0, drawn = 0, watched = 0;
    sampler->GetCameraOverDrawData(&total, &drawn, &watched);
    EXPECT_EQ(std::tuple(total, drawn, watched), std::tuple(covered, covered, 1));
    EXPECT_EQ(sampler->DrawPixTimesForLinear(0.5f), 12);
}

TEST_F(PicturesTest, LaterPassesReadTheGrabbedPicture) {
    struct Reader : RenderFeature {
        struct Pass : RenderPass {
            void Execute(CameraDrawing&) override {
                const auto small = Make<RenderTexture>(kSide, kSide);
                const Ptr<CommandList> commands = CommandList::Take("test");
                commands->Copy(Shader::GetGlobalTexture(PropertyId("_GrabTex")), small);
                commands->Run();
                seen = small->Read().texels;
                width = Shader::GetGlobalTexture(PropertyId("_GrabTex"))->GetWidth();
            }
            std::vector<Color32> seen;
            int width = 0;
        };
        void AddPasses(CameraDrawing& drawing) override { drawing.Enqueue(pass); }
        Ptr<Pass> pass = Make<Pass>();
    };
    const auto path = Make<RenderPath>();
    const auto reader = Make<Reader>();
    // The grab goes in ahead of the reader, whose pass looks up the global texture while it
    // executes.
    path->AddFeature(Make<GrabRendererFeature>());
    path->AddFeature(reader);
    const auto pipeline = Make<RenderPipeline>();
    pipeline->AddPath(path);
    RenderPipeline::Use(pipeline);
    const std::vector<Color32> shown = Draw();
    // An assertion that ends the test: had the pass not run, width would be 0 and seen empty, and
    // the comparison below would read past its end.
    ASSERT_EQ(reader->pass->width, 2560);
    EXPECT_EQ(CountDifferences(shown, reader->pass->seen), 0);
    EXPECT_FALSE(Shader::GetGlobalTexture(PropertyId("_GrabTex")));
}

}  // namespace
}  // namespace halcyon
