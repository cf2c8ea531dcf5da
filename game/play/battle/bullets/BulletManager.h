#pragma once

#include "game/play/battle/bullets/XBullet.h"

namespace halcyon {

/// Owns the bullets that the server has announced, and ticks them.
class BulletManager {
    HALCYON_PLAIN(BulletManager)

    /// It replaces one that has the same id, without a show. The id 0 is nobody's.
    static void AddBullet(std::uint64_t bulletId, Ptr<XBullet> bullet);
    static void RemoveBullet(std::uint64_t bulletId);  ///< with its disappear effect
    static void Tick();
    static void Clear();
    static int GetCount();  ///< a released one counts until the next tick
};

}  // namespace halcyon
