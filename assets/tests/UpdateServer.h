#pragma once

#include <map>

#include "assets/BundleInfo.h"
#include "engine/platform/tests/LocalServer.h"

namespace halcyon {

/// Plays the account service and two mirrors of the content network, "/a" and "/b", and both as badly as a
/// test asks for.
class UpdateServer {
public:
    UpdateServer();

    /// Puts a bundle on both mirrors and into their list, in the place of an older one of that name.
    Ptr<BundleInfo> Add(const std::string& name, const std::string& content, int buildCode = 1);
    void Remove(const std::string& name);

    std::string Address(const std::string& path = {}) const { return m_Server.Address(path); }
    std::string Mirrors() const { return Address("/a") + "," + Address("/b"); }

    /// What is at a path in place of what belongs there; nothing answers 404.
    void Replace(const std::string& path, const std::optional<std::string>& content);
    void Restore();
    /// After so many bytes of the body something happens, then the connection breaks.
    void Interrupt(
        const std::string& path, std::size_t afterBytes,
        std::function<void(int socket)> happens = [](int) {});

    /// The paths that were asked for since the last call, one a line.
    std::string TakeRequests();

    std::string configuration;  ///< the announced one, as JSON

private:
    struct Interruption {
        std::size_t afterBytes;
        std::function<void(int socket)> happens;
    };
    void Serve(int socket);
    std::optional<std::string> Find(const std::string& path);

    std::mutex m_Mutex;
    BundleDict m_List;
    std::map<std::string, std::string> m_Files;  // by path below a mirror
    std::map<std::string, std::optional<std::string>> m_Replaced;
    std::map<std::string, Interruption> m_Interruptions;
    std::string m_Requests;
    LocalServer m_Server{[this](int socket) { Serve(socket); }};
};

}  // namespace halcyon
