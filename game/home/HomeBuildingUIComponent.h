#pragma once

#include <cstdint>

#include "game/home/StatusBubble.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// The bubble over a building of the own home, with one of four panels. It is seen while a panel is wanted
/// and the editor allows it. In another player's home the component is disabled, and takes no panel.
class HomeBuildingUIComponent final : public AbstractEntityComponent,
                                      public ILoadObserver,
                                      public IMoveObserver {
    HALCYON_PART(HomeBuildingUIComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void SetVisibleByFunction(bool visible);
    void SetVisibleByEdit(bool visible);
    void Show();
    void Hide() { m_Bubble.SetActive(false); }

    void ShowBuildingTime(std::int64_t lastTimeMs, float percent);
    void ShowBuildComplete() { ShowPanel(kBuildCompletePanel); }
    void ShowCanGet() { ShowPanel(kGetPanel); }
    void ShowCanUpgrade() { ShowPanel(kUpgradePanel); }
    void ShowCanSow() { ShowPanel(kSowPanel); }

private:
    /// Of the template's group.
    enum Element {
        kBuildingPanel,
        kUpgradePanel,
        kGetPanel,
        kBuildCompletePanel,
        kTimeSlider,
        kTimeText,
        kSowPanel
    };

    void OnRelease() override { m_Bubble.Destroy(); }
    void OnActorLoadComplete() override { Place(); }
    void OnSyncDisplayPos() override { Place(); }

    bool MakeBubble();
    void ShowPanel(Element panel);
    void Place();
    void OnClick(const XClickParam& click);

    StatusBubble m_Bubble;
    bool m_IsVisibleByFunction = false, m_IsVisibleByEdit = true;
};

}  // namespace halcyon
