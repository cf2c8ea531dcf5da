#pragma once

#include "api/client/scene.pb.h"
#include "sample/server/game/Session.h"

// The fighter who waits beside the large monster. Whoever hires him has him at his side as long as he stays
// near that place.
namespace halcyon::practice {

api::client::ErrorId Hire(Session& session, const api::scene::HireMercenaryRequest& request);

void MoveMercenaries(Game& game);  ///< once a tick

}  // namespace halcyon::practice
