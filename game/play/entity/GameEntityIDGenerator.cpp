#include <cstdint>

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeUtil.h"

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

namespace {

constexpr int MAX_INDEX = 0x3FFF;
constexpr std::int64_t TIME_MASK = 0xFFFFFFFC0000;
constexpr int kTimeShift = 18;

}  // namespace

std::int64_t GameEntityIdContext::newId() {
    const auto now = std::int64_t(TimeUtil::GetServerTs());
    if (now > m_LastTime) {
        m_LastTime = now;
        m_Index = 0;
    } else if (++m_Index > MAX_INDEX) {  // the clock stands still within a frame: it borrows the next second
        XLogger::LogError("new too many objectId in one millisecond");
        ++m_LastTime;
        m_Index = 0;
    }
    return (std::int32_t(std::uint32_t(m_LastTime) << kTimeShift) & TIME_MASK) | m_Index;
}

std::int64_t GameEntityIDGenerator::newDataId() {
    static GameEntityIdContext context;
    return context.newId();
}

HALCYON_DESCRIBE(GameEntityIdContext) {
    type.Constructor<>()
        .Constant("MAX_INDEX", MAX_INDEX)
        .Constant("TIME_MASK", TIME_MASK)
        .Constant("SERVER_MASK", std::int64_t(0xFFF) << 48)  // these three are of ids that servers make
        .Constant("MAX_DATA_SEED", 4095)
        .Constant("NONE_DATA_SEED", std::int64_t(0x6000000000000000))
        .Method("newId", &GameEntityIdContext::newId);
}

HALCYON_DESCRIBE(GameEntityIDGenerator) {
    type.Method("newDataId", &GameEntityIDGenerator::newDataId);
}

}  // namespace halcyon
