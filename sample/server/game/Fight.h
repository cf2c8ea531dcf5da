#pragma once

#include "api/client/scene.pb.h"
#include "api/client/scene_battle.pb.h"
#include "sample/server/game/Session.h"

// A role's skills, and the monsters that it fights. Nothing is left to chance, so that runs repeat.
namespace halcyon::practice {

/// Always completes without an error: a refusal is a message of its own.
api::client::ErrorId CastSkill(Session& session, const api::scene::CastSkillCommand& command);
api::client::ErrorId Revive(Session& session, const api::client::EmptyMsg&);
void EndBlessing(Session& session, int cast);  ///< if it still lasts
void DescribeSkills(const Role& role, api::scene::ScenePrepareResponse& into);

/// Once a tick: charge points and beaten monsters come back, and the large monster pays back.
void RunFights(Game& game);

}  // namespace halcyon::practice
