/*
 * Gives scripts access to a display by name. Most names lead straight to a member; static helpers
 * stand in where the model has to be looked up first or a request has to be put together. What a
 * call does is decided in DisplayComponent itself.
 */
#include "config/avatar/AvatarSkinData.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Texture.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/RotateAnimation.h"

namespace halcyon {

static Ptr<AvatarObject> AvatarOf(const DisplayComponent& display) {
    const Ref<Actor> actor = display.GetActor();
    return actor ? actor->getAvatarObject() : nullptr;
}

static Ref<Component> ComponentOnModel(DisplayComponent& display, const Type* wanted) {
    const Ptr<AvatarObject> avatar = AvatarOf(display);
    return avatar ? avatar->GetComponentOnModel(wanted) : nullptr;
}

// Without an avatar the result is an empty optional rather than an empty list, so a caller can
// tell a missing model from a search that found nothing.
static std::optional<std::vector<Ref<Component>>> ComponentsOnModel(DisplayComponent& display,
                                                                    const Type* wanted) {
    const Ptr<AvatarObject> avatar = AvatarOf(display);
    if (!avatar) return std::nullopt;
    return avatar->GetComponentsOnModel(wanted);
}

// Scripts pass loose values, which are packed here into the one request that PlayUpperAnimation
// takes. The two zeros fill fields that this form does not offer to scripts.
static void PlayUpper(DisplayComponent& display, std::string name, bool isLoop, float actionRate,
                      Callback<void()> callback) {
    display.PlayUpperAnimation({std::move(name), isLoop, 0, 0, actionRate, std::move(callback)});
}

HALCYON_DESCRIBE(DisplayComponent) {
    using Self = DisplayComponent;
    // Each of the five setters ends in UpdateVisible, so a script that repeats a vote still causes
    // a dispatch while the entity exists.
    type.Property("IsRelease", &Self::IsRelease)
        .Property("IsShow", &Self::IsShow)
        .Property("IsShowTitle", &Self::IsShowTitle)
        .Method("SetIsInAOI", &Self::SetIsInAOI)
        .Method("SetIsInSameShot", &Self::SetIsInSameShot)
        .Method("SetVisibleByPlot", &Self::SetVisibleByPlot)
        .Method("SetVisibleByFunction", &Self::SetVisibleByFunction)
        .Method("SetVisibleBySetting", &Self::SetVisibleBySetting)
        .Method("UpdateVisible", &Self::UpdateVisible)
        .Method("UpdateTitleVisible", &Self::UpdateTitleVisible);

    // The setter takes a rank but the property gives the order: after setSortingOrder(3),
    // SortingOrder reads 15. UpdateAlpha runs all of UpdateLooks, so it refreshes freezing and the
    // buff picture too.
    type.Method("setSortingOrder", &Self::setSortingOrder)
        .Property("SortingOrder", &Self::GetSortingOrder)
        .Property("EventOnSortingOrderChange", &Self::EventOnSortingOrderChange)
        .Method("UpdateAlpha", &Self::UpdateLooks)
        .Method("playWhiteBlink", &Self::playWhiteBlink)
        .Method("setBlendTexture", &Self::setBlendTexture)
        .Method("OnHit", &Self::OnHit)
        .Method("Die", &Self::Die);

    // actorScale and volumeScaledRadius include the scale from buffs, volumeRadius does not. With
    // a buff scale of 2 and a radius of 1, volumeRadius reads 1 and volumeScaledRadius 2.
    type.Method("SetAvatarOffset", &Self::SetAvatarOffset)
        .Property("actorScale", &Self::GetActorScale)
        .Property("volumeRadius", &Self::GetVolumeRadius)
        .Property("volumeScaledRadius", &Self::GetVolumeScaledRadius)
        .Property("fightOffset", &Self::GetFightOffset)
        .Method("updateVolumeAttackRange", &Self::updateVolumeAttackRange)
        .Property("IsCameraFollow", &Self::IsCameraFollow);

    // A pointer to an overloaded member is ambiguous, so Overload picks each form by its
    // parameter. Both share one name for scripts.
    type.Method("TryChangeFaceTo", &Self::TryChangeFaceTo)
        .Method("ChangeFaceTo", Overload<FacingDir>(&Self::ChangeFaceTo))
        .Method("ChangeFaceTo", Overload<Vector3>(&Self::ChangeFaceTo))
        .Method("GetFacingDir", &Self::GetFacingDir)
        .Method("SetActionBackwards", &Self::SetActionBackwards)
        .Method("AimAt", &Self::AimAt, false)
        .Method("StopAim", &Self::StopAim)
        .Property("isAiming", &Self::IsAiming)
        .Method("SetAimBoneAt", &Self::SetAimBoneAt);

    // The values after Hang and GetBonePosition line up with their last parameters, onLoaded and
    // local. A member pointer carries no default arguments, so even the one that the header
    // declares for Hang is written again here.
    type.Method("GetActorRoot", &Self::GetActorRoot)
        .Method("GetAvatarSkinData", &Self::GetAvatarSkinData)
        .Method("FindChild", &Self::FindChild)
        .Extension("GetComponentOnModel", &ComponentOnModel)
        .Extension("GetComponentsOnModel", &ComponentsOnModel)
        .Method("Hang", &Self::Hang, nullptr)
        .Method("HangFightPoint", &Self::HangFightPoint)
        .Method("Unhang", &Self::Unhang)
        .Method("GetBonePosition", &Self::GetBonePosition, true);

    DescribePlay<Self, &Self::PlayAnimationWeak>(type, "PlayAnimationWeak");
    DescribePlay<Self, &Self::PlayAnimationForce>(type, "PlayAnimationForce");
    DescribePlay<Self, &Self::PlayFaceAnimation>(type, "PlayFaceAnimation");
    // Here the three values line up with isLoop, actionRate and callback of PlayUpper.
    type.Extension("PlayUpperAnimation", &PlayUpper, false, 1.0f, nullptr)
        .Method("ClearSpecialAnimation", &Self::ClearSpecialAnimation)
        .Method("GetCurrentAnimName", &Self::GetCurrentAnimName)
        .Property("m_RotationAmation", &Self::GetSpin)
        .Property("EventOnSkelEventEnter", &Self::EventOnSkelEventEnter)
        .Method("GetIdleName", &Self::GetIdleName)
        .Method("GetRunName", &Self::GetRunName)
        .Property("displayJobId", &Self::GetDisplayJobId)
        .Property("displayJobBranch", &Self::GetDisplayJobBranch)
        .Method("gotoIdleAfterAnim", &Self::gotoIdleAfterAnim)
        .Method("gotoIdleAfter", &Self::gotoIdleAfter)
        .Method("stopGotoIdleTimer", &Self::stopGotoIdleTimer)
        .Method("OnStartMove", &Self::OnStartMove)
        .Method("OnEndMove", &Self::OnEndMove);

    type.Method("MountOn", &Self::MountOn)
        .Method("MountOff", &Self::MountOff)
        .Method("IsMounting", &Self::IsMounting)
        .Method("PlayMountAnimation", &Self::PlayMountAnimation, 1.0f);

    // Scripts call these, and nothing is to come of it.
    for (const char* name : {"PlayGhostMotion", "StopGhostMotion", "changeRenderQueue", "revertRenderQueue"})
        type.Extension(name, [](Self&) {});
}

}  // namespace halcyon
