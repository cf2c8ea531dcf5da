#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/GraphicMesh.h"

namespace halcyon {

/// Whatever a canvas shows. It builds triangles when something about them has changed, and only then; moving
/// and fading cost no build. This one fills its rectangle with its colour.
class Graphic : public Component {
    HALCYON_CLASS(Graphic, Component)
public:
    Color GetColor() const { return m_Color; }
    virtual void SetColor(Color color);
    void SetAlpha(float alpha) { SetColor({m_Color.r, m_Color.g, m_Color.b, alpha}); }
    /// Darkens what is drawn, whatever its colours are and become: a pressed control, say.
    void SetTint(Color32 tint);
    /// In place of the default look; none returns to it.
    const Ptr<Material>& GetMaterial() const { return m_Material; }
    void SetMaterial(Ptr<Material> material);

    /// Whether pointers hit it. A graphic that draws nothing is hit all the same.
    bool IsHittable() const { return m_IsHittable; }
    void SetHittable(bool hittable) { m_IsHittable = hittable; }
    /// Whether the point lies in its rectangle and on its shape, wherever masks and other graphics are.
    /// Without a camera screen points are world points. See Canvas::FindHits for what a pointer hits.
    bool Contains(Vector2 screenPoint, const Camera* camera) const;
    bool IsInSight(const Ray& sight) const;

    /// An Error on an object without one.
    RectTransform& GetRectTransform() const;
    Ref<Canvas> GetCanvas() const;  ///< the nearest one above

    /// What a layout gives it when it can; negative: no matter. The height may depend on the present width.
    virtual float GetPreferredWidth() const { return -1; }
    virtual float GetPreferredHeight() const { return -1; }

    // What has to be made anew before the next drawing. A new texture alone needs LookChanged.
    virtual void MarkLayoutDirty();  ///< its preferred size is another one
    virtual void MarkVerticesDirty();
    void MarkAllDirty();

protected:
    /// The mesh still holds what was built last time: clear it first.
    virtual void BuildMesh(GraphicMesh& mesh);
    virtual Texture* GetDrawnTexture() const { return nullptr; }  ///< none: plain colour
    /// `item` is the whole mesh. A graphic of several textures adds it in parts.
    virtual void AddItems(DrawList& list, DrawItem& item) const { list.Add(item); }
    /// For points inside the rectangle, in its space.
    virtual bool IsHitAt(Vector2 point) const { return true; }
    /// Before each drawing, with the pixels that one of its units covers.
    virtual void OnDrawing(float pixelsPerUnit, bool isAtRest) {}
    void UpdateMesh();  ///< builds it now, if need be
    GraphicMesh& Mesh() { return m_Mesh; }
    void LookChanged();  ///< its texture, say; what has to be built anew tells by itself

    /// Letters move onto the pixels as they are; other graphics stretch a little, so that each edge is sharp.
    bool m_KeepsSize = false;
    /// Changes by itself, and looks for that in each drawing.
    bool m_IsAnimated = false;

    // Overriding classes call these, too.
    void OnEnabled() override;
    void OnDisabled() override;
    void BecomeNothing() override;

private:
    friend class CanvasContent;

    RectTransform* FindRect() const;
    void Place(const CanvasContent::PixelGrid& pixels);

    Color m_Color{1, 1, 1, 1};
    Color32 m_Tint;
    Ptr<Material> m_Material;
    bool m_IsHittable = true;
    bool m_VerticesAreDirty = true;
    GraphicMesh m_Mesh;
    Rect m_MeshRect;  // compared when it is drawn: no hook tells of a change while it is inactive
    Bounds m_MeshBounds;
    mutable RectTransform* m_Rect = nullptr;  // of its object, which keeps it as long as this one lives

    // Where it was drawn last. It rests when it has not moved since; in the world, where nothing is fitted to
    // the pixels, when it has kept its size.
    std::uint32_t m_PlacementVersion = 0;
    bool m_WasDrawn = false, m_IsAtRest = false;
    Matrix4 m_ToWorld;
    float m_PixelsPerUnit = 1, m_PixelsPerWorldUnit = 0;
};

}  // namespace halcyon
