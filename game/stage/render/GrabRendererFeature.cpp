/*
 * Copies a camera's colour target into a temporary texture at the stage after the transparent
 * objects. The feature makes one pass and enqueues that same pass each time; SetUp takes and
 * clears the texture, Execute fills it.
 */
#include "game/stage/render/GrabRendererFeature.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/CameraDrawing.h"
#include "engine/render/CommandList.h"

namespace halcyon {
namespace {

const int kGrabTexture = PropertyId("_GrabTex");
// The size is fixed, whatever the camera's own target measures.
constexpr RenderTextureInfo kGrabInfo{.width = 2560, .height = 1440, .format = TexelFormat::RgbaHalf};

class GrabPass final : public RenderPass {
public:
    /// Black until the copy: the objects may read it too, and must not find another camera's picture.
    void SetUp(CameraDrawing& drawing) override {
        m_Target = drawing.GetTemporary(kGrabTexture, kGrabInfo);
        m_Commands.SetTarget(m_Target);
        m_Commands.ClearTarget(false, true, {0, 0, 0, 1});
        m_Commands.Run();
    }
    void Execute(CameraDrawing& drawing) override {
        m_Commands.Copy(drawing.GetColorTarget(), m_Target);
        m_Commands.Run();
    }
    // Gives up only the pointer; the texture is a temporary of the drawing, and SetUp must fetch
    // one again before the next Execute.
    void CleanUpCamera(CameraDrawing&) override { m_Target = nullptr; }

private:
    CommandList m_Commands{"GrabScreen"};
    Ptr<RenderTexture> m_Target;
};

}  // namespace

void GrabRendererFeature::Create() {
    m_Pass = Make<GrabPass>();
    m_Pass->SetStage(RenderStage::AfterTransparent);
}

void GrabRendererFeature::AddPasses(CameraDrawing& drawing) {
    drawing.Enqueue(m_Pass);
}

HALCYON_DESCRIBE(GrabRendererFeature) {}

}  // namespace halcyon
