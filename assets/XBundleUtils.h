#pragma once

#include "assets/ABEncryption.h"
#include "assets/BundleInfo.h"
#include "assets/XAssetConfig.h"

namespace halcyon {

/// The rules about bundles that the client and the bundle builder share: list texts, files, names and paths.
class XBundleUtils {
    HALCYON_PLAIN(XBundleUtils)

    /// Lines that cannot be read are logged and left out.
    static BundleDict toBundleDict(OptionalText text);
    static std::string ToBundleText(const BundleDict& bundles);
    static std::string GetBundleFileName(const BundleInfo& info) { return info.md5 + ".bundle"; }
    /// Without the byte-order mark that they may begin with.
    static std::optional<std::string> GetUTF8String(const std::optional<Bytes>& bytes);

    // ---- Bundle files ----

    static const std::string& GetBundleEncryptKey();
    static void UpdateBundleDecryptKey() { ABEncryption::SetAssetBundleDecryptKey(GetBundleEncryptKey()); }
    static bool isEncrypted() { return true; }
    static Ptr<Bundle> LoadFromFile(const std::string& path, std::string_view bundleName) {
        return ABEncryption::LoadFromFile(path, bundleName);
    }
    static Ptr<BundleOpening> LoadFromFileAsync(const std::string& path, std::string_view bundleName) {
        return ABEncryption::LoadFromFileAsync(path, bundleName);
    }
    static bool IsWebAddress(std::string_view path) {
        return path.starts_with("http://") || path.starts_with("https://");
    }

    // ---- Assets and their bundles ----

    static bool UseAssetFromBundle(std::string_view) { return true; }  ///< scripts ask
    /// The last folder in the client's list that the path begins with.
    static XDirConfig GetAssetBundleProject(std::string_view assetPath);
    /// An asset's name inside its bundle.
    static std::string GetBundleAssetPath(std::string_view path) {
        return "assets/restoclient/" + std::string(path);
    }
    /// "UI/Icon/Item/a.png" with depth 2 is "ui_icon".
    static std::string GetBundleName(std::string_view path, int depth);
    /// Scripts are spread over bundles by what their file's name begins with, and the data among them by a
    /// letter more.
    static std::string GetLuaBundleNameSuffix(std::string_view path);

    // ---- Paths. They may have "\\" in place of "/". ----

    static std::string FormatFilePath(std::string_view path);  ///< with "/"
    static std::string GetFileName(std::string_view path);     ///< without its extension
    static std::string GetFileNameWithExt(std::string_view path);
    static std::string GetFileExt(std::string_view path);  ///< in lower case, with its "."
    static std::string GetParentPath(std::string_view path);
    static std::string GetPathNoExt(std::string_view path);
    static std::string GetDatabaseAssetPath(const std::string& path) { return path; }
    static std::string GetRootPath();  ///< the folder above that of the application's data
    static bool IsExtInList(std::string_view path, const std::vector<std::string>& extensions);
    static bool IsIngoreFile(std::string_view path) { return IsExtInList(path, {".ds_store"}); }
    static bool IsBundleFile(std::string_view path);
    static bool IsSceneFile(std::string_view path) { return GetFileExt(path) == ".scene"; }
    static bool IsPrefabFile(std::string_view path) { return GetFileExt(path) == ".prefab"; }
    static bool IsMaterialFile(std::string_view path) { return GetFileExt(path) == ".mat"; }

    static std::int64_t GetHashCode(std::string_view path);  ///< of the file's name
    static std::uint32_t GetTextHash(std::string_view text);
};

}  // namespace halcyon
