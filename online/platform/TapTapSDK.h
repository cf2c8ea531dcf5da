#pragma once

#include "online/platform/SignInService.h"
#include "online/platform/SimpleSDK.h"

namespace halcyon {

/// The players' channel: its sign-in, its age check, then the account service. It logs out a player whose
/// play time is over.
class TapTapSDK final : public SimpleSDK {
    HALCYON_CLASS(TapTapSDK, SimpleSDK)
public:
    explicit TapTapSDK(std::unique_ptr<SignInService> service) : m_Service(std::move(service)) {}

    void Init(sdkCallBack platform) override;
    void DoLogin(Ptr<ScriptTable> ignored) override;
    void DoLogout() override;  ///< the play time runs on

    void AntiAddictionInitCallBack(int code, const std::string& result);
    void LoginFinish(const std::optional<SignInService::AccessToken>& access);
    void AntiAddictionTimeRun(int count);

private:
    void CheckAge(Callback<void()> then);
    void FailLogin(const SignInService::Failure& failure);
    void StopCountdown();

    const std::unique_ptr<SignInService> m_Service;  // ours alone, so its callbacks never outlast us
    std::optional<SignInService::AccessToken> m_AccessToken;
    int m_SecondsLeft = 0, m_AgeRange = 0;
    std::optional<int> m_Countdown;
};

}  // namespace halcyon
