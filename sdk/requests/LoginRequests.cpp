#include "sdk/requests/LoginRequests.h"

#include <array>

#include "sdk/device/PelicanPlatformInterface.h"
#include "sdk/device/PublicAttrbuteManager.h"
#include "sdk/records/PelicanAnalytics.h"

namespace halcyon::pelican {
namespace {

constexpr const char* kLoginPath = "/account/login/v2";

using enum JsonShape::Plain;
constexpr JsonShape kAny = Any, kValues = JsonShape::MapOf(kAny);
constexpr JsonField kLogin[] = {  // a member without a kind is a text
    {"token"},
    {"serverTime", Int64},
    {"profileId"},
    {"accountProfileStatus", Int32},
    {"channelId"},
    {"channelUserId"},
    {"channelUsername"},
    {"channelNickname"},
    {"channelExtraInfo", JsonShape::InText(kValues)},
    {"loginType"},
    {"loginErrorCode"},
    {"loginErrorMessage"}};

// The keys of the credentials.
constexpr char kUsername[] = "loginName", kPassword[] = "password", kKid[] = "kid", kMacKey[] = "macKey",
               kAccessCode[] = "accessCode", kUserId[] = "userId", kNonce[] = "nonce", kUid[] = "uid",
               kToken[] = "token", kTimestamp[] = "timestamp", kSign[] = "sign";

/// A property for each key.
template <const char*... keys, class Channel>
void DescribeChannel(ClassBuilder<Channel>& type, std::array<const char*, sizeof...(keys)> properties) {
    type.template Constructor<>();
    auto property = properties.begin();
    (type.Property(*property++, &LoginRequest::GetCredential<keys>, &LoginRequest::SetCredential<keys>), ...);
}

}  // namespace

Endpoint LoginRequest::GetEndpoint() const {
    return {.method = "POST",
            .path = kLoginPath,
            .json = {{"channelId", ChannelId},
                     {"subChannelId", PublicAttrbuteManager::BundleId},
                     {"loginParams", GetLoginParamsJson()},
                     {"trackParams", GetTrackParamsJson()}},
            .result = kLogin};
}

HALCYON_ENDPOINT(LoginUidRequest) {
    return {
        .method = "POST",
        .path = kLoginPath,
        .json = {{"channelId", 0}, {"loginParams", Uid.value_or("")}, {"trackParams", GetTrackParamsJson()}},
        .result = kLogin};
}

std::string LoginRequest::GetTrackParamsJson() const {
    Attributes& attributes = AnalyticsConfig::AnalyticsGlobalAttrDict;
    attributes["$local_device_id"] = PelicanPlatformInterface::Instance().GetDeviceId();
    return DBModelUtil::ConvertObjectAddDictionary(EnvironmentAttrbuteModel(), attributes, {}).Write();
}

void LoginRequest::subClassSuccessOverridMethod(Json& result) {
    const auto text = [&login = std::as_const(result)](const char* name) {
        return login[name] ? MaybeText(login[name].Text()) : std::nullopt;
    };
    // A failed login leaves the earlier one alone.
    if (!text("token")) throw Error("The answer has no token");
    AnalyticsConfig::SetDistinctId(text("profileId"));
    HttpGlobalConfig::Token = text("token");
}

HALCYON_DESCRIBE(LoginRequest) {
    DescribeParameters(type)
        .Constructor<>()
        .Method("GetLoginParamsJson", &LoginRequest::GetLoginParamsJson)
        .Method("GetTrackParamsJson", &LoginRequest::GetTrackParamsJson);
}
HALCYON_DESCRIBE(LoginDevRequest) {
    DescribeChannel<kUsername, kPassword>(type, {"Username", "Password"});
}
HALCYON_DESCRIBE(LoginTapTapRequest) {
    DescribeChannel<kKid, kMacKey>(type, {"Kid", "MacKey"});
}
HALCYON_DESCRIBE(LoginGooglePlayRequest) {
    DescribeChannel<kAccessCode>(type, {"AccessCode"});
}
HALCYON_DESCRIBE(LoginMetaQuestRequest) {
    DescribeChannel<kUserId, kNonce>(type, {"UserId", "Nonce"});
}
HALCYON_DESCRIBE(LoginPartnerSdkRequest) {
    DescribeChannel<kUid, kToken>(type, {"Uid", "Token"});
}
HALCYON_DESCRIBE(LoginBrackenfoldRequest) {
    DescribeChannel<kUid, kToken>(type, {"Uid", "Token"});
}
HALCYON_DESCRIBE(LoginWicketRequest) {
    DescribeChannel<kUid, kTimestamp, kSign>(type, {"Uid", "Timestamp", "Sign"});
}
HALCYON_DESCRIBE(LoginOtherRequest) {
    DescribeChannel<kUid, kTimestamp, kSign>(type, {"Uid", "Timestamp", "Sign"});
}

}  // namespace halcyon::pelican
