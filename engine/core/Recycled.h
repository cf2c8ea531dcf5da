#pragma once

#include <cstddef>
#include <new>

namespace halcyon {

/// A base for a final class whose objects come and go in every frame: the memory of one that is deleted
/// serves the next. Under the address sanitizer it does nothing, so that a late use is still found.
template <class Final>
class Recycled {
#ifndef __SANITIZE_ADDRESS__
public:
    static void* operator new(std::size_t size) {
        Spare* const spare = s_Spares;
        if (!spare) return ::operator new(size);
        s_Spares = spare->next;
        return spare;
    }
    static void operator delete(void* memory) {
        s_Spares = ::new (memory) Spare{s_Spares};
    }

private:
    struct Spare {
        Spare* next;
    };
    static inline thread_local Spare* s_Spares = nullptr;
#endif
};

}  // namespace halcyon
