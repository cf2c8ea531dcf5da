#pragma once

#include <string>
#include <string_view>

#include "game/graph/model/NodeDefVO.h"

namespace halcyon {

// A stored node, its properties and their ports. What points upwards is weak. It is set by normalisation
// (`init`), like the definitions; a graph plays without either.

class GraphNodeData;
class Json;

class PortVO final : public Counted {
    HALCYON_CLASS(PortVO, Counted)
public:
    PortVO() = default;
    PortVO(PortType type, std::string name) : m_PortType(type), m_PortName(std::move(name)) {}

    /// One without a name gets a new one.
    void Init(NodePropertyVO& property, PortType type, SlotDirection direction);
    Ptr<PortVO> Clone() const;  ///< under a new name
    bool IsCompatibleWith(const PortVO* other) const;

    const std::string& GetPortName() const { return m_PortName; }  ///< unique in its graph
    std::string GetDisplayName() const;
    bool IsInputSlot() const { return m_Direction == SlotDirection::Input; }
    PortType getType() const { return m_PortType; }
    PortBigType getBigType() const { return PortBigType((int(m_PortType) + 99) / 100); }
    NodeVO* getNodeVo() const;
    NodePropertyVO* getNodePropertyVo() const;

private:
    friend class NodePropertyVO;
    Ptr<PortVO> CloneFor(NodePropertyVO& property) const;

    PortType m_PortType = PortType::None;
    std::string m_PortName;
    SlotDirection m_Direction = SlotDirection::Input;
    Ref<NodePropertyVO> m_PropertyVo;
};

class NodePropertyVO final : public Counted {
    HALCYON_CLASS(NodePropertyVO, Counted)
public:
    NodePropertyVO() = default;
    NodePropertyVO(std::string name, std::string value)
        : proName(std::move(name)), proValue(std::move(value)) {}

    /// It then has the ports that the definition lists, and no others.
    void init(NodePropertyDefVO& definition, NodeVO* node);
    Ptr<NodePropertyVO> Clone() const;
    Json getServerValueObj() const;  ///< for the export of a server's graph
    std::string ToString() const override;

    bool isInDefPort(PortType type) const;
    PortVO* getPort(PortType type) const;  ///< the first, or nothing
    SlotDirection getSlotDirection(PortType type) const;
    SharedList<PortVO> getPortList() const { return portList; }
    NodePropertyDefVO* getPropDefVo() const { return m_PropDefVo.Get(); }
    NodeVO* getNodeVo() const;

    std::string proName, proValue;
    SharedList<NodePropertyVO> childPropVOList;
    PropertyType proType{};
    SharedList<PortVO> portList;

private:
    friend class NodeVO;

    Ptr<NodePropertyDefVO> m_PropDefVo;
    Ref<NodeVO> m_NodeVo;
};

class NodeVO final : public Counted {
    HALCYON_CLASS(NodeVO, Counted)
public:
    using Properties = SharedList<NodePropertyVO>;

    NodeVO() = default;
    NodeVO(std::string kind, int id) : m_NodeGuid(id), m_NodeName(std::move(kind)) {}

    /// It then has the properties that its kind's definition lists, and no others.
    void init(GraphNodeData& graph);

    NodePropertyVO* getNodePropertyVo(std::string_view name) const;  ///< the last, or nothing
    Properties getNodePropertyVos(const Properties& list, const std::string& name) const;
    Properties getNodePropertyList() const { return m_PropertyList; }
    NodeDefVO* getNodeDefVo() const { return m_NodeDefVo.Get(); }
    GraphNodeData* getGraphNodeData() const;

    int GetNodeGuid() const { return m_NodeGuid; }  ///< 0: none yet
    void setNodeGuid(int id) { m_NodeGuid = id; }
    const std::string& GetNodeName() const { return m_NodeName; }  ///< its kind
    std::string GetLabel() const;                                  ///< kind and id, for errors

private:
    void initPropVo(NodePropertyDefVO& definition, Properties& list);
    static void ForgetDefinitions(const Properties& list);
    void RemoveOrphans(Properties& list) const;

    Vector3 m_Position;  // these two are the editor's
    bool m_Expanded = true;
    int m_NodeGuid = 0;
    std::string m_NodeName;
    Properties m_PropertyList;
    Ptr<NodeDefVO> m_NodeDefVo;
    Ref<GraphNodeData> m_GraphNodeData;
};

}  // namespace halcyon
