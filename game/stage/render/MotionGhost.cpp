/*
 * Leaves copies of a mesh behind a moving target and fades them out. SetMesh chooses the target;
 * each frame then draws the ghosts already there and, if the target has moved, advances a timer
 * that decides when AddGhost makes another.
 */
#include "game/stage/render/MotionGhost.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/FrameRenderer.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

const int kColor = PropertyId("_Color"), kSourceBlend = PropertyId("_SrcBlend");
constexpr int kSourceAlpha = 5;
constexpr float kFaintest = 0.01f, kLeastMove = 1e-5f;

}  // namespace

void MotionGhost::SetMesh(Ref<Transform> target) {
    m_Target = target;
    m_Renderer = target ? target->GetComponent<MeshRenderer>() : nullptr;
}

void MotionGhost::OnFrame() {
    if (!m_Target) return;
    // Comes before the checks below, so ghosts go on fading while the target stands still. A new
    // ghost is first drawn in the next frame.
    DrawGhosts();
    const Vector3 position = m_Target->GetPosition();
    // A step that is too short leaves m_LastPosition alone, so slow drift adds up until it counts.
    if (!openMotionGhost || (position - m_LastPosition).Length() < kLeastMove) return;
    m_LastPosition = position;
    // Goes back to 0 only if a ghost was made; otherwise the next moving frame tries again. With
    // an interval of 0.1 and steps of 0.04, three moving frames bring the timer to 0.12 and the
    // fourth spawns.
    m_SpawnTimer = m_SpawnTimer >= spawnTimeInterval && AddGhost() ? 0 : m_SpawnTimer + float(Clock::Step());
}

bool MotionGhost::AddGhost() {
    if (!m_Renderer) return false;
    const Ptr<Material> shared = m_Renderer->GetSharedMaterial();
    const Ptr<Mesh>& mesh = m_Renderer->GetMesh();
    if (!mesh || mesh->GetVertexCount() == 0) return false;

    // Each ghost needs its own material, because DrawGhosts lowers the alpha in it.
    const auto material = Make<Material>(shared ? shared.Get() : Material::Standard());
    material->SetColor(kColor, ghostColor);
    material->SetInt(kSourceBlend, kSourceAlpha);
    m_Ghosts.push_back(
        {Make<Mesh>(mesh.Get()), material, m_Target->GetLocalToWorld(), Clock::UnscaledTime()});
    return true;
}

void MotionGhost::DrawGhosts() {
    std::erase_if(m_Ghosts, [&](const Ghost& ghost) {
        return Clock::UnscaledTime() - ghost.beginTime >= durationTime;
    });
    for (const Ghost& ghost : m_Ghosts) {
        Color color = ghost.material->GetColor(kColor);
        // A faded ghost is skipped but stays in the list until durationTime is over. At a speed of
        // 1.5 an alpha of 0.6 lasts 0.4 seconds.
        if (color.a <= kFaintest) continue;
        color.a = std::max(0.0f, color.a - fadeOutSpeed * float(Clock::Step()));
        ghost.material->SetColor(kColor, color);
        FrameRenderer::DrawMesh(ghost.mesh, ghost.toWorld, ghost.material, GetObject()->GetLayer());
    }
}

HALCYON_DESCRIBE(MotionGhost) {
    type.Setting("openMotionGhost", &MotionGhost::openMotionGhost)
        .Setting("durationTime", &MotionGhost::durationTime)
        .Setting("spawnTimeInterval", &MotionGhost::spawnTimeInterval)
        .Setting("ghostColor", &MotionGhost::ghostColor)
        .Setting("fadeOutSpeed", &MotionGhost::fadeOutSpeed)
        .Method("SetMesh", &MotionGhost::SetMesh);
}

}  // namespace halcyon
