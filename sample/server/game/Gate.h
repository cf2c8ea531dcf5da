#pragma once

#include "api/client/gate.pb.h"
#include "sample/server/game/Session.h"

// The gate: the clock, an account's roles, logging one in, and its bag.
namespace halcyon::practice {

void Welcome(Session& session, const std::string& account);

api::client::ErrorId Ping(Session& session, const api::client::EmptyMsg&);
api::client::ErrorId CreateRole(Session& session, const api::gate::CreateRoleRequest& request);
api::client::ErrorId DeleteRole(Session& session, const api::gate::RoleLoginRequest& request);
api::client::ErrorId LogRoleIn(Session& session, const api::gate::RoleLoginRequest& request);

enum Item { kBerries = 3004, kWheat = 3005, kShell = 3006, kPumpkin = 3007 };  ///< keys of "item"
void GiveItem(Session& session, int item, int count);                          ///< the player reads of it

}  // namespace halcyon::practice
