/*
 * Shows or hides one child of a list item, as the item's index finds it in a repeating pattern.
 */
#include "ui/list/CellModifiers.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void XListCellBGModifyer::OnUpdateCellModify(XBaseComponent& item, int index) {
    // With a cycle of 3, index 7 gives place 1; a negative index stays negative or becomes 0.
    const int place = m_Cycle > 0 ? index % m_Cycle : index;
    // Beyond the pattern, the child stays as it is.
    if (place < 0 || place >= int(m_Pattern.size())) return;
    if (m_Child < 0 || m_Child >= item.GetTransform()->GetChildCount()) return;
    item.GetTransform()->GetChild(m_Child)->GetObject()->SetActive(m_Pattern[std::size_t(place)]);
}

HALCYON_DESCRIBE(XListCellModifyer) {
    type.Method("OnUpdateCellModify", &XListCellModifyer::OnUpdateCellModify);
}

HALCYON_DESCRIBE(XListCellBGModifyer) {
    type.Setting("bgIndex", &XListCellBGModifyer::m_Child)
        .Setting("cycle", &XListCellBGModifyer::m_Cycle)
        .Setting("cycleStyle", &XListCellBGModifyer::m_Pattern);
}

}  // namespace halcyon
