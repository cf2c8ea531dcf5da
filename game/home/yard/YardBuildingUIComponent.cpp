/*
 * Shows a bubble made of an icon and a text while the state has an entry and nothing has switched
 * the bubble off. State and visibility are turned into a wish by Show; OnShow then makes and fills
 * both parts, OnHide deactivates them, and OnRelease destroys them. Clicks on the icon are passed
 * to YardModule with the building's id and state.
 */
#include "game/home/yard/YardBuildingUIComponent.h"

#include <iterator>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/yard/YardModule.h"
#include "game/stage/settings/SettingFacade.h"
#include "ui/hud/UIRoot.h"
#include "ui/localization/LangFacade.h"
#include "ui/resource/XResourceContainer.h"

namespace halcyon {

namespace {

// Indexed by the state, and its length is the range that HasState accepts. The sprites use the
// same index, so a further state needs an entry in both. The order matters: state 2 is "uiHome177"
// and state 4 is "uiHome176".
constexpr const char* kStateTexts[] = {"uiHome174", "uiHome175", "uiHome177", "uiHome178", "uiHome176"};
constexpr int kIconElement = 1, kTextElement = 0;

}  // namespace

void YardBuildingUIComponent::UpdateState(int state) {
    if (std::exchange(m_State, state) == state) return;
    // Going from state 1 to 2 leaves the wish as it was, so ShowState has to refresh a bubble that
    // is already there. A state out of range withdraws the wish here instead.
    Show();
    ShowState();
}

bool YardBuildingUIComponent::HasState() const {
    return m_State >= 0 && m_State < int(std::size(kStateTexts));
}

void YardBuildingUIComponent::SetVisibleByFunction(bool visible) {
    m_IsVisibleByFunction = visible;
    Show();
}

FloatingComponent::Parts YardBuildingUIComponent::OnShow() {
    if (!MakeBubbles()) return {};
    ShowState();
    m_Icon.SetActive(true);
    m_Text.SetActive(true);
    return {m_Icon.GetTransform(), m_Text.GetTransform()};
}

void YardBuildingUIComponent::OnHide() {
    m_Icon.SetActive(false);
    m_Text.SetActive(false);
}

void YardBuildingUIComponent::ShowState() {
    // The state may arrive before the first OnShow, when there is no icon yet; OnShow calls this
    // again once it has made one.
    if (!m_Icon || !HasState()) return;
    const Ref<Component> element = m_Icon.GetGroup()->GetUI(kIconElement);
    const Ref<Image> icon = element ? element->GetComponent<Image>() : nullptr;
    if (const auto sprites = m_Icon.GetGroup()->GetComponent<XResourceContainer>(); sprites && icon)
        icon->SetSprite(sprites->Get<Sprite>(m_State));
    WriteText();
}

// A change of language comes straight here and leaves the sprite as it is.
void YardBuildingUIComponent::WriteText() {
    if (HasState()) m_Text.SetElement(kTextElement, LangFacade::GetLang(kStateTexts[m_State]));
}

bool YardBuildingUIComponent::MakeBubbles() {
    const Ref<UIRoot> hud = UIRoot::GetInstance();
    // The order of the tests matters: the container is read from the hud only once the hud is
    // known to exist.
    if (IsRelease() || !hud || !m_Icon.Make("UI_YardBuildingStatus", hud->m_BubbleContainer)) return false;
    m_Icon.GetGroup()->SetCallback(WidgetEvent::Click, {this, &YardBuildingUIComponent::OnClick});
    m_Text.Make("UI_YardBuildingStatusText", hud->m_BubbleTextContainer);
    return true;
}

void YardBuildingUIComponent::OnClick(const XClickParam&) {
    NeedModule<YardModule>().OnUIClick(GetEntity().GetStaticID(), m_State);
}

void YardBuildingUIComponent::OnAdd() {
    SettingFacade::Watch<&SettingModule::LanguageType>({this, &YardBuildingUIComponent::OnLanguageChange});
}

void YardBuildingUIComponent::OnRelease() {
    // The watch ends before the text is destroyed, so a later change of language cannot reach it.
    SettingFacade::Unwatch<&SettingModule::LanguageType>({this, &YardBuildingUIComponent::OnLanguageChange});
    Super::OnRelease();
    m_Icon.Destroy();
    m_Text.Destroy();
}

HALCYON_DESCRIBE(YardBuildingUIComponent) {
    using Self = YardBuildingUIComponent;
    type.Constructor<GameEntity&>()
        .Method("UpdateState", &Self::UpdateState)
        .Method("SetVisibleByFunction", &Self::SetVisibleByFunction)
        .Method("Show", &Self::Show)
        .Method("Hide", &Self::Hide);
}

}  // namespace halcyon
