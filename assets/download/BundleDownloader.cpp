/*
 * Moves each BundleLoadNode between m_Pending, m_Loading and m_Failed, by polling once a frame.
 * OnFrame takes the ended nodes out of m_Loading; Finish reports those that are stored, and Retry
 * starts the others again, returns them to m_Pending or gives them up. AdvanceBatch then fills
 * free places and tells progress, failure or completion. A single bundle uses the same m_Loading
 * but starts at once, whether or not the batch is paused.
 */
#include "assets/download/BundleDownloader.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostInFlight = 5;  // of a batch
constexpr int kMostAttempts = 4;

// Null if the name is not there. The node is copied out first, because `found` points into the map
// that Erase changes.
Ptr<BundleLoadNode> Take(auto& nodes, const std::string& name) {
    const Ptr<BundleLoadNode>* found = nodes.Find(name);
    const Ptr<BundleLoadNode> node = found ? *found : nullptr;
    nodes.Erase(name);
    return node;
}

void Tell(const CallbackChain<bool>& waiting, bool isStored) {
    waiting.ForEach([&](const Callback<void(bool)>& then) { XLogger::Guard([&] { then(isStored); }); });
}

}  // namespace

void BundleDownloader::StartDownload(const BundleList& bundles) {
    if (!m_Loading.IsEmpty() || (!m_Pending.IsEmpty() && !m_FailedPause))
        return XLogger::LogError("BundleDownloader is Buzy!");
    m_StoredBytes = 0;
    m_Pending.Clear();
    m_Failed.Clear();
    m_FailedPause = m_IsDiskFull = false;
    for (const Ptr<BundleInfo>& bundle : bundles) {
        const auto node = Make<BundleLoadNode>(bundle);
        node->isInBatch = true;
        m_Pending.Add(bundle->name, node);
    }
}

// With nothing pending or loading, the next unpaused frame calls `complete`, so StartDownload has
// to come earlier or in the same frame.
void BundleDownloader::SetChangeCallback(Callback<void(std::int64_t)> progress,
                                         Callback<void(Ptr<BundleInfo>)> stored, Callback<void()> complete,
                                         Callback<void()> failed) {
    m_OnProgress = std::move(progress);
    m_OnStored = std::move(stored);
    m_OnComplete = std::move(complete);
    m_OnFailed = std::move(failed);
}

void BundleDownloader::ContinueLoadFailBundle() {
    for (const auto& [name, node] : m_Failed) {
        node->ResetTryCount();
        m_Pending.Add(name, node);
    }
    m_Failed.Clear();
    m_FailedPause = m_IsDiskFull = false;
}

void BundleDownloader::DownloadAsync(const Ptr<BundleInfo>& bundle, const Callback<void(bool)>& then) {
    if (const Ptr<BundleLoadNode>* loading = m_Loading.Find(bundle->name))
        return (*loading)->completeCallback.Add(then);
    // A node taken from the batch keeps isInBatch, so its result still counts there.
    Ptr<BundleLoadNode> node = Take(m_Pending, bundle->name);
    if (!node) node = Take(m_Failed, bundle->name);
    if (!node) node = Make<BundleLoadNode>(bundle);
    node->completeCallback.Add(then);
    node->ResetTryCount();
    Start(node);
}

void BundleDownloader::Start(const Ptr<BundleLoadNode>& node) {
    m_Loading.Add(node->GetBundleInfo()->name, node);
    node->StartLoad(m_Client);
}

void BundleDownloader::OnFrame() {
    Nodes ended;  // first, because callbacks may start others
    for (const auto& [name, node] : m_Loading)
        if (node->isDone()) ended.Add(name, node);
    for (const auto& [name, node] : ended) {
        // This comes before Finish, since Retry may put the same node straight back into
        // m_Loading.
        m_Loading.Erase(name);
        Finish(node);
    }
    if (!m_Pause && !m_FailedPause) AdvanceBatch();
}

void BundleDownloader::Finish(const Ptr<BundleLoadNode>& node) {
    if (!node->ValidCheck()) return Retry(node);
    m_StoredBytes += node->GetBundleInfo()->fileSize;
    Tell(node->completeCallback, true);
    XLogger::Guard([&] { m_OnStored(node->GetBundleInfo()); });
}

void BundleDownloader::Retry(const Ptr<BundleLoadNode>& node) {
    const bool isDiskFull = node->GetErrorMsg().find("Disk full") != std::string::npos;
    if (node->isInBatch && isDiskFull) m_IsDiskFull = true;
    // Failures one to three lead to another attempt, the fourth ends it. Once the disk is full, a
    // batch node gives up at its next failure, whatever its count.
    const bool isOver =
        isDiskFull || (node->isInBatch && m_IsDiskFull) || node->LoadTryCount() >= kMostAttempts;
    if (!isOver && node->completeCallback) return Start(node);  // somebody waits, whatever the batch does
    if (!isOver) {
        m_Pending.Add(node->GetBundleInfo()->name, node);
        return;
    }
    if (!isDiskFull) node->LeaveMirror();
    if (node->isInBatch) m_Failed.Add(node->GetBundleInfo()->name, node);
    // The chain is emptied before the calls, because a callback may ask for the same bundle again
    // and so add to this node's chain.
    Tell(std::exchange(node->completeCallback, {}), false);
}

void BundleDownloader::AdvanceBatch() {
    if (!m_Failed.IsEmpty() && m_Loading.IsEmpty()) {
        // Set before the call, so that the callback can lift it with ContinueLoadFailBundle. While
        // it stands, OnFrame does not come here and the failure is told once.
        m_FailedPause = true;
        return m_OnFailed();
    }
    while (m_Failed.IsEmpty() && !m_Pending.IsEmpty() && m_Loading.Size() < kMostInFlight) {
        // A copy, since Take erases the entry that holds the key.
        const std::string name = m_Pending.begin()->first;
        Start(Take(m_Pending, name));
    }
    // With 300 bytes stored and two nodes at 40 and 10, this tells 350. It can fall, as a new
    // attempt counts from zero.
    std::int64_t bytes = m_StoredBytes;
    for (const auto& [name, node] : m_Loading)
        bytes += node->bytesRecv();
    XLogger::Guard([&] { m_OnProgress(bytes); });

    if (!m_Pending.IsEmpty() || !m_Loading.IsEmpty() || !m_OnComplete) return;
    // Copied and cleared before the call, so that `complete` can set the callbacks of a next batch
    // without losing them here.
    const Callback<void()> complete = m_OnComplete;
    SetChangeCallback({}, {}, {}, {});
    complete();
}

HALCYON_DESCRIBE(BundleDownloader) {
    DescribeSingleton(type)
        .Method("StartDownload", &BundleDownloader::StartDownload)
        .Method("SetChangeCallback", &BundleDownloader::SetChangeCallback)
        .Method("DownloadAsync", &BundleDownloader::DownloadAsync)
        .Method("ContinueLoadFailBundle", &BundleDownloader::ContinueLoadFailBundle)
        .Method("IsDiskFull", &BundleDownloader::IsDiskFull)
        .Property("IsPause", &BundleDownloader::IsPause, &BundleDownloader::SetPause);
}

}  // namespace halcyon
