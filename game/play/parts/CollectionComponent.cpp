/*
 * Keeps the number of digs left beside the number when full, and passes their quotient to the
 * display; SetWildDigId has to come before SetData for a share to be shown.
 */
#include "game/play/parts/CollectionComponent.h"

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/presentation/StateDisplays.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

void CollectionComponent::SetWildDigId(int id) {
    const WildeDigCVO* row = GetTable<WildeDigCTable>().getByID(id);
    // An unknown id counts as 0 when full, which also keeps SetData from dividing by zero.
    m_DigsWhenFull = row ? row->digNum : 0;
    if (row && m_DigsWhenFull < 1) ShowProgress(0);
}

void CollectionComponent::SetData(const api::scene::AOIWildDigSummary& summary) {
    m_DigsLeft = summary.digcount();
    // With 3 left of 4 the share is 0.75; a count of zero or below shows 0.
    if (m_DigsWhenFull > 0) ShowProgress(CanCollect() ? float(m_DigsLeft) / float(m_DigsWhenFull) : 0);
}

void CollectionComponent::ShowProgress(float share) const {
    if (auto* display = GetEntity().Get<CollectionDisplayComponent>()) display->SetCollectionProgress(share);
}

HALCYON_DESCRIBE(CollectionComponent) {
    type.Constructor<GameEntity&>()
        .Method("SetWildDigId", &CollectionComponent::SetWildDigId)
        .Method("SetData", &CollectionComponent::SetData)
        .Method("CanCollect", &CollectionComponent::CanCollect);
}

}  // namespace halcyon
