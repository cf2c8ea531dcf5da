/*
 * Answers which bundles a bundle depends on, from a stored list and a map by name that is built on
 * demand.
 */
#include "engine/asset/BundleManifest.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

const std::vector<std::string>& BundleManifest::GetAllDependencies(std::string_view bundleName) {
    static const auto& none = *new std::vector<std::string>;
    // The map's keys and pointers lead into m_Bundles, which must not change once it is built. Of
    // two entries with the same name the first counts.
    if (m_Places.empty())
        for (const Entry& entry : m_Bundles)
            m_Places.emplace(entry.name, &entry);
    const auto found = m_Places.find(bundleName);
    return found == m_Places.end() ? none : found->second->dependencies;
}

HALCYON_DESCRIBE(BundleManifest) {
    type.Stored("bundles", &BundleManifest::m_Bundles);
}

HALCYON_DESCRIBE_AS(BundleManifest::Entry, "BundleManifest.Entry") {
    type.Stored("name", &Entry::name).Stored("dependencies", &Entry::dependencies);
}

}  // namespace halcyon
