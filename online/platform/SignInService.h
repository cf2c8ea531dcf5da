#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/object/Callback.h"

namespace halcyon {

/// The channel's own sign-in and its check of age and play time. Each call that takes callbacks ends in one
/// of them, on the main thread.
class SignInService {
public:
    struct Settings {
        std::string clientId, clientToken, address, region;
    };
    struct AgeCheckSettings {
        std::string gameId;
        bool usesSignIn, usesAgeRange;
    };
    struct AccessToken {
        std::string kid, macKey;
    };
    struct Failure {
        std::optional<int> code;  ///< none when it is not one of the service's own
        std::string message;
    };
    template <class... Result>
    using Then = Callback<void(const Result&...)>;
    using Else = Then<Failure>;

    static constexpr int kCancelled = 80002;  ///< a failure's code
    static constexpr int kMayPlay = 500;      ///< a verdict of the age check

    virtual ~SignInService() = default;
    virtual void Init(const Settings& settings) = 0;

    virtual void GetCurrentUser(Then<std::optional<std::string>> then, Else fail) = 0;
    virtual void SignIn(Then<std::string> then, Else fail) = 0;  ///< gives the user
    virtual void SignOut(Then<> then, Else fail) = 0;
    virtual void GetAccessToken(Then<std::optional<AccessToken>> then, Else fail) = 0;
    virtual void FetchUnionId(Then<std::string> then, Else fail) = 0;

    virtual void InitAgeCheck(const AgeCheckSettings& settings, Then<int, std::string> onVerdict) = 0;
    virtual void StartAgeCheck(const std::string& unionId) = 0;
    virtual void ExitAgeCheck() = 0;
    virtual int RemainingTime() = 0;  ///< seconds; 0 without a limit
    virtual int AgeRange() = 0;
};

/// A desktop has no such service. This one signs in the guest of the settings, without a dialog or a limit.
std::unique_ptr<SignInService> MakeGuestSignIn();

}  // namespace halcyon
