/*
 * Maps each bone value to its name in the model and, for some, to a configuration that departs
 * from the defaults. Both come from one table, which the name look-up, the validity test and the
 * configuration look-up search through the same helper. A new bone needs a row here as well as its
 * enum value, or it counts as no bone.
 */
#include "game/stage/avatar/BoneEnum.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {

// Each of these names only what differs from the defaults in BoneConfig; a change to those
// defaults reaches these too.
constexpr BoneConfig kUnturned{.adjustBoneRotationY = false};
constexpr BoneConfig kUnturnedOnGround{.followZPosition = false, .adjustBoneRotationY = false};
constexpr BoneConfig kOnGround{.followZPosition = false};
constexpr BoneConfig kWithBone{.followBoneRotation = true};

struct Bone {
    BoneEnum value;
    const char* nameInModel;
    const BoneConfig* config = nullptr;
};

using enum BoneEnum;
// Several values may share one name in the model and differ only in how things follow. Cast and
// Cast_NoRotate both hang on "cast", but the second does not turn with the facing.
constexpr Bone kBones[] = {
    {Root, "root"},
    {OverHead, "overHead"},
    {OverHead_Static, "overHead_static"},
    {Foot, "foot", &kOnGround},
    {Foot_Static, "foot_static", &kOnGround},
    {CenterBody, "centerBody"},
    {LeftHand, "leftHand"},
    {RightHand, "rightHand"},
    {Mouth, "mouth"},
    {Aim, "aim"},
    {Cast, "cast"},
    {Cast_NoRotate, "cast", &kUnturned},
    {Bobber, "bobber"},
    {Weapon, "weapon", &kWithBone},
    {Cast1, "cast1"},
    {Spot1, "spot1"},
    {Shoot, "shoot"},
    {Trigger, "trigger"},
    {Cast_2nd, "cast_2nd"},
    {Cast_book, "cast_book"},
    {CenterBody_NoRotate, "centerBody", &kUnturned},
    {OverHead_NoRotate, "overHead_static", &kUnturned},
    {Foot_NoRotate, "foot_static", &kUnturnedOnGround},
    {Foot_Shadow, "foot", &kUnturnedOnGround},
    {CenterBody_Static, "centerBody_static"},
    {Fight_Calculation, "root"},
    {Enter, "enter"},
    {Active, "active"},
};

// The values have gaps, such as from 20 to 100, so the table is searched by value and not indexed.
const Bone* FindBone(BoneEnum value) {
    const Bone* bone = std::ranges::find(kBones, value, &Bone::value);
    return bone == std::end(kBones) ? nullptr : bone;
}

}  // namespace

std::string BoneNameUtil::getBoneName(BoneEnum value) {
    const Bone* bone = FindBone(value);
    if (!bone) throw Error(Format("there is no bone {0}", int(value)));
    return bone->nameInModel;
}

bool BoneNameUtil::IsBone(BoneEnum value) {
    return FindBone(value);
}

std::optional<BoneConfig> BoneConfig::getBondConfig(BoneEnum value) {
    const Bone* bone = FindBone(value);
    // Empty both for a bone that follows by the defaults and for a number that is no bone; IsBone
    // tells the two apart.
    return bone && bone->config ? std::optional(*bone->config) : std::nullopt;
}

HALCYON_DESCRIBE(BoneNameUtil) {
    type.Method("getBoneName", &BoneNameUtil::getBoneName);
}
HALCYON_DESCRIBE(BoneConfig) {
    type.Constructor<>()
        .Method("getBondConfig", &BoneConfig::getBondConfig)
        .Property("followXYPosition", &BoneConfig::followXYPosition)
        .Property("followZPosition", &BoneConfig::followZPosition)
        .Property("followSkeletonFlip", &BoneConfig::followSkeletonFlip)
        .Property("followBoneRotation", &BoneConfig::followBoneRotation)
        .Property("adjustBoneRotationY", &BoneConfig::adjustBoneRotationY);
}

}  // namespace halcyon
