#pragma once

#include "api/client/scene_battle.pb.h"
#include "sample/server/game/Session.h"

// What a fight is told in: casts, hits, and what comes of them.
namespace halcyon::practice {

struct Skill {
    int id;  ///< a key of "skillLv"
    int stageMs, cooldownMs, damage;

    int GetGroup() const;  ///< also the key of its main show, and of its add-show if it has one
};

void AnnounceCast(Session& session, std::uint64_t casterId, const Skill& skill, std::uint64_t targetId,
                  Vector2 aim);
void SendEffect(Session& session, std::uint64_t targetId, api::scene::EffectDetailType type,
                const google::protobuf::Message& body);

/// By the session's role, or whoever fights for it. Hits of one `cast` add up to one number. The last one
/// leaves a drop.
void HitMonster(Session& session, Creature& monster, const Skill& skill, int cast, std::uint64_t helper = 0);
void HitRole(Session& session, const Creature& monster, const Skill& skill);

bool IsLivingMonster(const Session& session, const Creature& creature);  ///< and in the role's sight

}  // namespace halcyon::practice
