#pragma once

#include "game/play/battle/bullets/XBullet.h"

namespace halcyon {

/// Flies at the body of an entity, or at a point. Its percent is how far a straight bullet would have come,
/// as the server reckons; by that it swings aside along one of the factory's curves, and grows.
class HomingBullet : public XBullet {
    HALCYON_CLASS(HomingBullet, XBullet)
public:
    static constexpr float CurveStandardDistance = 6;  ///< over which a curve swings as it is drawn

    float GetPercent() const override;

protected:
    using Super::Super;

    /// From the caster, or without one from `start`.
    void Aim(GameEntity* caster, GameEntity* target, Vector3 start, Vector3 targetPos, float speed,
             int curve);
    void TakeOff();  ///< from the born point; one that is late starts where it would be by now
    void OnTick() override;
    void Track();  ///< the target
    void Place(float percent);
    virtual float GetGrownScale() const { return m_Scale; }

    Ref<GameEntity> m_Caster, m_Target;
    Vector3 m_StartPos, m_TargetPos;
    Vector3 m_AimPos, m_LastTarget;  // the target's fight position and its body
    Vector3 m_CurrentPos, m_CurrentDir;
    float m_Speed = 0, m_OriginDistance = 1, m_CurveFactor = 0;
    float m_StartShrinkScale = -1;  // below 0: it does not grow
    int m_Curve = -1;               // below 0: none
};

class TrackTargetBullet final : public HomingBullet {
    HALCYON_CLASS(TrackTargetBullet, HomingBullet)
public:
    static Ptr<TrackTargetBullet> New(GameEntity* caster, Vector3 bornOffset, float startShrinkScale,
                                      GameEntity* target, const std::string& effectName, float speed,
                                      Vector3 startPos, Vector3 targetPos, int curve,
                                      const std::string& disappearName, EntityId ownerId);

private:
    using Super::Super;
    void OnLoadComplete() override;
};

/// Starts in the place of the last orb of one of its caster's buffs.
class BuffBullet final : public HomingBullet {
    HALCYON_CLASS(BuffBullet, HomingBullet)
public:
    static Ptr<BuffBullet> New(GameEntity* caster, GameEntity* target, std::uint64_t buffId,
                               float startShrinkScale, const std::string& effectName, float speed,
                               Vector3 startPos, Vector3 targetPos, int curve,
                               const std::string& disappearName, EntityId ownerId);

private:
    using Super::Super;
    void OnLoadComplete() override;
    float GetGrownScale() const override { return 1; }
    Vector3 UseUpOrb(const GameEntity& caster);

    std::uint64_t m_BuffId = 0;
};

/// An orb that floats beside its caster until it is shot. Whoever makes one ticks it.
class ElementBullet final : public HomingBullet {
    HALCYON_CLASS(ElementBullet, HomingBullet)
public:
    static Ptr<ElementBullet> New(GameEntity* caster, Vector3 bornOffset, const std::string& effectName,
                                  const std::string& disappearName, EntityId ownerId);

    void SetBornOffset(Vector3 offset) { m_BornOffset = offset; }  ///< from the caster; it drifts there
    Vector3 GetCurrentPos() const { return m_CurrentPos; }
    void Shoot(GameEntity* target, Vector3 targetPos, float speed, int curve,
               const std::string& disappearName);

private:
    using Super::Super;
    void OnLoadComplete() override;
    void OnTick() override { m_IsShoot ? Fly() : Float(); }
    void Float();
    void Fly();

    bool m_IsShoot = false;
};

}  // namespace halcyon
