#include "engine/object/Callback.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"
#include "framework/time/TimeUtil.h"

namespace halcyon {

/// The limits by which the scripts pause and reconnect.
class NetworkUtils {
    HALCYON_PLAIN(NetworkUtils)

    static inline float GamePauseTimeOut = 5, GamePauseNetCount = 400;
    static inline float GameServerAutoReconnetCount = 5, NetNoActiveTimeOut = 6;
    static inline std::string ClientLogURL;
};

/// Keeps what is to happen when an authentication takes too long. It has no timer: its owner says when.
class NetAuthTimeOut final : public Counted {
    HALCYON_CLASS(NetAuthTimeOut, Counted)
public:
    void StartAuth(Callback<void()> callback) { m_Callback = std::move(callback); }
    void StopRecord() { m_Callback = {}; }
    void OnTimeOut() { std::exchange(m_Callback, {})(); }

private:
    Callback<void()> m_Callback;
};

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
