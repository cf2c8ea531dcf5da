/*
 * Joins draw items in their order into one list of vertices and triangles, and starts a new part
 * wherever the material or texture differs from the item before.
 */
#include "engine/ui/JoinedGraphics.h"

namespace halcyon {

void JoinedGraphics::Clear() {
    vertices.clear();
    triangles.clear();
    parts.clear();
}

void JoinedGraphics::Join(const DrawList& items, Vector3 place) {
    Clear();
    for (const DrawItem& item : items.Items()) {
        if (parts.empty() || parts.back().material != item.material || parts.back().texture != item.texture)
            parts.push_back({item.material, item.texture, triangles.size()});
        // Indices of an item count from its firstVertex. With 100 vertices joined and firstVertex
        // 40, index 42 becomes 102. A negative shift wraps round and still adds up.
        const std::uint32_t shift = std::uint32_t(vertices.size()) - item.firstVertex;
        for (const std::uint32_t index : item.triangles)
            triangles.push_back(index + shift);
        for (const Vertex& vertex : item.vertices)
            vertices.push_back(
                {item.toWorld.Point(vertex.position) - place, vertex.uv, vertex.color.Tinted(item.tint)});
    }
}

}  // namespace halcyon
