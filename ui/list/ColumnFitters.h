#pragma once

#include "ui/adapt/SizeFitters.h"

namespace halcyon {

class XRingList;

// Both stand beside a ring list and always start from the values that it was made with.

/// Gives the list the extra width of the canvas: more columns, and the rest as wider gaps.
class XRingListCellCountFitter final : public XSizeFitter {
    HALCYON_CLASS(XRingListCellCountFitter, XSizeFitter)
protected:
    void OnInitComponent() override;
    void OnResizeContent() override;

private:
    Ref<XRingList> m_List;
    int m_Count = 0, m_Space = 0;
    float m_CellWidth = 0;
};

/// Gives the list as many columns as its width holds, the outer ones touching its edges.
class XRingListColumnsFitter final : public Component, public ILayoutController {
    HALCYON_CLASS(XRingListColumnsFitter, Component)
public:
    void SetLayoutHorizontal() override;
    void SetLayoutVertical() override {}

    void OnResizeContent(float width) {
        m_Preferred != 0 ? TryUseSuggestCount(width) : UseFitterCount(width);
    }
    void TryUseSuggestCount(float width);  ///< the preferred number, if it fits
    void UseFitterCount(float width);

protected:
    void OnCreated() override;
    void OnEnabled() override { OnRectChanged(); }
    void OnRectChanged() override;

private:
    void Spread(int count, float width);

    int m_Preferred = 0;  // 0: none
    Ref<XRingList> m_List;
    int m_Space = 0;
    float m_CellWidth = 0;
};

}  // namespace halcyon
