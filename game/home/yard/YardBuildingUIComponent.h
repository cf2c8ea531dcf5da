#pragma once

#include "game/home/StatusBubble.h"
#include "game/play/presentation/headup/FloatingComponent.h"

namespace halcyon {

/// The bubble over a building of the yard: an icon and a text for each state from 0 to 4, and nothing for
/// others. The scripts say what the states mean, and hear of a click from YardModule.
class YardBuildingUIComponent final : public FloatingComponent {
    HALCYON_PART(YardBuildingUIComponent, FloatingComponent)
public:
    explicit YardBuildingUIComponent(GameEntity& entity)
        : Super(entity, {.heeds = Anchor::Unseen | Anchor::Story}) {}

    void UpdateState(int state);
    void SetVisibleByFunction(bool visible);
    void Show() { Want(m_IsVisibleByFunction && HasState()); }
    void Hide() { Want(false); }

private:
    void OnAdd() override;
    void OnRelease() override;
    Parts OnShow() override;
    void OnHide() override;

    bool HasState() const;
    bool MakeBubbles();
    void ShowState();
    void WriteText();
    void OnLanguageChange(int) { WriteText(); }
    void OnClick(const XClickParam&);

    StatusBubble m_Icon, m_Text;  // apart, so that the icons of all buildings are one draw
    int m_State = -1;
    bool m_IsVisibleByFunction = true;
};

}  // namespace halcyon
