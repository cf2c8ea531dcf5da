/*
 * Fills one list with what the shown sources and loose meshes offer, draws it for one camera after
 * another, then lays the overlay on top. DrawFrame and DrawNow both put their cameras into
 * m_Cameras and hand over to DrawCameras, which collects, draws and empties the list; a filled
 * m_Cameras marks a drawing under way. The sources stand in a list of the process rather than of
 * the renderer, so they can be shown before there is one.
 */
#include "engine/render/FrameRenderer.h"

#include <algorithm>

#include "engine/core/Boundary.h"
#include "engine/core/Error.h"
#include "engine/render/Screen.h"

namespace halcyon {

static FrameRenderer* s_Renderer = nullptr;

FrameRenderer::FrameRenderer(GpuDevice& device) : m_Batcher(device) {
    if (s_Renderer) throw Error("there is a renderer already");
    s_Renderer = this;
}

FrameRenderer::~FrameRenderer() {
    s_Renderer = nullptr;
}

FrameRenderer* FrameRenderer::Current() {
    return s_Renderer;
}

// ---- Sources ----

static std::vector<DrawSource*>& ShownSources() {
    static std::vector<DrawSource*> sources;  // null where one has gone, until there are many
    return sources;
}

// A source knows its own index, so hiding needs no search. Its slot becomes null instead of being
// erased, which keeps the other indices right and lets a source hide while Collect walks the list.
void DrawSource::SetShown(bool shown) {
    std::vector<DrawSource*>& sources = ShownSources();
    if (shown == (m_Place >= 0)) return;
    if (shown) {
        m_Place = int(sources.size());
        sources.push_back(this);
    } else {
        sources[std::size_t(m_Place)] = nullptr;
        m_Place = -1;
    }
}

DrawSource::~DrawSource() {
    SetShown(false);
}

void FrameRenderer::DrawMesh(Ptr<Mesh> mesh, const Matrix4& toWorld, Ptr<Material> material, Layer layer,
                             int subMesh) {
    if (!s_Renderer || !mesh || !material) return;
    // Built before the moves below, after which mesh and material would have no pointers left to
    // give.
    const DrawItem item{.mesh = mesh.Get(),
                        .subMesh = subMesh,
                        .toWorld = toWorld,
                        .material = material.Get(),
                        .layer = std::uint8_t(layer),
                        .place = toWorld.Point({})};
    s_Renderer->m_LooseMeshes.push_back({std::move(mesh), std::move(material), item});
}

void FrameRenderer::Collect() {
    for (const Ref<Camera>& camera : m_Cameras)
        m_List.AddViewer(camera->GetFrustum(), std::uint32_t(camera->GetCullingMask()));

    std::vector<DrawSource*>& sources = ShownSources();
    // Of 8 slots, 2 may be null; a third brings the clean-up, after which the places must be
    // counted anew.
    if (std::ranges::count(sources, nullptr) > std::ssize(sources) / 4) {
        std::erase(sources, nullptr);
        for (std::size_t i = 0; i < sources.size(); ++i)
            sources[i]->m_Place = int(i);
    }
    // By index, since a Draw that shows another source may move the vector's memory.
    for (std::size_t i = 0; i < sources.size(); ++i)
        if (sources[i]) Guarded("drawing", [&] { sources[i]->Draw(m_List); });
    for (const LooseMesh& loose : m_LooseMeshes)
        m_List.Add(loose.item);
}

// ---- Frames ----

void FrameRenderer::DrawCameras() {
    std::erase_if(m_Cameras, [](const Ref<Camera>& camera) {
        const Vector2 size = camera->GetTargetSize();
        return size.x < 1 || size.y < 1;  // nothing to draw to, and no projection
    });
    Collect();
    for (const Ref<Camera>& camera : m_Cameras) {
        if (!camera) continue;
        // Nothing of the frame before shines through.
        const bool isFirstOnScreen = !camera->GetTarget() && !std::exchange(m_ScreenIsClear, true);
        m_Drawing.Draw(*camera, isFirstOnScreen || camera->ClearsColor());
    }
    m_Drawing.EndFrame();
    m_Cameras.clear();
    m_List.Clear();
}

void FrameRenderer::DrawFrame() {
    m_Batcher.GetDevice().BeginFrame();
    m_ScreenIsClear = false;
    m_Cameras.assign(Camera::GetAll().begin(), Camera::GetAll().end());
    m_List.SetForAllCameras();
    DrawCameras();
    m_LooseMeshes.clear();

    const int width = Screen::Width(), height = Screen::Height();
    // Where no camera drew to the screen, this pass runs even for an empty overlay, to clear what
    // the former frame left.
    if (!m_ScreenIsClear || !m_Overlay.Items().empty()) {
        View view{
            .pass = {.width = width, .height = height, .clearsColor = !m_ScreenIsClear, .clearsDepth = true},
            .viewProjection = Matrix4::Orthographic(0, float(width), 0, float(height), -1000, 1000)};
        Guarded("drawing the overlay", [&] { m_Batcher.Draw(m_Overlay, view); });
    }
    m_Overlay.Clear();
    RenderTexture::FreeUnusedTemporaries();
}

void FrameRenderer::DrawNow(Camera& camera) {
    if (!m_Cameras.empty()) throw Error("a camera cannot draw while another one does");
    m_Cameras.emplace_back(&camera);
    DrawCameras();
}

}  // namespace halcyon
