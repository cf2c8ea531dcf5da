#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

/// What can be changed over time by name, in templates and clips alike. LocalRotation is in Euler angles
/// where they are given, turned by the shortest way; Alpha is that of a graphic.
HALCYON_ENUM(TweenProperty, Position, LocalPosition, Rotation, LocalRotation, Scale, ScaleX, ScaleY, ScaleZ,
             AnchoredPosition, SizeDelta, Color, Alpha, GroupAlpha, FillAmount, SliderValue)

/// How a property is read and written: up to four numbers, a quaternion for rotations.
struct PropertyAccess {
    const Type& (*owner)();  ///< the class of the component that has it
    Vector4 (*get)(Object& owner);
    void (*set)(Object& owner, Vector4 value);
    bool isRotation = false;

    static const PropertyAccess& Of(TweenProperty property);
};

}  // namespace halcyon
