#pragma once

#include "engine/core/JsonShape.h"

namespace halcyon::pelican {

// The shapes of the account service's data.
extern const JsonShape kMap, kLoginResult, kVerifyIdentityResult, kNoticeLoginResults, kNoticesResult,
    kVersionDetailResult, kAreaServerResult, kServerResults, kTranslateResult, kTranslateResults,
    kRecordResult;

}  // namespace halcyon::pelican
