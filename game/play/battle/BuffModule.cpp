/*
 * Passes each buff change on to the BuffComponent of the entity concerned and keeps no list of
 * buffs itself. Additions arrive through addBuff with the entity at hand, while the server's
 * remove message, registered in OnInit, names its target by id and ends in removeBuff. Both paths
 * hand the component's result to Announce, which raises the change event.
 */
#include "game/play/battle/BuffModule.h"

#include "api/client/message_id.pb.h"
#include "api/client/scene_battle.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/world/EntityModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

// A disabled component counts as none, so buffs are neither added to it nor removed from it.
BuffComponent* FindOpenBuffs(const GameEntity* entity) {
    auto* buffs = FindComponent<BuffComponent>(entity);
    return buffs && buffs->IsEnabled() ? buffs : nullptr;
}

}  // namespace

void BuffModule::OnInit() {
    RegistMessage(api::client::TO_CLIENT_BUFF_REMOVE_NOTIFY, &BuffModule::OnClientBuffRemoveNotify);
}

bool BuffModule::isBuff(const api::scene::SkillElement& element) const {
    return element.buff_id() != 0;
}

void BuffModule::addBuff(GameEntity& entity, const api::scene::SkillElement& element) {
    if (BuffComponent* buffs = FindOpenBuffs(&entity); buffs && isBuff(element))
        Announce(entity, buffs->addBuff(element));
}

void BuffModule::removeBuff(EntityId targetId, std::uint64_t buffId) {
    const GameEntity* target = Entities().GetEntity(targetId);
    if (BuffComponent* buffs = FindOpenBuffs(target)) Announce(*target, buffs->removeBuff(buffId));
}

// A null buff is a valid argument and raises nothing, so the callers pass on the component's
// result untested.
void BuffModule::Announce(const GameEntity& owner, const Ptr<BuffEntity>& buff) {
    if (buff && Entities().IsMaster(owner)) dispatchEvent(BuffEventDefine::On_Master_Buff_Change, buff);
}

void BuffModule::OnClientBuffRemoveNotify(const api::scene::BuffRemoveNotify& notify) {
    removeBuff(notify.target_id(), notify.buff_id());
}

BuffComponent* BuffModule::getMasterBuffComponent() const {
    return FindComponent<BuffComponent>(Entities().GetMaster());
}

HALCYON_DESCRIBE(BuffModule) {
    type.Constructor<>()
        .Method("isBuff", &BuffModule::isBuff)
        .Method("addBuff", &BuffModule::addBuff)
        .Method("removeBuff", &BuffModule::removeBuff)
        .Method("OnClientBuffRemoveNotify", &BuffModule::OnClientBuffRemoveNotify)
        .Method("getMasterBuffComponent", &BuffModule::getMasterBuffComponent);
}

}  // namespace halcyon
