#include "game/play/world/EffectDetails.h"

#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/SettingTables.h"
#include "config/table/ConfigUtil.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/HPComponent.h"

namespace halcyon {
namespace {

using namespace api::scene;

/// Empty, or "-1", for none.
[[maybe_unused]] std::string FindHitSound(const DamageActionNotify& damage) {
    if (damage.miss()) return GetTable<FightBaseCTable>().getDodgeAudio();
    if (damage.skill_element_id() < 1) return {};
    const SkillElementLvCVO* level = GetTable<SkillElementLvCTable>().getByID(damage.skill_element_id());
    const SkillElementCVO* element = level ? GetTable<SkillElementCTable>().getByID(level->GroupId) : nullptr;
    if (!element) return {};
    return damage.is_critical() ? element->criticalAudio : element->audioSingle;
}

void OnDamage(GameEntity& target, const DamageActionNotify& damage) {
    HPComponent& points = *target.GetHpComponent();
    points.attackerId = damage.attacker_id();
    points.SetHp(damage.current_hp());
    if (damage.hide_damage() || !Entities().needShowStealthEffect(target)) return;

    /* AWAIT(objects):
    if (EmotionComponent* emotions = target.GetEmotionComponent(); emotions && points.GetMaxHp() > 0)
        emotions->CheckHurtEmotion(float(damage.val()) / float(points.GetMaxHp()));
    */
    /* AWAIT(display): (and drop the [[maybe_unused]] above)
    if (AudioComponent* audio = target.GetAudioComponent())
        if (const std::string sound = FindHitSound(damage); !ConfigUtil::isEmptyString(sound))
    audio->PlayAudio(sound, false); if (DisplayComponent* display = target.GetDisplayComponent())
    display->OnHit();
    */
}

void OnHeal(GameEntity& target, const HealActionNotify& heal) {
    if (Entities().needShowStealthEffect(target)) target.GetHpComponent()->SetHp(heal.current_hp());
}

void OnRevive(GameEntity& target, const ReviveEntityActionNotify& revive) {
    target.GetHpComponent()->Revive();
    target.GetHpComponent()->SetHp(revive.current_hp());
}

void OnChangeSp(GameEntity& target, const ChangeSpActionNotify& change) {
    target.GetHpComponent()->SetSp(change.current_val());
}

void OnChangeMaxHp(GameEntity& target, const ChangeMaxHpNotify& change) {
    target.GetHpComponent()->SetHp(change.hp(), change.maxhp());
}

void OnChangeMaxSp(GameEntity& target, const ChangeMaxSpNotify& change) {
    target.GetHpComponent()->SetSp(change.sp(), change.maxsp());
}

template <class Body>
void Call(void (*handle)(GameEntity&, const Body&), GameEntity& target, std::string_view body) {
    handle(target, Protocol::Parse<Body>(body));
}

/// The handler's parameter says what the body is.
template <auto handle>
void With(GameEntity& target, std::string_view body) {
    Call(handle, target, body);
}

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
};

}  // namespace

void ApplyEffectDetail(const EffectDetail& effect) {
    GameEntity* target = Entities().GetEntity(effect.target_id());
    if (!target) return;
    for (const auto& [type, apply] : kEffects)
        if (type == effect.type()) return apply(*target, effect.bin());
}

}  // namespace halcyon
