#pragma once

#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/KeptVertices.h"
#include "engine/render/Material.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

/// A child of a canvas in the world, with all below it: a title, say. There are many, they move all the time,
/// and little else about them changes. So the triangles of its graphics are joined once, and each frame only
/// says where it stands.
struct CanvasPiece {
    Ref<RectTransform> root;
    std::size_t firstElement = 0, endElement = 0;  ///< of the canvas's content
    bool canJoin = false;  ///< no masks, groups or canvases in it, and nothing that changes by itself
    bool isStale = true;
    std::uint32_t keptVertex = 0;  ///< its first one where the canvas keeps them

    /// Whether its triangles are good for this placement.
    bool IsJoinedFor(const Matrix4& toWorld) const;
    void Join(const DrawList& items, const Matrix4& toWorld);
    KeptVertices::Group GetGroup() const { return {m_Vertices, m_Bounds}; }
    /// `item` has all that holds for the whole canvas, and where the group begins if it is kept.
    void Draw(DrawList& list, DrawItem& item) const;

private:
    /// Neighbours of one look.
    struct Part {
        Ptr<Material> material;
        Ptr<Texture> texture;
        std::uint32_t firstVertex = 0, firstIndex = 0;
    };

    // Along the world's axes, from where the root stands.
    std::vector<Vertex> m_Vertices;
    std::vector<std::uint32_t> m_Triangles;
    std::vector<Part> m_Parts;
    Bounds m_Bounds;
    Matrix4 m_JoinedFor;
};

}  // namespace halcyon
