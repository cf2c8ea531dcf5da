/*
 * Lets scripts play animations as tweens. One component plays clips and reports their end by a
 * timer set to the clip's length, not by asking the animation. The other answers StartTween and
 * RevertTween by driving an Animator forth and back, either through a bool parameter or by playing
 * its clip from one end or the other.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/ClipAnimation.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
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
    // One timer for both kinds of Play, so a new wait replaces the one before, whose callback is
    // then not called.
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

bool XAnimationTween::Prepare() {
    // The setting goes first. The component beside it is looked up only while there is none, and
    // again on a later call if that failed.
    if (!m_Animation) m_Animation = GetComponent<ClipAnimation>();
    if (!m_Animation) XLogger::LogError("animation can't be NULL");
    return bool(m_Animation);
}

void XAnimationTween::CallAfter(float seconds, const Callback<void()>& then) {
    // Returns before the cancel, so a clip played without a callback leaves an earlier wait
    // running.
    if (!then) return;
    m_End.Cancel();
    m_End = CallLater(seconds, then);  // not when this component has gone
}

void XAnimationTween::Play() {
    if (!Prepare()) return;
    m_Animation->Play();
    const Ptr<AnimationClip> clip = m_Animation->GetDefaultClip();
    // There is a wait only if a callback is set by now, but the lambda reads the member when the
    // time is up, so one set in between is the one called.
    if (clip && m_OnCompleted) CallAfter(clip->GetLength(), {this, [this] { m_OnCompleted(); }});
}
void XAnimationTween::Play(const std::string& clip, const Callback<void()>& then) {
    if (!Prepare()) return;
    m_Animation->Play(clip);
    CallAfter(m_Animation->GetLength(clip), then);
}
void XAnimationTween::Stop() {
    if (Prepare()) m_Animation->Stop();
}
void XAnimationTween::OnClipEvent(const std::string& name) {
    if (name == "OnAnimationEvent") OnAnimationEvent();
}

HALCYON_DESCRIBE(XAnimationTween) {
    type.Implements<IClipEventHandler>()
        .Setting("mAnimation", &XAnimationTween::m_Animation)
        .Method("Play", Overload<>(&XAnimationTween::Play))
        .Method("Play", Overload<const std::string&, const Callback<void()>&>(&XAnimationTween::Play),
                nullptr)
        .Method("Stop", &XAnimationTween::Stop)
        .Method("SetOnCompeted", &XAnimationTween::SetOnCompeted)
        .Method("SetAnimationEvent", &XAnimationTween::SetAnimationEvent)
        .Method("OnAnimationEvent", &XAnimationTween::OnAnimationEvent);
}

void XAnimatorTween::Drive(bool forward) {
    const Ref<Animator> animator = GetComponent<Animator>();
    if (!animator) return;
    // Remembered from the first call that finds a clip, so that both directions play the same one
    // even if the animator has moved on to another.
    if (m_Clip.empty())
        if (const Ptr<AnimationClip> clip = animator->GetClip()) m_Clip = clip->GetName();
    if (animator->HasParameter("Speed")) animator->SetFloat("Speed", forward ? 1 : -1);
    // Going back, the clip starts at 1, its end, and needs the speed of -1 to run towards 0.
    if (m_Switch.empty())
        animator->Play(m_Clip, 0, forward ? 0 : 1);
    else
        animator->SetBool(m_Switch, forward);
}

HALCYON_DESCRIBE(XAnimatorTween) {
    type.Setting("conditionParam", &XAnimatorTween::m_Switch);
}

}  // namespace halcyon
