#pragma once

#include <optional>
#include <string>

#include "engine/object/Ptr.h"
#include "engine/object/Ref.h"

namespace halcyon {

class DataAsset;
class SceneObject;
class Sprite;

/// Loads by the logical names of the source list, for scripts as members of ResFacade. An unknown name is
/// logged and gives nothing.
namespace NamedResources {

std::optional<std::string> GetAssetPathByName(const std::string& name);
Ptr<Sprite> LoadSpriteByName(const std::string& name);
Ref<SceneObject> LoadGameObjectByName(const std::string& name);  ///< a new copy of the template
Ptr<DataAsset> LoadDataAssetByName(const std::string& name);

}  // namespace NamedResources
}  // namespace halcyon
