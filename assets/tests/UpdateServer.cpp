/*
 * Answers HTTP requests from memory, for the account service and both mirrors, and can be told to
 * give other answers or to break off. Tests change the tables from their own thread while
 * connections are served, so one mutex guards them. Each request is noted, its body looked up and
 * its interruption copied in a single locked step; sending happens afterwards without the lock.
 */
#include "assets/tests/UpdateServer.h"

#include "assets/XBundleUtils.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"

namespace halcyon {

UpdateServer::UpdateServer() {
    Json announced;
    announced["ResVersion"] = "7";
    announced["UpdateClient"] = false;
    announced["ServerCDNURL"] = Mirrors();
    configuration = announced.Write();
}

// The file and the list that names it change under one lock, so no request sees one without the
// other. The file name is derived last, from the info filled in before.
Ptr<BundleInfo> UpdateServer::Add(const std::string& name, const std::string& content, int buildCode) {
    const auto info = Make<BundleInfo>();
    info->name = name;
    info->md5 = Digest::Of(DigestKind::Md5, content);
    info->fileSize = int(content.size());
    info->buildCode = buildCode;
    info->bundleFileName = XBundleUtils::GetBundleFileName(*info);
    const std::lock_guard lock(m_Mutex);
    m_List[name] = info;
    m_Files["/" + info->bundleFileName] = content;
    m_Files["/BundleList.txt"] = XBundleUtils::ToBundleText(m_List);
    return info;
}

// Only the list forgets the bundle; its file can still be fetched by path.
void UpdateServer::Remove(const std::string& name) {
    const std::lock_guard lock(m_Mutex);
    m_List.Erase(name);
    m_Files["/BundleList.txt"] = XBundleUtils::ToBundleText(m_List);
}

void UpdateServer::Replace(const std::string& path, const std::optional<std::string>& content) {
    const std::lock_guard lock(m_Mutex);
    // The path is the full one, mirror included, so one mirror can fail while the other works. An
    // entry without content means 404, which is not the same as no entry.
    m_Replaced[path] = content;
}

void UpdateServer::Restore() {
    const std::lock_guard lock(m_Mutex);
    m_Replaced.clear();
    m_Interruptions.clear();
}

void UpdateServer::Interrupt(const std::string& path, std::size_t afterBytes,
                             std::function<void(int)> happens) {
    const std::lock_guard lock(m_Mutex);
    m_Interruptions[path] = {afterBytes, std::move(happens)};
}

std::string UpdateServer::TakeRequests() {
    const std::lock_guard lock(m_Mutex);
    return std::exchange(m_Requests, {});
}

// The caller must hold the mutex, which cannot be locked twice. Replacements come first and so can
// stand in for the account service, too.
std::optional<std::string> UpdateServer::Find(const std::string& path) {
    if (const auto replaced = m_Replaced.find(path); replaced != m_Replaced.end()) return replaced->second;
    if (path.starts_with("/account/version/detail?")) {
        Json answer;
        answer["code"] = 0;
        answer["data"]["configuration"] = configuration;
        return answer.Write();
    }
    const bool isOnMirror = path.starts_with("/a/") || path.starts_with("/b/");
    // Both mirrors share one table: "/a/BundleList.txt" and "/b/BundleList.txt" both become
    // "/BundleList.txt".
    const auto file = m_Files.find(isOnMirror ? path.substr(2) : "");
    return file == m_Files.end() ? std::nullopt : std::optional(file->second);
}

void UpdateServer::Serve(int socket) {
    for (std::string request; !(request = LocalServer::ReadRequest(socket)).empty();) {
        // In "GET /a/x HTTP/1.1" the path starts at 4 and ends before the second space.
        const std::size_t start = request.find(' ') + 1;
        const std::string path = request.substr(start, request.find(' ', start) - start);
        std::optional<std::string> body;
        std::optional<Interruption> interruption;
        {
            const std::lock_guard lock(m_Mutex);
            m_Requests += path + "\n";
            body = Find(path);
            if (const auto found = m_Interruptions.find(path); found != m_Interruptions.end())
                interruption = found->second;
        }
        // The full length is announced even if the body will be cut, so the client can tell that
        // something is missing.
        LocalServer::Send(socket, std::string(body ? "HTTP/1.1 200 OK" : "HTTP/1.1 404 Not Found") +
                                      "\r\nContent-Length: " + std::to_string(body ? body->size() : 0) +
                                      "\r\n\r\n");
        LocalServer::Send(
            socket, body.value_or("").substr(0, interruption ? interruption->afterBytes : std::string::npos));
        if (!interruption) continue;
        // This may block for long, which is why the lock is released by now and the interruption
        // is a copy that Restore cannot take away. Returning ends the service on this connection.
        interruption->happens(socket);
        return;
    }
}

}  // namespace halcyon
