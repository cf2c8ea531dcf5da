/*
 * Counts requests for memory across the program and can call back on those of one thread. Under
 * AddressSanitizer a malloc hook reports them, otherwise replacements of operator new do; both end
 * in NoteAllocation. The count is shared by all threads, while the callback belongs to the thread
 * that set it.
 */
#include "engine/core/bench/Allocations.h"

#include <atomic>
#include <cstddef>
#include <utility>

static std::atomic<std::uint64_t> g_Allocations;
static thread_local void (*t_Watch)();

static void NoteAllocation() {
    // Relaxed is enough, as no other data is published through the count.
    g_Allocations.fetch_add(1, std::memory_order_relaxed);
    if (void (*const watch)() = std::exchange(t_Watch, nullptr)) {  // it may allocate itself
        watch();
        t_Watch = watch;
    }
}

void halcyon::WatchAllocations(void (*watch)()) {
    // Under the sanitizer this installs the hook, without which the watch would not be called.
    CountAllocations();
    t_Watch = watch;
}

#ifdef __SANITIZE_ADDRESS__
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, std::size_t),
                                                         void (*freed)(const volatile void*));

std::uint64_t halcyon::CountAllocations() {
    // A static local, so the hooks go in once, even if threads race to the first call.
    static const int installed = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, std::size_t) { NoteAllocation(); }, [](const volatile void*) {});
    static_cast<void>(installed);
    return g_Allocations.load(std::memory_order_relaxed);
}
#else
#include <cstdlib>
#include <new>

static void* Allocate(std::size_t size, std::size_t alignment = 1) {
    NoteAllocation();
    // aligned_alloc wants a multiple of the alignment: 100 bytes at 64 become 128. malloc may
    // answer null for 0 bytes, which Checked would take for a failure, hence at least 1.
    return alignment > alignof(std::max_align_t)
               ? std::aligned_alloc(alignment, (size + alignment - 1) / alignment * alignment)
               : std::malloc(size > 0 ? size : 1);
}
static void* Checked(void* memory) {
    if (!memory) throw std::bad_alloc();
    return memory;
}

// The standard array forms forward to these, so they are counted too.
void* operator new(std::size_t size) {
    return Checked(Allocate(size));
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    return Allocate(size);
}
void* operator new(std::size_t size, std::align_val_t alignment) {
    return Checked(Allocate(size, std::size_t(alignment)));
}
// Memory from malloc and from aligned_alloc both goes back through free, so the forms of delete
// need no distinction.
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::align_val_t) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t, std::align_val_t) noexcept {
    std::free(memory);
}

std::uint64_t halcyon::CountAllocations() {
    return g_Allocations.load(std::memory_order_relaxed);
}
#endif
