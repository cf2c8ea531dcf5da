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
    int GetEmoteId() const { return m_IsEmoting ? m_EmoteId : 0; }  ///< also while it is delayed
    /// A hit has taken that share of its hit points: the strongest emote that this is enough for.
    void CheckPlayHurtEmotion(float hurtShare);

private:
    struct Blink {
        int emoteId = 0;
        float interval = 0, length = 0;
    };

    void OnAdd() override;
    void OnTick(float) override;
    void OnRelease() override { stopEmotion(); }
    void StartEmote();

    std::optional<Blink> m_Blink;
    double m_StartBlinkTime = 0;  // the end of the last emote
    bool m_IsEmoting = false;     // also during the delay
    int m_EmoteId = 0;
    float m_LastTime = 0;
    TimedCall m_Next;  // the end of the delay, then that of the emote
};

}  // namespace halcyon
