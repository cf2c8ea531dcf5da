#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "engine/tween/TweenProperty.h"

namespace halcyon {

/// A tween written down in a template, to be played there and back.
class TweenAnimation : public Component {
    HALCYON_CLASS(TweenAnimation, Component)
public:
    void PlayForward() { GetTween()->Play(); }
    void PlayBackward() { GetTween()->PlayBackward(); }  ///< from where it stands
    void Rewind() { GetTween()->Rewind(); }
    void Pause() { GetTween()->Pause(); }
    float GetDuration() const { return m_Duration; }

    /// Lives as long as the component. Its completion comes at the end, its rewind notice back at the start.
    const Ptr<Tween>& GetTween();

protected:
    void OnDestroyed() override {
        if (m_Tween) m_Tween->Kill();
    }

private:
    Ref<SceneObject> m_Target;  // its own object unless set
    TweenProperty m_Property = TweenProperty::LocalPosition;
    Vector4 m_End;
    float m_Duration = 1, m_Delay = 0;
    Ease m_Ease = Ease::Default;
    int m_Loops = 1;
    LoopKind m_LoopKind = LoopKind::Restart;
    Ptr<Tween> m_Tween;
};

}  // namespace halcyon
