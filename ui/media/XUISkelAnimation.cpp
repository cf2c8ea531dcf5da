/*
 * Passes playing, stopping and colouring on to a skeleton graphic and makes places that follow its
 * bones. A place is a new object under the skeleton with a BoneFollower, made at the first request
 * for a name and kept in a map for later ones. GetBoneTf builds on GetBoneFollower, so both hand
 * out the same place for a bone.
 */
#include <map>

#include "engine/core/Math.h"
#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/ui/RectTransform.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A skeleton in a window, with places on its bones for other elements. Without a graphic it does nothing.
class XUISkelAnimation final : public XBaseComponent {
    HALCYON_CLASS(XUISkelAnimation, XBaseComponent)
public:
    /// From its start; `completed` runs at the end of every loop.
    void PlayAnimation(const std::string& name, bool loop, Callback<void()> completed);
    void StopAnimation();
    void ClearTracks();
    void SetColor(Color color);

    Ref<Transform> GetBoneTf(const std::string& bone);  ///< "root" is the widget itself
    /// One for each name. That of an unknown bone is switched off, at the skeleton's origin.
    Ref<BoneFollower> GetBoneFollower(const std::string& bone);

protected:
    void OnCreated() override;

private:
    Ref<SkeletonGraphic> m_SkeletonGraphic;
    std::map<std::string, Ref<BoneFollower>> m_BonePoints;
};

void XUISkelAnimation::OnCreated() {
    if (m_SkeletonGraphic) m_SkeletonGraphic->PoseNow();
}

void XUISkelAnimation::PlayAnimation(const std::string& name, bool loop, Callback<void()> completed) {
    if (m_SkeletonGraphic) m_SkeletonGraphic->GetTracks()->Play(name, loop, std::move(completed));
}

void XUISkelAnimation::StopAnimation() {
    if (m_SkeletonGraphic) m_SkeletonGraphic->GetTracks()->SetEmptyAnimation(0, 0);
}

void XUISkelAnimation::ClearTracks() {
    if (m_SkeletonGraphic) m_SkeletonGraphic->GetTracks()->ClearTracks();
}

void XUISkelAnimation::SetColor(Color color) {
    if (m_SkeletonGraphic) m_SkeletonGraphic->SetColor(color);
}

Ref<Transform> XUISkelAnimation::GetBoneTf(const std::string& bone) {
    // The graphic is tested here too, because GetBoneFollower returns null without one. With a
    // graphic, "hand" gives the place called "hand".
    return m_SkeletonGraphic && bone != "root" ? GetBoneFollower(bone)->GetTransform() : GetTransform();
}

Ref<BoneFollower> XUISkelAnimation::GetBoneFollower(const std::string& bone) {
    if (!m_SkeletonGraphic) return nullptr;
    // A new name gets an empty entry at once. The reference stays good while the rest fills it,
    // since a std::map does not move its elements.
    Ref<BoneFollower>& follower = m_BonePoints[bone];
    if (follower) return follower;

    const Ref<SceneObject> object = SceneObject::New(bone, TypeOf<RectTransform>());
    // On the skeleton's layer, so that a camera choosing by layer sees both or neither.
    object->SetLayer(m_SkeletonGraphic->GetObject()->GetLayer());
    object->GetTransform()->SetParent(m_SkeletonGraphic->GetTransform(), false);
    object->GetTransform()->SetLocalPosition({});
    follower = object->AddComponent<BoneFollower>();
    // The bone's depth and rotation are left out, so what hangs here does not tilt with it. Both
    // are set before Follow, which places the object.
    follower->followZPosition = follower->followBoneRotation = false;
    follower->SetSkeleton(m_SkeletonGraphic);
    follower->SetBoneName(bone);
    // Needs the skeleton and the name set above. The entry of an unknown bone stays in the map, so
    // asking again makes no second object.
    follower->SetEnabled(follower->IsBoneFound());
    // Once by hand, so that the caller gets the place already at its bone.
    follower->Follow();
    return follower;
}

HALCYON_DESCRIBE(XUISkelAnimation) {
    using Self = XUISkelAnimation;
    // Offered for reading only: places made earlier stay bound to the skeleton they were given.
    type.Stored("m_SkeletonGraphic", &Self::m_SkeletonGraphic)
        .ReadOnly("skeletonGraphic", &Self::m_SkeletonGraphic)
        .Method("PlayAnimation", &Self::PlayAnimation, nullptr)
        .Method("StopAnimation", &Self::StopAnimation)
        .Method("ClearTracks", &Self::ClearTracks)
        .Method("SetColor", &Self::SetColor)
        .Method("GetBoneTf", &Self::GetBoneTf)
        .Method("GetBoneFollower", &Self::GetBoneFollower);
}

}  // namespace halcyon
