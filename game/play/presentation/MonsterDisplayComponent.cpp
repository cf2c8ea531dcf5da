/*
 * Shows a monster by its row of the fight object table, from birth to death. initDisplay looks up
 * the row and starts the load if the monster is shown; once the model is there, OnLoadComplete
 * adds the shadow, the mood and the birth. The mood works through GetIdleName, which the base
 * class asks when it picks a loop. Die plays what the row names and then ends the display, at once
 * or after the animation.
 */
#include "game/play/presentation/MonsterDisplayComponent.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/avatar/AvatarSkinData.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/entity/MonsterType.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/stage/avatar/MotionAnim.h"

namespace halcyon {

namespace {

constexpr float kLyingSeconds = 0.5f;  // after it has fallen
constexpr float kCaptureSeconds = 0.98f;

std::string CommonEffect(const std::string& name) {
    return "Effect/CommonEffect/" + name + ".prefab";
}

}  // namespace

Ref<Transform> MonsterDisplayComponent::getRoot() const {
    return GetSceneRoot(SceneRoot::Monster);
}

void MonsterDisplayComponent::initDisplay() {
    // A released display or an id of 0 or less keeps m_Row as it is; the other methods cope with a
    // null row.
    const int id = IsRelease() ? 0 : GetEntity().GetStaticID();
    if (id <= 0) return;
    m_Row = GetTable<FightObjectCTable>().getByID(id);
    if (IsShow() && !m_IsAvatarLoad) LoadAvatarObject();
}

void MonsterDisplayComponent::LoadAvatarObject() {
    // BeginLoad is called before the model name is tested, so a row without a model still goes
    // through it and merely loads nothing.
    if (m_Row && BeginLoad() && !TableUtil::isEmptyString(m_Row->ObjectModel))
        LoadModel(ActorType::Monster, GetEntity().GetStaticID(), true);
}

// The birth is shown at most once: the first load of a born entity sets m_IsBirthPlayed, and later
// loads skip it.
void MonsterDisplayComponent::OnLoadComplete() {
    if (!m_Row) return;
    if (m_Row->ObjectType != MonsterType::SceneObject) m_Actor->AddShadow();
    // A mood set before the model came could not be found then, so it is tried again now.
    if (!m_Mood.empty()) ShowMood();
    // One that has died before its model came is not born any more.
    if (GetEntity().IsBorn && !std::exchange(m_IsBirthPlayed, true) && !IsLingering()) ShowBirth();
}

void MonsterDisplayComponent::SetMood(std::string animation) {
    m_Mood = std::move(animation);
    ShowMood();
}

/// Whoever walks, fights or lies dead shows it later, or never.
void MonsterDisplayComponent::ShowMood() {
    if (FindState<IdleState>(GetEntity())) PlayLoop();
}

std::string MonsterDisplayComponent::GetIdleName() const {
    // A length above 0 is the sign that this model knows the animation; otherwise the usual idle
    // is taken.
    return m_Actor && m_Actor->FindAnimationSeconds(m_Mood) > 0 ? m_Mood : Super::GetIdleName();
}

void MonsterDisplayComponent::ShowBirth() {
    // Effects and sound below do not depend on this flag; a monster without a birth animation
    // still has them.
    if (m_Row->isPlayBirthAnim) {
        PlayAnimationWeak({MotionAnim::Birth});
        gotoIdleAfterAnim(MotionAnim::Birth);
    }
    for (const std::string& name : m_Row->birthEffect)
        PlayEffect(CommonEffect(name));
    PlaySound(m_Row->birthAudio);
}

void MonsterDisplayComponent::Die() {
    // Nobody sees a hidden monster die, so it ends without sound, effect or delay.
    if (!IsShow() || !m_Row) return End();
    PlaySound(m_Row->deathAudio);
    for (const std::string& name : m_Row->deathEffect) {
        const Ptr<XEffect> effect = EffectResFacade::CreateAutoDestroyEffect(CommonEffect(name));
        // With a death animation the display stays for a while and the effect can hang on it.
        // Without one End follows at once, so the effect is put into the scene by itself.
        if (m_Row->isPlayDieAnim) {
            effect->hangEffect(this);
        } else {
            effect->SetParent(GetSceneRoot(SceneRoot::Effect));
            effect->SetPosition(GetPosition());
        }
    }
    if (!m_Row->isPlayDieAnim || !m_Actor) return End();
    PlayAnimationWeak({MotionAnim::getDie()});
    // A death animation of 1.5 seconds ends the display after 2.0, which leaves the body lying for
    // half a second. One that lingers already gets no second end from here.
    if (!IsLingering()) EndAfter(GetAnimationSeconds(MotionAnim::getDie()) + kLyingSeconds);
}

void MonsterDisplayComponent::CapturingSuccess() {
    EndAfter(kCaptureSeconds);
}

void MonsterDisplayComponent::TryChangeFaceTo(Vector3 direction) {
    // A static monster keeps its facing; until the row is known, turning is allowed.
    if (!m_Row || !m_Row->isStatic) Super::TryChangeFaceTo(direction);
}

float MonsterDisplayComponent::GetVolumeRadius() const {
    return m_Row ? m_Row->VolumeRadius : Super::GetVolumeRadius();
}

float MonsterDisplayComponent::GetFightOffset() const {
    // The offset grows with the body: a CastCenterPos of 1.2 at a buff scale of 1.5 gives 1.8.
    return m_Row ? m_Row->CastCenterPos * GetBuffScale() : Super::GetFightOffset();
}

HALCYON_DESCRIBE(MonsterDisplayComponent) {
    type.Constructor<GameEntity&>()
        .Method("initDisplay", &MonsterDisplayComponent::initDisplay)
        .Method("CapturingSuccess", &MonsterDisplayComponent::CapturingSuccess)
        .Method("SetMood", &MonsterDisplayComponent::SetMood);
}

}  // namespace halcyon
