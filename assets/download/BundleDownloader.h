#pragma once

#include "assets/download/BundleLoadNode.h"
#include "framework/modules/XSingletonBehavior.h"

namespace halcyon {

/// Brings bundles into the store: a batch of them, a few at a time, or single ones that somebody waits for,
/// at once. An attempt that fails is repeated: from the next mirror, or from the same one if only the digest
/// was wrong. After four attempts that mirror is left, too.
class BundleDownloader final : public XSingletonBehavior<BundleDownloader> {
    HALCYON_CLASS(BundleDownloader, Component)
public:
    using BundleList = std::vector<Ptr<BundleInfo>>;

    // ---- A batch ----

    /// Refused while bundles are on their way. A batch that has failed gives way to the new one.
    void StartDownload(const BundleList& bundles);
    /// These serve one batch. After `failed` none of it is on its way: it waits for ContinueLoadFailBundle.
    void SetChangeCallback(Callback<void(std::int64_t bytes)> progress,
                           Callback<void(Ptr<BundleInfo>)> stored, Callback<void()> complete,
                           Callback<void()> failed);
    void ContinueLoadFailBundle();
    bool IsDiskFull() const { return m_IsDiskFull; }
    /// Of the batch; nothing unless it has failed.
    Ptr<BundleLoadNode> GetFirstFailed() const {
        return m_Failed.IsEmpty() ? nullptr : m_Failed.begin()->second;
    }

    /// What is on its way still arrives, but no more of the batch starts and nothing is said of it.
    bool IsPause() const { return m_Pause; }
    void SetPause(bool pause) { m_Pause = pause; }

    // ---- One bundle ----

    /// Whoever gets `true` records the bundle in the store's list.
    void DownloadAsync(const Ptr<BundleInfo>& bundle, const Callback<void(bool isStored)>& then);

protected:
    void OnFrame() override;
    void OnQuit() override { m_Loading.Clear(); }

private:
    using Nodes = OrderedMap<std::string, Ptr<BundleLoadNode>>;  // by the bundle's name

    void Start(const Ptr<BundleLoadNode>& node);
    void Finish(const Ptr<BundleLoadNode>& node);
    void Retry(const Ptr<BundleLoadNode>& node);
    void AdvanceBatch();

    WebClient m_Client{100};
    Nodes m_Pending, m_Loading, m_Failed;  // each node is in one of them
    std::int64_t m_StoredBytes = 0;        // since the last batch has started

    Callback<void(std::int64_t)> m_OnProgress;
    Callback<void(Ptr<BundleInfo>)> m_OnStored;
    Callback<void()> m_OnComplete, m_OnFailed;
    bool m_Pause = false, m_FailedPause = false, m_IsDiskFull = false;
};

}  // namespace halcyon
