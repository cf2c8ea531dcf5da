/*
 * Poses a mesh by its bones in two steps that share m_Moves: PlaceBones fills it with one matrix
 * for each bind pose, and Skin blends the vertices with these into another mesh. GetBounds and
 * BakeMesh run PlaceBones themselves. AddItems does not, so it draws with the matrices that the
 * latest of those calls left.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void SkinnedMeshRenderer::PlaceBones() {
    const std::vector<Matrix4>& poses = m_Mesh->GetBindPoses();
    const Matrix4 toOwn = GetTransform()->GetWorldToLocal();
    // Sized by the bind poses, so a short bone list or an empty reference leaves a default entry,
    // not a gap.
    m_Moves.assign(poses.size(), {});
    // Read from right to left: from rest into the bone's space, out to the world, then into the
    // renderer's space.
    for (std::size_t i = 0; i < std::min(poses.size(), m_Bones.size()); ++i)
        if (m_Bones[i]) m_Moves[i] = toOwn * m_Bones[i]->GetLocalToWorld() * poses[i];
}

void SkinnedMeshRenderer::Skin(Mesh& posed) const {
    const std::vector<BoneWeight>& weights = m_Mesh->GetBoneWeights();
    Mesh::Geometry& geometry = posed.BeginRewrite();
    geometry = m_Mesh->GetGeometry();
    for (std::size_t i = 0; i < std::min(weights.size(), geometry.vertices.size()); ++i) {
        const auto& [bones, shares] = weights[i];
        // Nothing divides by the sum of the shares, so they have to add up to 1: bones that take a
        // vertex to x = 2 and x = 4 with shares 0.25 and 0.75 give 3.5.
        Vector3 moved;
        for (std::size_t k = 0; k < bones.size(); ++k)
            if (shares[k] != 0)
                moved =
                    moved + m_Moves[std::size_t(bones[k])].Point(geometry.vertices[i].position) * shares[k];
        geometry.vertices[i].position = moved;
    }
    posed.EndRewrite();
}

Ptr<Mesh> SkinnedMeshRenderer::BakeMesh() {
    const auto baked = Make<Mesh>();
    if (!m_Mesh) return baked;
    PlaceBones();
    Skin(*baked);
    return baked;
}

/// A vertex lies between the places that its bones would take it to, so no vertex needs to be looked at.
Bounds SkinnedMeshRenderer::GetBounds() {
    if (!m_Mesh || m_Mesh->GetBounds().IsEmpty()) return {};
    PlaceBones();
    // Without weights Skin leaves the vertices at rest, so the box at rest counts too.
    Bounds bounds = m_Mesh->GetBoneWeights().empty() ? m_Mesh->GetBounds() : Bounds{};
    for (const Matrix4& move : m_Moves) {
        const Bounds moved = m_Mesh->GetBounds().Transformed(move);
        bounds.Add(moved.min);
        bounds.Add(moved.max);
    }
    return bounds.Transformed(GetTransform()->GetLocalToWorld());
}

void SkinnedMeshRenderer::AddItems(DrawList& list, DrawItem& item) {
    if (!m_Posed) m_Posed = Make<Mesh>();
    Skin(*m_Posed);
    m_Posed->AddItems(list, item, m_Materials);
}

HALCYON_DESCRIBE(SkinnedMeshRenderer) {
    type.Stored("mesh", &SkinnedMeshRenderer::m_Mesh)
        .Stored("bones", &SkinnedMeshRenderer::m_Bones)
        .Property("mesh", &SkinnedMeshRenderer::GetMesh, &SkinnedMeshRenderer::SetMesh)
        .Property("bones", &SkinnedMeshRenderer::GetBones, &SkinnedMeshRenderer::SetBones)
        .Method("BakeMesh", &SkinnedMeshRenderer::BakeMesh);
}

}  // namespace halcyon
