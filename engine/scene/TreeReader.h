#pragma once

#include "engine/object/DataNode.h"
#include "engine/object/StoredField.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

/// Reads the objects of templates and scenes, in two steps: first all objects and components, then their
/// fields, which may name any of them. Nothing enters the world yet.
///
///     {
///         "name": "Menu", "active": false, "tag": "Hall", "layer": "UI",
///         "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1]},              or "transform": {"position": [0,
///         1, 0]} "components": [{"class": "XSlider", "fill": "Bar/Fill:Image", "enabled": false}],
///         "children": [{"name": "Bar", "children": [...]}]
///     }
///
/// A field names an object or component by its path from the root object, which itself is "."; behind a ":"
/// stands the class where an object has several that fit. Assets are named by their path.
class TreeReader final : public FieldReader {
public:
    /// `assets` finds assets and takes the problems.
    explicit TreeReader(FieldReader& assets) : m_Assets(assets) {}
    SceneObject* Read(const DataNode& data);

private:
    struct Fields {
        Component* component;
        DataNode data;
    };

    SceneObject* Build(const DataNode& data, Transform* parent);
    void AddComponent(SceneObject& object, const DataNode& data);
    Object* FindInTemplate(std::string_view path, const Type& type) override;
    Ptr<Counted> FindAsset(std::string_view path, const Type& type) override;
    void Report(const std::string& problem) override;

    FieldReader& m_Assets;
    SceneObject* m_Root = nullptr;
    const SceneObject* m_Current = nullptr;  // problems are about it
    std::vector<Fields> m_Fields;
};

}  // namespace halcyon
