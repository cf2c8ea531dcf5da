/*
 * Maps window names to template paths for scripts, and treats a repeated name and an unknown one
 * as errors.
 */
#include <map>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// For scripts: where the templates of windows are, by name.
class XUIPathConfig final : public Counted {
    HALCYON_CLASS(XUIPathConfig, Counted)
public:
    void AddUIPrefabPath(const std::string& name, const std::string& path) {
        // A failed emplace changes nothing, so the first path stays in force.
        if (!m_Paths.emplace(name, path).second) throw Error("There is a path for " + name + " already");
    }
    // The reference stays good as long as the object lives, since entries are never changed or
    // removed.
    const std::string& GetUIPrefabPath(const std::string& name) const {
        const auto path = m_Paths.find(name);
        if (path == m_Paths.end()) throw Error("There is no path for " + name);
        return path->second;
    }

private:
    std::map<std::string, std::string> m_Paths;
};

HALCYON_DESCRIBE(XUIPathConfig) {
    type.Constructor<>()
        .Method("AddUIPrefabPath", &XUIPathConfig::AddUIPrefabPath)
        .Method("GetUIPrefabPath", &XUIPathConfig::GetUIPrefabPath);
}

}  // namespace halcyon
