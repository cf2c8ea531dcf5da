#pragma once

#include <optional>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/skeleton/Skeleton.h"

namespace halcyon {

/// Slots from `first` up to, but without, `end`, which come in the order of drawing: from the back, or else
/// from the front.
struct SlotRange {
    int first = 0, end = 0;
    bool isFrontFirst = false;
    bool operator==(const SlotRange&) const = default;
};

/// Turns what a skeleton shows into triangles.
class SkeletonMesher {
public:
    /// Whether the last `Build` would give something else now.
    bool IsStale(const Skeleton& skeleton, SlotRange slots) const {
        return StampOf(skeleton, slots) != m_Built;
    }

    /// Fills an empty geometry; a new sub-mesh begins wherever the material changes. `scale` is the length of
    /// one skeleton unit.
    void Build(const Skeleton& skeleton, SlotRange slots, float scale, Color tint, Mesh::Geometry& geometry);
    /// For each sub-mesh, the first image in it.
    const std::vector<Ptr<AttachmentImage>>& GetImages() const { return m_Images; }

    /// Adds a vertex for each point of an attachment that has an image. False, and none, when it needs a bone
    /// that the skeleton lacks.
    static bool AddVertices(const Skeleton& skeleton, int slot, const Attachment& attachment, float scale,
                            Color32 color, std::vector<Vertex>& vertices);

private:
    /// All that the mesh of a slot follows from, but for the pose: in one place, so that a new pose does not
    /// fetch it from everywhere.
    struct Piece {
        Ptr<Attachment> attachment;
        const AttachmentShape* shape;
        Affine imageToBone;
        Rect uv;
        int slot, bone;
        bool beginsSubMesh = false;

        void AddVertices(std::span<const Affine> bones, float scale, Color32 color,
                         std::vector<Vertex>& vertices) const;
    };
    struct Look {
        int skeleton = -1;
        std::uint32_t shown = 0, attachments = 0;
        SlotRange slots;
        bool operator==(const Look&) const = default;
    };
    struct Stamp {
        Look look;
        std::uint32_t pose = 0;
        bool operator==(const Stamp&) const = default;
    };
    static Stamp StampOf(const Skeleton& skeleton, SlotRange slots) {
        return {{skeleton.GetInstanceId(), skeleton.GetLookRevision(), Attachment::GetRevision(), slots},
                skeleton.GetRevision()};
    }
    static std::optional<Piece> PieceOf(const Skeleton& skeleton, int slot, const Attachment& attachment);
    void FindPieces(const Skeleton& skeleton, SlotRange slots);

    Stamp m_Built;
    std::vector<Piece> m_Pieces;
    std::vector<Ptr<AttachmentImage>> m_Images;
};

}  // namespace halcyon
