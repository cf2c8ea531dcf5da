#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

/// A box of a split level, with the boxes inside it.
struct HLODTreeNode {
    HALCYON_PLAIN(HLODTreeNode)
    int id = 0;
    Vector3 min, max;  ///< in the space of the controller
    std::vector<HLODTreeNode> children;
};

/// Gives a node its part. The nodes below it no longer count.
struct HLODTreeNodeExtraData {
    HALCYON_PLAIN(HLODTreeNodeExtraData)
    int Id = 0;
    int PrefabPathId = -1;  ///< none
};

}  // namespace halcyon
