/*
 * Implements the scalar, vector and colour helpers: comparing, blending, stepping toward a target,
 * wrapping angles, damped following and gradient noise. The float and vector versions of a
 * function share templates where their steps are the same, with small overloads filling in what a
 * float lacks. Nothing is stored between calls; the velocity of the damped motion belongs to the
 * caller.
 */
#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <utility>

namespace halcyon {
namespace {

constexpr float kZeroLength = 1e-5f;
// The square of 1e-5, so that Near needs no square root for vectors.
constexpr float kSameSquaredDistance = 1e-10f;

// Very short vectors have no reliable direction and would divide by almost nothing, so they give
// zero.
template <class V>
V NormalizedOrZero(V v) {
    const float length = v.Length();
    return length > kZeroLength ? v / length : V{};
}

template <class V>
V MoveVectorToward(V a, V b, float most) {
    const V way = b - a;
    const float distance = way.Length();
    // The test for 0 keeps a negative `most` from leading to a division by zero. Otherwise the
    // step has length `most`: from (0, 0) toward (3, 4) with 2, the distance is 5 and the result
    // (1.2, 1.6).
    if (distance == 0 || distance <= most) return b;
    return a + way / distance * most;
}

}  // namespace

float Vector2::Length() const {
    return std::sqrt(SquaredLength());
}
Vector2 Vector2::Normalized() const {
    return NormalizedOrZero(*this);
}
float Vector3::Length() const {
    return std::sqrt(SquaredLength());
}
Vector3 Vector3::Normalized() const {
    return NormalizedOrZero(*this);
}

Color32::Color32(Color c) {
    // Clamping comes first, since a value outside 0…255 would not fit the byte. It also turns NaN
    // into 0. A part of 0.5 gives 127.5, which rounds to 128.
    const auto toByte = [](float part) { return static_cast<std::uint8_t>(std::lrint(Clamp01(part) * 255)); };
    *this = {toByte(c.r), toByte(c.g), toByte(c.b), toByte(c.a)};
}

Color32::operator Color() const {
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
}

bool Near(float a, float b) {
    // The tolerance is relative, so it vanishes when both numbers are 0; this floor lets 0 equal 0
    // under the strict comparison. It is tiny, hence 0 and 1e-7 are not near.
    constexpr float smallest = 8 * std::numeric_limits<float>::denorm_min();
    return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), smallest);
}
bool Near(Vector2 a, Vector2 b) {
    return (a - b).SquaredLength() < kSameSquaredDistance;
}
bool Near(Vector3 a, Vector3 b) {
    return (a - b).SquaredLength() < kSameSquaredDistance;
}

float Clamp01(float t) {
    // NaN fails the comparison and becomes 0.
    return t > 0 ? std::min(t, 1.0f) : 0;
}
float LerpUnclamped(float a, float b, float t) {
    return a + (b - a) * t;
}
float Lerp(float a, float b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}
Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * Clamp01(t);
}
Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * Clamp01(t);
}
Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

float MoveToward(float a, float b, float most) {
    // Landing on b exactly when it is within reach prevents swinging around it. From 0 toward -5
    // with 2 the result is -2.
    return std::abs(b - a) <= most ? b : a + std::copysign(most, b - a);
}
Vector2 MoveToward(Vector2 a, Vector2 b, float most) {
    return MoveVectorToward(a, b, most);
}
Vector3 MoveToward(Vector3 a, Vector3 b, float most) {
    return MoveVectorToward(a, b, most);
}

float WrapAngle(float degrees) {
    // fmod keeps the sign of its argument: -90 stays -90 and needs the 360 added to become 270.
    const float rest = std::fmod(degrees, 360.0f);
    const float angle = rest < 0 ? rest + 360 : rest;
    return angle < 360 ? angle : 0;  // a tiny negative rest rounds up to 360
}

