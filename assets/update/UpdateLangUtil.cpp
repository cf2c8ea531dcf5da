/*
 * Looks up the update's texts by language number and key. Init copies the lists of InnerLangConfig
 * into a map of maps and sees to it that the settings hold a language. The lookups read that
 * setting anew at each call, so a change of language takes effect with the next text. Until Init
 * has run they find nothing and return placeholders.
 */
#include "assets/update/UpdateLangUtil.h"

#include <algorithm>

#include "assets/update/InnerLangConfig.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Settings.h"
#include "framework/constants/VersionConfig.h"
#include "framework/log/XLogger.h"
#include "framework/text/FormatArguments.h"

namespace halcyon {
namespace {

constexpr const char* kChosenLanguage = "LanguageTypePrefKey";

int GetLanguage() {
    return Settings::GetInt(kChosenLanguage, -1);
}

}  // namespace

void UpdateLangUtil::Init() {
    XLogger::Guard([] {
        InnerLangConfig::Init();
        const Ptr<ValueList> lists = InnerLangConfig::langList();
        for (const Value& entry : lists->items) {
            const auto* list = entry.As<LanguageList>();
            if (!list) continue;
            // Plain assignment lets a later pair replace an earlier one of the same language and
            // key.
            for (const Value& text : list->languageList->items)
                if (const auto* pair = text.As<LanguagePair>())
                    s_Texts[list->langType][pair->key] = pair->value;
        }

        if (!Settings::Has(kChosenLanguage)) {
            // A build default below 1 is raised, so 0 is stored as 1, which is "cn".
            Settings::SetInt(kChosenLanguage, std::max(VersionConfig::DefaultLanguage, 1));
            Settings::Save();
        }
    });
}

std::string UpdateLangUtil::GetString(const std::string& key) {
    // For a language without texts this adds an empty map, so the search below simply finds
    // nothing.
    const auto& texts = s_Texts[GetLanguage()];
    const auto found = texts.find(key);
    return found == texts.end() ? GetMissing(key) : found->second;
}

std::string UpdateLangUtil::GetString(const std::string& key, const std::vector<FormatArgument>& arguments) {
    // Set beforehand, so that there is something to show when the formatting throws before the
    // assignment, for example "3_LoginTips006".
    std::string text = GetMissing(key);
    XLogger::Guard([&] { text = FormatList(GetString(key), arguments); });
    return text;
}

std::string UpdateLangUtil::GetMissing(const std::string& key) {
    return Text::From(GetLanguage()) + "_" + key;
}

const char* UpdateLangUtil::GetCurrentLangKey() {
    constexpr const char* keys[] = {"cn", "tw", "en", "kr", "th", "in", "vn"};
    const int language = GetLanguage();
    // Languages count from 1 and the array from 0: 3 gives keys[2], "en". The -1 of a missing
    // setting, 0 and 8 all give "cn".
    return language >= 1 && language <= int(std::size(keys)) ? keys[language - 1] : "cn";
}

HALCYON_DESCRIBE(UpdateLangUtil) {
    type.Method("Init", &UpdateLangUtil::Init)
        .Method(
            "GetString",
            [](const std::string& key, ScriptStack& stack) {
                // The key is itself on the stack at index 0, so only a count above 1 means that
                // there are arguments, which begin at index 1.
                const bool isPattern = stack.GetCount() > 1;
                stack.PushText(isPattern ? GetString(key, ReadFormatArguments(stack, 1)) : GetString(key));
            })
        .Method("GetCurrentLangKey", &UpdateLangUtil::GetCurrentLangKey);
}

}  // namespace halcyon
