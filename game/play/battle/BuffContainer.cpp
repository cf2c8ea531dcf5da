/*
 * Holds an entity's buffs and starts, refreshes, removes and releases them. Each way out takes the
 * buff from the list before ending it, so code that runs during the ending no longer finds it
 * there. A new buff goes the other way round: into the list, then started.
 */
#include "game/play/battle/BuffContainer.h"

#include <utility>

#include "api/client/scene_battle.pb.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffEffect.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {
constexpr int kMostBuffs = 200;  // each has its effects, and each change walks through all
}  // namespace

Ptr<BuffEntity> BuffContainer::addBuff(const api::scene::SkillElement& element) {
    GameEntity& owner = Need(m_Owner.Get(), "the owner of a buff");
    if (owner.IsRelease()) return nullptr;
    if (const Ptr<BuffEntity> known = getBuff(element.buff_id())) {
        // A refresh rewrites the data and tells the effect; Add is not run again, so the animation
        // and the emotion do not start anew. It works at the full count too, since the limit is
        // checked later.
        known->InitBuff(owner, element);
        if (const Ptr<BuffEffect> visual = known->getBuffEffect()) visual->OnMofify();
        return known;
    }
    if (GetCount() >= kMostBuffs)
        throw Error("Entity " + std::to_string(owner.GetId()) + " has too many buffs");
    const Ptr<BuffEntity> buff = Make<BuffEntity>();
    buff->InitBuff(owner, element);
    m_BuffList.push_back(buff);  // first: what it starts may remove it, or release its owner
    buff->Add();
    return buff;
}

Ptr<BuffEntity> BuffContainer::TakeOut(std::uint64_t buffId) {
    const Ptr<BuffEntity> buff = getBuff(buffId);
    // For an unknown id buff is null, which matches no entry.
    std::erase(m_BuffList, buff);
    return buff;
}

Ptr<BuffEntity> BuffContainer::removeBuff(std::uint64_t buffId) {
    const Ptr<BuffEntity> buff = TakeOut(buffId);
    if (buff) buff->Remove();
    return buff;
}

void BuffContainer::tick(float) {
    // Runs backwards and checks the size again, because a removal may take others with it: if, of
    // three buffs, the one at 2 takes another away, 1 is past the end and is skipped.
    for (std::size_t i = m_BuffList.size(); i-- > 0;)
        if (i < m_BuffList.size() && m_BuffList[i]->IsCompleted()) removeBuff(m_BuffList[i]->GetId());
}

void BuffContainer::Release() {
    for (const Ptr<BuffEntity>& buff : std::exchange(m_BuffList, {}))
        buff->Release();
}

BuffEntity* BuffContainer::getBuff(std::uint64_t buffId) const {
    return Find([&](const BuffEntity& buff) { return buff.GetId() == buffId; });
}

BuffEntity* BuffContainer::getBuffAt(int index) const {
    if (index < 0 || index >= GetCount()) throw Error("There is no buff at " + std::to_string(index));
    return m_BuffList[std::size_t(index)].Get();
}

HALCYON_DESCRIBE(BuffContainer) {
    type.Constructor<GameEntity&>()
        .Property("count", &BuffContainer::GetCount)
        .Method("addBuff", &BuffContainer::addBuff)
        .Method("removeBuff", &BuffContainer::removeBuff)
        .Method("tick", &BuffContainer::tick)
        .Method("Release", &BuffContainer::Release)
        .Method("getBuff", &BuffContainer::getBuff)
        .Method("getBuffAt", &BuffContainer::getBuffAt);
}

}  // namespace halcyon
