/*
 * Finds clips by name and has a single ClipPlayer work on them, one at a time. Each frame moves
 * the player on by the clock's step and stops it once it reports the end, after which IsPlaying is
 * false.
 */
#include "engine/animation/ClipAnimation.h"

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<AnimationClip> ClipAnimation::FindClip(const std::string& name) const {
    for (const Ptr<AnimationClip>& clip : m_Clips)
        if (clip && clip->GetName() == name) return clip;
    // The default clip is tried last, so a listed clip of the same name wins.
    return m_DefaultClip && m_DefaultClip->GetName() == name ? m_DefaultClip : nullptr;
}

float ClipAnimation::GetLength(const std::string& name) const {
    const Ptr<AnimationClip> clip = FindClip(name);
    return clip ? clip->GetLength() : 0;
}

bool ClipAnimation::Play(Ptr<AnimationClip> clip) {
    // A missing clip leaves whatever plays untouched.
    if (clip) m_Player.Play(GetObject(), clip);
    return bool(clip);
}

void ClipAnimation::OnFrame() {
    if (IsPlaying() && !m_Player.Advance(Clock::Step())) m_Player.Stop();
}

HALCYON_DESCRIBE(ClipAnimation) {
    type.Stored("defaultClip", &ClipAnimation::m_DefaultClip)
        .Stored("clips", &ClipAnimation::m_Clips)
        .Method("Play", Overload<>(&ClipAnimation::Play))
        .Method("Play", Overload<const std::string&>(&ClipAnimation::Play))
        .Method("Stop", &ClipAnimation::Stop)
        .Method("GetLength", &ClipAnimation::GetLength);
}

}  // namespace halcyon
