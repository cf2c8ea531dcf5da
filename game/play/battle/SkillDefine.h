#pragma once

#include "engine/object/Type.h"

namespace halcyon {

// What the numbers in the skill tables mean.
// clang-format off

/// `Extra` skills go out also while another one is being cast.
HALCYON_ID_CLASS(SkillCastType, Attack = 0, Active = 1, Switch = 2, Passive = 3, Extra = 4, EXTRA_FLOW = 5)

/// How a skill is aimed: the type of its indicator.
HALCYON_ID_CLASS(SkillSelectionType,
    Locked_Target = 0, Self_Area = 1, Directional = 2, Fan = 3, Target_Area = 4, Self_Direction = 5)

HALCYON_ID_CLASS(SkillType,
    Active = 1, Passive = 2, Talent = 3, Fate = 4, Common = 5, Replace = 6, Catch_Pets = 7)

HALCYON_ID_CLASS(SkillBuffType,
    BeneficialBuff = 0, NormalDebuff = 1, ControlDebuff = 2, SpecialBuff = 3, BulletBuff = 4)

// clang-format on

/// What the server calls the stages of a cast.
struct SkillStageName {
    HALCYON_PLAIN(SkillStageName)
    static constexpr const char *SingStage = "SingStage", *CastStage = "CastStage";
    static constexpr const char *ChannelStage = "ChannelStage", *FillStage = "FillStage";
};

}  // namespace halcyon
