/*
 * Draws a skeleton as a UI graphic. OnDrawing asks for new vertices when the mesher finds its last
 * build stale, BuildMesh fills the geometry and copies it to the graphic's mesh, and AddItems
 * splits that mesh by texture. AddItems depends on the submesh ends and images left by the last
 * build.
 */
#include "engine/skeleton/SkeletonGraphic.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/script/Mixin.h"

namespace halcyon {

void SkeletonGraphic::OnDrawing(float, bool) {
    const Skeleton& skeleton = *GetSkeleton();
    if (m_Mesher.IsStale(skeleton, {0, skeleton.GetSlotCount()})) MarkVerticesDirty();
}

void SkeletonGraphic::BuildMesh(GraphicMesh& mesh) {
    auto& [vertices, triangles, ends] = m_Geometry;
    vertices.clear();
    triangles.clear();
    ends.clear();
    const Skeleton& skeleton = *GetSkeleton();
    m_Mesher.Build(skeleton, {0, skeleton.GetSlotCount()}, m_UnitLength, GetColor(), m_Geometry);

    mesh.Clear();
    mesh.Vertices() = vertices;
    for (std::size_t i = 0; i < triangles.size(); i += 3)
        mesh.AddTriangle(int(triangles[i]), int(triangles[i + 1]), int(triangles[i + 2]));
}

void SkeletonGraphic::AddItems(DrawList& list, DrawItem& item) const {
    // Kept because item is overwritten in each turn, while every part is cut from the full spans.
    const DrawItem whole = item;
    std::uint32_t first = 0;
    for (std::size_t i = 0; i < m_Geometry.subMeshEnds.size(); ++i) {
        const std::uint32_t end = m_Geometry.subMeshEnds[i];
        item.triangles = whole.triangles.subspan(first, end - first);
        // Needs at least one index in the submesh. If its indices run from 4 to 9, it gets 6
        // vertices with firstVertex 4; the indices themselves are not shifted.
        const auto [lowest, highest] = std::ranges::minmax(item.triangles);
        item.vertices = whole.vertices.subspan(lowest, highest - lowest + 1);
        item.firstVertex = lowest;
        item.texture = m_Mesher.GetImages()[i]->GetSprite()->GetTexture().Get();
        list.Add(item);
        first = end;
    }
}

HALCYON_DESCRIBE(SkeletonGraphic) {
    DescribePlayer(type).Stored("unitLength", &SkeletonGraphic::m_UnitLength);
}

}  // namespace halcyon
