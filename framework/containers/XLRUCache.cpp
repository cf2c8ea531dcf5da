#include <algorithm>
#include <list>
#include <unordered_map>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/object/Callback.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Value.h"
#include "framework/log/XLogger.h"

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

XLRUCache::XLRUCache(int size) : m_Size(size) {
    if (size < 1) XLogger::LogError(Format("Cache size {0} is invalid", size));
}

void XLRUCache::Add(const Value& key, const Value& value) {
    if (!key.IsSameKey(key)) throw Error(key.ToString() + " cannot be a key");  // not a number
    auto [found, isNew] = m_Entries.try_emplace(key, Entry{value, m_Keys.end()});
    MarkUsed(key, found->second);
    EvictOne();
}

Value XLRUCache::Get(const Value& key) {
    auto found = m_Entries.find(key);
    if (found == m_Entries.end()) return {};
    Value value = found->second.value;
    MarkUsed(key, found->second);
    EvictOne();
    return value;
}

void XLRUCache::Remove(const Value& key) {
    auto found = m_Entries.find(key);
    if (found == m_Entries.end()) return;
    if (found->second.place != m_Keys.end()) m_Keys.erase(found->second.place);
    m_Entries.erase(found);
}

void XLRUCache::MarkUsed(const Value& key, Entry& entry) {
    if (IsExcepted(key)) return;
    if (entry.place == m_Keys.end())
        entry.place = m_Keys.insert(m_Keys.begin(), key);
    else
        m_Keys.splice(m_Keys.begin(), m_Keys, entry.place);
}

void XLRUCache::EvictOne() {
    if (int(m_Keys.size()) <= m_Size) return;
    const Value key = m_Keys.back();
    auto found = m_Entries.find(key);
    if (!m_MayLeave || m_MayLeave(key, Value(found->second.value))) {  // it may change the cache
        Remove(key);
    } else if (found = m_Entries.find(key); found != m_Entries.end()) {
        MarkUsed(key, found->second);
    }
}

bool XLRUCache::IsExcepted(const Value& key) const {
    if (auto* table = m_Excepted.As<ScriptTable>()) return std::ranges::count(table->GetItems(), key) > 0;
    if (auto* list = m_Excepted.As<ValueList>()) return std::ranges::count(list->items, key) > 0;
    return false;
}

HALCYON_DESCRIBE(XLRUCache) {
    type.Constructor<int>()
        .Method("SetCacheDieCallback", &XLRUCache::SetCacheDieCallback)
        .Method("SetExceptList", &XLRUCache::SetExceptList)
        .Method("Add", &XLRUCache::Add)
        .Method("Get", &XLRUCache::Get)
        .Method("Remove", &XLRUCache::Remove)
        .Method("ContainsKey", &XLRUCache::ContainsKey);
}

}  // namespace halcyon
