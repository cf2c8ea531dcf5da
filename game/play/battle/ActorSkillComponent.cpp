/*
 * Runs an actor's skills from the request to the end of the last stage. PrepareCastSkill remembers
 * the requested skill in m_Requested while the answer is awaited; PlayCastSkill takes the server's
 * cast, keeps its row in m_Cast and queues one state per known stage, with idle at the end.
 * enterSkillStage and exitSkillStage set and clear the casting flag that the questions about
 * attacking and turning read. Pushes and pulls are handed to a PosTransferState, and OnTick runs
 * it together with the deadline of a request, resting when there is neither.
 */
#include "game/play/battle/ActorSkillComponent.h"

#include "api/client/error_id.pb.h"
#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/BattleAttr.h"
#include "game/play/battle/BattleEffect.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/PosTransferState.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/battle/SkillStages.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "online/ErrorCode.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

using namespace api::scene;

// The values of moveAllow as read here: 0 or less forbids moving, 1 allows moving and turning, and
// 2 allows moving with the direction locked.
constexpr int kMovesWithoutTurning = 2;
// Added to Clock::Time(): a request made at 10 is given up on the first tick at 12 or later.
constexpr double kPatience = 2;  // for the answer to a request

// Translates the server's stage names into state names. A stage that is not listed gets no state,
// and the cast passes over it.
constexpr struct {
    std::string_view stage;
    const char* state;
} kStateOfStage[] = {
    {SkillStageName::SingStage, EntityStateName::SingState},
    {SkillStageName::FillStage, EntityStateName::FillState},
    {SkillStageName::ChannelStage, EntityStateName::ChannelState},
    {SkillStageName::CastStage, EntityStateName::CastState},
};

bool AllowsMoving(const SkillCVO& skill) {
    return skill.moveAllow > 0;
}

// Takes a pointer because there may be no cast or no request; null locks nothing.
bool LocksDirection(const SkillCVO* skill) {
    return skill && skill->moveAllow == kMovesWithoutTurning;
}

}  // namespace

ActorSkillComponent::ActorSkillComponent(GameEntity& entity) : Super(entity) {}
ActorSkillComponent::~ActorSkillComponent() = default;

ActorStateComponent& ActorSkillComponent::GetStates() const {
    return Need(GetEntity().Get<ActorStateComponent>(), "the states of a caster");
}

DisplayComponent& ActorSkillComponent::GetDisplay() const {
    return Need(GetEntity().Get<DisplayComponent>(), "the display of a caster");
}

// Null when the current state is not a skill stage, which the callers read as no skill being in
// progress.
SkillBaseStage* ActorSkillComponent::FindStage() const {
    return GetStates().FindCurrent<SkillBaseStage>();
}

// ---- The server's word ----

void ActorSkillComponent::PlayCastSkill(std::shared_ptr<const CastSkillNotify> notify) {
    // Set before the rest, because the movement test and UpdateDirection below both read m_Cast.
    m_Cast = &SkillRows::Of(Need(notify.get(), "the cast to play").skill_id()).skill;
    // Starts out false even if an earlier cast was still running; enterSkillStage sets it again.
    m_IsCastSkill = false;
    trackBulletCount = 0;
    m_NextAttackTimestamp = notify->next_attack_timestamp();
    m_CurrentSkillId = notify->skill_id();
    m_AttackIntervalLevel = notify->attack_interval_level();

    if (!AllowsMoving(*m_Cast)) GetEntity().Get<MoveComponent>()->StopMove();
    UpdateDirection(notify->target_id(), {notify->target_x(), 0, notify->target_y()});

    ActorStateComponent& states = GetStates();
    // Drops the stages of an earlier cast that have not begun, so that they cannot run between the
    // new ones.
    states.ClearStateQueue();
    for (int index = 0; index < notify->stages_size(); ++index) {
        const Ptr<BattleContext> context = Make<BattleContext>();
        context->castSkillNotify = notify;
        // The pointer aims at one stage but shares ownership of the whole message, so the stage
        // stays valid for as long as its context is kept.
        context->skillStage = {notify, &notify->stages(index)};
        context->stageIndex = index;
        context->isLastStage = index + 1 == notify->stages_size();
        for (const auto& [stage, state] : kStateOfStage)
            if (stage == context->skillStage->stage()) states.AddNextState(state, context);
    }
    // Idle closes the queue, so a cast without any known stage goes straight to it. The first step
    // is taken only when the queue is complete, since a stage that ends at once needs its
    // successor there.
    states.AddNextState(EntityStateName::IdleState);
    states.GotoNextState();
}

void ActorSkillComponent::InterruptSkill() {
    // The queue is emptied first, so that leaving the running stage cannot lead into the next
    // stage of the same skill.
    GetStates().ClearStateQueue();
    Leave<SkillBaseStage>(GetEntity());
}

void ActorSkillComponent::CompleteSkillStage(const SkillStageCompleteNotify& notify) {
    // The caster turns even if no stage is running; only the completion needs one.
    ChangeDirection(notify.target_id(), {notify.target_x(), 0, notify.target_y()});
    if (SkillBaseStage* stage = FindStage()) stage->notifyComplete();
}

