#include "engine/object/ObjectMemory.h"

#include <array>
#include <cassert>
#include <limits>
#include <new>
#include <utility>

#include "engine/object/Object.h"
#include "engine/platform/MainThread.h"

namespace halcyon {
namespace {

constexpr std::size_t kStep = 16, kBlock = 64 << 10;
#ifdef __SANITIZE_ADDRESS__
constexpr std::size_t kLargest = 0;  // a late use is found only in memory that serves nobody else
#else
constexpr std::size_t kLargest = 2048;
#endif

/// The memory for one size. Before each object lies its slot, which stays when the object goes.
struct Row {
    struct Spare {
        Spare* next;
    };
    Spare* spares = nullptr;
    std::byte *rest = nullptr, *end = nullptr;  // of the latest block
};

Row& RowOf(std::size_t size) {
    static std::array<Row, kLargest / kStep + 1> rows;
    assert(MainThread::IsCurrent());
    return rows[(size + kStep - 1) / kStep];
}

void* g_Latest = nullptr;  // until its object is made

}  // namespace

void* Object::operator new(std::size_t size) {
    if (size > kLargest) return ::operator new(size);
    Row& row = RowOf(size);
    if (row.spares) return g_Latest = std::exchange(row.spares, row.spares->next);

    const std::size_t step = sizeof(ObjectSlot) + (size + kStep - 1) / kStep * kStep;
    if (std::size_t(row.end - row.rest) < step) {
        row.rest = static_cast<std::byte*>(::operator new(kBlock));
        row.end = row.rest + kBlock;
    }
    return g_Latest = ::new (std::exchange(row.rest, row.rest + step)) ObjectSlot + 1;
}

void Object::operator delete(void* memory, std::size_t size) {
    if (size > kLargest) return ::operator delete(memory);
    Row& row = RowOf(size);
    row.spares = ::new (memory) Row::Spare{row.spares};
}

ObjectSlot* FindSlotBeside(Object* made) {
    if (std::exchange(g_Latest, nullptr) != made) return nullptr;
    ObjectSlot* slot = reinterpret_cast<ObjectSlot*>(made) - 1;
    if (slot->generation == std::numeric_limits<std::uint32_t>::max()) return nullptr;  // it has run out
    slot->object = made;
    return slot;
}

}  // namespace halcyon
