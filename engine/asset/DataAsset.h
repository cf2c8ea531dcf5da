#pragma once

#include "engine/asset/Asset.h"
#include "engine/object/StoredField.h"

namespace halcyon {

/// One object full of settings, shared by all who read it. Classes below it describe their stored fields; a
/// file of content names its class:
///
///     {"class": "CameraShakeConfig", "strength": 0.5}
class DataAsset : public Asset {
    HALCYON_CLASS(DataAsset, Asset)
public:
    static Ptr<Asset> Read(const DataNode& data, FieldReader& reader);

protected:
    /// The file's values are in the fields. An Error refuses the asset.
    virtual void OnFieldsLoaded() {}
};

}  // namespace halcyon