float AngleDifference(float from, float to) {
    // From 350 to 10 the raw difference is -340, which wraps to 20. From 10 to 350 it wraps to 340
    // and becomes -20.
    const float angle = WrapAngle(to - from);
    return angle > 180 ? angle - 360 : angle;
}

static float SquaredLength(float v) {
    return v * v;
}
static float SquaredLength(Vector2 v) {
    return v.SquaredLength();
}
static float SquaredLength(Vector3 v) {
    return v.SquaredLength();
}
static float Dot(float a, float b) {
    return a * b;
}

// A critically damped spring. With current 0, target 10, no velocity, smoothTime 1 and deltaTime
// 0.1, w is 2, k about 0.819 and step -2, so the result is about 0.17 and the velocity about 3.28.
template <class V>
static V Damp(V current, V target, V& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    const float time = std::max(smoothTime, 0.0001f);
    const float w = 2 / time;
    const float x = w * deltaTime;
    // Approximates exp(-x) by a polynomial. At a deltaTime of 0 it is 1 and the step is 0, so
    // position and velocity stay as they were.
    const float k = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);

    V change = current - target;
    const float most = maxSpeed * time;
    const float squaredLength = SquaredLength(change);
    // Limits the speed by shortening the gap that the spring sees. With the default maxSpeed the
    // square overflows to infinity and the limit never applies.
    if (squaredLength > most * most) change = change * (most / std::sqrt(squaredLength));

    const V step = (velocity + change * w) * deltaTime;
    const V result = current - change + (change + step) * k;
    // Positive when the result lies beyond the target as seen from the start; the motion then ends
    // there at rest.
    if (Dot(target - current, result - target) > 0) {
        velocity = {};
        return target;
    }
    velocity = (velocity - step * w) * k;
    return result;
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed) {
    return Damp(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}
Vector2 SmoothDamp(Vector2 current, Vector2 target, Vector2& velocity, float smoothTime, float deltaTime,
                   float maxSpeed) {
    return Damp(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float deltaTime,
                   float maxSpeed) {
    return Damp(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}

/// The slope of the noise at a grid point: one of eight directions, picked by a hash of the point.
static float Slope(std::uint32_t column, std::uint32_t row, float x, float y) {
    // Only the low 16 bits of each coordinate count, so the pattern repeats every 65536 cells.
    std::uint32_t hash = (column & 0xFFFF) * 0x9E3779B1u ^ (row & 0xFFFF) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash ^= hash >> 13;
    constexpr float d = std::numbers::sqrt2_v<float> / 2;
    constexpr Vector2 directions[]{{1, 0}, {d, d}, {0, 1}, {-d, d}, {-1, 0}, {-d, -d}, {0, -1}, {d, -d}};
    return Dot(directions[hash & 7], Vector2{x, y});
}

float Noise(float x, float y) {
    const float left = std::floor(x), bottom = std::floor(y);
    // Through a signed integer, because converting a negative float to unsigned is undefined.
    // Column -1 becomes 0xFFFFFFFF, and adding 1 wraps to 0, so cells join up across the origin.
    const auto column = static_cast<std::uint32_t>(static_cast<std::int64_t>(left));
    const auto row = static_cast<std::uint32_t>(static_cast<std::int64_t>(bottom));
    x -= left, y -= bottom;
    // Its first and second derivatives are 0 at both ends, which hides the seams between cells.
    const auto fade = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float lower = LerpUnclamped(Slope(column, row, x, y), Slope(column + 1, row, x - 1, y), fade(x));
    const float upper =
        LerpUnclamped(Slope(column, row + 1, x, y - 1), Slope(column + 1, row + 1, x - 1, y - 1), fade(x));
    const float height = LerpUnclamped(lower, upper, fade(y));  // within ±√½
    // Scales ±√½ to ±0.5 around the middle. At grid points all offsets that count are 0, so the
    // noise there is 0.5.
    return Clamp01(0.5f + height * std::numbers::sqrt2_v<float> / 2);
}

}  // namespace halcyon
