#pragma once

#include "engine/asset/Asset.h"
#include "engine/render/Picture.h"
#include "engine/render/Texture.h"

namespace halcyon {

/// A part of a texture, as images and sprite renderers show it.
class Sprite : public Asset {
    HALCYON_CLASS(Sprite, Asset)
public:
    Sprite() = default;
    Sprite(Ptr<Texture> texture, Rect texels, Vector2 pivot = {0.5f, 0.5f}, Vector4 border = {});

    const Ptr<Texture>& GetTexture() const { return m_Texture; }
    Rect GetRect() const;  ///< in texels, from the lower left; the whole texture unless set
    Vector2 GetPivot() const { return m_Pivot; }  ///< (0, 0) lower left, (1, 1) upper right
    /// Widths of the edges that keep their size when it is stretched, in texels: left, bottom, right, top.
    Vector4 GetBorder() const { return m_Border; }
    float GetPixelsPerUnit() const { return m_PixelsPerUnit; }  ///< texels for one unit of the world
    Rect GetOuterUv() const;                                    ///< texture coordinates of the rectangle
    /// With colours that are not multiplied by their alpha. An Error for a texture without its readable copy.
    Picture GetPicture() const;

private:
    Ptr<Texture> m_Texture;
    Rect m_Rect;
    Vector2 m_Pivot{0.5f, 0.5f};
    Vector4 m_Border;
    float m_PixelsPerUnit = 100;
};

}  // namespace halcyon
