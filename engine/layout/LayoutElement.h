#pragma once

#include "engine/layout/Layout.h"

namespace halcyon {

/// Says by hand what its object asks for in a layout, in place of what its graphics and groups would.
/// Negative values leave it to them.
class LayoutElement : public Component, public ILayoutElement {
    HALCYON_CLASS(LayoutElement, Component)
public:
    bool IgnoresLayout() const { return m_IgnoresLayout; }  ///< the group around it leaves it alone
    void SetIgnoresLayout(bool ignores);
    Vector2 GetMinimumSize() const { return m_Minimum; }
    void SetMinimumSize(Vector2 size);
    Vector2 GetPreferredSize() const { return m_Preferred; }
    void SetPreferredSize(Vector2 size);
    Vector2 GetFlexibleSize() const { return m_Flexible; }
    void SetFlexibleSize(Vector2 shares);

    LayoutSizes GetLayoutSizes(RectTransform::Axis axis) const override;

protected:
    void OnEnabled() override { Layout::MarkForRebuild(*this); }
    void OnDisabled() override { Layout::MarkForRebuild(*this); }

private:
    template <class T>
    void Change(T& field, T value);

    bool m_IgnoresLayout = false;
    Vector2 m_Minimum{-1, -1}, m_Preferred{-1, -1}, m_Flexible{-1, -1};
};

}  // namespace halcyon
