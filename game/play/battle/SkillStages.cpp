/*
 * Runs one stage of a skill cast on its caster, from entry to exit, together with its animations,
 * sounds and effects. OnPrepare takes context, stage and aim from the parameter, and OnStateEnter
 * starts the clock, tells the ActorSkillComponent and the listeners, and plays the main show.
 * OnUpdate completes the stage when its time is up, and OnStateExit undoes the show. A context
 * that is set marks the stage as active, and a main show row that is set marks the show as
 * running; delayed calls and callbacks check the latter. FillStage adds the end of charging for
 * the own player.
 */
#include "game/play/battle/SkillStages.h"

#include <utility>

#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleEffect.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

namespace {

// Also serves as a mark: notifyComplete compares the total time with it to see whether the stage
// had a length of its own.
constexpr int kUntilTheServerEndsIt = 50000;

bool IsSet(const std::string& cell) {
    return !TableUtil::isEmptyString(cell);
}

// A mounted caster falls back to the action on foot when the mounted cell is empty.
const std::string& ChooseAction(const DisplayComponent& display, const std::string& onFoot,
                                const std::string& mounted) {
    return display.IsMounting() && IsSet(mounted) ? mounted : onFoot;
}

}  // namespace

ActorSkillComponent& SkillBaseStage::GetSkills() const {
    return Need(GetOwner().Get<ActorSkillComponent>(), "the skills of a caster");
}

DisplayComponent& SkillBaseStage::GetDisplay() const {
    return Need(GetOwner().Get<DisplayComponent>(), "the display of a caster");
}

// ---- From start to end ----

void SkillBaseStage::OnPrepare() {
    BattleContext& context = Need(GetParam().As<BattleContext>(), "the context of a stage");
    const auto& cast = Need(context.castSkillNotify.get(), "the cast of a stage");
    m_TotalTime = GetLength(Need(context.skillStage.get(), "the stage of a context"));
    // Called only for its check: a caster without skills throws here, before the context is taken.
    GetSkills();
    m_Aim = {cast.target_x(), 0, cast.target_y()};
    m_Stage = context.skillStage;
    // Set last, so that a preparation that throws on a fresh stage leaves no context, and update
    // and exit then do nothing.
    m_Context = &context;
}

// A length of 0 or less means that the server decides when the stage ends.
int SkillBaseStage::GetLength(const api::scene::SkillStage& stage) const {
    return stage.stage_last() > 0 ? stage.stage_last() : kUntilTheServerEndsIt;
}

void SkillBaseStage::OnStateEnter() {
    // Own references, since a listener may end the stage during the calls below and so clear the
    // members.
    const Ptr<BattleContext> context = m_Context;
    const auto stage = m_Stage;
    m_StartTime = TimeUtil::GetServerTms();
    GetSkills().enterSkillStage(*stage);
    RaiseForMaster(GetOwner(), GlobalEventDefine::On_Skill_State_Enter, context);
    if (m_Context == context) playMainShow(stage->main_show_id());  // else a listener has ended it
}

void SkillBaseStage::OnUpdate() {
    if (m_Context && getStagePassTime() >= m_TotalTime) Complete();
}

// Only the last stage of a cast reports the whole skill as complete, and it does so before the
// next state takes over.
void SkillBaseStage::Complete() {
    if (m_Context && m_Context->isLastStage) GetSkills().OnSkillComplete();
    GoToNextState();
}

// A stage made without a queue, or whose queue is gone, moves on the caster's own states.
void SkillBaseStage::GoToNextState() {
    if (StateQueue* queue = m_StateQueue.Get()) return queue->GotoNextState();
    Need(GetOwner().Get<ActorStateComponent>(), "the states of a caster").GotoNextState();
}

void SkillBaseStage::OnStateExit() {
    // Taking the context out first turns a second exit, or an update during this one, into a
    // no-op.
    const Ptr<BattleContext> context = std::exchange(m_Context, nullptr);
    if (!context) return;
    GetSkills().exitSkillStage(*std::exchange(m_Stage, nullptr));
    // Copied because StopShow clears the member, while the row is still needed for the emotion.
    const SkillMainShowCVO* show = m_MainShowCvo;
    if (!show) return;

    GameEntity& owner = GetOwner();
    // Effects tied to the stage's time end with it; the others are let go and play on.
    StopShow(show->EffectTimeFollow);
    GetDisplay().ClearSpecialAnimation();
    if (EmotionComponent* emotions = owner.Get<EmotionComponent>(); emotions && !show->emoteId.empty())
        emotions->stopEmotion();
    m_Sound.Stop();
    // Last, since a listener may begin the next cast.
    RaiseForMaster(owner, GlobalEventDefine::On_Skill_State_Exit, context);
}

