/*
 * Brings a stored node into line with the definition of its kind and answers lookups on its
 * properties. The work is done by init, which binds the node to its graph, fetches the definition
 * and then makes three passes over the property tree: definition links are cleared, matching
 * properties are linked again or created with defaults, and what is still unlinked is removed. The
 * link m_PropDefVo is thus also the mark that decides what survives, so the order of the passes
 * matters.
 */
#include "game/graph/model/NodeVO.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/graph/model/GraphNodeData.h"
#include "game/graph/model/GraphNodeDefConfig.h"

namespace halcyon {

// Looks at the top level only, not into childPropVOList. Walking backwards makes the last of
// several namesakes win.
NodePropertyVO* NodeVO::getNodePropertyVo(std::string_view name) const {
    for (int i = m_PropertyList.GetCount(); i-- > 0;)
        if (NodePropertyVO& property = m_PropertyList[i]; property.proName == name) return &property;
    return nullptr;
}

// The result is a new list of the same property objects: editing a property changes the node,
// adding to the result does not.
NodeVO::Properties NodeVO::getNodePropertyVos(const Properties& list, const std::string& name) const {
    Properties found;
    list.ForEach([&](NodePropertyVO& property) {
        if (property.proName == name) found.Add(&property);
    });
    return found;
}

GraphNodeData* NodeVO::getGraphNodeData() const {
    return m_GraphNodeData.Get();
}

std::string NodeVO::GetLabel() const {
    return m_NodeName + " " + Text::From(m_NodeGuid);
}

void NodeVO::init(GraphNodeData& graph) {
    m_GraphNodeData = &graph;
    m_NodeDefVo = GraphNodeDefConfig::getInstance(graph.graphExtention)->getNodeDefVo(m_NodeName);
    // Leaves before the passes: without a definition every property would count as an orphan and
    // be deleted.
    if (!m_NodeDefVo) return XLogger::LogError("NodeVO初始化失败：" + m_NodeName);
    ForgetDefinitions(m_PropertyList);  // the file may have lost some since the last time
    m_NodeDefVo->propertyList.ForEach(
        [&](NodePropertyDefVO& definition) { initPropVo(definition, m_PropertyList); });
    RemoveOrphans(m_PropertyList);
}

void NodeVO::ForgetDefinitions(const Properties& list) {
    const PropertyDepth depth;
    list.ForEach([](NodePropertyVO& property) {
        property.m_PropDefVo = nullptr;
        ForgetDefinitions(property.childPropVOList);
    });
}

void NodeVO::initPropVo(NodePropertyDefVO& definition, Properties& list) {
    const PropertyDepth depth;
    Properties matches = getNodePropertyVos(list, definition.propName);
    // A stored property keeps its value; the default only fills in for a missing one. A dynamic
    // definition creates nothing, so a list may stay empty.
    if (matches.GetCount() == 0 && !definition.isDynamic) {
        const auto missing = Make<NodePropertyVO>(definition.propName, definition.defaultValue);
        list.Add(missing);
        matches.Add(missing);
    }
    // All namesakes are linked, so three list elements of one name all survive.
    matches.ForEach([&](NodePropertyVO& property) {
        property.proType = definition.propType;
        property.init(definition, this);
        if (PropertyUtil::IsSimpleType(property.proType)) return;
        definition.childPropList.ForEach([&](NodePropertyDefVO& child) {
            // Set on the definition itself just before the recursive call reads it, so what an
            // earlier parent left there has no effect.
            child.isDynamic = PropertyUtil::IsListType(property.proType);
            initPropVo(child, property.childPropVOList);
        });
    });
}

void NodeVO::RemoveOrphans(Properties& list) const {
    // Backwards, so that a removal does not shift the entries still to be visited.
    for (int i = list.GetCount(); i-- > 0;) {
        // Holds the property beyond RemoveAt, since the message below still reads it.
        const Ptr<NodePropertyVO> property = &list[i];
        if (property->m_PropDefVo) {
            RemoveOrphans(property->childPropVOList);
            continue;
        }
        list.RemoveAt(i);
        XLogger::LogError("！！！找不到属性定义,属性将被删除 :" + m_NodeName + "," + Text::From(m_NodeGuid) +
                          "," + property->ToString());
    }
}

HALCYON_DESCRIBE(NodeVO) {
    using Self = NodeVO;
    type.Stored("m_Position", &Self::m_Position)
        .Stored("m_Expanded", &Self::m_Expanded)
        .Stored("m_NodeGuid", &Self::m_NodeGuid)
        .Stored("m_NodeName", &Self::m_NodeName)
        .Stored("m_PropertyList", &Self::m_PropertyList)
        .Constructor<>()
        .Constructor<std::string, int>()
        .Property("nodeGuid", &Self::GetNodeGuid)
        .Property("nodeName", &Self::GetNodeName)
        .Property("position", &Self::m_Position)
        .Property("expanded", &Self::m_Expanded)
        .Method("init", &Self::init)
        .Method("setNodeGuid", &Self::setNodeGuid)
        .Method("getNodePropertyVo", &Self::getNodePropertyVo)
        .Method("getNodePropertyVos", &Self::getNodePropertyVos)
        .Method("getNodePropertyList", &Self::getNodePropertyList)
        .Method("getNodeDefVo", &Self::getNodeDefVo)
        .Method("getGraphNodeData", &Self::getGraphNodeData);
}

}  // namespace halcyon
