#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "game/graph/model/NodeDefVO.h"

namespace halcyon {

/// A family of graphs, and where the tools that edit it keep their files.
class EditorNodeGraphConfig final : public Counted {
    HALCYON_CLASS(EditorNodeGraphConfig, Counted)
public:
    std::string graphExtention, outputRootDir, nodeConfigFilePath, nodeEnumFilePath, defaultName;
    std::optional<std::string> iconPath;
};

class EditorNodeGraphList {
    HALCYON_PLAIN(EditorNodeGraphList)

    static constexpr const char *SkillGraphExtention = "skillgraph", *AIGraphExtention = "aigraph",
                                *TimelineGraphExtention = "tlgraph", *ServerGraphExtention = "servergraph";

    static Ptr<EditorNodeGraphConfig> GetNodeGraphConfig(const std::string& family);  ///< or nothing
};

/// The kinds of node of one family, from its XML file. Only normalisation asks; plots play as stored.
///
///     <nodes version="1">
///         <ActionNode menu="Flow">
///             <delayTime type="Float" default="2" portType="EnterPort,OutPort"/>
///         </ActionNode>
///     </nodes>
class GraphNodeDefConfig final : public Counted {
    HALCYON_CLASS(GraphNodeDefConfig, Counted)
public:
    /// Reads the file again when it has changed. An unknown family, a missing or a broken file is an Error.
    static Ptr<GraphNodeDefConfig> getInstance(const std::string& family);
    explicit GraphNodeDefConfig(Ptr<EditorNodeGraphConfig> family) : m_Family(std::move(family)) {}

    Ptr<NodeDefVO> getNodeDefVo(const std::string& kind) const;  ///< the last; none is logged
    const std::string& getVersion() const { return m_Version; }
    const std::vector<Ptr<NodeDefVO>>& getNodeVoList() const { return m_NodeVOList; }

private:
    void tryLoad();

    const Ptr<EditorNodeGraphConfig> m_Family;
    std::string m_Version;
    std::vector<Ptr<NodeDefVO>> m_NodeVOList;
    std::optional<std::filesystem::file_time_type> m_LastModifyTime;
};

}  // namespace halcyon
