#pragma once

#include <string>

#include "game/stage/avatar/baked/GPUAnimation.h"

namespace halcyon {

/// Keeps its object on a baked bone.
class GPUAnimationSkeletonFollower : public Component {
    HALCYON_CLASS(GPUAnimationSkeletonFollower, Component)
public:
    void SetSkeleton(std::string boneName);  ///< an unknown one is logged, and it keeps the one it has
    void SetGPUAnimation(Ref<GPUAnimation> animation);
    Ref<GPUAnimation> GetBindingAnimation() const { return m_Animation; }

    bool EnablePosition = true;
    Vector3 PositionOffset;
    bool GlobalOffset = false;    ///< the offset is one in the world, and does not turn with the bone
    bool FollowZPosition = true;  ///< else it stays at the height of the model's feet
    bool EnableScale = true;
    bool FollowFlip = true;  ///< mirrors with the model, where it does not take the scale
    bool EnableRotation = true;
    std::string DefaultSkeleton;

protected:
    void OnCreated() override;
    void OnLateFrame() override { Follow(); }

private:
    const GPUAnimationAsset::BonePlace* FindPlace() const;
    void Follow();

    Ref<GPUAnimation> m_Animation;
    std::string m_BoneName;
    int m_Bone = -1;
    Vector3 m_OriginScale{1, 1, 1};
};

}  // namespace halcyon
