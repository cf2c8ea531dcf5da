/*
 * Runs the fights between roles and monsters. CastSkill has TryCast check a command; if it is
 * granted, the cast is announced, its cooldown starts, and the skill's function from kArts does
 * the rest, mostly by timers that strike later. RunFights does what needs no command: it brings
 * beaten monsters back, restores charges and lets a monster strike at its foe. Between a cast and
 * its blow anything may move or fall, so life and place are looked at again when the timer runs.
 */
#include "sample/server/game/Fight.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "sample/server/game/Blows.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Tables.h"
#include "sample/server/game/World.h"

namespace halcyon::practice {
namespace {

using namespace api::client;
using namespace api::scene;

constexpr Skill kAttack{101, 450, 0, 14}, kBolt{201, 500, 3000, 26}, kNet{301, 500, 0, 0};
constexpr Skill kArea{501, 600, 6000, 12};
constexpr Skill kBuff{601, 1200, 12000, 0}, kFan{701, 500, 0, 20}, kBlow{801, 2000, 4000, 130};
constexpr int kChangeLine = 401, kAuraElement = 601, kHealing = 60;
constexpr std::int64_t kAuraMs = 8000, kChargeMs = 5000;
constexpr float kBoltSpeed = 9, kBodyRadius = 0.8f;

constexpr int kMossback = 2002;
constexpr float kGivesUp = 10;
constexpr double kWarningSeconds = 1.5;
constexpr std::int64_t kLiesMs = 1500, kReturnsMs = 12000, kIsNewMs = 1000;

/// A cast of the session's role that was granted.
struct Cast {
    // Timers copy a Cast but not what it refers to. The skills are constants of this file, and the
    // creatures keep their place in the deque.
    Session& session;
    const Skill& skill;
    Creature* target;
    Vector2 from, aim;
    // Counts up with each cast of the role. It joins the hits of one cast and also serves as the
    // id of its bullet or buff.
    int number;
};

Vector2 PlaceOf(const Walk& walk) {
    return walk.PlaceAt(Clock::UtcMilliseconds());
}

/// Its range, then the radius or angle of its area.
std::vector<float> GetShape(const Skill& skill) {
    // The skill's group must have a row here, as the result isn't tested. Skills without an area
    // are asked only for the first number.
    return FindRow("skillIndicator", skill.GetGroup())->Numbers("indicatorParameter");
}

SkillAddShowNotify DescribeArea(const Skill& skill, std::uint64_t casterId, Vector2 middle) {
    SkillAddShowNotify notify;
    notify.set_add_show_id(skill.GetGroup());
    notify.set_source_id(casterId);
    notify.set_start_x(middle.x);
    notify.set_start_y(middle.y);
    notify.set_target_x(middle.x);
    notify.set_target_y(middle.y);
    // The radius doubled: an area of radius 3 gets a length of 6.
    notify.set_warning_length(2 * GetShape(skill).at(1));
    return notify;
}

template <class Covers>
void HitLater(const Cast& cast, double seconds, Covers covers) {
    AfterInScene(cast.session, seconds, [cast, covers] {
        // Whom the blow covers is asked when it lands, so one who has left the area by then
        // escapes. HitMonster sorts out those who can't be hit.
        for (Creature& creature : cast.session.game.creatures)
            if (covers(creature)) HitMonster(cast.session, creature, cast.skill, cast.number);
    });
}

void SendCharges(Session& session) {
    SkillChargePointNotify notify;
    notify.set_skill_id(kFan.id);
    notify.set_point(session.role->charges);
    notify.set_last_recover_time(std::uint64_t(session.role->chargedAt));
    SendEffect(session, session.role->uid, EFFECT_DETAIL_CHANGE_SKILL_CHARGE_POINT_NOTIFY, notify);
}

// ---- The skills ----

void Attack(const Cast& cast) {
    // Comparing addresses picks the one target, wherever it has walked in the meantime.
    HitLater(cast, 0.15, [target = cast.target](const Creature& creature) { return &creature == target; });
}

/// A rough aim is enough: whoever stands nearest to the line.
Creature* FindAlong(Session& session, Vector2 aim) {
    constexpr float kMostAside = 2;
    const Vector2 from = PlaceOf(session.role->walk), ahead = (aim - from).Normalized();
    Creature* found = nullptr;
    float least = kMostAside;
    for (Creature& creature : session.game.creatures) {
        const Vector2 way = PlaceOf(creature.walk) - from;
        // As ahead has length 1, this is the distance from the line of aim. From (0, 0) towards
        // (10, 0), a monster at (5, 1) is 1 aside and 5 ahead.
        const float aside = std::abs(way.x * ahead.y - way.y * ahead.x);
        const bool isAhead = way.x * ahead.x + way.y * ahead.y > 0;
        if (!isAhead || aside > least || way.Length() > GetShape(kBolt).at(0) ||
            !IsLivingMonster(session, creature))
            continue;
        found = &creature;
        // The limit shrinks with each find, so after one at 1 aside, another at 1.5 no longer
        // counts.
        least = aside;
    }
    return found;
}

void ShootBolt(const Cast& cast) {
    constexpr int kBoltShow = 1;
    CreateBulletNotify bullet;
    bullet.set_bullet_id(std::uint64_t(cast.number));
    bullet.set_add_show_id(kBoltShow);
    bullet.set_caster_id(cast.session.role->uid);
    bullet.set_start_id(cast.session.role->uid);
    bullet.set_start_x(cast.from.x);
    bullet.set_start_y(cast.from.y);
    bullet.set_target_id(cast.target->id);
    bullet.set_target_x(cast.aim.x);
    bullet.set_target_y(cast.aim.y);
    bullet.set_speed(kBoltSpeed);
    cast.session.Send(TO_CLIENT_CREATE_BULLET_NOTIFY, bullet);
    // The flight time is fixed at the shot: 4.5 away means half a second, even if the target walks
    // on.
    AfterInScene(cast.session, (PlaceOf(cast.target->walk) - cast.from).Length() / kBoltSpeed, [cast] {
        // The bullet is ended even if its target has fallen on the way; HitMonster then does
        // nothing.
        EndBulletNotify end;
        end.set_bullet_id(std::uint64_t(cast.number));
        cast.session.Send(TO_CLIENT_END_BULLET_NOTIFY, end);
        HitMonster(cast.session, *cast.target, cast.skill, cast.number);
    });
}

/// Whoever has lost half of its strength is caught, and leaves at once.
void ThrowNet(const Cast& cast) {
    constexpr double kFlightSeconds = 0.3;
    AfterInScene(cast.session, kFlightSeconds, [cast] {
        Creature& monster = *cast.target;
        if (!IsLivingMonster(cast.session, monster)) return;
        AOICreatureSummary& points = *monster.detail.mutable_summary();
        PetCatchNotify notify;
        notify.set_petid(FindRow("fightObject", monster.detail.npc_summary().static_id())->Int("petId"));
        notify.set_petuid(std::int64_t(monster.id));
        // Doubling the points avoids a rounded half: of 60, a monster is caught at 30 but not at
        // 31.
        notify.set_catchresult(2 * points.hp() <= points.max_hp());
        notify.set_skillid(cast.skill.id);
        cast.session.Send(PET_CATCH_NOTIFY, notify);
        if (!notify.catchresult()) return;
        cast.session.role->pets.push_back(notify.petid());
        points.set_hp(0);
        // Dated back by the time that a beaten monster lies, so the next Renew already counts it
        // as gone. As HitMonster isn't involved, there is no drop.
        monster.fellAt = Clock::UtcMilliseconds() - kLiesMs;
    });
}

void BurnArea(const Cast& cast) {
    cast.session.Send(TO_CLIENT_SKILL_ADD_SHOW_NOTIFY,
                      DescribeArea(cast.skill, cast.session.role->uid, cast.aim));
    // Distances are measured to a creature's middle, so the reach is widened by the radius of its
    // body.
    const float reach = GetShape(cast.skill).at(1) + kBodyRadius;
    // Two waves under one cast number: who stays in the area takes 12 twice, apart from misses and
    // critical hits.
    for (const double seconds : {0.25, 0.6})
        HitLater(cast, seconds, [aim = cast.aim, reach](const Creature& creature) {
            return (PlaceOf(creature.walk) - aim).Length() <= reach;
        });
}

void Bless(const Cast& cast) {
    Session& session = cast.session;
    Role& role = *session.role;
    role.hp = std::min(role.hp + kHealing, Role::kMaxHp);
    HealActionNotify heal;
    heal.set_val(kHealing);
    heal.set_current_hp(role.hp);
    heal.set_caster_id(role.uid);
    SendEffect(session, role.uid, EFFECT_DETAIL_HEAL_NOTIFY, heal);

    SkillElementNotify notify;
    notify.set_target_id(role.uid);
    notify.set_source_id(role.uid);
    SkillElement& aura = *notify.add_elements();
    aura.set_element_id(kAuraElement);
    // The cast's number names this one blessing, and EndBlessing takes it away by the same number.
    aura.set_buff_id(std::uint64_t(cast.number));
    aura.set_layer(1);
    aura.set_active(true);
    aura.set_expire_time(Clock::UtcMilliseconds() + kAuraMs);
    aura.set_buff_source_id(role.uid);
    session.Send(TO_CLIENT_SKILL_ELEMENT_NOTIFY, notify);
    role.blessing = cast.number;
    AfterInScene(session, kAuraMs / 1000.0, [cast] { EndBlessing(cast.session, cast.number); });
}

void SweepFan(const Cast& cast) {
    Role& role = *cast.session.role;
    // Compares the count before the sweep. Only a sweep from full charges starts the clock: if
    // another follows two seconds later, the first charge still returns five seconds after the
    // first sweep.
    if (role.charges-- == Role::kMaxCharges) role.chargedAt = Clock::UtcMilliseconds();
    SendCharges(cast.session);
    const std::vector<float> shape = GetShape(cast.skill);
    // The angle is that of the whole fan, so half of it lies on each side: 90 degrees give the
    // cosine of 45, about 0.71.
    const float reach = shape.at(0) + kBodyRadius, leastAhead = std::cos(shape.at(1) / 2 * 3.14159f / 180);
    HitLater(cast, 0.2,
             [from = cast.from, ahead = (cast.aim - cast.from).Normalized(), reach,
              leastAhead](const Creature& creature) {
                 // The angle is tested without working it out, with a body's radius to spare. In a
                 // fan of 90 degrees, a creature straight to the side is hit at a distance of 1,
                 // as 0 is more than 0.71 - 0.8, but not at 2.
                 const Vector2 way = PlaceOf(creature.walk) - from;
                 return way.Length() <= reach &&
                        way.x * ahead.x + way.y * ahead.y >= leastAhead * way.Length() - kBodyRadius;
             });
}

constexpr struct Art {
    const Skill& skill;
    // If set, TryCast calls perform only with a living monster in sight, so those functions use
    // the target without a test for null.
    bool needsTarget;
    void (*perform)(const Cast& cast);
} kArts[] = {{kAttack, true, Attack},  {kBolt, true, ShootBolt}, {kNet, true, ThrowNet},
             {kArea, false, BurnArea}, {kBuff, false, Bless},    {kFan, false, SweepFan}};

void StartCooldown(Session& session, const Skill& skill) {
    if (skill.cooldownMs == 0) return;
    SkillCDNotify notify;
    notify.set_id(session.role->uid);
    notify.set_skillid(skill.id);
    notify.set_totalcdtime(skill.cooldownMs);
    // The role keeps the same moment that the client is told, and TryCast checks against it.
    notify.set_endtime(
        std::uint64_t(session.role->coolsUntil[skill.id] = Clock::UtcMilliseconds() + skill.cooldownMs));
    SendEffect(session, session.role->uid, EFFECT_DETAIL_SKILL_CD_NOTIFY, notify);
}

ErrorId ChangeLine(Session& session, int line) {
    Role& role = *session.role;
    // A line that this scene group doesn't have is refused before anything is changed.
    if (!FindLine(role.sceneGroup, line)) return CAST_FAIL_FORBID_IN_SCENE;
    role.line = line;
    SendToScene(session, role.sceneGroup, PlaceOf(role.walk));
    return OK;
}

/// Answers why not.
ErrorId TryCast(Session& session, const CastSkillCommand& command) {
    constexpr std::int64_t kClockSlackMs = 100;  // the client's idea of our time may be ahead
    Role& role = *session.role;
    if (!session.visit.hasEntered || role.hp < 1) return CAST_FAIL_ROLE_DEAD_OR_NOT_IN_SCENE;
    // Changing the line comes as a skill too but isn't among kArts, so it must be taken out before
    // the search.
    if (command.skill_id() == kChangeLine) return ChangeLine(session, command.lineid());
    const auto art =
        std::ranges::find(kArts, command.skill_id(), [](const Art& known) { return known.skill.id; });
    if (art == std::end(kArts)) return CAST_FAIL_NO_SUCH_SKILL;
    const Skill& skill = art->skill;
    // A skill that wasn't used yet gets an entry of 0 here, which is long past.
    if (Clock::UtcMilliseconds() + kClockSlackMs < role.coolsUntil[skill.id]) return CAST_FAIL_SKILL_IN_CD;
    if (skill.id == kFan.id && role.charges < 1) return CAST_FAIL_SKILL_CHARGE_POINT_NOT_ENOUGH;
    Creature* target = FindCreature(session.game, command.target_id());
    const Vector2 aim{command.target_x(), command.target_y()};
    // The client may send infinity or something that isn't a number, and no distance or direction
    // could be worked out from that.
    if (!std::isfinite(aim.Length())) return CAST_FAIL_SKILL_INVALID_TARGET;
    // Holds the target by reference, so the second call judges the one that FindAlong has put in
    // its place.
    const auto canBeHit = [&] { return target && IsLivingMonster(session, *target); };
    if (skill.id == kBolt.id && !canBeHit()) target = FindAlong(session, aim);
    if (art->needsTarget && !canBeHit()) return CAST_FAIL_SKILL_INVALID_TARGET;

    // Each refusal lies above this line, so a refused cast costs no charge and starts no cooldown.
    AnnounceCast(session, role.uid, skill, target ? target->id : 0, aim);
    StartCooldown(session, skill);
    art->perform({session, skill, target, PlaceOf(role.walk), aim, ++role.casts});
    return OK;
}

// ---- What happens by itself ----

void Recharge(Session& session, std::int64_t now) {
    Role& role = *session.role;
    if (role.charges == Role::kMaxCharges || now < role.chargedAt + kChargeMs) return;
    ++role.charges;
    // Each charge takes its full five seconds, counted from when the one before came back.
    role.chargedAt = now;
    SendCharges(session);
}

/// Only against one who has hit it, and for as long as that one stays.
void PayBack(Session& session, Creature& monster, std::int64_t now) {
    const Role& role = *session.role;
    if (monster.foeId != role.uid || monster.detail.npc_summary().static_id() != kMossback) return;
    const Vector2 aim = PlaceOf(role.walk);
    if (!IsLivingMonster(session, monster) || role.hp < 1 ||
        (aim - PlaceOf(monster.walk)).Length() > kGivesUp) {
        // The grudge ends for good if either has fallen or the role is too far off. Only another
        // hit makes it a foe again.
        monster.foeId = 0;
        return;
    }
    if (now < monster.strikesAt) return;
    // The rest lasts as long as the cooldown, or GoToAndFro would lead the monster away between
    // its blows.
    monster.restsUntil = monster.strikesAt = now + kBlow.cooldownMs;
    HoldStill(session.game, monster);
    AnnounceCast(session, monster.id, kBlow, role.uid, aim);
    session.Send(TO_CLIENT_SKILL_ADD_SHOW_NOTIFY, DescribeArea(kBlow, monster.id, aim));
    // The blow goes to the place that was marked, not to the role: whoever leaves the circle
    // within 1.5 seconds isn't hurt.
    AfterInScene(session, kWarningSeconds, [&session, &monster, aim] {
        const bool isStillThere = (PlaceOf(session.role->walk) - aim).Length() <= GetShape(kBlow).at(1);
        if (isStillThere && session.role->hp > 0 && IsLivingMonster(session, monster))
            HitRole(session, monster, kBlow);
    });
}

/// A beaten monster lies a moment, is gone for a while, and is born again.
void Renew(Creature& monster, std::int64_t now) {
    if (monster.fellAt == 0) return;
    // Counted from its fall, it lies until 1.5 seconds, is gone until 12, then is back and new
    // until 13, when its fall is forgotten.
    const std::int64_t since = now - monster.fellAt;
    AOICreatureSummary& summary = *monster.detail.mutable_summary();
    monster.isGone = since >= kLiesMs && since < kReturnsMs;
    // Filled up only from 0, so that what it loses in its first second back isn't given back to it
    // on the next run.
    if (since >= kReturnsMs && summary.hp() == 0) summary.set_hp(summary.max_hp());
    summary.set_is_new(since >= kReturnsMs && since < kReturnsMs + kIsNewMs);
    if (since >= kReturnsMs + kIsNewMs) monster.fellAt = 0;
}

}  // namespace

ErrorId CastSkill(Session& session, const CastSkillCommand& command) {
    // The command itself always succeeds, and a refusal follows as a message of its own.
    session.Complete(OK);
    if (const ErrorId reason = TryCast(session, command)) {
        CastSkillFailedResponse refusal;
        refusal.set_skill_id(command.skill_id());
        refusal.set_reason(reason);
        session.Send(TO_CLIENT_CAST_SKILL_FAILED_RESPONSE, refusal);
    }
    return OK;
}

ErrorId Revive(Session& session, const EmptyMsg&) {
    Role& role = *session.role;
    // One who still lives is neither moved nor healed.
    if (role.hp > 0) return OK;
    // Where one comes in, and not beside whoever has won.
    if (const Row* gate = FindRow("transport", role.sceneGroup, "sceneId"))
        Teleport(session, gate->Point("coordinate"));
    ReviveEntityActionNotify notify;
    notify.set_current_hp(role.hp = Role::kMaxHp);
    notify.set_current_sp(role.sp);
    SendEffect(session, role.uid, EFFECT_DETAIL_REVIVE_CREATURE, notify);
    return OK;
}

void EndBlessing(Session& session, int cast) {
    BuffRemoveNotify notify;
    notify.set_buff_id(std::uint64_t(cast));
    notify.set_target_id(session.role->uid);
    session.Send(TO_CLIENT_BUFF_REMOVE_NOTIFY, notify);
}

void DescribeSkills(const Role& role, ScenePrepareResponse& into) {
    for (const Art& art : kArts) {
        // Looked up with find, as the role is const here; a skill that wasn't used yet is sent
        // without an end time.
        const auto end = role.coolsUntil.find(art.skill.id);
        CDData& cooldown = *into.add_skill_cd();
        // The group is the key here, while the role keeps its cooldowns by the skill's id.
        cooldown.set_key(art.skill.GetGroup());
        cooldown.set_totalcdtime(art.skill.cooldownMs);
        if (end != role.coolsUntil.end()) cooldown.set_endtime(std::uint64_t(end->second));
    }
    ChargePointData& fan = *into.add_skill_charge_point();
    fan.set_key(kFan.id);
    fan.set_charge_point(role.charges);
    fan.set_last_recover_time(std::uint64_t(role.chargedAt));
}

void RunFights(Game& game) {
    const std::int64_t now = Clock::UtcMilliseconds();
    // Once for the whole game and before the sessions' turn, so that each of them meets the
    // monsters in their state of this moment.
    for (Creature& creature : game.creatures)
        Renew(creature, now);
    for (Session* session : game.sessions) {
        if (!session->visit.hasEntered) continue;
        Recharge(*session, now);
        for (Creature& creature : game.creatures)
            PayBack(*session, creature, now);
    }
}

}  // namespace halcyon::practice
