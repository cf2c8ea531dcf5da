/*
 * Puts an actor on a pooled vehicle and takes it off again. MountOn borrows the vehicle, hangs it
 * under the actor and moves the rider's model to a point that follows a bone of the vehicle;
 * MountOff undoes this before the vehicle goes back to its pool. Rotation, sort order and alpha
 * are remembered here, so they can be set before there is a vehicle. Most calls that touch the
 * vehicle do nothing without one.
 */
#include "game/stage/avatar/Mount.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/CharacterTables.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/RenderSeparator.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/avatar/MotionAnim.h"
#include "game/stage/avatar/skeletal/CustomBoneFollower.h"

namespace halcyon {

// ---- On and off ----

void Mount::MountOn(Ref<Actor> actor, int mountId, bool isMoving) {
    // A change of actor ends the ride of the former one first, while it can still be unseated.
    if (m_Actor.Get() != actor) {
        Release();
        m_Actor = ActorLease(actor);
    }
    // Must come before the new id is stored, since MountOff sets it to 0. With the same id the
    // present vehicle is kept and only set up again.
    if (mountId != m_MountId) MountOff();
    m_MountId = mountId;
    if (m_Actor) {
        // An actor has one vehicle at a time. The other one lets go before this one registers
        // itself in SeatRider.
        if (m_Actor->m_Vehicle && m_Actor->m_Vehicle != this) m_Actor->m_Vehicle->Release();
        // When no vehicle can be had, the rider is not seated and the mounting flag is not set.
        if (!m_Vehicle && !TakeVehicle()) return;
        m_Vehicle.Get()->GetTransform()->SetParent(actor->GetTransform(), false);
        ChangeDirection(actor->GetFacingDir());
        PlayAnimation(isMoving ? MotionAnim::mountRun : MotionAnim::mountIdle, true);
        SeatRider();
    }
    m_IsMounting = true;
}

bool Mount::TakeVehicle() {
    const MountCVO* row = GetTable<MountCTable>().getByID(m_MountId);
    const Ref<SceneObject> vehicle =
        row ? PoolManager::LoadGameObject("Vehicle/" + row->mountModel + ".prefab") : nullptr;
    if (!vehicle) return false;
    m_Vehicle = PoolLease(vehicle);
    vehicle->GetTransform()->SetLocalRotation(m_Rotation);
    m_Skeleton = vehicle->GetComponentInChildren<SkeletonRenderer>(true);
    if (m_Skeleton) {
        m_Skeleton->SetUpdateMode(SkeletonUpdateMode::Full);
        // A vehicle from the pool may have been split on an earlier ride, so this is done only
        // once for each.
        if (!m_Skeleton->GetComponent<RenderSeparator>()) {
            m_Skeleton->SetSeparatorSlots({"--A"});
            // The parts are drawn by objects of their own, which need the vehicle's layer.
            for (const Ref<SkeletonPart>& part : m_Skeleton->GetOrAddComponent<RenderSeparator>()->GetParts())
                part->GetObject()->SetLayer(vehicle->GetLayer());
        }
    }
    // Applies the remembered order, and has to wait until the separator has its parts.
    setSortOrder(m_SortOrder);
    return true;
}

void Mount::SeatRider() {
    // The point lasts for one ride: it is made here and destroyed in MountOff.
    if (!m_HangPoint) {
        const Ref<SceneObject> point = SceneObject::New("rider_position");
        point->GetTransform()->SetParent(m_Actor->GetTransform(), false);
        m_HangPoint = point->AddComponent<CustomBoneFollower>();
        m_HangPoint->Configure({.adjustBoneRotationY = false});
        m_HangPoint->SetBoneName("position");
    }
    // Set on every call, as the point may have been made for another skeleton.
    m_HangPoint->SetSkeleton(m_Skeleton);
    m_HangPoint->Follow();
    if (const Ref<Transform> rider = m_Actor->getAvatarTf())
        rider->SetParent(m_HangPoint->GetTransform(), false);
    m_Actor->SetVehicle(this);
}

void Mount::MountOff() {
    if (m_HangPoint) {
        const Ref<Transform> point = m_HangPoint->GetTransform();
        // Whatever hangs on the point moves up to the point's parent, or it would be destroyed
        // along with it. Each move shortens the list, so the first child is taken until none is
        // left.
        while (point->GetChildCount() > 0)
            point->GetChild(0)->SetParent(point->GetParent(), false);
        m_HangPoint->GetObject()->DestroyNow();
        if (m_Actor) m_Actor->SetVehicle(nullptr);
    }
    // Alpha, time scale and pose are put right while the lease still holds the vehicle; the next
    // user of the pool would otherwise inherit them.
    if (m_Vehicle) SetVehicleAlpha(1);
    if (GetSkeleton()) {
        Hold(false);
        m_Skeleton->Rebuild();
    }
    m_Vehicle.GiveBack();
    if (std::exchange(m_IsMounting, false)) m_Alpha = 1;  // one that was set before is for the next vehicle
    m_MountId = 0;
}

void Mount::Release() {
    const Ptr<Mount> keep = this;  // the actor may be the last to hold it
    // The actor is let go last, because MountOff has to tell it that its vehicle is gone.
    MountOff();
    m_Actor = {};
}

// ---- Going with the rider ----

Ref<SkeletonRenderer> Mount::GetSkeleton() const {
    // Goes by the lease, so a skeleton that has gone back to the pool is not touched through the
    // old reference.
    return m_Vehicle ? m_Skeleton : nullptr;
}

void Mount::ChangeDirection(FacingDir dir) {
    if (GetSkeleton()) m_Skeleton->GetSkeleton()->SetScaleX(AvatarUtil::GetMirrorScale(dir));
}

// The last parameter has no effect on playback.
void Mount::PlayAnimation(const std::string& name, bool isLoop, float) {
    if (GetSkeleton()) XLogger::Guard([&] { m_Skeleton->GetTracks()->SetAnimation(0, name, isLoop); });
}

void Mount::SetRotation(Quaternion rotation) {
    // Kept even without a vehicle; TakeVehicle applies it to the next one.
    m_Rotation = rotation;
    if (!m_Vehicle) return;
    m_Vehicle.Get()->GetTransform()->SetLocalRotation(rotation);
    if (m_Actor) m_Actor->ApplyFlyHeight();  // up is elsewhere now
}

void Mount::SetFlyHeight(float height) {
    // The offset is turned along with the vehicle, so it rises along its own up axis and not its
    // parent's.
    if (m_Vehicle) m_Vehicle.Get()->GetTransform()->SetLocalPosition(m_Rotation * Vector3(0, height, 0));
}

void Mount::ChangeAlpha(float alpha) {
    m_Alpha = alpha;
    Paint();
}

// Needs a vehicle, which callers check. An alpha of 1 leaves the colour out altogether, so the
// material's own shows; other properties in the block are kept.
void Mount::SetVehicleAlpha(float alpha) {
    for (const Ref<MeshRenderer>& renderer : m_Vehicle.Get()->GetComponentsInChildren<MeshRenderer>(true)) {
        PropertyBlock block;
        renderer->GetPropertyBlock(block);
        block.Remove(AvatarUtil::COLOR_ID);
        if (alpha != 1) block.SetColor(AvatarUtil::COLOR_ID, {1, 1, 1, alpha});
        renderer->SetPropertyBlock(&block);
    }
}

void Mount::Paint() {
    // The vehicle fades with its rider: its own 0.5 and the rider's 0.5 make 0.25.
    if (m_Vehicle && m_Actor) SetVehicleAlpha(m_Alpha * m_Actor->GetLooks().GetAlpha());
}

void Mount::Hold(bool isHeld) {
    if (GetSkeleton()) m_Skeleton->SetTimeScale(isHeld ? 0 : 1);
}

void Mount::setSortOrder(int riderOrder) {
    // Remembered first, because without a vehicle the rest has nothing to act on.
    m_SortOrder = riderOrder;
    const Ref<RenderSeparator> separator =
        GetSkeleton() ? m_Skeleton->GetComponent<RenderSeparator>() : nullptr;
    if (!separator) return;
    const std::vector<Ref<SkeletonPart>>& parts = separator->GetParts();
    // The rider is drawn between the first two parts: at order 10 they get 9 and 11. The sum is
    // taken in 64 bits because an int would overflow at the ends of its range.
    for (std::size_t i = 0; i < 2 && i < parts.size(); ++i)
        if (parts[i]) parts[i]->SetSortingOrder(int(std::int64_t(riderOrder) + (i == 0 ? -1 : 1)));
}

HALCYON_DESCRIBE(Mount) {
    using Self = Mount;
    // The 1.0 stands in for PlayAnimation's last argument when a caller omits it.
    type.Constructor<>()
        .Method("PlayAnimation", &Self::PlayAnimation, 1.0f)
        .Method("MountOn", &Self::MountOn)
        .Method("MountOff", &Self::MountOff)
        .Method("IsMounting", &Self::IsMounting)
        .Method("Release", &Self::Release)
        .Method("ChangeDirection", &Self::ChangeDirection)
        .Method("SetRotation", &Self::SetRotation)
        .Method("SetFlyHeight", &Self::SetFlyHeight)
        .Method("ChangeAlpha", &Self::ChangeAlpha)
        .Method("setSortOrder", &Self::setSortOrder);
}

}  // namespace halcyon
