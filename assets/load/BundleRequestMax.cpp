/*
 * Turns the loads of several bundles into one answer: LoadBundleAsync requests each missing
 * bundle, and OnMemberDone counts the answers until the last one passes on the main bundle.
 */
#include "assets/load/BundleRequestMax.h"

namespace halcyon {

void BundleRequestMax::LoadBundleAsync() {
    // The callbacks hold the group, so it lives on while members are awaited, even if the caller
    // drops it.
    const Ptr<BundleRequestMax> self = this;
    for (const std::string& name : m_BundleLoader.GetMissing(m_MainBundleName))
        m_Requests.push_back(
            m_BundleLoader.LoadSingleAsync(name, {}, [self](const Ptr<Bundle>&) { self->OnMemberDone(); }));
}

void BundleRequestMax::OnMemberDone() {
    // With three requests, the first two answers return here and the third completes the group.
    if (++m_NowLoadCount < m_Requests.size()) return;
    m_IsDone = true;
    std::exchange(m_CompleteCallback, {})(m_BundleLoader.GetAssetBundle(m_MainBundleName));
}

void BundleRequestMax::StopRequest() {
    if (m_IsDone) return;
    m_CompleteCallback = {};
    // The list is moved out first, since stopping a request drops a callback that may be the last
    // to hold this group.
    for (const Ptr<BundleRequest>& request : std::exchange(m_Requests, {}))
        request->StopRequest();
}

void BundleRequestMax::Dispose() {
    m_CompleteCallback = {};
    m_Requests.clear();
}

HALCYON_DESCRIBE(BundleRequest) {
    DescribeRequest(type, "bundleName");
}
HALCYON_DESCRIBE(BundleRequestMax) {
    type.Property("IsDone", &BundleRequestMax::IsDone)
        .Method("StopRequest", &BundleRequestMax::StopRequest)
        .Method("Dispose", &BundleRequestMax::Dispose);
}

}  // namespace halcyon
