#pragma once

#include "game/play/battle/bullets/XBullet.h"

namespace halcyon {

/// Stands at a point until its time is over.
class SimpleEffectBullet final : public XBullet {
    HALCYON_CLASS(SimpleEffectBullet, XBullet)
public:
    static Ptr<SimpleEffectBullet> New(Vector3 bornPos, float totalTime, const std::string& effectName,
                                       const std::string& disappearName, EntityId ownerId);

private:
    using Super::Super;
};

/// Goes with an entity until its time is over.
class FollowTargetBullet final : public XBullet {
    HALCYON_CLASS(FollowTargetBullet, XBullet)
public:
    static Ptr<FollowTargetBullet> New(GameEntity* target, float totalTime, const std::string& effectName,
                                       const std::string& disappearName, EntityId ownerId);

private:
    using Super::Super;
    void OnLoadComplete() override;
    void OnTick() override;

    Ref<GameEntity> m_Target;
};

/// Flies in a straight line, to a little beyond its target.
class DirectionMoveBullet final : public XBullet {
    HALCYON_CLASS(DirectionMoveBullet, XBullet)
public:
    static Ptr<DirectionMoveBullet> New(GameEntity* caster, Vector3 bornOffset, Vector3 targetPos,
                                        float speed, float totalTime, const std::string& effectName,
                                        const std::string& disappearName, EntityId ownerId, Vector3 startPos);

    /// Off: it stays at the end of its way until the server or its time ends it.
    void SetAutoComplete(bool completes) { m_AutoComplete = completes; }

private:
    using Super::Super;
    void OnLoadComplete() override;
    void OnTick() override;

    Ref<GameEntity> m_Caster;
    Vector3 m_TargetPos, m_Direction;
    float m_Speed = 1;
    bool m_AutoComplete = true, m_IsMoveEnd = false;
};

}  // namespace halcyon
