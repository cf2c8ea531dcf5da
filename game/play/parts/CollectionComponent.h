#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// How much there is left to dig up or to pick. The display shows that share.
class CollectionComponent final : public AbstractEntityComponent {
    HALCYON_PART(CollectionComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void SetWildDigId(int id);
    void SetData(const api::scene::AOIWildDigSummary& summary);
    bool CanCollect() const { return m_DigsLeft > 0; }

private:
    void ShowProgress(float share) const;

    int m_DigsWhenFull = 0, m_DigsLeft = 0;
};

}  // namespace halcyon
