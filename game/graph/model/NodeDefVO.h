#pragma once

#include <string>

#include "game/graph/model/GraphDefine.h"
#include "game/graph/model/SharedList.h"

namespace halcyon {

class NodePropertyVO;
class NodeVO;

/// What a property of a kind of node is like.
class NodePropertyDefVO final : public Counted {
    HALCYON_CLASS(NodePropertyDefVO, Counted)
public:
    bool ContainVisibleType(const std::string& variant) const;
    /// With its ports and children, and no values.
    Ptr<NodePropertyVO> ToNodePropertyVO(NodeVO* node);
    std::string ToString() const override;

    PropertyType propType{};
    std::string propName, displayName, defaultValue, extraParam;
    std::string visibleType;  ///< the variants that show it, joined by ","; empty: all
    SharedList<PortType> portList;
    SharedList<NodePropertyDefVO> childPropList;
    bool isDynamic = false;  ///< an element of a list: not made where it is missing
};

/// A kind of node.
class NodeDefVO final : public Counted {
    HALCYON_CLASS(NodeDefVO, Counted)
public:
    void addPropertyConfig(NodePropertyDefVO& property) { propertyList.Add(&property); }
    std::string ToString() const override;

    std::string nodeName, nodeDipslayName, nodeMenu;
    SharedList<NodePropertyDefVO> propertyList;
};

}  // namespace halcyon
