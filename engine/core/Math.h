#pragma once

#include <array>
#include <cstdint>

// Axes: x right, y up, z forward, left-handed. Angles are degrees at every interface. A rotation from Euler
// angles (x, y, z) turns about z, then x, then y, in world axes.
namespace halcyon {

struct Vector2 {
    float x = 0, y = 0;

    Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    Vector2 operator*(float k) const { return {x * k, y * k}; }
    Vector2 operator*(Vector2 b) const { return {x * b.x, y * b.y}; }
    Vector2 operator/(float k) const { return {x / k, y / k}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    bool operator==(const Vector2&) const = default;  ///< to the bit; see Near

    float Length() const;
    float SquaredLength() const { return x * x + y * y; }
    Vector2 Normalized() const;
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    Vector2 XY() const { return {x, y}; }

    Vector3 operator+(Vector3 b) const { return {x + b.x, y + b.y, z + b.z}; }
    Vector3 operator-(Vector3 b) const { return {x - b.x, y - b.y, z - b.z}; }
    Vector3 operator*(float k) const { return {x * k, y * k, z * k}; }
    Vector3 operator*(Vector3 b) const { return {x * b.x, y * b.y, z * b.z}; }
    Vector3 operator/(float k) const { return {x / k, y / k, z / k}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    bool operator==(const Vector3&) const = default;

    float Length() const;
    float SquaredLength() const { return x * x + y * y + z * z; }
    Vector3 Normalized() const;
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vector4&) const = default;
};

inline float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
inline float Dot(Vector3 a, Vector3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Euler(Vector3 degrees);
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    static Quaternion FromTo(Vector3 from, Vector3 to);  ///< the shortest that turns `from` onto `to`
    static Quaternion Look(Vector3 forward, Vector3 up = {0, 1, 0});

    Vector3 EulerAngles() const;  ///< in [0, 360); at a pitch of ±90° the roll reads 0
    Quaternion Inverse() const;
    Quaternion Normalized() const;
    Quaternion operator*(Quaternion b) const;
    Vector3 operator*(Vector3 v) const;
    bool operator==(const Quaternion&) const = default;
};

float Dot(Quaternion a, Quaternion b);
float Angle(Quaternion a, Quaternion b);

/// Components 0…1.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;
    Color operator*(Color c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    bool operator==(const Color&) const = default;
};

/// A vertex colour.
struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    Color32() = default;
    constexpr Color32(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255)
        : r(r), g(g), b(b), a(a) {}
    Color32(Color c);
    operator Color() const;
    Color32 Tinted(Color32 tint) const {
        const auto times = [](unsigned a, unsigned b) { return std::uint8_t((a * b + 127) / 255); };
        return {times(r, tint.r), times(g, tint.g), times(b, tint.b), times(a, tint.a)};
    }
    bool operator==(const Color32&) const = default;
};

/// Lower-left corner and size. Left and bottom edges are in, right and top edges out.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool operator==(const Rect&) const = default;
};

/// Columns: m[column][row], as the graphics library reads it.
struct Matrix4 {
    std::array<std::array<float, 4>, 4> m{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};

    static Matrix4 Compose(Vector3 position, Quaternion rotation, Vector3 scale);
    static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);
    static Matrix4 Perspective(float fieldOfViewDegrees, float aspect, float near, float far);

    Matrix4 operator*(const Matrix4& b) const;
    Vector4 operator*(Vector4 v) const;
    Vector3 Point(Vector3 p) const;      ///< with translation and perspective division
    Vector3 Direction(Vector3 d) const;  ///< without translation
    Matrix4 Inverse() const;             ///< the zero matrix where there is none
    bool operator==(const Matrix4&) const = default;
};

bool Near(float a, float b);
bool Near(Vector2 a, Vector2 b);
bool Near(Vector3 a, Vector3 b);
bool Near(Quaternion a, Quaternion b);

float Clamp01(float t);
float Lerp(float a, float b, float t);  ///< t clamped to 0…1
float LerpUnclamped(float a, float b, float t);
Vector2 Lerp(Vector2 a, Vector2 b, float t);
Vector3 Lerp(Vector3 a, Vector3 b, float t);
Color Lerp(Color a, Color b, float t);
Quaternion Lerp(Quaternion a, Quaternion b, float t);   ///< normalised
Quaternion Slerp(Quaternion a, Quaternion b, float t);  ///< the shortest way
float MoveToward(float a, float b, float most);
Vector2 MoveToward(Vector2 a, Vector2 b, float most);
Vector3 MoveToward(Vector3 a, Vector3 b, float most);
float WrapAngle(float degrees);               ///< into [0, 360)
float AngleDifference(float from, float to);  ///< the short way round, in (-180, 180]
float Noise(float x, float y);                ///< 2D gradient noise in 0…1

/// Follows a target without overshoot; the caller keeps the velocity. A step of 0 leaves both finite.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = 1e30f);
Vector2 SmoothDamp(Vector2 current, Vector2 target, Vector2& velocity, float smoothTime, float deltaTime,
                   float maxSpeed = 1e30f);
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float deltaTime,
                   float maxSpeed = 1e30f);

}  // namespace halcyon
