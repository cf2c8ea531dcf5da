/*
 * Keeps scene nodes on skeleton bones by giving each attached node a follower component, stored by
 * bone. `AttachBone` creates and configures a follower, and `Bind` ties it to the skeleton of the
 * current avatar. When the avatar changes, the same followers are bound again, so nodes need
 * attaching just once. `SetBonePosition` works the other way and moves a bone.
 */
#include "game/stage/avatar/skeletal/AvatarBone.h"

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void AvatarBone::ChangeSkelAvatar(FacingDir dir, Ptr<SkelAvatar> avatar) {
    m_FacingDir = dir;
    // An empty avatar stands in for null, so `m_Avatar` can be used without a check; its getters
    // answer null.
    m_Avatar = avatar ? avatar : Make<SkelAvatar>();
    updateBoneFollower();
}

void AvatarBone::ChangeDir(FacingDir dir) {
    m_FacingDir = dir;
    for (const auto& [bone, follower] : m_Followers)
        if (follower) follower->setFacingDir(dir);
}

void AvatarBone::updateBoneFollower() {
    for (const auto& [bone, follower] : m_Followers)
        if (follower) Bind(*follower);
}

/// False when the skeleton lacks its bone.
bool AvatarBone::Bind(CustomBoneFollower& follower) const {
    follower.setFacingDir(m_FacingDir);
    follower.SetSkeleton(m_Avatar->getSkelAnimation());
    const bool isFound = follower.IsBoneFound();
    // A follower whose bone is lacking is switched off but stays in the map, so a later skeleton
    // that has the bone turns it on again.
    follower.SetEnabled(isFound);
    // Moves the node at once instead of leaving it at its old place until the next update.
    if (isFound) follower.Follow();
    return isFound;
}

void AvatarBone::Release() {
    for (const auto& [bone, follower] : std::exchange(m_Followers, {}))
        if (follower) follower->DestroyNow();
}

void AvatarBone::AttachBone(BoneEnum bone, Ref<Transform> node) {
    if (!node || m_Followers.contains(bone)) return;
    const std::string name = BoneNameUtil::getBoneName(bone);
    const Ref<CustomBoneFollower> follower = m_Followers[bone] =
        node->GetObject()->AddComponent<CustomBoneFollower>();
    follower->Configure(BoneConfig::getBondConfig(bone).value_or(BoneConfig{}));
    follower->SetBoneName(name);
    // Before a model is there a failed bind is normal and passes silently; `ChangeSkelAvatar`
    // binds again later.
    if (!Bind(*follower) && m_Avatar->getModel())
        XLogger::LogError(Format("{0}->找不到 BoneEnum:{1} bone:{2}", m_Avatar->getModel()->GetName(),
                                 *TypeOf<BoneEnum>().FindNameOf(int(bone)), name));
}

void AvatarBone::SetBonePosition(BoneEnum bone, Vector3 position) {
    const Ptr<Skeleton> skeleton = m_Avatar->getSkeleton();
    if (!skeleton) return;
    const std::string name = BoneNameUtil::getBoneName(bone);
    const int number = skeleton->FindBone(name);
    if (number < 0) return XLogger::LogError("找不到boneName:" + name);
    // Multiplying by the scale undoes the mirroring: with a scale of -1, x = 2 becomes -2, which
    // the mirrored skeleton shows at 2 again. Ground z becomes skeleton y.
    const Vector2 unmirrored{position.x * skeleton->GetScaleX(), position.z * skeleton->GetScaleY()};
    skeleton->SetBonePosition(number, unmirrored * kSkeletonUnitsPerWorldUnit);
}

HALCYON_DESCRIBE(AvatarBone) {
    type.Constructor<>()
        .Method("ChangeSkelAvatar", &AvatarBone::ChangeSkelAvatar)
        .Method("ChangeDir", &AvatarBone::ChangeDir)
        .Method("updateBoneFollower", &AvatarBone::updateBoneFollower)
        .Method("Release", &AvatarBone::Release)
        .Method("AttachBone", &AvatarBone::AttachBone)
        .Method("SetBonePosition", &AvatarBone::SetBonePosition);
}

}  // namespace halcyon
