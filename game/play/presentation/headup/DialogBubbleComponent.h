#pragma once

#include <string>

#include "engine/scene/Transform.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

class TextFlow;

/// What an entity says, in a bubble over its head.
class DialogBubbleComponent final : public AbstractEntityComponent,
                                    public IMoveObserver,
                                    public ILoadObserver {
    HALCYON_PART(DialogBubbleComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// The box is the sprite "bubble" with that number. Without a duration it stays. The title names the
    /// speaker, `showNext` asks for a tap, and with a `flowSpeed` the text is typed at that many letters a
    /// second.
    void ShowTextBubble(int textBoxType, const std::string& content, float duration, const std::string& title,
                        bool showNext, int flowSpeed);
    void HideBubble();
    bool IsOutput() const;  ///< it is still typing
    void ForceEndOutput();

private:
    void OnMoving() override { UpdatePosition(); }
    void OnSyncDisplayPos() override { UpdatePosition(); }
    void OnActorLoadComplete() override { UpdatePosition(); }
    void OnRelease() override;

    bool Init();
    void SetBox(int textBoxType);
    void SetFrame(const std::string& title, bool showNext) const;
    void SetContent(const std::string& content, int flowSpeed);
    void UpdatePosition() const;

    Ref<Transform> m_Bubble;  // from the first use on
    Ref<TextFlow> m_TextFlow;
    int m_TextBoxType = 0;
    TimedCall m_Hiding;
};

}  // namespace halcyon
