/*
 * Moves the camera by a tween that runs from 0 to 1 and blends look point and view size between
 * two views. The first LookAt borrows the camera's view and notes where it started; later ones
 * only set a new goal. LookBack glides to that start, and End then returns the loan.
 */
#include "game/stage/camera/CameraLookAtEffect.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

void CameraLookAtEffect::LookAt(Vector3 point, float size, float seconds) {
    Stop();
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    if (!m_Origin) {
        // Must come before m_Origin is set: Borrow calls End on this effect, which would otherwise
        // clear the origin and look for a loan to return.
        camera->Borrow(this);
        m_Origin = View{camera->GetCurrentLookPosition(), camera->GetViewSize()};
    }
    camera->ChangeLayerMask(camera->GetLayerMaskInForce() & ~(1 << int(Layer::WorldUI)));
    m_Seconds = seconds;
    GlideTo({point, size}, Ease::SineOut);
}

void CameraLookAtEffect::LookBack() {
    Stop();
    if (!m_Origin) return;
    GlideTo(*m_Origin, Ease::SineIn);
    m_Glide->OnComplete({this, &CameraLookAtEffect::End});
}

void CameraLookAtEffect::Stop() {
    if (m_Glide) m_Glide->Kill();
}

void CameraLookAtEffect::End() {
    Stop();
    // Clears the origin first, because Return calls End again and that inner call must find
    // nothing to do.
    if (std::exchange(m_Origin, std::nullopt)) CameraManager::GetInstance()->Return(this);
}

void CameraLookAtEffect::GlideTo(View goal, Ease ease) {
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    // Starts from the present view, so a glide that breaks off another does not jump.
    m_From = {camera->GetCurrentLookPosition(), camera->GetViewSize()};
    m_To = goal;
    m_Glide = Tweens::Float(0, 1, m_Seconds, {this, &CameraLookAtEffect::Show}).Get();
    m_Glide->SetEase(ease)->SetTarget(camera);
}

void CameraLookAtEffect::Show(float progress) {
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    camera->LookAtNow(Lerp(m_From.point, m_To.point, progress));
    camera->ChangeViewSize(Lerp(m_From.size, m_To.size, progress));
}

HALCYON_DESCRIBE(CameraLookAtEffect) {
    type.Constructor<>()
        .Method("LookAt", &CameraLookAtEffect::LookAt)
        .Method("LookBack", &CameraLookAtEffect::LookBack)
        .Method("Stop", &CameraLookAtEffect::Stop);
}

}  // namespace halcyon
