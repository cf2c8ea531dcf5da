#pragma once

#include <vector>

#include "engine/tween/Sequence.h"
#include "engine/tween/TweenProperty.h"

namespace halcyon {

class CanvasGroup;
class Graphic;
class Image;
class RectTransform;
class Slider;
class TextGraphic;
class Transform;

/// Starts tweens. Durations are seconds. Several on one property run side by side in the order of their
/// creation; the later one wins. A tween ends silently when its object is destroyed.
namespace Tweens {

Ptr<Tween> Move(Ref<Transform> object, Vector3 to, float duration);
Ptr<Tween> MoveLocally(Ref<Transform> object, Vector3 to, float duration);
/// On a smooth line from where it is through all points, at an even speed.
Ptr<Tween> MoveAlong(Ref<Transform> object, std::vector<Vector3> points, float duration);
Ptr<Tween> MoveLocallyAlong(Ref<Transform> object, std::vector<Vector3> points, float duration);
Ptr<Tween> MoveAnchored(Ref<RectTransform> rect, Vector2 to, float duration);
Ptr<Tween> Resize(Ref<RectTransform> rect, Vector2 sizeDelta, float duration);

Ptr<Tween> Rotate(Ref<Transform> object, Vector3 degrees, float duration);  ///< by the shortest way
Ptr<Tween> RotateLocally(Ref<Transform> object, Vector3 degrees, float duration);
/// About the vertical axis only.
Ptr<Tween> TurnToward(Ref<Transform> object, Vector3 point, float duration);
/// That much each time, without end.
Ptr<Tween> Spin(Ref<Transform> object, Vector3 degrees, float duration);
Ptr<Tween> Scale(Ref<Transform> object, Vector3 to, float duration);

Ptr<Tween> Fade(Ref<Graphic> graphic, float alpha, float duration);
Ptr<Tween> Fade(Ref<CanvasGroup> group, float alpha, float duration);
Ptr<Tween> Fill(Ref<Image> image, float amount, float duration);
Ptr<Tween> Slide(Ref<Slider> slider, float value, float duration);
/// Letter by letter, tags at once.
Ptr<Tween> TypeText(Ref<TextGraphic> text, std::string final, float duration);

/// Shakes the local position about where it is, ever weaker.
Ptr<Tween> Shake(Ref<Transform> object, float duration, Vector3 strength, int vibrato = 10,
                 float randomness = 90);
/// Calls `step` with values between the two; the last one is exactly `to`.
Ptr<Tween> Float(float from, float to, float duration, Callback<void(float)> step);
/// Any property of a component that has it. Where a rotation ends is told as a quaternion.
Ptr<Tween> To(TweenProperty property, Ref<Object> owner, Vector4 end, float duration);
/// An empty one, to be filled before the next pass.
Ptr<Sequence> NewSequence();

void KillAll(Ref<Object> target);  ///< without completion
void PauseAll(Ref<Object> target);

}  // namespace Tweens
}  // namespace halcyon
