#include "engine/skeleton/SkeletonMesher.h"

#include <algorithm>

namespace halcyon {

void SkeletonMesher::Build(const Skeleton& skeleton, SlotRange slots, float scale, Color tint,
                           Mesh::Geometry& geometry) {
    constexpr Color kWhite{1, 1, 1, 1};
    m_Built = StampOf(skeleton, slots);
    m_Images.clear();
    for (int i = slots.first; i < slots.end; ++i) {
        const int slot = slots.isFrontFirst ? slots.first + slots.end - 1 - i : i;
        const Attachment* attachment = skeleton.GetAttachment(slot);
        const AttachmentImage* image = attachment ? attachment->GetImage().Get() : nullptr;
        if (!image || !image->GetMaterial()) continue;

        const Color color = skeleton.GetPose().colors[std::size_t(slot)] * tint;
        const auto first = std::uint32_t(geometry.vertices.size());
        if (!AddVertices(skeleton, slot, *attachment, scale, color == kWhite ? Color32() : Color32(color),
                         geometry.vertices))
            continue;
        if (m_Images.empty() || m_Images.back()->GetMaterial() != image->GetMaterial()) {
            if (!m_Images.empty()) geometry.EndSubMesh();
            m_Images.push_back(attachment->GetImage());
        }
        for (const std::uint32_t point : attachment->GetShape().triangles)
            geometry.triangles.push_back(first + point);
    }
    if (!m_Images.empty()) geometry.EndSubMesh();
}

bool SkeletonMesher::AddVertices(const Skeleton& skeleton, int slot, const Attachment& attachment,
                                 float scale, Color32 color, std::vector<Vertex>& vertices) {
    const AttachmentShape& shape = attachment.GetShape();
    const std::span<const Affine> bones = skeleton.GetBonePlaces();
    const auto isLacking = [&](const AttachmentShape::Pull& pull) { return pull.bone >= int(bones.size()); };
    if (std::ranges::any_of(shape.pulls, isLacking)) return false;

    const Rect uv = attachment.GetImage()->GetUv();
    const auto slotBone = std::size_t(skeleton.GetAsset()->GetSlots()[std::size_t(slot)].bone);
    const Affine rigid = bones[slotBone] * attachment.GetImageToBone();
    const float rigidShare = shape.pulls.empty() ? scale : 0;
    const std::size_t first = vertices.size();
    for (const Vector2 point : shape.points)
        vertices.push_back({rigid.Point(point) * rigidShare, uv.Min() + uv.Size() * point, color});

    for (const AttachmentShape::Pull& pull : shape.pulls) {
        const Affine pulled = bones[std::size_t(pull.bone)] * pull.fromSlot * attachment.GetImageToBone();
        for (std::size_t i = 0; i < shape.points.size(); ++i)
            vertices[first + i].position += pulled.Point(shape.points[i]) * (pull.weights[i] * scale);
    }
    return true;
}

}  // namespace halcyon
