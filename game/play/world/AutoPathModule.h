#pragma once

#include "engine/object/Type.h"
#include "game/play/entity/AutoPathComponent.h"
#include "game/play/world/PathMarkers.h"
#include "game/stage/navigation/TransportRoutes.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// How an auto path has ended. The first three are those of a single walk, AutoPathResult.
HALCYON_ID_CLASS(AutoPathCode, Success = 0, NotFind = 1, Interrupt = 2, CanNotMove = 3)

/// Takes the own player to any place of the world: a walk to each transport on the way, and one to the
/// target.
///
/// At a transport it makes that the current trigger and waits. The scripts ask the server for the passage,
/// and it goes on when the player was teleported or the next scene is prepared.
class AutoPathModule final : public GameBaseModule {
    HALCYON_CLASS(AutoPathModule, GameBaseModule)
public:
    // The callback gets an AutoPathCode, and may start the next path. A running one is replaced; it hears of
    // that only with `callInterrupt`. The line 0 is any.
    void SearchPath(Vector3 position, int lineId, AutoPathCallback onComplete, bool callInterrupt);
    void SearchPath(int sceneGroupId, Vector3 position, int lineId, AutoPathCallback onComplete,
                    bool callInterrupt);
    /// To the nearest building of that kind in a home.
    void SearchPath(int sceneGroupId, int buildingId, AutoPathCallback onComplete, bool callInterrupt);
    void SearchPath(bool callInterrupt);      ///< to the last target again
    void StopSearchPath(bool callInterrupt);  ///< the walk goes on: see EntityAPI::StopAutoPath
    bool IsAutoPath() const { return m_IsAutoPath; }
    int GetTargetLineId() const { return m_Target.lineId; }

    // The steps of the search, from where the own player stands
    bool SearchPathInWorld(int sceneGroupId);
    bool SearchPathInScene(Vector3 position);

    /// A member of the team, also into other scenes.
    void FollowTarget(EntityId member);
    void StopFollow();
    EntityId GetFollowTarget() const { return m_FollowTarget; }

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
    };

    void OnInit() override { Listen(true); }
    void OnDestroy() override;
    void Listen(bool listens);
    void OnScenePrepared(const Value&);
    void OnLeaveScene(const Value&);
    void OnTeleported(const Value&);
    void OnPathFound(const Value&);
    void OnMasterMoving(const Value&);
    void OnMasterMoveEnd(const Value&);

    void Start(Target target, AutoPathCallback onComplete, bool callInterrupt);
    void HeadForTarget();
    void HeadForNextScene();
    void SetOut();
    void WaitUntilFree();
    void StopWaiting();
    void Walk();
    void OnWalkEnded(int result);
    void Finish(int code);

    Target m_Target;
    AutoPathCallback m_OnComplete;
    bool m_IsAutoPath = false;
    bool m_IsChangeLine = false;  // it waits for the line that it has asked for
    Transports m_WorldRoute;      // the exits of the scene groups on the way
    Transports m_SceneRoute;      // the transports within this one, then its exit
    std::size_t m_WorldIndex = 0, m_SceneIndex = 0;
    int m_CheckTimer = 0;
    EntityId m_FollowTarget = 0;
    PathMarkers m_Markers;
};

}  // namespace halcyon
