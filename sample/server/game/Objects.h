#pragma once

#include "api/client/scene.pb.h"
#include "sample/server/game/Session.h"

// What the objects of a scene do for a role that stands before them: talk, yield berries, lead elsewhere.
namespace halcyon::practice {

api::client::ErrorId TriggerObject(Session& session, const api::scene::TriggerObjectFunRequest& request);
/// Whoever has talked to somebody finds the brambles open.
api::client::ErrorId Talk(Session& session, const api::scene::NpcTalkRequest& request);
/// Nell gives her shell once.
api::client::ErrorId FinishStory(Session& session, const api::Int32Wrapper& story);

/// Whether that place, in the role's scene, is the basket of a balloon. No mount has room there.
bool IsInBasket(const Role& role, Vector2 place);

/// For the role, which has it from now on. The notify says already who has left it.
void SendDrop(Session& session, api::scene::DropAoiShowNotify notify, Vector2 place, int item, int count);

void RegrowPlants(Game& game);  ///< once a tick

}  // namespace halcyon::practice
