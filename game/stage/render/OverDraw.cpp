/*
 * Two separate aids for judging overdraw. OverDrawRendererData is a render path that enqueues one
 * pass for the opaque queues and one for the transparent, each with its own material. SceneEvla is
 * driven by Update: it renders its camera into a texture, reads that back, counts the texels that
 * are not black and logs the result.
 */
#include "game/stage/render/OverDraw.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraDrawing.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

// One class serves both ranges, since the queues and the material are fixed on construction.
class OverDrawRenderPass final : public RenderPass {
public:
    OverDrawRenderPass(QueueRange queues, Ptr<Material> material)
        : m_Queues(queues), m_Material(std::move(material)) {
        SetStage(RenderStage::Objects);
    }
    void Execute(CameraDrawing& drawing) override { drawing.DrawObjects(m_Queues, m_Material.Get()); }

private:
    QueueRange m_Queues;
    Ptr<Material> m_Material;
};

}  // namespace

void OverDrawRendererData::AddOwnPasses(CameraDrawing& drawing) {
    // Built at the first call and then kept. The passes hold the materials of that moment, so one
    // that is replaced later does not reach them.
    if (m_Passes.empty())
        m_Passes = {Make<OverDrawRenderPass>(kOpaqueQueues, m_OverDrawQuad),
                    Make<OverDrawRenderPass>(kTransparentQueues, m_OverDrawTransparent)};
    for (const Ptr<RenderPass>& pass : m_Passes)
        drawing.Enqueue(pass);
}

HALCYON_DESCRIBE(OverDrawRendererData) {
    type.Stored("m_OverDrawQuad", &OverDrawRendererData::m_OverDrawQuad)
        .Stored("m_OverDrawTransparent", &OverDrawRendererData::m_OverDrawTransparent)
        .ReadOnly("overDrawQuad", &OverDrawRendererData::m_OverDrawQuad)
        .ReadOnly("overDrawTransparent", &OverDrawRendererData::m_OverDrawTransparent);
}

// Remembers the camera's present target for the end of the run. A null camera is accepted here and
// refused only when a sample is taken.
SceneEvla::SceneEvla(Ref<Camera> camera, int width, int height, float seconds, int whereX, int whereY)
    : m_Camera(camera),
      m_Target(Make<RenderTexture>(width, height)),
      m_OldTarget(camera ? camera->GetTarget() : nullptr),
      m_Seconds(seconds),
      m_WhereX(whereX),
      m_WhereY(whereY) {}

bool SceneEvla::Update() {
    m_Time += float(Clock::Step());
    // The step is added before this test, so the call that passes the limit takes no sample. With
    // a limit of 1 second and steps of 0.5, the first two calls sample and the third returns true.
    if (m_Time > m_Seconds) {
        if (m_Camera) m_Camera->SetTarget(m_OldTarget);
        return true;
    }
    int total = 0, drawn = 0, watched = 0;
    GetCameraOverDrawData(&total, &drawn, &watched);
    // A wholly black picture has a total of 0; NAN then stands for a rate that cannot be given.
    const float filled = total > 0 ? float(drawn) / float(total) : NAN;
    XLogger::LogError(Format("X:{0}Y:{1}==>采样总时间{2}当前时间{3}>>绘制OverDraw{4}>>填充率{5}", m_WhereX,
                             m_WhereY, m_Seconds, m_Time, watched, filled));
    return false;
}

void SceneEvla::GetCameraOverDrawData(int* pixTotal, int* pixActualDraw, int* pixOverDraw) {
    if (!m_Camera) throw Error("there is no camera to sample");
    m_Camera->SetTarget(m_Target);
    m_Camera->Render();
    m_Camera->SetTarget(nullptr);
    // The picture must be read before the target is released below.
    GetOverDrawData(Make<Texture>(m_Target->Read()).Get(), pixTotal, pixActualDraw, pixOverDraw);
    m_Target->Release();
}

void SceneEvla::GetOverDrawData(const Texture* texture, int* pixTotal, int* pixActualDraw,
                                int* pixOverDraw) const {
    if (!texture) throw Error("there is no texture to count in");
    const Picture picture = texture->GetPicture();
    // Alpha is not looked at: a texel with no red, green or blue is empty however opaque it is.
    const auto isDrawn = [this](Color32 texel) { return !IsEmptyPix(texel.r, texel.g, texel.b); };
    *pixTotal = *pixActualDraw = int(std::ranges::count_if(picture.texels, isDrawn));
    // Checked before At is called; a watched place outside the picture yields 0.
    const bool isInside =
        0 <= m_WhereX && m_WhereX < picture.width && 0 <= m_WhereY && m_WhereY < picture.height;
    *pixOverDraw = isInside && isDrawn(picture.At(m_WhereX, m_WhereY));
}

int SceneEvla::DrawPixTimesForLinear(float green) const {
    // Rounds to the nearest count, because 0.12 as a float lies slightly under three times 0.04
    // and cutting off would give 2.
    return int(std::lrint(double(green) / 0.04));
}

// Undoes the sRGB curve first, straight near black and a power above it, then counts as for linear
// values. A green of 0.5 becomes about 0.214, which is 5 drawings.
int SceneEvla::DrawPixTimesForGamma(float green) const {
    return DrawPixTimesForLinear(green <= 0.04045f ? green / 12.92f
                                                   : std::pow((green + 0.055f) / 1.055f, 2.4f));
}

HALCYON_DESCRIBE(SceneEvla) {
    type.Constructor<Ref<Camera>, int, int, float, int, int>()
        .Method("Update", &SceneEvla::Update)
        .Method("GetCameraOverDrawData", &SceneEvla::GetCameraOverDrawData)
        .Method("GetOverDrawData", &SceneEvla::GetOverDrawData)
        .Method("IsEmptyPix", &SceneEvla::IsEmptyPix)
        .Method("DrawPixTimes", &SceneEvla::DrawPixTimes)
        .Method("DrawPixTimesForLinear", &SceneEvla::DrawPixTimesForLinear)
        .Method("DrawPixTimesForGamma", &SceneEvla::DrawPixTimesForGamma);
}

}  // namespace halcyon
