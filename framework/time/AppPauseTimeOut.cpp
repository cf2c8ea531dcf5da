#include "framework/time/AppPauseTimeOut.h"

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"

namespace halcyon {

void AppPauseTimeOut::OnApplicationPause(bool isPaused) {
    s_IsAppPaused = isPaused;
    if (isPaused) s_PauseTime = TimeUtil::GetClientTime();
}

int AppPauseTimeOut::GetPauseTime() {
    return s_IsAppPaused ? int(TimeUtil::GetClientTime() - s_PauseTime) : 0;
}

HALCYON_DESCRIBE(AppPauseTimeOut) {
    type.Method("OnApplicationPause", &AppPauseTimeOut::OnApplicationPause)
        .Method("IsAppPaused", &AppPauseTimeOut::IsAppPaused)
        .Method("GetPauseTime", &AppPauseTimeOut::GetPauseTime);
}

}  // namespace halcyon
