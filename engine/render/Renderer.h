#pragma once

#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/render/SortingLayer.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// The base of all that is drawn in the world: sprites, meshes, particles, skeletons. A kind of renderer says
/// where it is and adds its items; it is asked for them only when a camera sees that place.
class Renderer : public Component, public DrawSource {
    HALCYON_CLASS(Renderer, Component)
public:
    SortingLayer GetSortingLayer() const { return m_SortingLayer; }
    void SetSortingLayer(SortingLayer layer) { m_SortingLayer = layer; }
    int GetSortingOrder() const { return m_SortingOrder; }
    void SetSortingOrder(int order) { m_SortingOrder = order; }

    // Shared materials: a change to one shows on all who use it. None draws with the standard material.
    const std::vector<Ptr<Material>>& GetSharedMaterials();
    void SetSharedMaterials(const std::vector<Ptr<Material>>& materials);
    Ptr<Material> GetSharedMaterial();  ///< the first
    void SetSharedMaterial(Ptr<Material> material);

    /// Its own materials: copies, made at the first call, which are its shared ones from then on.
    const std::vector<Ptr<Material>>& GetMaterials();
    Ptr<Material> GetMaterial();

    /// Copies the block's values, which count in place of its materials'. None, or an empty one, restores.
    void SetPropertyBlock(const PropertyBlock* block);
    void GetPropertyBlock(PropertyBlock& block) const { block.m_Values = m_Block; }

    /// In the world; empty when there is nothing to draw.
    virtual Bounds GetBounds() { return {}; }
    /// Whether a camera had it in view when the last frame was drawn.
    bool WasSeen() const { return m_WasSeen; }

protected:
    /// `item` has the placement, order, block and first material: add a copy of it for each part.
    virtual void AddItems(DrawList& list, DrawItem& item) {}
    /// For kinds whose materials follow from what they show: somebody is about to read them.
    virtual void UpdateMaterials() {}

    void OnEnabled() override { SetShown(true); }
    void OnDisabled() override;

    std::vector<Ptr<Material>> m_Materials;

private:
    void Draw(DrawList& list) final;

    SortingLayer m_SortingLayer = SortingLayer::Default;
    int m_SortingOrder = 0;
    bool m_WasSeen = false;
    MaterialProperties m_Block;
    std::vector<Ptr<Material>> m_OwnMaterials;  // the copies that it has made
};

}  // namespace halcyon
