#pragma once

#include "assets/load/BundleLoader.h"

namespace halcyon {

/// Waits for a bundle and all that it depends on, and answers once: with the bundle, or nothing on a failure.
class BundleRequestMax final : public Counted {
    HALCYON_CLASS(BundleRequestMax, Counted)
public:
    BundleRequestMax(BundleLoader& loader, std::string mainBundleName, BundleLoader::WhenDone then)
        : m_BundleLoader(loader),
          m_MainBundleName(std::move(mainBundleName)),
          m_CompleteCallback(std::move(then)) {}

    void LoadBundleAsync();  ///< starts it; something must be missing
    void StopRequest();
    void Dispose();  ///< the bundles still come, but nobody hears of it
    bool IsDone() const { return m_IsDone; }

private:
    void OnMemberDone();

    BundleLoader& m_BundleLoader;  // members answer only as long as it exists
    const std::string m_MainBundleName;
    BundleLoader::WhenDone m_CompleteCallback;
    std::vector<Ptr<BundleRequest>> m_Requests;
    std::size_t m_NowLoadCount = 0;
    bool m_IsDone = false;
};

}  // namespace halcyon
