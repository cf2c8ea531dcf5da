/*
 * Registers the vectors, quaternion, colour, rectangle and matrix with their constructors,
 * properties and methods, so that scripts and templates can use them. Each block chains calls on a
 * ClassBuilder named `type`. Vector2 and Vector3 then pass that builder to DescribeVector for what
 * they share, while the other types list everything themselves. Names such as __add and __unm are
 * Lua's names for operators, and entries that repeat a name are overloads with different
 * parameters.
 */
#include "engine/object/MathTypes.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

// clang-format off: one line a member
namespace halcyon {
namespace {

/// What all vectors can do.
template <class V>
void DescribeVector(ClassBuilder<V>& type) {
    // The magnitude properties and the Length methods use the same functions: (3, 4) gives 5, and
    // 25 squared. Scaling is registered for both orders, so a number may stand on either side of
    // the vector. The lambdas settle which overload of Dot, Lerp or MoveToward is meant, which a
    // bare function name could not do.
    type.Constant("zero", ToValue(V()))
        .Property("magnitude", &V::Length)
        .Property("sqrMagnitude", &V::SquaredLength)
        .Property("normalized", &V::Normalized)
        .Method("Length", &V::Length)
        .Method("SquaredLength", &V::SquaredLength)
        .Method("Normalized", &V::Normalized)
        .Method("Distance", [](V a, V b) { return (a - b).Length(); })
        .Method("Dot", [](V a, V b) { return Dot(a, b); })
        .Method("Lerp", [](V a, V b, float t) { return Lerp(a, b, t); })
        .Method("MoveToward", [](V a, V b, float most) { return MoveToward(a, b, most); })
        .Method("__add", [](V a, V b) { return a + b; })
        .Method("__sub", [](V a, V b) { return a - b; })
        .Method("__mul", [](V a, float k) { return a * k; })
        .Method("__mul", [](float k, V a) { return a * k; })
        .Method("__mul", [](V a, V b) { return a * b; })
        .Method("__div", [](V a, float k) { return a / k; })
        .Method("__unm", [](V a) { return -a; });
}

template <class V>
std::string ToText(const V& value) {
    // Wrapping Text::From in a template gives each type one function whose address can be
    // registered as its ToString.
    return Text::From(value);
}

}  // namespace

// The constant "one" is set here and not in DescribeVector, because its constructor takes a
// different count of numbers for each type.
HALCYON_DESCRIBE_PLAIN(Vector2) {
    type.Constructor<>()
        .Constructor<float, float>()
        .Constant("one", Vector2(1, 1))
        .Property("x", &Vector2::x)
        .Property("y", &Vector2::y)
        .Extension("ToString", &ToText<Vector2>);
    DescribeVector(type);
}

// The 0.0f is the default for the last constructor parameter, so two numbers give a vector with z
// = 0.
HALCYON_DESCRIBE_PLAIN(Vector3) {
    type.Constructor<>()
        .Constructor<float, float, float>(0.0f)
        .Constant("one", Vector3(1, 1, 1))
        .Property("x", &Vector3::x)
        .Property("y", &Vector3::y)
        .Property("z", &Vector3::z)
        .Method("Cross", &Cross)
        .Extension("ToString", &ToText<Vector3>);
    DescribeVector(type);
}

// Does not go through DescribeVector, hence its own "zero". An operator or method added there does
// not reach this type.
HALCYON_DESCRIBE_PLAIN(Vector4) {
    type.Constructor<>()
        .Constructor<float, float, float, float>()
        .Constant("zero", ToValue(Vector4()))
        .Constant("one", ToValue(Vector4{1, 1, 1, 1}))
        .Property("x", &Vector4::x)
        .Property("y", &Vector4::y)
        .Property("z", &Vector4::z)
        .Property("w", &Vector4::w)
        .Extension("ToString", &ToText<Vector4>);
}

// Both forms of Euler end in the same function, one taking a vector and one three numbers. Look
// falls back to the Y axis as its last argument. Overload picks the quaternion version of Lerp,
// which also exists for other types.
HALCYON_DESCRIBE_PLAIN(Quaternion) {
    type.Constructor<>()
        .Constructor<float, float, float, float>()
        .Constant("identity", ToValue(Quaternion()))
        .Property("x", &Quaternion::x)
        .Property("y", &Quaternion::y)
        .Property("z", &Quaternion::z)
        .Property("w", &Quaternion::w)
        .Method("Euler", &Quaternion::Euler)
        .Method("Euler",
                [](float x, float y, float z) {
                    return Quaternion::Euler({x, y, z});
                })
        .Method("AngleAxis", &Quaternion::AngleAxis)
        .Method("FromTo", &Quaternion::FromTo)
        .Method("Look", &Quaternion::Look, Vector3(0, 1, 0))
        .Method("Lerp", Overload<Quaternion, Quaternion, float>(&Lerp))
        .Method("Slerp", &Slerp)
        .Method("Angle", &Angle)
        .Method("EulerAngles", &Quaternion::EulerAngles)
        .Method("Inverse", &Quaternion::Inverse)
        .Method("__mul", [](Quaternion a, Quaternion b) { return a * b; })
        .Method("__mul", [](Quaternion a, Vector3 v) { return a * v; })
        .Extension("ToString", &ToText<Quaternion>);
}

// Alpha defaults to 1, so Color(1, 0, 0) is opaque. "black" and "clear" differ in alpha alone.
HALCYON_DESCRIBE_PLAIN(Color) {
    type.Constructor<>()
        .Constructor<float, float, float, float>(1.0f)
        .Constant("white", Color{1, 1, 1, 1})
        .Constant("black", Color{0, 0, 0, 1})
        .Constant("clear", Color{0, 0, 0, 0})
        .Property("r", &Color::r)
        .Property("g", &Color::g)
        .Property("b", &Color::b)
        .Property("a", &Color::a)
        .Method("Lerp", Overload<Color, Color, float>(&Lerp))
        .Method("__mul", [](Color a, Color b) { return a * b; })
        .Extension("ToString", &ToText<Color>);
}

// The four stored numbers are properties, while the corners, size and centre are methods that a
// script has to call.
HALCYON_DESCRIBE_PLAIN(Rect) {
    type.Constructor<>()
        .Constructor<float, float, float, float>()
        .Property("x", &Rect::x)
        .Property("y", &Rect::y)
        .Property("width", &Rect::width)
        .Property("height", &Rect::height)
        .Method("Min", &Rect::Min)
        .Method("Max", &Rect::Max)
        .Method("Size", &Rect::Size)
        .Method("Center", &Rect::Center)
        .Method("Contains", &Rect::Contains);
}

// The elements are not registered, so this description offers Compose, Inverse and products as the
// ways to get a matrix other than the default one. In a product with a Vector4 the matrix stands
// on the left.
HALCYON_DESCRIBE_PLAIN(Matrix4) {
    type.Constructor<>()
        .Method("Compose", &Matrix4::Compose)
        .Method("Point", &Matrix4::Point)
        .Method("Direction", &Matrix4::Direction)
        .Method("Inverse", &Matrix4::Inverse)
        .Method("__mul", [](const Matrix4& a, const Matrix4& b) { return a * b; })
        .Method("__mul", [](const Matrix4& a, Vector4 v) { return a * v; });
}

}  // namespace halcyon
