#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/SkeletonRenderer.h"

namespace halcyon {

class SkeletonClip;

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

SkelAnimResetEffectFx::SkelAnimResetEffectFx() = default;
SkelAnimResetEffectFx::~SkelAnimResetEffectFx() = default;

void SkelAnimResetEffectFx::OnCreated() {
    for (const Ref<SkeletonRenderer>& skeleton : skeletionAnimations)
        if (const Ptr<TrackEntry> entry = skeleton ? skeleton->GetTracks()->GetCurrent(0) : nullptr)
            m_FirstAnimations.push_back({skeleton, entry->GetAnimation()});
}

void SkelAnimResetEffectFx::OnEnabled() {
    for (const auto& [skeleton, clip] : m_FirstAnimations) {
        if (!skeleton || !clip) continue;
        skeleton->GetTracks()->SetAnimation(0, clip, false)->mixDuration = 0;
        skeleton->Advance(0.001f);  // so that the pose of its last use is never drawn
    }
}

HALCYON_DESCRIBE(SkelAnimResetEffectFx) {
    type.Setting("skeletionAnimations", &SkelAnimResetEffectFx::skeletionAnimations);
}

void BoneFollowWithOffset::Follow() {
    if (!IsBoneFound()) return;
    Transform& own = *GetTransform();
    // Along an axis that does not follow the bone the offsets would add up.
    if (m_Placed == own.GetLocalPosition()) own.SetLocalPosition(*m_Placed - m_Added);
    BoneFollower::Follow();
    const Vector3 onBone = own.GetLocalPosition();
    own.Translate(offset, true);
    m_Placed = own.GetLocalPosition();
    m_Added = *m_Placed - onBone;
}

HALCYON_DESCRIBE(BoneFollowWithOffset) {
    type.Setting("offset", &BoneFollowWithOffset::offset);
}

}  // namespace halcyon
