/*
 * Finds texts, sprites and prefabs for the current language, whose suffix serves both as the key
 * of the text table and as a folder in asset paths. A table is made when its suffix is first asked
 * for and kept until ClearLang.
 */
#include "ui/localization/LangFacade.h"

#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/FormatArguments.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

std::string LangFacade::GetLang(std::string_view key) {
    // An empty key gives an empty text, not the message about a missing one.
    if (key.empty()) return {};
    const LangCVO* row = GetLangTable(s_Suffix)->getByID(key);
    return row ? std::string(row->value) : "Can not find LangId:" + std::string(key);
}

std::string LangFacade::GetFormatLang(std::string_view key, const std::vector<FormatArgument>& arguments) {
    // The message for a missing key passes through the formatting as well.
    return FormatList(GetLang(key), arguments);
}

Ptr<Sprite> LangFacade::GetLanSprite(const std::string& path) {
    // With the suffix "en", "icon/coin" becomes "Localized/en/sprite/icon/coin.png".
    return ResFacade::LoadSpriteByPath("Localized/" + s_Suffix + "/sprite/" + path + ".png");
}
Ref<SceneObject> LangFacade::GetLanGameObject(const std::string& path) {
    return ResFacade::LoadGameObjectByPath("Localized/" + s_Suffix + "/prefab/" + path + ".prefab");
}

const char* LangFacade::GetLanguageSuffixById(int languageId) {
    // Numbers start at 1, so the order matters: 3 gives "en", while 0 and 8 give "cn".
    static constexpr const char* kSuffixes[]{"cn", "tw", "en", "kr", "th", "in", "vn"};
    return languageId >= 1 && languageId <= int(std::size(kSuffixes)) ? kSuffixes[languageId - 1]
                                                                      : kSuffixes[0];
}

const Ptr<LangsCTable>& LangFacade::GetLangTable(const std::string& suffix) {
    // The reference is to the map's own entry, so the new table is stored by the assignment below.
    // ClearLang ends that entry; whoever needs the table longer has to copy the pointer.
    Ptr<LangsCTable>& table = s_Tables[suffix];
    if (!table) {
        table = Make<LangsCTable>();
        table->setLanguageSuffix(suffix);
    }
    return table;
}

static std::string GetLangOfAny(OptionalText key) {
    return LangFacade::GetLang(key);
}

HALCYON_DESCRIBE(LangFacade) {
    type.Method("GetLang", &GetLangOfAny)
        .Method("GetFormatLang",
                [](OptionalText key, ScriptStack& stack) {
                    // The number of arguments varies from call to call, so they are read from the
                    // script stack here.
                    stack.PushText(LangFacade::GetFormatLang(key, ReadFormatArguments(stack, 1)));
                })
        .Method("GetLanSprite", &LangFacade::GetLanSprite)
        .Method("GetLanGameObject", &LangFacade::GetLanGameObject)
        .Method("SetLanguageSuffix", &LangFacade::SetLanguageSuffix)
        .Method("GetLanguageSuffixById", &LangFacade::GetLanguageSuffixById)
        .Method("GetLangTable", &LangFacade::GetLangTable)
        .Method("ClearLang", &LangFacade::ClearLang);
}

}  // namespace halcyon
