/*
 * Plays a model through its AnimatorAnimation, by the names of states. SetDirSkeleton leases the
 * model and looks for that component; playing and turning do nothing while either is missing. The
 * pause flag bars both ways of playing, and Release lifts it again before the model goes back.
 */
#include "game/stage/avatar/AnimatorAvatar.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

// The facing is not used, as ChangeDir mirrors the one model. A null model changes nothing, and
// the one before stays leased.
void AnimatorAvatar::SetDirSkeleton(FacingDir, Ref<SceneObject> model) {
    if (!model) return;
    m_Model = PoolLease(model);
    m_Controller = model->GetComponentInChildren<AnimatorAnimation>();
    if (m_Controller) m_FirstScale = m_Controller->GetTransform()->GetLocalScale();
    model->GetTransform()->SetParent(m_ParentTf, false);
}

// Both calls must come before GiveBack, for without the lease they would no longer reach the
// controller.
void AnimatorAvatar::Release() {
    StopAnimation();      // so that it begins with its first state when it is next taken,
    ContinueAnimation();  // and at its usual speed
    m_Model.GiveBack();
}

// Worked out from the first scale, not the current one, so turning twice does not flip twice. With
// a first x of -2, a mirror factor of 1 gives 2 and one of -1 gives -2.
void AnimatorAvatar::ChangeDir(FacingDir dir) {
    if (!HasController()) return;
    const float x = std::abs(m_FirstScale.x) * AvatarUtil::GetMirrorScale(dir);
    m_Model.Get()->GetTransform()->SetLocalScale({x, m_FirstScale.y, m_FirstScale.z});
}

// True without a restart if the state is already running.
bool AnimatorAvatar::PlayAnimationWeak(const AnimationParam& request) {
    return !m_IsPause && HasController() &&
           (m_Controller->IsCurrentState(request.aniName) || PlayAnimationForce(request));
}

bool AnimatorAvatar::PlayAnimationForce(const AnimationParam& request) {
    return !m_IsPause && HasController() && m_Controller->Play(request.aniName);
}

// The flag is set even without a controller, so a model set later is refused play as well.
void AnimatorAvatar::PauseAnimation() {
    m_IsPause = true;
    if (HasController()) m_Controller->Pause();
}

void AnimatorAvatar::ContinueAnimation() {
    m_IsPause = false;
    if (HasController()) m_Controller->ContinueAnimation();
}

void AnimatorAvatar::StopAnimation() {
    m_IsPause = true;
    if (HasController()) m_Controller->Stop();
}

float AnimatorAvatar::getAnimationLength(const std::string& name) const {
    return HasController() ? m_Controller->GetAnimationLength(name) : 0;
}

HALCYON_DESCRIBE(AnimatorAvatar) {
    type.Constructor<>();
}

}  // namespace halcyon
