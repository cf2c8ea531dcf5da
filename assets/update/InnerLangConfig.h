#pragma once

#include <string>

#include "engine/object/ValueList.h"

namespace halcyon {

class LanguagePair final : public Counted {
    HALCYON_CLASS(LanguagePair, Counted)
public:
    LanguagePair(std::string key, std::string value) : key(std::move(key)), value(std::move(value)) {}

    std::string key, value;
};

class LanguageList final : public Counted {
    HALCYON_CLASS(LanguageList, Counted)
public:
    explicit LanguageList(int langType) : langType(langType) {}
    void AddLang(const std::string& key, const std::string& text) {
        languageList->Add(Make<LanguagePair>(key, text));
    }

    int langType;                                     ///< see UpdateLangUtil
    Ptr<ValueList> languageList = Make<ValueList>();  ///< of LanguagePair
};

/// The texts that the client shows before it can load any table. Scripts may add to them.
class InnerLangConfig {
    HALCYON_PLAIN(InnerLangConfig)

    static Ptr<ValueList> langList();  ///< of LanguageList
    static void Init();                ///< adds those that are built in, once
};

}  // namespace halcyon
