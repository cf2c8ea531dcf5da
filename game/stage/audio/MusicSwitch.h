#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/audio/AudioClip.h"

namespace halcyon {

HALCYON_ENUM(MusicPlayStatus, Free, FadeIn, Playing, Staying, FadeOut)

/// Decides which of the requested pieces is heard, and how loud. It plays nothing itself: requests and time
/// go in, what two players should hold comes out.
///
/// The highest type wins, and of one type the later request. One piece fades into the next; with none to
/// follow yet, it holds for a moment first.
class MusicSwitch {
public:
    static constexpr float MusicFadeDuration = 0.5f, MusicStayDuration = 1;

    struct Player {
        std::string name;
        Ptr<AudioClip> clip;  ///< none while it is free
        MusicPlayStatus state = MusicPlayStatus::Free;
        float ratio = 1;      ///< of the full volume
        float countdown = 0;  ///< while it stays
    };

    int Request(int type, std::string name);  ///< answers its id; nothing changes before the clip arrives
    void Arrive(const std::string& name, const Ptr<AudioClip>& clip);
    void Stop(int id);
    void StopAll();
    void Step(float seconds);

    /// A piece keeps its place here for as long as it sounds.
    const std::array<Player, 2>& GetPlayers() const { return m_Players; }

private:
    struct Wish {
        int id;
        std::int64_t priority;
        std::string name;
        Ptr<AudioClip> clip;
    };

    Player& Active() { return m_Players[m_Active]; }
    Player& Background() { return m_Players[1 - m_Active]; }
    void Decide();
    void PushActiveToBackground();
    void StepBackground(float seconds);

    std::vector<Wish> m_Wishes;  // the earliest first
    std::array<Player, 2> m_Players;
    std::size_t m_Active = 0;
    int m_LastId = 0;
};

}  // namespace halcyon
