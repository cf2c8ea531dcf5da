#include "engine/object/ClassBuilder.h"
#include "engine/platform/Settings.h"

namespace halcyon {

/// What scripts remember from run to run. Every change is on the disk at once.
class PPFacade {
    HALCYON_PLAIN(PPFacade)

    static void SetString(const std::string& key, const std::string& value) {
        Settings::SetText(key, value);
        Settings::Save();
    }
    static void SetInt(const std::string& key, int value) {
        Settings::SetInt(key, value);
        Settings::Save();
    }
};

HALCYON_DESCRIBE(PPFacade) {
    type.Method("GetString", &Settings::GetText, "")
        .Method("SetString", &SetString)
        .Method("GetInt", &Settings::GetInt, 0)
        .Method("SetInt", &SetInt)
        .Method("HasKey", &Settings::Has);
}

}  // namespace halcyon
