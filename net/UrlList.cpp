/*
 * Keeps a comma-separated list of interchangeable addresses and an index to the current one.
 * SetUrlList splits the text and resets the index, NextURL moves it round, and GetCurrentURL and
 * GetCurrentHost read at it. Hosts are parsed from the addresses when one is first asked for.
 */
#include "net/UrlList.h"

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

// Trims each part and drops blank ones, so "a:1, ,b:2" split at commas gives "a:1" and "b:2". The
// parts are copies and may outlive the text.
std::vector<std::string> SplitFilled(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    for (const std::string_view part : Text::Split(text, separator))
        if (const std::string_view filled = Text::Trim(part); !filled.empty()) parts.emplace_back(filled);
    return parts;
}

// "example.org: 7001" gives the name "example.org" and port 7001; parts after the second are
// ignored.
Ptr<Host> ParseHost(const std::string& address) {
    const std::vector<std::string> parts = SplitFilled(address, ":");
    if (parts.size() < 2) throw Error("A host name and a port are expected, not \"" + address + "\"");
    const auto host = Make<Host>();
    host->hostName = parts[0];
    host->port = Text::Parse<int>(parts[1]);
    return host;
}

}  // namespace

std::string Host::ToString() const {
    return hostName + ":" + Text::From(port);
}

UrlList::UrlList(OptionalText list, std::string tag) : m_Tag(std::move(tag)) {
    // Creating a list without text logs nothing, unlike calling SetUrlList without one.
    if (!list.empty()) SetUrlList(list);
}

void UrlList::SetUrlList(OptionalText list) {
    if (list.empty()) return XLogger::LogError(m_Tag + ":UrlList IsEmpty");
    m_Text = list;
    m_Addresses = SplitFilled(list, ",");
    m_Current = 0;
    if (m_Addresses.empty()) XLogger::LogError(m_Tag + ":UrlList 非法");
}

std::string UrlList::GetCurrentURL() const {
    return m_Current < Count() ? m_Addresses[m_Current] : std::string();
}
void UrlList::NextURL() {
    // Three addresses give the indexes 0, 1, 2, 0. An empty list stays at 0.
    m_Current = m_Current + 1 < Count() ? m_Current + 1 : 0;
}
// Adds up when called again. The text behind GetOriginURL is not touched.
void UrlList::AddPath(const std::string& path) {
    for (std::string& address : m_Addresses)
        address += path;
}

Ptr<Host> UrlList::GetCurrentHost() {
    if (m_Hosts.empty()) {
        // Filled aside because ParseHost can throw; m_Hosts then stays empty and the next call
        // parses afresh.
        std::vector<Ptr<Host>> hosts;
        for (const std::string& address : m_Addresses)
            hosts.push_back(ParseHost(address));
        m_Hosts = std::move(hosts);
    }
    return m_Current < int(m_Hosts.size()) ? m_Hosts[m_Current] : nullptr;
}

HALCYON_DESCRIBE(Host) {
    type.Property("hostName", &Host::hostName).Property("port", &Host::port);
}
HALCYON_DESCRIBE(UrlList) {
    type.Constructor<OptionalText, std::string>("", "")
        .Method("SetUrlList", &UrlList::SetUrlList)
        .Method("GetOriginURL", &UrlList::GetOriginURL)
        .Method("GetCurrentURL", &UrlList::GetCurrentURL)
        .Method("NextURL", &UrlList::NextURL)
        .Method("IsLastUrl", &UrlList::IsLastUrl)
        .Method("HasURL", &UrlList::HasURL)
        .Property("Count", &UrlList::Count)
        .Method("AddPath", &UrlList::AddPath)
        .Method("GetCurrentHost", &UrlList::GetCurrentHost);
}

}  // namespace halcyon
