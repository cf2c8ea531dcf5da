#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// A round wall that a skill has raised. It keeps those of other forces out, or in.
class ObstacleWallComponent final : public AbstractEntityComponent {
    HALCYON_PART(ObstacleWallComponent, AbstractEntityComponent)
public:
    enum : int { kKeepsOut = 0, kKeepsIn = 1 };

    explicit ObstacleWallComponent(GameEntity& entity) : Super(entity) { SetEnabled(false); }

    void SetData(float radius, int type);  ///< from a radius above 0 on, the scene asks it about every step
    bool CheckTraversable(const GameEntity& entity, Vector3 start, Vector3 end) const;

private:
    void OnRelease() override { SetStanding(false); }
    void SetStanding(bool stands);

    float m_RadiusSqr = 0;
    int m_ObstacleType = -1;
    bool m_IsStanding = false;
};

}  // namespace halcyon
