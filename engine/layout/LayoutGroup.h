#pragma once

#include <vector>

#include "engine/layout/Layout.h"
#include "engine/text/TextStyle.h"

namespace halcyon {

/// The room that a group leaves free at its edges.
struct Padding {
    HALCYON_PLAIN(Padding)
    float left = 0, right = 0, top = 0, bottom = 0;
    bool operator==(const Padding&) const = default;
};

/// Sets out the active children of its object. Disabled, it leaves them where they are.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController {
    HALCYON_CLASS(LayoutGroup, Component)
public:
    Padding GetPadding() const { return m_Padding; }
    void SetPadding(Padding padding) { Change(m_Padding, padding); }
    void SetHorizontalAlign(HorizontalAlign align) { Change(m_HorizontalAlign, align); }
    void SetVerticalAlign(VerticalAlign align) { Change(m_VerticalAlign, align); }

    LayoutSizes GetLayoutSizes(RectTransform::Axis axis) const override { return m_Sizes[axis]; }
    void SetLayoutHorizontal() override {}
    void SetLayoutVertical() override {}

protected:
    void OnEnabled() override { Layout::MarkForRebuild(*this); }
    void OnDisabled() override { Layout::MarkForRebuild(*this); }

    template <class T>
    void Change(T& field, T value) {
        if (field == value) return;
        field = value;
        Layout::MarkForRebuild(*this);
    }

    /// Those that take part, in order.
    std::vector<RectTransform*> CollectChildren() const;
    float PaddingBefore(RectTransform::Axis axis) const { return axis ? m_Padding.top : m_Padding.left; }
    float PaddingOf(RectTransform::Axis axis) const;
    /// 0 at the left or the top, 1 at the other end.
    float AlignmentOn(RectTransform::Axis axis) const;
    float SizeOn(RectTransform::Axis axis) const;
    /// Hooks of the children before it may have taken the child elsewhere.
    void Place(RectTransform& child, RectTransform::Axis axis, float start, float size) const {
        if (child.Parent() == GetTransform().Get()) child.PlaceInLayout(axis, start, size);
    }

    LayoutSizes m_Sizes[2];  // measured last

private:
    Padding m_Padding;
    HorizontalAlign m_HorizontalAlign = HorizontalAlign::Left;
    VerticalAlign m_VerticalAlign = VerticalAlign::Top;
};

inline float Along(Vector2 size, RectTransform::Axis axis) {
    return axis == RectTransform::Horizontal ? size.x : size.y;
}

}  // namespace halcyon
