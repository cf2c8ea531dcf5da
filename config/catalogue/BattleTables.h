#pragma once

#include "config/catalogue/Naming.h"
#include "config/table/ClientCTable.h"

// Skills, what a cast shows, skill elements (buffs) and everything that fights. A cast names a SkillLv row,
// which leads to its Skill and from there to its SkillIndicator; an element names a SkillElementLv row, which
// leads to its SkillElement.
namespace halcyon {

/// The key is the skill id of cast requests and cooldowns.
struct SkillLvCVO final : CVO {
    HALCYON_ROW(SkillLvCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(int, SkillGroup, "skill:{0}");
    COLUMN(ListIdCount, CastConsumeItem);  ///< what a cast uses up; to catch a pet, the first one is the ball
};

struct SkillCVO final : CVO {
    HALCYON_ROW(SkillCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, SkillCastType);  ///< 0 is the normal attack
    COLUMN(int, SkillType);
    COLUMN_NAMING(int, IndicatorId, "skillIndicator:{0}");
    COLUMN(bool, ActionFollowRevolve);
    COLUMN(bool, DamageIsAdd);
    COLUMN(int, DamageAddInterval);  ///< ms that the number with the damage of a whole cast stays
    COLUMN(int, moveAllow);          ///< while casting: 0 or less no movement, 2 without turning
    COLUMN(bool, isPosChangeSkill);
    COLUMN(bool, changePosition);
    COLUMN(bool, withGlobalCD);
};

/// How a skill is aimed, and at whom.
struct SkillIndicatorCVO final : CVO {
    HALCYON_ROW(SkillIndicatorCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, IndicatorType);  ///< the shape
    /// Attack range; range of the area, or above 0 if a target is needed.
    COLUMN(ListFloat, IndicatorParameter);
    COLUMN(ListInt, FillParameter);  ///< of skills that charge: see the getters below
    COLUMN(ListInt, TargetType);
    COLUMN(int, TargetSurviveType);
    COLUMN(ListIdCount, ConditionFilter);
    COLUMN(bool, IsAttack);
    COLUMN(bool, IsShowAttackRange);
    COLUMN(float, SearchEnemyRange);

    float getAttackRange() const { return GetIndicator(0); }
    float getAreaRange() const { return IndicatorType >= 2 && IndicatorType <= 4 ? GetIndicator(1) : 0; }
    bool isNeedTarget() const { return IndicatorType == 0 && GetIndicator(1) > 0; }
    bool isSearchTarget() const { return SearchEnemyRange > 0; }

