/*
 * Turns the stored settings of a component into a tween on first request and hands out that same
 * tween afterwards, so playing forward, backward and rewinding steer one position. A killed tween
 * reads as nothing, so the next request would build another.
 */
#include "engine/tween/TweenAnimation.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"

namespace halcyon {

const Ptr<Tween>& TweenAnimation::GetTween() {
    if (m_Tween) return m_Tween;
    const PropertyAccess& access = PropertyAccess::Of(m_Property);
    Ref<SceneObject> object = m_Target ? m_Target : GetObject();
    Ref<Component> owner = object->GetComponent(&access.owner());
    if (!owner) throw Error(ToString() + " animates an object without " + access.owner().GetName());
    Vector4 end = m_End;
    // For a rotation the stored end holds Euler angles, but Tweens::To expects a quaternion. The
    // conversion works on a copy, so m_End keeps the angles.
    if (access.isRotation) {
        const Quaternion rotation = Quaternion::Euler({end.x, end.y, end.z});
        end = {rotation.x, rotation.y, rotation.z, rotation.w};
    }
    m_Tween = Tweens::To(m_Property, owner, end, m_Duration)
                  ->SetEase(m_Ease)
                  ->SetDelay(m_Delay)
                  ->SetLoops(m_Loops, m_LoopKind)
                  ->SetAutoKill(false);
    // Tweens::To has already handed it to the runner, so without this pause it would start by
    // itself in the next pass.
    m_Tween->Pause();
    return m_Tween;
}

HALCYON_DESCRIBE(TweenAnimation) {
    type.Stored("target", &TweenAnimation::m_Target)
        .Stored("property", &TweenAnimation::m_Property)
        .Stored("end", &TweenAnimation::m_End)
        .Stored("duration", &TweenAnimation::m_Duration)
        .Stored("delay", &TweenAnimation::m_Delay)
        .Stored("ease", &TweenAnimation::m_Ease)
        .Stored("loops", &TweenAnimation::m_Loops)
        .Stored("loopKind", &TweenAnimation::m_LoopKind)
        .Method("PlayForward", &TweenAnimation::PlayForward)
        .Method("PlayBackward", &TweenAnimation::PlayBackward)
        .Method("Rewind", &TweenAnimation::Rewind)
        .Method("Pause", &TweenAnimation::Pause)
        .Property("duration", &TweenAnimation::GetDuration)
        .Property("tween", &TweenAnimation::GetTween);
}

}  // namespace halcyon
