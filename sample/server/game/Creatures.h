#pragma once

#include "api/client/chat.pb.h"
#include "sample/server/game/Session.h"

// Who else is in the world: another player, monsters and plants. A client hears of those near its role.
namespace halcyon::practice {

void MoveCreatures(Game& game);          ///< once a tick
void LookAround(Session& session);       ///< tells it who has come near and who has gone
void ForgetCreatures(Session& session);  ///< its client is told that all have gone
/// Describes it anew to all who see it, after a change of its `detail`.
void ShowCreature(Game& game, const Creature& creature);
void HideCreature(Game& game, const Creature& creature);  ///< until they look around

void WalkTo(Game& game, Creature& creature, Vector2 place);
void HoldStill(Game& game, Creature& creature);  ///< ends its step, if it is in one

Creature* FindCreature(Game& game, std::uint64_t id);
struct Row;
const Row* FindLine(int sceneGroup, int line);  ///< its row of "scene", or nothing
int GetSceneId(int sceneGroup, int line = 1);   ///< the creatures are the same on all lines

/// Everybody hears himself. The other player stops and answers in kind.
api::client::ErrorId Say(Session& session, const api::chat::SenderChatMessage& message);
/// The other player leads everybody's team.
api::client::ErrorId FindLeader(Session& session, const api::client::EmptyMsg&);

}  // namespace halcyon::practice
