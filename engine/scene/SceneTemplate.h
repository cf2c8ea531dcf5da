#pragma once

#include "engine/asset/Asset.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

class DataNode;
class FieldReader;

/// The objects of a scene file before they enter the world. Its file is written like a template (see
/// TreeReader.h), with the scene's objects as "children".
class SceneTemplate final : public Asset {
    HALCYON_CLASS(SceneTemplate, Asset)
public:
    /// Hands the objects over, below one that stands for the scene. Once: whoever loads the scene again reads
    /// it anew.
    SceneObject* TakeObjects();

    static Ptr<Asset> Read(const DataNode& data, FieldReader& reader);

private:
    void FreeResources() override;
    Ref<SceneObject> m_Root;
};

}  // namespace halcyon