// ---- Between a request and its answer ----

void ActorSkillComponent::PrepareCastSkill(int skillId) {
    m_Requested = &Need(FindSkill(skillId), "the row of the skill to cast");
    m_PreCastEnd = Clock::Time() + kPatience;
    // OnTick watches the deadline, so a resting component has to be woken or the request would not
    // time out.
    Wake();
    // The legs are stopped without waiting for the answer. An entity without a MasterMoveComponent
    // has nothing to stop here.
    if (auto* legs = GetEntity().Get<MasterMoveComponent>(); legs && !AllowsMoving(*m_Requested))
        legs->StopMove(false);
}

void ActorSkillComponent::StopPrepareCastSkill() {
    // The component is not put to rest here: the next OnTick does that, unless a push is still
    // going on.
    m_Requested = nullptr;
    GetDisplay().StopAim();
}

// ---- Questions ----

bool ActorSkillComponent::CanBeInterrupt() const {
    const SkillBaseStage* stage = FindStage();
    return !stage || stage->canBeInterrupt();
}

bool ActorSkillComponent::CanMove() {
    // A push, or a request for a skill that forbids moving, decides the matter at once. Otherwise
    // an actor is free when no stage runs, when the cast skill allows moving, or when the stage
    // lets movement interrupt it.
    if (IsPosTransfering() || (m_Requested && !AllowsMoving(*m_Requested))) return false;
    SkillBaseStage* stage = FindStage();
    return !stage || (m_Cast && AllowsMoving(*m_Cast)) || stage->moveInteruptSkill();
}

bool ActorSkillComponent::CanCastNormalAttack() const {
    // The comparison is strict: with a timestamp of 5000 the next attack is possible from 5001.
    // The server's time is made signed first, because in a mixed comparison a negative timestamp
    // would count as a huge one.
    return !m_IsCastSkill && !m_Requested && m_NextAttackTimestamp < std::int64_t(TimeUtil::GetServerTms());
}

bool ActorSkillComponent::IsLockDirection() const {
    // m_Cast outlives its skill, so it counts only together with the casting flag. m_Requested is
    // null when there is no request and needs no flag.
    return (m_IsCastSkill && LocksDirection(m_Cast)) || LocksDirection(m_Requested);
}

float ActorSkillComponent::getAttackRange(const SkillIndicatorCVO& row) const {
    // A range of 5 in the row, a radius of 0.5 and an additional range of 1 give 6.5. The last
    // comes from BattleModule and not from this entity.
    return row.getAttackRange() + GetDisplay().GetVolumeScaledRadius() +
           NeedModule<BattleModule>().GetAttribute(DP_BattleAttr::additionalRange);
}

// ---- Stages ----

void ActorSkillComponent::enterSkillStage(const SkillStage& stage) {
    SetCasting(true);
    if (m_Cast && AllowsMoving(*m_Cast))
        GetEntity().Get<MoveComponent>()->SetCastSpeed(stage.movecastspeed());
}

void ActorSkillComponent::exitSkillStage(const SkillStage&) {
    SetCasting(false);
    // Reset whatever the skill allows, so that no stage's speed outlasts it.
    GetEntity().Get<MoveComponent>()->SetCastSpeed(0);
    if (Entities().IsMaster(GetEntity())) BattleEffect::StopDrakMask();
}

void ActorSkillComponent::SetCasting(bool isCasting) {
    m_IsCastSkill = isCasting;
    // Stamped at the start and at the end of a stage, so the time since the last skill counts from
    // whichever came later.
    m_LastSkillTime = TimeUtil::GetServerTms();
    if (GetEntity().As<RoleEntity>()) m_IsBattleState = true;
}

void ActorSkillComponent::stopBattleState() {
    GetStates().stopBattleState();
    // Idle is asked to choose its animation again; an actor in another state keeps what it is
    // playing.
    if (IdleState* idle = GetStates().FindCurrent<IdleState>()) idle->tryPlayCurrentAnimation();
}

// ---- Facing ----

void ActorSkillComponent::UpdateDirection(EntityId targetId, Vector3 targetPosition) {
    const SkillCVO& skill = Need(m_Cast, "a skill to turn for");
    const SkillIndicatorCVO& row =
        Need(GetTable<SkillIndicatorCTable>().getByID(skill.IndicatorId), "the indicator's row");
    // A skill aimed at neither its own area nor a fillable indicator turns to its target. For the
    // others the target is ignored and the aim bone points to the side already faced: a forward x
    // of 0.3 gives 1, and 0 or less gives -1.
    if (row.IndicatorType != SkillSelectionType::Self_Area && !row.isCanFill())
        return ChangeDirection(targetId, targetPosition);
    GetDisplay().SetAimBoneAt({GetEntity().GetForward().x > 0 ? 1.0f : -1.0f, 0, 0});
}

