/*
 * Starts tweens: the functions here translate typed arguments into a tween object and hand it to
 * the runner, which takes its first step in the next pass. Those for a plain property go through
 * To, which checks the owner's class; paths, shakes, spins, typing and free values have classes of
 * their own. The caller can still set options on the result until that pass.
 */
#include "engine/tween/Tweens.h"

#include "engine/controls/Slider.h"
#include "engine/core/Error.h"
#include "engine/tween/FreeTweens.h"
#include "engine/tween/PropertyTween.h"
#include "engine/tween/TweenRunner.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {
namespace {

Ptr<Tween> Run(Ptr<Tween> tween) {
    TweenRunner::Get().Add(*tween);
    return tween;
}

Vector4 Pack(Vector3 v) {
    return {v.x, v.y, v.z, 0};
}
Vector4 Pack(Quaternion q) {
    return {q.x, q.y, q.z, q.w};
}

}  // namespace

Ptr<Tween> Tweens::To(TweenProperty property, Ref<Object> owner, Vector4 end, float duration) {
    // An empty reference passes unchecked here; the class is compared when there is an object to
    // ask.
    const Object* target = owner.Target();
    if (target && !target->GetType().IsA(PropertyAccess::Of(property).owner()))
        throw Error(target->ToString() + " does not have the property to animate");
    return Run(Make<PropertyTween>(property, owner, end, duration));
}

Ptr<Tween> Tweens::Move(Ref<Transform> object, Vector3 to, float duration) {
    return To(TweenProperty::Position, object, Pack(to), duration);
}
Ptr<Tween> Tweens::MoveLocally(Ref<Transform> object, Vector3 to, float duration) {
    return To(TweenProperty::LocalPosition, object, Pack(to), duration);
}
Ptr<Tween> Tweens::MoveAlong(Ref<Transform> object, std::vector<Vector3> points, float duration) {
    // The flag chooses the space of the points: false for world positions, true for local ones.
    return Run(Make<PathTween>(object, false, std::move(points), duration));
}
Ptr<Tween> Tweens::MoveLocallyAlong(Ref<Transform> object, std::vector<Vector3> points, float duration) {
    return Run(Make<PathTween>(object, true, std::move(points), duration));
}
Ptr<Tween> Tweens::MoveAnchored(Ref<RectTransform> rect, Vector2 to, float duration) {
    return To(TweenProperty::AnchoredPosition, rect, {to.x, to.y, 0, 0}, duration);
}
Ptr<Tween> Tweens::Resize(Ref<RectTransform> rect, Vector2 sizeDelta, float duration) {
    return To(TweenProperty::SizeDelta, rect, {sizeDelta.x, sizeDelta.y, 0, 0}, duration);
}

Ptr<Tween> Tweens::Rotate(Ref<Transform> object, Vector3 degrees, float duration) {
    // A quaternion holds no full turns, so 370 degrees ends where 10 does. Spin is the one for
    // going round and round.
    return To(TweenProperty::Rotation, object, Pack(Quaternion::Euler(degrees)), duration);
}
Ptr<Tween> Tweens::RotateLocally(Ref<Transform> object, Vector3 degrees, float duration) {
    return To(TweenProperty::LocalRotation, object, Pack(Quaternion::Euler(degrees)), duration);
}
Ptr<Tween> Tweens::TurnToward(Ref<Transform> object, Vector3 point, float duration) {
    Vector3 direction = point - object->GetPosition();
    // Dropping the height leaves a direction in the horizontal plane, so the object turns without
    // tilting.
    direction.y = 0;
    // For an object at (1, 0, 1) and a point at (1, 5, 1) nothing is left of the direction, and
    // Look would have none to use. The present rotation then serves as the end.
    const bool isThere = direction.Normalized() == Vector3();
    return To(TweenProperty::Rotation, object,
              Pack(isThere ? object->GetRotation() : Quaternion::Look(direction)), duration);
}
Ptr<Tween> Tweens::Spin(Ref<Transform> object, Vector3 degrees, float duration) {
    Ptr<Tween> spin = Run(Make<SpinTween>(object, degrees, duration));
    // Incremental goes on from where a turn ended: with 90 degrees the second turn ends at 180. A
    // linear ease keeps the speed even across the seam between turns.
    return spin->SetEase(Ease::Linear)->SetLoops(-1, LoopKind::Incremental);
}
Ptr<Tween> Tweens::Scale(Ref<Transform> object, Vector3 to, float duration) {
    return To(TweenProperty::Scale, object, Pack(to), duration);
}

Ptr<Tween> Tweens::Fade(Ref<Graphic> graphic, float alpha, float duration) {
    // Just the first number counts, as the setter behind Alpha replaces the alpha part and keeps
    // the colour.
    return To(TweenProperty::Alpha, graphic, {alpha, 0, 0, 0}, duration);
}
Ptr<Tween> Tweens::Fade(Ref<CanvasGroup> group, float alpha, float duration) {
    return To(TweenProperty::GroupAlpha, group, {alpha, 0, 0, 0}, duration);
}
Ptr<Tween> Tweens::Fill(Ref<Image> image, float amount, float duration) {
    return To(TweenProperty::FillAmount, image, {amount, 0, 0, 0}, duration);
}
Ptr<Tween> Tweens::Slide(Ref<Slider> slider, float value, float duration) {
    return To(TweenProperty::SliderValue, slider, {value, 0, 0, 0}, duration);
}
Ptr<Tween> Tweens::TypeText(Ref<TextGraphic> text, std::string final, float duration) {
    return Run(Make<TypingTween>(text, std::move(final), duration));
}

Ptr<Tween> Tweens::Shake(Ref<Transform> object, float duration, Vector3 strength, int vibrato,
                         float randomness) {
    return Run(Make<ShakeTween>(object, duration, strength, vibrato, randomness))->SetEase(Ease::Linear);
}
Ptr<Tween> Tweens::Float(float from, float to, float duration, Callback<void(float)> step) {
    return Run(Make<FloatTween>(from, to, duration, std::move(step)));
}
Ptr<Sequence> Tweens::NewSequence() {
    Ptr<Sequence> sequence = Make<Sequence>();
    // Run answers a Ptr<Tween>, so the typed handle is kept here for the caller to append to.
    Run(sequence);
    return sequence;
}

void Tweens::KillAll(Ref<Object> target) {
    // FindAllOf answers a copy, so killing may change the runner's index during the loop. Tweens
    // inside a sequence have no place in the runner and are not found on their own. An empty
    // target finds nothing.
    for (const Ptr<Tween>& tween : TweenRunner::Get().FindAllOf(target))
        tween->Kill();
}
void Tweens::PauseAll(Ref<Object> target) {
    for (const Ptr<Tween>& tween : TweenRunner::Get().FindAllOf(target))
        tween->Pause();
}

}  // namespace halcyon
