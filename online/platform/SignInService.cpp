/*
 * Signs in a guest from the settings and answers each callback before the call returns. SignIn
 * refuses if the settings lack an address or the guest's keys; the age check lets everyone play.
 * InitAgeCheck has to come before StartAgeCheck, which calls the callback stored there.
 */
#include "online/platform/SignInService.h"

#include "framework/constants/VersionConfig.h"

namespace halcyon {
namespace {

class GuestSignIn final : public SignInService {
    static constexpr int kNoService = 1;

    void Init(const Settings&) override {}

    void GetCurrentUser(Then<std::optional<std::string>> then, Else) override { then(m_User); }
    void SignIn(Then<std::string> then, Else fail) override {
        // The code makes a difference to TapTapSDK::FailLogin: with one the failure is logged as a
        // plain line, without one, as below, as an error.
        if (VersionConfig::EntryURL.empty()) return fail({kNoService, "There is no account service"});
        if (VersionConfig::kid.empty() || VersionConfig::macKey.empty())
            return fail({.message = "Nobody can sign in: the settings name no guest (kid and macKey)"});
        then(m_User.emplace("guest"));
    }
    void SignOut(Then<> then, Else) override {
        m_User.reset();
        then();
    }
    void GetAccessToken(Then<std::optional<AccessToken>> then, Else) override {
        then(AccessToken{VersionConfig::kid, VersionConfig::macKey});
    }
    void FetchUnionId(Then<std::string> then, Else) override { then("guest"); }

    void InitAgeCheck(const AgeCheckSettings&, Then<int, std::string> onVerdict) override {
        m_OnVerdict = std::move(onVerdict);
    }
    // The verdict arrives inside this call, so TapTapSDK has already begun its login request when
    // StartAgeCheck returns.
    void StartAgeCheck(const std::string&) override { m_OnVerdict(kMayPlay, ""); }
    void ExitAgeCheck() override {}
    int RemainingTime() override { return 0; }
    int AgeRange() override { return 0; }

    std::optional<std::string> m_User;
    Then<int, std::string> m_OnVerdict;
};

}  // namespace

std::unique_ptr<SignInService> MakeGuestSignIn() {
    return std::make_unique<GuestSignIn>();
}

}  // namespace halcyon
