/*
 * Keeps a list of shakes and folds the started ones into the view of the camera beside it, once in
 * each late frame. Play adds a shake and answers the id by which Stop finds it again. Finishing is
 * left to the shake itself, and the late frame then drops those that are done.
 */
#include "game/stage/camera/CameraShakeManager.h"

#include <limits>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

namespace halcyon {

static int s_LastId = 0;

int CameraShakeManager::Play(Ptr<CameraShakeConfig> config, float duration, float delay) {
    if (!config) return 0;
    // Ids run from 1 to the largest int and then begin at 1 again, because 0 means that nothing
    // was played: after 2147483647 the remainder is 0 and the next id is 1.
    s_LastId = s_LastId % std::numeric_limits<int>::max() + 1;
    m_Shakes.emplace_back().Init(std::move(config), duration, delay, s_LastId);
    return s_LastId;
}

void CameraShakeManager::Stop(int id, bool immediate) {
    for (CameraShake& shake : m_Shakes)
        if (shake.GetId() == id) shake.Finish(immediate);
}
void CameraShakeManager::StopAll(bool immediate) {
    for (CameraShake& shake : m_Shakes)
        shake.Finish(immediate);
}

void CameraShakeManager::OnLateFrame() {
    if (m_Shakes.empty()) return;
    Matrix4 all;
    for (const CameraShake& shake : m_Shakes)
        if (shake.IsStart()) all = shake.ComputeMatrix() * all;
    // A shake that still waits for its delay is kept, whatever IsDone says of it.
    std::erase_if(m_Shakes, [](const CameraShake& shake) { return shake.IsStart() && shake.IsDone(); });

    const Ref<Camera> camera = GetComponent<Camera>();
    if (!camera) return;
    // The view is set anew from the unshaken one. Without the reset, last frame's shake would be
    // multiplied in again, and the view would stay askew after the last shake.
    camera->ResetView();
    if (!m_Shakes.empty()) camera->SetView(all * camera->GetView());
}

// A view that nobody renews would no longer follow the camera.
void CameraShakeManager::OnDisabled() {
    if (const Ref<Camera> camera = GetComponent<Camera>()) camera->ResetView();
}

HALCYON_DESCRIBE(CameraShakeManager) {
    type.Order(LateViewOverrides)
        .Method("Play", &CameraShakeManager::Play, 0)
        .Method("Stop", &CameraShakeManager::Stop, false)
        .Method("StopAll", &CameraShakeManager::StopAll, false);
}

}  // namespace halcyon
