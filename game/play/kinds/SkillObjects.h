#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/entity/GameEntity.h"

// What skills leave in the scene. All that is seen of each is an effect, from a row of SkillAddShowCTable.
namespace halcyon {

/// Its summary goes straight to its TrapDisplayComponent.
class TrapGameEntity final : public GameEntity {
    HALCYON_CLASS(TrapGameEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

private:
    void OnInitComponents() override;
};

/// One lasting effect, and its sound.
class SkillObjectEntity : public GameEntity {
    HALCYON_CLASS(SkillObjectEntity, GameEntity)
public:
    using Super::Super;

protected:
    void OnInitComponents() override;
    void SetCaster(EntityId caster);  ///< players may switch off the effects of other players
    void SetAddShowId(int addShowId);

private:
    void OnEntityEnter(const Value& entity);
};

/// An area in which a skill goes on working.
class TriggerGameEntity final : public SkillObjectEntity {
    HALCYON_CLASS(TriggerGameEntity, SkillObjectEntity)
public:
    static const int kEntityType;
    using Super::Super;
    void initTriggerSummary(const api::scene::AOITriggerSummary& summary);
};

/// A bullet that the server moves.
class BulletGameEntity final : public SkillObjectEntity {
    HALCYON_CLASS(BulletGameEntity, SkillObjectEntity)
public:
    static const int kEntityType;
    using Super::Super;
    void initWithSummary(const api::scene::AOIBulletSummary& summary);
};

/// A round wall; without its row it stops nobody.
class ObstacleWallEntity final : public SkillObjectEntity {
    HALCYON_CLASS(ObstacleWallEntity, SkillObjectEntity)
public:
    static const int kEntityType;
    using Super::Super;
    void initWithSummary(const api::scene::AOICircleWallSummary& summary);

private:
    void OnInitComponents() override;
};

/// Only a place and hit points, for scripts to build on.
class SceneGameEntity final : public GameEntity {
    HALCYON_CLASS(SceneGameEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;
};

}  // namespace halcyon
