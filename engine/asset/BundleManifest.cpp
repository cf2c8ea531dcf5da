#include "engine/asset/BundleManifest.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

const std::vector<std::string>& BundleManifest::GetAllDependencies(std::string_view bundleName) const {
    static const auto& none = *new std::vector<std::string>;
    const auto entry = std::ranges::find(m_Bundles, bundleName, &Entry::name);
    return entry == m_Bundles.end() ? none : entry->dependencies;
}

HALCYON_DESCRIBE(BundleManifest) {
    type.Stored("bundles", &BundleManifest::m_Bundles);
}

HALCYON_DESCRIBE_AS(BundleManifest::Entry, "BundleManifest.Entry") {
    type.Stored("name", &Entry::name).Stored("dependencies", &Entry::dependencies);
}

}  // namespace halcyon
