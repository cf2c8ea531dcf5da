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

Endpoint SystemInfoRequest::GetEndpoint() const {
    return {.path = "/account/system/info", .isSigned = false};
}

void SystemInfoRequest::subClassSuccessOverridMethod(Json& result) {
    const Json& time = std::as_const(result)["timeMillis"];
    if (!time) throw Error("The answer has no timeMillis");
    HttpGlobalConfig::TimeDiff =
        ClockDifference(HttpGlobalConfig::TsGenerator(), JsonShape(JsonShape::Int64).Convert(time).Integer());
    SdkLine("HttpGlobalConfig.TimeDiff:" + Text::From(HttpGlobalConfig::TimeDiff));
}

Endpoint VerifyIdentityRequest::GetEndpoint() const {
    return {.path = "/account/verify/identity/",
            .query = {{"name", Name}, {"idNumber", IdNumber}, LoginToken()}};
}

// ---- Notices ----

Endpoint NoticeLoginRequest::GetEndpoint() const {
    return {.path = "/account/login-notice/" + Text::From(ChannelId)};
}
Endpoint NoticeLoginV2Request::GetEndpoint() const {
    return {.path = "/account/login-notice/channel_id/" + EncodeQuery(ChannelId.value_or("")),
            .query = {LoginToken()}};
}
Endpoint EventNoticeRequest::GetEndpoint() const {
    return {.path = "/account/pat-face-notice/server_id/" + EncodeQuery(ServerId.value_or("")),
            .query = {LoginToken()}};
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

Endpoint VersionDetailRequest::GetEndpoint() const {
    return {.path = "/account/version/detail",
            .query = {{"country", Key},
                      {"deviceType", Device},
                      {"version", Version},
                      {"channelId", ChannelId},
                      ThisDevice(),
                      LoginToken()}};
}

void VersionDetailRequest::subClassSuccessOverridMethod(Json& result) {
    HttpGlobalConfig::AuditFlag = result["auditFlag"].Bool();
}

Endpoint VersionConfigRequest::GetEndpoint() const {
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
    Json result = kMap.Convert(ParseDiscreetly(data));
    if (const Json& flag = detail["auditFlag"])
        HttpGlobalConfig::AuditFlag = JsonShape(JsonShape::Bool).Convert(flag).Bool();
    return result;
}

Endpoint AreaServerListRequest::GetEndpoint() const {
    return {.path = "/account/area-server/list", .query = {LoginToken(), AuditFlag()}};
}
Endpoint NewAreaServerListRequest::GetEndpoint() const {
    return {.path = "/account/area-server/server-list", .query = {LoginToken(), AuditFlag()}};
}
Endpoint AreaServerServersRequest::GetEndpoint() const {
    return {.path = "/account/area-server/servers",
            .query = {{"serverId", ServerId}, LoginToken(), {"isOpen", Open ? "true" : "false"}}};
}

// ---- Services for the player ----

Endpoint KvUserRequest::GetEndpoint() const {
    return {.path = "/account/client-kv/user_kv", .query = {LoginToken(), {"keyword", Keyword}}};
}
Endpoint TranslateRequest::GetEndpoint() const {
    return {.method = "POST",
            .path = "/account/translate/",
            .json = {{"target", target}, {"text", text}, LoginToken(), {"ts", ts}}};
}
Endpoint BatchTranslateRequest::GetEndpoint() const {
    const Json list = texts == Json::EmptyObject() ? Json::EmptyList() : texts;  // a script's empty table
    return {.method = "POST",
            .path = "/account/translate/batch",
            .json = {{"target", target}, {"texts", list}, LoginToken(), {"ts", ts}}};
}
Endpoint PushTokenRequest::GetEndpoint() const {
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

Endpoint UploadFileRequest::GetEndpoint() const {
    return {.method = "POST", .path = "/account/client/voice/upload", .isSigned = false};
}
Ptr<HttpRequest> UploadFileRequest::PackageRequest() {
    return BaseRequest::PackageRequest()->UploadFile(filePath.value_or(""), "file",
                                                     "application/octet-stream");
}
Endpoint DownloadFileRequest::GetEndpoint() const {
    return {.path = "/account/client/voice/down", .query = {{"fileId", fileId}}, .isSigned = false};
}

// ---- Risk control ----

Endpoint Risk163ConfigRequest::GetEndpoint() const {
    return {.path = "/account/risk/config163",
            .query = {LoginToken(), {"sdkData", SdkData}, {"os", PublicAttrbuteManager::Os()}}};
}
Endpoint Risk163CheckRequest::GetEndpoint() const {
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
