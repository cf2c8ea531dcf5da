/*
 * Holds what the kinds of avatar share: reaching into the model, and bringing its Looks onto the
 * renderer. Looks keep what is wanted, while Paint and Arrange carry it over, both when looks are
 * set and when looks made here report a change. The model is asked for through getAvatarObject at
 * each call, so without one the lookups come back empty. The last part makes the operations known
 * to scripts.
 */
#include "game/stage/avatar/AvatarObject.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/avatar/DescribeLooks.h"

namespace halcyon {

// The path starts below the model's root, not at the parent the avatar hangs from.
Ref<Transform> AvatarObject::FindChild(std::string_view path) const {
    const Ref<SceneObject> model = getAvatarObject();
    return model ? model->GetTransform()->Find(path) : nullptr;
}

// Looks at the root object only; a component on a child has to be reached by FindChild.
Ref<Component> AvatarObject::GetComponentOnModel(const Type* type) const {
    const Ref<SceneObject> model = getAvatarObject();
    return model ? model->GetComponent(type) : nullptr;
}

// Types derived from the given one count too. The type must not be null, since it is dereferenced
// for each component. Without a model the list is empty.
std::vector<Ref<Component>> AvatarObject::GetComponentsOnModel(const Type* type) const {
    std::vector<Ref<Component>> found;
    if (const Ref<SceneObject> model = getAvatarObject())
        for (Component* component : model->Components())
            if (component->GetType().IsA(*type)) found.push_back(component);
    return found;
}

// Relative to the node the model hangs from, so it moves the model without moving its owner.
void AvatarObject::SetPosition(Vector3 localPosition) {
    if (const Ref<SceneObject> model = getAvatarObject())
        model->GetTransform()->SetLocalPosition(localPosition);
}

// Made when first asked for, for an avatar that was given none. The two callbacks tie them to this
// avatar, so a change repaints or reorders it. The reference should not be kept across SetLooks,
// which lets go of these looks.
Looks& AvatarObject::GetLooks() {
    if (!m_Looks)
        m_Looks = Make<Looks>(Callback<void()>(this, &AvatarObject::Paint),
                              Callback<void()>(this, &AvatarObject::Arrange));
    return *m_Looks;
}

// Both run at once, because looks that come from elsewhere may have been changed before this model
// was there. They keep the callbacks they were made with, so their maker has to pass later changes
// on. Null leaves the renderer as it is.
void AvatarObject::SetLooks(Ptr<Looks> looks) {
    m_Looks = std::move(looks);
    Paint();
    Arrange();
}

void AvatarObject::Paint() {
    const Ref<Renderer> renderer = GetRenderer();
    if (renderer && m_Looks) m_Looks->PaintOn(*renderer, m_HasAlpha);
}

// The test asks whether an order was set, not for its value, so an order of 0 is applied too.
// Without one the renderer keeps its own.
void AvatarObject::Arrange() {
    const Ref<Renderer> renderer = GetRenderer();
    if (renderer && m_Looks && m_Looks->GetOrder()) renderer->SetSortingOrder(*m_Looks->GetOrder());
}

// Scripts go by these strings. Two of them, stopPlayWhiteBlink and playWhiteBlinkComplete, lead to
// the same StopFlash.
HALCYON_DESCRIBE(AvatarObject) {
    using Self = AvatarObject;
    // These four take the fields of a request one by one. `over` is not among them and stays empty
    // for a call from a script.
    DescribePlay<Self, &Self::PlayAnimationWeak>(type, "PlayAnimationWeak");
    DescribePlay<Self, &Self::PlayAnimationForce>(type, "PlayAnimationForce");
    DescribePlay<Self, &Self::PlayUpperAnimationForce>(type, "PlayUpperAnimationForce");
    DescribePlay<Self, &Self::PlayFaceAnimation>(type, "PlayFaceAnimation");
    DescribeLooks<Self>(type);
    type.Method("setupComponent", &Self::setupComponent, false)
        .Method("setAvatarParent", &Self::setAvatarParent)
        .Method("setAnimationConfig", &Self::setAnimationConfig)
        .Method("SetDirSkeleton", &Self::SetDirSkeleton)
        .Method("Release", &Self::Release)
        .Method("getAvatarObject", &Self::getAvatarObject)
        .Method("FindChild", &Self::FindChild)
        .Method("GetComponentOnModel", &Self::GetComponentOnModel)
        .Method("GetComponentsOnModel", &Self::GetComponentsOnModel)
        .Method("SetPosition", &Self::SetPosition)
        .Method("ChangeDir", &Self::ChangeDir)
        .Method("AttachBone", &Self::AttachBone)
        .Method("SetBonePosition", &Self::SetBonePosition)
        .Method("setUpdateMode", &Self::setUpdateMode)
        .Method("openDebug", &Self::openDebug)
        .Method("ChangeAllDirSkin", &Self::ChangeAllDirSkin)
        .Method("PauseAnimation", &Self::PauseAnimation)
        .Method("ContinueAnimation", &Self::ContinueAnimation)
        .Method("SetActionBackwards", &Self::SetActionBackwards)
        .Method("StopAnimation", &Self::StopAnimation)
        .Method("ClearUpperAnimation", &Self::ClearUpperAnimation)
        .Method("getAnimationLength", &Self::getAnimationLength)
        .Method("getCurrentAnimationName", &Self::getCurrentAnimationName)
        .Extension("stopPlayWhiteBlink", kPartOf<Self, &Looks::StopFlash>)
        .Extension("playWhiteBlinkComplete", kPartOf<Self, &Looks::StopFlash>);
}

}  // namespace halcyon
