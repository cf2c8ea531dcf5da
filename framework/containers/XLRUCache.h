#pragma once

#include <list>
#include <unordered_map>

#include "engine/object/Callback.h"
#include "engine/object/Value.h"

namespace halcyon {

/// Values by key. Those not used for the longest time leave first, at most one per Add or Get.
class XLRUCache final : public Counted {
    HALCYON_CLASS(XLRUCache, Counted)
public:
    explicit XLRUCache(int size = 1);

    /// Asked before one leaves; false keeps it, as if it had just been used.
    using MayLeave = Callback<bool(const Value& key, const Value& value)>;
    void SetCacheDieCallback(MayLeave mayLeave) { m_MayLeave = std::move(mayLeave); }
    /// Keys in this list never leave and don't count. The list is held: later changes to it count too.
    void SetExceptList(const Value& keys) { m_Excepted = keys; }

    void Add(const Value& key, const Value& value);  ///< a key that is there keeps its value
    Value Get(const Value& key);
    void Remove(const Value& key);
    bool ContainsKey(const Value& key) const { return m_Entries.contains(key); }

private:
    struct Entry {
        Value value;
        std::list<Value>::iterator place;  // the end for keys that never leave
    };

    void MarkUsed(const Value& key, Entry& entry);
    void EvictOne();
    bool IsExcepted(const Value& key) const;

    const int m_Size;
    std::unordered_map<Value, Entry> m_Entries;
    std::list<Value> m_Keys;  // the one used last comes first
    MayLeave m_MayLeave;
    Value m_Excepted;
};

}  // namespace halcyon
