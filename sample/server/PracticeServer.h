#pragma once

#include <deque>
#include <map>
#include <mutex>

#include "engine/core/Json.h"
#include "sample/server/PrivateFile.h"
#include "sample/server/game/Game.h"
#include "sample/server/listener/LocalServer.h"
#include "sample/server/listener/Tls.h"
#include "sample/server/web/Web.h"

namespace halcyon::practice {

/// Stands in for the account service and a game server, on two ports of this machine, with everything in
/// memory. One lock covers it all: web paths, orders, message handlers and ticks run under it and never wait.
class PracticeServer {
public:
    enum class Ticks { ByItself, ByOwner };
    explicit PracticeServer(Ticks ticks = Ticks::ByItself);
    ~PracticeServer();

    /// For the owner, between the frames of a client that runs with fixed steps in this process. Ticks, and
    /// returns when all that was sent either way has been worked off. So no game time passes while anybody
    /// waits for a processor, and nobody waits for the clock. Both still talk through sockets and threads.
    void KeepInStep();

    std::string EntryURL() const { return "https://127.0.0.1:" + std::to_string(m_Web.Port()); }
    std::string GatewayUrl() const { return "127.0.0.1:" + std::to_string(m_Gate.Port()); }
    std::string Mirrors() const { return EntryURL() + "/a," + EntryURL() + "/b"; }
    /// Puts a file on both mirrors. Once "BundleList.txt" is there, clients check their version.
    void Publish(const std::string& name, std::string content);
    /// Lists what the client in that folder has: it checks its version and finds nothing to download.
    void PublishShipped(const std::string& programFolder);
    void PublishRelease(const std::string& contentFolder);         ///< all that the packer has put there
    std::string IssueToken(const std::string& account = "guest");  ///< as a login would
    /// What a client must know to play here.
    void AddSettings(Json& settings) const;

    /// Makes the server misbehave, or asks it; see Orders.cpp. From any thread. An Error for a wrong order.
    Json Order(std::string_view name, const Json& details = {});

    // ---- Under the lock ----

    /// Keeps something for the order "received", in its list of that name.
    void Record(const std::string& list, Json entry);
    Json TakeRecords();

    std::mutex mutex;
    Game game;
    Web web;

private:
    bool TickIfDue();
    void ServeTls(int socket);

    const TlsIdentity m_Identity, m_Stranger;
    const PrivateFile m_Authority{m_Identity.Authority()};
    std::map<std::string, std::deque<Json>> m_Records;
    double m_NextTick = 0;
    std::atomic<bool> m_IsEnding = false;
    LocalServer m_Gate, m_Web;  // their threads use all of the above
    std::thread m_Ticker;
};

}  // namespace halcyon::practice
