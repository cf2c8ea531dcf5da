#pragma once

#include "engine/object/Ptr.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Where a server listens.
class Host final : public Counted {
    HALCYON_CLASS(Host, Counted)
public:
    std::string hostName;
    int port = 0;

    std::string ToString() const override;  ///< "example.org:7001"
};

/// Addresses that stand in for one another, one of them the current one.
class UrlList final : public Counted {
    HALCYON_CLASS(UrlList, Counted)
public:
    /// The tag stands before the list's error messages.
    explicit UrlList(OptionalText list = {}, std::string tag = {});

    /// Addresses between commas; the first becomes the current one. Without a text the list stays as it was.
    void SetUrlList(OptionalText list);
    const std::string& GetOriginURL() const { return m_Text; }  ///< that text

    std::string GetCurrentURL() const;  ///< empty when there is none
    void NextURL();                     ///< the first one after the last
    bool IsLastUrl() const { return m_Current == Count() - 1; }
    bool HasURL() const { return !m_Addresses.empty(); }
    int Count() const { return int(m_Addresses.size()); }
    void AddPath(const std::string& path);  ///< to every address

    /// The current address, which must be a name, ":" and a port; nothing without one. The hosts are those of
    /// the addresses at the first call.
    Ptr<Host> GetCurrentHost();

private:
    const std::string m_Tag;
    std::string m_Text;
    std::vector<std::string> m_Addresses;
    std::vector<Ptr<Host>> m_Hosts;
    int m_Current = 0;
};

}  // namespace halcyon
