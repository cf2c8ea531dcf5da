/*
 * Plays the server for a crowd of made-up heroes and monsters. Enter() puts a description of each
 * newcomer into m_Frame; NextFrame(), meant to be called once for each client frame, adds turns,
 * hits and pings and hands the whole over as bytes. Walks and hits are timed by counting those
 * calls, so their pace does not depend on the speed of the machine.
 */
#include "app/bench/Crowd.h"

#include <utility>

#include "api/client/gate.pb.h"
#include "api/client/scene_battle.pb.h"
#include "engine/core/Clock.h"
#include "sample/server/game/World.h"

namespace halcyon {
namespace {

using namespace api::client;
using namespace api::scene;

constexpr std::uint64_t kFirstId = 20'000'000;
constexpr Vector2 kHalfArea{8, 3.5f};
constexpr int kFramesPerTick = 3;
// A walker heads for a point that it does not reach before it turns, and keeps near its home.
constexpr float kSpeed = 0.6f, kStride = 2;
constexpr int kLeastTurnMs = 1000, kMostTurnMs = 2000;
constexpr int kPuddle = 2001, kHitElement = 101, kBurning = 201, kBlessed = 601;  // keys of the sample
constexpr int kMaxHp = 10'000, kEveryCritical = 3;

AOICreatureDetail Describe(const Crowd::Member& member, int number) {
    AOICreatureDetail detail;
    if (member.isHero) {
        // With one hero in ten, the heroes are numbers 0, 10, 20 and so on, all even. Adding the
        // tens makes their genders alternate 1, 2, 1 where the number alone would give 1 each
        // time.
        const int gender = 1 + (number + number / 10) % 2;
        detail = practice::DescribeRole({.name = "Hero " + std::to_string(number),
                                         .gender = gender,
                                         .fashion = gender == 1 ? std::vector{1, 2} : std::vector{1, 3, 5}});
        detail.mutable_role_summary()->mutable_playermodel()->set_weapon(3003);
    } else {
        detail.set_force_id(practice::Game::kMonstersForce);
        detail.mutable_npc_summary()->set_static_id(kPuddle);
        detail.mutable_npc_summary()->set_is_monster(true);
        detail.mutable_npc_summary()->set_level(unsigned(1 + number % 60));
    }
    detail.mutable_summary()->set_hp(member.hp);
    detail.mutable_summary()->set_max_hp(kMaxHp);
    if (member.hasAura) {
        SkillElement& aura = *detail.add_buff();
        aura.set_element_id(number % 2 ? kBurning : kBlessed);
        // A member has one aura at most, so its own id serves to tell the auras apart.
        aura.set_buff_id(member.id);
        aura.set_layer(1);
        aura.set_active(true);
    }
    return detail;
}

}  // namespace

void Crowd::Enter(int count) {
    while (count-- > 0)
        Add();
}

void Crowd::Add() {
    // The shares shift by one from ten to ten, so that heroes and monsters have the same of each.
    const int number = int(m_Members.size()), shifted = (number + number / 10) % 10;
    const Vector2 home = m_Middle + kHalfArea * Vector2{m_Random.Float(-1, 1), m_Random.Float(-1, 1)};
    // Numbers 0 to 3 walk and 5 has an aura; in the next ten it is 10, 11, 12 and 19 that walk,
    // and 14 has the aura. Since turnsAt starts at 0, a walker sets off in the same frame that
    // announces it, after its description.
    const Member& member = m_Members.emplace_back(Member{.id = kFirstId + std::uint64_t(number),
                                                         .isHero = number % 10 < m_HeroesOfTen,
                                                         .walks = shifted < 4,
                                                         .hasAura = shifted == 5,
                                                         .home = home,
                                                         .walk = practice::Walk(home, kSpeed),
                                                         .hp = kMaxHp * 9 / 10});
    AOICreatureDetail detail = Describe(member, number);
    *detail.mutable_summary()->mutable_aoimovenotify() = member.walk.Describe(member.id, Now());
    Send(TO_CLIENT_AOI_ENTER_NOTIFY, detail);
}

void Crowd::Turn(Member& member) {
    const Vector2 place = member.walk.PlaceAt(Now());
    // The goal lies within half a unit of home on either axis, so whoever has strayed is turned
    // back.
    const Vector2 goal = member.home + Vector2{m_Random.Float(-0.5f, 0.5f), m_Random.Float(-0.5f, 0.5f)};
    // Two seconds at 0.6 make 1.2, well short of the stride of 2, so nobody stands still between
    // turns.
    member.walk.Start(place + (goal - place).Normalized() * kStride, Now());
    member.turnsAt = Now() + std::int64_t(m_Random.Float(kLeastTurnMs, kMostTurnMs));
    Send(TO_CLIENT_AOI_MOVE_NOTIFY, member.walk.Describe(member.id, Now()));
}

void Crowd::Hit(Member& member) {
    DamageActionNotify damage;
    damage.set_val(std::int64_t(m_Random.Float(50, 300)));
    // Takes the damage off the member as well, so that the next hit goes on from what is left.
    damage.set_current_hp(member.hp -= int(damage.val()));
    damage.set_is_critical(m_Hits % kEveryCritical == 0);
    damage.set_attacker_id(kFirstId);
    damage.set_skill_element_id(kHitElement);

    EmptyEffectNotify notify;
    EffectDetail& effect = *notify.add_effect();
    effect.set_target_id(member.id);
    effect.set_type(EFFECT_DETAIL_DAMAGE_NOTIFY);
    effect.set_bin(Protocol::Write(damage));
    Send(TO_CLIENT_EMPTY_EFFECT_NOTIFY, notify);
}

void Crowd::Send(int id, const google::protobuf::Message& message) {
    ClientOutboundMessage& sent = *m_Frame.add_messages();
    sent.set_message_id(MessageId(id));
    sent.set_content(Protocol::Write(message));
}

std::string Crowd::NextFrame() {
    // The count goes up on every call, as Now() depends on it. Two calls of three end here with an
    // empty string, unless newcomers are waiting in m_Frame: they are not held back for the next
    // tick.
    if (++m_Frames % kFramesPerTick != 0 && m_Frame.messages().empty()) return {};
    for (Member& member : m_Members)
        if (member.walks && member.turnsAt <= Now()) Turn(member);
    // Of 1000 members, hit 1 goes to index 919 and hit 2 to 838. While the size stays the same and
    // is no multiple of this prime, everybody is hit once before anybody is hit twice.
    constexpr std::size_t kPrime = 7919;  // everybody's turn comes
    // Fractions are carried over: 1000 members are due 2.5 hits a tick, which gives 2, then 3. An
    // empty crowd is due none, so the remainder by its size is never taken.
    for (m_HitsDue += GetHitsPerSecond() * kFramesPerTick / kFramesPerSecond; m_HitsDue >= 1; --m_HitsDue)
        Hit(m_Members[std::size_t(++m_Hits) * kPrime % m_Members.size()]);
    // Pings go by the real clock, which these frames outrun: the scripts would take the line for dead.
    if (m_Frames % kFramesPerSecond == 0) {
        // 60 is a multiple of 3, so the early return above cannot skip this second's answer.
        api::gate::PingResponse answer;
        answer.set_server_time_stamp(Clock::UtcMilliseconds());
        Send(TO_CLIENT_PING_RESPONSE, answer);
    }
    // Leaves an empty m_Frame behind, in which the next messages gather.
    return Protocol::Write(std::exchange(m_Frame, {}));
}

}  // namespace halcyon
