/*
 * Plays tween animations placed on objects and passes their end on through CallComplete. The list
 * version plays its members together and listens only to the longest, which PlayAll picks and
 * ForgetLongest lets go.
 */
#include "ui/tween/XTweenAnim.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XTweenAnim::StartTween(const Value&) {
    const Ref<TweenAnimation> animation = GetAnimation();
    animation->PlayForward();
    animation->GetTween()->OnComplete({this, &XTweenAnim::OnEnd});
}
void XTweenAnim::OnEnd() {
    // Cleared before the report, because the callback may start the tween again and set a new
    // completion.
    GetAnimation()->GetTween()->OnComplete({});
    CallComplete();
}

HALCYON_DESCRIBE(XTweenAnim) {
    type.Method("Rewind", &XTweenAnim::Rewind);
}

template <class Play>
TweenAnimation* XTweenAnimList::PlayAll(const Play& play) {
    // Drops the handlers of a run that was cut short, so its end is not reported as well.
    ForgetLongest();
    for (const Ref<TweenAnimation>& animation : m_Animations) {
        if (!animation) continue;
        play(*animation);
        // Of equals the first one stays: 0.3, 0.5, 0.5 picks the second. A duration of 0 is never
        // picked.
        if (animation->GetDuration() > (m_Longest ? m_Longest->GetDuration() : 0)) m_Longest = animation;
    }
    return m_Longest.Get();
}

void XTweenAnimList::StartTween(const Value&) {
    const auto play = [](TweenAnimation& animation) {
        animation.Rewind();
        animation.PlayForward();
    };
    if (TweenAnimation* longest = PlayAll(play))
        longest->GetTween()->OnComplete({this, &XTweenAnimList::OnEnd});
}
void XTweenAnimList::RevertTween() {
    const auto play = [](TweenAnimation& animation) { animation.PlayBackward(); };
    // Played backward, the tween ends at its start, hence OnRewind instead of OnComplete.
    if (TweenAnimation* longest = PlayAll(play))
        longest->GetTween()->OnRewind({this, &XTweenAnimList::OnEnd});
}

void XTweenAnimList::ForgetLongest() {
    if (m_Longest) m_Longest->GetTween()->OnComplete({})->OnRewind({});
    m_Longest = nullptr;
}
void XTweenAnimList::OnEnd() {
    // Has to come before the report, or it would wipe the handlers of a run started by the
    // callback.
    ForgetLongest();
    CallComplete();
}

HALCYON_DESCRIBE(XTweenAnimList) {
    type.Stored("m_TweenList", &XTweenAnimList::m_Animations);
}

}  // namespace halcyon
