#pragma once

#include "engine/ui/Graphic.h"

namespace halcyon {

/// Shows a texture, also one that cameras draw to.
class RawImage : public Graphic {
    HALCYON_CLASS(RawImage, Graphic)
public:
    const Ptr<Texture>& GetTexture() const { return m_Texture; }
    void SetTexture(Ptr<Texture> texture);
    Rect GetUvRect() const { return m_UvRect; }  ///< the part that is shown, 0…1
    void SetUvRect(Rect rect);
    void SetNativeSize();

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    Texture* GetDrawnTexture() const override { return m_Texture.Get(); }

private:
    Ptr<Texture> m_Texture;
    Rect m_UvRect{0, 0, 1, 1};
};

}  // namespace halcyon
