#pragma once

#include <optional>
#include <span>

#include "engine/scene/Component.h"

namespace halcyon {

/// A box that rays meet (see Physics.h). Centre and size are given in the object's own coordinates.
class BoxCollider : public Component {
    HALCYON_CLASS(BoxCollider, Component)
public:
    static std::span<BoxCollider* const> GetEnabled();

    Vector3 GetCenter() const { return m_Center; }
    void SetCenter(Vector3 center);
    Vector3 GetSize() const { return m_Size; }
    void SetSize(Vector3 size);

    // Of an enabled box: after what distance a ray with a direction of length 1 enters it.
    std::optional<float> Meet(Vector3 from, Vector3 direction, float length);
    std::optional<float> MeetOnGround(Vector2 from, Vector2 direction, float length) const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void BecomeNothing() override { m_Size = {}; }

private:
    std::optional<float> Enter(Vector3 from, Vector3 direction, float length, bool heightCounts) const;

    Vector3 m_Center, m_Size{1, 1, 1};
    std::size_t m_Place = 0;  // among the enabled

    // A ball around it in the world: most rays miss that already.
    std::optional<std::uint32_t> m_BallVersion;  // of the placement
    Vector3 m_BallCenter;
    float m_BallRadius = 0;
};

}  // namespace halcyon
