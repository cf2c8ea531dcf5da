/*
 * Places an object on one bone of a baked animation and lets it rest once there is nothing left to
 * do. SetSkeleton turns a bone name into an index, GetPlaces uses that index on the current clip,
 * and Follow turns the place for the current frame into position, scale and rotation. Either the
 * bone or the animation may be given first: whichever comes later completes the lookup. Follow
 * runs each late frame until it finds that the object has not moved and the bone holds still; Rest
 * then names the objects whose change wakes it.
 */
#include "game/stage/avatar/baked/GPUAnimationSkeletonFollower.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/Affine.h"

namespace halcyon {

/// A point of `space` as one of `above`; nothing unless that is above it. The way through the world would
/// round otherwise at each step of the two, and all that hangs on the bone would be placed anew.
static std::optional<Vector3> SeenFrom(const Transform* above, const Transform& space, Vector3 point) {
    // The test for `above` comes before the one for null, so a follower without a parent (`above`
    // is null) gets the point in the world rather than nothing.
    for (const Transform* step = &space; step != above; step = step->Parent()) {
        if (!step) return std::nullopt;
        // Scale, then rotation, then position, one parent at a time. With a scale of 2, no
        // rotation and a position of (5, 0, 0), the point (1, 0, 0) becomes (7, 0, 0).
        point = step->GetLocalPosition() + step->GetLocalRotation() * (step->GetLocalScale() * point);
    }
    return point;
}

void GPUAnimationSkeletonFollower::OnCreated() {
    // Read before the first Follow, which overwrites the local scale; a later reading would
    // multiply the bone's scale in twice.
    m_OriginScale = GetTransform()->GetLocalScale();
    if (m_Animation && !DefaultSkeleton.empty()) SetSkeleton(DefaultSkeleton);
}

void GPUAnimationSkeletonFollower::SetSkeleton(std::string boneName) {
    World::WakeResting(*this);
    // Kept even when the lookup below cannot be made yet, so that SetGPUAnimation can repeat it.
    m_BoneName = std::move(boneName);
    if (!m_Animation || !m_Animation->GetData() || m_Animation->GetData()->clips.empty()) return;
    const auto& bones = m_Animation->GetData()->clips.front().SkeletonDatas;
    const auto bone = std::ranges::find(bones, m_BoneName, &GPUAnimationAsset::SkeletonData::skeletonName);
    if (bone == bones.end()) return Log::Warning("Cant't find skeletonName: " + m_BoneName);
    // The index comes from the first clip but GetPlaces applies it to the current one, so the
    // clips must list their bones in the same order.
    m_Bone = int(bone - bones.begin());
}

void GPUAnimationSkeletonFollower::SetGPUAnimation(Ref<GPUAnimation> animation) {
    m_Animation = animation;
    if (!m_BoneName.empty()) SetSkeleton(m_BoneName);
    Follow();
}

std::span<const GPUAnimationAsset::BonePlace> GPUAnimationSkeletonFollower::GetPlaces() const {
    if (!m_Animation || !m_Animation->Valid()) return {};
    const auto& bones = m_Animation->GetCurClip()->SkeletonDatas;
    // The initial -1 becomes a huge number in this cast, so one comparison covers both "no bone
    // yet" and "past the end".
    if (std::size_t(m_Bone) >= bones.size()) return {};
    return bones[std::size_t(m_Bone)].localToWorldMatrix;
}

void GPUAnimationSkeletonFollower::Follow() {
    const std::span<const BonePlace> places = GetPlaces();
    const std::size_t frame = places.empty() ? 0 : std::size_t(m_Animation->GetCurFrame());
    // Without places the frame is 0 and the size is 0, so this also ends the call for a missing
    // animation, clip or bone.
    if (frame >= places.size()) return;
    const BonePlace& e = places[frame];
    // The six numbers are read by columns of a 2 by 3 matrix: {1, 0, 0, 0, 1, 0} gives the pairs
    // (1, 0), (0, 1) and (0, 0).
    const Affine bone{{e[0], e[3]}, {e[1], e[4]}, {e[2], e[5]}};
    const Transform& model = m_Animation->OwnTransform();
    Transform& own = OwnTransform();

    bool hasStayed = false;  // seen from what lies above both
    if (EnablePosition) {
        const Vector3 turning = GlobalOffset ? Vector3() : PositionOffset;
        Vector3 inModel(bone.Point(turning.XY()), turning.z);
        if (!FollowZPosition) inModel.y = 0;
        // A zero offset needs no world step even with GlobalOffset, so it takes the local way too.
        // An offset fixed in the world, or a model that is not below the follower's parent, goes
        // through the world instead and never lets it rest.
        const std::optional<Vector3> local =
            turning == PositionOffset ? SeenFrom(own.Parent(), model, inModel) : std::nullopt;
        // Compared before the position is written; an empty `local` equals no position, so the
        // world way leaves this false.
        hasStayed = local == own.GetLocalPosition();
        if (local)
            own.SetLocalPosition(*local);
        else
            own.SetPosition(model.TransformPoint(inModel) + (PositionOffset - turning));
    }
    if (EnableScale)
        own.SetLocalScale(Vector3(bone.xAxis.Length(), bone.yAxis.Length(), 1) * model.GetWorldScale() *
                          m_OriginScale);
    else if (FollowFlip)
        own.SetLocalScale({model.GetWorldScale().x < 0 ? -1.0f : 1.0f, 1, 1});
    if (EnableRotation)
        own.SetRotation(model.GetRotation() * Quaternion::Euler({0, 0, Affine::AngleOf(bone.xAxis)}));

    // What lies above both takes both along, but for the scale and the flip: those are the model's in the
    // world. Below a seat that swings it would be woken too late for each frame, so there it never rests.
    if (hasStayed && !EnableScale && !FollowFlip &&
        std::ranges::adjacent_find(places, std::not_equal_to()) == places.end())
        Rest();
}

void GPUAnimationSkeletonFollower::Rest() {
    // Follow calls this only after SeenFrom has found a way from the model to the follower's
    // parent, so the walk below meets that parent before it runs out of transforms. The parent
    // itself is left out, since it carries model and follower alike.
    World::RestUntilChange(*this, *this);
    World::RestUntilChange(*this, *m_Animation);
    World::RestUntilChange(*this, OwnTransform());
    const Transform* above = OwnTransform().Parent();
    for (Transform* step = &m_Animation->OwnTransform(); step != above; step = step->Parent())
        World::RestUntilChange(*this, *step);
}

template <auto Setting>
void GPUAnimationSkeletonFollower::DescribeSetting(ClassBuilder<GPUAnimationSkeletonFollower>& type,
                                                   const char* name) {
    using Self = GPUAnimationSkeletonFollower;
    using T = std::remove_cvref_t<decltype(std::declval<Self>().*Setting)>;
    // Scripts write through Set, which wakes a resting follower; a plain member write would go
    // unseen until something else woke it.
    type.Stored(name, Setting).Property(name, &Self::Get<Setting>, &Self::Set<Setting, T>);
}

HALCYON_DESCRIBE(GPUAnimationSkeletonFollower) {
    using Self = GPUAnimationSkeletonFollower;
    DescribeSetting<&Self::EnablePosition>(type, "EnablePosition");
    DescribeSetting<&Self::PositionOffset>(type, "PositionOffset");
    DescribeSetting<&Self::GlobalOffset>(type, "GlobalOffset");
    DescribeSetting<&Self::FollowZPosition>(type, "FollowZPosition");
    DescribeSetting<&Self::EnableScale>(type, "EnableScale");
    DescribeSetting<&Self::FollowFlip>(type, "FollowFlip");
    DescribeSetting<&Self::EnableRotation>(type, "EnableRotation");
    type.Order(LateBoneFollowers)
        .Stored("_animation", &Self::m_Animation)
        .Setting("DefaultSkeleton", &Self::DefaultSkeleton)
        .Method("SetSkeleton", &Self::SetSkeleton)
        .Method("SetGPUAnimation", &Self::SetGPUAnimation)
        .Method("GetBindingAnimation", &Self::GetBindingAnimation);
}

}  // namespace halcyon
