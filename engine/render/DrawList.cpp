/*
 * Collects what a frame draws, with clip rectangles and the viewers that sources test against
 * before adding items.
 */
#include "engine/render/DrawList.h"

#include <algorithm>

namespace halcyon {

std::span<const std::uint32_t> DrawItem::QuadTriangles(std::size_t quads) {
    static const std::vector<std::uint32_t> triangles = [] {
        std::vector<std::uint32_t> all;
        // Quad 1 gives 4, 5, 6, 6, 7, 4. The table is built once, and requests beyond kMostQuads
        // are cut short.
        for (std::uint32_t quad = 0; quad < kMostQuads; ++quad)
            for (const std::uint32_t corner : {0u, 1u, 2u, 2u, 3u, 0u})
                all.push_back(quad * 4 + corner);
        return all;
    }();
    return std::span(triangles).first(std::min(quads, kMostQuads) * 6);
}

void DrawList::Clear() {
    m_Items.clear();
    // Keeps entry 0, which clips nothing, so AddClip returns 1 first.
    m_Clips.resize(1);
    m_Viewers.clear();
    m_Layers = 0;
    m_IsForAllCameras = false;
}

void DrawList::AddViewer(const Frustum& frustum, std::uint32_t layers) {
    m_Viewers.push_back({frustum, layers});
    m_Layers |= layers;
}

bool DrawList::Shows(const Bounds& inWorld, int layer) const {
    return !inWorld.IsEmpty() && std::ranges::any_of(m_Viewers, [&](const Viewer& viewer) {
        // One viewer must pass both tests; a layer of one and the frustum of another don't add up.
        return viewer.layers >> layer & 1 && viewer.frustum.Meets(inWorld);
    });
}

int DrawList::AddClip(Vector3 corner, Vector3 oppositeCorner) {
    m_Clips.push_back({corner, oppositeCorner});
    return int(m_Clips.size()) - 1;
}

}  // namespace halcyon
