#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/client/client_message.pb.h"
#include "engine/core/Random.h"
#include "sample/server/game/Walk.h"

namespace halcyon {

/// A server's side of many who stand together, on an area that one screen shows: dressed heroes, and baked
/// monsters, which are hurt and so have titles. Of every ten, four walk, and one has an aura. In each second
/// one of twenty is hit.
class Crowd {
public:
    static constexpr int kFramesPerSecond = 60;

    Crowd(Vector2 middle, int heroesOfTen) : m_Middle(middle), m_HeroesOfTen(heroesOfTen) {}

    void Enter(int count);  ///< with the next frame
    /// What the server sends during the client's next frame: mostly nothing, twenty times a second a frame
    /// of messages.
    std::string NextFrame();

    struct Member {
        std::uint64_t id = 0;
        bool isHero = false, walks = false, hasAura = false;
        Vector2 home;
        practice::Walk walk;
        std::int64_t turnsAt = 0;
        int hp = 0;
    };
    const std::vector<Member>& GetMembers() const { return m_Members; }
    float GetHitsPerSecond() const { return float(m_Members.size()) / 20; }

private:
    void Add();
    void Turn(Member& member);
    void Hit(Member& member);
    std::int64_t Now() const { return std::int64_t(m_Frames) * 1000 / kFramesPerSecond; }
    void Send(int id, const google::protobuf::Message& message);

    const Vector2 m_Middle;
    const int m_HeroesOfTen;
    std::vector<Member> m_Members;
    Random m_Random{1};
    api::client::ClientOutboundMessages m_Frame;
    int m_Frames = 0, m_Hits = 0;
    float m_HitsDue = 0;
};

}  // namespace halcyon
