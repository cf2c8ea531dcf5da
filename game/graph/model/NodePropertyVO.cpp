/*
 * Keeps a property of a node in line with its definition, copies it, and converts its text value
 * for the server. init settles the ports, using isInDefPort and getPort to compare the stored ones
 * with those defined. Clone and getServerValueObj walk down the children recursively, with
 * PropertyDepth limiting the nesting.
 */
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertJson.h"
#include "framework/log/XLogger.h"
#include "game/graph/model/NodeVO.h"

namespace halcyon {

namespace {

template <class T>
Json ValueOrUndefined(std::string_view text) {
    const std::optional<T> value = Text::TryParse<T>(text);
    // Text that does not parse becomes the string "undef": read as an int, "12" gives 12 and "x"
    // gives "undef".
    return value ? Json(*value) : Json("undef");
}

std::string ThreeNumbers(const std::string& text) {
    std::string numbers = "0,0,0";
    XLogger::Guard([&] {
        const std::vector<std::string_view> parts = Text::Split(text, ",");
        if (parts.size() < 3) throw Error("\"" + text + "\" is no vector");
        const auto part = [&](int index) { return Text::From(Text::Parse<float>(parts[index])); };
        // Assigned only after all three have parsed, so a failure leaves "0,0,0" in place. A
        // fourth part is ignored.
        numbers = part(0) + "," + part(1) + "," + part(2);
    });
    return numbers;
}

}  // namespace

void NodePropertyVO::init(NodePropertyDefVO& definition, NodeVO* node) {
    // Set first, since isInDefPort below reads it.
    m_PropDefVo = &definition;
    m_NodeVo = node;
    for (int i = portList.GetCount(); i-- > 0;)
        if (!isInDefPort(portList[i].getType())) portList.RemoveAt(i);
    // Ports left from before are kept and set up anew, missing ones are made. Stored EnterPort and
    // YesPort with EnterPort and OutPort defined end as EnterPort and OutPort.
    definition.portList.ForEach([this](PortType type) {
        Ptr<PortVO> port = getPort(type);
        if (!port) portList.Add(port = Make<PortVO>());
        port->Init(*this, type, getSlotDirection(type));
    });
}

Ptr<NodePropertyVO> NodePropertyVO::Clone() const {
    const PropertyDepth depth;
    const auto copy = Make<NodePropertyVO>(proName, proValue);
    copy->proType = proType;
    // Definition and node are shared with the original; children and ports are copied.
    copy->m_PropDefVo = m_PropDefVo;
    copy->m_NodeVo = m_NodeVo;
    childPropVOList.ForEach([&](const NodePropertyVO& child) { copy->childPropVOList.Add(child.Clone()); });
    portList.ForEach([&](const PortVO& port) { copy->portList.Add(port.CloneFor(*copy)); });
    return copy;
}

Json NodePropertyVO::getServerValueObj() const {
    if (proType == PropertyType::Bool) return ValueOrUndefined<bool>(proValue);
    if (proType == PropertyType::Int) return ValueOrUndefined<int>(proValue);
    if (proType == PropertyType::Vector3) return ThreeNumbers(proValue);
    // Float and the remaining simple types go out as text, and so does a ListObject, whose
    // children are not visited.
    if (PropertyUtil::IsSimpleType(proType) || proType == PropertyType::ListObject) return proValue;

    // Created after the early returns, so a simple leaf does not count as a level.
    const PropertyDepth depth;
    Json map = Json::EmptyObject();
    childPropVOList.ForEach([&](const NodePropertyVO& child) {
        Json& member = map[child.proName];
        // Indexing makes a missing member, so a filled one can only come from an earlier child of
        // the same name.
        if (member) throw Error("The property \"" + proName + "\" has \"" + child.proName + "\" twice");
        member = child.getServerValueObj();
    });
    return map;
}

std::string NodePropertyVO::ToString() const {
    return "proName:" + proName + " proValue:" + proValue + " proType:" + NameOf(proType);
}

bool NodePropertyVO::isInDefPort(PortType type) const {
    // Without a definition no type is listed.
    bool isListed = false;
    if (m_PropDefVo) m_PropDefVo->portList.ForEach([&](PortType listed) { isListed |= listed == type; });
    return isListed;
}

PortVO* NodePropertyVO::getPort(PortType type) const {
    return portList.Find([=](const PortVO& port) { return port.getType() == type; });
}

SlotDirection NodePropertyVO::getSlotDirection(PortType type) const {
    return type == PortType::EnterPort || type == PortType::PropInPort ? SlotDirection::Input
                                                                       : SlotDirection::Output;
}

NodeVO* NodePropertyVO::getNodeVo() const {
    return m_NodeVo.Get();
}

HALCYON_DESCRIBE(NodePropertyVO) {
    using Self = NodePropertyVO;
    type.Constructor<>()
        .Constructor<std::string, std::string>()
        .Setting("proName", &Self::proName)
        .Setting("proValue", &Self::proValue)
        .Setting("childPropVOList", &Self::childPropVOList)
        .Setting("proType", &Self::proType)
        .Setting("portList", &Self::portList)
        .Method("init", &Self::init)
        .Method("isInDefPort", &Self::isInDefPort)
        .Method("getPort", &Self::getPort)
        .Method("getSlotDirection", &Self::getSlotDirection)
        .Method("getPortList", &Self::getPortList)
        .Method("getPropDefVo", &Self::getPropDefVo)
        .Method("getNodeVo", &Self::getNodeVo)
        .Method("Clone", &Self::Clone)
        .Method("getServerValueObj", &Self::getServerValueObj);
}

}  // namespace halcyon
