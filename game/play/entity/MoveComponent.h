#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// Where an entity stands, where it looks and where it walks. Every change goes through the movement hub.
///
/// Walking runs on unscaled time, as the server's does. The position is always on the ground; how high the
/// entity flies above it is kept apart.
class MoveComponent final : public AbstractEntityComponent {
    HALCYON_PART(MoveComponent, AbstractEntityComponent)
public:
    static constexpr Vector3 DefaultPos{-3000, -3000, -3000};  ///< of one that was not placed yet

    explicit MoveComponent(GameEntity& entity);

    Vector3 GetDisplayPosition() const { return m_Position; }
    Vector3 GetDisplayDirection() const { return m_DisplayDirection; }  ///< of any length
    Vector3 GetServerPosition() const { return m_ServerPosition; }
    float GetSpeed() const { return m_CastSpeed > 0 ? m_CastSpeed : m_Speed; }
    float GetFlyHeight() const { return m_CurrentHeight; }
    bool IsMoving() const { return m_IsMoving; }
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

    /// It counts as moving from the first step that does not arrive.
    void MoveToTargetPosition(Vector3 target, bool isJoyStickControl = false);
    void MoveRelative(Vector3 offset) { MoveToTargetPosition(m_Position + offset); }
    void StopMove();
    /// Asked at every target. It answers true when it has set the next one.
    void SetMoveToNextPointFunc(Callback<bool()> next);

    void TransferToPosition(Vector3 position);  ///< its y is the height
    void changeDisplayDirection(Vector3 direction);
    void ChangeSpeed(float speed);
    void SetCastSpeed(float speed) { m_CastSpeed = speed; }  ///< in place of its own; 0 when the cast is over
    void FlyToHeight(float height);
    void UpdatePositionInfo(Vector3 position);  ///< tells nobody
    void UpdateMoveStatus(bool isMoving);
    Vector3 getModifyedPosition(Vector3 position) const;

    // A note for those who start moves (EntityAPI::CanMove); the component itself does not heed it.
    bool CanMove() const { return m_CanMove; }
    void ForbidMove() { m_CanMove = false; }
    void ResumeMove() { m_CanMove = true; }

private:
    void OnTick(float) override { UpdateMovePosition(); }
    void OnRelease() override { m_MoveToNextPointFunc = nullptr; }

    bool CopyServerState(const api::scene::AOIMoveNotify& notify);
    void UpdateMovePosition();
    bool UpdateHeight();
    void FollowAttraction();
    void Walk();
    bool CalcMovePosition(float elapsed, Vector3& position);
    void OnTargetRearched();
    void StepTo(Vector3 position);
    void AnnounceMoving();

    bool m_TargetReached = true, m_HeightReached = true, m_IsMoving = false;
    const bool m_IsOwnPlayer;
    float m_AttractionSpeed = 0;  // above 0 it is pulled to m_AttractionPos
    Vector3 m_Position = DefaultPos, m_TargetPosition, m_DisplayDirection;
    float m_Speed = 0, m_CastSpeed = 0;
    double m_LastMoveTime = 0;
    unsigned m_Orders =
        0;  // counts targets, stops and jumps: an observer may give one in the middle of a step
    unsigned m_Replaced = 0;  // the last one that a new target has cut short
    float m_FlyHeight = 0, m_CurrentHeight = 0;

    Vector3 m_ServerPosition, m_ServerDirection{0, 0, 1}, m_AttractionPos;
    Vector3 m_ServerPositionDifference;  // the own player makes it up in small steps
    int m_CorrectCount = 0;

    bool m_CanMove = true, m_SyncServerMoveData = true;
    bool m_IsJoyStickControl = false, m_IsChangeDirByMove = false;
    std::uint32_t m_NavTagId = 0, m_NavAreaID = 0;
    Callback<bool()> m_MoveToNextPointFunc;
};

}  // namespace halcyon
