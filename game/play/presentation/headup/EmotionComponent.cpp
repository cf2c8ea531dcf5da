/*
 * Switches a face between blinks and requested emotes with a single timer, m_Next. OnAdd reads the
 * blink from the emote table, and WaitToBlink plays it through playEmotion like any other emote;
 * when stopEmotion ends an emote it starts the next wait, so the blinking goes round by itself.
 * The face is changed through ActorDisplayComponent, if the entity has one.
 */
#include "game/play/presentation/headup/EmotionComponent.h"

#include <cmath>

#include "config/ConfigFacade.h"
#include "config/catalogue/MediaTables.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertList.h"
#include "framework/log/XLogger.h"
#include "game/play/presentation/ActorDisplayComponent.h"

namespace halcyon {

namespace {

constexpr float kShortestDelay = 0.000001f;

}  // namespace

void EmotionComponent::OnAdd() {
    if (const EmoteCVO* row = GetTable<EmoteCTable>().GetEmoteEnumeratorByType(EEmoteUseType::Idle)()) {
        const auto use = std::size_t(row->GetParamIndex(EEmoteUseType::Idle));
        const auto numbers = Text::Split(
            use < row->emoteUseParameter.size() ? std::string_view(row->emoteUseParameter[use]) : "", ",");
        // The parameter holds interval and length in milliseconds: "3000,200" waits 3 seconds and
        // blinks for 0.2. If either cannot be read, there is no blink at all.
        const auto interval = Text::TryParse<float>(numbers.front());
        const auto length = numbers.size() > 1 ? Text::TryParse<float>(numbers[1]) : std::nullopt;
        if (interval && length) m_Blink = Blink{row->emoteId, *interval / 1000, *length / 1000};
    }
    if (!m_Blink) return XLogger::LogError("no idle emotion!!!");
    WaitToBlink();
}

void EmotionComponent::WaitToBlink() {
    if (m_Blink)
        m_Next = CallLater(m_Blink->interval,
                           {this, [this] { playEmotion(m_Blink->emoteId, 0, m_Blink->length); }});
}

void EmotionComponent::playEmotion(int emoteId, float delay, float lastTime) {
    if (IsRelease()) return;
    stopEmotion();
    // stopEmotion returns early when no emote is on, and otherwise starts a new wait; either way a
    // blink may be pending that would cut this emote short.
    m_Next.Cancel();
    m_EmoteId = emoteId;
    if (delay > kShortestDelay)
        m_Next = CallLater(delay, {this, [this, lastTime] { Show(lastTime); }});
    else
        Show(lastTime);
}

void EmotionComponent::playEmotion(std::span<const float> cell) {
    // The bound keeps the id within the range of int and turns NaN away. The cell {0.5, 7, 2}
    // plays emote 7 after half a second, for 2 seconds.
    if (cell.size() == 3 && std::abs(cell[1]) < 1e9f) playEmotion(int(std::floor(cell[1])), cell[0], cell[2]);
}

void EmotionComponent::Show(float seconds) {
    if (seconds > 0) m_Next = CallLater(seconds, {this, &EmotionComponent::stopEmotion});
    if (auto* figure = GetEntity().Get<ActorDisplayComponent>()) figure->playFaceEmotion(*m_EmoteId);
}

void EmotionComponent::stopEmotion() {
    if (!std::exchange(m_EmoteId, std::nullopt)) return;
    m_Next.Cancel();
    WaitToBlink();
    if (auto* figure = GetEntity().Get<ActorDisplayComponent>()) figure->stopFaceEmotion();
}

void EmotionComponent::CheckPlayHurtEmotion(float hurtShare) {
    const EmoteCTable::HurtEmotionInfo* best = nullptr;
    // With thresholds of 0.1, 0.3 and 0.5, a share of 0.4 picks the one at 0.3. Of equal
    // thresholds the first in the list wins.
    for (const EmoteCTable::HurtEmotionInfo& emote : GetTable<EmoteCTable>().GetHurtEmotionInfoList())
        if (emote.TriggerPercent <= hurtShare && (!best || emote.TriggerPercent > best->TriggerPercent))
            best = &emote;
    if (best) playEmotion(best->EmoteId, 0, best->PersistTime);
}

HALCYON_DESCRIBE(EmotionComponent) {
    using Self = EmotionComponent;
    type.Constructor<GameEntity&>()
        .Method("playEmotion", Overload<int, float, float>(&Self::playEmotion))
        .Extension("playEmotion", [](Self& self, const std::vector<float>& cell) { self.playEmotion(cell); })
        .Method("stopEmotion", &Self::stopEmotion)
        .Method("CheckPlayHurtEmotion", &Self::CheckPlayHurtEmotion);
}

}  // namespace halcyon
