/*
 * Holds the data of one buff with its table rows, and starts and ends its show. InitBuff fills in
 * the data; Add starts the effect, the animation state and the emotion; Remove leaves the
 * animation, plays an ending and finishes in Release. Release by itself skips the ending. It
 * clears the owner and the rows, after which the type and group questions of BuffComponent pass
 * the buff over.
 */
#include "game/play/battle/BuffEntity.h"

#include <utility>

#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "config/table/ScriptRows.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/BuffEffect.h"
#include "game/play/battle/SkillDefine.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

BuffEntity::BuffEntity() = default;
BuffEntity::~BuffEntity() = default;

void BuffEntity::InitBuff(GameEntity& owner, const api::scene::SkillElement& element) {
    m_Owner = &owner;
    m_Id = element.buff_id();
    m_StaticId = element.element_id();
    m_ExpireTime = element.expire_time();
    m_Layer = element.layer();
    m_Active = element.active();
    m_BuffSourceId = element.buff_source_id();
    // The element id finds the level row, whose GroupId is the key of the element row. If either
    // is missing, the element row is null and the type is 0, yet the buff itself is kept.
    m_SkillElementLvCvo = GetTable<SkillElementLvCTable>().getByID(m_StaticId);
    const SkillElementCVO* row = m_SkillElementCvo =
        m_SkillElementLvCvo ? GetTable<SkillElementCTable>().getByID(m_SkillElementLvCvo->GroupId) : nullptr;
    m_ElementType = row ? SkillElementType::getType(row->BigType, row->SmallType) : 0;
}

void BuffEntity::Add() {
    GameEntity* owner = GetOwner();
    const SkillElementCVO* row = m_SkillElementCvo;
    // A buff that stops here has no effect object, but it stays in the list and, if it has rows,
    // still counts for the flags.
    if (!owner || !row || !ShowsEffectsOf(owner)) return;
    if (m_Effect) m_Effect->OnRemove();
    m_Effect = row->BuffType == SkillBuffType::BulletBuff ? Ptr<BuffEffect>(Make<BulletBuffEffect>(*this))
                                                          : Make<BuffEffect>(*this);
    // The extra Ptr keeps the effect alive during OnAdd, in case what it starts releases this buff
    // and empties m_Effect.
    Ptr<BuffEffect>(m_Effect)->OnAdd();
    if (!TableUtil::isEmptyString(row->elementContinueAction))
        owner->ChangeState(EntityStateName::BuffAnimationState, ToScriptItem(row));
    if (EmotionComponent* emotion = owner->Get<EmotionComponent>()) emotion->playEmotion(row->emoteId);
}

void BuffEntity::Remove() {
    GameEntity* owner = GetOwner();
    if (const SkillElementCVO* row = m_SkillElementCvo; row && owner) {
        const BuffComponent* buffs = owner->Get<BuffComponent>();
        // Leaves the state only if this buff's element is the one playing; the animation of
        // another element goes on.
        if (!TableUtil::isEmptyString(row->elementContinueAction) && buffs &&
            buffs->PlayingAnimationElement == row->Key)
            Leave<BuffAnimationState>(*owner);
        if (DisplayComponent* display = owner->Get<DisplayComponent>();
            display && display->IsShow() && ShowsEffectsOf(owner) &&
            !TableUtil::isEmptyString(row->elementEndEffect)) {
            const Ptr<XEffect> ending = CreateEffectOf(owner, ElementEffectPath(row->elementEndEffect), true);
            ending->hangEffect(display, nullptr, false);
            ending->SetDirection(AvatarUtil::FacingDir2WorldDir(display->GetFacingDir()));
        }
    }
    // Comes last, since the steps above need the owner and the rows.
    Release();
}

BuffEffect* BuffEntity::getBuffEffect() const {
    return m_Effect.Get();
}

void BuffEntity::Release() {
    // OnRemove runs while the owner is still set, because Hide reaches the owner's BuffComponent
    // through it to take the picture back. Emptying m_Effect first keeps a nested Release from
    // ending the effect twice. The id and the element type stay, as BuffComponent reports the type
    // afterwards.
    if (const Ptr<BuffEffect> effect = std::exchange(m_Effect, nullptr)) effect->OnRemove();
    m_Owner = nullptr;
    m_SkillElementCvo = nullptr;
    m_SkillElementLvCvo = nullptr;
    m_Layer = 0;
    m_Active = false;
}

HALCYON_DESCRIBE(BuffEntity) {
    using Self = BuffEntity;
    type.Constructor<>()
        .Property("id", &Self::GetId)
        .Property("staticId", &Self::GetStaticId)
        .Property("elementType", &Self::GetElementType)
        .Property("layer", &Self::GetLayer)
        .Property("active", &Self::IsActive)
        .Property("expireTime", &Self::GetExpireTime)
        .Property("buffSourceId", &Self::GetBuffSourceId)
        .Property("owner", &Self::GetOwner)
        .Property("skillElementCvo", &Self::GetSkillElementCvo)
        .Property("skillElementLvCvo", &Self::GetSkillElementLvCvo)
        .Property("IsCompleted", &Self::IsCompleted)
        .Method("getBuffEffect", &Self::getBuffEffect)
        .Method("InitBuff", &Self::InitBuff)
        .Method("Add", &Self::Add)
        .Method("Modify", &Self::Modify)
        .Method("Remove", &Self::Remove)
        .Method("Release", &Self::Release)
        .Method("Tick", &Self::Tick)
        .Method("Complete", &Self::Complete);
}

}  // namespace halcyon
