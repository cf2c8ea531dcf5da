#pragma once

#include <optional>

#include "engine/scene/Component.h"

namespace halcyon {

/// A box that rays meet. Centre and size are given in the object's own coordinates.
class BoxCollider : public Component {
    HALCYON_CLASS(BoxCollider, Component)
public:
    Vector3 GetCenter() const { return m_Center; }
    void SetCenter(Vector3 center) { m_Center = center; }
    Vector3 GetSize() const { return m_Size; }
    void SetSize(Vector3 size) { m_Size = size; }

    /// How far a ray along the ground gets to the first box on a layer of the mask; 0 from inside one. Points
    /// and directions are (x, z) of the world, and height does not count.
    static std::optional<float> RaycastGround(Vector2 from, Vector2 direction, float distance, int layerMask);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void BecomeNothing() override { m_Size = {}; }

private:
    std::optional<float> Meet(Vector2 from, Vector2 direction, float distance) const;

    Vector3 m_Center, m_Size{1, 1, 1};
};

}  // namespace halcyon
