/*
 * Joins meshes by appending their vertices, triangles, bone weights and bind poses, shifting
 * indices by what is already there.
 */
#include "engine/render/CombineMeshes.h"

namespace halcyon {

Ptr<Mesh> CombineMeshes(std::span<const CombineEntry> entries, bool merges) {
    Mesh::Geometry geometry;
    std::vector<BoneWeight> weights;
    std::vector<Matrix4> bindPoses;
    for (const auto& [mesh, subMesh, placement] : entries) {
        // Must run before this entry's vertices are added: after a mesh of 4 vertices, index 0
        // becomes 4.
        for (const std::uint32_t index : mesh->GetTriangles(subMesh))
            geometry.triangles.push_back(index + std::uint32_t(geometry.vertices.size()));
        if (!merges) geometry.EndSubMesh();
        for (const Vertex& vertex : mesh->GetVertices())
            geometry.vertices.push_back({placement.Point(vertex.position), vertex.uv, vertex.color});
        for (BoneWeight weight : mesh->GetBoneWeights()) {
            // Bones shift likewise, by the bind poses of earlier entries.
            for (int& bone : weight.bones)
                bone += int(bindPoses.size());
            weights.push_back(weight);
        }
        bindPoses.insert(bindPoses.end(), mesh->GetBindPoses().begin(), mesh->GetBindPoses().end());
    }
    const auto combined = Make<Mesh>();
    combined->SetGeometry(std::move(geometry));
    // One mesh without weights makes the counts differ, and the result stays without bones.
    if (weights.size() == combined->GetVertices().size())
        combined->SetSkin(std::move(weights), std::move(bindPoses));
    return combined;
}

}  // namespace halcyon
