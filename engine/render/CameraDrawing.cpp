/*
 * Takes one camera at a time through its drawing: Begin sets up view and targets, the render path
 * adds passes, RunPasses runs them by stage, and End releases what the camera used. Passes before
 * the post-processing stage draw to the colour target, which may be a scaled temporary; later ones
 * draw to the final target. The clear that is still due travels in m_View.pass and is used up by
 * the first draw. Passes are also remembered for the whole frame, until EndFrame cleans them up.
 */
#include "engine/render/CameraDrawing.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Boundary.h"
#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"

namespace halcyon {

static constexpr const char* kInPass = "a render pass";

// Made once for each CameraDrawing, so that RunPasses can recognize it by its pointer.
Ptr<RenderPass> CameraDrawing::MakeObjectsPass() {
    struct ObjectsPass : RenderPass {
        ObjectsPass() { SetStage(RenderStage::Objects); }
        void Execute(CameraDrawing& drawing) override { drawing.DrawObjects(); }
    };
    return Make<ObjectsPass>();
}

// ---- For features and passes ----

RenderTextureInfo CameraDrawing::GetTargetDescription() const {
    return m_ColorTarget ? m_ColorTarget->GetDescription()
                         : RenderTextureInfo{Screen::Width(), Screen::Height(), 24};
}

void CameraDrawing::Enqueue(Ptr<RenderPass> pass) {
    if (!m_TakesPasses) throw Error("passes are enqueued before the first one runs");
    const RenderStage stage = pass->GetStage();
    // A pass that several cameras use is noted once, so CleanUpFrame reaches it once a frame. This
    // has to come before the insertion below, which moves the pointer away.
    if (std::ranges::find(m_PassesOfFrame, pass) == m_PassesOfFrame.end()) m_PassesOfFrame.push_back(pass);
    // Inserting before the first later stage keeps equal stages in the order they were added:
    // among stages 1, 2, 3 a new 2 goes right before the 3.
    const auto later =
        std::ranges::find_if(m_Passes, [&](const auto& other) { return other->GetStage() > stage; });
    m_Passes.insert(later, std::move(pass));
}

void CameraDrawing::EnqueueObjects() {
    Enqueue(m_ObjectsPass);
}

void CameraDrawing::DrawObjects(QueueRange queues, Material* material) {
    View view = m_View;
    view.queues = queues;
    view.material = material;
    DrawToOutput(m_List, view);
}

// The output of the running pass wins over the colour target, and null means the screen.
// Afterwards nothing is left to clear, so later draws of this camera add to the picture.
void CameraDrawing::DrawToOutput(const DrawList& list, View view) {
    RenderTexture::Aim(view.pass, (m_Output.target ? m_Output.target : m_ColorTarget).Get(),
                       m_Batcher.GetDevice());
    m_Batcher.Draw(list, view);
    m_View.pass = {};
}

Ptr<RenderTexture> CameraDrawing::GetTemporary(int id, const RenderTextureInfo& info) {
    // One id stands for one target at a time, so asking again gives the earlier one back first.
    ReleaseTemporary(id);
    const Ptr<RenderTexture> target = RenderTexture::TakeTemporary(info);
    m_Temporaries.Set(id, target);
    Shader::SetGlobalTexture(id, target);
    return target;
}

void CameraDrawing::ReleaseTemporary(int id) {
    if (Texture* target = m_Temporaries.FindTexture(id)) {
        RenderTexture::GiveBack(static_cast<RenderTexture*>(target));
        Shader::SetGlobalTexture(id, nullptr);
    }
    m_Temporaries.Set(id, nullptr);
}

// ---- A camera ----

void CameraDrawing::Draw(Camera& camera, bool clearsColor) {
    // Held by a Ptr for the whole drawing, so the path stays alive even if a pass sets another
    // renderer on the camera.
    const Ptr<RenderPath> path = RenderPipeline::GetPath(camera.GetRenderer());
    Guarded("drawing a camera", [&] {
        Begin(camera, clearsColor);
        path->AddPasses(*this);
        RunPasses(path->HasPostProcessing());
    });
    End();
}

void CameraDrawing::Begin(Camera& camera, bool clearsColor) {
    m_Camera = &camera;
    m_View = {.pass = {.clearsColor = clearsColor, .clearsDepth = true, .color = camera.GetBackground()},
              .viewProjection = camera.GetProjection() * camera.GetView(),
              .position = camera.GetTransform()->GetPosition(),
              .forward = camera.GetTransform()->GetForward(),
              .layers = std::uint32_t(camera.GetCullingMask())};
    m_ColorTarget = m_FinalTarget = camera.GetTarget();
    const float scale = RenderPipeline::GetRenderScale();
    // Only a camera that clears the screen can take the detour through a scaled target, because a
    // fresh temporary lacks what earlier cameras drew. A mask of 0 has nothing to scale.
    if (scale != 1 && !m_FinalTarget && camera.ClearsColor() && m_View.layers != 0) {
        // At scale 0.75 a side of 1080 becomes 810; the lower bound of 1 keeps tiny sides from
        // rounding to zero.
        const auto scaled = [&](int side) { return std::max(1, int(std::lround(float(side) * scale))); };
        m_ColorTarget = m_ScaledTarget =
            RenderTexture::TakeTemporary({scaled(Screen::Width()), scaled(Screen::Height()), 24});
    }
    m_TakesPasses = true;
}

void CameraDrawing::RunPasses(bool hasPostProcessing) {
    // From here on Enqueue throws, since an insertion would invalidate the iterators of the loops
    // below.
    m_TakesPasses = false;
    // A target that cannot be drawn to ends the camera here, and not pass by pass.
    if (m_ColorTarget) m_ColorTarget->PrepareTarget(m_Batcher.GetDevice());
    // The objects clear as they draw; any other pass must find it done.
    if (m_Passes.empty() || m_Passes.front() != m_ObjectsPass) DrawToOutput(m_Nothing, m_View);

    for (const Ptr<RenderPass>& pass : m_Passes)
        Guarded(kInPass, [&] { pass->SetUp(*this); });
    auto pass = m_Passes.begin();
    for (; pass != m_Passes.end() && (*pass)->GetStage() < RenderStage::PostProcessing; ++pass)
        Run(**pass);
    // A scaled target is left for good here, so its depth can go. If both targets are the same,
    // the remaining passes still find the depth, and the last line drops it.
    if (m_ColorTarget != m_FinalTarget) DropDepth();
    m_PostProcessing.Apply(*m_Camera, hasPostProcessing, m_ColorTarget, m_FinalTarget);
    m_ColorTarget = m_FinalTarget;
    for (; pass != m_Passes.end(); ++pass)
        Run(**pass);
    DropDepth();
}

void CameraDrawing::DropDepth() {
    GpuDevice& device = m_Batcher.GetDevice();
    if (m_ColorTarget) device.DropDepth(m_ColorTarget->PrepareTarget(device));
}

void CameraDrawing::Run(RenderPass& pass) {
    Guarded(kInPass, [&] {
        pass.Configure(*this, m_Output);
        if (m_Output.clears)
            DrawToOutput(m_Nothing,
                         {.pass = {.clearsColor = true, .clearsDepth = true, .color = m_Output.background}});
        pass.Execute(*this);
    });
    // Reset outside the guarded part, so the next pass starts from the camera's own target again.
    m_Output = {};
}

void CameraDrawing::End() {
    // Still set if the drawing stopped before RunPasses.
    m_TakesPasses = false;
    for (const Ptr<RenderPass>& pass : m_Passes)
        Guarded(kInPass, [&] { pass->CleanUpCamera(*this); });
    m_Passes.clear();
    // Ends only because setting a null texture takes the entry out of the list. The id is passed
    // by value and so outlives its entry.
    while (!m_Temporaries.pictures.empty())
        ReleaseTemporary(m_Temporaries.pictures.back().id);
    RenderTexture::GiveBack(std::exchange(m_ScaledTarget, nullptr));
    m_ColorTarget = m_FinalTarget = nullptr;
}

void CameraDrawing::EndFrame() {
    for (const Ptr<RenderPass>& pass : m_PassesOfFrame)
        Guarded(kInPass, [&] { pass->CleanUpFrame(); });
    m_PassesOfFrame.clear();
}

}  // namespace halcyon
