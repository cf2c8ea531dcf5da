/*
 * Takes in the server's battle messages and answers questions about the own player's fight. OnInit
 * ties each message to a handler: casts go to the caster's skill component, while bullets,
 * elements and position changes go to the add-show handler. What concerns the own player is stored
 * in m_Role, and the getters read it from there. Cooldowns are kept by skill group, so functions
 * that are given a skill id first look up its group, and the global cooldown is a single end time
 * beside them. Several changes are also raised as events for listeners.
 */
#include "game/play/battle/BattleModule.h"

#include <algorithm>
#include <string>

#include "api/client/message_id.pb.h"
#include "api/client/scene.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "framework/events/EventIds.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/battle/bullets/BulletFactory.h"
#include "game/play/battle/indicators/SkillIndicatorComponent.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XLineEffect.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/TrapDisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "online/ErrorCode.h"
#include "scripted/messages/ScriptMessage.h"

namespace halcyon {

namespace {

using namespace api::scene;

// How far, in milliseconds, the end of the global cooldown may lie beyond its normal length before
// isSkillInCd disregards it.
constexpr std::int64_t kMostClockErrorMs = 10'000;

/// Of one that may cast. Word of a cast may come after the caster's death.
ActorSkillComponent* FindSkills(EntityId id) {
    // An entity that is missing, dead or without the component gives null alike, so callers need
    // just one check.
    const GameEntity* entity = Entities().GetEntity(id);
    return entity && !IsDead(*entity) ? entity->Get<ActorSkillComponent>() : nullptr;
}

// Unlike FindSkills, this does not ask whether the player is dead, so an answer to a pending
// request still clears it after death.
ActorSkillComponent* FindOwnSkills() {
    return FindComponent<ActorSkillComponent>(Entities().GetMaster());
}

// A missing key gives the default of the mapped type: 0 for an attribute, false for a switch, null
// for a replacement. Using find rather than the index operator keeps a question from adding
// entries.
template <class Map>
typename Map::mapped_type ValueOrNone(const Map& map, int key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

}  // namespace

void BattleModule::OnInit() {
    using namespace api::client;
    using Self = BattleModule;
    BulletFactory::Init();
    RegistMessage(TO_CLIENT_CAST_SKILL_NOTIFY, &Self::OnCastSkillNotify);
    RegistMessage(TO_CLIENT_CAST_SKILL_FAILED_RESPONSE, &Self::OnCastSkillFailedResponse);
    RegistMessage(TO_CLIENT_SKILL_ADD_SHOW_NOTIFY, &Self::OnSkillAddShowNotify);
    RegistMessage(TO_CLIENT_SKILL_ELEMENT_NOTIFY, &Self::OnSkillElementNotify);
    RegistMessage(TO_CLIENT_CREATE_BULLET_NOTIFY, &Self::OnCreateBulletNotify);
    RegistMessage(TO_CLIENT_END_BULLET_NOTIFY, &Self::OnEndBulletNotify);
    RegistMessage(TO_CLIENT_AOI_TRAP_STATUS_CHANGE_NOTIFY, &Self::OnTrapStatusChangeNotify);
    RegistMessage(TO_CLIENT_POS_CHANGE_NOTIFY, &Self::OnPosChangeNotify);
    RegistMessage(TO_CLIENT_SKILL_REPLACE_NOTIFY, &Self::ReplaceSkillElementHandle);
    RegistMessage(TO_CLIENT_SKILL_INTERRUPT_NOTIFY, &Self::OnSkillInteruptNotify);
    RegistMessage(TO_CLIENT_SKILL_STAGE_COMPLETE_NOTIFY, &Self::OnSkillStageCompleteNotify);
    RegistMessage(TO_CLIENT_BATTLE_ATTR_NOTIFY, &Self::OnBattleAttrNotify);
    RegistMessage(TO_CLIENT_REBOUND_LINE_NOTIFY, &Self::OnReboundLineNotify);
    RegistMessage(TO_CLIENT_CAST_SWITCH_SKILL_NOTIFY, &Self::OnCastSwitchSkillNotify);
    m_AddShows->init();
    // A press that had to wait in the queue is tried again from here, without a new press.
    CallRepeating(0, 0, {this, &Self::TryCastQueueSkill});
}

// ---- Casts ----

void BattleModule::OnCastSkillNotify(const CastSkillNotify& notify) {
    ActorSkillComponent* skills = FindSkills(notify.caster_id());
    if (!skills) return;
    const bool isOwn = Entities().IsMaster(notify.caster_id());
    // Comes before the check for stages, so a cast without any still starts the global cooldown,
    // though it is neither played nor raised as an event.
    if (isOwn) setGlobalCD(notify.skill_id(), notify.start_time());
    if (notify.stages().empty()) return;

    // The message is only lent for this call. The component and the event share one copy that can
    // outlive it.
    const auto cast = std::make_shared<const CastSkillNotify>(notify);
    skills->PlayCastSkill(cast);
    if (!isOwn) return;
    if (const auto* player = Entities().GetMaster()) player->Get<SkillIndicatorComponent>()->ShowRange();
    dispatchEvent(BattleEventDefine::On_Cast_Skill, Make<ScriptMessage>(cast));
}

void BattleModule::OnCastSkillFailedResponse(const CastSkillFailedResponse& response) {
    ActorSkillComponent* skills = FindOwnSkills();
    if (!skills) return;
    // The pending request is released whatever the reason; whether the player is told is decided
    // separately.
    skills->CastSkillFailed();
    if (needShowSkillFailTip(response)) ErrorCode::Error(response.reason());
}

// A skill flow that is still executing never gives a tip. A cooldown gives one too, except for
// normal attacks: a normal attack refused for its cooldown stays quiet, while another skill
// refused for the same reason shows the tip.
bool BattleModule::needShowSkillFailTip(const CastSkillFailedResponse& response) const {
    if (response.reason() == api::client::CAST_FAIL_SKILL_FLOW_EXECUTING) return false;
    return response.reason() != api::client::CAST_FAIL_SKILL_IN_CD || !IsNormalAttack(response.skill_id());
}

// Code and parameter are ignored, because any answer ends the waiting. The cast itself is played
// when OnCastSkillNotify arrives.
void BattleModule::OnSkillCastResponse(int, const Value&) {
    if (ActorSkillComponent* skills = FindOwnSkills()) skills->StopPrepareCastSkill();
}

void BattleModule::OnSkillInteruptNotify(const SkillInterruptNotify& notify) {
    if (ActorSkillComponent* skills = FindSkills(notify.id())) skills->InterruptSkill();
}

void BattleModule::OnSkillStageCompleteNotify(const SkillStageCompleteNotify& notify) {
    if (ActorSkillComponent* skills = FindSkills(notify.id())) skills->CompleteSkillStage(notify);
}

// ---- What casts bring about ----

void BattleModule::OnSkillAddShowNotify(const SkillAddShowNotify& notify) {
    m_AddShows->playAddShow(notify);
}

void BattleModule::OnSkillElementNotify(const SkillElementNotify& notify) {
    m_AddShows->executeElements(notify, notify.source_id());
}

void BattleModule::OnCreateBulletNotify(const CreateBulletNotify& notify) {
    m_AddShows->playBullet(notify);
}

void BattleModule::OnEndBulletNotify(const EndBulletNotify& notify) {
    m_AddShows->endBullet(notify);
}

void BattleModule::OnPosChangeNotify(const PosChangeNotify& notify) {
    m_AddShows->playPosChangeAddShow(notify);
}

void BattleModule::OnTrapStatusChangeNotify(const AoiTrapStatusChangeNotify& notify) {
    // The status is converted by number, so the values of the enum must agree with those the
    // server sends.
    if (auto* trap = FindComponent<TrapDisplayComponent>(notify.uid()))
        trap->ChangeStatus(halcyon::TrapStatus(notify.status()));
}

void BattleModule::OnReboundLineNotify(const ReboundLineNotify& notify) {
    const SkillAddShowCVO* row = GetTable<SkillAddShowCTable>().getByID(notify.add_show_id());
    GameEntity* owner = Entities().GetEntity(notify.owner_id());
    const auto* display = FindComponent<DisplayComponent>(owner);
    if (!row || !display || !display->IsShow() || !ShowsEffectsOf(owner)) return;
    // The table holds milliseconds: 1500 gives a line that lasts 1.5 seconds.
    const float seconds = float(row->AddParameter[0]) / 1000;
    const Ptr<XLineEffect> line =
        EffectResFacade::CreateLineEffectAsync(SkillEffectPath(row->EffectName), true);
    // Positions in the message are flat. Their y becomes the z of the scene, and the height is 0.
    line->SetEndPoint(Entities().GetEntity(notify.start_id()), Entities().GetEntity(notify.target_id()),
                      {notify.start_x(), 0, notify.start_y()}, {notify.target_x(), 0, notify.target_y()});
    line->SetLifeTime(seconds);
}

// ---- What the own player may do ----

bool BattleModule::IsCastingSkill() const {
    const ActorSkillComponent* skills = FindOwnSkills();
    return skills && skills->IsCastingSkill();
}

bool BattleModule::IsPreCastSkill() const {
    const ActorSkillComponent* skills = FindOwnSkills();
    return skills && skills->IsPreCastSkill();
}

bool BattleModule::CanBeInterrupt() const {
    const ActorSkillComponent* skills = FindOwnSkills();
    return skills && skills->CanBeInterrupt();
}

// False for a skill that is not a normal attack, even while that skill is cooling down.
bool BattleModule::IsNormalSkillAndInCd(int skillId) const {
    const ActorSkillComponent* skills = FindOwnSkills();
    return skills && IsNormalAttack(skillId) && !skills->CanCastNormalAttack();
}

bool BattleModule::IsForbidCastSkill(int skillId) const {
    const GameEntity* player = Entities().GetMaster();
    const SkillCVO* skill = FindSkill(skillId);
    if (!player || !skill) return false;
    // Two bans are joined here: a skill that changes the position is barred by imprisonment, and
    // any skill by a buff that names its cast type. An unknown skill counts as not forbidden.
    return (skill->isPosChangeSkill && player->Get<BuffComponent>()->isImprison()) ||
           IsForbidCastSkillBySkillCastType(skill->SkillCastType);
}

bool BattleModule::IsForbidCastSkillBySkillCastType(int skillCastType) const {
    const GameEntity* player = Entities().GetMaster();
    // The buff's parameters are text and are compared whole, so type 3 matches "3" but not "03" or
    // "13".
    const std::string wanted = std::to_string(skillCastType);
    return player && player->Get<BuffComponent>()->FindBuff([&](const BuffEntity& buff) {
        const SkillElementCVO* row = buff.GetSkillElementCvo();
        return row && buff.GetElementType() == SkillElementType::ForbidSkill &&
               std::ranges::count(row->elementParameter, wanted) > 0;
    });
}

// ---- Cooldowns and charge points ----

void BattleModule::TakeSkillState(const ScenePrepareResponse& response) {
    // The keys differ in kind: those of cooldowns are skill groups, those of charge points are
    // skills.
    for (const CDData& cooldown : response.skill_cd())
        addSkillGroupCdTime(cooldown.key(), cooldown.endtime(), cooldown.totalcdtime());
    for (const ChargePointData& charge : response.skill_charge_point())
        setChargePointData(charge.key(), charge.charge_point(), charge.last_recover_time());
}

void BattleModule::addSkillGroupCdTime(int skillGroupId, std::uint64_t endTime, int lastTime) {
    m_Role.cooldowns.Set(skillGroupId, endTime, lastTime);
}

// The cooldown is stored under the group, so every skill of that group shares it. This needs the
// skill's row, whereas GetSkillCdData and getSkillCdTime take a missing row as no cooldown.
void BattleModule::addSkillCdTime(int skillId, std::uint64_t endTime, int lastTime) {
    const int group =
        Need(GetTable<SkillLvCTable>().getByID(skillId), "the row of a cooling skill").SkillGroup;
    m_Role.cooldowns.Set(group, endTime, lastTime);
    // Looked up after Set, so that listeners receive the entry with the new times.
    dispatchEvent(BattleEventDefine::On_CD_Update, m_Role.cooldowns.Find(group));
}

SkillCD* BattleModule::GetSkillCdData(int skillId) const {
    const SkillLvCVO* level = GetTable<SkillLvCTable>().getByID(skillId);
    return level ? m_Role.cooldowns.Find(level->SkillGroup) : nullptr;
}

int BattleModule::getSkillCdTime(int skillId) const {
    const SkillLvCVO* level = GetTable<SkillLvCTable>().getByID(skillId);
    return level ? m_Role.cooldowns.GetTimeLeft(level->SkillGroup, TimeUtil::GetServerTms()) : 0;
}

// The skill's own cooldown is asked first; the global one counts only for skills flagged
// withGlobalCD.
bool BattleModule::isSkillInCd(int skillId) const {
    if (getSkillCdTime(skillId) > 0) return true;
    const SkillCVO* skill = FindSkill(skillId);
    if (!skill || !skill->withGlobalCD) return false;
    // Only a cast can set it anew, so one that was dated far ahead would hold the player back for good.
    const auto left = std::int64_t(m_Role.cooldowns.globalEndTime - TimeUtil::GetServerTms());
    // With a global cooldown of 1,000 the limit is 11,000: that much time left still blocks the
    // skill, 11,001 does not.
    return left > 0 &&
           left <= std::int64_t(GetTable<FightBaseCTable>().getGlobalCoolDown()) + kMostClockErrorMs;
}

// Counted from the start time in the message, not from its arrival, so a delay on the way does not
// lengthen it. A start at 20,000 with a cooldown of 1,000 ends at 21,000. Skills without the flag
// leave the old end in place.
void BattleModule::setGlobalCD(int skillId, std::uint64_t startTime) {
    if (const SkillCVO* skill = FindSkill(skillId); skill && skill->withGlobalCD)
        m_Role.cooldowns.globalEndTime =
            startTime + std::int64_t(GetTable<FightBaseCTable>().getGlobalCoolDown());
}

void BattleModule::setChargePointData(int skillId, int point, std::uint64_t lastRecoverTime) {
    m_Role.cooldowns.SetPoints(skillId, point, lastRecoverTime);
}

// Stores the same data as setChargePointData, then passes the address of the record that SetPoints
// returns to the listeners.
void BattleModule::updateChargePointData(int skillId, int point, std::uint64_t lastRecoverTime) {
    dispatchEvent(BattleEventDefine::On_Charge_Point_Update,
                  &m_Role.cooldowns.SetPoints(skillId, point, lastRecoverTime));
}

// ---- The rest of the own player's state ----

void BattleModule::SetAutoFight(bool isAuto) {
    // Stored before the player is looked up, so the choice is kept even when there is no player at
    // the moment.
    m_Role.isAutoFight = isAuto;
    const GameEntity* player = Entities().GetMaster();
    if (!player) return;
    player->Get<MoveComponent>()->SetSyncServerMoveData(isAuto);
    // Leaving auto fight stops the player's walk, unless an errand is under way, which needs that
    // walk to go on.
    if (!isAuto && !Errand::Present().IsUnderWay()) player->Get<MasterMoveComponent>()->RequestStop(false);
}

void BattleModule::OnBattleAttrNotify(const BattleAttrNotify& notify) {
    // Values arrive as scaled numbers. A percentage of 5,000 becomes 0.05, a float of 1,500
    // becomes 1.5, and others stay as they are; ifPercentage is tested first and wins over the
    // type. Ids without a row are skipped.
    for (const auto& [id, value] : notify.attributes())
        if (const PropertyCVO* row = GetTable<PropertyCTable>().getByID(id))
            SetAttribute(id, float(value) * (row->ifPercentage      ? 0.00001f
                                             : row->type == "float" ? 0.001f
                                                                    : 1));
}

float BattleModule::GetAttribute(int attrId) const {
    return ValueOrNone(m_Role.attributes, attrId);
}

void BattleModule::ReplaceSkillElementHandle(const SkillReplaceElement& record) {
    const auto kept = std::make_shared<const SkillReplaceElement>(record);
    // A new id of -1 lifts the replacement. As emplace does not overwrite, 101 replaced by 205
    // cannot go straight to 309: a record with -1 for 101 has to come between. A refused record
    // returns before the event.
    if (record.newskillid() == -1)
        m_Role.replacements.erase(record.oldskillid());
    else if (!m_Role.replacements.emplace(record.oldskillid(), kept).second)
        return XLogger::LogError("The skill " + std::to_string(record.oldskillid()) + " is replaced already");
    dispatchEvent(BattleEventDefine::On_Master_Replace_Skill, Make<ScriptMessage>(kept));
}

// Null when the skill is not replaced.
BattleModule::Replacement BattleModule::getReplaceSkill(int skillId) const {
    return ValueOrNone(m_Role.replacements, skillId);
}

// The message names a skill group, so one switch serves all skills of that group. The event
// carries no data; listeners ask GetSkillSwitchState.
void BattleModule::OnCastSwitchSkillNotify(const CastSwitchSkillNotify& notify) {
    m_Role.switchStates[notify.skill_group_id()] = notify.open();
    dispatchEvent(BattleEventDefine::On_Skill_Switch_Change);
}

// An unknown skill, or a group the server has not yet spoken of, counts as switched off.
bool BattleModule::GetSkillSwitchState(int skillId) const {
    const SkillLvCVO* level = GetTable<SkillLvCTable>().getByID(skillId);
    return level && ValueOrNone(m_Role.switchStates, level->SkillGroup);
}

}  // namespace halcyon
