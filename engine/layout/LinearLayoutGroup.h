#pragma once

#include "engine/layout/LayoutGroup.h"

namespace halcyon {

/// Children in a row or a column, one after another.
class LinearLayoutGroup : public LayoutGroup {
    HALCYON_CLASS(LinearLayoutGroup, LayoutGroup)
public:
    float GetSpacing() const { return m_Spacing; }
    void SetSpacing(float spacing) { Change(m_Spacing, spacing); }
    /// Gives children the size that they ask for; else they keep their own.
    void SetControlsWidth(bool controls) { Change(m_ControlsWidth, controls); }
    void SetControlsHeight(bool controls) { Change(m_ControlsHeight, controls); }
    /// Shares out what is left over, also among children that did not ask for it.
    void SetExpandsWidth(bool expands) { Change(m_ExpandsWidth, expands); }
    void SetExpandsHeight(bool expands) { Change(m_ExpandsHeight, expands); }

    void Measure(RectTransform::Axis axis) override { MeasureCells(axis); }
    void SetLayoutHorizontal() override { Arrange(RectTransform::Horizontal); }
    void SetLayoutVertical() override { Arrange(RectTransform::Vertical); }

protected:
    virtual RectTransform::Axis Direction() const { return RectTransform::Horizontal; }

private:
    struct Cell {
        RectTransform* rect;
        LayoutSizes wishes;
    };
    /// The one that it has or gives itself, unless the group decides. Hooks of those before it may change it.
    std::optional<float> FindOwnSize(const RectTransform& cell, RectTransform::Axis axis) const;
    std::vector<Cell> MeasureCells(RectTransform::Axis axis);
    void Arrange(RectTransform::Axis axis);
    void ArrangeAlong(RectTransform::Axis axis);
    void ArrangeAcross(RectTransform::Axis axis);
    bool ControlsOn(RectTransform::Axis axis) const { return axis ? m_ControlsHeight : m_ControlsWidth; }

    float m_Spacing = 0;
    bool m_ControlsWidth = false, m_ControlsHeight = false;
    bool m_ExpandsWidth = false, m_ExpandsHeight = false;
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
    HALCYON_CLASS(HorizontalLayoutGroup, LinearLayoutGroup)
};

class VerticalLayoutGroup : public LinearLayoutGroup {
    HALCYON_CLASS(VerticalLayoutGroup, LinearLayoutGroup)
protected:
    RectTransform::Axis Direction() const override { return RectTransform::Vertical; }
};

}  // namespace halcyon
