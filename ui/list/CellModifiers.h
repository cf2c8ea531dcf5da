#pragma once

#include <vector>

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Stands beside an XList and adjusts each item after the list has shown its data.
class XListCellModifyer : public Component {
    HALCYON_CLASS(XListCellModifyer, Component)
public:
    virtual void OnUpdateCellModify(XBaseComponent& item, int index) {}
};

/// Shows and hides a child of each item in a repeating pattern: striped rows.
class XListCellBGModifyer final : public XListCellModifyer {
    HALCYON_CLASS(XListCellBGModifyer, XListCellModifyer)
public:
    void OnUpdateCellModify(XBaseComponent& item, int index) override;

private:
    int m_Child = 0;
    int m_Cycle = 1;  // 0: the pattern has a place for each item
    std::vector<bool> m_Pattern;
};

}  // namespace halcyon
