#pragma once

#include <string>

#include "game/stage/avatar/ActorLease.h"

namespace halcyon {

class CustomBoneFollower;
class SkeletonRenderer;

/// Puts an actor's model on a vehicle. The vehicle is a skeleton with the bone "position", on which the rider
/// sits, and the slot "--A": what comes before that is drawn behind the rider, the rest in front.
class Mount : public Counted {
    HALCYON_CLASS(Mount, Counted)
public:
    /// The same id keeps the vehicle. One without row or template leaves the rider on foot.
    void MountOn(Ref<Actor> actor, int mountId, bool isMoving);
    void MountOff();
    bool IsMounting() const { return m_IsMounting; }
    void Release();  ///< dismounts for good; an actor that goes back to its pool sees to it

    void ChangeDirection(FacingDir dir);
    /// Always at its own rate.
    void PlayAnimation(const std::string& name, bool isLoop, float actionRate = 1);
    void SetRotation(Quaternion rotation);
    void SetFlyHeight(float height);
    void ChangeAlpha(float alpha);  ///< of this vehicle, beside that of its rider
    void setSortOrder(int riderOrder);
    void Paint();
    void Hold(bool isHeld);  ///< it stands still with its rider

private:
    bool TakeVehicle();
    void SeatRider();
    void SetVehicleAlpha(float alpha);
    Ref<SkeletonRenderer> GetSkeleton() const;

    ActorLease m_Actor;
    Ref<CustomBoneFollower> m_HangPoint;  // below the actor's root
    PoolLease m_Vehicle;
    Ref<SkeletonRenderer> m_Skeleton;
    int m_MountId = 0;
    bool m_IsMounting = false;

    Quaternion m_Rotation = Actor::GetTilt();
    float m_Alpha = 1;
    int m_SortOrder = 0;
};

}  // namespace halcyon
