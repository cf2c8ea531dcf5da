/*
 * Gives the displays of entities their drawing order by depth. Entities are only noted when added;
 * Sort, run from Tick, drops those that are gone, reads the depths anew and numbers the rest.
 */
#include "game/play/world/SortedEntityList.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"
#include "framework/time/TickUtil.h"
#include "game/play/entity/Anchor.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

void SortedEntityList::AddEntity(GameEntity& entity) {
    // The depth is a placeholder, and the display is looked up in Sort, since it may come later
    // than the entity.
    m_Entries.push_back({0, entity.GetId(), &entity, &entity.GetAnchor()});
}

void SortedEntityList::RemoveEntity(GameEntity& entity) {
    std::erase_if(m_Entries, [&](const Entry& entry) { return entry.entity.Get() == &entity; });
}

void SortedEntityList::Tick() {
    if (TickUtil::IsFourRatioFrame()) Sort();
}

void SortedEntityList::Sort() {
    // This has to come first, because the anchor of an entity that is gone must not be read.
    std::erase_if(m_Entries, [](const Entry& entry) { return !entry.entity; });
    for (Entry& entry : m_Entries) {
        const float z = entry.anchor->position.z;
        // NaN would break the strict order that sorting requires.
        entry.depth = std::isnan(z) ? 0 : z;
        if (!entry.display) entry.display = entry.entity.Get()->Get<DisplayComponent>();
    }
    // Depths 5, 2 and 2 with ids 7, 9 and 3 give the order 7, 3, 9 and the places 1, 2, 3.
    const auto isBehind = [](const Entry& a, const Entry& b) {
        return a.depth != b.depth ? a.depth > b.depth : a.id < b.id;
    };
    if (!std::ranges::is_sorted(m_Entries, isBehind)) std::ranges::sort(m_Entries, isBehind);

    for (int place = 0; place < std::ssize(m_Entries); ++place)
        if (DisplayComponent* display = m_Entries[place].display) display->setSortingOrder(place + 1);
}

HALCYON_DESCRIBE(SortedEntityList) {
    type.Constructor<>()
        .Method("AddEntity", &SortedEntityList::AddEntity)
        .Method("RemoveEntity", &SortedEntityList::RemoveEntity)
        .Method("RemoveAll", &SortedEntityList::RemoveAll)
        .Method("Tick", &SortedEntityList::Tick);
}

}  // namespace halcyon
