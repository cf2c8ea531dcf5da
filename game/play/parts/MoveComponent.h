#pragma once

#include <optional>
#include <vector>

#include "game/play/entity/BaseParts.h"
#include "game/play/parts/WalkEnd.h"

namespace halcyon {

/// Where an entity stands, where it looks and where it walks. Every change goes through the movement hub.
///
/// Its legs have one walk at a time, to a point or along a path. Whoever stops them, or sends them elsewhere,
/// ends that.
///
/// Walking runs on unscaled time, as the server's does. The position is always on the ground; how high the
/// entity flies above it is kept apart.
class MoveComponent final : public PlacePart {
    HALCYON_PART(MoveComponent, AbstractEntityComponent)
public:
    static constexpr Vector3 DefaultPos{-3000, -3000, -3000};  ///< of one that was not placed yet

    explicit MoveComponent(GameEntity& entity);

    Vector3 GetServerPosition() const { return m_ServerPosition; }
    float GetSpeed() const { return m_CastSpeed > 0 ? m_CastSpeed : m_Speed; }
    float GetFlyHeight() const { return m_CurrentHeight; }
    bool IsMoving() const { return m_IsMoving; }
    bool HasTarget() const { return !m_TargetReached; }  ///< moves, or is about to
    bool IsJoyStickControl() const { return m_IsJoyStickControl; }
    /// While a new target's turn is announced.
    bool IsChangeDirByMove() const { return m_IsChangeDirByMove; }
    std::uint32_t GetNavTagId() const { return m_NavTagId; }
    std::uint32_t GetNavAreaID() const { return m_NavAreaID; }

    // The server's word. One without a position is ignored.
    void InitMoveData(const api::scene::AOIMoveNotify& notify);
    void InitMoveData(Vector3 position, Vector3 direction, float speed);  ///< for those that it does not know
    void SyncMoveData(const api::scene::AOIMoveNotify& notify);
    void SyncServerData();              ///< jumps to where the server has it
    bool IsNeedSyncServerData() const;  ///< that is more than a second's walk away
    void SetServerPosition(Vector3 position) { m_ServerPosition = position; }
    void SetSyncServerMoveData(bool follows) { m_SyncServerMoveData = follows; }

    /// It counts as moving from the first step that does not arrive. False when an observer of the way until
    /// now has stopped it or sent it elsewhere: that holds.
    bool MoveToTargetPosition(Vector3 target, bool isJoyStickControl = false);
    void MoveRelative(Vector3 offset) { MoveToTargetPosition(m_Position + offset); }
    void StopMove();
    void Stand();  ///< without an end of its walk: the caller has something to do before
    /// Asked at every target that is no point of a path. It answers true when it has set the next one.
    void SetMoveToNextPointFunc(Callback<bool()> next);

    /// It goes on to its last target until the path is found. An end that nobody has brought about is told at
    /// the end of a frame.
    void WalkPath(Vector3 target, int traversableTags, WhenEnded ended);
    void LeavePath(WalkEnd how);  ///< it still walks to the next point
    bool IsOnPath() const { return bool(m_Path); }
    std::optional<std::vector<Vector3>> GetPath() const;

    void TransferToPosition(Vector3 position);  ///< its y is the height
    void changeDisplayDirection(Vector3 direction);
    void ChangeSpeed(float speed);
    void SetCastSpeed(float speed) { m_CastSpeed = speed; }  ///< in place of its own; 0 when the cast is over
    void FlyToHeight(float height);
    /// For those who lift it for a while. It goes back to where it would have come to rest, unless it has
    /// been told to fly elsewhere since.
    struct Height {
        float rest = 0, told = 0;
    };
    Height GetHeight() const { return {m_HeightReached ? m_CurrentHeight : m_FlyHeight, m_FlyHeight}; }
    void ReturnTo(Height before);
    void UpdatePositionInfo(Vector3 position);  ///< tells nobody
    void UpdateMoveStatus(bool isMoving);
    Vector3 getModifyedPosition(Vector3 position) const;

    /// Whether nothing holds it: a ban, a seat, a cast, a buff, its state. Those who start moves ask here;
    /// the component itself does as it is told. Asking ends a cast that may be broken off.
    bool IsFree() const;
    bool CanMove() const;  ///< nobody has forbidden it
    void ForbidMove() { m_CanMove = false; }
    void ResumeMove() { m_CanMove = true; }

private:
    void OnTick(float) override;
    void OnRelease() override;

    void CopyServerState(const api::scene::AOIMoveNotify& notify);
    bool UpdateMovePosition();
    bool UpdateHeight();
    void FollowAttraction();
    bool Walk();
    void GiveUpPath();
    bool CalcMovePosition(float elapsed, Vector3& position);
    bool HeadFor(Vector3 target, bool isJoyStickControl);
    bool HeadForNextPoint();
    void OnPathFound();
    void OnPathEnd();
    void StepTo(Vector3 position);
    void AnnounceJump();

    bool m_TargetReached = true, m_HeightReached = true, m_IsMoving = false;
    const bool m_IsOwnPlayer;
    float m_AttractionSpeed = 0;  // above 0 it is pulled to m_AttractionPos
    Vector3& m_Position = m_Anchor->position;
    float& m_CurrentHeight = m_Anchor->height;
    Vector3 m_TargetPosition;
    float m_Speed = 0, m_CastSpeed = 0;
    double m_LastMoveTime = 0;
    float m_SecondsHeldUp = 0;  // by a wall
    unsigned m_Orders = 0;      // counts them: an observer may give one in the middle of a step
    Ref<PathSeeker> m_Path;
    WhenEnded m_WhenEnded;  // that path
    float m_FlyHeight = 0;

    Vector3 m_ServerPosition, m_ServerDirection{0, 0, 1}, m_AttractionPos;
    Vector3 m_ServerPositionDifference;  // the own player makes it up in small steps
    int m_CorrectCount = 0;

    bool m_CanMove = true, m_SyncServerMoveData = true;
    bool m_IsJoyStickControl = false, m_IsChangeDirByMove = false;
    std::uint32_t m_NavTagId = 0, m_NavAreaID = 0;
    Callback<bool()> m_MoveToNextPointFunc;
};

}  // namespace halcyon
