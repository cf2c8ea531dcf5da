#pragma once

#include "engine/render/Sprite.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

/// The sprite is stretched; stretched but for its border, which keeps its width; or shown in part, by the
/// fill amount.
HALCYON_ENUM(ImageKind, Simple, Sliced, Filled)

/// From the left, or a full turn from the top, clockwise.
HALCYON_ENUM(FillMethod, Horizontal, Radial)

/// Shows a sprite, or its colour without one.
class Image : public Graphic {
    HALCYON_CLASS(Image, Graphic)
public:
    const Ptr<Sprite>& GetSprite() const { return m_Sprite; }
    void SetSprite(Ptr<Sprite> sprite);
    /// Shown in place of the sprite while it is set. Reads as the sprite while it is not.
    const Ptr<Sprite>& GetOverrideSprite() const { return m_OverrideSprite ? m_OverrideSprite : m_Sprite; }
    void SetOverrideSprite(Ptr<Sprite> sprite);

    ImageKind GetKind() const { return m_Kind; }
    void SetKind(ImageKind kind);
    void SetFillMethod(FillMethod method);
    float GetFillAmount() const { return m_FillAmount; }
    void SetFillAmount(float amount);  ///< clamped to 0…1

    /// Where the picture's alpha is below it, pointers go through.
    float GetHitThreshold() const { return m_HitThreshold; }
    void SetHitThreshold(float alpha) { m_HitThreshold = alpha; }

    void SetNativeSize();  ///< a unit for each texel
    float GetPreferredWidth() const override;
    float GetPreferredHeight() const override;

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    Texture* GetDrawnTexture() const override;
    bool IsHitAt(Vector2 point) const override;

private:
    Rect GetPictureRect() const;
    template <class T>
    void Change(T& field, T value);

    Ptr<Sprite> m_Sprite, m_OverrideSprite;
    ImageKind m_Kind = ImageKind::Simple;
    FillMethod m_FillMethod = FillMethod::Horizontal;
    float m_FillAmount = 1, m_HitThreshold = 0;
    bool m_PreservesAspect = false;  // the whole picture fits in, with room at the sides (simple images)
};

}  // namespace halcyon
