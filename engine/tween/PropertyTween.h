#pragma once

#include "engine/tween/Tween.h"
#include "engine/tween/TweenProperty.h"

namespace halcyon {

/// Brings a property of a component from what it is at the start to an end value.
class PropertyTween final : public Tween {
public:
    /// A rotation's end is a quaternion. A missing owner makes a tween that ends with the next pass.
    PropertyTween(TweenProperty property, Ref<Object> owner, Vector4 end, float duration);

protected:
    void Begin() override;
    bool Apply(double progress) override;

private:
    const PropertyAccess* m_Access;
    Ref<Object> m_Owner;
    Vector4 m_From, m_To;
};

}  // namespace halcyon
