#pragma once

#include "engine/asset/Asset.h"
#include "engine/object/StoredField.h"

namespace halcyon {

/// Reads a ".mesh" file; a wrong one is an Error. Only "vertices" and "subMeshes" are needed.
///
///     {"vertices": [[0, 0, 0], [0, 1, 0], [1, 0, 0]],
///      "uv": [[0, 0], [0, 1], [1, 0]],
///      "colors": ["#FFFFFF", "#FFFFFF", "#FF8000"],
///      "subMeshes": [[0, 1, 2]],
///      "bones": [{"position": [0, 0, 0]}, {"position": [0, 1, 0], "rotation": [0, 0, 90]}],
///      "weights": [[0, 1], [0, 0.25, 1, 0.75], [0, 1]],
///      "bounds": [[-1, 0, 0], [2, 2, 0]]}
///
/// Bones stand as they do at rest, in the mesh's space. A vertex's weights are up to four pairs of bone and
/// share. Bounds are two opposite corners, for meshes that their shader moves.
Ptr<Asset> ReadMesh(const DataNode& data, FieldReader& reader);

}  // namespace halcyon
