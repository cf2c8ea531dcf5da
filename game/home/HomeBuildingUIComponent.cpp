/*
 * Shows a status bubble over a building and turns clicks on it into calls to the home module or a
 * window. Two flags, one for a wanted panel and one for the editor, must both be true before the
 * base class is asked to show it. The widget is made on first need and destroyed on release.
 */
#include "game/home/HomeBuildingUIComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeUtil.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "ui/hud/UIRoot.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

// The wish is kept even while the editor forbids the bubble, so it appears as soon as
// SetVisibleByEdit(true) comes.
void HomeBuildingUIComponent::SetVisibleByFunction(bool visible) {
    m_IsVisibleByFunction = visible;
    Show();
}

void HomeBuildingUIComponent::SetVisibleByEdit(bool visible) {
    m_IsVisibleByEdit = visible;
    Show();
}

bool HomeBuildingUIComponent::MakeBubble() {
    if (m_Bubble) return true;
    const Ref<UIRoot> hud = UIRoot::GetInstance();
    if (IsRelease() || !hud || !m_Bubble.Make("UI_HomeBuildingStatus", hud->m_BubbleContainer)) return false;
    m_Bubble.GetGroup()->SetCallback(WidgetEvent::Click, {this, &HomeBuildingUIComponent::OnClick});
    // ShowPanel may make the bubble while the editor still forbids it, so it starts hidden and
    // OnShow turns it on.
    m_Bubble.SetActive(false);
    return true;
}

FloatingComponent::Parts HomeBuildingUIComponent::OnShow() {
    MakeBubble();
    m_Bubble.SetActive(true);
    return {m_Bubble.GetTransform()};
}

void HomeBuildingUIComponent::OnRelease() {
    Super::OnRelease();
    m_Bubble.Destroy();
}

void HomeBuildingUIComponent::ShowPanel(Element panel) {
    if (!IsEnabled() || !MakeBubble()) return;
    // Show may have been called by a script before any panel was chosen; from here on the bubble
    // is wanted, with one panel on and the other four off.
    SetVisibleByFunction(true);
    for (const Element each : {kBuildingPanel, kUpgradePanel, kGetPanel, kBuildCompletePanel, kSowPanel})
        m_Bubble.ShowElement(each, each == panel);
}

void HomeBuildingUIComponent::ShowBuildingTime(std::int64_t lastTimeMs, float percent) {
    if (!IsEnabled()) return;
    ShowPanel(kBuildingPanel);
    // Half a second is added so that cutting off the fraction rounds to the nearest second: 1600
    // ms becomes 2.1.
    m_Bubble.SetElement(kTimeText, TimeUtil::GetHMSTime(float(lastTimeMs) * 0.001f + 0.5f));
    m_Bubble.SetElement(kTimeSlider, percent);
}

void HomeBuildingUIComponent::OnClick(const XClickParam& click) {
    HomeBuildModule& home = NeedModule<HomeBuildModule>();
    if (home.IsEditMode()) return;
    HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    const EntityId id = building.GetId();
    const std::string& name = click.GetActionName();
    if (name == "get")
        home.RequestGetProduce(id);
    else if (name == "build_complete")
        home.CompleteBuilding(id);
    else if (name == "upgrade")
        XUIManager::OpenWindow("UI_BuildingUpgrade", id);
    else if (name == "sow")
        home.OnSelectBuilding(building);  // scripts know what grows there
}

HALCYON_DESCRIBE(HomeBuildingUIComponent) {
    using Self = HomeBuildingUIComponent;
    type.Constructor<GameEntity&>()
        .Method("SetVisibleByFunction", &Self::SetVisibleByFunction)
        .Method("SetVisibleByEdit", &Self::SetVisibleByEdit)
        .Method("Show", &Self::Show)
        .Method("Hide", &Self::Hide)
        .Method("ShowBuildingTime", &Self::ShowBuildingTime)
        .Method("ShowBuildComplete", &Self::ShowBuildComplete)
        .Method("ShowCanGet", &Self::ShowCanGet)
        .Method("ShowCanUpgrade", &Self::ShowCanUpgrade);
}

}  // namespace halcyon