void ActorSkillComponent::ChangeDirection(EntityId targetId, Vector3 targetPosition) {
    GameEntity& caster = GetEntity();
    // A target id takes precedence over the position, and 0 means that the position counts. If the
    // target is gone or is the caster, the facing stays as it is, since aiming at oneself would
    // give a zero direction.
    if (targetId != 0) {
        const GameEntity* target = Entities().GetEntity(targetId);
        if (!target || target == &caster) return;
        targetPosition = target->GetDisplayPosition();
    }
    // From a caster at (2, 0, 1) to a target at (5, 0, 1) the direction is (3, 0, 0); it is not
    // normalised here.
    const Vector3 direction = targetPosition - caster.GetDisplayPosition();
    caster.Get<MoveComponent>()->changeDisplayDirection(direction);
    GetDisplay().SetAimBoneAt(direction);
}

// ---- Being pushed and pulled ----

PosTransferState& ActorSkillComponent::GetTransfer() {
    // A transfer advances only in OnTick, so the component is woken for it. The object is made at
    // the first push and kept, which is why the other methods test for null.
    Wake();
    if (!m_PosTransfer) m_PosTransfer = Make<PosTransferState>(GetEntity());
    return *m_PosTransfer;
}

void ActorSkillComponent::startPosTransfer(const PosChangeNotify& notify) {
    GetTransfer().StartTransfer(notify);
}

void ActorSkillComponent::startPosTransfer(const SkillElement& element) {
    GetTransfer().StartTransfer(element);
}

void ActorSkillComponent::StopPosTransfer() {
    if (m_PosTransfer) m_PosTransfer->StopTransfer();
}

bool ActorSkillComponent::Postpone(const AOIMoveNotify& notify) {
    // An actor that has not been pushed yet postpones nothing and answers false.
    return m_PosTransfer && m_PosTransfer->Postpone(notify);
}

bool ActorSkillComponent::IsPosTransfering() const {
    return m_PosTransfer && m_PosTransfer->isPosTransfering();
}

void ActorSkillComponent::OnTick(float) {
    // The transfer moves first, so one that ends on this tick lets the component rest at once. A
    // running push keeps the ticks coming without a request, and then the deadline is not looked
    // at.
    if (m_PosTransfer) m_PosTransfer->Tick();
    if (!m_Requested && !IsPosTransfering()) return Rest();
    if (!m_Requested || Clock::Time() < m_PreCastEnd) return;
    CastSkillFailed();  // a silent server holds nobody
    ErrorCode::Error(api::client::SERVER_BUSY);
}

HALCYON_DESCRIBE(ActorSkillComponent) {
    using Self = ActorSkillComponent;
    // Scripts can start a transfer from a message object or from a serialised string, which is
    // parsed first; both end in GetTransfer. Their InterruptSkill accepts a value and ignores it.
    type.Constructor<GameEntity&>()
        .ReadOnly("nextAttackTimestamp", &Self::m_NextAttackTimestamp)
        .ReadOnly("currentSkillId", &Self::m_CurrentSkillId)
        .ReadOnly("attackIntervalLevel", &Self::m_AttackIntervalLevel)
        .Property("trackBulletCount", &Self::trackBulletCount)
        .Extension("startPosTransfer",
                   [](Self& skills, const ScriptMessage& source) { skills.GetTransfer().StartFrom(source); })
        .Extension("startPosTransfer",
                   [](Self& skills, std::string_view notify) {
                       skills.startPosTransfer(Protocol::Parse<PosChangeNotify>(notify));
                   })
        .Method("PlayCastSkill", &Self::PlayCastSkill)
        .Extension(
            "InterruptSkill", [](Self& skills, const Value&) { skills.InterruptSkill(); }, nullptr)
        .Method("CompleteSkillStage", &Self::CompleteSkillStage)
        .Method("CanBeInterrupt", &Self::CanBeInterrupt)
        .Property("CanMove", &Self::CanMove)
        .Method("PrepareCastSkill", &Self::PrepareCastSkill)
        .Method("StopPrepareCastSkill", &Self::StopPrepareCastSkill)
        .Method("CastSkillFailed", &Self::CastSkillFailed)
        .Method("CanCastNormalAttack", &Self::CanCastNormalAttack)
        .Method("getAttackRange", &Self::getAttackRange)
        .Method("IsLockDirection", &Self::IsLockDirection)
        .Method("IsCastingSkill", &Self::IsCastingSkill)
        .Method("IsPreCastSkill", &Self::IsPreCastSkill)
        .Method("IsPosTransfering", &Self::IsPosTransfering)
        .Method("isInBattleState", &Self::isInBattleState)
        .Method("getLastSkillTime", &Self::getLastSkillTime)
        .Method("stopBattleState", &Self::stopBattleState)
        .Method("OnSkillComplete", &Self::OnSkillComplete)
        .Method("enterSkillStage", &Self::enterSkillStage)
        .Method("exitSkillStage", &Self::exitSkillStage)
        .Method("UpdateDirection", &Self::UpdateDirection)
        .Method("ChangeDirection", &Self::ChangeDirection);
}

}  // namespace halcyon
