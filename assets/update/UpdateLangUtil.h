#pragma once

#include <map>

#include "engine/core/Format.h"
#include "engine/object/Type.h"

namespace halcyon {

/// The texts of the update in the player's language, which the settings know. Languages have a number and a
/// short key: 1 "cn", 2 "tw", 3 "en", 4 "kr", 5 "th", 6 "in", 7 "vn".
class UpdateLangUtil {
    HALCYON_PLAIN(UpdateLangUtil)

    static void Init();  ///< a new player has the language of the build

    /// A missing text reads like "1_LoginTips006".
    static std::string GetString(const std::string& key);
    static std::string GetString(const std::string& key, const std::vector<FormatArgument>& arguments);
    static const char* GetCurrentLangKey();

private:
    static std::string GetMissing(const std::string& key);

    static inline std::map<int, std::map<std::string, std::string>> s_Texts;  // by language
};

}  // namespace halcyon
