// The half of BattleModule that turns the own player's presses into requests.

#include "api/client/client_message.pb.h"
#include "api/client/scene_battle.pb.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/CapturePetComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/battle/LockTargetComponent.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/battle/indicators/SkillIndicatorComponent.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/SelectorModule.h"
#include "game/play/world/WorldManager.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

namespace {

using Selection = SkillSelectionType;

// Stretches a bare direction into a point far from the caster: (0.6, 0, 0.8) becomes (60, 0, 80).
constexpr float kFarOut = 100;

/// What the player has chosen with the indicator.
struct Aim {
    Vector3 offset;  // from the caster
    GameEntity* target = nullptr;
    bool isLeftToUs = true;  // a plain tap
    const SkillIndicatorCVO* row = nullptr;
};

// The player must have a SkillIndicatorComponent, as it is dereferenced straight away.
Aim ReadAim(const GameEntity& player) {
    const SkillIndicatorComponent& indicator = *player.Get<SkillIndicatorComponent>();
    return {indicator.GetTargetDir(), indicator.GetAttackTarget(), indicator.IsAutoTarget(),
            indicator.IndicatorCVO()};
}

/// Only its direction counts, wherever the caster stands.
bool IsAimedAlongALine(const SkillRows& rows) {
    const int type = rows.indicator.IndicatorType;
    return (type == Selection::Directional || type == Selection::Fan) && !rows.skill.changePosition;
}

// The target chosen with the indicator wins if it suits the row. The automatic search is only for
// a plain tap, so a player who aimed by hand never gets a target they did not choose.
GameEntity* ChooseTarget(GameEntity& player, const Aim& aim, const SkillRows& rows) {
    if (SuitsSurvival(aim.target, rows.indicator.TargetSurviveType)) return aim.target;
    if (!aim.isLeftToUs || !rows.indicator.isSearchTarget()) return nullptr;
    return FightUtil::GetAutoSearchTarget(player, rows.indicator, rows.skill);
}

void ShowTip(std::string_view languageKey) {
    XUIManager::OpenWindow("UI_ErrorTips", LangFacade::GetLang(languageKey));
}

// Gives null outside the capture state, for a released target and for one that is no monster, so
// callers need a single test.
MonsterEntity* FindAimedPet() {
    const GameEntity* player = Entities().GetMaster();
    GameEntity* target =
        player && WorldManager::GetInstance()->IsCapturePetState ? ReadAim(*player).target : nullptr;
    return target && !target->IsRelease() ? target->As<MonsterEntity>() : nullptr;
}

// The component is used untested; both callers have asked IsCatchable before.
void Deselect(MonsterEntity& monster) {
    monster.Get<CapturePetComponent>()->SetSelected(false, 0);
}

}  // namespace

// A pre-cast blocks in any case, a running cast only if it cannot be interrupted.
bool BattleModule::IsReadyFor(int skillId) const {
    return !IsPreCastSkill() && (!IsCastingSkill() || CanBeInterrupt()) && !isSkillInCd(skillId);
}

// True means only that the skill went on to MoveToCastSkill. A press that was queued gives false,
// just like one that was refused.
bool BattleModule::RequestCastSkill(int skillId) {
    GameEntity* player = Entities().GetMaster();
    if (!player) return false;
    const SkillRows rows = SkillRows::Of(skillId);
    const int type = rows.indicator.IndicatorType;
    const Aim aim = ReadAim(*player);

    const GameEntity* target = type == Selection::Locked_Target ? ChooseTarget(*player, aim, rows) : nullptr;
    if (rows.indicator.isNeedTarget() && !target) {
        ShowTip("commonSkillTips001");
        return false;
    }
    const EntityId targetId = target ? target->GetId() : 0;
    const Vector3 offset = IsAimedAlongALine(rows) ? aim.offset * kFarOut : aim.offset;
    // For a line aimed along (1, 0, 0) from the fight position (10, 0, 5), this gives (110, 0, 5).
    const Vector3 point =
        (type == Selection::Self_Direction ? player->GetDisplayPosition() : player->GetFightPosition()) +
        offset;

    const bool isExtra = rows.skill.SkillCastType == SkillCastType::Extra;
    if (isExtra && type == Selection::Locked_Target) return false;
    // Extra skills may start during another cast and wait for their own cooldown alone. The queue
    // takes both point and offset, because TryCastQueueSkill decides later which of them to use.
    if (isExtra ? isSkillInCd(skillId) : !IsReadyFor(skillId)) {
        AddCastQueueSkill(skillId, point, offset, targetId);
        return false;
    }
    MoveToCastSkill(skillId, point, targetId);
    return true;
}

