/*
 * Builds flashing and item effects as sequences. Alpha is faded through the object's CanvasGroup,
 * and the sequences carry a target by which Clear can kill them. FlashAs gets its start alpha and
 * fades from PlanFlashes, which counts in half flashes, one fade each; Flash and Pop lay out their
 * steps themselves. A flash count of zero gives an empty sequence without the callback.
 */
#include <cmath>

#include "engine/core/Count.h"
#include "engine/core/Error.h"
#include "engine/core/Numbers.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "framework/transform/ObjectOrComponent.h"

namespace halcyon {

/// How a flashing begins or ends.
HALCYON_ENUM_AS(FlashType, "TweenUtil.FlashType", BeginWithZeroAlpha, BeginWithOneAlpha, EndWithZeroAlpha,
                EndWithOneAlpha)

namespace {

using Done = Callback<void()>;

struct Step {
    float alpha, share;  ///< of the time of half a flash
};
/// The alpha at the start, then the fades. `halves` of flashes need not be whole: the first or the last one
/// is cut short.
std::pair<float, std::vector<Step>> PlanFlashes(FlashType type, float halves) {
    std::vector<Step> steps;
    if (type == FlashType::BeginWithZeroAlpha || type == FlashType::BeginWithOneAlpha) {
        const int first = type == FlashType::BeginWithZeroAlpha;  // where the first fade goes
        int i = 0;
        // Stops while a last half is left, also with a whole count. From zero alpha, 2.5 halves go
        // to 1 and 0 here, and the lines below add the way up to 0.5 in half the time.
        for (; halves > float(i + 1); ++i)
            steps.push_back({float((first + i) % 2), 1});
        const bool rises = (first + i) % 2 == 1;
        const float last = rises ? halves - float(i) : float(i + 1) - halves;
        steps.push_back({last, last});
        return {float(1 - first), steps};
    }
    int whole = int(halves);
    // A whole count gives up one half, so that `rest` is 1 and the first fade goes all the way: 2
    // halves become 1 and 1.
    if (halves - float(whole) <= 0.00001f) --whole;
    const int end = type == FlashType::EndWithOneAlpha;
    const float rest = halves - float(whole);
    // With 2.5 halves and EndWithZeroAlpha, `whole` is 2 and `rest` 0.5, so the alpha starts at
    // 0.5 and goes to 0, 1 and 0.
    const float start = (whole % 2 == 0) == (end == 0) ? rest : 1 - rest;
    for (int i = 0; i == 0 || float(i) < halves; ++i)
        steps.push_back({float((end == 0 ? whole + i : 1 + i + whole) % 2), 1});
    return {start, steps};
}

Ref<CanvasGroup> GroupOf(const ObjectOrComponent& object) {
    return object->GetOrAddComponent<CanvasGroup>();
}

Ptr<Sequence> FlashAs(int type, const Value& target, float duration, float count, float delay,
                      const Done& done) {
    const Ptr<Sequence> sequence = Tweens::NewSequence();
    sequence->SetTarget(target.As<Object>());
    // Written this way round to catch NaN as well, for which `count <= 0` would be false.
    if (!(count > 0)) return sequence;
    SoundCount(ClampToInt(count), kMostObjects);
    // Checked before the cast, as PlanFlashes would take an unknown value for one of the End
    // kinds.
    if (type < 0 || type > int(FlashType::EndWithOneAlpha))
        throw Error("There is no flashType " + std::to_string(type));
    const Ref<CanvasGroup> group = GroupOf(ObjectOrComponent::Of(target));
    const auto [start, steps] = PlanFlashes(FlashType(type), 2 * count);
    sequence->AppendCallback([group, start = start] { group->SetAlpha(start); });
    for (const Step& step : steps)
        sequence->Append(Tweens::Fade(group, step.alpha, duration / count / 2 * step.share));
    sequence->SetDelay(delay)->OnComplete(done);
    return sequence;
}

Ptr<Sequence> Flash(ObjectOrComponent object, float duration, int count, float delay, const Done& done) {
    count = SoundCount(count, kMostObjects);
    const Ptr<Sequence> sequence = Tweens::NewSequence();
    sequence->SetTarget(object);
    if (count == 0) return sequence;
    const Ref<CanvasGroup> group = GroupOf(object);
    // Starts from whatever alpha the group has: a count of 2 in 1 second goes to 0, 1, 0 and 1,
    // 0.25 s each.
    for (int i = 0; i < count * 2; ++i)
        sequence->Append(Tweens::Fade(group, float(i % 2), duration / float(count) / 2));
    sequence->SetDelay(delay)->OnComplete(done);
    return sequence;
}

/// An item that flies out, swells on its way and fades at the end.
Ptr<Sequence> Pop(Ref<RectTransform> rect, Vector2 from, Vector2 to, float duration, float scale,
                  const Done& done) {
    const Ref<CanvasGroup> group = GroupOf(rect);
    // An earlier flight that ran to its end has left the alpha at 0. The place is set before the
    // object is switched on, so that it doesn't show up at the old one.
    group->SetAlpha(1);
    rect->SetAnchoredPosition3D({from, 0});
    rect->GetObject()->SetActive(true);
    const Ptr<Sequence> sequence = Tweens::NewSequence();
    sequence->SetTarget(rect);
    // The swelling keeps its times, from 0.1 to 0.4 s, whatever the duration. The fade takes the
    // last fifth of the flight, 0.8 to 1 s for a duration of 1.
    sequence->Append(Tweens::MoveAnchored(rect, to, duration))
        ->Insert(0.1f, Tweens::Scale(rect, {scale, scale, scale}, 0.1f))
        ->Insert(0.3f, Tweens::Scale(rect, {1, 1, 1}, 0.1f))
        ->Insert(0.8f * duration, Tweens::Fade(group, 0, 0.2f * duration))
        ->OnComplete(done);
    return sequence;
}

void Clear(const Value& target) {
    Tweens::KillAll(target.As<Object>());
}

}  // namespace

/// Ready effects for scripts.
struct TweenUtil {
    HALCYON_PLAIN(TweenUtil)
};

HALCYON_DESCRIBE(TweenUtil) {
    type.Method("ClearTween", &Clear)
        .Method("ItemPopTween", &Pop, nullptr)
        .Method("AddFlashTween", &Flash, 0, nullptr)
        .Method("AddFlashTweenPro", &FlashAs, 0, nullptr);
}

}  // namespace halcyon
