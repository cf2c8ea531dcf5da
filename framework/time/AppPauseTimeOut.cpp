/*
 * Remembers the second at which a pause began; whether one is stored is also the paused state
 * itself.
 */
#include "framework/time/AppPauseTimeOut.h"

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"

namespace halcyon {

// A second pause report without a resume in between starts the count again from 0.
void AppPauseTimeOut::OnApplicationPause(bool isPaused) {
    s_PausedSince = isPaused ? std::optional(TimeUtil::GetClientTime()) : std::nullopt;
}

int AppPauseTimeOut::GetPauseTime() {
    return s_PausedSince ? int(TimeUtil::GetClientTime() - *s_PausedSince) : 0;
}

HALCYON_DESCRIBE(AppPauseTimeOut) {
    type.Method("OnApplicationPause", &AppPauseTimeOut::OnApplicationPause)
        .Method("IsAppPaused", &AppPauseTimeOut::IsAppPaused)
        .Method("GetPauseTime", &AppPauseTimeOut::GetPauseTime);
}

}  // namespace halcyon
