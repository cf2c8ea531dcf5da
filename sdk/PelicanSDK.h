#pragma once

#include "framework/modules/TSingleton.h"

namespace halcyon::pelican {

/// The start and the end of the account SDK. Requests don't go through it: see requests/BaseRequest.h.
class PelicanSDK final : public TSingleton<PelicanSDK> {
    HALCYON_CLASS(PelicanSDK, Counted)
    using TSingleton::Init;

public:
    /// Succeeds once the service has told its clock. After a failure requests can still be made.
    void Init(std::string host, std::string appId, std::string secret,
              Callback<void(int code, const std::string& message)> onFailure, Callback<void()> onSuccess);

    void InitTimer();  ///< unless it runs, or both recorders are off
    void StopTimer();
    static void OnTick();  ///< from any thread: both recorders upload
    static bool Application_wantsToQuit();
};

}  // namespace halcyon::pelican
