#pragma once

#include "engine/core/Json.h"
#include "engine/object/Type.h"

namespace halcyon::pelican {

/// Tips for the codes of failures, in the player's language: each language has a file in the content folder.
class Localize {
    HALCYON_PLAIN(Localize)

    enum LANGUAGE {
        LANGUAGE_EN,
        LANGUAGE_CN_Simplified,
        LANGUAGE_CN_Traditional,
        LANGUAGE_KR,
        LANGUAGE_TH,
        LANGUAGE_IN,
        LANGUAGE_ES,
        LANGUAGE_PT
    };
    enum ErrorType {
        ErrorTypeException,  ///< the request has failed
        ErrorTypeError,      ///< the service has answered with a code
        ErrorTypeError1,
    };

    /// "(code)-tip", or what is wrong with the tips. It never fails.
    static std::string ErrorTipsFor(ErrorType type, int code);

    static void SetLanguage(std::string_view key);  ///< "cn", "en"...; an unknown one is English
    static LANGUAGE GetLanguage();                  ///< the system's
    static void RefreshConfig();
    static Json GetErrorTipsDict();
};
HALCYON_DESCRIBED(Localize::LANGUAGE)
HALCYON_DESCRIBED(Localize::ErrorType)

}  // namespace halcyon::pelican
