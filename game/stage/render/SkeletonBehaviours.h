#pragma once

#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/skeleton/BoneFollower.h"

namespace halcyon {

class SkeletonClip;
class SkeletonRenderer;

/// For effects that come from a pool: whenever it is switched on, the skeletons play once more, from the
/// start, what they played when it was created.
class SkelAnimResetEffectFx final : public Component {
    HALCYON_CLASS(SkelAnimResetEffectFx, Component)
public:
    SkelAnimResetEffectFx();
    ~SkelAnimResetEffectFx() override;

    std::vector<Ref<SkeletonRenderer>> skeletionAnimations;

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    struct FirstAnimation {
        Ref<SkeletonRenderer> skeleton;
        Ptr<SkeletonClip> clip;
    };
    std::vector<FirstAnimation> m_FirstAnimations;
};

class BoneFollowWithOffset final : public BoneFollower {
    HALCYON_CLASS(BoneFollowWithOffset, BoneFollower)
public:
    void Follow() override;

    Vector3 offset;  ///< from the bone, in the world's axes

private:
    std::optional<Vector3> m_Placed;  // the local position at which it left the object,
    Vector3 m_Added;                  // and how much of that was the offset
};

}  // namespace halcyon
