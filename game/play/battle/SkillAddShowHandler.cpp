/*
 * Carries out the battle messages that create or end bullets, move entities and apply skill
 * elements. For elements, executeElements finds the target, remembers it for later executeElement
 * calls, and runs Execute on each element. Execute looks up the row and either hands the element
 * to the BuffModule or applies its effect and then shows the impact. The attacker travels along as
 * an id and is looked up only for the impact.
 */
#include "game/play/battle/SkillAddShowHandler.h"

#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/BuffModule.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/battle/bullets/BulletFactory.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/world/EntityModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

using namespace api::scene;

constexpr float kImpactDepth = 0.2f;  // below the target's surface

// The message carries both the new total, which is set for whichever target it is, and the change,
// which only decides on the floating digit. Losses show none; a change of 0 still passes the test.
void ChangeSp(GameEntity& target, const SpChangeElement& change) {
    target.Get<HPComponent>()->SetSp(change.sp());
    if (change.change() < 0 || !Entities().IsMaster(target)) return;
    FloatDigitManager::GetInstance()->ShowGain(change.change(), FloatDigitType::Sp, target);
}

// The two type columns of the row are joined into one id, so 6 and 1 give 60001, HitBack. A type
// not listed here does nothing, yet its impact is still shown by Execute.
void Apply(GameEntity& target, const SkillElement& element, const SkillElementCVO& row) {
    switch (SkillElementType::getType(row.BigType, row.SmallType)) {
        case SkillElementType::SpChangeDirect:
        case SkillElementType::SpChangeUnDirect:
            return ChangeSp(target, Protocol::Parse<SpChangeElement>(element.bin()));
        case SkillElementType::SkillChangeDirect:
            return NeedModule<BattleModule>().ReplaceSkillElementHandle(
                Protocol::Parse<SkillReplaceElement>(element.bin()));
        case SkillElementType::HitBack:
        case SkillElementType::DragForward:
            // A target without this component is simply not moved.
            if (ActorSkillComponent* skills = target.Get<ActorSkillComponent>())
                skills->startPosTransfer(element);
    }
}

// The emotion at the end depends on the same conditions as the effect: a hidden target, or effects
// switched off for this attacker, suppress both.
void ShowImpact(GameEntity& target, GameEntity* attacker, const SkillElementCVO& row) {
    DisplayComponent* display = target.Get<DisplayComponent>();
    if (!display || !display->IsShow() || !ShowsEffectsOf(attacker)) return;
    if (!TableUtil::isEmptyString(row.elementInstantEffect)) {
        const Ptr<XEffect> effect =
            CreateEffectOf(attacker, ElementEffectPath(row.elementInstantEffect), true);
        // An offset from the target towards the attacker, not a point in the world. With a scaled
        // radius of 1 the effect sits 0.8 from the centre, on the side that was hit.
        if (attacker && row.isUnderAttack)
            effect->SetPosition((attacker->GetDisplayPosition() - target.GetDisplayPosition()).Normalized() *
                                (display->GetVolumeScaledRadius() - kImpactDepth));
        effect->hangEffect(display, attacker);
    }
    if (EmotionComponent* emotions = target.Get<EmotionComponent>()) emotions->playEmotion(row.emoteId);
}

// Whether the target is released is asked anew for each element, since an earlier one of the same
// message may have changed that.
void Execute(GameEntity& target, const SkillElement& element, EntityId attackerId) {
    const SkillElementCVO* row = FindElement(element.element_id());
    if (!row || target.IsRelease()) return;
    // A buff goes to its module alone: neither Apply nor ShowImpact runs for it.
    if (BuffModule& buffs = NeedModule<BuffModule>(); buffs.isBuff(element))
        return buffs.addBuff(target, element);
    Apply(target, element, *row);
    // The attacker may be gone by now. A null one leaves the decision to the setting for other
    // players' effects.
    ShowImpact(target, Entities().GetEntity(attackerId), *row);
}

}  // namespace

void SkillAddShowHandler::playAddShow(const SkillAddShowNotify& notify) {
    // Guarded on its own, so that a bullet that fails does not cost the targets their elements.
    XLogger::Guard([&] { BulletFactory::CreateBulletByAddShowNotify(notify); });
    for (const SkillElementNotify& elements : notify.elements())
        executeElements(elements, notify.source_id());
}

void SkillAddShowHandler::playBullet(const CreateBulletNotify& notify) {
    BulletFactory::CreateBulletByBulltNotify(notify);
}

void SkillAddShowHandler::endBullet(const EndBulletNotify& notify) {
    BulletManager::RemoveBullet(notify.bullet_id());
}

void SkillAddShowHandler::playPosChangeAddShow(const PosChangeNotify& notify) {
    if (auto* skills = FindComponent<ActorSkillComponent>(notify.entity_id()))
        skills->startPosTransfer(notify);
}

void SkillAddShowHandler::executeElements(const SkillElementNotify& notify, EntityId attackerId) {
    GameEntity* target = Entities().GetEntity(notify.target_id());
    // Stored even when null, so that a later executeElement does nothing instead of hitting the
    // target of an earlier message.
    m_TargetEntity = target;
    if (!target) return;
    for (const SkillElement& element : notify.elements())
        XLogger::Guard([&] { Execute(*target, element, attackerId); });
}

// Not guarded, unlike the loop above: an Error reaches the caller.
void SkillAddShowHandler::executeElement(const SkillElement& element, EntityId attackerId) {
    if (GameEntity* target = m_TargetEntity.Get()) Execute(*target, element, attackerId);
}

HALCYON_DESCRIBE(SkillAddShowHandler) {
    using Self = SkillAddShowHandler;
    type.Constructor<>()
        .Method("init", &Self::init)
        .Method("playAddShow", &Self::playAddShow)
        .Method("playBullet", &Self::playBullet)
        .Method("endBullet", &Self::endBullet)
        .Method("playPosChangeAddShow", &Self::playPosChangeAddShow)
        .Method("executeElements", &Self::executeElements)
        .Method("executeElement", &Self::executeElement);
}

}  // namespace halcyon
