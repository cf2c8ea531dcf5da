#pragma once

#include <optional>
#include <span>

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// A character's face. It blinks by itself, and shows one emote at a time when asked to.
class EmotionComponent final : public AbstractEntityComponent {
    HALCYON_PART(EmotionComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// In seconds. Without a length it lasts until it is stopped.
    void playEmotion(int emoteId, float delay, float lastTime);
    /// The cell of a table: delay, id and length. Any other is passed over.
    void playEmotion(std::span<const float> cell);
    void stopEmotion();
    int GetEmoteId() const { return m_EmoteId.value_or(0); }  ///< also while it is delayed
    /// A hit has taken that share of its hit points: the strongest emote that this is enough for.
    void CheckPlayHurtEmotion(float hurtShare);

private:
    struct Blink {
        int emoteId = 0;
        float interval = 0, length = 0;
    };

    void OnAdd() override;
    void OnRelease() override { stopEmotion(); }
    void Show(float seconds);
    void WaitToBlink();

    std::optional<Blink> m_Blink;
    std::optional<int> m_EmoteId;
    TimedCall m_Next;  // the next blink; the end of the delay, then that of the emote
};

}  // namespace halcyon