// Unlike an exit, this tells neither the skills nor the listeners, and it ends the effects whether
// or not they follow the stage.
void SkillBaseStage::OnRelease() {
    m_Context = nullptr;
    m_Stage = nullptr;
    StopShow(true);
}

int SkillBaseStage::getStagePassTime() const {
    return int(TimeUtil::GetServerTms() - m_StartTime);
}

// The stage's own limit must be above 0 and have passed: with 300 it can be interrupted from 301
// ms on, with 0 not at all.
bool SkillBaseStage::canBeInterrupt() const {
    if (!m_Stage) return true;  // its entry has failed
    return m_Stage->canbeinterruptedtime() > 0 && getStagePassTime() > m_Stage->canbeinterruptedtime();
}

// On false the stage runs on untouched.
bool SkillBaseStage::moveInteruptSkill() {
    if (!canBeInterrupt()) return false;
    Leave<SkillBaseStage>(GetOwner());
    return true;
}

// Does not complete the stage itself: with a total of 0 the next OnUpdate finds the time up. A
// stage with a length of its own is logged, but cut short all the same.
void SkillBaseStage::notifyComplete() {
    if (m_Stage && m_TotalTime != kUntilTheServerEndsIt)
        XLogger::LogError("当前技能阶段无法被打断！！！owner:" + std::to_string(GetOwner().GetId()) +
                          ",stage:" + Protocol::ToText(*m_Stage) +
                          ",totalTime:" + std::to_string(m_TotalTime));
    m_TotalTime = 0;
}

// ---- The main show ----

void SkillBaseStage::playMainShow(int mainShowId) {
    const SkillMainShowCVO* show = m_MainShowCvo = GetTable<SkillMainShowCTable>().getByID(mainShowId);
    if (!show) return XLogger::Log("找不到MainShowCvo:" + std::to_string(mainShowId));

    GameEntity& owner = GetOwner();
    // Camera and screen effects belong to the own player's casts; those of others must not move
    // this player's view.
    if (Entities().IsMaster(owner)) {
        const ListFloat& closeUp = show->cameraProjectionSizeChange;
        BattleEffect::CloseUpCamera({closeUp.begin(), closeUp.end()});
        BattleEffect::PlayUIEffect(*show);
    }
    if (EmotionComponent* emotions = owner.Get<EmotionComponent>()) emotions->playEmotion(show->emoteId);
    m_Sound.Play(owner, show->audioContinuou);
    if (AudioComponent* audio = owner.Get<AudioComponent>()) audio->PlaySound(show->audioSingle);
    // The delay is in milliseconds: 250 becomes 0.25 seconds.
    if (show->ActionDelay > 0)
        CallLater(float(show->ActionDelay) / 1000, {this, &SkillBaseStage::PlayFirstAction});
    else
        PlayFirstAction();
    playEffectDelay();
}

void SkillBaseStage::PlayFirstAction() {
    // A delayed call may arrive after the show has ended.
    if (!m_MainShowCvo) return;
    const SkillMainShowCVO& show = *m_MainShowCvo;
    DisplayComponent& display = GetDisplay();
    // The single action leads to the loop through its callback; without one the loop starts at
    // once.
    if (const std::string& action = ChooseAction(display, show.OnceActionName, show.mountOnceAction);
        IsSet(action))
        display.PlayUpperAnimation({.aniName = AtAttackSpeed(action),
                                    .actionRate = show.ActionRate,
                                    .callback = {this, &SkillBaseStage::PlayLoopAction}});
    else
        PlayLoopAction();

    // What follows is for a caster standing still, so that it does not replace the movement of one
    // that walks.
    if (GetOwner().Get<MoveComponent>()->IsMoving()) return;
    if (display.IsMounting()) {
        if (IsSet(show.mountAction)) display.PlayMountAnimation(show.mountAction, false);
    } else if (IsSet(show.idleLowerActionName)) {
        display.PlayAnimationForce(
            {.aniName = AtAttackSpeed(show.idleLowerActionName), .actionRate = show.ActionRate});
    }
}

