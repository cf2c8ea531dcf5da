#pragma once

#include <map>

#include "game/play/battle/indicators/SkillIndicator.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

struct SkillCVO;

/// The own player's aim with a skill: it shows the aid and the ring of the skill's range, finds the target
/// under the aim, and keeps both for the cast request, also after it is hidden.
class SkillIndicatorComponent final : public AbstractEntityComponent, public IDisplayObserver {
    HALCYON_PART(SkillIndicatorComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void ShowIndicator(int skillId);  ///< aimed at the default target; a missing row is an Error
    /// As the stick stands, or in the world's x and z; a length of 1 is the skill's range.
    void SetDirectionOrAim(Vector2 direction, bool worldSpace, bool isDefault);
    void SetEffective(bool isValid);  ///< off: the ring is red
    void HideIndicator();

    Vector3 GetTargetDir() const;  ///< from the caster to the aim
    GameEntity* GetAttackTarget() const { return m_AttackTarget.Get(); }
    bool IsAutoTarget() const { return m_IsAutoTarget; }  ///< the player has not aimed by hand
    const SkillIndicatorCVO* IndicatorCVO() const { return m_Row; }
    bool isShowing() const { return m_IsShow; }
    bool IsShowIndicator() const;  ///< the aid shows without a hand aim

    void ShowRange();  ///< of the job's normal attack, for a few seconds
    void HideRange();

    // The steps of opening and closing. Before the first skill they do nothing.
    void SetIndicator();  ///< the aid and the ring get the skill's ranges
    void SetDefaultDirection();
    void ShowSkillRange();
    void HideSkillRange();
    void UpdateFill(int) { m_Growth->Update(); }
    void StopFillTimer() { m_Growth->Stop(); }

private:
    void OnTick(float) override;
    void OnRelease() override;
    void OnDisplayJobUpdate(int jobId) override;

    DisplayComponent& GetDisplay() const;
    bool IsOfType(int selectionType) const;
    bool IsCatching() const;
    void AimAtPet(Vector3 point);
    void MakeRing(Ref<Transform>& ring);
    void SetSkillRangeShare(float share);

    int m_SkillId = 0;
    const SkillCVO* m_Skill = nullptr;
    const SkillIndicatorCVO* m_Row = nullptr;
    float m_AttackRange = 1;
    Vector3 m_TargetDir{0, 0, 1};
    Ref<GameEntity> m_AttackTarget;
    bool m_IsShow = false, m_IsAutoTarget = false, m_IsSkillRangeShow = false, m_IsRangeShow = false;
    double m_ShowRangeTime = 0;

    // From their first use on
    std::map<int, Ptr<SkillIndicator>> m_Aids;  // by selection type
    SkillIndicator* m_Aid = nullptr;
    Ref<Transform> m_SkillRing, m_JobRing;
    const Ptr<IndicatorGrowth> m_Growth = Make<IndicatorGrowth>();
};

}  // namespace halcyon
