#pragma once

#include <cstdint>

#include "engine/object/Type.h"

namespace halcyon {

/// Ids for entities that only the client knows: 14 bits of the server's second, and a count within it.
class GameEntityIdContext {
    HALCYON_PLAIN(GameEntityIdContext)
    std::int64_t newId();

private:
    std::int64_t m_LastTime = 0;
    int m_Index = 0;
};

class GameEntityIDGenerator {
    HALCYON_PLAIN(GameEntityIDGenerator)
    static std::int64_t newDataId();
};

}  // namespace halcyon
