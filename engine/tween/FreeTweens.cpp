/*
 * Moves, turns and shakes transforms, types text and feeds numbers to a callback. Where a tween
 * needs a starting state or a table, Begin gathers it once and Apply then works out each value
 * from that and the progress alone, so steps may come in any order. Progress can leave 0 to 1 when
 * an ease overshoots or loops add up. An Apply that returns false, as when its object is gone,
 * makes Tween::GoTo kill the tween.
 */
#include "engine/tween/FreeTweens.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Boundary.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/text/Markup.h"
#include "engine/ui/TextGraphic.h"

namespace halcyon {

// ---- Path ----

PathTween::PathTween(Ref<Transform> object, bool isLocal, std::vector<Vector3> points, float duration)
    : Tween(duration), m_Object(object), m_IsLocal(isLocal), m_Points(std::move(points)) {
    SetTarget(object);
}

/// A Catmull-Rom curve between b and c.
static Vector3 CurveAt(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
    // At t = 0 only b is left and at t = 1 the terms add up to c; a and d merely bend the way
    // between.
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
            (b * 3 - a - c * 3 + d) * (t * t * t)) *
           0.5f;
}

// Measures the curve as a chain of short straight pieces with running distances, so that Apply can
// move at an even speed however far apart the points lie.
void PathTween::Begin() {
    constexpr int kSegments = 10;  // per point
    if (!m_Object) return;
    // The place at the start becomes the first point. A second call would insert another, but GoTo
    // begins a tween only while m_HasBegun is unset.
    m_Points.insert(m_Points.begin(), m_IsLocal ? m_Object->GetLocalPosition() : m_Object->GetPosition());
    m_Stops.assign(1, {m_Points.front(), 0});
    const int last = int(m_Points.size()) - 1;
    // With points at 0 and 10 the added neighbours are -10 and 20, which makes the curve a
    // straight line.
    auto point = [&](int index) {  // the line runs on straight beyond its ends
        if (index < 0) return m_Points[0] * 2 - m_Points[1];
        return index > last ? m_Points[last] * 2 - m_Points[last - 1] : m_Points[index];
    };
    for (int i = 0; i < last; ++i)
        for (int step = 1; step <= kSegments; ++step) {
            // The last step takes the point itself, so rounding cannot miss it.
            Vector3 place = step == kSegments ? m_Points[i + 1]
                                              : CurveAt(point(i - 1), point(i), point(i + 1), point(i + 2),
                                                        float(step) / kSegments);
            m_Stops.push_back({place, m_Stops.back().distance + (place - m_Stops.back().place).Length()});
        }
}

bool PathTween::Apply(double progress) {
    if (!m_Object) return false;
    Vector3 place = m_Stops.back().place;
    // Exactly 1 gives the last stop unrounded, and so does a path with a single stop, which has no
    // piece to search.
    if (progress != 1 && m_Stops.size() > 1) {
        const float distance = float(progress * m_Stops.back().distance);
        auto next = std::ranges::upper_bound(m_Stops, distance, {}, &Stop::distance);
        // Keeps a stop on both sides. Progress below 0 or above 1 then runs on along the first or
        // last piece.
        next = std::clamp(next, m_Stops.begin() + 1, m_Stops.end() - 1);
        const Stop &a = next[-1], &b = next[0];
        const float length = b.distance - a.distance;
        // With stops at 0, 4 and 10, progress 0.7 is distance 7, halfway along the second piece.
        // Points that coincide make a piece of length 0, which must not be divided by.
        place = a.place + (b.place - a.place) * (length > 0 ? (distance - a.distance) / length : 1);
    }
    m_IsLocal ? m_Object->SetLocalPosition(place) : m_Object->SetPosition(place);
    return true;
}

// ---- Spin and shake ----

SpinTween::SpinTween(Ref<Transform> object, Vector3 degrees, float duration)
    : Tween(duration), m_Object(object), m_Degrees(degrees) {
    SetTarget(object);
}
void SpinTween::Begin() {
    m_From = m_Object->GetLocalRotation();
}

bool SpinTween::Apply(double progress) {
    if (!m_Object) return false;
    // Whole turns are dropped while the number is still a double: 720 degrees at progress 0.75 is
    // 540, which becomes 180. Working with angles lets a spin pass half a turn, where a blend of
    // two rotations would take the short way.
    auto turned = [&](float degrees) { return float(std::fmod(degrees * progress, 360)); };
    m_Object->SetLocalRotation(
        m_From * Quaternion::Euler({turned(m_Degrees.x), turned(m_Degrees.y), turned(m_Degrees.z)}));
    return true;
}

