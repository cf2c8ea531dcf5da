/*
 * Fills and times a speech bubble, and leaves its place and its showing to FloatingComponent.
 * ShowTextBubble makes the bubble on first use, restarts the timer, asks to be shown with Want,
 * then writes the frame and the text. Want and the walk over the rows call OnShow and OnHide,
 * which just switch the object on and off, so one bubble is reused until OnRelease destroys it.
 */
#include "game/play/presentation/headup/DialogBubbleComponent.h"

#include <algorithm>

#include "assets/facade/ResFacade.h"
#include "engine/layout/LinearLayoutGroup.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "ui/hud/UIRoot.h"
#include "ui/text/TextFlow.h"
#include "ui/util/XUIUtils.h"

namespace halcyon {

namespace {

constexpr int kFastestFlow = 255;
constexpr struct { float without, with; } kRoomForTitle{15, 25}, kRoomForNext{40, 60};

}  // namespace

void DialogBubbleComponent::ShowTextBubble(int textBoxType, const std::string& content, float duration,
                                           const std::string& title, bool showNext, int flowSpeed) {
    if (content.empty()) return HideBubble();
    // Init has to come before Want, which can call OnShow at once, and that uses m_Bubble
    // unchecked.
    if (IsRelease() || !Init()) return;
    // The timer of the text before must not end this one: a bubble of 5 seconds, replaced after 4
    // by one without a duration, would vanish a second later.
    m_Hiding.Cancel();
    if (duration > 0) m_Hiding = CallLater(duration, {this, &DialogBubbleComponent::HideBubble});
    SetBox(textBoxType);
    Want(true);
    SetFrame(title, showNext);
    SetContent(content, flowSpeed);
}

bool DialogBubbleComponent::Init() {
    if (m_Bubble) return true;
    const Ref<SceneObject> bubble = ResFacade::LoadGameObjectByPath("UI/Prefab/worldUI/UI_Bubble.prefab");
    if (!bubble) return false;
    bubble->SetActive(false);
    m_Bubble = bubble->GetTransform();
    UIRoot::GetInstance()->Add<&UIRoot::m_BubbleContainer>(m_Bubble);
    return true;
}

void DialogBubbleComponent::SetBox(int textBoxType) {
    if (std::exchange(m_TextBoxType, textBoxType) == textBoxType) return;
    XUIUtils::SetUIValue(m_Bubble->Find("content/bg")->GetComponent<Image>(),
                         "bubble" + std::to_string(textBoxType));
}

void DialogBubbleComponent::SetFrame(const std::string& title, bool showNext) const {
    m_Bubble->Find("content/name")->GetObject()->SetActive(!title.empty());
    m_Bubble->Find("content/next")->GetObject()->SetActive(showNext);
    if (const auto speaker = m_Bubble->Find("content/name/txt_name")->GetComponent<TextGraphic>())
        speaker->SetText(title);
    // The padding makes room for the parts that are on: with a title and without the tap mark it
    // is 25 above and 40 below.
    if (const auto layout = m_Bubble->Find("content")->GetComponent<VerticalLayoutGroup>()) {
        Padding padding = layout->GetPadding();
        padding.top = title.empty() ? kRoomForTitle.without : kRoomForTitle.with;
        padding.bottom = showNext ? kRoomForNext.with : kRoomForNext.without;
        layout->SetPadding(padding);
    }
}

void DialogBubbleComponent::SetContent(const std::string& content, int flowSpeed) {
    const auto text = m_Bubble->Find("content/txt_content")->GetComponent<MeshText>();
    if (!text) return;
    if (flowSpeed < 1) {
        ForceEndOutput();  // else it would go on to type the new text
        return text->SetText(content);
    }
    m_TextFlow = text->GetOrAddComponent<TextFlow>();
    // The speed is at least 1 here, and is capped before the cast, as 300 would wrap round to 44
    // in eight bits.
    m_TextFlow->OutputText(content, std::uint8_t(std::min(flowSpeed, kFastestFlow)), nullptr);
}

void DialogBubbleComponent::HideBubble() {
    m_Hiding.Cancel();
    Want(false);
}

FloatingComponent::Parts DialogBubbleComponent::OnShow() {
    m_Bubble->GetObject()->SetActive(true);
    return {m_Bubble};
}

void DialogBubbleComponent::OnHide() {
    m_Bubble->GetObject()->SetActive(false);
}

bool DialogBubbleComponent::IsOutput() const {
    return m_TextFlow && m_TextFlow->State == TextFlowState::Outputting;
}

void DialogBubbleComponent::ForceEndOutput() {
    if (m_TextFlow) m_TextFlow->CompleteOutput();
}

void DialogBubbleComponent::OnRelease() {
    // Hiding comes first, since OnHide still uses m_Bubble, which the next line empties.
    HideBubble();
    if (m_Bubble) std::exchange(m_Bubble, nullptr)->GetObject()->Destroy();
}

HALCYON_DESCRIBE(DialogBubbleComponent) {
    using Self = DialogBubbleComponent;
    type.Constructor<GameEntity&>()
        .Method("ShowTextBubble", &Self::ShowTextBubble, "", false, 0)
        .Method("HideBubble", &Self::HideBubble)
        .Method("IsOutput", &Self::IsOutput)
        .Method("ForceEndOutput", &Self::ForceEndOutput);
}

}  // namespace halcyon
