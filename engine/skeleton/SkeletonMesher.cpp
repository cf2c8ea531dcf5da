/*
 * Turns the attachments in a range of slots into one list of vertices and triangles, cut into
 * sub-meshes by material. FindPieces gathers what does not depend on the pose, and Build lays
 * those pieces out with the present bone places and colours. A stamp ties the two together: as
 * long as only the pose moves on, the gathered pieces are used again.
 */
#include "engine/skeleton/SkeletonMesher.h"

#include <algorithm>

namespace halcyon {

void SkeletonMesher::Build(const Skeleton& skeleton, SlotRange slots, float scale, Color tint,
                           Mesh::Geometry& geometry) {
    constexpr Color kWhite{1, 1, 1, 1};
    const Stamp stamp = StampOf(skeleton, slots);
    const auto hasMaterial = [](const Ptr<AttachmentImage>& image) { return bool(image->GetMaterial()); };
    // The exchange stores the new stamp, pose included, but only the look decides whether the
    // pieces are gathered again. An image whose material has gone also forces that.
    if (std::exchange(m_Built, stamp).look != stamp.look || !std::ranges::all_of(m_Images, hasMaterial))
        FindPieces(skeleton, slots);

    const std::span<const Affine> bones = skeleton.GetBonePlaces();
    for (const Piece& piece : m_Pieces) {
        if (piece.beginsSubMesh && !geometry.triangles.empty()) geometry.EndSubMesh();
        const Color color = skeleton.GetPose().colors[std::size_t(piece.slot)] * tint;
        const auto first = std::uint32_t(geometry.vertices.size());
        piece.AddVertices(bones, scale, color == kWhite ? Color32() : Color32(color), geometry.vertices);
        for (const std::uint32_t point : piece.shape->triangles)
            geometry.triangles.push_back(first + point);
    }
    if (!m_Pieces.empty()) geometry.EndSubMesh();
}

void SkeletonMesher::FindPieces(const Skeleton& skeleton, SlotRange slots) {
    m_Pieces.clear();
    m_Images.clear();
    for (int i = slots.first; i < slots.end; ++i) {
        // With first 2, end 5 and the front first, i = 2 gives slot 4 and i = 4 gives slot 2.
        const int slot = slots.isFrontFirst ? slots.first + slots.end - 1 - i : i;
        const Attachment* attachment = skeleton.GetAttachment(slot);
        const AttachmentImage* image = attachment ? attachment->GetImage().Get() : nullptr;
        if (!image || !image->GetMaterial()) continue;
        std::optional<Piece> piece = PieceOf(skeleton, slot, *attachment);
        if (!piece) continue;
        // Only neighbours share a sub-mesh: materials A, B, A make three, since joining both A
        // would break the order of drawing.
        piece->beginsSubMesh = m_Images.empty() || m_Images.back()->GetMaterial() != image->GetMaterial();
        if (piece->beginsSubMesh) m_Images.push_back(attachment->GetImage());
        m_Pieces.push_back(*piece);
    }
}

/// Nothing for one that needs a bone which the skeleton lacks.
std::optional<SkeletonMesher::Piece> SkeletonMesher::PieceOf(const Skeleton& skeleton, int slot,
                                                             const Attachment& attachment) {
    const SkeletonAsset& asset = *skeleton.GetAsset();
    const AttachmentShape& shape = attachment.GetShape();
    const auto isLacking = [&](const AttachmentShape::Pull& pull) {
        return pull.bone >= int(asset.GetBones().size());
    };
    if (std::ranges::any_of(shape.pulls, isLacking)) return std::nullopt;
    // The Ptr keeps the attachment alive, and so the shape that is held here by bare pointer.
    return Piece{.attachment = const_cast<Attachment*>(&attachment),
                 .shape = &shape,
                 .imageToBone = attachment.GetImageToBone(),
                 .uv = attachment.GetImage()->GetUv(),
                 .slot = slot,
                 .bone = asset.GetSlots()[std::size_t(slot)].bone};
}

void SkeletonMesher::Piece::AddVertices(std::span<const Affine> bones, float scale, Color32 color,
                                        std::vector<Vertex>& vertices) const {
    const Affine rigid = bones[std::size_t(bone)] * imageToBone;
    // With pulls, the vertices start at zero here and the loop below adds up their weighted
    // places.
    const float rigidShare = shape->pulls.empty() ? scale : 0;
    const std::size_t first = vertices.size();
    for (const Vector2 point : shape->points)
        vertices.push_back({rigid.Point(point) * rigidShare, uv.Min() + uv.Size() * point, color});

    for (const AttachmentShape::Pull& pull : shape->pulls) {
        // Read from the right: image to the slot's bone, from there to the pulling bone as in the
        // setup pose, then to where that bone is now.
        const Affine pulled = bones[std::size_t(pull.bone)] * pull.fromSlot * imageToBone;
        for (std::size_t i = 0; i < shape->points.size(); ++i)
            vertices[first + i].position += pulled.Point(shape->points[i]) * (pull.weights[i] * scale);
    }
}

bool SkeletonMesher::AddVertices(const Skeleton& skeleton, int slot, const Attachment& attachment,
                                 float scale, Color32 color, std::vector<Vertex>& vertices) {
    const std::optional<Piece> piece = PieceOf(skeleton, slot, attachment);
    if (piece) piece->AddVertices(skeleton.GetBonePlaces(), scale, color, vertices);
    return piece.has_value();
}

}  // namespace halcyon
