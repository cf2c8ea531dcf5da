/*
 * Blurs the camera's picture with two temporary buffers and a material. Create makes one pass for
 * the feature, AddPasses queues it, and the pass calls back into Execute of the derived class.
 * PostEffectBlur writes the result back over the picture. The snapshot features wait for
 * XUIManager::takeShot, fill one of the manager's textures and end the request, so that a later
 * feature finds none.
 */
#include "game/stage/render/Blur.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraDrawing.h"
#include "engine/render/CommandList.h"
#include "game/stage/camera/CameraManager.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

// The values are pass indices of the blur material and must keep the order of its passes.
enum ShaderPassNumber { Horizontal, Vertical, Finish };

const int kBlurSize = PropertyId("_BlurSize"), kBlurRadius = PropertyId("_BlurRadius"),
          kBlurSmooth = PropertyId("_BlurSmooth");
const int kBufferA = PropertyId("_TemporaryBufferA"), kBufferB = PropertyId("_TemporaryBufferB");

}  // namespace

class BlurFeature::Pass final : public RenderPass {
public:
    // The stage is read once, here, so renderEvent must be set before Create runs.
    explicit Pass(BlurFeature* feature) : m_Feature(feature) { SetStage(feature->renderEvent); }
    void Execute(CameraDrawing& drawing) override {
        if (m_Feature) m_Feature->Execute(drawing);
    }

private:
    Ref<BlurFeature> m_Feature;  // which holds this
};

void BlurFeature::Create() {
    m_Pass = Make<Pass>(this);
}

void BlurFeature::AddPasses(CameraDrawing& drawing) {
    drawing.Enqueue(m_Pass);
}

void BlurFeature::Blur(CameraDrawing& drawing, const Ptr<Material>& material, int divisor,
                       const Destination& to) const {
    const RenderTextureInfo whole = drawing.GetTargetDescription();
    // A divisor below 1 counts as 1, and no side falls below 1: with 4, a side of 1920 becomes
    // 480, and 3 becomes 1.
    const auto shrunk = [divisor](int side) { return std::max(side / std::max(divisor, 1), 1); };
    const RenderTextureInfo info{shrunk(whole.width), shrunk(whole.height), 0, whole.format};
    const Ptr<RenderTexture> a = drawing.GetTemporary(kBufferA, info),
                             b = drawing.GetTemporary(kBufferB, info);

    const Ptr<CommandList> commands = CommandList::Take(GetType().GetName());
    // Works on a copy, which lets the destination be the colour target itself.
    commands->Copy(drawing.GetColorTarget(), a);
    for (int iteration = 1; iteration <= blur_iteration; ++iteration) {
        // With a spread of 1 and 4 iterations the sizes are 2, 3, 4 and 5.
        material->SetFloat(kBlurSize, blur_spread * float(iteration) + 1);
        commands->Copy(a, b, material, Horizontal);
        // Each round ends in `a`, so the last copy can read from there even with no iterations at
        // all.
        commands->Copy(b, a, material, Vertical);
    }
    commands->Copy(a, to.target, to.material, to.pass);
    commands->Run();
}

HALCYON_DESCRIBE(BlurFeature) {
    type.Setting("renderEvent", &BlurFeature::renderEvent)
        .Setting("blur_iteration", &BlurFeature::blur_iteration)
        .Setting("blur_spread", &BlurFeature::blur_spread);
}

// ---- In place ----

void PostEffectBlur::Execute(CameraDrawing& drawing) {
    if (!drawing.GetCamera().IsEnabled()) return;
    // Made on first use and then kept. While the shader is missing, each run looks for it again
    // and leaves the picture as it is.
    if (!m_Material) {
        const Ptr<Shader> shader = Shader::Find("Vk/PostEffectBlur");
        if (!shader) return;
        m_Material = Make<Material>(shader);
    }
    m_Material->SetFloat(kBlurRadius, blur_radius);
    m_Material->SetFloat(kBlurSmooth, blur_smooth);
    Blur(drawing, m_Material, 1, {drawing.GetColorTarget()});
}

HALCYON_DESCRIBE(PostEffectBlur) {
    type.Setting("blur_radius", &PostEffectBlur::blur_radius)
        .Setting("blur_smooth", &PostEffectBlur::blur_smooth);
}

// ---- Snapshots ----

Ref<XUIManager> SnapshotFeature::FindRequest(const CameraDrawing& drawing) const {
    // Logged before the request is looked at, so a missing material shows up even when no picture
    // is wanted.
    if (!blur_mat) Log::Line("Renderer缺少模糊材质球");
    return blur_mat && XUIManager::takeShot && drawing.GetCamera().IsEnabled() ? XUIManager::TryGetInstance()
                                                                               : nullptr;
}

// The request ends even without a target, so the manager does get its callback. The flag is
// cleared before that call, so a new request made inside it is not lost.
void SnapshotFeature::Serve(XUIManager& manager, CameraDrawing& drawing, const Destination& to) const {
    if (to.target) Blur(drawing, blur_mat, blur_down_sample, to);  // none would be the screen
    XUIManager::takeShot = false;
    manager.UIRefreshCallback();
    // It may have been changed for this: a world that is paused leaves the request to the windows' camera.
    CameraManager::GetInstance()->ChangeCameraRendererToDefault();
}

HALCYON_DESCRIBE(SnapshotFeature) {
    type.Setting("blur_mat", &SnapshotFeature::blur_mat)
        .Setting("blur_down_sample", &SnapshotFeature::blur_down_sample);
}

void SceneBlurFeature::Execute(CameraDrawing& drawing) {
    if (drawing.GetCamera().GetCullingMask() == 0) return;  // paused behind a full-screen window
    // No material is given, so the blurred buffer is copied as it is.
    if (const Ref<XUIManager> manager = FindRequest(drawing))
        Serve(*manager, drawing, {manager->sceneBlurRt});
}

HALCYON_DESCRIBE(SceneBlurFeature) {}

void UIBlurFeature::Execute(CameraDrawing& drawing) {
    if (const Ref<XUIManager> manager = FindRequest(drawing))
        Serve(*manager, drawing, {manager->uiBlurRt, blur_mat, Finish});
}

HALCYON_DESCRIBE(UIBlurFeature) {}

}  // namespace halcyon
