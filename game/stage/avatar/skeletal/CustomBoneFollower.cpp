/*
 * Corrects the result of the base follower so that the node suits a level ground plane. Each
 * `Follow` lets the base class place the node, then puts back its height and replaces its rotation
 * and scale as the bone's configuration asks.
 */
#include "game/stage/avatar/skeletal/CustomBoneFollower.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

void CustomBoneFollower::Configure(const BoneConfig& config) {
    followXYPosition = config.followXYPosition;
    followZPosition = config.followZPosition;
    followSkeletonFlip = config.followSkeletonFlip;
    followBoneRotation = config.followBoneRotation;
    adjustBoneRotationY = config.adjustBoneRotationY;
}

void CustomBoneFollower::setFacingDir(FacingDir dir) {
    const Facing* facing = Facing::Of(dir);
    // An unknown direction leaves the previous yaw and mirroring in force.
    if (!facing) return;
    m_RotateY = facing->followerYaw;
    m_ScaleX = AvatarUtil::GetMirrorScale(dir);
}

void CustomBoneFollower::Follow() {
    Transform& own = OwnTransform();
    // Read before the base class moves the node, or the old height would be lost.
    const float height = own.GetLocalPosition().z;
    BoneFollower::Follow();
    // One on the ground stays there, however its figure has leant or been stretched for a moment.
    if (!followZPosition) own.SetLocalPosition({own.GetLocalPosition().XY(), height});
    if (!followBoneRotation && !adjustBoneRotationY) return;
    const Vector3 angles = own.GetEulerAngles();
    // A bone at 30 degrees gives a yaw of -30, or of 150 when mirrored. `followBoneRotation` wins
    // if both flags are set.
    own.SetEulerAngles(followBoneRotation ? Vector3(0, (m_ScaleX < 0 ? 180.0f : 0.0f) - angles.z, 0)
                                          : Vector3(angles.x, m_RotateY, angles.z));
    own.SetLocalScale({m_ScaleX, 1, own.GetLocalScale().z});
}

HALCYON_DESCRIBE(CustomBoneFollower) {
    type.Order(LateBoneFollowers)
        .Setting("adjustBoneRotationY", &CustomBoneFollower::adjustBoneRotationY)
        .Method("setFacingDir", &CustomBoneFollower::setFacingDir);
}

}  // namespace halcyon
