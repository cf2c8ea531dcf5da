/*
 * Works out the damage of a blow, keeps the hit points that result, and tells the client of it.
 * HitMonster and HitRole each fill in a damage message and pass it to Strike, which adds what both
 * have in common and sends it through SendEffect. AnnounceCast only shows a cast and hurts nobody;
 * the caller sees to the blow, usually after a delay.
 */
#include "sample/server/game/Blows.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Gate.h"
#include "sample/server/game/Objects.h"
#include "sample/server/game/Tables.h"

namespace halcyon::practice {
namespace {

using namespace api::client;
using namespace api::scene;

constexpr int kHitElement = 101;  // a key of "skillElementLv"
constexpr int kEveryCritical = 3, kEveryMiss = 5;
constexpr int kAttackPauseMs = 600;
constexpr float kCastingWalk = 2;

void Strike(Session& session, std::uint64_t targetId, DamageActionNotify& damage) {
    damage.set_skill_element_id(kHitElement);
    damage.set_damage_type(PHYSIC);
    // A miss shows no impact on the target, but its damage message still goes out, so that the
    // client hears of the miss.
    if (!damage.miss()) {
        SkillElementNotify impact;
        impact.set_target_id(targetId);
        impact.set_source_id(damage.attacker_id());
        impact.add_elements()->set_element_id(kHitElement);
        session.Send(TO_CLIENT_SKILL_ELEMENT_NOTIFY, impact);
    }
    SendEffect(session, targetId, EFFECT_DETAIL_DAMAGE_NOTIFY, damage);
}

}  // namespace

int Skill::GetGroup() const {
    return FindRow("skillLv", id)->Int("skillGroup");
}

void AnnounceCast(Session& session, std::uint64_t casterId, const Skill& skill, std::uint64_t targetId,
                  Vector2 aim) {
    const std::int64_t now = Clock::UtcMilliseconds();
    CastSkillNotify notify;
    notify.set_caster_id(casterId);
    notify.set_skill_id(skill.id);
    notify.set_target_id(targetId);
    notify.set_target_x(aim.x);
    notify.set_target_y(aim.y);
    notify.set_start_time(std::uint64_t(now));
    notify.set_next_attack_timestamp(now + kAttackPauseMs);
    notify.set_attack_interval_level(1);
    SkillStage& stage = *notify.add_stages();
    stage.set_stage("CastStage");
    stage.set_stage_last(skill.stageMs);
    stage.set_main_show_id(skill.GetGroup());
    stage.set_movecastspeed(kCastingWalk);
    session.Send(TO_CLIENT_CAST_SKILL_NOTIFY, notify);
}

void SendEffect(Session& session, std::uint64_t targetId, EffectDetailType type,
                const google::protobuf::Message& body) {
    EmptyEffectNotify notify;
    EffectDetail& effect = *notify.add_effect();
    effect.set_target_id(targetId);
    effect.set_type(type);
    // The bytes don't say which message they hold, so the type must be the one that belongs to the
    // body.
    effect.set_bin(Protocol::Write(body));
    session.Send(TO_CLIENT_EMPTY_EFFECT_NOTIFY, notify);
}

bool IsLivingMonster(const Session& session, const Creature& creature) {
    // Plants and the mercenary have no NPC summary, so they never pass.
    return creature.detail.has_npc_summary() && creature.detail.summary().hp() > 0 &&
           session.visit.seen.contains(creature.id);
}

void HitMonster(Session& session, Creature& monster, const Skill& skill, int cast, std::uint64_t helper) {
    // Blows land some time after their cast, when the monster may have fallen or gone out of
    // sight. Such a blow isn't counted in the role's hits either.
    if (!IsLivingMonster(session, monster)) return;
    Role& role = *session.role;
    const int hit = ++role.hits;
    DamageActionNotify damage;
    damage.set_miss(hit % kEveryMiss == 0);
    // Of hits 1 to 15, numbers 5, 10 and 15 miss and 3, 6, 9 and 12 are critical. 15 would be
    // both, and the miss wins.
    damage.set_is_critical(!damage.miss() && hit % kEveryCritical == 0);
    damage.set_val(damage.miss() ? 0 : skill.damage * (damage.is_critical() ? 2 : 1));
    // A critical blow of 26 takes 52: a monster with 60 keeps 8, and one with 40 ends at 0, not
    // below.
    damage.set_current_hp(std::max<std::int64_t>(monster.detail.summary().hp() - damage.val(), 0));
    damage.set_attacker_id(helper ? helper : role.uid);
    damage.set_skill_id(skill.id);
    damage.set_seq(cast);
    Strike(session, monster.id, damage);

    monster.detail.mutable_summary()->set_hp(damage.current_hp());
    // The foe is the role even if a helper struck, so it is the role that the monster pays back.
    monster.foeId = role.uid;
    if (damage.current_hp() > 0) return;
    // From now on MoveCreatures passes it over, and Renew counts the time until its return from
    // here.
    const std::int64_t now = monster.fellAt = Clock::UtcMilliseconds();
    HoldStill(session.game, monster);
    DropAoiShowNotify drop;
    drop.set_monsterid(monster.detail.npc_summary().static_id());
    SendDrop(session, drop, monster.walk.PlaceAt(now), kBerries, 1);
}

void HitRole(Session& session, const Creature& monster, const Skill& skill) {
    Role& role = *session.role;
    role.hp = std::max(role.hp - skill.damage, 0);
    DamageActionNotify damage;
    damage.set_val(skill.damage);
    damage.set_current_hp(role.hp);
    damage.set_attacker_id(monster.id);
    damage.set_skill_id(skill.id);
    Strike(session, role.uid, damage);
}

}  // namespace halcyon::practice
