#pragma once

#include "tools/pack/PlannedBundle.h"

namespace halcyon {

/// What a table says is right for the client and yet leads nowhere: names that nothing has, settings that
/// cannot be used, models that lack what the game looks for in them. All bundles are open.
void CheckTables(const std::vector<PlannedBundle>& bundles, Problems& problems);

}  // namespace halcyon
