#pragma once

#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/SortingLayer.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

class Camera;
class Graphic;

/// A canvas fills the view of its camera, which draws the UI, or stands in the world where its object is.
HALCYON_ENUM(CanvasKind, Overlay, World)

/// Shows the graphics below it, in the order of the hierarchy.
///
/// Canvases may lie in one another. The outermost one is the root: it has kind, camera and scale. An inner
/// one draws in its place like any other element, unless it overrides the sorting: then its order decides,
/// for drawing and for hits. Each canvas keeps track of its own graphics, so a window with a canvas of its
/// own does not disturb the others.
class Canvas : public Component, public DrawSource {
    HALCYON_CLASS(Canvas, Component)
public:
    // Of the root; inner canvases answer for it.
    CanvasKind GetKind() const { return Root().m_Kind; }
    void SetKind(CanvasKind kind);
    /// Pointers see through it, too. Unless set, a canvas in the world takes one that shows its layer.
    Ref<Camera> GetCamera() const;
    void SetCamera(Ref<Camera> camera);
    float GetScaleFactor() const { return Root().m_ScaleFactor; }  ///< pixels of one UI unit
    void SetScaleFactor(float factor);
    Rect GetPixelRect() const;  ///< what it covers of the screen
    int GetDisplay() const { return Root().m_Display; }

    Vector2 GetSize() const;  ///< in UI units
    Ref<Canvas> GetRootCanvas() const { return const_cast<Canvas*>(&Root()); }
    bool IsRootCanvas() const { return &Root() == this; }

    /// A higher order draws later and is hit first, whatever the place in the hierarchy. A root always does.
    bool OverridesSorting() const { return m_OverridesSorting || IsRootCanvas(); }
    void SetOverridesSorting(bool overrides) { m_OverridesSorting = overrides; }
    SortingLayer GetSortingLayer() const { return SortingCanvas().m_SortingLayer; }
    void SetSortingLayer(SortingLayer layer) { m_SortingLayer = layer; }
    int GetSortingOrder() const { return SortingCanvas().m_SortingOrder; }
    void SetSortingOrder(int order) { m_SortingOrder = order; }

    /// All that override the sorting and are shown, as they draw: the last one lies on top. Good until the
    /// next call.
    static const std::vector<Canvas*>& GetShown();
    /// Appends its graphics under a screen point, topmost first: the hittable ones, as far as masks show them
    /// and groups let them be hit. Inner canvases count as its own unless they override the sorting.
    void FindHits(Vector2 screenPoint, std::vector<Graphic*>& hits);

    /// The nearest one on the object and above, or null.
    static Canvas* Above(const SceneObject* object);
    /// For parts of a canvas that come, go or change places: it looks again at what is below it.
    static void MarkAbove(const SceneObject* object);
    /// For parts that look different now, so that what is kept of them is made anew, or have only moved.
    static void MarkPieceAround(const Transform& part, bool isStale = true);
    /// For components that want to know: the canvas above them may be another one.
    static void NotifyBelow(Transform& transform);

    void Draw(DrawList& list) override;

    static void NewFrame();  ///< scales the overlays, once a frame

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnParentChanged() override { UpdateRole(); }
    void OnCanvasChanged() override { UpdateRole(); }
    void BecomeNothing() override { m_ScaleFactor = 0; }

private:
    friend class CanvasContent;

    const Canvas& Root() const;
    const Canvas& SortingCanvas() const;
    void UpdateRole();
    void Scale();
    void FillView();
    CanvasContent::PixelGrid GetPixelGrid() const;
    CanvasContent::State Sorted(CanvasContent::State state) const;  ///< with its own sorting

    CanvasKind m_Kind = CanvasKind::Overlay;
    Ref<Camera> m_Camera;
    mutable Ref<Camera> m_FoundCamera;
    float m_ScaleFactor = 1, m_PlaneDistance = 100;
    int m_Display = 0;
    bool m_OverridesSorting = false;
    SortingLayer m_SortingLayer = SortingLayer::Default;
    int m_SortingOrder = 0;
    CanvasContent m_Content{*this};
};

}  // namespace halcyon
