/*
 * Checks the order, targets and lifetime of render passes, and the effects built on them. Small
 * lambdas are wrapped as features of a path, the path goes into a pipeline, and a camera picks it
 * by index. RenderPassTest then looks at what a recording device was told, while EffectsTest draws
 * with the real driver and looks at pixels.
 */
#include <functional>
#include <gtest/gtest.h>

#include "engine/core/tests/LogRecorder.h"
#include "engine/render/BakeCurve.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Volume.h"
#include "engine/render/tests/GlTest.h"
#include "engine/render/tests/WorldStage.h"

namespace halcyon {
namespace {

using Work = std::function<void(CameraDrawing&)>;

/// A feature of one pass.
class Doing : public RenderFeature {
public:
    Doing(int stage, Work work) {
        m_Pass->SetStage(RenderStage(stage));
        m_Pass->work = std::move(work);
    }

private:
    struct Pass : RenderPass {
        Work work;
        void Execute(CameraDrawing& drawing) override { work(drawing); }
    };
    // The same pass object is queued for each drawing, so its work must bear being run repeatedly.
    void AddPasses(CameraDrawing& drawing) override { drawing.Enqueue(m_Pass); }
    Ptr<Pass> m_Pass = Make<Pass>();
};

/// Path 0 is plain, path 1 has these passes.
void UsePasses(std::initializer_list<std::pair<int, Work>> passes) {
    const auto path = Make<RenderPath>();
    for (const auto& [stage, work] : passes)
        path->AddFeature(Make<Doing>(stage, work));
    const auto pipeline = Make<RenderPipeline>();
    pipeline->AddPath(Make<RenderPath>(true));
    pipeline->AddPath(path);
    RenderPipeline::Use(pipeline);
}

class RenderPassTest : public testing::Test, protected WorldStage {
protected:
    RenderPassTest() { Screen::SetSize(200, 100); }
    const std::vector<RecordingDevice::Pass>& Draw() {
        // Forgetting first leaves only this frame in the record. The result refers to the device's
        // own list, so a later Draw changes it.
        m_Device.Forget();
        m_Renderer.DrawFrame();
        return m_Device.Passes();
    }
    RecordingDevice m_Device;
    FrameRenderer m_Renderer{m_Device};
};

TEST_F(RenderPassTest, RunByStageAndAChangeOfPathWaits) {
    std::string order;
    const auto note = [&](char name) -> Work {
        // The name is captured by value, since the parameter is gone when the pass runs; the order
        // string belongs to the test and outlives the frames.
        return [&, name](CameraDrawing& drawing) { order += name, drawing.GetCamera().SetRenderer(9); };
    };
    // Passes are sorted by stage, and the two at 500 keep the order in which they were added.
    UsePasses({{550, note('c')}, {500, note('a')}, {700, note('d')}, {500, note('b')}});
    camera->SetRenderer(1);
    Draw();
    // The first pass already switches to renderer 9, but the other three still run in that frame.
    // The second frame no longer uses the path: it adds no letters and leaves one pass, to the
    // screen.
    ASSERT_EQ(Draw().size(), 1u);
    EXPECT_EQ(m_Device.Passes()[0].info.target, GpuTarget::Screen);
    EXPECT_EQ(order, "abcd");
}

TEST_F(RenderPassTest, AValueCountsForLaterCopiesOnly) {
    const auto material =
        Make<Material>(Make<Shader>("float _BlurSize 1\npass Across\nfullscreen\nvoid main() {}"));
    const int buffer = PropertyId("_Buffer");
    UsePasses({{500, [&](CameraDrawing& drawing) {
                    const auto between = drawing.GetTemporary(buffer, drawing.GetTargetDescription());
                    // While it lives, a temporary can also be found as the global texture of its
                    // name.
                    EXPECT_EQ(Shader::GetGlobalTexture(buffer), between);
                    const Ptr<CommandList> commands = CommandList::Take("blur");
                    commands->Copy(drawing.GetColorTarget(), between, material);
                    // The change comes between two recorded copies and before either runs. The
                    // first must keep 1 and only the second see 2, so values are taken when a copy
                    // is recorded.
                    material->SetFloat(PropertyId("_BlurSize"), 2);
                    commands->Copy(between, drawing.GetColorTarget(), material);
                    commands->Run();
                }}});
    camera->SetRenderer(1);
    Draw();
    ASSERT_EQ(m_Device.Draws().size(), 2u);
    EXPECT_EQ(m_Device.MaterialValue(0, 0).x, 1);
    EXPECT_EQ(m_Device.MaterialValue(1, 0).x, 2);
    EXPECT_FALSE(Shader::GetGlobalTexture(buffer));
    // A second frame must not add to the count, which would show temporaries or command lists
    // leaking on the device.
    const int living = m_Device.LivingThings();
    Draw();
    EXPECT_EQ(m_Device.LivingThings(), living);
}

TEST_F(RenderPassTest, TheScaleIsClampedAndSparesTheUi) {
    AddCamera()->SetClearsColor(false);
    // The screen is 200 wide, so 0 ends up as a quarter (50) and 9 as double (400), while 0.5
    // passes unchanged.
    for (const auto& [scale, width] : {std::pair(0.0f, 50), {0.5f, 100}, {9.0f, 400}}) {
        RenderPipeline::SetRenderScale(scale);
        ASSERT_EQ(Draw().size(), 3u);
        EXPECT_EQ(m_Device.Passes().front().info.width, width);
        // The last pass belongs to the camera that does not clear, and it keeps the full width at
        // every scale.
        EXPECT_EQ(m_Device.Passes().back().info.width, 200);
    }
}

TEST_F(RenderPassTest, AFailureEndsOnePass) {
    bool hasRun = false;
    // Rendering a camera from inside a pass is refused. The error is logged and ends that pass,
    // but the next one, of the same stage, still runs.
    UsePasses({{500, [](CameraDrawing& drawing) { drawing.GetCamera().Render(); }},
               {500, [&](CameraDrawing&) { hasRun = true; }}});
    camera->SetRenderer(1);
    LogRecorder log;
    EXPECT_EQ(Draw().size(), 1u);
    EXPECT_TRUE(hasRun);
    EXPECT_NE(log.Take().find("while another one does"), std::string::npos);
}

TEST_F(RenderPassTest, ACameraWithoutTexelsIsPassedOverSilently) {
    // A render texture made without a size has nothing to draw into, so only the first camera's
    // pass is left.
    AddCamera()->SetTarget(Make<RenderTexture>());
    EXPECT_EQ(Draw().size(), 1u);
}

TEST_F(RenderPassTest, APassDrawsSomeQueuesWithItsOwnMaterialIntoItsOwnTarget) {
    struct Outline : RenderPass {
        void SetUp(CameraDrawing&) override { calls += "set up, "; }
        void Configure(CameraDrawing& drawing, Output& output) override {
            // Replacing the output sends the pass to a temporary of 32 x 16 instead of the
            // camera's target.
            output = {.target = drawing.GetTemporary(PropertyId("_Outline"), {32, 16}), .clears = true};
        }
        void Execute(CameraDrawing& drawing) override {
            calls += "run, ";
            // The given material stands in for those of the objects, which is why 0.25 turns up as
            // the drawn colour.
            drawing.DrawObjects(kOpaqueQueues, material.Get());
        }
        void CleanUpCamera(CameraDrawing&) override { calls += "camera, "; }
        void CleanUpFrame() override { calls += "frame"; }

        std::string calls;
        Ptr<Material> material = Make<Material>(Material::Standard());
    };
    struct Outlining : RenderPath {
        // A path can queue passes itself, without a feature. The test keeps hold of the pass to
        // read its calls.
        void AddOwnPasses(CameraDrawing& drawing) override { drawing.Enqueue(pass); }
        Ptr<Outline> pass = Make<Outline>();
    };
    const auto path = Make<Outlining>();
    path->pass->material->SetColor(PropertyId("_Color"), {0.25f, 0, 0, 1});
    const auto pipeline = Make<RenderPipeline>();
    pipeline->AddPath(path);
    RenderPipeline::Use(pipeline);
    // With two cameras the hooks per camera run twice, but the one per frame runs once, at the
    // end.
    AddCamera();
    // Only queue 2000 counts as opaque, so one of the two quads is drawn.
    for (const int queue : {2000, 3000}) {
        const auto quad = Add<MeshRenderer>();
        quad->SetMesh(Mesh::Quad());
        quad->GetMaterial()->SetRenderQueue(queue);
    }

    const RecordingDevice::Pass last = Draw().back();
    EXPECT_EQ(path->pass->calls, "set up, run, camera, set up, run, camera, frame");
    EXPECT_EQ(last.info.width, 32);
    ASSERT_EQ(last.drawCount, 1u);
    EXPECT_EQ(m_Device.MaterialValue(last.firstDraw, 0).x, 0.25f);
    EXPECT_FALSE(Shader::GetGlobalTexture(PropertyId("_Outline")));
}

/// A white square on black, with the real driver.
class EffectsTest : public GlTest, protected WorldStage {
protected:
    EffectsTest() {
        m_Square->SetMesh(Mesh::Quad());
        // The stage's view is 10 units high, so the square fills half of each side and its edges
        // are well inside the picture.
        m_Square->GetTransform()->SetLocalScale({5, 5, 5});
    }
    /// How much grey there is: 0 when every pixel is black or white.
    int Softness() {
        m_Renderer->DrawFrame();
        int sum = 0;
        // Red alone is enough for greys: 128 adds 127, while 0 and 255 add nothing.
        for (const Color32 pixel : Shot().texels)
            sum += std::min<int>(pixel.r, 255 - pixel.r);
        return sum;
    }
    Ref<MeshRenderer> m_Square = Add<MeshRenderer>();
};

TEST_F(EffectsTest, EachSwitchShows) {
    // Slanted edges cut through pixels, so smoothing has something to turn grey; an upright square
    // could align with the pixel grid.
    m_Square->GetTransform()->SetRotation(Quaternion::Euler({0, 0, 20}));
    EXPECT_EQ(Softness(), 0);
    camera->SetSmoothsEdges(true);
    EXPECT_GT(Softness(), 1000);
    camera->SetSmoothsEdges(false);

    // Half the texels stretched over the screen blur the edges. The sharp way must remove over a
    // quarter of that grey and leave the middle white.
    RenderPipeline::SetRenderScale(0.5f);
    const int plain = Softness();
    RenderPipeline::upscalesSharply = true;
    EXPECT_LT(Softness(), plain * 3 / 4);
    EXPECT_EQ(Shot().At(32, 32).r, 255);
    RenderPipeline::SetRenderScale(1);

    camera->GetOrAddComponent<Volume>()->GetOrAdd<MotionBlur>()->intensity.Override(0.5f);
    // The blur follows the camera's move since the frame before, so the first frame is soft and
    // the second, without a move, is hard again.
    camera->GetTransform()->SetPosition({1, 0, -10});
    EXPECT_GT(Softness(), 1000);
    EXPECT_EQ(Softness(), 0) << "at rest again";
}

TEST_F(EffectsTest, APassOfTheUiCameraReadsWorldAndUi) {
    const auto snapshot = Make<RenderTexture>(16, 16);
    UsePasses({{500, [&](CameraDrawing& drawing) {
                    const Ptr<CommandList> commands = CommandList::Take("snapshot");
                    commands->Copy(drawing.GetColorTarget(), snapshot);
                    commands->Run();
                }}});
    // This camera sees no objects but still clears to red. The second one keeps that red and adds
    // the square, so its pass finds both in the colour target.
    camera->SetCullingMask(0);
    camera->SetBackground({1, 0, 0, 1});
    const Ref<Camera> ui = AddCamera();
    ui->SetClearsColor(false);
    ui->SetRenderer(1);
    // The square now covers heights 0 to 5, the upper half of the view: row 2 of 16 stays red and
    // row 13 is white.
    m_Square->GetTransform()->SetPosition({0, 2.5f, 0});
    // Having been read and released before, the texture must still receive the copy.
    snapshot->Read();
    snapshot->Release();
    m_Renderer->DrawFrame();
    const Picture picture = snapshot->Copy()->Read();
    EXPECT_EQ(picture.At(8, 2), Color32(255, 0, 0));
    EXPECT_EQ(picture.At(8, 13), Color32(255, 255, 255));
}

TEST_F(EffectsTest, AWriteReachesItsOwnTextureBesideABakedCurve) {
    const auto material = Make<Material>(Make<Shader>(R"(
texture _First black
texture _Second black
pass Forward
fullscreen
out vec4 color;
void main() { color = vec4(texture(_First, vec2(0.5)).r, texture(_Second, vec2(0.5)).r / 4.0, 0.0, 1.0); }
)"));
    const auto first = Make<Texture>(1, 1);
    material->SetTexture(PropertyId("_First"), first);
    // The curve is 2 at its middle, and the shader divides by 4, which gives 0.5 or about 128 in
    // green. The baked texture therefore has to hold values above 1.
    material->SetTexture(PropertyId("_Second"), BakeCurve(Curve::EaseInOut(0, 0, 1, 4)));
    m_Square->SetSharedMaterial(material);
    // These frames put both textures in use before the write, which must then change the first and
    // leave the curve alone.
    m_Renderer->DrawFrame();
    m_Renderer->DrawFrame();
    const Color32 white;
    first->Write({0, 0, 1, 1}, &white);
    m_Renderer->DrawFrame();
    EXPECT_EQ(Shot().At(32, 32).r, 255);
    EXPECT_NEAR(Shot().At(32, 32).g, 128, 2);
}

}  // namespace
}  // namespace halcyon
