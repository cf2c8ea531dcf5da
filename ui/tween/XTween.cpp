/*
 * Gives scripts a flat set of named calls to start tweens, build sequences and control both. A
 * starter creates its tween through Tweens, and where a completion, ease or delay is wanted,
 * Finish adds it before the tween goes back to the script. The script holds that tween and hands
 * it to the control calls, which do nothing when it is null. No state is kept here between calls;
 * HALCYON_DESCRIBE at the end ties the script names to the functions.
 */
#include <cmath>

#include "engine/controls/Slider.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextGraphic.h"
#include "framework/data/XDataList.h"
#include "ui/text/NumberFormat.h"

namespace halcyon {
namespace {

using Done = Callback<void()>;

// Null passes through, so callers need not check what a start function answered. An empty
// completion is handed on as it is.
Ptr<Tween> Finish(const Ptr<Tween>& tween, const Done& done, Ease ease = Ease::Default, float delay = 0) {
    if (tween) tween->SetEase(ease)->SetDelay(delay)->OnComplete(done);
    return tween;
}

// ---- Tweens -----------------------------------------------------------------------------------------------

/// How scripts start a tween: with a completion, and with a delay or an ease where that is usual.
template <auto Start>
struct Form;
// Takes T and V from the signature of the start function, so a registration names only that
// function. It fits just those that take a Ref, a value and a duration; others need a wrapper such
// as Fade, or a function of their own.
template <class T, class V, Ptr<Tween> (*Start)(Ref<T>, V, float)>
struct Form<Start> {
    static Ptr<Tween> Linear(Ref<T> target, V to, float duration, const Done& done) {
        return Finish(Start(target, to, duration), done, Ease::Linear);
    }
    static Ptr<Tween> Eased(Ref<T> target, V to, float duration, const Done& done, Ease ease) {
        return Finish(Start(target, to, duration), done, ease);
    }
    // The ease is fixed at registration, since the script passes only a delay: DOLocalMove gets
    // Linear this way, DOScale the default.
    template <Ease ease = Ease::Default>
    static Ptr<Tween> Delayed(Ref<T> target, V to, float duration, float delay, const Done& done) {
        return Finish(Start(target, to, duration), done, ease, delay);
    }
    static Ptr<Tween> Full(Ref<T> target, V to, float duration, float delay, const Done& done, Ease ease) {
        return Finish(Start(target, to, duration), done, ease, delay);
    }
};

// Answers no tween, so the script gets nothing to pause or wait for.
void LookAt(Ref<Transform> object, Vector3 point, float duration) {
    Tweens::TurnToward(object, point, duration);
}

template <auto Start>  // Tweens::MoveAlong or the local one
Ptr<Tween> MoveOnCurve(Ref<Transform> object, XDataList& points, float duration, const Done& done) {
    // Copied out of the list, so the script may change or reuse its list while the tween runs.
    std::vector<Vector3> places;
    for (int i = 0; i < points.GetSize(); ++i)
        places.push_back(points.GetItemAt(i).ToVector3());
    return Finish(Start(object, std::move(places), duration), done, Ease::Linear);
}

template <class T>
Ptr<Tween> Fade(Ref<T> element, float alpha, float duration) {
    return Tweens::Fade(element, alpha, duration);
}
// The canvas group has to be on the object itself; parents and children are not searched.
Ptr<Tween> FadeGroupOf(Ref<Transform> object, float alpha, float duration) {
    return Tweens::Fade(object->GetComponent<CanvasGroup>(), alpha, duration);
}

Ptr<Tween> CallWithNumbers(float from, float to, float duration, const Callback<void(float)>& step,
                           const Done& done) {
    return Finish(Tweens::Float(from, to, duration, step), done);
}

Ptr<Tween> CountNumber(Ref<TextGraphic> text, float from, float to, float duration, const std::string& format,
                       const Done& done) {
    // Holds its own copies of text and format, because it runs long after this call has returned.
    // The text is checked at each step; without one the count still runs on and reports its end.
    const auto show = [text, format](float number) {
        if (text) text->SetText(FormatNumber(number, format));
    };
    return Finish(Tweens::Float(from, to, duration, show), done, Ease::Linear);
}

Ptr<Tween> FillImage(Image& image, float from, float to, float duration, const Done& done) {
    // Tweens::Fill is told only where to end, so the start has to be set on the image beforehand.
    image.SetFillAmount(from);
    return Finish(Tweens::Fill(&image, to, duration), done, Ease::Linear);
}

Ptr<Tween> Shake(Ref<Transform> object, float duration, Vector3 strength) {
    return Tweens::Shake(object, duration, strength);
}

// ---- Blinking ---------------------------------------------------------------------------------------------

/// Without a period once a frame.
Ptr<Tween> CallEvery(const Done& call, float seconds) {
    // Written this way round, the test also catches NaN. The tween serves only as a clock: its
    // number is ignored, and it loops until it is killed.
    if (!(seconds > 0))
        return Tweens::Float(0, 1, 1, [call](float) { call(); })->SetLoops(-1)->SetUnscaled(true);
    // The pause comes before the call, so the first call is made after one full period, not at
    // once. This too goes on until it is killed.
    const Ptr<Sequence> sequence = Tweens::NewSequence();
    sequence->AppendPause(seconds)->AppendCallback(call)->SetLoops(-1)->SetUnscaled(true);
    return sequence;
}

Ptr<Tween> Blink(Ref<Transform> object, float duration, float period, float delay, const Done& done) {
    const Ptr<Sequence> sequence = Tweens::NewSequence();
    const Ref<CanvasGroup> group = object->GetComponent<CanvasGroup>();
    // Guards the divisions by period below. The sequence then comes back empty, without the
    // completion or the delay.
    if (!(period > 0) || !group) return sequence;
    // The odd part of the time is played first, so that whole rounds follow and the blinking ends
    // at alpha 1. With duration 2.75 and period 1, half is 0.5, rest 0.75 and last 0.5: 0.25
    // seconds down, 0.5 up, then two rounds of 1 second, 2.75 in all.
    const float half = period / 2, rest = std::fmod(duration, period), last = std::min(rest, half);
    const auto fade = [&](float alpha, float seconds) {
        sequence->Append(Tweens::Fade(group, alpha, seconds));
    };
    group->SetAlpha(rest > half ? 1 - rest / half : last / half);
    if (rest > half) fade(0, rest - half);
    fade(1, last);
    for (int i = 0; i < int(duration / period); ++i) {
        fade(0, half);
        fade(1, half);
    }
    return Finish(sequence, done, Ease::Default, delay);
}

// ---- Control: nothing takes every order -------------------------------------------------------------------

template <auto Order, auto... Arguments>
void Control(const Ptr<Tween>& tween) {
    if (tween) ((*tween).*Order)(Arguments...);
}
/// With what the script says.
template <auto Order, class... A>
void Set(const Ptr<Tween>& tween, A... arguments) {
    if (tween) ((*tween).*Order)(arguments...);
}
// A tween that has completed is left alone, unlike with SequenceKill, which gives the order in any
// case.
void Kill(const Ptr<Tween>& tween) {
    if (tween && !tween->IsComplete()) tween->Kill();
}
void KillAll(Ref<Component> target) {
    Tweens::KillAll(target);
}
// Null counts as complete, so a script that waits for the end does not wait for a tween that never
// was.
bool IsComplete(const Ptr<Tween>& tween) {
    return !tween || tween->IsComplete();
}

/// Calls for sequences, which answer the sequence.
template <auto Add, class Part>
Ptr<Sequence> AddTo(const Ptr<Sequence>& sequence, const Part& part) {
    if (sequence) ((*sequence).*Add)(part);
    return sequence;
}

}  // namespace

/// The tweens of scripts, with the settings that are usual here.
struct XTween {
    HALCYON_PLAIN(XTween)
};

// Scripts find the calls by these exact names, so odd spellings have to stay. Values behind a
// function stand in for its last arguments: for DOLocalMove, 0 is the delay and nullptr the
// completion. Names that occur more than once differ in their arguments: DOFade in the kind of
// target, DORotation in number, with up to five for Eased and six for Full, and DoFlicker with two
// for CallEvery and three to five for Blink.
HALCYON_DESCRIBE(XTween) {
    type.Method("DOLookAt", &LookAt)
        .Method("DOLocalMove", &Form<&Tweens::MoveLocally>::Delayed<Ease::Linear>, 0, nullptr)
        .Method("DOMove", &Form<&Tweens::Move>::Eased, nullptr, Ease::Default)
        .Method("DOCurveMove", &MoveOnCurve<&Tweens::MoveAlong>, nullptr)
        .Method("DOLocalCurveMove", &MoveOnCurve<&Tweens::MoveLocallyAlong>, nullptr)
        .Method("DoVitualFloat", &CallWithNumbers, nullptr)
        .Method("DOAnchorPos", &Form<&Tweens::MoveAnchored>::Linear, nullptr)
        .Method("DOSizeDelta", &Form<&Tweens::Resize>::Linear, nullptr)
        .Method("DORotation", &Form<&Tweens::Rotate>::Eased, nullptr, Ease::Default)
        .Method("DORotation", &Form<&Tweens::Rotate>::Full)
        .Method("DOLocalRotate", &Form<&Tweens::RotateLocally>::Linear, nullptr)
        .Method("DOScale", &Form<&Tweens::Scale>::Delayed<>, 0, nullptr)
        .Method("DOFade", &Form<&Fade<Graphic>>::Delayed<>, 0, nullptr)
        .Method("DOFade", &Form<&Fade<CanvasGroup>>::Delayed<>, 0, nullptr)
        .Method("DOFade", &Form<&FadeGroupOf>::Delayed<>, 0, nullptr)
        .Method("DOText", &Form<&Tweens::TypeText>::Linear, nullptr)
        .Method("DONumberText", &CountNumber, nullptr)
        .Method("DOValue", &Form<&Tweens::Slide>::Linear, nullptr)
        .Method("DOImageFillMount", &FillImage, nullptr)
        .Method("DoShakePosition", &Shake)
        .Method("DoFlicker", &CallEvery)
        .Method("DoFlicker", &Blink, 0, nullptr);

    // The calls through AddTo answer the sequence; SetSequenceOnComplete and SequenceKill answer
    // nothing.
    type.Method("DOSequence", &Tweens::NewSequence)
        .Method("SequenceAppend", &AddTo<&Sequence::Append, Ptr<Tween>>)
        .Method("SequenceJoin", &AddTo<&Sequence::Join, Ptr<Tween>>)
        .Method("SequenceAppendCallback", &AddTo<&Sequence::AppendCallback, Done>)
        .Method("SequenceAppendInterval", &AddTo<&Sequence::AppendPause, float>)
        .Method("SetSequenceOnComplete", &Set<&Tween::OnComplete, Done>)
        .Method("SequenceKill", &Control<&Tween::Kill>);

    type.Method("TweenIsComplete", &IsComplete)
        .Method("CompleteTween", &Control<&Tween::Complete>)
        .Method("RestartTween", &Control<&Tween::Restart>)
        .Method("KillTween", &Kill)
        .Method("KillAllTween", &KillAll)
        .Method("PauseTween", &Control<&Tween::Pause>)
        .Method("PlayTween", &Control<&Tween::Play>)
        .Method("SetAutoKillTween", &Set<&Tween::SetAutoKill, bool>)
        .Method("SetLoopTween", &Set<&Tween::SetLoops, int, LoopKind>)
        .Method("TweenSetEase", &Set<&Tween::SetEase, Ease>)
        .Method("TweenOutSine", &Control<&Tween::SetEase, Ease::SineOut>)
        .Method("TweenOutCubic", &Control<&Tween::SetEase, Ease::CubicOut>)
        .Method("TweenOutElastic", &Control<&Tween::SetEase, Ease::ElasticOut>)
        .Method("TweenInOutBack", &Control<&Tween::SetEase, Ease::BackInOut>)
        .Method("TweenInOutElastic", &Control<&Tween::SetEase, Ease::ElasticInOut>);
}

}  // namespace halcyon
