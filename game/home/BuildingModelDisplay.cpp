/*
 * Loads a building's model and keeps its animation and effect in step with whether it works.
 * SetWorking and UpdateVisible both end in ShowWorkingLook, which does nothing until the model has
 * loaded. Apart from that runs the timed show of building: StartBuildShow arms a timer, and
 * CompleteBuildShow calls the callback and then the derived class.
 */
#include "game/home/BuildingModelDisplay.h"

#include <utility>

#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/stage/audio/AudioFacade.h"
#include "game/stage/avatar/MotionAnim.h"

namespace halcyon {

namespace {

struct Look {
    const char *animation, *effect;
};
constexpr Look kLooks[] = {{"idle", "EffectIdle"}, {MotionAnim::Working, "EffectWorking"}};  // by "it works"

/// Whether that changed anything.
bool Switch(Ref<Transform> effect, bool isOn) {
    if (!effect || effect->GetObject()->IsActiveSelf() == isOn) return false;
    effect->GetObject()->SetActive(isOn);
    return true;
}

}  // namespace

void PlayEffectAt(const std::string& path, Vector3 position) {
    if (TableUtil::isEmptyString(path)) return;
    const Ptr<XEffect> effect = EffectResFacade::CreateAutoDestroyEffect(path);
    effect->SetParent(GetSceneRoot(SceneRoot::Effect));
    effect->SetPosition(position);
}

// ---- The model ----

Ref<Transform> BuildingModelDisplay::getRoot() const {
    return GetSceneRoot(SceneRoot::Building);
}

void BuildingModelDisplay::LoadAvatarObject() {
    // Leaving before the exchange below keeps the one asynchronous load for the first call that
    // knows its model.
    if (!KnowsModel()) return;
    // Entering a scene must not stall, and an exchange must leave no gap.
    const bool async = !std::exchange(m_HasLoaded, true);
    if (const Ref<Actor> actor = BeginLoad()) LoadInto(*actor, WhenLoaded(), async);
}

Ref<Transform> BuildingModelDisplay::FindBone(BoneEnum bone) const {
    return IsLoaded() && BoneNameUtil::IsBone(bone) ? FindChild(BoneNameUtil::getBoneName(bone)) : nullptr;
}

Vector3 BuildingModelDisplay::GetGroundOffset(const Transform& bone) {
    // The bone's height becomes depth on the ground: (2, 3, 0) gives (2, 0, 3).
    return {bone.GetLocalPosition().x, 0, bone.GetLocalPosition().y};
}

// ---- The look of work ----

void BuildingModelDisplay::UpdateVisible() {
    Super::UpdateVisible();
    ShowWorkingLook();
}

void BuildingModelDisplay::Show() {
    const bool wasShown = m_Actor && m_Actor->IsShow();
    Super::Show();
    if (!wasShown) PlayAnimationForce({kLooks[m_IsWorking].animation, true});
}

void BuildingModelDisplay::Hide() {
    // With both effects off, the next ShowWorkingLook switches one on and so restarts its
    // animation too.
    for (const Look& look : kLooks)
        Switch(FindChild(look.effect), false);
    Super::Hide();
}

void BuildingModelDisplay::SetWorking(bool isWorking) {
    m_IsWorking = isWorking;
    ShowWorkingLook();
}

void BuildingModelDisplay::ShowWorkingLook() {
    if (!IsLoaded() || !HasWorkingLook()) return;
    const Look& look = kLooks[m_IsWorking];
    Switch(FindChild(kLooks[!m_IsWorking].effect), false);
    if (Switch(FindChild(look.effect), true))
        PlayAnimationForce({look.animation, true});  // in step with its effect
    else
        PlayAnimationWeak({look.animation, true});
}

// ---- The show of building ----

void BuildingModelDisplay::StartBuildShow(float seconds, Completion then) {
    // An earlier show loses its timer and its callback, which is then not called.
    StopBuildShow();
    m_IsBuilding = true;
    m_BuildCallBack = std::move(then);
    if (seconds <= 0) return CompleteBuildShow();
    m_BuildShow = CallLater(seconds, {this, &BuildingModelDisplay::CompleteBuildShow});
    AudioFacade::PlaySound(kBuildSound);
}

void BuildingModelDisplay::CompleteBuildShow() {
    // The member is emptied before the call, so a callback that starts another show does not have
    // its new callback wiped.
    if (const Completion then = std::exchange(m_BuildCallBack, nullptr)) then();
    // The callback may have released this component.
    if (!IsRelease()) OnBuildShowOver();
}

void BuildingModelDisplay::StopBuildShow() {
    m_BuildShow.Cancel();
    m_BuildCallBack = nullptr;
}

HALCYON_DESCRIBE(BuildingModelDisplay) {
    type.Property("IsLoaded", &BuildingModelDisplay::IsLoaded);
}

}  // namespace halcyon