void BattleModule::MoveToCastSkill(int skillId, Vector3 targetPos, EntityId targetId) {
    const GameEntity* player = Entities().GetMaster();
    if (!player) return;
    // Only a skill with a locked target goes by way of LockTargetComponent; others are requested
    // at once. If the target's id no longer leads to an entity, the cast is dropped without a tip.
    if (targetId == 0 || SkillRows::Of(skillId).indicator.IndicatorType != Selection::Locked_Target)
        return RequestCastSkill(skillId, targetPos, targetId, 0);
    if (GameEntity* target = Entities().GetEntity(targetId)) {
        NeedModule<SelectorModule>().SetSelectedEntity(target);
        player->Get<LockTargetComponent>()->MoveToAttack(skillId, target);
    }
}

void BattleModule::RequestCastSkill(int skillId, Vector3 targetPos, EntityId targetId, int lineId) {
    const GameEntity* player = Entities().GetMaster();
    if (!player || GameInputManager::GetInstance()->ForbidOperation) return;
    if (!WorldManager::GetInstance()->IsInTouchFor(api::client::CLIENT_CAST_SKILL_REQUEST)) return;
    // Comes after the checks above, so that no skill is prepared whose request is held back.
    player->Get<ActorSkillComponent>()->PrepareCastSkill(skillId);

    api::scene::CastSkillCommand command;
    command.set_skill_id(skillId);
    command.set_target_id(targetId);
    // The message is flat: its y takes the world's z, and the height is not sent. The point (3, 1,
    // 7) goes out as x 3 and y 7.
    command.set_target_x(targetPos.x);
    command.set_target_y(targetPos.z);
    command.set_lineid(lineId);
    FacadeNet::SendMsgWithCallback(api::client::CLIENT_CAST_SKILL_REQUEST, command,
                                   {this, &BattleModule::OnSkillCastResponse});
}

// ---- The queue ----

void BattleModule::AddCastQueueSkill(int skillId, Vector3 targetPos, Vector3 direction, EntityId targetId) {
    m_SkillCastQueue->addQueueSkill(skillId, targetPos, direction, targetId);
}

// A skill that is not ready yet stays in the queue for a later call. Point, direction and target
// are read after clearQueue, so that call must leave them in place.
void BattleModule::TryCastQueueSkill() {
    SkillCastQueue& queue = *m_SkillCastQueue;
    const int skillId = queue.getQueueSkill();
    const GameEntity* player = skillId < 0 ? nullptr : Entities().GetMaster();
    if (!player || !IsReadyFor(skillId)) return;
    queue.clearQueue();  // first, so that one which fails is not tried in every frame
    // A line starts anew from where the player stands now; other skills keep the point of the
    // press. The stored direction is already stretched: (100, 0, 0) from the fight position (5, 0,
    // 0) gives (105, 0, 0).
    const Vector3 point = IsAimedAlongALine(SkillRows::Of(skillId))
                              ? player->GetFightPosition() + queue.GetDirection()
                              : queue.GetTargetPos();
    MoveToCastSkill(skillId, point, queue.GetTargetId());
}

// ---- Catching pets ----

bool BattleModule::RequestCapturePetSkill(int skillId) {
    MonsterEntity* monster = FindAimedPet();
    if (!monster) return false;
    if (!IsCatchable(*monster)) {
        ShowTip("capturePetDesc5");
        return false;
    }
    if (FightUtil::IsPetCapturedByOthers(*monster)) {
        ShowTip("capturePetDesc7");
        Deselect(*monster);
        return false;
    }
    // The result is not passed on, so true means that the pet may be caught, even if the cast was
    // queued or refused.
    RequestCastSkill(skillId);
    return true;
}

void BattleModule::CancelCapturePetSkill() {
    if (MonsterEntity* monster = FindAimedPet(); monster && IsCatchable(*monster)) Deselect(*monster);
}

// ---- Skills that charge ----

void BattleModule::StopFillCast() {
    const GameEntity* player = Entities().GetMaster();
    // Without a player the aim is empty and its row null, so the test below covers both cases and
    // the player can be used after it.
    const Aim aim = player ? ReadAim(*player) : Aim();
    if (!aim.row) return;
    const Vector3 point = player->GetDisplayPosition() + aim.offset;
    api::scene::FillCastCommand command;
    command.set_target_x(point.x);
    command.set_target_y(point.z);
    if (aim.target && aim.row->IndicatorType == Selection::Locked_Target)
        command.set_target_id(aim.target->GetId());
    WorldManager::GetInstance()->Send(api::client::CLIENT_FILL_CAST_REQUEST, command);
    // The player turns without waiting for an answer. A Self_Area skill has no direction to turn
    // to.
    if (aim.row->IndicatorType != Selection::Self_Area)
        player->Get<MoveComponent>()->changeDisplayDirection(aim.offset);
}

void BattleModule::StopCastSkill() {
    WorldManager::GetInstance()->Send(api::client::CLIENT_STOP_CASTING_SKILL_REQUEST,
                                      api::client::EmptyMsg());
}

}  // namespace halcyon
