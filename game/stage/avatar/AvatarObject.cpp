#include "game/stage/avatar/AvatarObject.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/time/TimeFacade.h"

namespace halcyon {

Ref<Transform> AvatarObject::FindChild(std::string_view path) const {
    const Ref<SceneObject> model = getAvatarObject();
    return model ? model->GetTransform()->Find(path) : nullptr;
}

Ref<Component> AvatarObject::GetComponentOnModel(const Type* type) const {
    const Ref<SceneObject> model = getAvatarObject();
    return model ? model->GetComponent(type) : nullptr;
}

std::vector<Ref<Component>> AvatarObject::GetComponentsOnModel(const Type* type) const {
    std::vector<Ref<Component>> found;
    if (const Ref<SceneObject> model = getAvatarObject())
        for (Component* component : model->Components())
            if (component->GetType().IsA(*type)) found.push_back(component);
    return found;
}

void AvatarObject::SetPosition(Vector3 localPosition) {
    if (const Ref<SceneObject> model = getAvatarObject())
        model->GetTransform()->SetLocalPosition(localPosition);
}

void AvatarObject::Blink(Color color, float seconds) {
    if (m_BlinkTimer > 0) return;
    setAddColor(color);
    m_BlinkTimer = TimeFacade::CallLater(seconds, {this, &AvatarObject::playWhiteBlinkComplete});
}

void AvatarObject::BlinkWhite() {
    Blink({1, 1, 1, 1}, GetTable<FightBaseCTable>().getFlashWhiteTime());
}

void AvatarObject::playWhiteBlinkComplete() {
    m_BlinkTimer = -1;
    resetAddColor();
}

void AvatarObject::stopPlayWhiteBlink() {
    if (m_BlinkTimer == -1) return;
    TimeFacade::StopTimer(m_BlinkTimer);
    playWhiteBlinkComplete();
}

HALCYON_DESCRIBE(AvatarObject) {
    using Self = AvatarObject;
    DescribePlay<Self, &Self::PlayAnimationWeak>(type, "PlayAnimationWeak");
    DescribePlay<Self, &Self::PlayAnimationForce>(type, "PlayAnimationForce");
    DescribePlay<Self, &Self::PlayUpperAnimationForce>(type, "PlayUpperAnimationForce");
    DescribePlay<Self, &Self::PlayFaceAnimation>(type, "PlayFaceAnimation");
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
        .Method("setColor", &Self::setColor)
        .Method("resetColor", &Self::resetColor)
        .Method("setAddColor", &Self::setAddColor)
        .Method("resetAddColor", &Self::resetAddColor)
        .Method("setBlendTexture", &Self::setBlendTexture)
        .Method("playWhiteBlink", &Self::playWhiteBlink)
        .Method("playColorBlink", &Self::playColorBlink)
        .Method("SetRendererAlpha", &Self::SetRendererAlpha)
        .Method("setSortOrder", &Self::setSortOrder)
        .Method("PauseAnimation", &Self::PauseAnimation)
        .Method("ContinueAnimation", &Self::ContinueAnimation)
        .Method("SetActionBackwards", &Self::SetActionBackwards)
        .Method("StopAnimation", &Self::StopAnimation)
        .Method("ClearUpperAnimation", &Self::ClearUpperAnimation)
        .Method("getAnimationLength", &Self::getAnimationLength)
        .Method("getCurrentAnimationName", &Self::getCurrentAnimationName)
        .Method("stopPlayWhiteBlink", &Self::stopPlayWhiteBlink)
        .Method("playWhiteBlinkComplete", &Self::playWhiteBlinkComplete);
}

}  // namespace halcyon
