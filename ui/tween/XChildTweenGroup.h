#pragma once

#include <vector>

#include "engine/scene/Routine.h"
#include "engine/tween/TweenAnimation.h"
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
    /// Puts all entries into their places; the one that fades with the object gets the alpha, the others
    /// show.
    void OnUpatePosition(const Ref<SceneObject>& object, float alpha);

private:
    struct Entry {
        Ref<TweenAnimation> move, fade;
        Vector3 start, end;
        bool IsShown() const { return move && move->GetObject()->IsActiveSelf(); }
        void SlideTo(Vector3 place, float alpha, float share) const;  ///< in that share of its time
    };

    void ShowEntries(bool shown);
    void Measure();
    void AssignPlaces();
    void MoveOther(bool aside);
    Routine SlideIn();
    Routine SlideOut();

    std::vector<Ref<TweenAnimation>> m_Moves, m_Fades;
    float m_Pause = 0;            // between two entries
    float m_StartX = 0;           // where they come from
    Ref<TweenAnimation> m_Other;  // makes room for them

    std::vector<Entry> m_Entries;
    std::vector<Vector3> m_Places;  // as laid out; shown entries take the first ones
    Vector3 m_OtherPlace;
    bool m_IsOpen = false, m_IsOtherAside = false;
};

}  // namespace halcyon
