#include "engine/render/Renderer.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"

namespace halcyon {

static Renderer* s_Renderer = nullptr;

Renderer::Renderer(GpuDevice& device) : m_Batcher(device) {
    if (s_Renderer) throw Error("there is a renderer already");
    s_Renderer = this;
}

Renderer::~Renderer() {
    s_Renderer = nullptr;
}

Renderer* Renderer::Current() {
    return s_Renderer;
}

// ---- Sources ----

static std::vector<DrawSource*>& ShownSources() {
    static std::vector<DrawSource*> sources;  // null where one has gone, until the next frame
    return sources;
}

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

void Renderer::Collect() {
    m_List.Clear();
    std::vector<DrawSource*>& sources = ShownSources();
    std::erase(sources, nullptr);
    for (std::size_t i = 0; i < sources.size(); ++i) {
        sources[i]->m_Place = int(i);
        try {
            sources[i]->Draw(m_List);
        } catch (...) {
            Log::CurrentException("drawing");
        }
    }
}

// ---- Frames ----

void Renderer::DrawFrame() {
    m_ScreenIsClear = false;
    Collect();
    for (Camera* camera : Camera::GetAll())
        Draw(*camera);

    const int width = Screen::Width(), height = Screen::Height();
    if (!m_ScreenIsClear || !m_Overlay.Items().empty()) {
        View view{
            .pass = {.width = width, .height = height, .clearsColor = !m_ScreenIsClear, .clearsDepth = true},
            .viewProjection = Matrix4::Orthographic(0, float(width), 0, float(height), -1000, 1000)};
        m_Batcher.Draw(m_Overlay, view);
    }
    m_Overlay.Clear();
    RenderTexture::FreeUnusedTemporaries();
}

void Renderer::DrawNow(Camera& camera) {
    Collect();
    Draw(camera);
}

void Renderer::Draw(Camera& camera) {
    const Vector2 size = camera.GetTargetSize();
    View view{.pass = {.width = int(size.x),
                       .height = int(size.y),
                       .clearsColor = camera.ClearsColor(),
                       .clearsDepth = true,
                       .color = camera.GetBackground()},
              .viewProjection = camera.GetProjection() * camera.GetView(),
              .position = camera.GetTransform()->GetPosition(),
              .forward = camera.GetTransform()->GetForward(),
              .layers = std::uint32_t(camera.GetCullingMask())};
    if (const Ptr<RenderTexture>& target = camera.GetTarget()) {
        view.pass.target = target->PrepareTarget(m_Batcher.GetDevice());
    } else if (!m_ScreenIsClear) {
        view.pass.clearsColor = m_ScreenIsClear = true;  // nothing of the frame before shines through
    }
    m_Batcher.Draw(m_List, view);
}

}  // namespace halcyon
