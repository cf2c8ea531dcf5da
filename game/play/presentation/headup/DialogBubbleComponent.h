#pragma once

#include <string>

#include "game/play/presentation/headup/FloatingComponent.h"

namespace halcyon {

class TextFlow;

/// What an entity says, in a bubble over its head.
class DialogBubbleComponent final : public FloatingComponent {
    HALCYON_PART(DialogBubbleComponent, FloatingComponent)
public:
    explicit DialogBubbleComponent(GameEntity& entity)
        : Super(entity, {.heeds = Anchor::Unseen, .offset = {0, 0, -0.2f}, .isAbove = true}) {}

    /// The box is the sprite "bubble" with that number. Without a duration it stays. The title names the
    /// speaker, `showNext` asks for a tap, and a `flowSpeed` types the text, that many letters a second.
    void ShowTextBubble(int textBoxType, const std::string& content, float duration, const std::string& title,
                        bool showNext, int flowSpeed);
    void HideBubble();
    bool IsOutput() const;  ///< it is still typing
    void ForceEndOutput();

private:
    void OnRelease() override;
    Parts OnShow() override;
    void OnHide() override;

    bool Init();
    void SetBox(int textBoxType);
    void SetFrame(const std::string& title, bool showNext) const;
    void SetContent(const std::string& content, int flowSpeed);

    Ref<Transform> m_Bubble;  // from the first use on
    Ref<TextFlow> m_TextFlow;
    int m_TextBoxType = 0;
    TimedCall m_Hiding;
};

}  // namespace halcyon
