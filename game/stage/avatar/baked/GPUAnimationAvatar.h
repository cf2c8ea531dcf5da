#pragma once

#include <map>

#include "engine/render/MeshRenderer.h"
#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/baked/GPUAnimationSkeletonFollower.h"

namespace halcyon {

/// A model with baked animations, for crowds. It has one layer, mixes nothing and knows no rate.
class GPUAnimationAvatar final : public AvatarObject {
    HALCYON_CLASS(GPUAnimationAvatar, AvatarObject)
public:
    void SetDirSkeleton(FacingDir dir, Ref<SceneObject> model) override;
    void Release() override;

    Ref<SceneObject> getAvatarObject() const override { return m_Model.Get(); }
    void ChangeDir(FacingDir dir) override;
    void AttachBone(BoneEnum bone, Ref<Transform> node) override;
    void updateBoneFollower();
    void ReleaseBone();

    // While it is paused, it refuses to play.
    bool PlayAnimationWeak(const AnimationParam& request) override;
    bool PlayAnimationForce(const AnimationParam& request) override;
    /// With the whole body, if it was baked with that: it cannot aim.
    bool PlayUpperAnimationForce(const AnimationParam& request) override;
    void PauseAnimation() override;
    void ContinueAnimation() override;
    void StopAnimation() override;
    float getAnimationLength(const std::string& name) const override;

private:
    bool HasAnimation() const { return m_Model && m_Animation; }
    Ref<Renderer> GetRenderer() const override { return m_Model ? m_Renderer : nullptr; }

    PoolLease m_Model;
    Ref<GPUAnimation> m_Animation;
    Ref<MeshRenderer> m_Renderer;
    std::map<BoneEnum, Ref<GPUAnimationSkeletonFollower>> m_Followers;
    bool m_IsPause = false;

    // As they came with the template.
    Vector3 m_FirstScale;
    bool m_PlayedByItself = false;
    PropertyBlock m_FirstBlock;
};

}  // namespace halcyon
