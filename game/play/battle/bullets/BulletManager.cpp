/*
 * Keeps each added bullet in g_Bullets, where they are ticked in the order they came, and those
 * with an id also in g_BulletsById for removal by id. A bullet that ends on its own stays in the
 * list until Tick, having ticked them all, finds it released; FreeId then clears its id.
 */
#include "game/play/battle/bullets/BulletManager.h"

#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

struct Entry {
    Ptr<XBullet> bullet;
    std::uint64_t id;  // as it was added: scripts may write the bullet's own
};

std::vector<Entry>& g_Bullets = *new std::vector<Entry>;
auto& g_BulletsById = *new std::unordered_map<std::uint64_t, Ptr<XBullet>>;

/// Unless a newer bullet has taken it.
void FreeId(const Entry& entry) {
    const auto found = g_BulletsById.find(entry.id);
    if (found != g_BulletsById.end() && found->second == entry.bullet) g_BulletsById.erase(found);
}

}  // namespace

void BulletManager::AddBullet(std::uint64_t bulletId, Ptr<XBullet> bullet) {
    if (!bullet) return XLogger::LogError("BulletManager CannotAdd Null Bullet");
    g_Bullets.push_back({bullet, bulletId});
    if (bulletId == 0) return;
    // The replaced bullet stays in g_Bullets until the next sweep, where FreeId sees the newer one
    // under this id and leaves it.
    if (const Ptr<XBullet> older = std::exchange(g_BulletsById[bulletId], bullet); older && older != bullet) {
        older->BulletId = 0;
        older->Release();
    }
}

void BulletManager::RemoveBullet(std::uint64_t bulletId) {
    // extract frees the id before Complete runs; the list goes on ticking the bullet until it is
    // released. An unknown id does nothing.
    if (const auto entry = g_BulletsById.extract(bulletId)) entry.mapped()->Complete();
}

void BulletManager::Tick() {
    // An effect that wakes may run a script, which may add or clear bullets.
    for (std::size_t i = 0; i < g_Bullets.size(); ++i) {
        // The copy keeps the bullet alive while it ticks, also if the vector grows or is cleared.
        const Ptr<XBullet> bullet = g_Bullets[i].bullet;
        bullet->Tick();
    }
    std::erase_if(g_Bullets, [](const Entry& entry) {
        if (entry.bullet->IsReleased()) FreeId(entry);
        return entry.bullet->IsReleased();
    });
}

void BulletManager::Clear() {
    g_BulletsById.clear();
    for (const Entry& entry : std::exchange(g_Bullets, {}))
        entry.bullet->Release();
}

int BulletManager::GetCount() {
    return int(g_Bullets.size());
}

HALCYON_DESCRIBE(BulletManager) {
    type.Method("AddBullet", &AddBullet)
        .Method("RemoveBullet", &RemoveBullet)
        .Method("Tick", &Tick)
        .Method("Clear", &Clear)
        .Method("GetCount", &GetCount);
}

}  // namespace halcyon
