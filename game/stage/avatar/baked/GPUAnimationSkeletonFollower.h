#pragma once

#include <span>
#include <string>

#include "engine/scene/World.h"
#include "game/stage/avatar/baked/GPUAnimation.h"

namespace halcyon {

/// Keeps its object on a baked bone. Where that stands still in its clip, as those for shadows and titles do,
/// it rests until something changes.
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
    using BonePlace = GPUAnimationAsset::BonePlace;

    std::span<const BonePlace> GetPlaces() const;  ///< by frame; none without its bone or a clip
    void Follow();
    void Rest();

    // For scripts, which may change a setting while it rests.
    template <auto Setting>
    auto Get() const {
        return this->*Setting;
    }
    template <auto Setting, class T>
    void Set(T value) {
        this->*Setting = value;
        World::WakeResting(*this);
    }
    template <auto Setting>
    static void DescribeSetting(ClassBuilder<GPUAnimationSkeletonFollower>& type, const char* name);

    Ref<GPUAnimation> m_Animation;
    std::string m_BoneName;
    int m_Bone = -1;
    Vector3 m_OriginScale{1, 1, 1};
};

}  // namespace halcyon
