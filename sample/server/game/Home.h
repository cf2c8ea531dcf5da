#pragma once

#include "api/client/home.pb.h"
#include "sample/server/game/Session.h"

// Each role's own home. No rule of the game is checked.
namespace halcyon::practice {

/// In the home's scene; after the role itself, for the client's cells need the scene's path graph.
void ShowHome(Session& session);

api::client::ErrorId GoToPlace(Session& session, const api::Int32Wrapper& sceneGroup);
api::client::ErrorId EditHome(Session& session, const api::home::HomeSceneEditRequest& request);
api::client::ErrorId StartProducing(Session& session, const api::home::HomeBuildingProduceRequest& request);
api::client::ErrorId TakeProduct(Session& session, const api::home::HomeBuildingGetProductRequest& request);
api::client::ErrorId FinishHomeBuilding(Session& session, const api::Int64Wrapper& id);
api::client::ErrorId UpgradeHomeBuilding(Session& session, const api::Int64Wrapper& id);
api::client::ErrorId DevelopRange(Session& session, const api::Int32Wrapper& rangeId);

}  // namespace halcyon::practice
