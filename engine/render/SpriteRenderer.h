#pragma once

#include <array>

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/render/SortingLayer.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Shows a sprite in the world, its pivot at the object's place.
class SpriteRenderer : public Component, public DrawSource {
    HALCYON_CLASS(SpriteRenderer, Component)
public:
    const Ptr<Sprite>& GetSprite() const { return m_Sprite; }
    void SetSprite(Ptr<Sprite> sprite) { m_Sprite = std::move(sprite); }
    Color GetColor() const { return m_Color; }
    void SetColor(Color color) { m_Color = color; }
    const Ptr<Material>& GetMaterial() const { return m_Material; }
    void SetMaterial(Ptr<Material> material) { m_Material = std::move(material); }
    int GetSortingOrder() const { return m_SortingOrder; }
    void SetSortingOrder(int order) { m_SortingOrder = order; }

    void Draw(DrawList& list) override;

protected:
    void OnEnabled() override { SetShown(true); }
    void OnDisabled() override { SetShown(false); }

private:
    Ptr<Sprite> m_Sprite;
    Ptr<Material> m_Material;
    Color m_Color{1, 1, 1, 1};
    SortingLayer m_SortingLayer = SortingLayer::Default;
    int m_SortingOrder = 0;
    std::array<Vertex, 4> m_Vertices;
};

}  // namespace halcyon
