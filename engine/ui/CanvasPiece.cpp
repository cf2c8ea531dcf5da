/*
 * Joins the triangles of many draw items into parts, runs of one material and texture, and draws
 * one item for each part. Join works turn, scale and tint into the vertices but takes the place
 * out, so that a mere move needs no new Join. IsJoinedFor tells whether the last one still holds.
 */
#include "engine/ui/CanvasPiece.h"

#include <algorithm>

namespace halcyon {

bool CanvasPiece::IsJoinedFor(const Matrix4& toWorld) const {
    // Compares only rows 0 to 2, which turn and stretch; row 3 is the place.
    return !isStale && std::equal(toWorld.m.begin(), toWorld.m.begin() + 3, m_JoinedFor.m.begin());
}

void CanvasPiece::Join(const DrawList& items, const Matrix4& toWorld) {
    m_Vertices.clear();
    m_Triangles.clear();
    m_Parts.clear();
    m_Bounds = {};
    m_JoinedFor = toWorld;
    const Vector3 place{toWorld.m[3][0], toWorld.m[3][1], toWorld.m[3][2]};
    for (const DrawItem& item : items.Items()) {
        if (m_Parts.empty() || m_Parts.back().material != item.material ||
            m_Parts.back().texture != item.texture)
            m_Parts.push_back({item.material, item.texture, std::uint32_t(m_Vertices.size()),
                               std::uint32_t(m_Triangles.size())});
        // Makes indexes count from the part's first vertex. With 14 vertices so far, a part from
        // 10 and an item from 6, the shift is -2, wrapped, and index 6 becomes 4.
        const std::uint32_t shift =
            std::uint32_t(m_Vertices.size()) - m_Parts.back().firstVertex - item.firstVertex;
        for (const std::uint32_t index : item.triangles)
            m_Triangles.push_back(index + shift);
        for (const Vertex& vertex : item.vertices) {
            m_Vertices.push_back(
                {item.toWorld.Point(vertex.position) - place, vertex.uv, vertex.color.Tinted(item.tint)});
            m_Bounds.Add(m_Vertices.back().position);
        }
    }
}

// The caller's item is overwritten for each part and keeps the last one's values.
void CanvasPiece::Draw(DrawList& list, DrawItem& item) const {
    if (!list.Shows(m_Bounds.Transformed(item.toWorld), item.layer)) return;
    const std::uint32_t groupStart = item.keptVertex;
    const std::span vertices(m_Vertices);
    const std::span triangles(m_Triangles);
    for (std::size_t i = 0; i < m_Parts.size(); ++i) {
        const Part& part = m_Parts[i];
        const bool isLast = i + 1 == m_Parts.size();
        const std::size_t endVertex = isLast ? vertices.size() : m_Parts[i + 1].firstVertex,
                          endIndex = isLast ? triangles.size() : m_Parts[i + 1].firstIndex;
        item.material = part.material.Get();
        item.texture = part.texture.Get();
        item.vertices = vertices.subspan(part.firstVertex, endVertex - part.firstVertex);
        item.triangles = triangles.subspan(part.firstIndex, endIndex - part.firstIndex);
        item.keptVertex = groupStart + part.firstVertex;
        list.Add(item);
    }
}

}  // namespace halcyon
