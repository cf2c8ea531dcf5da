#pragma once

#include <memory>

#include "game/play/battle/BattleMessages.h"
#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

class PosTransferState;
class SkillBaseStage;
struct SkillCVO;
struct SkillIndicatorCVO;

/// Shows the casts that the server announces for an entity. A cast is a row of stages, which become states
/// (SkillStages.h) and end in the idle state. It also carries the entity when a skill pushes or pulls it.
class ActorSkillComponent final : public AbstractEntityComponent {
    HALCYON_PART(ActorSkillComponent, AbstractEntityComponent)
public:
    explicit ActorSkillComponent(GameEntity& entity);
    ~ActorSkillComponent() override;

    // The server's word. One that makes no sense is an Error and changes nothing.
    void PlayCastSkill(std::shared_ptr<const api::scene::CastSkillNotify> notify);  ///< ends a running one
    void InterruptSkill();
    void CompleteSkillStage(const api::scene::SkillStageCompleteNotify& notify);
    void startPosTransfer(const api::scene::PosChangeNotify& notify);
    void startPosTransfer(const api::scene::SkillElement& element);
    void StopPosTransfer();
    bool Postpone(const api::scene::AOIMoveNotify& notify);  ///< until it has been carried there

    // The own player, between its request and the answer
    void PrepareCastSkill(int skillId);
    void StopPrepareCastSkill();
    void CastSkillFailed() { StopPrepareCastSkill(); }

    bool IsCastingSkill() const { return m_IsCastSkill; }
    bool IsPreCastSkill() const { return m_Requested; }
    bool IsPosTransfering() const;
    bool IsLockDirection() const;  ///< it may walk, but does not turn
    bool CanBeInterrupt() const;
    bool CanMove();  ///< asking ends a stage that may be broken off
    bool CanCastNormalAttack() const;
    float getAttackRange(const SkillIndicatorCVO& row) const;  ///< from its middle

    // Of the last cast
    int GetCurrentSkillId() const { return m_CurrentSkillId; }
    int GetAttackIntervalLevel() const { return m_AttackIntervalLevel; }
    int trackBulletCount = 0;  ///< so that each of its homing bullets takes another curve

    // A player's posture after a fight. When it ends is left to the scripts.
    bool isInBattleState() const { return m_IsBattleState; }
    std::uint64_t getLastSkillTime() const { return m_LastSkillTime; }
    void stopBattleState();

    // For the stages
    void enterSkillStage(const api::scene::SkillStage& stage);
    void exitSkillStage(const api::scene::SkillStage& stage);
    void OnSkillComplete() {}  ///< scripts may call it; nothing is left to do then

    /// To the entity, or with the id 0 to the position.
    void ChangeDirection(EntityId targetId, Vector3 targetPosition);
    void UpdateDirection(EntityId targetId, Vector3 targetPosition);  ///< if the skill has a direction

private:
    void OnTick(float) override;
    void OnRelease() override { StopPosTransfer(); }

    ActorStateComponent& GetStates() const;
    DisplayComponent& GetDisplay() const;
    SkillBaseStage* FindStage() const;
    PosTransferState& GetTransfer();
    void SetCasting(bool isCasting);

    Ptr<PosTransferState> m_PosTransfer;    // from its first use on
    const SkillCVO* m_Cast = nullptr;       // the last one
    const SkillCVO* m_Requested = nullptr;  // until the answer
    std::uint64_t m_LastSkillTime = 0;
    std::int64_t m_NextAttackTimestamp = 0;
    int m_CurrentSkillId = 0, m_AttackIntervalLevel = 0;
    double m_PreCastEnd = 0;
    bool m_IsCastSkill = false, m_IsBattleState = false;
};

}  // namespace halcyon
