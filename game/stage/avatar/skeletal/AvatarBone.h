#pragma once

#include <map>

#include "game/stage/avatar/skeletal/CustomBoneFollower.h"
#include "game/stage/avatar/skeletal/SkelAvatar.h"

namespace halcyon {

/// Keeps an actor's nodes on the bones of the skeleton that it shows.
class AvatarBone : public Counted {
    HALCYON_CLASS(AvatarBone, Counted)
public:
    void ChangeSkelAvatar(FacingDir dir, Ptr<SkelAvatar> avatar);
    void ChangeDir(FacingDir dir);
    void updateBoneFollower();
    void Release();  ///< the nodes stay where they are

    void AttachBone(BoneEnum bone, Ref<Transform> node);  ///< a bone keeps its first node
    /// Moves the bone itself. The position is one on the ground, as seen from the figure.
    void SetBonePosition(BoneEnum bone, Vector3 position);

private:
    bool Bind(CustomBoneFollower& follower) const;

    std::map<BoneEnum, Ref<CustomBoneFollower>> m_Followers;
    Ptr<SkelAvatar> m_Avatar = Make<SkelAvatar>();
    FacingDir m_FacingDir = FacingDir::Right;
};

}  // namespace halcyon
