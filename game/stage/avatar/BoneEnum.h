#pragma once

#include <optional>
#include <string>

#include "engine/object/Type.h"

namespace halcyon {

/// The places on a model where things can hang.
HALCYON_ENUM(BoneEnum, Root, OverHead, OverHead_Static, Foot, Foot_Static, CenterBody, LeftHand, RightHand,
             Mouth = 9, Aim, Cast, Cast_NoRotate, Bobber, Weapon, Cast1, Spot1, Shoot, Trigger, Cast_2nd,
             Cast_book, CenterBody_NoRotate = 100, OverHead_NoRotate, Foot_NoRotate, Foot_Shadow,
             CenterBody_Static, Fight_Calculation = 201, Enter = 301, Active)

class BoneNameUtil {
    HALCYON_PLAIN(BoneNameUtil)

    /// Its name in skeletons and static models. An Error for a number that is no bone.
    static std::string getBoneName(BoneEnum bone);
    static bool IsBone(BoneEnum bone);
};

/// How what hangs on a bone goes with it. Most bones have no configuration and follow by these defaults.
struct BoneConfig {
    HALCYON_PLAIN(BoneConfig)

    static std::optional<BoneConfig> getBondConfig(BoneEnum bone);

    bool followXYPosition = true;
    bool followZPosition = true;  ///< else it stays on the ground
    bool followSkeletonFlip = false;
    bool followBoneRotation = false;
    bool adjustBoneRotationY = true;  ///< turns and mirrors with the facing
};

}  // namespace halcyon
