#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace halcyon {

/// A file that people, or programs of the build, have made.
struct ContentFile {
    std::string path;  ///< below its content folder: the asset's path
    std::string file;  ///< where it lies
};

/// All files in `folder` of each source, in the order of their paths.
std::vector<ContentFile> FindContent(const std::vector<std::string>& sources, const std::string& folder);

/// What is wrong with the content, a line for each problem, so that all of it is told at once.
class Problems {
public:
    /// What is told already is not told again.
    void Add(const ContentFile& where, std::string_view text);
    /// The same for what the client can live with: a name that nothing has yet.
    void Doubt(const ContentFile& where, std::string_view text);

    /// The file of that path has a problem that is told elsewhere.
    void Excuse(std::string_view path);
    /// Whether that asset, or the file that it is made of, has a problem. Then those who need it have none.
    bool IsAbout(std::string_view path) const;

    const std::vector<std::string>& GetAll() const { return m_Problems; }
    const std::vector<std::string>& GetDoubts() const { return m_Doubts; }

private:
    std::vector<std::string> m_Problems, m_Doubts;
    std::set<std::string> m_Told, m_Paths;
};

}  // namespace halcyon
