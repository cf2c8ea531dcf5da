#pragma once

#include <algorithm>

#include "assets/load/LoadRequest.h"
#include "engine/core/OrderedMap.h"

namespace halcyon {

/// Loads things by key, a few at a time, in the order they were asked for. All who ask for one key share its
/// load, which begins in the next update and ends in a later one.
template <class Request>
class PolledLoader {
public:
    using WhenDone = typename Request::WhenDone;
    using WhenProgress = typename Request::WhenProgress;

    explicit PolledLoader(std::size_t mostInFlight) : m_MostInFlight(mostInFlight) {}
    PolledLoader(const PolledLoader&) = delete;
    PolledLoader& operator=(const PolledLoader&) = delete;
    ~PolledLoader() {  // callbacks may hold who waits for them
        for (const Nodes* nodes : {&m_Pending, &m_Processing})
            for (const auto& [key, node] : *nodes)
                for (const Ptr<Request>& request : node->requests)
                    request->Dispose();
    }

    void UpdateLoader();  ///< once a frame
    void StopLoad(const Ptr<Request>& request) { request->StopRequest(); }

    int processingCount() const { return int(m_Processing.Size()); }
    int pendingCount() const {
        return int(
            std::ranges::count_if(m_Pending, [](const auto& entry) { return entry.second->IsWanted(); }));
    }

protected:
    /// The load of one key, and who waits for it.
    class Node : public Counted {
    public:
        /// An exception is logged. The load has to be done then.
        virtual void Start() = 0;
        virtual bool IsDone() const = 0;
        virtual float GetProgress() const = 0;
        virtual typename Request::Result TakeResult() = 0;  ///< once

        bool IsWanted() const {
            return !std::ranges::all_of(requests,
                                        [](const Ptr<Request>& request) { return request->IsStopped(); });
        }
        std::vector<Ptr<Request>> requests;
    };

    /// Joins the load of the key, or queues the node that `makeNode` answers.
    template <class MakeNode>
    Ptr<Request> Join(const std::string& key, const Ptr<Request>& request, const MakeNode& makeNode);
    /// Those who wait for the key; null when nobody does.
    const std::vector<Ptr<Request>>* FindRequests(std::string_view key) const {
        const Ptr<Node>* node = Find(key);
        return node ? &(*node)->requests : nullptr;
    }

private:
    using Nodes = OrderedMap<std::string, Ptr<Node>>;

    const Ptr<Node>* Find(std::string_view key) const {
        const Ptr<Node>* pending = m_Pending.Find(key);
        return pending && (*pending)->IsWanted() ? pending : m_Processing.Find(key);
    }

    const std::size_t m_MostInFlight;
    Nodes m_Pending, m_Processing;
};

template <class Request>
template <class MakeNode>
Ptr<Request> PolledLoader<Request>::Join(const std::string& key, const Ptr<Request>& request,
                                         const MakeNode& makeNode) {
    if (const Ptr<Node>* node = Find(key)) {
        (*node)->requests.push_back(request);
        return request;
    }
    const Ptr<Node> node = makeNode();
    node->requests.push_back(request);
    m_Pending.Erase(key);  // one that nobody wants any more
    m_Pending.Add(key, node);
    return request;
}

template <class Request>
void PolledLoader<Request>::UpdateLoader() {
    // Callbacks may ask for more: that joins a node, or the pending ones.
    for (const auto& entry : m_Processing) {
        const Ptr<Node> node = entry.second;
        for (std::size_t i = 0; i < node->requests.size(); ++i) {
            const Ptr<Request> request = node->requests[i];
            request->CallProgress(node->GetProgress());
        }
        if (!node->IsDone()) continue;
        m_Processing.Erase(entry.first);
        const auto result = node->TakeResult();
        for (const Ptr<Request>& request : node->requests)
            request->Complete(result);
    }
    while (!m_Pending.IsEmpty() && m_Processing.Size() < m_MostInFlight) {
        const auto [key, node] = *m_Pending.begin();
        m_Pending.Erase(key);
        if (!node->IsWanted()) continue;
        m_Processing.Add(key, node);
        XLogger::Guard([&] { node->Start(); });
    }
}

}  // namespace halcyon
