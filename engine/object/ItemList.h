#pragma once

#include <vector>

namespace halcyon {

class Value;

/// What a script hands over as a list, to be read or filled: one of ours, or a table of its own, which counts
/// from 1. Members take it like an object: `ItemList&` must be there, `ItemList*` may be missing.
class ItemList {
public:
    virtual std::vector<Value> GetItems() = 0;
    virtual void Clear() = 0;
    virtual void Add(const Value& item) = 0;

protected:
    ~ItemList() = default;
};

}  // namespace halcyon
