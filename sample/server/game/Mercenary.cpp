/*
 * Lets players hire fighters who follow them and strike at their foes. Hire gives a free fighter
 * an owner; after that each call of MoveMercenaries finds his master and has Serve bring him
 * closer or strike. When no master has been found for kPatienceMs, he loses his owner and returns
 * to his post. The owner's uid in his summary is the whole state of the hire, with 0 for none,
 * while restsUntil holds the end of that patience and strikesAt the next moment he may act.
 */
#include "sample/server/game/Mercenary.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "sample/server/game/Blows.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/World.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

constexpr Skill kBlow{101, 450, 1500, 18};
constexpr float kKeepsNear = 2.2f, kReach = 1.6f, kGoesNoFarther = 16;
constexpr std::int64_t kPatienceMs = 15000;
constexpr double kBlowSeconds = 0.15;

/// As a server calls one into the world: new, and with an owner.
void BelongTo(Game& game, Creature& fighter, std::uint64_t role) {
    // A role of 0 dismisses him: he has no owner then and is not new.
    HideCreature(game, fighter);
    fighter.detail.mutable_mercenary_summary()->set_creator_id(std::int64_t(role));
    fighter.detail.mutable_summary()->set_is_new(role != 0);
    // Gives the master time to be found at first, since FindMaster wants the client to know the
    // fighter.
    fighter.restsUntil = Clock::UtcMilliseconds() + kPatienceMs;
}

/// Of whom he is in the service, if that one is near his post.
Session* FindMaster(const Game& game, const Creature& fighter, std::int64_t now) {
    const auto found = std::ranges::find_if(game.sessions, [&](const Session* session) {
        // Tested before the role is read, as a session may not have one yet. The distance runs
        // from the fighter's post to the master, so it does not matter where the fighter stands.
        return session->visit.seen.contains(fighter.id) &&
               std::int64_t(session->role->uid) == fighter.detail.mercenary_summary().creator_id() &&
               (session->role->walk.PlaceAt(now) - fighter.goal).Length() < kGoesNoFarther;
    });
    return found == game.sessions.end() ? nullptr : *found;
}

Creature* FindFoe(Session& master) {
    const auto found = std::ranges::find_if(master.game.creatures, [&](const Creature& creature) {
        // The foe is the first living monster that the master was the last to hit, so a fighter
        // does not start a fight himself.
        return creature.foeId == master.role->uid && IsLivingMonster(master, creature);
    });
    return found == master.game.creatures.end() ? nullptr : &*found;
}

/// True when he is there.
bool Approach(Game& game, Creature& fighter, Vector2 place, float distance, std::int64_t now) {
    constexpr std::int64_t kLooksUpMs = 300;
    const Vector2 way = place - fighter.walk.PlaceAt(now);
    if (way.Length() <= distance) return HoldStill(game, fighter), true;
    // Aims at a point inside the distance, so that he surely ends within it: with a reach of 1.6
    // he stops 1.28 short of the foe.
    WalkTo(game, fighter, place - way.Normalized() * (distance * 0.8f));
    // Puts off his next decision, so that he corrects his way every 300 ms at most and not at each
    // call.
    fighter.strikesAt = now + kLooksUpMs;
    return false;
}

void Serve(Session& master, Creature& fighter, std::int64_t now) {
    // Renewed whenever he serves, so his patience runs from the last time that his master was
    // found.
    fighter.restsUntil = now + kPatienceMs;
    fighter.detail.mutable_summary()->set_is_new(false);
    if (now < fighter.strikesAt) return;
    Creature* foe = FindFoe(master);
    const Vector2 place = (foe ? foe->walk : master.role->walk).PlaceAt(now);
    // Without a foe he only keeps near his master; with one he strikes once he is in reach.
    if (!Approach(master.game, fighter, place, foe ? kReach : kKeepsNear, now) || !foe) return;
    fighter.strikesAt = now + kBlow.cooldownMs;
    AnnounceCast(master, fighter.id, kBlow, foe->id, place);
    // The blow lands a little after its announcement. The cast is numbered now, not when it lands,
    // and both creatures are held by address, so they must stay in place in game.creatures
    // meanwhile.
    AfterInScene(master, kBlowSeconds, [&master, &fighter, foe, cast = ++master.role->casts] {
        HitMonster(master, *foe, kBlow, cast, fighter.id);
    });
}

}  // namespace

ErrorId Hire(Session& session, const api::scene::HireMercenaryRequest& request) {
    for (Creature& fighter : session.game.creatures) {
        const api::scene::AOIMercenarySummary& summary = fighter.detail.mercenary_summary();
        // The size is checked before item(0) is read; a request for more or fewer than one matches
        // nobody.
        if (request.item_size() != 1 || summary.static_id() != request.item(0).staticid()) continue;
        // The first fighter with this static id decides: if the client does not know him or he has
        // an owner, the hire fails.
        if (!session.visit.seen.contains(fighter.id) || summary.creator_id() != 0) break;
        BelongTo(session.game, fighter, session.role->uid);
        return OK;
    }
    return INVALID_MERCENARY_ID;
}

void MoveMercenaries(Game& game) {
    const std::int64_t now = Clock::UtcMilliseconds();
    for (Creature& fighter : game.creatures) {
        // Also passes over creatures that are no mercenaries, as an unset summary reads as 0.
        if (fighter.detail.mercenary_summary().creator_id() == 0) continue;
        if (Session* master = FindMaster(game, fighter, now)) {
            Serve(*master, fighter, now);
        } else if (now >= fighter.restsUntil) {
            BelongTo(game, fighter, 0);
            // Jumps only after BelongTo has hidden him. Until his patience ends, a fighter without
            // a master in range gets no new orders here.
            fighter.walk.JumpTo(fighter.goal);
        }
    }
}

}  // namespace halcyon::practice
