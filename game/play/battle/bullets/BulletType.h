#pragma once

#include "engine/object/Type.h"

namespace halcyon {

// clang-format off
/// The `AddType` of an add-show row.
HALCYON_ID_CLASS(BulletType,
    NormalTest = 0, TargetBullet = 1, DirectionBullet = 2, RangeBullet = 3, SingleThunder = 4, RangeThunder = 5,
    SingleCross = 6, RangeCross = 7, TriggerBullet = 8, TrapBullet = 9, Deflection = 10, MarchForward = 11,
    Blink = 12, PushForward = 13, Chasing = 14, ShockWave = 15, CircleWarning = 17, RectangleWarning = 18,
    FanWarning = 19, RandomCircleWarning = 20, TargetPositionBullet = 22, Annular = 23, LightningChain = 26,
    BuffBullet = 27, FollowBullet = 28, Leap = 29, Bombing = 30)
// clang-format on

}  // namespace halcyon
