#pragma once

#include "engine/asset/Asset.h"
#include "engine/object/StoredField.h"

namespace halcyon {

/// Reads a ".texture" file: a picture with other settings than a plain one has. These are a plain one's:
///
///     {"picture": "Ground/Grass.png", "repeat": false, "smooth": true, "mipmaps": false,
///      "premultiplied": false, "readable": true}
///
/// "premultiplied" multiplies its colours by their alpha as it loads.
Ptr<Asset> ReadTexture(const DataNode& data, FieldReader& reader);

}  // namespace halcyon
