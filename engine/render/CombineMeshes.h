#pragma once

#include "engine/render/Mesh.h"

namespace halcyon {

struct CombineEntry {
    Ptr<Mesh> mesh;
    int subMesh = 0;
    Matrix4 placement;  ///< into the space of the result
};

/// One mesh of all entries: merged into one sub-mesh, or one for each. An entry brings all vertices of its
/// mesh, and its bones behind those of the entries before it. The result has bones if all entries have.
Ptr<Mesh> CombineMeshes(std::span<const CombineEntry> entries, bool merges);

}  // namespace halcyon
