#pragma once

#include <vector>

#include "game/play/battle/BuffEntity.h"

namespace halcyon {

/// The buffs of one entity, in the order in which they first came. There are never many.
class BuffContainer final : public Counted {
    HALCYON_CLASS(BuffContainer, Counted)
public:
    explicit BuffContainer(GameEntity& owner) : m_Owner(&owner) {}

    /// One whose id is known is refreshed in its place. A released owner takes none.
    Ptr<BuffEntity> addBuff(const api::scene::SkillElement& element);
    Ptr<BuffEntity> TakeOut(std::uint64_t buffId);  ///< the caller ends it
    Ptr<BuffEntity> removeBuff(std::uint64_t buffId);
    void tick(float deltaTime);  ///< removes those that are completed
    void Release();              ///< all go without a show

    BuffEntity* getBuff(std::uint64_t buffId) const;
    BuffEntity* getBuffAt(int index) const;  ///< outside the list: an Error
    int GetCount() const { return int(m_BuffList.size()); }
    const std::vector<Ptr<BuffEntity>>& GetBuffs() const { return m_BuffList; }

    /// The first that passes the test, or nothing.
    template <class Test>
    BuffEntity* Find(const Test& test) const {
        for (const Ptr<BuffEntity>& buff : m_BuffList)
            if (test(*buff)) return buff.Get();
        return nullptr;
    }

private:
    const Ref<GameEntity> m_Owner;
    std::vector<Ptr<BuffEntity>> m_BuffList;
};

}  // namespace halcyon
