#pragma once

#include "api/client/player.pb.h"
#include "api/client/scene.pb.h"
#include "sample/server/game/Session.h"

// A role in the world: its scene, its steps, its mount.
namespace halcyon::practice {

/// The client loads the level and then enters. What was to happen to the role in the old scene does not.
void SendToScene(Session& session, int sceneGroup, Vector2 place);
/// Its line has broken meanwhile, and its client still shows the scene: all of it is said anew.
void GoOn(Session& session);
/// To another place of the same scene, at once.
void Teleport(Session& session, Vector2 place);
/// Tells the client of its own role, again after each change of it.
void ShowRole(Session& session);
/// Runs it later, unless the role has left the scene by then.
void AfterInScene(Session& session, double seconds, std::function<void()> action);

/// All of a player but where he is.
api::scene::AOICreatureDetail DescribeRole(const Role& role);

api::client::ErrorId EnterScene(Session& session, const api::client::EmptyMsg&);
api::client::ErrorId StartMove(Session& session, const api::scene::StartMoveReq& request);
api::client::ErrorId InterruptMove(Session& session, const api::scene::InterruptMoveReq& request);
api::client::ErrorId ChooseMount(Session& session, const api::data::MountRequest& request);  ///< 0: none

}  // namespace halcyon::practice
