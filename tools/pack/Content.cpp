/*
 * Collects the content files of several sources into one sorted list and keeps the record of what
 * is wrong with them. Problems marks paths besides its lines, so that other checks can ask IsAbout
 * and stay silent about what follows from a known fault.
 */
#include "tools/pack/Content.h"

#include <algorithm>
#include <filesystem>

#include "assets/XBundleUtils.h"
#include "engine/core/Text.h"

namespace halcyon {

std::vector<ContentFile> FindContent(const std::vector<std::string>& sources, const std::string& folder) {
    std::vector<ContentFile> files;
    for (const std::string& source : sources) {
        const std::filesystem::path root = std::filesystem::path(source) / folder;
        if (!std::filesystem::is_directory(root)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
            if (entry.is_regular_file() && !XBundleUtils::IsIngoreFile(entry.path().string()))
                files.push_back(
                    {entry.path().lexically_relative(root).generic_string(), entry.path().string()});
    }
    // Directories are walked in no set order. Of the same path in two sources both stay, the
    // earlier source first.
    std::ranges::stable_sort(files, {}, &ContentFile::path);
    return files;
}

void Problems::Add(const ContentFile& where, std::string_view text) {
    Excuse(where.path);
    const auto [told, isNew] = m_Told.insert(where.file + ": " + std::string(text));
    if (isNew) m_Problems.push_back(*told);
}

// Does not mark the path, so a doubt alone leaves IsAbout false.
void Problems::Doubt(const ContentFile& where, std::string_view text) {
    m_Doubts.push_back(where.file + ": " + std::string(text));
}

void Problems::Excuse(std::string_view path) {
    m_Paths.insert(Text::ToLower(path));
}
bool Problems::IsAbout(std::string_view path) const {
    // "a/b.mesh" has a problem when "a/b.bake" has one, as it is made from that.
    const std::string stem = Text::ToLower(XBundleUtils::GetPathNoExt(path));
    return m_Paths.contains(Text::ToLower(path)) || m_Paths.contains(stem + ".bake") ||
           m_Paths.contains(stem + ".graph");
}

}  // namespace halcyon
