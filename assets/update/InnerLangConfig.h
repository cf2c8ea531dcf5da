#pragma once

#include <string>
#include <vector>

namespace halcyon {

struct LanguagePair {
    std::string key, value;
};

struct LanguageList {
    int langType;  ///< see UpdateLangUtil
    std::vector<LanguagePair> languageList;
};

/// The texts that the client shows before it can load any table.
struct InnerLangConfig {
    static inline std::vector<LanguageList> langList;  ///< empty before Init

    static void Init();
};

}  // namespace halcyon
