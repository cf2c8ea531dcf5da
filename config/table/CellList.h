#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/Ptr.h"
#include "engine/object/Type.h"

namespace halcyon {

[[noreturn]] void ThrowOutsideCell(std::size_t index, std::size_t size);

/// What a list cell of a table holds; its items stand between `Separator`s. All copies share the items, and
/// nobody can change them. An empty list costs nothing. Scripts always get the same list (see ScriptRows.h).
template <class T, char Separator = '|'>
class CellList {
public:
    using value_type = T;

    CellList() = default;
    explicit CellList(std::vector<T> items) : m_Shared(Make<Shared>(std::move(items))) {}

    std::size_t size() const { return m_Shared ? m_Shared->items.size() : 0; }
    bool empty() const { return size() == 0; }
    /// Outside the list: an Error.
    const T& operator[](std::size_t index) const {
        if (index >= size()) [[unlikely]]
            ThrowOutsideCell(index, size());
        return m_Shared->items[index];
    }
    const T* begin() const { return m_Shared ? m_Shared->items.data() : nullptr; }
    const T* end() const { return begin() + size(); }

    /// Where the scripts' list is kept once they have asked for it.
    Ptr<Counted>& ForScripts() const {
        static Ptr<Counted>& forAllEmpty = *new Ptr<Counted>;
        return m_Shared ? m_Shared->forScripts : forAllEmpty;
    }

private:
    struct Shared final : Counted {
        explicit Shared(std::vector<T> items) : items(std::move(items)) {}
        const std::vector<T> items;
        Ptr<Counted> forScripts;
    };
    Ptr<Shared> m_Shared;
};

/// An id and how many of it, written "id:count".
struct IdCount {
    int id = 0;
    int count = 0;
    bool operator==(const IdCount&) const = default;
};
HALCYON_DESCRIBED(IdCount)

using ListInt = CellList<int>;
using ListFloat = CellList<float>;
using ListString = CellList<std::string>;
using ListIdCount = CellList<std::optional<IdCount>>;  // an item "-1" is none
using MatrixInt = CellList<CellList<int, ','>>;
using MatrixFloat = CellList<CellList<float, ','>>;
using MatrixString = CellList<CellList<std::string, ','>>;
using PairInt = CellList<int, ':'>;
using ListPairInt = CellList<PairInt>;

}  // namespace halcyon
