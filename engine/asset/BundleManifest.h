#pragma once

#include <unordered_map>
#include <vector>

#include "engine/asset/DataAsset.h"

namespace halcyon {

/// Which bundles must be open so that everything in a bundle can be loaded.
class BundleManifest final : public DataAsset {
    HALCYON_CLASS(BundleManifest, DataAsset)
public:
    /// Direct and indirect ones, always in the same order. Empty for an unknown name.
    const std::vector<std::string>& GetAllDependencies(std::string_view bundleName);

    struct Entry {
        HALCYON_PLAIN(Entry)
        std::string name;
        std::vector<std::string> dependencies;
    };

private:
    std::vector<Entry> m_Bundles;
    std::unordered_map<std::string_view, const Entry*> m_Places;  // by name, from the first question on
};

}  // namespace halcyon
