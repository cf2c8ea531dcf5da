/*
 * Declares tweens whose course needs more than a blend between two stored values, or whose value
 * goes to a callback. The constructors take the settings; the members that Begin fills are not
 * ready before it has run, and Apply relies on them. The base class drives both through
 * Tween::GoTo.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace halcyon {

class TextGraphic;
class Transform;

// Tweens that do more than bring a property to an end value. Tweens.h starts them.

class PathTween final : public Tween {
public:
    PathTween(Ref<Transform> object, bool isLocal, std::vector<Vector3> points, float duration);

protected:
    void Begin() override;
    bool Apply(double progress) override;

private:
    // A point on the measured path. Distances never fall from one stop to the next, which the
    // binary search in Apply needs.
    struct Stop {
        Vector3 place;
        float distance;  // from the start
    };
    Ref<Transform> m_Object;
    bool m_IsLocal;
    // As given at first; Begin puts the object's own place in front.
    std::vector<Vector3> m_Points;
    std::vector<Stop> m_Stops;
};

class SpinTween final : public Tween {
public:
    SpinTween(Ref<Transform> object, Vector3 degrees, float duration);

protected:
    void Begin() override;
    bool Apply(double progress) override;

private:
    Ref<Transform> m_Object;
    // The whole way to turn about each axis, which may be more than 360.
    Vector3 m_Degrees;
    Quaternion m_From;
};

class ShakeTween final : public Tween {
public:
    ShakeTween(Ref<Transform> object, float duration, Vector3 strength, int vibrato, float randomness);

protected:
    void Begin() override;
    bool Apply(double progress) override;

private:
    Ref<Transform> m_Object;
    Vector3 m_Strength;
    // In degrees, the most by which a swing strays from the exact opposite direction.
    float m_Randomness;
    Vector3 m_From;
    std::vector<Vector3> m_Offsets;  // one after another, the last one 0
};

class TypingTween final : public Tween {
public:
    TypingTween(Ref<TextGraphic> text, std::string final, float duration);

protected:
    void Begin() override;
    bool Apply(double progress) override;

private:
    Ref<TextGraphic> m_Text;
    std::string m_Final;
    std::vector<std::size_t> m_Ends;  // of each character, in the bytes of the final text
};

class FloatTween final : public Tween {
public:
    FloatTween(float from, float to, float duration, Callback<void(float)> step)
        : Tween(duration), m_From(from), m_To(to), m_Step(std::move(step)) {}

protected:
    bool Apply(double progress) override;
    // Lets go of the callback at once, even if someone still holds the killed tween.
    void OnKilled() override { m_Step = {}; }

private:
    float m_From, m_To;
    Callback<void(float)> m_Step;
};

}  // namespace halcyon
