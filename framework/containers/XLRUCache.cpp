#include "framework/containers/XLRUCache.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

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
