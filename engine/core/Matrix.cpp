/*
 * Builds transform and projection matrices, applies them to vectors, multiplies and inverts them.
 * Vectors are columns, so in a product the right-hand matrix acts first, and translation sits in
 * the last column. The projections look along negative z and map the visible depth to -1…1. Points
 * and directions both go through the product with a Vector4, differing in the w they supply.
 */
#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace halcyon {

Matrix4 Matrix4::Compose(Vector3 position, Quaternion rotation, Vector3 scale) {
    // Without x, y and z the rotation is taken as none, whatever w is, which saves three
    // quaternion products.
    if (rotation.x == 0 && rotation.y == 0 && rotation.z == 0)  // as most are
        return {{{{scale.x, 0, 0, 0},
                  {0, scale.y, 0, 0},
                  {0, 0, scale.z, 0},
                  {position.x, position.y, position.z, 1}}}};
    // Each column is the image of one axis, scaled first and then rotated. A point is therefore
    // scaled, rotated and finally moved.
    const Vector3 x = rotation * Vector3{scale.x, 0, 0}, y = rotation * Vector3{0, scale.y, 0},
                  z = rotation * Vector3{0, 0, scale.z};
    return {{{{x.x, x.y, x.z, 0},
              {y.x, y.y, y.z, 0},
              {z.x, z.y, z.z, 0},
              {position.x, position.y, position.z, 1}}}};
}

// Opposite edges must differ, or the divisions fail. With left 0 and right 800, x = 200 gives 2 /
// 800 * 200 - 1 = -0.5. A z of -near maps to -1 and one of -far to 1.
Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
    const float width = right - left, height = top - bottom, depth = far - near;
    return {{{{2 / width, 0, 0, 0},
              {0, 2 / height, 0, 0},
              {0, 0, -2 / depth, 0},
              {-(right + left) / width, -(top + bottom) / height, -(far + near) / depth, 1}}}};
}

Matrix4 Matrix4::Perspective(float fieldOfViewDegrees, float aspect, float near, float far) {
    // Dividing by 360 instead of 180 halves the angle while turning it into radians. The angle is
    // the vertical one, as aspect only divides x; 90° gives a scale of 1.
    const float scale = static_cast<float>(1 / std::tan(fieldOfViewDegrees * std::numbers::pi / 360));
    const float depth = far - near;
    // The -1 puts -z into w, so the later division by w shrinks what is farther away. At z = -near
    // the depth comes to -near and w to near, hence -1.
    return {{{{scale / aspect, 0, 0, 0},
              {0, scale, 0, 0},
              {0, 0, -(far + near) / depth, -1},
              {0, 0, -2 * far * near / depth, 0}}}};
}

Vector4 Matrix4::operator*(Vector4 v) const {
    const auto row = [&](int i) { return m[0][i] * v.x + m[1][i] * v.y + m[2][i] * v.z + m[3][i] * v.w; };
    return {row(0), row(1), row(2), row(3)};
}

Matrix4 Matrix4::operator*(const Matrix4& b) const {
    // Filled apart from both operands, so assigning the product to one of them doesn't disturb the
    // sums.
    Matrix4 result;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            result.m[column][row] = m[0][row] * b.m[column][0] + m[1][row] * b.m[column][1] +
                                    m[2][row] * b.m[column][2] + m[3][row] * b.m[column][3];
    return result;
}

Vector3 Matrix4::Point(Vector3 p) const {
    const Vector4 v = *this * Vector4{p.x, p.y, p.z, 1};
    // A w of 0 has no finite point, so the parts are returned undivided. A w of 1, as Compose
    // gives, needs no division.
    return v.w == 0 || v.w == 1 ? Vector3{v.x, v.y, v.z} : Vector3{v.x, v.y, v.z} / v.w;
}

Vector3 Matrix4::Direction(Vector3 d) const {
    // With w = 0 the last column drops out.
    const Vector4 v = *this * Vector4{d.x, d.y, d.z, 0};
    return {v.x, v.y, v.z};
}

Matrix4 Matrix4::Inverse() const {
    // By 2×2 minors: those of the first two columns times those of the last two.
    const auto minor = [&](int column, int r, int s) {
        // The determinant of rows r and s within two neighbouring columns. It is computed in
        // double, since subtracting products that are nearly equal would lose much of a float's
        // precision.
        return double(m[column][r]) * m[column + 1][s] - double(m[column][s]) * m[column + 1][r];
    };
    const double a01 = minor(0, 0, 1), a02 = minor(0, 0, 2), a03 = minor(0, 0, 3), a12 = minor(0, 1, 2),
                 a13 = minor(0, 1, 3), a23 = minor(0, 2, 3);
    const double b01 = minor(2, 0, 1), b02 = minor(2, 0, 2), b03 = minor(2, 0, 3), b12 = minor(2, 1, 2),
                 b13 = minor(2, 1, 3), b23 = minor(2, 2, 3);
    // For a pure scale of (2, 4, 1), a01 is 8, b23 is 1 and the other products vanish, so the
    // determinant is 8. The first entry is then 4 * 1 / 8 = 0.5, the inverse of 2.
    const double determinant = a01 * b23 - a02 * b13 + a03 * b12 + a12 * b03 - a13 * b02 + a23 * b01;
    Matrix4 result;
    // Only an exact 0, an infinity or NaN counts as having no inverse; a very small determinant is
    // still divided by.
    if (determinant == 0 || !std::isfinite(determinant)) {
        // Needed because a new Matrix4 starts as the identity.
        result.m = {};
        return result;
    }
    // Takes a cofactor, already transposed, and narrows to float only after the division.
    const auto set = [&](int column, int row, double value) {
        result.m[column][row] = static_cast<float>(value / determinant);
    };
    set(0, 0, m[1][1] * b23 - m[1][2] * b13 + m[1][3] * b12);
    set(0, 1, -m[0][1] * b23 + m[0][2] * b13 - m[0][3] * b12);
    set(0, 2, m[3][1] * a23 - m[3][2] * a13 + m[3][3] * a12);
    set(0, 3, -m[2][1] * a23 + m[2][2] * a13 - m[2][3] * a12);
    set(1, 0, -m[1][0] * b23 + m[1][2] * b03 - m[1][3] * b02);
    set(1, 1, m[0][0] * b23 - m[0][2] * b03 + m[0][3] * b02);
    set(1, 2, -m[3][0] * a23 + m[3][2] * a03 - m[3][3] * a02);
    set(1, 3, m[2][0] * a23 - m[2][2] * a03 + m[2][3] * a02);
    set(2, 0, m[1][0] * b13 - m[1][1] * b03 + m[1][3] * b01);
    set(2, 1, -m[0][0] * b13 + m[0][1] * b03 - m[0][3] * b01);
    set(2, 2, m[3][0] * a13 - m[3][1] * a03 + m[3][3] * a01);
    set(2, 3, -m[2][0] * a13 + m[2][1] * a03 - m[2][3] * a01);
    set(3, 0, -m[1][0] * b12 + m[1][1] * b02 - m[1][2] * b01);
    set(3, 1, m[0][0] * b12 - m[0][1] * b02 + m[0][2] * b01);
    set(3, 2, -m[3][0] * a12 + m[3][1] * a02 - m[3][2] * a01);
    set(3, 3, m[2][0] * a12 - m[2][1] * a02 + m[2][2] * a01);
    return result;
}

}  // namespace halcyon
