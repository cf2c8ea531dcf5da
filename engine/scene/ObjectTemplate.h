#pragma once

#include "engine/asset/Asset.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

class DataNode;
class FieldReader;

/// A tree of objects to make copies of: a window, a list cell, a model. TreeReader.h tells how to write one.
class ObjectTemplate final : public Asset {
    HALCYON_CLASS(ObjectTemplate, Asset)
public:
    /// The tree itself. It is in no scene and none of its hooks ever run; read it, don't change it. Scripts
    /// only get copies: what one of them wrote here would be in those of all others.
    Ref<SceneObject> GetPrototype() const { return m_Prototype; }

    /// Without arguments it has no parent and the prototype's placement. See the forms of SceneObject::Copy.
    template <class... Place>
    Ref<SceneObject> Instantiate(const Place&... place) const {
        return m_Prototype->Copy(place...);
    }

    static Ptr<Asset> Read(const DataNode& data, FieldReader& reader);

private:
    void FreeResources() override;
    Ref<SceneObject> m_Prototype;
};

}  // namespace halcyon
