#pragma once

#include <vector>

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// Who stands farther south is drawn later; of two at one depth, the one of the higher id.
class SortedEntityList final : public Counted {
    HALCYON_CLASS(SortedEntityList, Counted)
public:
    void AddEntity(GameEntity& entity);
    void RemoveEntity(GameEntity& entity);
    void RemoveAll() { m_Entries.clear(); }

    void Tick();  ///< sorts in every fourth frame
    void Sort();  ///< and gives the displays their places, from 1

private:
    struct Entry {
        float depth;
        EntityId id;
        Ref<GameEntity> entity;
        const Anchor* anchor;                 // both last as long as the entity
        DisplayComponent* display = nullptr;  // once it has one
    };
    std::vector<Entry> m_Entries;
};

}  // namespace halcyon
