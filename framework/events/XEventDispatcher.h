#pragma once

#include <unordered_map>

#include "engine/object/CallbackChain.h"
#include "engine/object/Value.h"
#include "framework/log/XLogger.h"

namespace halcyon {

/// Calls those who listen to an id, in the order in which they were added; see CallbackChain for changes
/// meanwhile. Catches nothing: a listener's exception ends the dispatch and reaches the caller.
template <class... Arguments>
class EventDispatcher : public Counted {
public:
    using Listener = Callback<void(Arguments...)>;

    /// One that is there already is not added again.
    void AddListener(int id, const Listener& listener) {
        if (!listener) return XLogger::LogError("can not add null callback");
        auto& chain = m_Chains[id];
        if (!chain.Contains(listener)) chain.Add(listener);
    }
    void RemoveListener(int id, const Listener& listener) {
        if (auto chain = m_Chains.find(id); chain != m_Chains.end()) chain->second.Remove(listener);
    }
    /// False when nobody listens.
    bool DispatchEvent(int id, Arguments... arguments) {
        auto found = m_Chains.find(id);
        if (found == m_Chains.end() || found->second.IsEmpty()) return false;
        found->second(arguments...);
        return true;
    }
    /// The same, but a listener's exception is logged, and the others hear the event all the same.
    void TellAll(int id, Arguments... arguments) {
        if (const auto found = m_Chains.find(id); found != m_Chains.end())
            found->second.ForEach(
                [&](const Listener& listener) { XLogger::Guard([&] { listener(arguments...); }); });
    }
    void ClearEvent() {
        for (auto& [id, chain] : m_Chains)
            chain.Clear();
    }
    /// Those that anybody has ever listened to.
    template <class Visit>
    void ForEachId(const Visit& visit) const {
        for (const auto& [id, chain] : m_Chains)
            visit(id);
    }

private:
    std::unordered_map<int, CallbackChain<Arguments...>> m_Chains;
};

/// Events with one argument of any kind. Modules, windows and tables have one.
class XEventDispatcher : public EventDispatcher<const Value&> {
    HALCYON_CLASS(XEventDispatcher, Counted)
};

/// Events that also tell who raised them.
class XEventDispatcherWithSender final : public EventDispatcher<const Value&, const Value&> {
    HALCYON_CLASS(XEventDispatcherWithSender, Counted)
};

}  // namespace halcyon
