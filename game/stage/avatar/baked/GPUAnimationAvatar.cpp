/*
 * Adapts a pooled model with one GPUAnimation to the avatar interface. SetDirSkeleton leases the
 * model and notes the template values that later calls change; Release puts them back and returns
 * it. Bones may be attached before the model is there: updateBoneFollower hands the animation to
 * the followers once it arrives. Without a model or animation, the play methods do nothing.
 */
#include "game/stage/avatar/baked/GPUAnimationAvatar.h"

#include "engine/object/ClassBuilder.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

// ---- The model ----

void GPUAnimationAvatar::SetDirSkeleton(FacingDir, Ref<SceneObject> model) {
    // The facing is ignored: one model serves for all of them, and ChangeDir mirrors it.
    if (!model) return;
    m_Model = PoolLease(model);
    m_Animation = model->GetComponentInChildren<GPUAnimation>();
    if (!m_Animation) return;
    m_FirstScale = m_Animation->GetTransform()->GetLocalScale();
    // Switched off so that enabling the model does not start a clip by itself; Release restores
    // the flag for the next user.
    m_PlayedByItself = std::exchange(m_Animation->OnEnableAutoPlay, false);
    m_Renderer = m_Animation->GetComponent<MeshRenderer>();
    if (m_Renderer) m_Renderer->GetPropertyBlock(m_FirstBlock);
    model->GetTransform()->SetParent(m_ParentTf, false);
    updateBoneFollower();
}

// The lease goes back last, because HasAnimation and GetRenderer need m_Model, and without it the
// restoring steps would be skipped.
void GPUAnimationAvatar::Release() {
    ReleaseBone();
    if (GetRenderer()) m_Renderer->SetPropertyBlock(&m_FirstBlock);
    ChangeDir(FacingDir::Right);
    if (HasAnimation()) {
        m_Animation->Forget();
        m_Animation->OnEnableAutoPlay = m_PlayedByItself;
    }
    m_IsPause = false;
    m_Model.GiveBack();
}

void GPUAnimationAvatar::ChangeDir(FacingDir dir) {
    // Scaled from m_FirstScale and not from the present scale, so repeated calls don't add up:
    // with a mirror scale of -1, an x of 2 becomes -2 however often it is set.
    if (HasAnimation())
        m_Animation->GetTransform()->SetLocalScale(m_FirstScale *
                                                   Vector3(AvatarUtil::GetMirrorScale(dir), 1, 1));
}

// ---- Bones ----

void GPUAnimationAvatar::AttachBone(BoneEnum bone, Ref<Transform> node) {
    // A bone keeps its first follower, and a second node for it is ignored until ReleaseBone.
    if (!node || m_Followers.contains(bone)) return;
    const std::string name = BoneNameUtil::getBoneName(bone);
    const BoneConfig config = BoneConfig::getBondConfig(bone).value_or(BoneConfig{});
    const auto follower = m_Followers[bone] = node->GetObject()->AddComponent<GPUAnimationSkeletonFollower>();
    follower->EnableScale = config.followSkeletonFlip;
    follower->EnableRotation = config.followBoneRotation;
    follower->EnablePosition = config.followXYPosition;
    follower->FollowZPosition = config.followZPosition;
    follower->FollowFlip = config.adjustBoneRotationY;
    follower->SetSkeleton(name);
    follower->SetGPUAnimation(m_Animation);
}

void GPUAnimationAvatar::updateBoneFollower() {
    for (const auto& [bone, follower] : m_Followers)
        if (follower) follower->SetGPUAnimation(m_Animation);
}

void GPUAnimationAvatar::ReleaseBone() {
    // The map is emptied before the followers are destroyed, so AttachBone can fill the same bones
    // again.
    for (const auto& [bone, follower] : std::exchange(m_Followers, {}))
        if (follower) follower->DestroyNow();
}

// ---- Animation ----

bool GPUAnimationAvatar::PlayAnimationWeak(const AnimationParam& request) {
    if (m_IsPause || !HasAnimation()) return false;
    const GPUAnimation::Clip* clip = m_Animation->GetCurClip();
    // A clip that has ended is still the current one, so the same name does not restart it here;
    // PlayAnimationForce does. The new callback is dropped as well.
    return (clip && clip->name == request.aniName) || PlayAnimationForce(request);
}

bool GPUAnimationAvatar::PlayAnimationForce(const AnimationParam& request) {
    if (m_IsPause || !HasAnimation()) return false;
    // The result of Play is not passed on: true says that the request was handed over, not that
    // the clip exists.
    m_Animation->Play(request.aniName, request.isLoop, request.startPosition, request.callback);
    return true;
}

bool GPUAnimationAvatar::PlayUpperAnimationForce(const AnimationParam& request) {
    // A missing clip has length 0 and counts as done. Passed on to Play, it would log an error and
    // leave the body without a current clip.
    return getAnimationLength(request.aniName) <= 0 || PlayAnimationForce(request);
}

void GPUAnimationAvatar::PauseAnimation() {
    // The flag makes the play methods refuse until ContinueAnimation. StopAnimation alone holds
    // the frame but still lets a new clip start.
    m_IsPause = true;
    StopAnimation();
}

void GPUAnimationAvatar::ContinueAnimation() {
    m_IsPause = false;
    if (HasAnimation()) m_Animation->Play();
}

void GPUAnimationAvatar::StopAnimation() {
    if (HasAnimation()) m_Animation->Pause();
}

float GPUAnimationAvatar::getAnimationLength(const std::string& name) const {
    return HasAnimation() ? m_Animation->GetAnimationLength(name) : 0;
}

HALCYON_DESCRIBE(GPUAnimationAvatar) {
    type.Constructor<>()
        .Method("updateBoneFollower", &GPUAnimationAvatar::updateBoneFollower)
        .Method("ReleaseBone", &GPUAnimationAvatar::ReleaseBone);
}

}  // namespace halcyon
