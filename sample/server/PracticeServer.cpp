/*
 * Runs the practice server: one listener gives each game connection a Session, the other wraps
 * each web connection in TLS and hands it to the web side. Ticks move the shared game on, either
 * from a thread of the server or from KeepInStep. Publish fills the mirrors, Order changes how the
 * server behaves, and Record and TakeRecords keep what came in until somebody asks for it.
 */
#include "sample/server/PracticeServer.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/asset/BundleFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "sample/server/Orders.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Fight.h"
#include "sample/server/game/Mercenary.h"
#include "sample/server/game/Objects.h"
#include "sample/server/game/Session.h"
#include "sample/server/listener/Rest.h"
#include "sample/server/web/WebSide.h"

namespace halcyon::practice {
namespace {

constexpr double kTickStep = 0.05;
constexpr std::size_t kMostRecords = 10'000;  // of one list; in a long game nobody asks for them

/// For requests to this machine, of this process and those that it starts.
bool BypassProxies() {
    const char* const others = std::getenv("no_proxy") ? std::getenv("no_proxy") : std::getenv("NO_PROXY");
    if (others && others == std::string_view("*")) return true;
    return setenv("no_proxy", ("127.0.0.1," + std::string(others ? others : "")).c_str(), true) == 0;
}

}  // namespace

PracticeServer::PracticeServer(Ticks ticks)
    : m_Gate([this](int socket) { Session(*this, socket).Serve(); }),
      m_Web([this](int socket) { ServeTls(socket); }) {
    // Static, so the environment is changed once per process, however many servers are made.
    [[maybe_unused]] static const bool isDirect = BypassProxies();
    // The listeners already exist here and may be serving connections. The ticker started below
    // also waits for this lock, so its first tick comes after the constructor's work.
    const std::lock_guard lock(mutex);
    web.configuration =
        Json::OfMembers({{"ResVersion", "7"}, {"UpdateClient", false}, {"ServerCDNURL", Mirrors()}}).Write();
    if (ticks == Ticks::ByOwner) return;
    m_Ticker = std::thread([this] {
        for (; !m_IsEnding; std::this_thread::sleep_for(std::chrono::duration<double>(kTickStep)))
            TickIfDue();
    });
}

PracticeServer::~PracticeServer() {
    m_IsEnding = true;
    // Joined without holding the lock, which the ticker may need for a last tick. It must be done
    // before the members that it uses go away.
    if (m_Ticker.joinable()) m_Ticker.join();
}

// The first wait lets the tick see all that was sent before it, the second lets its results
// arrive. A caller that holds the lock would block itself in TickIfDue.
void PracticeServer::KeepInStep() {
    AwaitOtherThreads();
    if (TickIfDue()) AwaitOtherThreads();
}

bool PracticeServer::TickIfDue() {
    const std::lock_guard lock(mutex);
    const double now = Clock::RealTime();
    if (now < m_NextTick) return false;
    // Keeps the rhythm after a small delay and drops ticks after a long one. Due at 10.00 and run
    // at 10.02, the next is due at 10.05; run at 10.30, it is due at 10.30 instead of making up
    // for all that were missed.
    m_NextTick = std::max(m_NextTick + kTickStep, now);
    MoveCreatures(game);
    MoveMercenaries(game);
    RegrowPlants(game);
    RunFights(game);
    for (Session* session : game.sessions)
        session->Tick();
    return true;
}

void PracticeServer::AddSettings(Json& settings) const {
    settings["EntryURL"] = EntryURL();
    // Settled at the moment of the call, so BundleList.txt has to be published before.
    settings["NeedVersionCheck"] = web.mirrored.contains("BundleList.txt");
    settings["CertificateFile"] = m_Authority.Path();
    settings["PlatformAppid"] = web.appId;
    settings["PlatformSignKey"] = web.signKey;
    settings["kid"] = web.kid;
    settings["macKey"] = web.macKey;
}

void PracticeServer::Publish(const std::string& name, std::string content) {
    const std::lock_guard lock(mutex);
    web.mirrored[name] = std::move(content);
}

void PracticeServer::PublishShipped(const std::string& programFolder) {
    const std::string path = std::filesystem::path(programFolder) / "halcyon.builtin";
    // Without built-in content nothing is published and no Error is thrown, unlike in
    // PublishRelease.
    if (!Files::Exists(path)) return;
    const auto builtIn = BundleFile::Open(path, 0, {});
    for (const BundleFile::Entry& entry : builtIn->GetEntries())
        if (entry.name == "BundleList.txt") Publish("BundleList.txt", builtIn->Read(entry));
}

void PracticeServer::PublishRelease(const std::string& contentFolder) {
    const std::string folder = contentFolder + "/sorrel_bundle/releasebundle";
    if (!Files::Exists(folder + "/BundleList.txt"))
        throw Error("There is no packed content in " + contentFolder);
    for (const auto& file : std::filesystem::directory_iterator(folder))
        Publish(file.path().filename(), Files::Read(file.path()));
}

std::string PracticeServer::IssueToken(const std::string& account) {
    const std::lock_guard lock(mutex);
    return web.IssueToken(account);
}

void PracticeServer::ServeTls(int socket) {
    std::unique_lock lock(mutex);
    // Taking the choice resets it, so another certificate is shown to one connection only.
    const Web::Shown shown = std::exchange(web.certificate, Web::Shown::Own);
    // Released before the handshake, which depends on the client's pace and would otherwise hold
    // up the whole server.
    lock.unlock();
    const TlsIdentity& identity = shown == Web::Shown::ForeignAuthority ? m_Stranger : m_Identity;
    if (const auto stream = identity.Accept(socket, shown == Web::Shown::AnotherName))
        ServeWeb(*this, *stream, socket);
}

// The mutex can't be locked twice by one thread, so an order must not call Publish, IssueToken or
// Order itself.
Json PracticeServer::Order(std::string_view name, const Json& details) {
    const std::lock_guard lock(mutex);
    return Obey(*this, name, details);
}

void PracticeServer::Record(const std::string& list, Json entry) {
    std::deque<Json>& records = m_Records[list];
    records.push_back(std::move(entry));
    // At 10,001 entries the oldest one goes, so a list keeps the latest.
    if (records.size() > kMostRecords) records.pop_front();
}

Json PracticeServer::TakeRecords() {
    Json lists = Json::EmptyObject();
    // Swaps in an empty map, so each record is handed out once and a list without new entries is
    // missing from the next answer.
    for (auto& [list, records] : std::exchange(m_Records, {}))
        for (Json& record : records)
            lists[list].Add(std::move(record));
    return lists;
}

}  // namespace halcyon::practice
