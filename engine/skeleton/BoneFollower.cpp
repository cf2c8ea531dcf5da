/*
 * Puts an object on a bone of a skeleton, late in the frame or whenever Follow is called. Follow
 * asks FindBone for the player, which looks up the player and the number of the bone again when
 * the remembered ones no longer hold. The place of the bone then goes from skeleton units into the
 * space of the object's parent, and rotation and scale follow as the switches say. Stored are the
 * object and the bone's name; the rest is found from these.
 */
#include "engine/skeleton/BoneFollower.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/skeleton/SkeletonPlayer.h"

namespace halcyon {

Ref<Component> BoneFollower::GetSkeleton() const {
    if (m_Found || !m_SkeletonObject) return m_Found;
    // The result is not remembered here; FindBone hands it to SetSkeleton for that.
    for (Component* component : m_SkeletonObject->Components())
        if (ComponentAs<SkeletonPlayer>(component)) return component;
    return nullptr;
}

void BoneFollower::SetSkeleton(Ref<Component> skeleton) {
    m_Player = skeleton ? ComponentAs<SkeletonPlayer>(skeleton.Get()) : nullptr;
    m_Found = m_Player ? skeleton : nullptr;
    m_SkeletonObject = m_Player ? skeleton->GetObject() : nullptr;
}

void BoneFollower::SetBoneName(std::string name) {
    m_BoneName = std::move(name);
    // Makes the next FindBone search again, though the skeleton is still the same.
    m_SearchedIn = -1;
}

SkeletonPlayer* BoneFollower::FindBone() {
    // m_Player is a plain pointer and counts only while m_Found is set, so m_Found is tested
    // first.
    if (!m_Found) SetSkeleton(GetSkeleton());
    if (!m_Found) return nullptr;
    const Skeleton& skeleton = *m_Player->GetSkeleton();
    // Searches by name once for each skeleton instance. A failed search is remembered as well, so
    // a missing bone costs no search per frame.
    if (std::exchange(m_SearchedIn, skeleton.GetInstanceId()) != skeleton.GetInstanceId())
        m_Bone = skeleton.FindBone(m_BoneName);
    return m_Bone < 0 ? nullptr : m_Player;
}

void BoneFollower::Follow() {
    SkeletonPlayer* player = FindBone();
    if (!player) return;
    const Skeleton& skeleton = *player->GetSkeleton();
    const Affine bone = skeleton.GetBonePlaces()[std::size_t(m_Bone)];
    const bool isMirrored = skeleton.GetScaleX() * skeleton.GetScaleY() < 0;

    Transform& own = OwnTransform();
    const Transform& space = m_Found->OwnTransform();
    const bool isChild = own.Parent() == &space;
    const Vector3 inSkeleton = bone.origin * player->GetUnitLength();
    const Vector3 target = isChild ? inSkeleton : space.TransformPoint(inSkeleton);
    Vector3 position = isChild ? own.GetLocalPosition() : own.GetPosition();
    if (followXYPosition) position = {target.XY(), position.z};
    if (followZPosition) position.z = target.z;
    // Allow and SetLocalPosition work in the parent's space, so a world position is taken there
    // first. A child of the skeleton's object has its numbers in that space already.
    if (!isChild && own.Parent()) position = own.Parent()->InverseTransformPoint(position);
    own.SetLocalPosition(Allow(position));

    if (followBoneRotation) {
        const Quaternion turn = Quaternion::Euler({0, 0, Affine::AngleOf(bone.xAxis)});
        if (isChild)
            own.SetLocalRotation(turn);
        else
            own.SetRotation(space.GetRotation() * turn);
    }

    Vector3 scale = own.GetLocalScale();
    if (followScale) scale = {skeleton.GetPose().bones[std::size_t(m_Bone)].scale, scale.z};
    if (followSkeletonFlip) {
        // Turned with the bone, its x axis points the mirrored way already.
        float& mirrored = followBoneRotation ? scale.y : scale.x;
        // Without followScale the scale is what the last frame left, so its old sign must go
        // first: -2 becomes 2 and then -2 again, where a bare factor would flip it each frame.
        // With followScale it is fresh from the pose and keeps the bone's own sign.
        mirrored = (followScale ? mirrored : std::abs(mirrored)) * (isMirrored ? -1.0f : 1.0f);
    }
    own.SetLocalScale(scale);
}

HALCYON_DESCRIBE(BoneFollower) {
    type.Order(LateBoneFollowers)
        .Stored("skeleton", &BoneFollower::m_SkeletonObject)
        .Stored("bone", &BoneFollower::m_BoneName)
        .Property("skeleton", &BoneFollower::GetSkeleton, &BoneFollower::SetSkeleton)
        .Property("boneName", &BoneFollower::GetBoneName, &BoneFollower::SetBoneName)
        .Property("isBoneFound", &BoneFollower::IsBoneFound)
        .Method("Follow", &BoneFollower::Follow);
    // Each switch is stored and shown to scripts under one name.
    for (const auto& [name, field] : {std::pair{"followXYPosition", &BoneFollower::followXYPosition},
                                      {"followZPosition", &BoneFollower::followZPosition},
                                      {"followBoneRotation", &BoneFollower::followBoneRotation},
                                      {"followSkeletonFlip", &BoneFollower::followSkeletonFlip},
                                      {"followScale", &BoneFollower::followScale}})
        type.Stored(name, field).Property(name, field);
}

}  // namespace halcyon
