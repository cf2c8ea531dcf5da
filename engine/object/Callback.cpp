/*
 * Copies, moves, compares and hashes callbacks without knowing their signature. A non-null
 * `m_Held` stands for one holder on that object: copying adds one, moving hands it over, and the
 * destructor takes it off.
 */
#include "engine/object/Callback.h"

namespace halcyon {

CallbackBase::CallbackBase(const CallbackBase& other)
    : m_Invoke(other.m_Invoke),
      m_Target(other.m_Target),
      m_Held(other.m_Held),
      m_BoundWeakly(other.m_BoundWeakly) {
    std::memcpy(m_Operation, other.m_Operation, kOperationSize);
    if (m_Held) m_Held->AddHolder();
}

// Leaves `other` unset and holding nothing, so its destructor takes no holder off.
CallbackBase::CallbackBase(CallbackBase&& other) noexcept
    : m_Invoke(std::exchange(other.m_Invoke, nullptr)),
      m_Target(other.m_Target),
      m_Held(std::exchange(other.m_Held, nullptr)),
      m_BoundWeakly(other.m_BoundWeakly) {
    std::memcpy(m_Operation, other.m_Operation, kOperationSize);
}

// `other` is already a copy or a moved value, so assigning to itself works. It leaves with the old
// contents and releases them.
CallbackBase& CallbackBase::operator=(CallbackBase other) noexcept {
    std::swap(m_Invoke, other.m_Invoke);
    std::swap(m_Operation, other.m_Operation);
    std::swap(m_Target, other.m_Target);
    std::swap(m_Held, other.m_Held);
    std::swap(m_BoundWeakly, other.m_BoundWeakly);
    return *this;
}

// Adding first keeps the object alive when it is the one already held.
void CallbackBase::Hold(Counted* object) {
    object->AddHolder();
    if (m_Held) m_Held->RemoveHolder();
    m_Held = object;
}

bool CallbackBase::operator==(const CallbackBase& other) const {
    const std::equal_to<Ref<Object>> wereMadeForTheSame;  // dead targets are not all alike here
    return m_Invoke == other.m_Invoke && m_Held == other.m_Held &&
           wereMadeForTheSame(m_Target, other.m_Target) &&
           std::memcmp(m_Operation, other.m_Operation, kOperationSize) == 0;
}

// Draws on the same four fields as the comparison, so equal callbacks have equal hashes.
std::size_t CallbackBase::Hash() const {
    std::size_t parts[kOperationSize / sizeof(std::size_t)];
    std::memcpy(parts, m_Operation, kOperationSize);
    std::size_t hash =
        std::size_t(m_Invoke) ^ std::hash<Ref<Object>>()(m_Target) ^ (std::size_t(m_Held) * 31);
    for (std::size_t part : parts)
        hash = hash * 0x9E3779B97F4A7C15ull + part;
    return hash;
}

}  // namespace halcyon
