#pragma once

#include <vector>

#include "engine/tween/Tween.h"

namespace halcyon {

/// Tweens and calls on one time line, which runs, loops and ends as a whole. Each tween starts from where the
/// ones before it have brought its object. What is added belongs to the sequence and runs only with it.
class Sequence final : public Tween {
    HALCYON_CLASS(Sequence, Tween)
public:
    Sequence* Append(Ptr<Tween> tween);  ///< when all before it is over
    Sequence* Join(Ptr<Tween> tween);    ///< together with the one appended last
    /// That long after the start. A tween without end turns once.
    Sequence* Insert(float seconds, Ptr<Tween> tween);
    Sequence* AppendCallback(Callback<void()> call);
    Sequence* AppendPause(float seconds);

protected:
    bool ApplyTurns(double turns, bool forward) override;
    void OnKilled() override;

private:
    struct Item {
        double start, end;
        Ptr<Tween> tween;
        bool hasTarget;
    };

    void Place(double start, Ptr<Tween> tween);
    void Move(double to);  ///< within the present turn
    void RewindAll();
    bool HasLostAll() const;

    std::vector<Item> m_Items;  // by their start
    double m_LastStart = 0;     // of the one appended last
    double m_Inside = 0;        // where the present turn stands
    double m_Turn = 0;
};

}  // namespace halcyon