ShakeTween::ShakeTween(Ref<Transform> object, float duration, Vector3 strength, int vibrato, float randomness)
    : Tween(duration), m_Object(object), m_Strength(strength), m_Randomness(randomness) {
    SetTarget(object);
    constexpr float kMostSwings = 100'000;
    // There are vibrato offsets per second: 10 over half a second makes 5. At least 2 leaves room
    // for one swing and the closing 0.
    m_Offsets.resize(std::size_t(std::clamp(float(vibrato) * GetDuration(), 2.0f, kMostSwings)));
}

void ShakeTween::Begin() {
    m_From = m_Object->GetLocalPosition();
    // To and fro, each time at another angle and less far.
    float angle = Random::Shared().Float(0, 360);
    const float count = float(m_Offsets.size());
    for (std::size_t i = 0; i + 1 < m_Offsets.size(); ++i) {
        Vector3 direction = Quaternion::Euler({0, 0, angle}) * Vector3(1, 0, 0);
        direction.z = Random::Shared().Float(-1, 1);
        // Five offsets have the shares 1, 0.8, 0.6 and 0.4, then the 0 set after the loop.
        m_Offsets[i] = direction * m_Strength * (1 - float(i) / count);
        angle += 180 + Random::Shared().Float(-m_Randomness, m_Randomness);
    }
    m_Offsets.back() = {};
}

bool ShakeTween::Apply(double progress) {
    if (!m_Object) return false;
    // Each offset gets an equal share of the time. With five, progress 0.5 is place 2.5, halfway
    // from offset 1 to offset 2. At progress 1 the index is held at 4 and the share becomes 1,
    // which puts the object back at m_From.
    const double place = std::clamp(progress, 0.0, 1.0) * double(m_Offsets.size());
    const std::size_t next = std::min(std::size_t(place), m_Offsets.size() - 1);
    const Vector3 from = next > 0 ? m_Offsets[next - 1] : Vector3();
    const float share = float(place - double(next));
    m_Object->SetLocalPosition(m_From + (from * (1 - share) + m_Offsets[next] * share));
    return true;
}

// ---- Text and free values ----

TypingTween::TypingTween(Ref<TextGraphic> text, std::string final, float duration)
    : Tween(duration), m_Text(text), m_Final(std::move(final)) {
    SetTarget(text);
}

// Notes where each visible character ends in bytes, so that Apply cuts neither through a character
// nor through a tag. For "<b>Hi</b>" with markup on, the ends are 4 and 5.
void TypingTween::Begin() {
    MarkedText marked;
    auto countUpTo = [&](std::size_t end) {
        ParseMarkup(std::string_view(m_Final).substr(0, end), true, marked);
        return marked.characters.size();
    };
    for (std::string_view rest = m_Final; !rest.empty();) {
        const std::size_t at = m_Final.size() - rest.size(), close = rest.find('>');
        // A bracketed piece is a tag only if parsing the text up to its end yields no further
        // character. Otherwise its '<' is typed like any other character.
        const bool isTag = m_Text->HasMarkup() && rest.front() == '<' && close != std::string_view::npos &&
                           countUpTo(at + close + 1) == m_Ends.size();
        if (isTag) {
            rest.remove_prefix(close + 1);
        } else {
            Text::TakeCharacter(rest);
            m_Ends.push_back(m_Final.size() - rest.size());
        }
    }
}

bool TypingTween::Apply(double progress) {
    if (!m_Text) return false;
    // The count is rounded down, so a character appears once its whole share of time is over.
    const std::size_t shown = std::size_t(std::clamp(progress, 0.0, 1.0) * double(m_Ends.size()));
    // Tags that are still open close by themselves at the end of the text.
    m_Text->SetText(progress == 1 ? m_Final : m_Final.substr(0, shown > 0 ? m_Ends[shown - 1] : 0));
    return true;
}

// A step whose callback is an orphan ends the tween. The last value is m_To itself, not a rounded
// sum.
bool FloatTween::Apply(double progress) {
    if (m_Step.IsOrphan()) return false;
    const float value = progress == 1 ? m_To : float(m_From + (double(m_To) - m_From) * progress);
    return Guarded("tween", [&] { m_Step(value); });
}

}  // namespace halcyon
