#pragma once

#include <cstdint>

#include "game/home/StatusBubble.h"
#include "game/play/presentation/headup/FloatingComponent.h"

namespace halcyon {

/// The bubble over a building of the own home, with one of four panels. It is seen while a panel is wanted
/// and the editor allows it. In another player's home the component is disabled, and takes no panel.
class HomeBuildingUIComponent final : public FloatingComponent {
    HALCYON_PART(HomeBuildingUIComponent, FloatingComponent)
public:
    explicit HomeBuildingUIComponent(GameEntity& entity)
        : Super(entity, {.heeds = Anchor::Story, .bone = kMiddle}) {}

    void SetVisibleByFunction(bool visible);
    void SetVisibleByEdit(bool visible);
    void Show() { Want(m_IsVisibleByFunction && m_IsVisibleByEdit); }
    void Hide() { Want(false); }

    void ShowBuildingTime(std::int64_t lastTimeMs, float percent);
    void ShowBuildComplete() { ShowPanel(kBuildCompletePanel); }
    void ShowCanGet() { ShowPanel(kGetPanel); }
    void ShowCanUpgrade() { ShowPanel(kUpgradePanel); }
    void ShowCanSow() { ShowPanel(kSowPanel); }

private:
    static constexpr BoneEnum kMiddle{-1};  // where a building has whatever its model lacks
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

    void OnRelease() override;
    Parts OnShow() override;
    void OnHide() override { m_Bubble.SetActive(false); }

    bool MakeBubble();
    void ShowPanel(Element panel);
    void OnClick(const XClickParam& click);

    StatusBubble m_Bubble;
    bool m_IsVisibleByFunction = false, m_IsVisibleByEdit = true;
};

}  // namespace halcyon
