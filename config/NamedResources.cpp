/*
 * Loads assets by a short name instead of a path. FindPath looks the name up in the
 * SourceListCTable, and each loader hands the path it gets to the ResFacade function for its type.
 * An unknown name is logged and gives an empty result, so callers have to check for null.
 */
#include "config/NamedResources.h"

#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/MediaTables.h"
#include "engine/asset/DataAsset.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

/// `kind` stands before the name in the log.
std::optional<std::string> FindPath(const std::string& name, const std::string& kind = {}) {
    // The path is copied out of the row, and an empty optional stands for a missing row. A row
    // whose path is an empty string still counts as found.
    if (const SourceListCVO* row = GetTable<SourceListCTable>().FindByName(name)) return row->SourcePath;
    XLogger::LogError("找不到resCvo resName: " + kind + name);
    return {};
}

}  // namespace

std::optional<std::string> NamedResources::GetAssetPathByName(const std::string& name) {
    return FindPath(name);
}
Ptr<Sprite> NamedResources::LoadSpriteByName(const std::string& name) {
    const auto path = FindPath(name, "Sprite:");
    return path ? ResFacade::LoadSpriteByPath(*path) : nullptr;
}
Ref<SceneObject> NamedResources::LoadGameObjectByName(const std::string& name) {
    const auto path = FindPath(name, "GameObject:");
    return path ? ResFacade::LoadGameObjectByPath(*path) : nullptr;
}
Ptr<DataAsset> NamedResources::LoadDataAssetByName(const std::string& name) {
    const auto path = FindPath(name, "DataAsset:");
    return path ? ResFacade::LoadDataAssetByPath(*path) : nullptr;
}

// Adds these functions to what scripts see of ResFacade, so scripts call them there, while C++
// code finds them in NamedResources.
HALCYON_EXTEND(ResFacade) {
    type.Method("GetAssetPathByName", &NamedResources::GetAssetPathByName)
        .Method("LoadSpriteByName", &NamedResources::LoadSpriteByName)
        .Method("LoadGameObjectByName", &NamedResources::LoadGameObjectByName)
        .Method("LoadDataAssetByName", &NamedResources::LoadDataAssetByName);
}

}  // namespace halcyon
