#pragma once

#include "engine/animation/ClipPlayer.h"

namespace halcyon {

/// Plays clips by name on its object and those below it.
class ClipAnimation : public Component {
    HALCYON_CLASS(ClipAnimation, Component)
public:
    Ptr<AnimationClip> GetDefaultClip() const { return m_DefaultClip; }
    Ptr<AnimationClip> FindClip(const std::string& name) const;  ///< nothing for an unknown name
    float GetLength(const std::string& name) const;              ///< 0 for an unknown name

    bool Play() { return Play(m_DefaultClip); }
    bool Play(const std::string& name) { return Play(FindClip(name)); }  ///< false: there is none
    void Stop() { m_Player.Stop(); }
    bool IsPlaying() const { return bool(m_Player.GetClip()); }

protected:
    void OnFrame() override;

private:
    bool Play(Ptr<AnimationClip> clip);

    Ptr<AnimationClip> m_DefaultClip;
    std::vector<Ptr<AnimationClip>> m_Clips;
    ClipPlayer m_Player;
};

}  // namespace halcyon
