#pragma once

#include <vector>

#include "framework/state/StateQueue.h"
#include "game/play/battle/BattleContext.h"
#include "game/play/battle/StageDelayEffect.h"
#include "game/play/fx/HeldSound.h"
#include "game/play/parts/states/EntityState.h"

namespace halcyon {

struct SkillIndicatorCVO;
struct SkillMainShowCVO;

/// One stage of a cast; its parameter is a BattleContext. It plays its main show for as long as the server
/// has said, by the server's clock, and then makes way for the next state in the queue.
class SkillBaseStage : public EntityState {
    HALCYON_CLASS(SkillBaseStage, EntityState)
public:
    /// Without a queue it takes that of its owner's states.
    explicit SkillBaseStage(GameEntity& owner, StateQueue* queue = nullptr)
        : Super(owner), m_StateQueue(queue) {}

    int getStagePassTime() const;  ///< milliseconds
    bool canBeInterrupt() const;
    bool moveInteruptSkill();  ///< ends the cast if that may be
    void notifyComplete();     ///< it ends at its next update
    void Complete();
    void GoToNextState();
    void playEffectDelay();

protected:
    void OnPrepare() override;
    void OnUpdate() override;
    virtual int GetLength(const api::scene::SkillStage& stage) const;

    Ptr<BattleContext> m_Context;  // only while it runs

private:
    void OnStateEnter() override;
    void OnStateExit() override;
    void OnRelease() override;

    ActorSkillComponent& GetSkills() const;
    DisplayComponent& GetDisplay() const;
    void playMainShow(int mainShowId);
    void PlayFirstAction();
    void PlayLoopAction();
    std::string AtAttackSpeed(const std::string& action) const;
    void StopShow(bool endsEffects);

    const Ref<StateQueue> m_StateQueue;
    std::shared_ptr<const api::scene::SkillStage> m_Stage;  // scripts may change the context
    const SkillMainShowCVO* m_MainShowCvo = nullptr;
    Vector3 m_Aim;
    std::uint64_t m_StartTime = 0;
    int m_TotalTime = 0;
    HeldSound m_Sound;
    std::vector<Ptr<StageDelayEffect>> m_DelayEffects;
};

class SingStage final : public SkillBaseStage {
    HALCYON_CLASS(SingStage, SkillBaseStage)
public:
    using Super::Super;
};

class CastStage final : public SkillBaseStage {
    HALCYON_CLASS(CastStage, SkillBaseStage)
public:
    using Super::Super;
};

class ChannelStage final : public SkillBaseStage {
    HALCYON_CLASS(ChannelStage, SkillBaseStage)
public:
    using Super::Super;

private:
    int GetLength(const api::scene::SkillStage&) const override { return 2000; }
};

/// A skill is charged. When the own player has held it to its limit, it is let go of or given up.
class FillStage final : public SkillBaseStage {
    HALCYON_CLASS(FillStage, SkillBaseStage)
public:
    using Super::Super;

private:
    void OnPrepare() override;
    void OnUpdate() override;

    const SkillIndicatorCVO* m_Charging = nullptr;  // until the limit is reached
};

}  // namespace halcyon
