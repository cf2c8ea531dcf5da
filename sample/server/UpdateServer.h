#pragma once

#include "assets/XBundleUtils.h"
#include "sample/server/PracticeServer.h"

namespace halcyon::practice {

/// The practice server as the update's tests see it: mirrors that they fill and spoil. This process becomes
/// its client.
class UpdateServer : public PracticeServer {
public:
    explicit UpdateServer(Ticks ticks = Ticks::ByItself);

    /// Puts a bundle on both mirrors and into their list, in the place of an older one of that name.
    Ptr<BundleInfo> Add(const std::string& name, const std::string& content, int buildCode = 1);
    void Remove(const std::string& name);
    std::string ReadList() const { return XBundleUtils::ToBundleText(m_List); }  ///< as it is on the mirrors
    std::string Address(const std::string& path = {}) const { return EntryURL() + path; }

    /// What is at a path in place of what belongs there; nothing answers 404.
    void Replace(const std::string& path, const std::optional<std::string>& content);
    /// After so many bytes of the body something happens, then the connection breaks.
    void Interrupt(const std::string& path, std::size_t afterBytes,
                   std::function<void(int socket)> happens = {});
    void Restore();

    /// The paths that were asked for since the last call, one a line.
    std::string TakeRequests();

    std::string& configuration = web.configuration;

private:
    BundleDict m_List;
};

}  // namespace halcyon::practice
