#pragma once

#include "engine/object/Type.h"
#include "game/play/Forward.h"
#include "game/play/battle/BattleMessages.h"
#include "game/play/parts/WalkEnd.h"
#include "game/play/world/PathMarkers.h"
#include "game/stage/navigation/TransportRoutes.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// How an auto path has ended; these are the first of WalkEnd.
HALCYON_ID_CLASS(AutoPathCode, Success = 0, NotFind = 1, Interrupt = 2, CanNotMove = 3)

/// Takes the own player to any place of the world: an errand with a walk to each transport on the way, and
/// one to the target.
///
/// At a transport it makes that the current trigger and waits. The scripts ask the server for the passage,
/// and it goes on from wherever the player then stands. An error of the server's is taken for its refusal.
class AutoPathModule final : public GameBaseModule {
    HALCYON_CLASS(AutoPathModule, GameBaseModule)
public:
    // The callback gets an AutoPathCode, and may start the next path. The errand before is replaced; it hears
    // of that only with `callInterrupt`. The line 0 is any.
    void SearchPath(Vector3 position, int lineId, AutoPathCallback onComplete, bool callInterrupt);
    void SearchPath(int sceneGroupId, Vector3 position, int lineId, AutoPathCallback onComplete,
                    bool callInterrupt);
    /// To the nearest building of that kind in a home.
    void SearchPath(int sceneGroupId, int buildingId, AutoPathCallback onComplete, bool callInterrupt);
    void SearchPath(bool callInterrupt);      ///< to the last target again
    void StopSearchPath(bool callInterrupt);  ///< does nothing without it
    bool IsAutoPath() const;                  ///< has any errand
    int GetTargetLineId() const { return m_Target.lineId; }

    // Following a member of the team is a standing order: FollowComponent makes errands of it, in every scene
    // and between all others, until it is taken back.
    void FollowTarget(EntityId member);
    void StopFollow();  ///< and the walk after him
    EntityId GetFollowTarget() const { return m_FollowTarget; }
    void WalkToLeader(int sceneGroupId, Vector3 position, int lineId);
    bool IsWalkingToLeader() const { return IsTravelling() && m_Target.isLeader; }

    // The points of the present walk, for maps
    const std::vector<Vector3>& GetAutoPaths() const { return m_Markers.GetPoints(); }
    int GetAutoPathCount() const { return int(GetAutoPaths().size()); }
    Vector3 GetAutoPathPosition(int index) const;  ///< zero outside them
    int GetCurrentPathIndex() const { return m_Markers.GetNearestIndex(); }

private:
    struct Target {
        int sceneGroupId = 0;
        Vector3 position;
        int lineId = 0;
        int buildingId = 0;  // its position is known on arrival in the group
        bool isLeader = false;
    };

    void OnInit() override;
    void OnDestroy() override;
    void OnScenePrepared(const Value&);
    void OnLeaveScene(const Value&);
    void OnRefused();
    void OnTeleported(const Value&);
    void OnServerError(const Value&);
    void OnCastRefused(const api::scene::CastSkillFailedResponse& refusal);
    void LayMarkers(const Value&);
    void OnMasterMoving(const Value&);
    void OnMasterMoveEnd(const Value&);

    void Start(Target target, AutoPathCallback onComplete, bool callInterrupt);
    bool IsTravelling() const;
    bool ChangeLine();
    void SetOut();
    void GoOn();
    void WaitUntilFree();
    void OnWalked(WalkEnd how);
    void OnEnded(WalkEnd how);

    int m_Journey = 0;  // the errand
    Target m_Target;
    AutoPathCallback m_OnComplete;
    bool m_IsChangeLine = false;  // it waits for the line that it has asked for
    Transports m_WorldRoute;      // the exits of the scene groups on the way
    EntityId m_Transport = 0;     // to which he walks; 0 for the target
    TimedCall m_Wait;
    EntityId m_FollowTarget = 0;
    PathMarkers m_Markers;
};

}  // namespace halcyon
