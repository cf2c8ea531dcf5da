/*
 * Registers the fields of the tree's boxes and of the records that give them parts, so that the
 * type system can reach them by name.
 */
#include "assets/split/HLODTreeNode.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(HLODTreeNode) {
    type.Stored("id", &HLODTreeNode::id)
        .Stored("min", &HLODTreeNode::min)
        .Stored("max", &HLODTreeNode::max)
        .Stored("children", &HLODTreeNode::children);
}
HALCYON_DESCRIBE(HLODTreeNodeExtraData) {
    type.Constructor<>()
        .Setting("Id", &HLODTreeNodeExtraData::Id)
        .Setting("PrefabPathId", &HLODTreeNodeExtraData::PrefabPathId);
}

}  // namespace halcyon
