#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace halcyon {

/// Makes the file of a bundle (see BundleFormat.h). The same assets always give the same bytes.
class BundleWriter {
public:
    struct Asset {
        std::string name, kind, bytes;
        std::vector<std::string> references;  ///< what it needs of others
    };

    explicit BundleWriter(std::string root = {}) : m_Root(std::move(root)) {}
    void Add(Asset asset) { m_Assets.push_back(std::move(asset)); }

    /// Encrypted if there is a key, of 16 letters.
    std::string Write(std::string_view key = {}) const;

private:
    std::string m_Root;
    std::vector<Asset> m_Assets;
};

}  // namespace halcyon
