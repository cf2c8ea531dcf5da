/*
 * Applies one battle message to the entity that it names. ApplyEffectDetail finds the target,
 * looks the type up in kEffects and calls the row's function, which parses the bytes into the
 * message that its handler takes. The handlers first set the points to the totals in the message,
 * and then show the change with numbers, sounds and emotions where it is to be seen. Cooldowns and
 * charge points go to the BattleModule instead, and only for the own player.
 */
#include "game/play/world/EffectDetails.h"

#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/SettingTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Random.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {
namespace {

using namespace api::scene;

/// Empty, or "-1", for none.
std::string FindHitSound(const DamageActionNotify& damage) {
    // A miss comes first and has its own sound, whatever the element. No element, or one that is
    // not in the table, gives no sound.
    if (damage.miss()) return GetTable<FightBaseCTable>().getDodgeAudio();
    if (damage.skill_element_id() < 1) return {};
    const SkillElementCVO* element = FindElement(damage.skill_element_id());
    if (!element) return {};
    return damage.is_critical() ? element->criticalAudio : element->audioSingle;
}

void ShowNumber(GameEntity& target, const DamageActionNotify& damage) {
    // Scatters the numbers around the place over the head, so that several hits in a row do not
    // cover each other.
    Vector3 position = FloatDigitManager::GetOverHead(target);
    position.x += Random::Shared().Float(-0.7f, 0.8f);
    position.z += Random::Shared().Float(-0.5f, 1);
    GameEntity* attacker = Entities().GetEntity(damage.attacker_id());
    FloatDigitManager& numbers = *FloatDigitManager::GetInstance();
    // A miss that is also marked critical does not end here: it goes on and shows its value as a
    // critical number.
    if (damage.miss() && !damage.is_critical())
        return numbers.ShowSpecialState(FloatSpecialType::Miss, position, target.GetId(), &target, attacker);
    using enum FloatDigitType;
    // Critical is asked first, so a critical hit on the own player is shown as Critical and not as
    // Hurt.
    const FloatDigitType type = damage.is_critical() ? Critical : Entities().IsMaster(target) ? Hurt : Damage;
    numbers.ShowDamage(damage.val(), position, type, target.GetId(), &target, attacker, damage.skill_id(),
                       damage.seq());
}

void OnDamage(GameEntity& target, const DamageActionNotify& damage) {
    HPComponent& points = *target.Get<HPComponent>();
    // Set before the points, so that whatever follows from the new points finds the present
    // attacker.
    points.attackerId = damage.attacker_id();
    points.SetHp(damage.current_hp());
    // The points have changed by now; hidden damage, or a target whose effects are not to be
    // shown, loses only the display.
    if (damage.hide_damage() || !Entities().needShowStealthEffect(target)) return;

    ShowNumber(target, damage);
    // The emotion depends on the share of all points that the hit took: 50 of 200 gives 0.25. The
    // test for the maximum keeps this from dividing by zero.
    if (EmotionComponent* emotions = target.Get<EmotionComponent>(); emotions && points.GetMaxHp() > 0)
        emotions->CheckPlayHurtEmotion(float(damage.val()) / float(points.GetMaxHp()));
    if (AudioComponent* audio = target.Get<AudioComponent>()) audio->PlaySound(FindHitSound(damage));
    if (DisplayComponent* display = target.Get<DisplayComponent>()) display->OnHit();
}

// The message has both the new total and the amount healed. The total is always set, the amount is
// only for the number.
void OnHeal(GameEntity& target, const HealActionNotify& heal) {
    target.Get<HPComponent>()->SetHp(heal.current_hp());
    if (!heal.hide_heal() && Entities().needShowStealthEffect(target))
        FloatDigitManager::GetInstance()->ShowGain(heal.val(), FloatDigitType::Heal, target,
                                                   Entities().GetEntity(heal.caster_id()));
}

void OnRevive(GameEntity& target, const ReviveEntityActionNotify& revive) {
    target.Get<HPComponent>()->SetHp(revive.current_hp());
}

// A loss, and any change for somebody else, sets the points without a number. A change of 0 still
// shows one.
void OnChangeSp(GameEntity& target, const ChangeSpActionNotify& change) {
    target.Get<HPComponent>()->SetSp(change.current_val());
    if (change.val() >= 0 && Entities().IsMaster(target))
        FloatDigitManager::GetInstance()->ShowGain(change.val(), FloatDigitType::Sp, target);
}

// The maximum is passed together with the current points, in one call.
void OnChangeMaxHp(GameEntity& target, const ChangeMaxHpNotify& change) {
    target.Get<HPComponent>()->SetHp(change.hp(), change.maxhp());
}

void OnChangeMaxSp(GameEntity& target, const ChangeMaxSpNotify& change) {
    target.Get<HPComponent>()->SetSp(change.sp(), change.maxsp());
}

// Cooldowns are kept for the own player alone; those of others are dropped.
void OnCooldown(GameEntity& target, const SkillCDNotify& cooldown) {
    if (Entities().IsMaster(target))
        NeedModule<BattleModule>().addSkillCdTime(cooldown.skillid(), cooldown.endtime(),
                                                  cooldown.totalcdtime());
}

void OnChargePoints(GameEntity& target, const SkillChargePointNotify& charge) {
    if (Entities().IsMaster(target))
        NeedModule<BattleModule>().updateChargePointData(charge.skill_id(), charge.point(),
                                                         charge.last_recover_time());
}

// The type of the body is deduced from the handler. The parsed message lives only until the
// handler returns, so a handler must copy what it wants to keep.
template <class Body>
void Call(void (*handle)(GameEntity&, const Body&), GameEntity& target, std::string_view body) {
    handle(target, Protocol::Parse<Body>(body));
}

/// The handler's parameter says what the body is.
template <auto handle>
void With(GameEntity& target, std::string_view body) {
    // Gives each handler a function of the same signature, which kEffects can hold: With<OnHeal>
    // parses a HealActionNotify and calls OnHeal.
    Call(handle, target, body);
}

// A new type needs a handler and a row here. The row alone ties the type to its message, so the
// handler must take the one that is sent with that type.
constexpr struct {
    EffectDetailType type;
    void (*apply)(GameEntity& target, std::string_view body);
} kEffects[] = {
    {EFFECT_DETAIL_DAMAGE_NOTIFY, With<OnDamage>},
    {EFFECT_DETAIL_HEAL_NOTIFY, With<OnHeal>},
    {EFFECT_DETAIL_REVIVE_CREATURE, With<OnRevive>},
    {EFFECT_DETAIL_CHANGE_SP_NOTIFY, With<OnChangeSp>},
    {EFFECT_DETAIL_CHANGE_MAX_HP_NOTIFY, With<OnChangeMaxHp>},
    {EFFECT_DETAIL_CHANGE_MAX_SP_NOTIFY, With<OnChangeMaxSp>},
    {EFFECT_DETAIL_SKILL_CD_NOTIFY, With<OnCooldown>},
    {EFFECT_DETAIL_CHANGE_SKILL_CHARGE_POINT_NOTIFY, With<OnChargePoints>},
};

}  // namespace

// The body is parsed only after the target and the type are found, so the bytes of an unknown one
// are not looked at.
void ApplyEffectDetail(const EffectDetail& effect) {
    GameEntity* target = Entities().GetEntity(effect.target_id());
    if (!target) return;
    for (const auto& [type, apply] : kEffects)
        if (type == effect.type()) return apply(*target, effect.bin());
}

}  // namespace halcyon
