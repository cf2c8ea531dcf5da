/*
 * Joins sprites to materials and fits the pair to a bone. FromSprite makes the pair, SetImage
 * hangs it on an attachment, and Fit works out the matrix that takes the unit square of the image
 * into the space of the bone. The copies carry that matrix along, so CopyWith fits a new picture
 * afresh while CopyMovedTo leaves it where the old one was.
 */
#include "engine/skeleton/Attachment.h"

#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/SkeletonShaders.h"

namespace halcyon {

// The texture area is read through the member, as the parameter is moved from by then; m_Sprite
// has to stay declared before m_Uv.
AttachmentImage::AttachmentImage(Ptr<Sprite> sprite, Ptr<Material> material)
    : m_Sprite(std::move(sprite)), m_Material(std::move(material)), m_Uv(m_Sprite->GetOuterUv()) {}

Ptr<AttachmentImage> AttachmentImage::FromSprite(const Ptr<Sprite>& sprite, const Ptr<Material>& look) {
    if (!sprite || !sprite->GetTexture()) return nullptr;
    return Make<AttachmentImage>(sprite, SkeletonShaders::MaterialFor(sprite->GetTexture(), look));
}

const std::shared_ptr<const AttachmentShape>& AttachmentShape::Rectangle() {
    static const auto rectangle = std::make_shared<const AttachmentShape>(
        AttachmentShape{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}, {0, 1, 2, 2, 3, 0}, {}});
    return rectangle;
}

void Attachment::SetImage(Ptr<AttachmentImage> image) {
    if (m_IsShared) throw Error("the attachment " + m_Name + " is shared by all skeletons of its asset");
    if (m_Kind == AttachmentKind::Point) return;
    m_Image = std::move(image);
    ++s_Revision;
    if (!m_Image) return;
    const Sprite& sprite = *m_Image->GetSprite();
    // 200 pixels at 100 pixels per world unit become 200 * (1000 / 100) = 2000 skeleton units.
    Fit(sprite.GetRect().Size() * (kSkeletonUnitsPerWorldUnit / sprite.GetPixelsPerUnit()),
        sprite.GetPivot());
}

// With size (200, 100) and pivot (0.5, 0.5) the inner origin is (-100, -50), so the middle of the
// image lands on the position in m_Place.
void Attachment::Fit(Vector2 size, Vector2 pivot) {
    m_ImageToBone = Affine::Of(m_Place) * Affine::Scaling(size, -(size * pivot));
}

Ptr<Attachment> Attachment::Copy() const {
    return CopyMovedTo(m_Image);
}

Ptr<Attachment> Attachment::CopyWith(Ptr<AttachmentImage> image) const {
    Ptr<Attachment> copy = Copy();
    copy->SetImage(std::move(image));
    return copy;
}

// m_IsShared stays false in the copy, which is why a copy of a shared attachment can be changed.
Ptr<Attachment> Attachment::CopyMovedTo(Ptr<AttachmentImage> image) const {
    Ptr<Attachment> copy = Make<Attachment>(m_Name);
    copy->m_Kind = m_Kind;
    copy->m_Place = m_Place;
    copy->m_Shape = m_Shape;
    copy->m_Image = std::move(image);
    copy->m_ImageToBone = m_ImageToBone;
    return copy;
}

HALCYON_DESCRIBE(AttachmentImage) {
    type.Method("FromSprite", &AttachmentImage::FromSprite, nullptr)
        .Property("sprite", &AttachmentImage::GetSprite)
        .Property("material", &AttachmentImage::GetMaterial);
}
HALCYON_DESCRIBE(Attachment) {
    type.Constructor<std::string>()
        .Property("name", &Attachment::GetName)
        .Property("kind", &Attachment::GetKind)
        .Property("image", &Attachment::GetImage, &Attachment::SetImage)
        .Method("Copy", &Attachment::Copy)
        .Method("CopyWith", &Attachment::CopyWith);
}

}  // namespace halcyon
