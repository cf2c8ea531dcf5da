#pragma once

#include <optional>

#include "assets/XBundleConfig.h"
#include "tools/pack/PlannedBundle.h"

namespace halcyon {

/// Which bundle each asset goes into: the XBundleConfig of each project, from the sources' folder "bundles".
class BundleRules {
public:
    BundleRules(const std::vector<std::string>& sources, Problems& problems);
    /// Whether none of them is missing for its own problems.
    bool AreComplete() const { return m_AreComplete; }

    /// The bundle's name, empty for none; nothing when no rule tells. The longest folder holds.
    std::optional<std::string> Find(std::string_view path) const;

    /// The folder whose pictures it shares textures with; empty for none.
    std::string FindSheet(std::string_view path) const;

    /// The XAssetLoadTypeConfig for the client, packed: which paths belong to which project.
    std::string PackLoadTypes() const;

private:
    std::vector<Ptr<XBundleConfig>> m_Projects;
    bool m_AreComplete;
};

/// By the beginning of the name, as the client tells it.
inline BundleProjectType ProjectOf(std::string_view bundleName) {
    return bundleName.starts_with('a') ? BundleProjectType::art_bundle : BundleProjectType::client_bundle;
}

}  // namespace halcyon
