#pragma once

#include "game/stage/avatar/ActorLease.h"

namespace halcyon {

/// How a struck figure flinches: it flashes white, stretches and squashes.
class HitEffect : public Counted {
    HALCYON_CLASS(HitEffect, Counted)
public:
    /// Unless one is under way. The greater its volume, the less it moves.
    void Start(Ref<Actor> actor, float volume);
    void Stop();  ///< for good

private:
    void Step();

    ActorLease m_Actor;
    float m_Amplitude = 0;
    std::size_t m_NextPose = 0;
    int m_Timer = -1;
    bool m_IsStopped = false;
};

}  // namespace halcyon
