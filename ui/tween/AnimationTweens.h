#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/ClipAnimation.h"
#include "ui/tween/XBaseTween.h"

namespace halcyon {

/// Plays clips of the animation beside it, unless it is given another one.
class XAnimationTween final : public XBaseTween, public IClipEventHandler {
    HALCYON_CLASS(XAnimationTween, XBaseTween)
public:
    void Play();
    void Play(const std::string& clip, const Callback<void()>& then);
    void Stop();  ///< whoever waits for the end is still told when it would have come

    /// Hears the end of the default clip.
    void SetOnCompeted(Callback<void()> callback) { m_OnCompleted = std::move(callback); }
    void SetAnimationEvent(Callback<void()> callback) { m_OnEvent = std::move(callback); }
    void OnAnimationEvent() { m_OnEvent(); }
    void OnClipEvent(const std::string& name) override;

private:
    bool Prepare();
    void CallAfter(float seconds, const Callback<void()>& then);

    Ref<ClipAnimation> m_Animation;
    Callback<void()> m_OnCompleted, m_OnEvent;
    TimedCall m_End;
};

/// Drives the animator beside it, there and back: by a switch, or else by the clip that plays at first.
class XAnimatorTween final : public XBaseTween {
    HALCYON_CLASS(XAnimatorTween, XBaseTween)
public:
    void StartTween(const Value& data) override { Drive(true); }
    void RevertTween() override { Drive(false); }

private:
    void Drive(bool forward);

    std::string m_Switch;
    std::string m_Clip;
};

}  // namespace halcyon
