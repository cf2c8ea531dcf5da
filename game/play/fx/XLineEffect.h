#pragma once

#include "game/play/entity/GameEntity.h"
#include "game/play/fx/PooledEffect.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

class LineEffectFx;

/// An effect that is stretched between two points of the world.
class XLineEffect final : public PooledEffect {
    HALCYON_CLASS(XLineEffect, PooledEffect)
public:
    explicit XLineEffect(std::string effectPath) : Super(std::move(effectPath)) {}

    /// An end with an entity goes with that one's bone, and stays where it was when the entity has gone. The
    /// line grows anew.
    void SetEndPoint(GameEntity* source, GameEntity* destination, Vector3 sourcePosition,
                     Vector3 destinationPosition);
    void SetAutoDestroy(bool autoDestroy) { m_AutoDestroy = autoDestroy; }
    void SetLifeTime(float seconds) { m_LifeTime = seconds; }

    void Tick() override;

private:
    struct End {
        Ptr<GameEntity> entity;
        Vector3 point;
        Vector3 Follow(BoneEnum bone);
    };

    void OnArrived(SceneObject& instance) override;
    void OnRelease() override;
    void Redraw();

    Ref<LineEffectFx> m_Settings;
    End m_Source, m_Destination;
    float m_Length = 0;
};

}  // namespace halcyon
