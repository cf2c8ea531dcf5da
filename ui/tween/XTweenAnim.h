#pragma once

#include <vector>

#include "engine/tween/TweenAnimation.h"
#include "ui/tween/XBaseTween.h"

namespace halcyon {

/// Plays the tween animation on its object. Only the way forward is reported.
class XTweenAnim final : public XBaseTween {
    HALCYON_CLASS(XTweenAnim, XBaseTween)
public:
    void StartTween(const Value& data) override;
    void RevertTween() override { GetAnimation()->PlayBackward(); }
    void Rewind() { GetAnimation()->Rewind(); }

private:
    Ref<TweenAnimation> GetAnimation() const { return GetComponent<TweenAnimation>(); }
    void OnEnd();
};

/// Plays several at once. Both ways are reported, when the longest one is there.
class XTweenAnimList : public XBaseTween {
    HALCYON_CLASS(XTweenAnimList, XBaseTween)
public:
    void StartTween(const Value& data) override;
    void RevertTween() override;

private:
    /// Calls `play` with each; answers the longest one, or null.
    template <class Play>
    TweenAnimation* PlayAll(const Play& play);
    void ForgetLongest();
    void OnEnd();

    std::vector<Ref<TweenAnimation>> m_Animations;
    Ref<TweenAnimation> m_Longest;
};

}  // namespace halcyon
