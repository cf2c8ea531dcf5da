/*
 * Turns requests and time into the contents of two players. Wishes collect in a list; Decide picks
 * the one with the highest priority and swaps the active and background roles when the piece
 * changes. Step then moves the fades on.
 */
#include "game/stage/audio/MusicSwitch.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

using enum MusicPlayStatus;

// Type 2 with id 3 gives 20003 and beats type 1 with id 9 at 10009. The type decides as long as
// ids lie less than this far apart.
constexpr std::int64_t kPriorityOfType = 10000;

/// Forward or, with negative seconds, back. True when the fade is through.
bool Fade(MusicSwitch::Player& player, float seconds) {
    player.ratio = Clamp01(player.ratio + seconds / MusicSwitch::MusicFadeDuration);
    // Comparing exactly works because Clamp01 stops the ratio at 0 or 1.
    return player.ratio == (player.state == FadeIn ? 1 : 0);
}

void Stay(MusicSwitch::Player& player) {
    player.state = Staying;
    player.countdown = MusicSwitch::MusicStayDuration;
}

bool Holds(const MusicSwitch::Player& player, const std::string& name) {
    return player.state != Free && player.name == name;
}

}  // namespace

int MusicSwitch::Request(int type, std::string name) {
    ++m_LastId;
    m_Wishes.push_back({m_LastId, type * kPriorityOfType + m_LastId, std::move(name), nullptr});
    return m_LastId;
}

void MusicSwitch::Arrive(const std::string& name, const Ptr<AudioClip>& clip) {
    for (Wish& wish : m_Wishes)
        if (wish.name == name && !wish.clip) wish.clip = clip;
    Decide();
}

void MusicSwitch::Stop(int id) {
    std::erase_if(m_Wishes, [id](const Wish& wish) { return wish.id == id; });
    Decide();
}

void MusicSwitch::StopAll() {
    m_Wishes.clear();
    Decide();
}

void MusicSwitch::Decide() {
    const auto target = std::ranges::max_element(m_Wishes, {}, &Wish::priority);
    const bool isWanted = target != m_Wishes.end();
    // A piece that is already active carries on, even when another wish for it now leads.
    if (isWanted && (target->priority <= 0 || Holds(Active(), target->name))) return;

    // A piece still sounding in the background returns from its present ratio instead of
    // restarting: from 0.4 it needs 0.3 seconds.
    if (isWanted && Holds(Background(), target->name)) {
        PushActiveToBackground();
        Active().state = FadeIn;
        return;
    }
    if (Active().state != Free) PushActiveToBackground();
    // If the winner's clip has not come, the active player stays free and the old piece holds in
    // the background.
    Active() = isWanted && target->clip ? Player{target->name, target->clip, FadeIn, 0} : Player{};
}

void MusicSwitch::PushActiveToBackground() {
    // A piece still fading in keeps that state, and StepBackground finishes the fade.
    if (Active().state == Playing) Stay(Active());
    m_Active = 1 - m_Active;
}

void MusicSwitch::Step(float seconds) {
    if (Active().state == FadeIn && Fade(Active(), seconds)) Active().state = Playing;
    StepBackground(seconds);
}

void MusicSwitch::StepBackground(float seconds) {
    Player& old = Background();
    // The order of the cases matters: a fade-out runs to its end, and an active piece cuts short
    // any staying. With none, a stopped piece stays 1 second, then fades for 0.5.
    if (old.state == FadeOut) {
        if (Fade(old, -seconds)) old = {};
    } else if (old.state != Free && Active().state != Free) {
        old.state = FadeOut;
    } else if (old.state == Staying) {
        old.countdown -= seconds;
        if (old.countdown <= 0) old.state = FadeOut;
    } else if (old.state == FadeIn && Fade(old, seconds)) {
        Stay(old);
    }
}

}  // namespace halcyon