void SkillBaseStage::PlayLoopAction() {
    const SkillMainShowCVO* show = m_MainShowCvo;
    // The callback of the single action may come after the stage's exit, when no loop may start
    // any more.
    if (!show) return;
    DisplayComponent& display = GetDisplay();
    if (const std::string& action = ChooseAction(display, show->LoopActionName, show->mountLoopAction);
        IsSet(action))
        display.PlayUpperAnimation({action, true, 0, 0, show->ActionRate});
}

/// Players have a normal attack for each speed.
std::string SkillBaseStage::AtAttackSpeed(const std::string& action) const {
    // For a player's normal attack at level 2, "hit" becomes "hit_2". Other skills, and casters
    // that are no RoleEntity, keep the plain name.
    const ActorSkillComponent& skills = GetSkills();
    if (!GetOwner().As<RoleEntity>() || !IsNormalAttack(skills.GetCurrentSkillId())) return action;
    return action + "_" + std::to_string(skills.GetAttackIntervalLevel());
}

void SkillBaseStage::playEffectDelay() {
    const SkillMainShowCVO* show = m_MainShowCvo;
    GameEntity& owner = GetOwner();
    if (!show || !Entities().needShowStealthEffect(owner)) return;
    std::optional<Vector3> direction;
    // From the caster to the aim point of the cast. It stays empty when the row does not ask for a
    // turned effect.
    if (show->EffectFollowRevolve) direction = m_Aim - owner.GetDisplayPosition();
    for (const std::string& name : show->EffectName) {
        if (!IsSet(name)) continue;
        // Kept in the list so that StopShow can still release it.
        const Ptr<StageDelayEffect> effect = m_DelayEffects.emplace_back(Make<StageDelayEffect>());
        effect->playEffect(SkillEffectPath(name), show->EffectDelay, owner, !show->EffectTimeFollow,
                           direction);
    }
}

// Clearing the row also silences actions still to come. The list is emptied before the first
// release; without endsEffects the effects are only forgotten here, not released.
void SkillBaseStage::StopShow(bool endsEffects) {
    m_MainShowCvo = nullptr;
    for (const Ptr<StageDelayEffect>& effect : std::exchange(m_DelayEffects, {}))
        if (endsEffects) effect->release();
}

// ---- Charging ----

void FillStage::OnPrepare() {
    // Null for casters other than the own player, which switches off the charging part of
    // OnUpdate.
    Super::OnPrepare();
    m_Charging =
        Entities().IsMaster(GetOwner()) ? FindIndicator(m_Context->castSkillNotify->skill_id()) : nullptr;
}

void FillStage::OnUpdate() {
    // Runs first and may already complete the stage.
    Super::OnUpdate();
    if (!m_Charging || getStagePassTime() < m_Charging->getFillMaxTime()) return;
    BattleModule& battle = NeedModule<BattleModule>();
    // The indicator is kept here, so the question comes up again at the next update should auto
    // fight be switched off.
    if (battle.IsAutoFight()) return;
    // The indicator is taken out before the call, so the full charge is acted on once. An
    // operation below 1 stops the cast; 1 and above stops the charging.
    std::exchange(m_Charging, nullptr)->getFillMaxOperation() < 1 ? battle.StopCastSkill()
                                                                  : battle.StopFillCast();
}

// Complete is bound under two names. The queue defaults to null, and GoToNextState then uses the
// caster's states.
HALCYON_DESCRIBE(SkillBaseStage) {
    using Self = SkillBaseStage;
    type.Constructor<GameEntity&, StateQueue*>(nullptr)
        .Method("getStagePassTime", &Self::getStagePassTime)
        .Method("canBeInterrupt", &Self::canBeInterrupt)
        .Method("moveInteruptSkill", &Self::moveInteruptSkill)
        .Method("notifyComplete", &Self::notifyComplete)
        .Method("Complete", &Self::Complete)
        .Method("OnComplete", &Self::Complete)
        .Method("GoToNextState", &Self::GoToNextState)
        .Method("playEffectDelay", &Self::playEffectDelay);
}

// The four stages below add only their constructors.
HALCYON_DESCRIBE(SingStage) {
    type.Constructor<GameEntity&, StateQueue*>(nullptr);
}
HALCYON_DESCRIBE(CastStage) {
    type.Constructor<GameEntity&, StateQueue*>(nullptr);
}
HALCYON_DESCRIBE(ChannelStage) {
    type.Constructor<GameEntity&, StateQueue*>(nullptr);
}
HALCYON_DESCRIBE(FillStage) {
    type.Constructor<GameEntity&, StateQueue*>(nullptr);
}

}  // namespace halcyon
