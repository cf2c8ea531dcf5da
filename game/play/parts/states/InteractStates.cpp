/*
 * Plays the parts of those who take part in an interaction: the one at work, the object worked on
 * and a pet. Each takes its animations, effects and sounds from a DeviceInteractCVO row, starts
 * them on entering and ends them on leaving. For the worker, Complete sets m_IsComplete and leaves
 * the state, and the exit reports to the InteractiveModule by that flag. The object's Complete
 * only marks the end and shows a last effect. The pet of the own player starts and stops its
 * target by itself.
 */
#include "game/play/parts/states/InteractStates.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/catalogue/SettingTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "framework/text/StrExt.h"
#include "framework/time/TimeUtil.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/BeingInteractedComponent.h"
#include "game/play/parts/InteractiveData.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/play/parts/PlayOnce.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/InteractiveModule.h"

namespace halcyon {

namespace {

constexpr int kBiteEmote = 52002;
constexpr std::uint64_t kObjectFinishesEarly = 100;  // before the worker's end takes it out of its state

ActorDisplayComponent* FindFigure(GameEntity& entity) {
    return entity.Get<ActorDisplayComponent>();
}

}  // namespace

// ---- At work ----------------------------------------------------------------------------------------------

void ActingState::OnStateEnter() {
    // OnStateExit asks the same question of the row, so that a weapon is changed back only where
    // one was changed.
    if (ActorDisplayComponent* figure = FindFigure(GetOwner()); figure && GetRow().WeaponSkin > 0)
        figure->ChangeTemporaryWeapon(GetRow().WeaponSkin);
}

void ActingState::PlayActions(const char* upperBody, const char* mount) const {
    DisplayComponent* display = GetOwner().Get<DisplayComponent>();
    if (!display) return;
    const DeviceInteractCVO& row = GetRow();
    // The cell is tested before the suffix is added, since "_fast" alone would pass for a name.
    // Fishing turns an action "Pull" into "Pull_fast" this way.
    if (!TableUtil::isEmptyString(row.SelfUpperAction))
        display->PlayUpperAnimation({row.SelfUpperAction + upperBody, true});
    // A mounted worker plays the action of its mount in place of its own loop.
    if (display->IsMounting()) {
        if (!TableUtil::isEmptyString(row.MountAction))
            display->PlayMountAnimation(row.MountAction + mount, true, 1);
    } else {
        PlayLoop(GetOwner(), GetLoopName());
    }
}

void ActingState::Complete() {
    // Set before leaving, because the exit reads it; the other way round, finished work would be
    // reported as interrupted.
    m_IsComplete = true;
    Leave<ActingState>(GetOwner());
}

/// Whoever hears of it may enter this very state again, so it is the last step of an exit.
void ActingState::TellModule() const {
    if (!Entities().IsMaster(GetOwner())) return;
    // Whatever ends the state without Complete counts as an interruption.
    if (const auto module = Module<InteractiveModule>())
        m_IsComplete ? module->CompleteInteract() : module->InterruptInteract();
}

void ActingState::OnRelease() {
    Super::OnRelease();
    TellModule();
}

void ActingState::OnStateExit() {
    GameEntity& owner = GetOwner();
    m_Sound.Stop();
    if (DisplayComponent* display = owner.Get<DisplayComponent>()) display->ClearSpecialAnimation();
    // The loop is ended by its name, so GetLoopName must still give here what it gave when the
    // loop was started.
    EndLoop(owner, GetLoopName());
    if (ActorDisplayComponent* figure = FindFigure(owner); figure && GetRow().WeaponSkin > 0)
        figure->ChangeBackWeapon();
    TellModule();
}

void InteractState::OnStateEnter() {
    Super::OnStateEnter();
    PlayActions("", "");
    PlayEffect();
    if (GetOwner().As<PlayerRoleEntity>()) m_Sound.Play(GetOwner(), GetRow().DeviceInteractAudio);
}

std::string InteractState::GetLoopOf(const DeviceInteractCVO& row) const {
    return row.SelfAction;
}

void InteractState::PlayEffect() {
    // Only player characters show the effect, as only they have the sound.
    if (GetOwner().As<PlayerRoleEntity>()) RestartEffect(GetRow().SelfEffect);
}

void InteractState::OnUpdate() {
    XLogger::Guard([&] {
        if (StartsNextCycle()) PlayEffect();
        // Asked last, since Complete leaves the state.
        if (IsOver()) Complete();
    });
}

void InteractState::OnStateExit() {
    // The effect is settled before the Super call, whose last step tells the module. If that led
    // to a new entry, a later release would take away the new effect.
    m_IsComplete ? LetEffectPlayOn() : ReleaseEffect();
    Super::OnStateExit();
}

// ---- Fishing ----------------------------------------------------------------------------------------------

void FishingState::OnStateEnter() {
    const auto cycle = std::uint64_t(GetRow().LastTime);
    // With a LastTime of 2000, a count of 3 and a start at 10000, the bite comes after 16000 and
    // the next phase is due at 18000. OnUpdate ignores both times when LastTime is not above 0.
    m_SpeedUpTime = m_StartTime + std::uint64_t(GetTable<SceneBaseCTable>().getWildDigInteractNum()) * cycle;
    m_SpeedUpRunTime = m_SpeedUpTime + cycle;
    // An earlier entry may have left it true, and PlayActions below would then start the fast
    // loop.
    m_IsSpeedUp = false;

    Super::OnStateEnter();
    PlayActions("", "");
    PlayPhase("Cast");
}

/// Its legs keep still until the fish bites.
std::string FishingState::GetLoopOf(const DeviceInteractCVO& row) const {
    // An empty cell stays empty; with the suffix it would become a name.
    return m_IsSpeedUp && !TableUtil::isEmptyString(row.SelfAction) ? row.SelfAction + "_fast" : "";
}

void FishingState::OnUpdate() {
    const std::uint64_t now = TimeUtil::GetServerTms();
    const int cycle = GetRow().LastTime;
    if (cycle > 0 && !m_IsSpeedUp && now > m_SpeedUpTime) StartSpeedUp();
    // Tested before the next phase, so that a state about to be left starts no new effect.
    if (IsOver()) return Complete();
    if (cycle > 0 && now >= m_SpeedUpRunTime) {
        PlayPhase("CastEnd");
        // Counted from now and not from the time that was due: a tick at 18050 puts the next phase
        // at 20050.
        m_SpeedUpRunTime = now + std::uint64_t(cycle);
    }
}

void FishingState::StartSpeedUp() {
    // Must come before PlayActions, because GetLoopOf names the fast loop only once this is set.
    m_IsSpeedUp = true;
    PlayActions("_fast", "_squating");
    if (EmotionComponent* emotion = GetOwner().Get<EmotionComponent>())
        emotion->playEmotion(kBiteEmote, 0, 0);
    PlayPhase("CastEnd");
}

void FishingState::PlayPhase(const char* phase) {
    ReleaseEffect();
    // The cells for effect and sound are patterns, and the phase fills them in. What the last
    // phase has started ends first, so that two phases do not overlap.
    RestartEffect(StrExt::Format(GetRow().SelfEffect, phase));
    m_Sound.Stop();
    m_Sound.Play(GetOwner(), StrExt::Format(GetRow().DeviceInteractAudio, phase), false);
}

void FishingState::OnStateExit() {
    ReleaseEffect();
    // Only the bite starts the emotion here, so without one there is none of this state's to stop.
    // m_IsSpeedUp is left as it is, since the Super call still needs the name of the fast loop.
    if (EmotionComponent* emotion = GetOwner().Get<EmotionComponent>(); emotion && m_IsSpeedUp)
        emotion->stopEmotion();
    Super::OnStateExit();
}

// ---- The object, and the pet ------------------------------------------------------------------------------

void BeingInteractedState::OnStateEnter() {
    if (NpcStateComponent* states = GetOwner().Get<NpcStateComponent>()) states->EndTransition();
    PlayLoop(GetOwner(), GetLoopName());
    PlayEffect();
}

std::string BeingInteractedState::GetLoopOf(const DeviceInteractCVO& row) const {
    return row.ObjectAction;
}

void BeingInteractedState::PlayEffect() {
    RestartEffect(GetRow().ObjectEffect);
}

void BeingInteractedState::OnUpdate() {
    if (StartsNextCycle()) PlayEffect();
    // The object stays in its state after completing, and without the flag it would show the last
    // effect again at each later update.
    if (!m_IsComplete && IsOver(kObjectFinishesEarly)) Complete();
}

void BeingInteractedState::Complete() {
    m_IsComplete = true;
    if (!TableUtil::isEmptyString(GetRow().FinishObjectEffect))
        EffectResFacade::CreateEffectOn(GetOwner(), GetRow().FinishObjectEffect, true);
}

void PetInteractState::OnStateEnter() {
    PlayLoop(GetOwner(), GetLoopName());
    // Everybody sees the pet's loop. The sound and the work on the target are left to the pet of
    // the own player.
    if (!Entities().IsMaster(GetOwner().GetMasterId())) return;
    m_Sound.Play(GetOwner(), GetRow().DeviceInteractAudio);
    InteractiveData& data = *GetParam().As<InteractiveData>();
    m_Target = FindComponent<BeingInteractedComponent>(data.targetId);
    // A target that is not found leaves the pet with its animation and sound alone.
    if (m_Target) m_Target.Get()->StartInteract(data);
}

void PetInteractState::OnStateExit() {
    m_Sound.Stop();
    EndLoop(GetOwner(), GetLoopName());
    LeaveTarget();
}

void PetInteractState::LeaveTarget() {
    // The exchange empties m_Target first, so a second call stops nothing twice. The pet signs off
    // with its own id.
    if (const Ref target = std::exchange(m_Target, nullptr)) target.Get()->StopInteract(GetOwner().GetId());
}

// There is no constructor here, while the four states below have one that takes their owner.
HALCYON_DESCRIBE(ActingState) {
    type.Method("CanMove", &ActingState::CanMove).Method("Complete", &ActingState::Complete);
}

HALCYON_DESCRIBE(InteractState) {
    type.Constructor<GameEntity&>().Method("PlayEffect", &InteractState::PlayEffect);
}

HALCYON_DESCRIBE(FishingState) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(BeingInteractedState) {
    type.Constructor<GameEntity&>()
        .Method("Complete", &BeingInteractedState::Complete)
        .Method("PlayEffect", &BeingInteractedState::PlayEffect);
}

HALCYON_DESCRIBE(PetInteractState) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
