#pragma once

#include <vector>

#include "engine/render/Batcher.h"
#include "engine/render/PostProcessing.h"
#include "engine/render/RenderPass.h"

namespace halcyon {

class Camera;

/// The drawing of one camera, as features and passes see it. They copy with a CommandList.
class CameraDrawing {
public:
    CameraDrawing(Batcher& batcher, const DrawList& list) : m_Batcher(batcher), m_List(list) {}

    // ---- For features and passes ----

    Camera& GetCamera() const { return *m_Camera; }
    /// What was drawn so far, to read and to write. None is the screen, with what earlier cameras put there.
    const Ptr<RenderTexture>& GetColorTarget() const { return m_ColorTarget; }
    RenderTextureInfo GetTargetDescription() const;

    /// While passes are added. They run by stage, those of one stage in this order.
    void Enqueue(Ptr<RenderPass> pass);
    void EnqueueObjects();  ///< the pass that draws what the camera sees

    /// What the camera sees in these queues, with a material in place of their own if one is given.
    void DrawObjects(QueueRange queues = {}, Material* material = nullptr);

    /// A target that shaders read as the global texture `id` until it is released, at the latest when the
    /// camera is done. Its content is not defined.
    Ptr<RenderTexture> GetTemporary(int id, const RenderTextureInfo& info);
    void ReleaseTemporary(int id);

    // ---- For FrameRenderer ----

    void Draw(Camera& camera, bool clearsColor);
    void EndFrame();

private:
    void Begin(Camera& camera, bool clearsColor);
    void RunPasses(bool hasPostProcessing);
    void Run(RenderPass& pass);
    void DropDepth();  // every camera clears it
    void DrawToOutput(const DrawList& list, View view);
    void End();

    Batcher& m_Batcher;
    const DrawList& m_List;
    const DrawList m_Nothing;
    const Ptr<RenderPass> m_ObjectsPass = MakeObjectsPass();
    static Ptr<RenderPass> MakeObjectsPass();

    Camera* m_Camera = nullptr;
    View m_View;  // its pass says what is still to be cleared
    Ptr<RenderTexture> m_FinalTarget, m_ColorTarget, m_ScaledTarget;
    RenderPass::Output m_Output;
    bool m_TakesPasses = false;
    std::vector<Ptr<RenderPass>> m_Passes, m_PassesOfFrame;
    MaterialProperties m_Temporaries;
    PostProcessing m_PostProcessing;
};

}  // namespace halcyon
