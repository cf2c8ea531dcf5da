#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/skeleton/Affine.h"

namespace halcyon {

/// A sprite and the material that draws it. Where an attachment has none, it draws nothing.
class AttachmentImage : public Counted {
    HALCYON_CLASS(AttachmentImage, Counted)
public:
    /// The material has the sprite's texture already.
    AttachmentImage(Ptr<Sprite> sprite, Ptr<Material> material);
    /// With a material of its own: a copy of `look`, or of the standard one for skeletons.
    static Ptr<AttachmentImage> FromSprite(const Ptr<Sprite>& sprite, const Ptr<Material>& look = nullptr);

    const Ptr<Sprite>& GetSprite() const { return m_Sprite; }
    const Ptr<Material>& GetMaterial() const { return m_Material; }
    const Rect& GetUv() const { return m_Uv; }

private:
    Ptr<Sprite> m_Sprite;
    Ptr<Material> m_Material;
    Rect m_Uv;
};

/// The triangles that an image is drawn with; all copies of an attachment share them.
struct AttachmentShape {
    std::vector<Vector2> points;  ///< in the image, from (0, 0) lower left to (1, 1)
    std::vector<std::uint32_t> triangles;

    /// A bone that pulls at the points. Without any, they go with the bone of the slot.
    struct Pull {
        int bone = 0;
        Affine fromSlot;             ///< from the slot's bone to this one, in the setup pose
        std::vector<float> weights;  ///< for each point; those of all pulls add up to 1
    };
    std::vector<Pull> pulls;

    static const std::shared_ptr<const AttachmentShape>& Rectangle();
};

HALCYON_ENUM(AttachmentKind, Region, Mesh, Point)

/// What a slot can show: an image on a rectangle or a mesh, or a mere point.
class Attachment : public Counted {
    HALCYON_CLASS(Attachment, Counted)
public:
    /// A region without image, at the origin of its bone.
    explicit Attachment(std::string name = {}) : m_Name(std::move(name)) {}

    const std::string& GetName() const { return m_Name; }
    AttachmentKind GetKind() const { return m_Kind; }

    const Ptr<AttachmentImage>& GetImage() const { return m_Image; }
    /// Takes the size and the pivot of its sprite; nothing strips it. Points take none. An Error for the
    /// attachments of a skeleton asset, which all its skeletons share: change a copy.
    void SetImage(Ptr<AttachmentImage> image);

    Ptr<Attachment> Copy() const;
    Ptr<Attachment> CopyWith(Ptr<AttachmentImage> image) const;
    /// For the same picture in another texture: size and pivot stay.
    Ptr<Attachment> CopyMovedTo(Ptr<AttachmentImage> image) const;

    // ---- For meshing ----

    const AttachmentShape& GetShape() const { return *m_Shape; }
    const Affine& GetImageToBone() const { return m_ImageToBone; }
    /// Moves on whenever any attachment changes: they don't know who shows them.
    static std::uint32_t GetRevision() { return s_Revision; }

private:
    friend class SkeletonAsset;
    void Fit(Vector2 size, Vector2 pivot);

    static inline std::uint32_t s_Revision = 0;

    std::string m_Name;
    AttachmentKind m_Kind = AttachmentKind::Region;
    Placement m_Place;
    std::shared_ptr<const AttachmentShape> m_Shape = AttachmentShape::Rectangle();
    Ptr<AttachmentImage> m_Image;
    Affine m_ImageToBone;
    bool m_IsShared = false;
};

}  // namespace halcyon
