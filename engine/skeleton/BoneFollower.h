#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace halcyon {

class SkeletonPlayer;

/// Keeps its object on a bone of a skeleton, in the world or in the UI. It runs in the late pass, after the
/// skeletons and before everybody else.
class BoneFollower : public Component {
    HALCYON_CLASS(BoneFollower, Component)
public:
    /// A SkeletonRenderer or a SkeletonGraphic; anything else is none.
    Ref<Component> GetSkeleton() const;
    void SetSkeleton(Ref<Component> skeleton);
    const std::string& GetBoneName() const { return m_BoneName; }
    void SetBoneName(std::string name);
    bool IsBoneFound() { return FindBone() != nullptr; }

    /// Places it now. Without its bone it stays where it is.
    virtual void Follow();

    // Axes are those of the skeleton for a child of its object, else those of the world.
    bool followXYPosition = true, followZPosition = true;
    bool followBoneRotation = true;
    bool followSkeletonFlip = true;  ///< mirrors the object with the skeleton
    bool followScale = false;        ///< takes the bone's own scale

protected:
    void OnLateFrame() override { Follow(); }
    /// Where it stands in its parent, for those that may not stand just anywhere.
    virtual Vector3 Allow(Vector3 localPosition) const { return localPosition; }

private:
    SkeletonPlayer* FindBone();

    Ref<SceneObject> m_SkeletonObject;
    std::string m_BoneName;

    Ref<Component> m_Found;  // the player on that object
    SkeletonPlayer* m_Player = nullptr;
    int m_SearchedIn = -1, m_Bone = -1;  // the instance id of a skeleton, and the bone in it
};

}  // namespace halcyon
