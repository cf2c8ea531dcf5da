#include "sdk/requests/Requests.h"

#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "framework/constants/VersionConfig.h"
#include "framework/util/SystemUtil.h"
#include "sdk/device/PublicAttrbuteManager.h"
#include "sdk/http/HttpRequest.h"

namespace halcyon::pelican {
namespace {

using enum JsonShape::Plain;

template <const auto& fields>
constexpr JsonShape kRecord = fields;
template <const auto& fields>
constexpr JsonShape kListOf = JsonShape::ListOf(kRecord<fields>);

constexpr JsonShape kAny = Any, kText = Text, kInt32 = Int32;
constexpr JsonShape kNumbers = JsonShape::ListOf(kInt32), kTexts = JsonShape::MapOf(kText),
                    kValues = JsonShape::MapOf(kAny);
constexpr JsonShape kTextsInText = JsonShape::InText(kTexts), kValuesInText = JsonShape::InText(kValues);

Endpoint::Parameter LoginToken() {
    return {"token", HttpGlobalConfig::Token};
}
Endpoint::Parameter AuditFlag() {
    return {"auditFlag", HttpGlobalConfig::AuditFlag};
}
Endpoint::Parameter ThisDevice() {
    return {"deviceId", PublicAttrbuteManager::DeviceId()};
}

}  // namespace

HALCYON_ENDPOINT(SystemInfoRequest) {
    return {.path = "/account/system/info", .isSigned = false, .result = kValues};
}

void SystemInfoRequest::subClassSuccessOverridMethod(Json& result) {
    const Json& time = std::as_const(result)["timeMillis"];
    if (!time) throw Error("The answer has no timeMillis");
    HttpGlobalConfig::TimeDiff =
        ClockDifference(HttpGlobalConfig::TsGenerator(), JsonShape(JsonShape::Int64).Convert(time).Integer());
    SdkLine("HttpGlobalConfig.TimeDiff:" + Text::From(HttpGlobalConfig::TimeDiff));
}

constexpr JsonField kIdentity[] = {{"verifyStatus", Int32}};
HALCYON_ENDPOINT(VerifyIdentityRequest) {
    return {.path = "/account/verify/identity/",
            .query = {{"name", Name}, {"idNumber", IdNumber}, LoginToken()},
            .result = kIdentity};
}

// ---- Notices ----

// In these shapes a member without a kind is a text.
// clang-format off
constexpr JsonField kSubInformation[] = {{"subtitle"}, {"subContent"}};
constexpr JsonField kNoticeLogin[] = {
    {"title"}, {"content"}, {"subtitle"}, {"subContent"}, {"sort", Int32}, {"isLabel", Bool},
    {"labelType", Int32}, {"iconType", Int32}, {"startTime", Int64}, {"endTime", Int64},
    {"labelTypes", kNumbers}, {"SubInformations", kListOf<kSubInformation>}};
constexpr JsonField kLabelType[] = {{"labelType", Int32}, {"displayName"}, {"languageConfig", kTextsInText}};
constexpr JsonField kNotice[] = {
    {"region"}, {"title"}, {"content"}, {"imgUrl"}, {"subList", kListOf<kSubInformation>}};
constexpr JsonField kListedNotice[] = {
    {"id", Int64}, {"noticeType"}, {"longTerm", Bool}, {"labelType", Int32}, {"startTime", Int64},
    {"endTime", Int64}, {"sort", Int32}, {"dataMap", JsonShape::MapOf(kRecord<kNotice>)}};
constexpr JsonField kNotices[] = {
    {"labelTypeList", kListOf<kLabelType>}, {"noticeList", kListOf<kListedNotice>}};
// clang-format on

HALCYON_ENDPOINT(NoticeLoginRequest) {
    return {.path = "/account/login-notice/" + Text::From(ChannelId), .result = kListOf<kNoticeLogin>};
}
HALCYON_ENDPOINT(NoticeLoginV2Request) {
    return {.path = "/account/login-notice/channel_id/" + EncodeQuery(ChannelId.value_or("")),
            .query = {LoginToken()},
            .result = kNotices};
}
HALCYON_ENDPOINT(EventNoticeRequest) {
    return {.path = "/account/pat-face-notice/server_id/" + EncodeQuery(ServerId.value_or("")),
            .query = {LoginToken()},
            .result = kNotices};
}

// ---- Versions and servers ----

Ptr<VersionDetailRequest> VersionDetailRequest::OfThisBuild() {
    const auto request = Make<VersionDetailRequest>();
    request->Key = VersionConfig::clientKey;
    request->Device = SystemUtil::GetPlatformKeyword();
    request->Version = VersionConfig::clientVersion;
    request->ChannelId = Text::From(VersionConfig::ChannelId);
    return request;
}

constexpr JsonField kVersionDetail[] = {{"configuration", kValuesInText}, {"auditFlag", Bool}};
HALCYON_ENDPOINT(VersionDetailRequest) {
    return {.path = "/account/version/detail",
            .query = {{"country", Key},
                      {"deviceType", Device},
                      {"version", Version},
                      {"channelId", ChannelId},
                      ThisDevice(),
                      LoginToken()},
            .result = kVersionDetail};
}

void VersionDetailRequest::subClassSuccessOverridMethod(Json& result) {
    HttpGlobalConfig::AuditFlag = result["auditFlag"].Bool();
}

HALCYON_ENDPOINT(VersionConfigRequest) {
    return {.path = "/account/version/detail",
            .query = {{"country", Key},
                      {"deviceType", Device},
                      {"version", Version},
                      ThisDevice(),
                      {"channelId", ChannelId},
                      LoginToken()}};
}

Json VersionConfigRequest::ReadResult(std::string& data) const {
    SdkLine("VersionConfigRequest->version/detail");
    const Json detail = ParseDiscreetly(data);
    if (const Json& configuration = detail["configuration"]) data = configuration.Text();
    Json result = kValues.Convert(ParseDiscreetly(data));
    if (const Json& flag = detail["auditFlag"])
        HttpGlobalConfig::AuditFlag = JsonShape(JsonShape::Bool).Convert(flag).Bool();
    return result;
}

// clang-format off
constexpr JsonField kServer[] = {
    {"id", Int32}, {"gameAreaId", Int32}, {"title"}, {"internationalTitle", kTextsInText},
    {"maintenanceInfo"}, {"requestUrl"}, {"gatewayUrl"}, {"queueUrl"}, {"openTime"}, {"serverStatus", Int32},
    {"newServerFlag", Bool}, {"recommendFlag", Bool}, {"visibleVersion"}, {"enterableVersion"},
    {"configuration"}, {"queueNum", Int32}, {"suggestFactor", kNumbers}, {"weight", Int32}};
constexpr JsonField kMyServer[] = {{"serverId", Int32}, {"lastLoginTime"}, {"roles"}};
constexpr JsonField kArea[] = {
    {"id", Int32}, {"title"}, {"internationTitle"}, {"description"}, {"servers", kListOf<kServer>}};
constexpr JsonField kAreaServers[] = {
    {"myServers", kListOf<kMyServer>}, {"areas", kListOf<kArea>}, {"verifyStatus", Int32}};
// clang-format on

HALCYON_ENDPOINT(AreaServerListRequest) {
    return {
        .path = "/account/area-server/list", .query = {LoginToken(), AuditFlag()}, .result = kAreaServers};
}
HALCYON_ENDPOINT(NewAreaServerListRequest) {
    return {.path = "/account/area-server/server-list",
            .query = {LoginToken(), AuditFlag()},
            .result = kAreaServers};
}
HALCYON_ENDPOINT(AreaServerServersRequest) {
    return {.path = "/account/area-server/servers",
            .query = {{"serverId", ServerId}, LoginToken(), {"isOpen", Open ? "true" : "false"}},
            .result = kListOf<kServer>};
}

// ---- Services for the player ----

HALCYON_ENDPOINT(KvUserRequest) {
    return {.path = "/account/client-kv/user_kv", .query = {LoginToken(), {"keyword", Keyword}}};
}

constexpr JsonField kTranslation[] = {{"text"}, {"source"}};
HALCYON_ENDPOINT(TranslateRequest) {
    return {.method = "POST",
            .path = "/account/translate/",
            .json = {{"target", target}, {"text", text}, LoginToken(), {"ts", ts}},
            .result = kTranslation};
}
HALCYON_ENDPOINT(BatchTranslateRequest) {
    const Json list = texts == Json::EmptyObject() ? Json::EmptyList() : texts;  // a script's empty table
    return {.method = "POST",
            .path = "/account/translate/batch",
            .json = {{"target", target}, {"texts", list}, LoginToken(), {"ts", ts}},
            .result = kListOf<kTranslation>};
}
HALCYON_ENDPOINT(PushTokenRequest) {
    return {.method = "POST",
            .path = "/account/client/account-profile/push-token",
            .json = {{"pushToken", pushToken},
                     LoginToken(),
                     {"language", language},
                     {"allPush", allPush},
                     {"adPush", adPush},
                     {"nightPush", nightPush}},
            .isSigned = false};
}

HALCYON_ENDPOINT(UploadFileRequest) {
    return {.method = "POST", .path = "/account/client/voice/upload", .isSigned = false};
}
Ptr<HttpRequest> UploadFileRequest::PackageRequest() {
    return BaseRequest::PackageRequest()->UploadFile(filePath.value_or(""), "file",
                                                     "application/octet-stream");
}

constexpr JsonField kVoiceFile[] = {{"filePath"}, {"fileId"}};
HALCYON_ENDPOINT(DownloadFileRequest) {
    return {.path = "/account/client/voice/down",
            .query = {{"fileId", fileId}},
            .isSigned = false,
            .result = kVoiceFile};
}

// ---- Risk control ----

HALCYON_ENDPOINT(Risk163ConfigRequest) {
    return {.path = "/account/risk/config163",
            .query = {LoginToken(), {"sdkData", SdkData}, {"os", PublicAttrbuteManager::Os()}}};
}
HALCYON_ENDPOINT(Risk163CheckRequest) {
    return {.method = "POST",
            .path = "/account/risk/check163",
            .query = {LoginToken(),
                      {"sdkToken", SdkToken},
                      {"account", Account},
                      {"roleId", RoleId},
                      {"nickname", Nickname},
                      {"phone", Phone},
                      {"email", Email},
                      {"registerTime", RegisterTime},
                      {"registerIp", RegisterIp},
                      {"level", Level},
                      {"identity", Identity},
                      {"payUser", PayUser},
                      {"verified", Verified},
                      {"activityId", ActivityId},
                      {"deviceId", DeviceId},
                      {"sceneData", SceneData},
                      {"extData", ExtData},
                      {"os", PublicAttrbuteManager::Os()}}};
}

}  // namespace halcyon::pelican
