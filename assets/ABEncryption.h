#pragma once

#include "engine/asset/Bundle.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Bundle files begin with a few filler bytes, as many as the bundle's name in the list tells.
class ABEncryption {
    HALCYON_PLAIN(ABEncryption)

    static void SetAssetBundleDecryptKey(OptionalText key) { Bundle::SetKey(std::string(key)); }
    static Ptr<Bundle> LoadFromFile(const std::string& path, std::string_view bundleName);
    static Ptr<BundleOpening> LoadFromFileAsync(const std::string& path, std::string_view bundleName);

    static int getOffsetLength(std::string_view bundleName);  ///< 0 for an empty name, else 1 to 19
    static std::string getOffsetBytes(std::string_view bundleName);
};

}  // namespace halcyon
