#pragma once

#include "api/client/home.pb.h"
#include "sample/server/game/Session.h"

// The yard next to the home: a farm where pets work, and a building site.
namespace halcyon::practice {

void ShowYard(Session& session);  ///< if that is the scene which the role has just entered

api::client::ErrorId BuildInYard(Session& session, const api::home::YardUpgradeBuildingRequest& request);
api::client::ErrorId CollectInYard(Session& session, const api::home::YardGetProducedRequest& request);

}  // namespace halcyon::practice
