#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Vertex.h"

namespace halcyon {

/// The triangles of one graphic, in the space of its rectangle. Kept from build to build, so that nothing is
/// allocated once it has grown.
class GraphicMesh {
public:
    void Clear() {
        m_Vertices.clear();
        m_Indices.clear();
    }
    void AddVertex(Vector3 position, Color32 color, Vector2 uv) {
        m_Vertices.push_back({position, uv, color});
    }
    int GetVertexCount() const { return int(m_Vertices.size()); }
    /// Clockwise, seen from the front.
    void AddTriangle(int a, int b, int c) {
        m_Indices.insert(m_Indices.end(), {std::uint32_t(a), std::uint32_t(b), std::uint32_t(c)});
    }
    /// Four vertices and two triangles.
    void AddRect(const Rect& place, const Rect& uv, Color32 color);

    std::vector<Vertex>& Vertices() { return m_Vertices; }
    const std::vector<std::uint32_t>& Indices() const { return m_Indices; }

private:
    std::vector<Vertex> m_Vertices;
    std::vector<std::uint32_t> m_Indices;
};

}  // namespace halcyon
