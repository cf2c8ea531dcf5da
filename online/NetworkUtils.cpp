#include "online/NetworkUtils.h"

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"

namespace halcyon {

HALCYON_DESCRIBE(NetworkUtils) {
    type.Method("GetClientTime", &TimeUtil::GetClientTime)
        .Property("GamePauseTimeOut", &GamePauseTimeOut)
        .Property("GamePauseNetCount", &GamePauseNetCount)
        .Property("GameServerAutoReconnetCount", &GameServerAutoReconnetCount)
        .Property("NetNoActiveTimeOut", &NetNoActiveTimeOut)
        .Property("ClientLogURL", &ClientLogURL);
}

HALCYON_DESCRIBE(NetAuthTimeOut) {
    type.Constructor<>()
        .Method("StartAuth", &NetAuthTimeOut::StartAuth)
        .Method("StopRecord", &NetAuthTimeOut::StopRecord)
        .Method("OnTimeOut", &NetAuthTimeOut::OnTimeOut);
}

}  // namespace halcyon
