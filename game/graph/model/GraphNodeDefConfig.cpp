/*
 * Reads the kinds of node of a graph family from its XML file and keeps them in memory. A fixed
 * table gives each family its paths; getInstance looks the family up, keeps one shared object for
 * it and lets tryLoad compare the file's time on every call. Parsing goes top down, from kinds to
 * properties to their children. A reload changes the shared object in place, so earlier holders
 * see the new kinds as well.
 */
#include "game/graph/model/GraphNodeDefConfig.h"

#include <map>

#include "engine/core/Text.h"
#include "engine/core/Xml.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "framework/log/XLogger.h"

namespace halcyon {

namespace {

constexpr const char *kSkillConfig = "/sorrel_skillgraph/config/", *kStoryConfig = "/tlgraph/config/";

// The graphs and folder paths are joined to the data root without a separator, hence their leading
// slashes; icon is stored as it is.
constexpr struct Family {
    const char *key, *graphs, *folder, *nodes, *enumerations, *defaultName, *icon;
} kFamilies[] = {
    {EditorNodeGraphList::SkillGraphExtention, "/sorrel_skillgraph/skillgraph", kSkillConfig,
     "SkillNodeConfig.xml", "SkillNodeDefine.xml", "_SkillNodeGraph", "sorrel_skillgraph/config/icon/S.png"},
    {EditorNodeGraphList::AIGraphExtention, "/sorrel_skillgraph/aigraph", kSkillConfig, "AINodeConfig.xml",
     "AIEnumDefine.xml", "_AINodeGraph", "sorrel_skillgraph/config/icon/A.png"},
    {EditorNodeGraphList::ServerGraphExtention, "/sorrel_skillgraph/servergraph", kSkillConfig,
     "ServerNodeConfig.xml", "ServerEnumDefine.xml", "_ServerNodeGraph", nullptr},
    {EditorNodeGraphList::TimelineGraphExtention, "/DataAsset/tlgraph", kStoryConfig, "TLNodeConfig.xml",
     "TLEnumDefine.xml", "_TLNodeGraph", "tlgraph/config/T.png"},
};

Ptr<EditorNodeGraphConfig> MakeConfig(const Family& family) {
    const std::string& root = Folders::Get().applicationData;
    const auto config = Make<EditorNodeGraphConfig>();
    config->graphExtention = family.key;
    config->outputRootDir = root + family.graphs;
    config->nodeConfigFilePath = root + family.folder + family.nodes;
    config->nodeEnumFilePath = root + family.folder + family.enumerations;
    config->defaultName = family.defaultName;
    // Null marks a family without an icon. It must not reach the string, which cannot be built
    // from a null pointer.
    if (family.icon) config->iconPath = family.icon;
    return config;
}

PropertyType ReadPropertyType(std::string_view text) {
    for (const auto& [name, number] : TypeOf<PropertyType>().GetConstants())
        if (Text::EqualIgnoringCase(name, text)) return PropertyType(number);
    // The zero value, which no listed name has. It counts as simple, so ReadProperty skips the
    // children of such an element.
    return {};
}

Ptr<NodePropertyDefVO> ReadProperty(const XmlElement& element) {
    // Needs a name: an unnamed object would be destroyed at once and the level not counted during
    // the recursion below.
    const PropertyDepth depth;
    const auto property = Make<NodePropertyDefVO>();
    property->propName = element.name;
    property->propType = ReadPropertyType(element.Attribute("type").value_or(""));
    property->displayName = element.Attribute("displayName").value_or(element.name);
    property->defaultValue = element.Attribute("default").value_or("");
    property->extraParam = element.Attribute("extraParam").value_or("");
    property->visibleType = element.Attribute("visibleType").value_or("");
    if (const std::optional<std::string> ports = element.Attribute("portType")) {
        for (const std::string_view name : Text::Split(*ports, ",")) {
            // An unknown name still takes a place in the list, as None.
            const int* number = TypeOf<PortType>().FindNumberOf(name);
            property->portList.Add(number ? PortType(*number) : PortType::None);
        }
    }
    if (PropertyUtil::IsCompositeType(property->propType))
        for (const XmlElement& child : element.children)
            property->childPropList.Add(ReadProperty(child));
    return property;
}

Ptr<NodeDefVO> ReadKind(const XmlElement& element) {
    const auto kind = Make<NodeDefVO>();
    kind->nodeName = element.name;
    kind->nodeMenu = element.Attribute("menu").value_or("");
    kind->nodeDipslayName = element.Attribute("displayName").value_or(element.name);
    for (const XmlElement& property : element.children)
        kind->addPropertyConfig(*ReadProperty(property));
    return kind;
}

}  // namespace

Ptr<EditorNodeGraphConfig> EditorNodeGraphList::GetNodeGraphConfig(const std::string& family) {
    // Allocated and never deleted, so it is not destroyed at exit while other static objects may
    // still use it.
    static auto& configs = *new std::map<std::string, Ptr<EditorNodeGraphConfig>>;
    // Filled on the first call, so the data folder must be set by then; a later change of it does
    // not reach these paths.
    if (configs.empty())
        for (const Family& known : kFamilies)
            configs[known.key] = MakeConfig(known);
    const auto found = configs.find(family);
    return found == configs.end() ? nullptr : found->second;
}

Ptr<GraphNodeDefConfig> GraphNodeDefConfig::getInstance(const std::string& family) {
    static auto& instances = *new std::map<std::string, Ptr<GraphNodeDefConfig>>;
    const Ptr<EditorNodeGraphConfig> config = EditorNodeGraphList::GetNodeGraphConfig(family);
    // Rejected before the lookup below, which would add an empty entry for an unknown name.
    if (!config) throw Error("There is no family of graphs \"" + family + "\"");
    Ptr<GraphNodeDefConfig>& instance = instances[family];
    if (!instance) instance = Make<GraphNodeDefConfig>(config);
    instance->tryLoad();
    return instance;
}

/// Nothing changes until all of the file has been understood.
void GraphNodeDefConfig::tryLoad() {
    const std::string& path = m_Family->nodeConfigFilePath;
    std::error_code failure;
    // Taken before reading: if the file is written in between, its time differs on the next call
    // and it is read again.
    const auto time = std::filesystem::last_write_time(path, failure);  // finer than the seconds of Files
    if (failure) throw Error(path + ": " + failure.message());
    // Any difference counts, so restoring an older file reloads too. Before the first load the
    // stored time is empty and equals nothing.
    if (time == m_LastModifyTime) return;

    const XmlElement root = XmlElement::Parse(Files::Read(path), path);
    std::vector<Ptr<NodeDefVO>> kinds;
    for (const XmlElement& kind : root.children)
        kinds.push_back(ReadKind(kind));
    m_Version = root.Attribute("version").value_or("");
    m_NodeVOList = std::move(kinds);
    // Set last, so a file that failed to parse is tried again on the next call.
    m_LastModifyTime = time;
}

Ptr<NodeDefVO> GraphNodeDefConfig::getNodeDefVo(const std::string& kind) const {
    // From the back, so that the later of two kinds with the same name wins.
    for (auto known = m_NodeVOList.rbegin(); known != m_NodeVOList.rend(); ++known)
        if ((*known)->nodeName == kind) return *known;
    XLogger::LogError("Can not find NodeDef:" + kind);
    return nullptr;
}

HALCYON_DESCRIBE(EditorNodeGraphConfig) {
    using Self = EditorNodeGraphConfig;
    type.Constructor<>()
        .Property("graphExtention", &Self::graphExtention)
        .Property("outputRootDir", &Self::outputRootDir)
        .Property("nodeConfigFilePath", &Self::nodeConfigFilePath)
        .Property("nodeEnumFilePath", &Self::nodeEnumFilePath)
        .Property("defaultName", &Self::defaultName)
        .Property("iconPath", &Self::iconPath);
}

HALCYON_DESCRIBE(EditorNodeGraphList) {
    type.Constant("SkillGraphExtention", SkillGraphExtention)
        .Constant("AIGraphExtention", AIGraphExtention)
        .Constant("TimelineGraphExtention", TimelineGraphExtention)
        .Constant("ServerGraphExtention", ServerGraphExtention)
        .Method("GetNodeGraphConfig", &GetNodeGraphConfig);
}

HALCYON_DESCRIBE(GraphNodeDefConfig) {
    using Self = GraphNodeDefConfig;
    type.Method("getInstance", &Self::getInstance)
        .Method("getNodeDefVo", &Self::getNodeDefVo)
        .Method("getVersion", &Self::getVersion)
        .Method("getNodeVoList", &Self::getNodeVoList);
}

}  // namespace halcyon
