#pragma once

#include <map>

#include "config/catalogue/MediaTables.h"
#include "engine/core/Format.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

/// What the player reads and sees in his language, once there are tables.
class LangFacade {
    HALCYON_PLAIN(LangFacade)

    /// Where there is no such key, a text that says so.
    static std::string GetLang(std::string_view key);
    static std::string GetFormatLang(std::string_view key, const std::vector<FormatArgument>& arguments);

    // Nothing when there is none. Paths have no extension.
    static Ptr<Sprite> GetLanSprite(const std::string& path);
    static Ref<SceneObject> GetLanGameObject(const std::string& path);

    /// A language by its number; what is shown already stays until it is refreshed.
    static void SetLanguageSuffix(int languageId) { s_Suffix = GetLanguageSuffixById(languageId); }
    static const char* GetLanguageSuffixById(int languageId);  ///< "cn" for an unknown one

    static const Ptr<LangsCTable>& GetLangTable(const std::string& suffix);
    static void ClearLang() { s_Tables.clear(); }  ///< they are read again

private:
    static inline std::string s_Suffix = "cn";
    static inline std::map<std::string, Ptr<LangsCTable>> s_Tables;
};

}  // namespace halcyon
