/*
 * Turns the definition of a property into an actual property for a node, and answers which
 * variants show it. The conversion recurses through the child definitions, so one call on the top
 * property yields the whole tree, with each part tied to its own definition and to the same node.
 */
#include "game/graph/model/NodeDefVO.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "game/graph/model/NodeVO.h"

namespace halcyon {

bool NodePropertyDefVO::ContainVisibleType(const std::string& variant) const {
    // Names are compared whole: with "Box,Sphere", "Box" is shown and "Bo" is not. An empty
    // variant matches whatever is listed.
    return variant.empty() || visibleType.empty() ||
           std::ranges::count(Text::Split(visibleType, ","), variant) > 0;
}

Ptr<NodePropertyVO> NodePropertyDefVO::ToNodePropertyVO(NodeVO* node) {
    const PropertyDepth depth;
    // The value starts empty; defaultValue is not applied here.
    const auto property = Make<NodePropertyVO>(propName, "");
    property->proType = propType;
    // Makes the ports that the definition lists and records the definition and the node in the new
    // property.
    property->init(*this, node);
    childPropList.ForEach(
        [&](NodePropertyDefVO& child) { property->childPropVOList.Add(child.ToNodePropertyVO(node)); });
    return property;
}

std::string NodePropertyDefVO::ToString() const {
    return "proName:" + propName + " propType:" + NameOf(propType) + " defaultValue:" + defaultValue;
}

std::string NodeDefVO::ToString() const {
    std::string text = "nodeName:" + nodeName + " nodeMenu:" + nodeMenu + "\n";
    propertyList.ForEach([&](const NodePropertyDefVO& property) { text += property.ToString() + "\n"; });
    return text;
}

HALCYON_DESCRIBE(NodePropertyDefVO) {
    using Self = NodePropertyDefVO;
    type.Constructor<>()
        .Property("propType", &Self::propType)
        .Property("propName", &Self::propName)
        .Property("displayName", &Self::displayName)
        .Property("defaultValue", &Self::defaultValue)
        .Property("extraParam", &Self::extraParam)
        .Property("visibleType", &Self::visibleType)
        .Property("portList", &Self::portList)
        .Property("childPropList", &Self::childPropList)
        .Property("isDynamic", &Self::isDynamic)
        .Method("ContainVisibleType", &Self::ContainVisibleType)
        .Method("ToNodePropertyVO", &Self::ToNodePropertyVO);
}

HALCYON_DESCRIBE(NodeDefVO) {
    using Self = NodeDefVO;
    type.Constructor<>()
        .Property("nodeName", &Self::nodeName)
        .Property("nodeDipslayName", &Self::nodeDipslayName)
        .Property("nodeMenu", &Self::nodeMenu)
        .Property("propertyList", &Self::propertyList)
        .Method("addPropertyConfig", &Self::addPropertyConfig);
}

}  // namespace halcyon
