#pragma once

#include <deque>

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/parts/ProximityWatch.h"

namespace halcyon {

/// The own player moves here first and tells the server afterwards. Every request carries a number; when the
/// server echoes it with its own position, the difference to ours of that moment is the correction.
class MasterMoveComponent final : public AbstractEntityComponent, public IMoveObserver {
    HALCYON_PART(MasterMoveComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// He goes that way himself, in place of his errand. False when he may not, or a pursuit is protected.
    bool Steer(Vector3 direction, bool isJoyStickControl);
    void BeginSteering(Vector3 direction, bool isJoyStickControl);  ///< which ends the following of a leader
    void RequestStop(bool isJoyStickControl);                       ///< this spares a protected pursuit
    /// For input of every frame: at most twenty requests a second come of it. It slides along walls.
    void MoveRelative(Vector3 offset, bool isJoyStickControl);
    void moveToTarget(Vector3 target, bool isJoyStickControl);
    void StopMove(bool isJoyStickControl);
    void Stand();  ///< the same, but without an end of his walk: see MoveComponent

    void SendMoveToServer(Vector3 target);
    void SendStopToServer();
    /// Zero when the echo is of no request that still waits. Older ones wait no longer.
    Vector3 GetPositionDifference(const api::scene::AOIMoveNotify& notify);

    bool IsJoyStickControlAllowed() const { return m_JoyStickControlAllowed; }
    void SetJoyStickControlAllowed(bool allowed) { m_JoyStickControlAllowed = allowed; }

private:
    struct MoveData {
        int sequence;
        Vector3 position;
    };

    void OnTick(float) override { m_Watch.Update(GetEntity().GetDisplayPosition()); }
    void OnRelease() override { m_Watch = {}; }
    void OnSyncDisplayPos() override { m_MoveQueue.clear(); }  // he was elsewhere then
    bool Refuses(bool isJoyStickControl) const { return isJoyStickControl && !m_JoyStickControlAllowed; }
    void MoveAlongWalls(Vector3 direction, bool isJoyStickControl);
    int RecordRequest();
    void LogDrift() const;

    bool m_JoyStickControlAllowed = true;
    std::uint64_t m_LastSendTime = 0;  // of the server's clock; 0 after a stop
    int m_MoveSequence = 0;
    std::deque<MoveData> m_MoveQueue;
    ProximityWatch m_Watch;
};

}  // namespace halcyon
