#pragma once

#include <array>
#include <optional>

#include "engine/scene/Transform.h"

namespace halcyon {

class Camera;
struct Ray;

/// The line of sight through a point of the screen. Without a camera, screen points are world points seen
/// along z.
Ray SightThrough(Vector2 screenPoint, const Camera* camera);

/// The place of a UI element: a rectangle that hangs on its parent's rectangle by two anchors, given as
/// fractions of it. Where the anchors differ, it stretches with its parent. The local origin is the pivot.
class RectTransform final : public Transform {
    HALCYON_CLASS(RectTransform, Transform)
public:
    RectTransform() { m_Rect = this; }

    Vector2 GetAnchorMin() const { return m_AnchorMin; }
    void SetAnchorMin(Vector2 anchor);
    Vector2 GetAnchorMax() const { return m_AnchorMax; }
    void SetAnchorMax(Vector2 anchor);
    Vector2 GetPivot() const { return m_Pivot; }
    void SetPivot(Vector2 pivot);
    Vector2 GetAnchoredPosition() const { return m_AnchoredPosition; }  ///< of the pivot, from the anchors
    void SetAnchoredPosition(Vector2 position);
    void SetAnchoredPosition3D(Vector3 position);
    Vector2 GetSizeDelta() const { return m_SizeDelta; }  ///< the size beyond the distance of the anchors
    void SetSizeDelta(Vector2 size);
    Vector2 GetOffsetMin() const;  ///< from the lower-left anchor to that corner
    void SetOffsetMin(Vector2 offset);
    Vector2 GetOffsetMax() const;
    void SetOffsetMax(Vector2 offset);

    Vector2 GetSize() const { return m_Size; }
    /// In its own space.
    Rect GetRect() const { return {-m_Pivot.x * m_Size.x, -m_Pivot.y * m_Size.y, m_Size.x, m_Size.y}; }
    enum Axis { Horizontal, Vertical };
    void SetSizeWithCurrentAnchors(Axis axis, float size);

    // For a layout pass, which goes on below by itself. All other changes of a size ask for a pass.
    void SizeInLayout(Axis axis, float size);
    /// `start` counts from the left or the top of the parent.
    void PlaceInLayout(Axis axis, float start, float size);

    /// What is drawn there is another picture now.
    void LookChanged() const;

    /// From the lower left round: the first and the third are opposite.
    std::array<Vector3, 4> GetWorldCorners() const;
    /// The axis-aligned box of this rectangle and those of its active descendants, seen from `space`.
    Rect GetBounds(const Transform& space) const;

    /// Where a line of sight meets its plane, in its own space; nothing when it does not.
    std::optional<Vector2> PointInSight(const Ray& sight) const;
    std::optional<Vector2> ScreenToLocalPoint(Vector2 screenPoint, const Camera* camera) const;
    bool ContainsScreenPoint(Vector2 screenPoint, const Camera* camera) const;

protected:
    void OnPositionWritten() override;
    void OnPartMoved() override;
    void OnSurroundingsChanged() override;
    void OnOrderChanged() override;
    void BecomeNothing() override;

private:
    Vector2 ParentSize() const;
    Vector2 AnchorPoint() const;  ///< in the parent's space
    Vector2 SizeDeltaFor(Axis axis, float size) const;
    /// Size and local position from the anchors; children follow when the size changed.
    void Arrange(bool inLayout = false);
    void RectangleChanged(bool inLayout);
    template <class T>
    void Change(T& field, T value);

    Vector2 m_AnchorMin{0.5f, 0.5f}, m_AnchorMax{0.5f, 0.5f}, m_Pivot{0.5f, 0.5f};
    Vector2 m_AnchoredPosition, m_SizeDelta{100, 100};
    Vector2 m_Size{100, 100};

    friend struct LayoutQueue;
    bool m_AwaitsLayout = false;  // it stands in the queue
    friend class CanvasPieces;
    int m_Piece = -1;  // of the canvas above, if that keeps any. Farther down only its sign counts
};

}  // namespace halcyon
