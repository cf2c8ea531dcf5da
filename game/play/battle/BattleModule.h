#pragma once

#include <memory>
#include <unordered_map>

#include "game/play/battle/Cooldowns.h"
#include "game/play/battle/SkillAddShowHandler.h"
#include "game/play/battle/SkillCastQueue.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// The server decides every fight; the client aims, asks and shows. Here its word arrives and is handed on,
/// and here the own player's presses become requests. What is known of the own player outlasts the scenes,
/// but not the role. Its events are those of BattleEventDefine.
///
/// Between two scenes there is no own player: then operations do nothing, and questions answer false.
class BattleModule final : public GameBaseModule {
    HALCYON_CLASS(BattleModule, GameBaseModule)
public:
    using Replacement = std::shared_ptr<const api::scene::SkillReplaceElement>;

    // ---- Casting (CastRequests.cpp) ----

    /// A press, with aim and target from the indicator. True when it was sent or a walk has begun; false when
    /// it waits in the queue or lacks a target.
    bool RequestCastSkill(int skillId);
    /// Sends, unless operation is forbidden. The cast begins when the server announces it.
    void RequestCastSkill(int skillId, Vector3 targetPos, EntityId targetId, int lineId);
    void MoveToCastSkill(int skillId, Vector3 targetPos, EntityId targetId);  ///< walks to a locked target
    void AddCastQueueSkill(int skillId, Vector3 targetPos, Vector3 direction, EntityId targetId);
    void TryCastQueueSkill();
    void ClearCastQueue() { m_SkillCastQueue->clearQueue(); }  ///< at death, and with the scene
    bool RequestCapturePetSkill(int skillId);
    void CancelCapturePetSkill();
    void StopFillCast();  ///< lets go of a skill that is being charged
    void StopCastSkill();

    // ---- What the own player may do ----

    bool IsCastingSkill() const;
    bool IsPreCastSkill() const;  ///< a request waits for its answer
    bool CanBeInterrupt() const;
    bool IsNormalSkillAndInCd(int skillId) const;
    bool IsForbidCastSkill(int skillId) const;  ///< by a buff, like the next
    bool IsForbidCastSkillBySkillCastType(int skillCastType) const;
    bool needShowSkillFailTip(const api::scene::CastSkillFailedResponse& response) const;

    // ---- Cooldowns and charge points. Only addSkillCdTime and updateChargePointData raise events. ----

    void TakeSkillState(const api::scene::ScenePrepareResponse& response);
    void addSkillGroupCdTime(int skillGroupId, std::uint64_t endTime, int lastTime);
    void addSkillCdTime(int skillId, std::uint64_t endTime, int lastTime);
    SkillCD* GetSkillCdDataByGroup(int skillGroup) const { return m_Role.cooldowns.Find(skillGroup); }
    SkillCD* GetSkillCdData(int skillId) const;
    int getSkillCdTime(int skillId) const;  ///< milliseconds left, of its own cooldown
    bool isSkillInCd(int skillId) const;    ///< its own, or the global one
    void setGlobalCD(int skillId, std::uint64_t startTime);
    std::uint64_t GetGlobalCDEndTime() const { return m_Role.cooldowns.globalEndTime; }

    void setChargePointData(int skillId, int point, std::uint64_t lastRecoverTime);
    void updateChargePointData(int skillId, int point, std::uint64_t lastRecoverTime);
    SkillChargePointVo* getChargePointData(int skillId) const { return m_Role.cooldowns.FindPoints(skillId); }

    // ---- The rest of the own player's state ----

    void SetAutoFight(bool isAuto);  ///< the server moves the player meanwhile
    bool IsAutoFight() const { return m_Role.isAutoFight; }
    void SetAttribute(int attrId, float value) { m_Role.attributes[attrId] = value; }
    float GetAttribute(int attrId) const;
    /// A second replacement of one skill is logged and refused.
    void ReplaceSkillElementHandle(const api::scene::SkillReplaceElement& record);
    Replacement getReplaceSkill(int skillId) const;
    bool GetSkillSwitchState(int skillId) const;
    void ForgetRole() { m_Role = {}; }
    // A note of the scripts
    void setIndicatorCancel(bool cancel) { m_IsIndicatorCancel = cancel; }
    bool IsIndicatorCancel() const { return m_IsIndicatorCancel; }

private:
    void OnInit() override;

    void OnCastSkillNotify(const api::scene::CastSkillNotify& notify);
    void OnCastSkillFailedResponse(const api::scene::CastSkillFailedResponse& response);
    void OnSkillAddShowNotify(const api::scene::SkillAddShowNotify& notify);
    void OnSkillElementNotify(const api::scene::SkillElementNotify& notify);
    void OnCreateBulletNotify(const api::scene::CreateBulletNotify& notify);
    void OnEndBulletNotify(const api::scene::EndBulletNotify& notify);
    void OnTrapStatusChangeNotify(const api::scene::AoiTrapStatusChangeNotify& notify);
    void OnPosChangeNotify(const api::scene::PosChangeNotify& notify);
    void OnSkillInteruptNotify(const api::scene::SkillInterruptNotify& notify);
    void OnSkillStageCompleteNotify(const api::scene::SkillStageCompleteNotify& notify);
    void OnBattleAttrNotify(const api::scene::BattleAttrNotify& notify);
    void OnReboundLineNotify(const api::scene::ReboundLineNotify& notify);
    void OnCastSwitchSkillNotify(const api::scene::CastSwitchSkillNotify& notify);
    void OnSkillCastResponse(int code, const Value& param);

    bool IsReadyFor(int skillId) const;

    const Ptr<SkillAddShowHandler> m_AddShows = Make<SkillAddShowHandler>();
    const Ptr<SkillCastQueue> m_SkillCastQueue = Make<SkillCastQueue>();
    struct {
        Cooldowns cooldowns;
        std::unordered_map<int, float> attributes;
        std::unordered_map<int, Replacement> replacements;  // by the skill that is replaced
        std::unordered_map<int, bool> switchStates;         // by skill group
        bool isAutoFight = false;
    } m_Role;
    bool m_IsIndicatorCancel = false;
};

}  // namespace halcyon
