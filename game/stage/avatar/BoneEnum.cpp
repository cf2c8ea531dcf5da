#include "game/stage/avatar/BoneEnum.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {

constexpr BoneConfig kUnturned{.adjustBoneRotationY = false};
constexpr BoneConfig kUnturnedOnGround{.followZPosition = false, .adjustBoneRotationY = false};
constexpr BoneConfig kOnGround{.followZPosition = false};
constexpr BoneConfig kWithBone{.followBoneRotation = true};

struct Bone {
    BoneEnum value;
    const char* name;
    const char* nameInModel;
    const BoneConfig* config = nullptr;
};

using enum BoneEnum;
constexpr Bone kBones[] = {
    {Root, "Root", "root"},
    {OverHead, "OverHead", "overHead"},
    {OverHead_Static, "OverHead_Static", "overHead_static"},
    {Foot, "Foot", "foot", &kOnGround},
    {Foot_Static, "Foot_Static", "foot_static", &kOnGround},
    {CenterBody, "CenterBody", "centerBody"},
    {LeftHand, "LeftHand", "leftHand"},
    {RightHand, "RightHand", "rightHand"},
    {Mouth, "Mouth", "mouth"},
    {Aim, "Aim", "aim"},
    {Cast, "Cast", "cast"},
    {Cast_NoRotate, "Cast_NoRotate", "cast", &kUnturned},
    {Bobber, "Bobber", "bobber"},
    {Weapon, "Weapon", "weapon", &kWithBone},
    {Cast1, "Cast1", "cast1"},
    {Spot1, "Spot1", "spot1"},
    {Shoot, "Shoot", "shoot"},
    {Trigger, "Trigger", "trigger"},
    {Cast_2nd, "Cast_2nd", "cast_2nd"},
    {Cast_book, "Cast_book", "cast_book"},
    {CenterBody_NoRotate, "CenterBody_NoRotate", "centerBody", &kUnturned},
    {OverHead_NoRotate, "OverHead_NoRotate", "overHead_static", &kUnturned},
    {Foot_NoRotate, "Foot_NoRotate", "foot_static", &kUnturnedOnGround},
    {Foot_Shadow, "Foot_Shadow", "foot", &kUnturnedOnGround},
    {CenterBody_Static, "CenterBody_Static", "centerBody_static"},
    {Fight_Calculation, "Fight_Calculation", "root"},
    {Enter, "Enter", "enter"},
    {Active, "Active", "active"},
};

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
    return bone && bone->config ? std::optional(*bone->config) : std::nullopt;
}

HALCYON_DESCRIBE_PLAIN(BoneEnum) {
    for (const Bone& bone : kBones)
        type.Name(bone.name, bone.value);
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
