/*
 * Brings actors on stage and moves or turns entities for a story. Creating and turning are
 * finished within OnStart. The travelling nodes share TravelNode, which reads the settings, finds
 * the entity, has its height noted for the end of the plot, and then either blinks it to the
 * target or calls SetOut. After SetOut the subclass must call complete itself, from a callback or
 * from OnTick. The entity is held weakly and may be released on the way, so later steps get it
 * through GetTraveller.
 */
#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/graph/plot/PlotModule.h"
#include "game/graph/plot/PlotNode.h"
#include "game/play/kinds/DynamicEntity.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

// The nodes of a story that bring actors in, move and turn them.

namespace {

// Expects a value of FacingDir; the cast does not check it.
Vector3 DirectionOf(int facing) {
    return AvatarUtil::FacingDir2WorldDir(FacingDir(facing));
}

}  // namespace

/// An actor who stays until the plot ends.
class EntityCreateNode final : public PlotNode {
    HALCYON_CLASS(EntityCreateNode, PlotNode)
    static constexpr float kSpeed = 2;

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("showId", m_ShowId);
        Require("position", m_Position);
        Require("direction", m_Direction);
    }
    void OnStart() override {
        // If the id is taken, the entity that has it is left as it is and the node completes, so
        // the story goes on without the new actor.
        if (Entities().GetEntity(m_EntityId)) {
            XLogger::LogError(GetLabel() + ": \"entityId\" " + Text::From(m_EntityId) + " is in use");
        } else {
            const auto actor = MakeEntity<PlotDynamicEntity>(m_EntityId);
            actor->setObjectShowId(m_ShowId);
            // Adding through the module, not straight to the entities, puts the actor on the list
            // that ClearPlotEntity removes when the plot ends.
            Plots().AddEntity(*actor);
            // Only x and z of the position count: (3, 5, 7) puts the actor at (3, 0, 7).
            actor->Get<MoveComponent>()->InitMoveData({m_Position.x, 0, m_Position.z},
                                                      DirectionOf(m_Direction), kSpeed);
        }
        complete();
    }

    EntityId m_EntityId = 0;
    int m_ShowId = 0, m_Direction = 0;
    Vector3 m_Position;
};

/// Takes an entity to a place: at once with "isBlink", else in the way of its kind.
class TravelNode : public PlotNode {
    HALCYON_CLASS(TravelNode, PlotNode)
protected:
    virtual void SetOut(GameEntity& entity) = 0;
    // Gives nothing both when the object is gone and when it still exists but has been released.
    GameEntity* GetTraveller() const {
        return m_Entity && !m_Entity.Get()->IsRelease() ? m_Entity.Get() : nullptr;
    }

    EntityId m_EntityId = 0;
    Vector3 m_TargetPosition;
    float m_Speed = 0;

private:
    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("position", m_TargetPosition);
        Require("speed", m_Speed);
        Require("isBlink", m_IsBlink);
    }
    void OnStart() override {
        m_Entity = FindActor(m_EntityId);
        // Must precede any movement, since it records the height the entity has now.
        if (m_Entity) Plots().NoteHeight(*m_Entity.Get());
        // Returns without complete, which is now up to the subclass. Without an entity the node
        // falls through and completes at once.
        if (m_Entity && !m_IsBlink) return SetOut(*m_Entity.Get());
        if (m_Entity) m_Entity.Get()->Get<MoveComponent>()->TransferToPosition(m_TargetPosition);
        complete();
    }

    bool m_IsBlink = false;
    Ref<GameEntity> m_Entity;
};

/// On foot, along a path. The own player keeps his speed.
class EntityMoveNode final : public TravelNode {
    HALCYON_CLASS(EntityMoveNode, TravelNode)

    void SetOut(GameEntity& entity) override {
        // The id 0 is the own player.
        if (m_EntityId != 0) entity.Get<MoveComponent>()->ChangeSpeed(m_Speed);
        AutoPathComponent* path = entity.Get<AutoPathComponent>();
        // An entity without a path component cannot walk, so the node completes at once and does
        // not hold up the story. Otherwise OnWalked completes it, however the walk ended.
        path ? path->WalkTo(m_TargetPosition, {this, &EntityMoveNode::OnWalked}) : complete();
    }
    void OnWalked(WalkEnd) { complete(); }
    void OnCancel() override {
        // Before the start there is no walk of this node's to stop.
        auto* path = HasStarted() ? FindComponent<AutoPathComponent>(GetTraveller()) : nullptr;
        if (path) path->StopAutoPath(true);
    }
};

/// In a straight line, also through the air.
class ChangePositionNode final : public TravelNode {
    HALCYON_CLASS(ChangePositionNode, TravelNode)

    void SetOut(GameEntity& entity) override {
        m_StartPositon = entity.GetDisplayPosition();
        // The start height is the fly height, not that of the display position, so the line climbs
        // or sinks from there to the target's y.
        m_StartPositon.y = entity.Get<MoveComponent>()->GetFlyHeight();
        m_PassTime = 0;
        // A distance of 10 at speed 4 takes 2.5. A speed of 0 or less gives 0, on which OnTick
        // completes without moving the entity.
        m_TotalTime = m_Speed > 0 ? (m_TargetPosition - m_StartPositon).Length() / m_Speed : 0;
    }
    void OnTick() override {
        // Ticks can come before the start, when the values from SetOut are not set yet.
        if (!HasStarted()) return;
        const GameEntity* entity = GetTraveller();
        // Also keeps the division below from a total of 0, and ends a journey whose coordinates
        // give no finite length.
        if (!entity || !std::isfinite(m_TotalTime) || m_TotalTime <= 0) return complete();
        m_PassTime += float(Clock::Step());
        const float part = m_PassTime / m_TotalTime;
        // With a total of 2.5, a passed time of 1 gives part 0.4, so 4 of 10 are covered. From 1
        // on the target itself is used, so a long step does not overshoot.
        entity->Get<MoveComponent>()->TransferToPosition(
            part < 1 ? m_StartPositon + (m_TargetPosition - m_StartPositon) * part : m_TargetPosition);
        if (part >= 1) complete();
    }

    Vector3 m_StartPositon;
    float m_PassTime = 0, m_TotalTime = 0;
};

class EntityRotationNode final : public PlotNode {
    HALCYON_CLASS(EntityRotationNode, PlotNode)

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("direction", m_Direction);
    }
    void OnStart() override {
        if (const GameEntity* entity = FindActor(m_EntityId))
            entity->Get<MoveComponent>()->changeDisplayDirection(DirectionOf(m_Direction));
        // Reached without an actor too, so a missing one does not block the story.
        complete();
    }

    EntityId m_EntityId = 0;
    int m_Direction = 0;
};

HALCYON_DESCRIBE(EntityCreateNode) {}
HALCYON_DESCRIBE(TravelNode) {}
HALCYON_DESCRIBE(EntityMoveNode) {}
HALCYON_DESCRIBE(ChangePositionNode) {}
HALCYON_DESCRIBE(EntityRotationNode) {}

}  // namespace halcyon
