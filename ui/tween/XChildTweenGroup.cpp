#include <algorithm>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TweenAnimation.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/tween/XBaseTween.h"

namespace halcyon {

/// Slides entries in from the side, one after another, and out again. Each fades as it comes and goes. It
/// does not report its end.
///
/// The tween animations only say what belongs to it and how long it takes: they stand on the entries, and the
/// fading ones on what has the entry's canvas group.
class XChildTweenGroup final : public XBaseTween {
    HALCYON_CLASS(XChildTweenGroup, XBaseTween)
public:
    void StartTween(const Value& data) override;
    void RevertTween() override;
    void StopTween() override;  ///< only the animations; who slides already arrives
    /// Puts all entries into their places; the one that fades with the object gets the alpha, the rest show.
    void OnUpatePosition(const Ref<SceneObject>& object, float alpha);

private:
    struct Entry {
        Ref<TweenAnimation> move, fade;
        Vector3 start, end;
        Ptr<Tween> slide, fading;
        bool IsShown() const { return move && move->GetObject()->IsActiveSelf(); }
        void SlideTo(Vector3 place, float alpha, float share, float delay);  ///< in that share of its time
        void Halt();
    };

    void ShowEntries(bool shown);
    void Measure();
    void AssignPlaces();
    void MoveOther(bool aside);
    void Slide(bool in);

    std::vector<Ref<TweenAnimation>> m_Moves, m_Fades;
    float m_Pause = 0;            // between two entries
    float m_StartX = 0;           // where they come from
    Ref<TweenAnimation> m_Other;  // makes room for them

    std::vector<Entry> m_Entries;
    std::vector<Vector3> m_Places;  // as laid out; shown entries take the first ones
    Vector3 m_OtherPlace;
    Ptr<Tween> m_OtherSlide;
};

namespace {

Ref<CanvasGroup> GroupOf(const Ref<TweenAnimation>& fade) {
    return fade ? fade->GetComponent<CanvasGroup>() : nullptr;
}

}  // namespace

void XChildTweenGroup::Entry::SlideTo(Vector3 place, float alpha, float share, float delay) {
    Halt();
    slide = Tweens::MoveLocally(move->GetTransform(), place, move->GetDuration() * share);
    slide->SetDelay(delay);
    if (const Ref<CanvasGroup> group = GroupOf(fade)) {
        fading = Tweens::Fade(group, alpha, fade->GetDuration() * share);
        fading->SetDelay(delay);
    }
}
void XChildTweenGroup::Entry::Halt() {
    for (const Ptr<Tween>& tween : {slide, fading})
        if (tween) tween->Kill();
}

void XChildTweenGroup::ShowEntries(bool shown) {
    for (const Ref<TweenAnimation>& move : m_Moves)
        if (move)
            if (Ref<Transform> parent = move->GetTransform()->GetParent())
                parent->GetObject()->SetActive(shown);
}

/// Once, before anything has moved.
void XChildTweenGroup::Measure() {
    for (std::size_t i = 0; i < m_Moves.size(); ++i) {
        if (!m_Moves[i]) continue;
        const Vector3 place = m_Moves[i]->GetTransform()->GetLocalPosition();
        m_Places.push_back(place);
        m_Entries.push_back(
            {m_Moves[i], i < m_Fades.size() ? m_Fades[i] : nullptr, {m_StartX, place.y, place.z}, place});
    }
    if (m_Other) m_OtherPlace = m_Other->GetTransform()->GetLocalPosition();
}

void XChildTweenGroup::AssignPlaces() {
    std::size_t next = 0;
    for (Entry& entry : m_Entries) {
        if (!entry.IsShown()) continue;
        entry.end = m_Places[next++];
        entry.start = {m_StartX, entry.end.y, entry.end.z};
        entry.Halt();
        entry.move->GetTransform()->SetLocalPosition(entry.start);
    }
}

void XChildTweenGroup::StartTween(const Value&) {
    ShowEntries(true);
    if (m_Entries.empty()) Measure();
    AssignPlaces();
    Slide(true);
}

void XChildTweenGroup::RevertTween() {
    if (!GetObject()->IsActiveSelf()) {
        GetObject()->SetActive(true);
        ShowEntries(true);
    }
    Slide(false);
}

void XChildTweenGroup::StopTween() {
    for (const Entry& entry : m_Entries) {
        if (entry.move) entry.move->Pause();
        if (entry.fade) entry.fade->Pause();
    }
}

void XChildTweenGroup::MoveOther(bool aside) {
    if (!m_Other || m_Entries.empty()) return;
    const int shown = int(std::ranges::count_if(m_Entries, &Entry::IsShown));
    const Ref<Transform> other = m_Other->GetTransform();
    if (m_OtherSlide) m_OtherSlide->Kill();
    Tweens::PauseAll(other);
    const Vector3 step(-80.0f * float(std::min(shown, 3)), 0);
    m_OtherSlide =
        Tweens::MoveLocally(other, aside ? m_OtherPlace + step : m_OtherPlace, aside ? 0.05f : 0.4f);
}

/// It goes on while the group is hidden, and so ends as it was meant.
void XChildTweenGroup::Slide(bool in) {
    CancelTimedCalls();
    MoveOther(in);
    float delay = 0;
    for (Entry& entry : m_Entries) {
        if (!entry.IsShown()) continue;
        entry.SlideTo(in ? entry.end : entry.start, in ? 1 : 0, in ? 1 : 0.5f, delay);
        delay += m_Pause;
    }
    if (!in) CallLater(delay, {this, [this] { ShowEntries(false); }});
}

void XChildTweenGroup::OnUpatePosition(const Ref<SceneObject>& object, float alpha) {
    AssignPlaces();
    for (Entry& entry : m_Entries) {
        if (!entry.IsShown()) continue;
        entry.move->GetTransform()->SetLocalPosition(entry.end);
        const Ref<CanvasGroup> group = GroupOf(entry.fade);
        if (!group) continue;
        const bool isMeant = entry.fade->GetObject() == object;
        entry.fading = Tweens::Fade(group, isMeant ? alpha : 1, isMeant ? 0.1f : 1);
    }
}

HALCYON_DESCRIBE(XChildTweenGroup) {
    type.Setting("mAnimationMoveList", &XChildTweenGroup::m_Moves)
        .Setting("mAnimationFadeList", &XChildTweenGroup::m_Fades)
        .Setting("delayTime", &XChildTweenGroup::m_Pause)
        .Setting("startX", &XChildTweenGroup::m_StartX)
        .Setting("nOtherMoveAnim", &XChildTweenGroup::m_Other)
        .Method("OnUpatePosition", &XChildTweenGroup::OnUpatePosition);
}

}  // namespace halcyon
