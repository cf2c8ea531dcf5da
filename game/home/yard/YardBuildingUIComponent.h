#pragma once

#include "game/home/StatusBubble.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// The bubble over a building of the yard: an icon and a text for each state from 0 to 4, and nothing for
/// others. The scripts say what the states mean, and hear of a click from YardModule.
class YardBuildingUIComponent final : public AbstractEntityComponent,
                                      public ILoadObserver,
                                      public IDisplayObserver {
    HALCYON_PART(YardBuildingUIComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void UpdateState(int state);
    void SetVisibleByFunction(bool visible);
    void Show();
    void Hide();

private:
    void OnAdd() override;
    void OnRelease() override;
    void OnActorLoadComplete() override { Place(); }
    void OnDisplayVisibleUpdate(bool isShow) override { isShow ? Show() : Hide(); }

    bool HasState() const;
    bool MakeBubbles();
    void Place();
    void WriteText();
    void OnLanguageChange(int) { WriteText(); }
    void OnClick(const XClickParam&);

    StatusBubble m_Icon, m_Text;  // apart, so that the icons of all buildings are one draw
    int m_State = -1;
    bool m_IsVisibleByFunction = true;
};

}  // namespace halcyon
