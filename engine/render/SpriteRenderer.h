#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace halcyon {

/// Shows a sprite in the world, its pivot at the object's place.
class SpriteRenderer : public Renderer {
    HALCYON_CLASS(SpriteRenderer, Renderer)
public:
    const Ptr<Sprite>& GetSprite() const { return m_Sprite; }
    void SetSprite(Ptr<Sprite> sprite) { m_Sprite = std::move(sprite); }
    Color GetColor() const { return m_Color; }
    void SetColor(Color color) { m_Color = color; }

    /// Repeats the sprite from the lower left until it fills its size; the last tiles are cut.
    bool IsTiled() const { return m_IsTiled; }
    void SetTiled(bool isTiled) { m_IsTiled = isTiled; }
    Vector2 GetSize() const { return m_Size; }  ///< of a tiled one, in world units
    void SetSize(Vector2 size) { m_Size = size; }

    Bounds GetBounds() override;

protected:
    void AddItems(DrawList& list, DrawItem& item) override;

private:
    /// All that its vertices depend on.
    struct Shape {
        Rect place, uv;
        Vector2 tile;
        bool operator==(const Shape&) const = default;
    };
    void UpdateShape();
    void BuildTiles();

    Ptr<Sprite> m_Sprite;
    Color m_Color{1, 1, 1, 1};
    bool m_IsTiled = false;
    Vector2 m_Size{1, 1};

    Shape m_Shape;
    std::vector<Vertex> m_Vertices;
};

}  // namespace halcyon
