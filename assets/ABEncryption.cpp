/*
 * Opens bundle files behind their filler bytes, whose number follows from the bundle's name alone.
 * Both loaders hand getOffsetLength to Bundle as the place to start, and getOffsetBytes makes the
 * same number of bytes from the same name, so the two must agree.
 */
#include "assets/ABEncryption.h"

#include "assets/XBundleUtils.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<Bundle> ABEncryption::LoadFromFile(const std::string& path, std::string_view bundleName) {
    return Bundle::Open(path, std::uint64_t(getOffsetLength(bundleName)));
}

Ptr<BundleOpening> ABEncryption::LoadFromFileAsync(const std::string& path, std::string_view bundleName) {
    return Bundle::OpenAsync(path, std::uint64_t(getOffsetLength(bundleName)));
}

int ABEncryption::getOffsetLength(std::string_view bundleName) {
    // The remainder is 0 to 18, and the 1 gives every named bundle some filler. With another
    // formula, existing files would be opened at the wrong place.
    return bundleName.empty() ? 0 : int(1 + XBundleUtils::GetTextHash(bundleName) % 19);
}

std::string ABEncryption::getOffsetBytes(std::string_view bundleName) {
    std::string bytes(std::size_t(getOffsetLength(bundleName)), '\0');
    // An empty name makes no bytes, so the remainder by its size is never taken. A short name
    // repeats: with three letters, byte 4 uses letter 1 and the factor 148.
    for (std::size_t i = 0; i < bytes.size(); ++i)
        bytes[i] = char(bundleName[i % bundleName.size()] ^ char(i * 37));
    return bytes;
}

HALCYON_DESCRIBE(ABEncryption) {
    type.Method("SetAssetBundleDecryptKey", &ABEncryption::SetAssetBundleDecryptKey)
        .Method("LoadFromFile", &ABEncryption::LoadFromFile)
        .Method("LoadFromFileAsync", &ABEncryption::LoadFromFileAsync)
        .Method("getOffsetLength", &ABEncryption::getOffsetLength)
        .Method("getOffsetBytes", &ABEncryption::getOffsetBytes);
}

}  // namespace halcyon
