#include "sdk/base/Localize.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertJson.h"
#include "sdk/base/FileTool.h"
#include "sdk/base/SdkLine.h"

namespace halcyon::pelican {
namespace {

/// In the order of LANGUAGE.
constexpr struct Language {
    const char* name;
    std::string_view key;
    SystemLanguage system;
} kLanguages[] = {
    {"LANGUAGE_EN", "en", SystemLanguage::English},
    {"LANGUAGE_CN_Simplified", "cn", SystemLanguage::ChineseSimplified},
    {"LANGUAGE_CN_Traditional", "tw", SystemLanguage::ChineseTraditional},
    {"LANGUAGE_KR", "kr", SystemLanguage::Korean},
    {"LANGUAGE_TH", "th", SystemLanguage::Thai},
    {"LANGUAGE_IN", "in", SystemLanguage::Indonesian},
    {"LANGUAGE_ES", "es", SystemLanguage::Spanish},
    {"LANGUAGE_PT", "pt", SystemLanguage::Portuguese},
};
constexpr const char* kSections[] = {"ErrorTypeException", "ErrorTypeError", "ErrorTypeError1"};

template <class T>
Localize::LANGUAGE FindLanguage(T Language::*column, T value) {
    const Language* const found = std::ranges::find(kLanguages, value, column);
    return found == std::end(kLanguages) ? Localize::LANGUAGE_EN : Localize::LANGUAGE(found - kLanguages);
}

Localize::LANGUAGE g_Language = Localize::GetLanguage();
Json g_Tips;

std::string ReadTips(Localize::LANGUAGE language) {
    return FileTool::ReadStreamingAssetsFile(kLanguages[language].name + std::string(".json"));
}

}  // namespace

std::string Localize::ErrorTipsFor(ErrorType type, int code) {
    const bool isRange = type == ErrorTypeException && code >= 300 && code < 600;
    const std::string key = isRange ? Text::From(code / 100) + "0x" : Text::From(code);
    const std::string name = kSections[type];
    try {
        const Json tips = GetErrorTipsDict();
        const Json& section = tips[name];
        if (const Json& tip = section[key])
            return tip.Text().empty() ? name + " \"unknown\" value is null"
                                      : Format("({0})-{1}", code, tip.Text());
        const Json& unknown = section["unknown"];
        return unknown ? Format("({0})-{1}", code, unknown.Text()) : name + " dict not key unknown";
    } catch (const Error& error) {
        return "localize json not found dict: " + error.Message();
    }
}

void Localize::SetLanguage(std::string_view key) {
    SdkLine("SetLanguage languageKey:" + std::string(key));
    g_Language = FindLanguage(&Language::key, key);
    RefreshConfig();
}

Localize::LANGUAGE Localize::GetLanguage() {
    return FindLanguage(&Language::system, Application::GetSystemLanguage());
}

void Localize::RefreshConfig() {
    const std::string name = kLanguages[g_Language].name;
    std::string text = ReadTips(g_Language);
    SdkLine("Language:" + name);
    if (text.empty()) {
        SdkLine(name + ".json IsNullOrEmpty");
        text = ReadTips(GetLanguage());
    }
    g_Tips = {};
    if (!text.empty()) g_Tips = Json::Parse(text, name);
}

Json Localize::GetErrorTipsDict() {
    if (!g_Tips) RefreshConfig();
    return g_Tips;
}

static std::string TipsForScripts(int type, int code) {
    if (type < 0 || type >= std::ssize(kSections)) throw Error("There is no error type " + Text::From(type));
    return Localize::ErrorTipsFor(Localize::ErrorType(type), code);
}

HALCYON_DESCRIBE(Localize) {
    type.Method("ErrorTipsFor", &TipsForScripts)
        .Method("SetLanguage", &SetLanguage)
        .Method("GetLanguage", &GetLanguage)
        .Method("RefreshConfig", &RefreshConfig)
        .Method("GetErrorTipsDict", &GetErrorTipsDict)
        .ReadOnly("Language", &g_Language);
}
HALCYON_DESCRIBE_PLAIN_AS(Localize::LANGUAGE, "Localize.LANGUAGE") {
    for (const Language& language : kLanguages)
        type.Name(language.name, Localize::LANGUAGE(&language - kLanguages));
}
HALCYON_DESCRIBE_PLAIN_AS(Localize::ErrorType, "Localize.ErrorType") {
    for (const auto& section : kSections)
        type.Name(section, Localize::ErrorType(&section - kSections));
}

}  // namespace halcyon::pelican
