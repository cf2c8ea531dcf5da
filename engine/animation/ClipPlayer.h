#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

/// One clip at work on one object. The components that play clips hold one.
class ClipPlayer {
public:
    /// `start` runs from 0 at the clip's beginning to 1 at its end.
    void Play(Ref<SceneObject> object, Ptr<AnimationClip> clip, float start = 0);
    void Stop();
    /// Moves on, backward with a negative step, and raises the events on the way. The clip stands at its end
    /// unless it loops; then this answers false. Whoever hears of a step may stop it or play another.
    bool Advance(double seconds);

    const Ptr<AnimationClip>& GetClip() const { return m_Clip; }

private:
    struct Binding {
        Ref<Component> owner;
        const PropertyAccess* access;
        const std::vector<Curve>* curves;  // in the clip
    };
    void Show();
    void RaiseEvents(double from, double to);

    Ref<SceneObject> m_Object;
    Ptr<AnimationClip> m_Clip;
    std::vector<Binding> m_Bindings;
    double m_Time = 0;
    bool m_IsFresh = false;  // events at its very start have not been raised
    unsigned m_Changes = 0;  // tells a running step that somebody has stopped it or begun to play anew
};

}  // namespace halcyon
