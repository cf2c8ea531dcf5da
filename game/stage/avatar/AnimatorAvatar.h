#pragma once

#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/render/AnimatorAnimation.h"

namespace halcyon {

/// A model whose objects an Animator moves. Of a request only the name counts: its callback never runs.
class AnimatorAvatar final : public AvatarObject {
    HALCYON_CLASS(AnimatorAvatar, AvatarObject)
public:
    void SetDirSkeleton(FacingDir dir, Ref<SceneObject> model) override;
    void Release() override;

    Ref<SceneObject> getAvatarObject() const override { return m_Model.Get(); }
    void ChangeDir(FacingDir dir) override;

    // Paused or stopped, it refuses to play until it is continued.
    bool PlayAnimationWeak(const AnimationParam& request) override;
    bool PlayAnimationForce(const AnimationParam& request) override;
    void PauseAnimation() override;
    void ContinueAnimation() override;
    void StopAnimation() override;
    float getAnimationLength(const std::string& name) const override;

private:
    bool HasController() const { return m_Model && m_Controller; }

    PoolLease m_Model;
    Ref<AnimatorAnimation> m_Controller;
    Vector3 m_FirstScale;
    bool m_IsPause = false;
};

}  // namespace halcyon
