#pragma once

#include "sdk/requests/BaseRequest.h"

namespace halcyon::pelican {

/// Exchanges the credentials of a channel for the account's token, which later requests take along.
class LoginRequest : public BaseRequest {
    HALCYON_REQUEST(LoginRequest, BaseRequest)
    PARAMETER(MaybeText, ChannelId);
    PARAMETER(Attributes, LoginParams);  ///< the credentials

    std::string GetLoginParamsJson() const { return LoginParams.Write(); }
    std::string GetTrackParamsJson() const;
    void subClassSuccessOverridMethod(Json& result) override;

    template <const char* key>
    /// An Error before it is set.
    std::string GetCredential() const {
        return LoginParams[key].Text();
    }
    template <const char* key>
    void SetCredential(std::string value) {
        LoginParams[key] = std::move(value);
    }
};

class LoginUidRequest final : public LoginRequest {
    HALCYON_REQUEST(LoginUidRequest, LoginRequest)
    PARAMETER(MaybeText, Uid);
};

/// A channel only has names for its credentials: scripts set them as properties.
#define HALCYON_LOGIN_CHANNEL(Class)          \
    class Class final : public LoginRequest { \
        HALCYON_CLASS(Class, LoginRequest)    \
    }

HALCYON_LOGIN_CHANNEL(LoginDevRequest);
HALCYON_LOGIN_CHANNEL(LoginTapTapRequest);
HALCYON_LOGIN_CHANNEL(LoginGooglePlayRequest);
HALCYON_LOGIN_CHANNEL(LoginMetaQuestRequest);
HALCYON_LOGIN_CHANNEL(LoginPartnerSdkRequest);
HALCYON_LOGIN_CHANNEL(LoginBrackenfoldRequest);
HALCYON_LOGIN_CHANNEL(LoginWicketRequest);
HALCYON_LOGIN_CHANNEL(LoginOtherRequest);
#undef HALCYON_LOGIN_CHANNEL

}  // namespace halcyon::pelican
