/*
 * Reads and writes bundle lists as text, derives the names of bundles and answers questions about
 * paths. toBundleDict passes each line to ReadEntry, which checks it and works out the file name;
 * ToBundleText writes the fields back in the same order. The helpers for file names build on each
 * other: FormatFilePath unifies the slashes, GetFileNameWithExt cuts off the folders, and
 * FindExtension splits what is left. GetTextHash also decides the filler length in ABEncryption
 * and a part of Lua bundle names, so its results must not change.
 */
#include "assets/XBundleUtils.h"

#include <algorithm>

#include "engine/asset/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "framework/constants/VersionConfig.h"
#include "framework/log/XLogger.h"
#include "framework/util/SystemUtil.h"

namespace halcyon {
namespace {

/// Null for a line that is no entry. The digest becomes part of a file name, so nothing else may stand there.
Ptr<BundleInfo> ReadEntry(std::string_view line) {
    // The order is name, digest, size, build, original digest, base flag. The first four are
    // required.
    const std::vector<std::string_view> fields = Text::Split(line, ",");
    if (fields.size() < 4) return nullptr;
    const std::optional<int> fileSize = Text::TryParse<int>(fields[2]),
                             buildCode = Text::TryParse<int>(fields[3]);
    // Digits in upper case fail as well, so one digest has just one spelling.
    const bool isDigest =
        fields[1].size() == 32 && fields[1].find_first_not_of("0123456789abcdef") == std::string::npos;
    if (!isDigest || !fileSize || *fileSize < 0 || !buildCode) return nullptr;

    const auto info = Make<BundleInfo>();
    info->name = fields[0];
    info->md5 = fields[1];
    info->fileSize = *fileSize;
    info->buildCode = *buildCode;
    if (fields.size() > 4) info->originMd5 = fields[4];
    // With the field present, only "1" means a base bundle; without it the default, true, stays.
    if (fields.size() > 5) info->isBaseBundle = fields[5] == "1";
    // Comes last, since the name is worked out from the fields set above.
    info->bundleFileName = XBundleUtils::GetBundleFileName(*info);
    return info;
}

/// Where a file name's extension begins, or its end.
std::size_t FindExtension(std::string_view name) {
    // Without a dot rfind gives npos, the largest value, and min turns it into the size.
    // "a.tar.gz" gives 5, the last dot.
    return std::min(name.rfind('.'), name.size());
}

}  // namespace

BundleDict XBundleUtils::toBundleDict(OptionalText text) {
    BundleDict bundles;
    const std::size_t header = text.find('\n');
    if (header == std::string_view::npos) return bundles;
    text.remove_prefix(header + 1);
    std::string firstBroken;
    int brokenCount = 0;
    while (!text.empty()) {
        // The last line may lack its line break; end is then the size of the text.
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = Text::Trim(text.substr(0, end));
        // The limit matters for that last line: with "ab" left, end + 1 is 3, and removing more
        // than the 2 characters would be undefined.
        text.remove_prefix(std::min(end + 1, text.size()));
        const Ptr<BundleInfo> info = ReadEntry(line);
        // An entry that Add turns down counts as broken, and so does a blank line. The rest of the
        // list is still read.
        if (info && bundles.Add(info->name, info)) continue;
        // Only the first broken line is kept, so a damaged list makes one log entry: three broken
        // lines give the first and " and 2 more".
        if (!brokenCount++) firstBroken = line;
    }
    if (brokenCount)
        XLogger::LogError(Format("Parse BundleList Error,ingore line:{0}{1}", firstBroken,
                                 brokenCount > 1 ? Format(" and {0} more", brokenCount - 1) : ""));
    return bundles;
}

std::string XBundleUtils::ToBundleText(const BundleDict& bundles) {
    // Takes the place of the line that toBundleDict skips; without it the first entry would be
    // lost on reading. The file name is not written, as ReadEntry derives it again.
    std::string text = "//***\n";
    for (const auto& [name, info] : bundles)
        text += name + "," + info->md5 + "," + Text::From(info->fileSize) + "," +
                Text::From(info->buildCode) + "," + info->originMd5 + "," + (info->isBaseBundle ? "1" : "0") +
                "\n";
    return text;
}

std::optional<std::string> XBundleUtils::GetUTF8String(const std::optional<Bytes>& bytes) {
    if (!bytes) return std::nullopt;
    // The UTF-8 byte order mark would otherwise become part of the first line. Missing bytes give
    // nothing, which callers can tell from an empty text.
    const bool hasMark = bytes->data.size() > 3 && bytes->data.starts_with("\xEF\xBB\xBF");
    return bytes->data.substr(hasMark ? 3 : 0);
}

std::string XBundleUtils::GetBundleName(std::string_view path, int depth) {
    // A depth of 0 or less stands for 10 levels. "Assets/UI/Icons" with depth 2 becomes
    // "assets_ui".
    if (depth < 1) depth = 10;
    const std::string lower = Text::ToLower(path);
    std::string name;
    // The parts are views into lower, which must therefore outlive the loop.
    for (std::string_view part : Text::Split(lower, "/"))
        if (depth-- > 0) name += (name.empty() ? "" : "_") + std::string(part);
    return name;
}

std::string XBundleUtils::GetLuaBundleNameSuffix(std::string_view path) {
    const std::string name = Text::ToLower(GetFileNameWithExt(path));
    const std::vector<std::string_view> parts = Text::Split(name, "_");
    // Without "data_" in front, the part before the first "_" is the result: "hero_main.lua" gives
    // "hero", while "main.lua" has no "_" and keeps its extension.
    if (parts[0] != "data" || parts.size() < 2) return std::string(parts[0]);
    // Data files are spread over five bundles by the first letter behind "data_". For
    // "Data_Arena.lua" the hash of "a" is 3826002220, which leaves 0, so the result is "data_0".
    return "data_" + Text::From(GetTextHash(parts[1].substr(0, 1)) % 5);
}

const std::string& XBundleUtils::GetBundleEncryptKey() {
    return VersionConfig::BundleEncryptKey;
}

XDirConfig XBundleUtils::GetAssetBundleProject(std::string_view assetPath) {
    const auto config = Assets::LoadBuiltIn<XAssetLoadTypeConfig>("XAssetLoadTypeConfig");
    // Without the configuration an asset counts as one of client_bundle that uses bundles, the
    // defaults of XDirConfig.
    if (!config) return {};
    const auto& folders = config->dirList;
    // Searched from the back, so a later folder overrides an earlier one. The comparison is by
    // characters, not by whole folders: "Assets/UI" also matches "Assets/UIOld/a.png".
    const auto found = std::find_if(folders.rbegin(), folders.rend(), [&](const XDirConfig& folder) {
        return Text::EqualIgnoringCase(assetPath.substr(0, folder.dir.size()), folder.dir);
    });
    return found == folders.rend() ? config->defaultConfig : *found;
}

// ---- Paths ----

std::string XBundleUtils::FormatFilePath(std::string_view path) {
    return Text::Replace(path, "\\", "/");
}
std::string XBundleUtils::GetFileNameWithExt(std::string_view path) {
    const std::string normalized = FormatFilePath(path);
    return normalized.substr(normalized.rfind('/') + 1);  // all of it without a "/"
}
std::string XBundleUtils::GetFileName(std::string_view path) {
    const std::string name = GetFileNameWithExt(path);
    return name.substr(0, FindExtension(name));
}
std::string XBundleUtils::GetFileExt(std::string_view path) {
    const std::string name = GetFileNameWithExt(path);
    // The dot is part of the result: "A/Icon.PNG" gives ".png", and a name without a dot gives an
    // empty text.
    return Text::ToLower(name.substr(FindExtension(name)));
}
std::string XBundleUtils::GetParentPath(std::string_view path) {
    // Only "/" separates folders here, and a path without one comes back whole.
    return std::string(path.substr(0, path.rfind('/')));
}
std::string XBundleUtils::GetPathNoExt(std::string_view path) {
    const std::string normalized = FormatFilePath(path);
    return normalized.substr(0, normalized.rfind('.'));
}
std::string XBundleUtils::GetRootPath() {
    return GetParentPath(Folders::Get().applicationData);
}

bool XBundleUtils::IsExtInList(std::string_view path, const std::vector<std::string>& extensions) {
    // Only the path is lowered, so the extensions must be given in lower case, with their dot if
    // it is to count.
    const std::string lower = Text::ToLower(path);
    return std::ranges::any_of(extensions,
                               [&](const std::string& extension) { return lower.ends_with(extension); });
}
bool XBundleUtils::IsBundleFile(std::string_view path) {
    const std::string extension = GetFileExt(path);
    // A file without any extension counts as a bundle too.
    return extension.empty() || extension == ".bundle";
}

std::int64_t XBundleUtils::GetHashCode(std::string_view path) {
    // Folders and extension don't count, so files of the same name share a code. The sign is
    // dropped in 64 bits because -2147483648 has no positive counterpart in 32.
    return std::abs(std::int64_t(std::int32_t(GetTextHash(GetFileName(path)))));
}
std::uint32_t XBundleUtils::GetTextHash(std::string_view text) {
    std::uint32_t hash = 0x811C9DC5;  // FNV-1a
    // The cast keeps bytes above 127 from turning negative and spoiling the upper bits. The
    // product is meant to wrap at 32 bits; "a" gives 0xE40C292C, and an empty text the start
    // value.
    for (const char c : text)
        hash = (hash ^ static_cast<unsigned char>(c)) * 0x01000193;
    return hash;
}

// Scripts know GetPathNoExt also as GetResourceAssetPath, so a change to it reaches callers of
// both names.
HALCYON_DESCRIBE(XBundleUtils) {
    type.Method("toBundleDict", &XBundleUtils::toBundleDict)
        .Method("ToBundleText", &XBundleUtils::ToBundleText)
        .Method("GetBundleFileName", &XBundleUtils::GetBundleFileName)
        .Method("GetUTF8String", &XBundleUtils::GetUTF8String)
        .Method("GetBundleEncryptKey", &XBundleUtils::GetBundleEncryptKey)
        .Method("UpdateBundleDecryptKey", &XBundleUtils::UpdateBundleDecryptKey)
        .Method("isEncrypted", &XBundleUtils::isEncrypted)
        .Method("getPlatformKeyword", &SystemUtil::GetPlatformKeyword)
        .Method("LoadFromFile", &XBundleUtils::LoadFromFile)
        .Method("LoadFromFileAsync", &XBundleUtils::LoadFromFileAsync)
        .Method("UseAssetFromBundle", &XBundleUtils::UseAssetFromBundle)
        .Method("GetAssetBundleProject", &XBundleUtils::GetAssetBundleProject)
        .Method("FormatFilePath", &XBundleUtils::FormatFilePath)
        .Method("GetFileName", &XBundleUtils::GetFileName)
        .Method("GetFileNameWithExt", &XBundleUtils::GetFileNameWithExt)
        .Method("GetFileExt", &XBundleUtils::GetFileExt)
        .Method("GetParentPath", &XBundleUtils::GetParentPath)
        .Method("GetPathNoExt", &XBundleUtils::GetPathNoExt)
        .Method("GetResourceAssetPath", &XBundleUtils::GetPathNoExt)
        .Method("GetDatabaseAssetPath", &XBundleUtils::GetDatabaseAssetPath)
        .Method("GetRootPath", &XBundleUtils::GetRootPath)
        .Method("GetBundleAssetPath", &XBundleUtils::GetBundleAssetPath)
        .Method("GetBundleName", &XBundleUtils::GetBundleName)
        .Method("GetLuaBundleNameSuffix", &XBundleUtils::GetLuaBundleNameSuffix)
        .Method("GetHashCode", &XBundleUtils::GetHashCode)
        .Method("IsExtInList", &XBundleUtils::IsExtInList)
        .Method("IsIngoreFile", &XBundleUtils::IsIngoreFile)
        .Method("IsBundleFile", &XBundleUtils::IsBundleFile)
        .Method("IsSceneFile", &XBundleUtils::IsSceneFile)
        .Method("IsPrefabFile", &XBundleUtils::IsPrefabFile)
        .Method("IsMaterialFile", &XBundleUtils::IsMaterialFile);
}

}  // namespace halcyon
