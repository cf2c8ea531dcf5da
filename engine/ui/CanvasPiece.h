#pragma once

#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

/// The triangles of several graphics, along the world's axes.
struct JoinedGraphics {
    /// Neighbours of one look.
    struct Part {
        Ptr<Material> material;
        Ptr<Texture> texture;
        std::size_t firstIndex = 0;
        bool operator==(const Part&) const = default;
    };
    std::vector<Vertex> vertices;  ///< as seen from `place`
    std::vector<std::uint32_t> triangles;
    std::vector<Part> parts;

    void Join(const DrawList& items, Vector3 place);
    void Clear();
    /// Whether nothing but their vertices tells them apart.
    bool HasTrianglesOf(const JoinedGraphics& other) const {
        return vertices.size() == other.vertices.size() && triangles == other.triangles &&
               parts == other.parts;
    }
};

/// A child of a canvas in the world, with all below it: a title, say. There are many, they move all the time,
/// and little else about them changes. So the triangles of its graphics are joined once, and from then on
/// only a move is told.
struct CanvasPiece {
    Ref<RectTransform> root;
    std::size_t firstElement = 0, endElement = 0;  ///< of the canvas's content
    bool canJoin = false;   ///< no masks, groups or canvases in it, and nothing that changes by itself
    bool isStale = true;    ///< its graphics look different now
    bool isMarked = false;  ///< it has changed or moved since it was drawn

    /// Whether its triangles are good for this placement.
    bool IsJoinedFor(const Matrix4& toWorld) const;
    Matrix4 joinedFor;
    JoinedGraphics joined;
};

}  // namespace halcyon