    bool isCanFill() const { return !FillParameter.empty() && FillParameter[0] != -1; }
    int getFillTime() const { return GetFill(0); }  ///< ms, like the next
    int getFillMaxTime() const { return GetFill(1); }
    int getFillMinPercent() const { return GetFill(2); }  ///< in 0.001 %, like the next
    int getFillMaxPercent() const { return GetFill(3); }
    int getFillMaxOperation() const { return GetFill(4); }

private:
    float GetIndicator(std::size_t i) const {
        return i < IndicatorParameter.size() ? IndicatorParameter[i] : 0;
    }
    int GetFill(std::size_t i) const { return i < FillParameter.size() ? FillParameter[i] : 0; }
};

/// What the caster shows during one stage of a cast.
struct SkillMainShowCVO final : CVO {
    HALCYON_ROW(SkillMainShowCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, ActionDelay);  ///< ms
    COLUMN(std::string, OnceActionName);
    COLUMN(std::string, LoopActionName);
    COLUMN(float, ActionRate);
    COLUMN(int, EffectDelay);  ///< ms
    COLUMN_NAMING(ListString, EffectName, Naming::SkillEffect);
    COLUMN(bool, EffectTimeFollow);
    COLUMN(bool, EffectFollowRevolve);
    COLUMN(std::string, idleLowerActionName);
    COLUMN(ListFloat, cameraProjectionSizeChange);  ///< a close-up if there are four: view size, duration...
    COLUMN(ListIdCount, uiEffect);
    COLUMN_NAMING(std::string, uiEffectTxt, Naming::Text);
    COLUMN(std::string, uiEffectAction);
    COLUMN(ListFloat, emoteId);  ///< an emotion if there are three: delay in seconds, its id, duration
    COLUMN_NAMING(std::string, audioContinuou, Naming::Sound);
    COLUMN_NAMING(std::string, audioSingle, Naming::Sound);
    COLUMN(std::string, mountAction);
    COLUMN(std::string, mountOnceAction);
    COLUMN(std::string, mountLoopAction);
};

/// What else a cast brings into the scene: bullets, warning areas, traps, triggers, rebound lines.
struct SkillAddShowCVO final : CVO {
    HALCYON_ROW(SkillAddShowCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, AddType);
    COLUMN(ListInt, AddParameter);  ///< what they mean depends on the type
    COLUMN_NAMING(std::string, EffectName, "Effect/SkillEffect/{0}.prefab|Effect/TrapEffect/{0}.prefab");
    COLUMN(std::optional<IdCount>, ShakeScreen);  ///< a camera shake and its duration
    COLUMN(Vector3, bulletTypeOffset);
    COLUMN(float, bulletShrinkParameter);
    COLUMN_NAMING(std::string, audioContinuou, Naming::Sound);
    COLUMN_NAMING(std::string, audioSingle, Naming::Sound);
    COLUMN(ListInt, bulletCurve);
    COLUMN(bool, orientationFollow);
    COLUMN_NAMING(std::string, effectEndName, Naming::SkillEffect);
    COLUMN(float, effectZoomRatio);
};

/// Buffs and whatever else a skill does to its target.
struct SkillElementCVO final : CVO {
    HALCYON_ROW(SkillElementCVO)
    COLUMN(int, Key);
    COLUMN(int, BigType);
    COLUMN(int, SmallType);  ///< within the big type
    COLUMN(int, BuffType);
    COLUMN_NAMING(std::string, elementInstantEffect, Naming::ElementEffect);  ///< when it is applied
    COLUMN_NAMING(std::string, elementContinueEffect, Naming::ElementEffect);
    COLUMN_NAMING(std::string, elementLineEffect, Naming::ElementEffect);
    COLUMN_NAMING(std::string, ElementShader, "Effect/ElementEffect/{0}.png");
    COLUMN(ListFloat, emoteId);  ///< as in SkillMainShowCVO, but of the target
    COLUMN(ListString, elementParameter);
    COLUMN(bool, isVolumeAdaptive);  ///< the effect grows with the target
    COLUMN_NAMING(std::string, audioContinuou, Naming::Sound);
    COLUMN_NAMING(std::string, audioSingle, Naming::Sound);
    COLUMN_NAMING(std::string, criticalAudio, Naming::Sound);
    COLUMN(std::string, elementContinueAction);
    COLUMN(std::string, elementLowerAction);
    COLUMN(std::string, elementMountAction);
    COLUMN(bool, isUnderAttack);
    COLUMN_NAMING(std::string, elementEndEffect, Naming::ElementEffect);
};

/// The key is the element id of the server's messages.
struct SkillElementLvCVO final : CVO {
    HALCYON_ROW(SkillElementLvCVO)
    COLUMN(int, Key);
    COLUMN_NAMING(int, GroupId, "skillElement:{0}");
    COLUMN(int, maxLayer);
};

/// Monsters and others that fight. The key is the static id that the server shows them with.
struct FightObjectCVO final : CVO {
    HALCYON_ROW(FightObjectCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, GroupId);
    COLUMN(int, ObjectType);
    COLUMN_NAMING(std::string, ObjectName, Naming::Text);
    COLUMN_NAMING(std::string, ObjectModel, Naming::Monster);
    COLUMN(int, Size);
    COLUMN(float, VolumeRadius);
    COLUMN(float, CastCenterPos);  ///< how far north of its position it fights, scaled with the model
    COLUMN_TITLED(ListFloat, deathAnimParam, "objectDeathParam");
    COLUMN(bool, isPlayDieAnim);
    COLUMN_NAMING(ListString, birthEffect, Naming::CommonEffect);
    COLUMN_NAMING(ListString, deathEffect, Naming::CommonEffect);
    COLUMN(ListInt, hpBarsNum);
    COLUMN(bool, isStatic);  ///< never turns
    COLUMN_NAMING(std::string, birthAudio, Naming::Sound);
    COLUMN_NAMING(std::string, runAudio, Naming::Sound);
    COLUMN(bool, runAudioLoop);
    COLUMN_NAMING(std::string, deathAudio, Naming::Sound);
    COLUMN(bool, isPlayBirthAnim);
    COLUMN_NAMING(int, petId, "pet:{0}");  ///< what it becomes when it is caught

    /// How near a player must be to see its health on the screen.
    int getShowHpBarRange() const { return hpBarsNum.size() > 1 ? hpBarsNum[1] : 1; }
};

/// How the server counts a battle attribute.
struct PropertyCVO final : CVO {
    HALCYON_ROW(PropertyCVO)
    COLUMN(int, key);
    COLUMN(std::string, type);   ///< "float": in thousandths
    COLUMN(bool, ifPercentage);  ///< in 0.001 %, whatever the type
};

using SkillLvCTable = ClientCTable<SkillLvCVO>;
using SkillCTable = ClientCTable<SkillCVO>;
using SkillIndicatorCTable = ClientCTable<SkillIndicatorCVO>;
using SkillMainShowCTable = ClientCTable<SkillMainShowCVO>;
using SkillAddShowCTable = ClientCTable<SkillAddShowCVO>;
using SkillElementCTable = ClientCTable<SkillElementCVO>;
using SkillElementLvCTable = ClientCTable<SkillElementLvCVO>;
using FightObjectCTable = ClientCTable<FightObjectCVO>;
using PropertyCTable = ClientCTable<PropertyCVO>;

}  // namespace halcyon
