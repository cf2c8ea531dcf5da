#include "ui/tween/AnimationTweens.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

bool XAnimationTween::Prepare() {
    if (!m_Animation) m_Animation = GetComponent<ClipAnimation>();
    if (!m_Animation) XLogger::LogError("animation can't be NULL");
    return bool(m_Animation);
}

void XAnimationTween::CallAfter(float seconds, const Callback<void()>& then) {
    if (!then) return;
    m_End.Cancel();
    m_End = CallLater(seconds, then);  // not when this component has gone
}

void XAnimationTween::Play() {
    if (!Prepare()) return;
    m_Animation->Play();
    const Ptr<AnimationClip> clip = m_Animation->GetDefaultClip();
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
        .Stored("mAnimation", &XAnimationTween::m_Animation)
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
    if (m_Clip.empty())
        if (const Ptr<AnimationClip> clip = animator->GetClip()) m_Clip = clip->GetName();
    if (animator->HasParameter("Speed")) animator->SetFloat("Speed", forward ? 1 : -1);
    if (m_Switch.empty())
        animator->Play(m_Clip, 0, forward ? 0 : 1);
    else
        animator->SetBool(m_Switch, forward);
}

HALCYON_DESCRIBE(XAnimatorTween) {
    type.Stored("conditionParam", &XAnimatorTween::m_Switch);
}

}  // namespace halcyon
