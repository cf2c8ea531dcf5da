/*
 * Publishes bundles together with a list that is written anew from m_List after each change.
 * Spoiled answers are kept apart from this in web.mishaps, by path and under the mutex, so Restore
 * can drop them without publishing anything again.
 */
#include "sample/server/UpdateServer.h"

#include "engine/core/Digest.h"
#include "sample/server/ThisProcess.h"

namespace halcyon::practice {

UpdateServer::UpdateServer(Ticks ticks) : PracticeServer(ticks) {
    Json settings;
    AddSettings(settings);
    UseSettings(settings);
}

Ptr<BundleInfo> UpdateServer::Add(const std::string& name, const std::string& content, int buildCode) {
    const auto info = Make<BundleInfo>();
    info->name = name;
    info->md5 = Digest::Of(DigestKind::Md5, content);
    info->fileSize = int(content.size());
    info->buildCode = buildCode;
    // The name is made from the info itself, so the other fields are filled in first.
    info->bundleFileName = XBundleUtils::GetBundleFileName(*info);
    m_List[name] = info;
    // The bundle goes up before the list, so a client that reads the new list can already fetch
    // what it names.
    Publish(info->bundleFileName, content);
    Publish("BundleList.txt", ReadList());
    return info;
}

void UpdateServer::Remove(const std::string& name) {
    m_List.Erase(name);
    Publish("BundleList.txt", ReadList());
}

void UpdateServer::Replace(const std::string& path, const std::optional<std::string>& content) {
    const std::lock_guard lock(mutex);
    web.mishaps[path].reply = content ? WebReply{200, *content} : WebReply{404};
}

void UpdateServer::Interrupt(const std::string& path, std::size_t afterBytes,
                             std::function<void(int)> happens) {
    const std::lock_guard lock(mutex);
    // Replace sets another field of the same entry, so one path can have both a false body and a
    // break in it.
    web.mishaps[path].cutAfter = afterBytes;
    web.mishaps[path].beforeCut = std::move(happens);
}

void UpdateServer::Restore() {
    const std::lock_guard lock(mutex);
    web.mishaps.clear();
}

std::string UpdateServer::TakeRequests() {
    const Json requests = Order("received")["requests"];
    std::string paths;
    if (requests)
        for (const Json& request : requests.Elements())
            paths += request["path"].Text() + "\n";
    return paths;
}

}  // namespace halcyon::practice
