#pragma once

#include "framework/modules/TSingleton.h"

namespace halcyon::pelican {

/// The start and the end of the account SDK. Requests don't go through it: see requests/BaseRequest.h.
class PelicanSDK final : public TSingleton<PelicanSDK> {
    HALCYON_CLASS(PelicanSDK, Counted)
    using TSingleton::Init;

public:
    using WhenFailed = Callback<void(int code, const std::string& message)>;
    /// Succeeds once the service has told its clock, for which it is asked until it does. Only the first
    /// failure is told. Requests can be made at once.
    void Init(std::string host, std::string appId, std::string secret, WhenFailed onFailure,
              const Callback<void()>& onSuccess);
    void SetHost(std::string host);  ///< requests go there from now on, by the clock that it tells

    void InitTimer();  ///< unless it runs, or both recorders are off
    void StopTimer();
    static void OnTick();  ///< from any thread: both recorders upload
    static bool Application_wantsToQuit();

private:
    void AskForClock();

    WhenFailed m_OnFailure;  // both are called once
    Callback<void()> m_OnSuccess;
    int m_QuestionCount = 0;
};

}  // namespace halcyon::pelican
