/*
 * Implements the ports of a property: their naming, cloning, the test whether two can be joined,
 * and the way up to the node. A port reaches its node through the weak link to its property, which
 * Init sets along with the direction. Only type and name are stored, so a loaded port needs Init
 * before it can find its node or be a partner in IsCompatibleWith.
 */
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "game/graph/model/GraphNodeData.h"

namespace halcyon {

void PortVO::Init(NodePropertyVO& property, PortType type, SlotDirection direction) {
    m_PropertyVo = &property;
    m_PortType = type;
    m_Direction = direction;
    // A name that is already there stays, because the graph looks up edges by port name.
    if (m_PortName.empty()) m_PortName = property.proName + "_" + NameOf(type) + "_" + NewGuid();
}

Ptr<PortVO> PortVO::Clone() const {
    if (!m_PropertyVo) throw Error("The port \"" + m_PortName + "\" is on no property");
    return CloneFor(*m_PropertyVo.Get());
}

Ptr<PortVO> PortVO::CloneFor(NodePropertyVO& property) const {
    const auto copy = Make<PortVO>();
    // A port on no property has no direction of its own yet, so the new property is asked. The
    // copy is still nameless here, which makes Init give it a new name.
    copy->Init(property, m_PortType, m_PropertyVo ? m_Direction : property.getSlotDirection(m_PortType));
    return copy;
}

bool PortVO::IsCompatibleWith(const PortVO* other) const {
    const NodeVO* node = other ? other->getNodeVo() : nullptr;
    // The partner must be on another node, face the other way and have the same big type: types
    // 101 and 200 both give (n + 99) / 100 = 2 and match, 201 gives 3.
    if (!node || node == getNodeVo() || other->m_Direction == m_Direction ||
        other->getBigType() != getBigType())
        return false;
    const GraphNodeData* graph = node->getGraphNodeData();
    // Only edges at the other port are asked for; a partner whose node is in no graph counts as
    // free.
    return !graph || graph->getEdgeListToNode(node->GetNodeGuid(), other->m_PortName).empty();
}

std::string PortVO::GetDisplayName() const {
    return getBigType() == PortBigType::PropertyPass ? "" : NameOf(m_PortType);
}

NodePropertyVO* PortVO::getNodePropertyVo() const {
    return m_PropertyVo.Get();
}
NodeVO* PortVO::getNodeVo() const {
    return m_PropertyVo ? m_PropertyVo.Get()->getNodeVo() : nullptr;
}

HALCYON_DESCRIBE(PortVO) {
    using Self = PortVO;
    type.Stored("m_PortType", &Self::m_PortType)
        .Stored("m_PortName", &Self::m_PortName)
        .Constructor<>()
        .Constructor<PortType, std::string>()
        .Property("portName", &Self::GetPortName)
        .Property("displayName", &Self::GetDisplayName)
        .Property("isInputSlot", &Self::IsInputSlot)
        .Method("Init", &Self::Init)
        .Method("Clone", &Self::Clone)
        .Method("getBigType", &Self::getBigType)
        .Method("getType", &Self::getType)
        .Method("getNodeVo", &Self::getNodeVo)
        .Method("getNodePropertyVo", &Self::getNodePropertyVo)
        .Method("IsCompatibleWith", &Self::IsCompatibleWith);
}

}  // namespace halcyon
