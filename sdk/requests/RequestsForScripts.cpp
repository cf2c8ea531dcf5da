#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertJson.h"
#include "sdk/requests/Requests.h"

namespace halcyon::pelican {

HALCYON_DESCRIBE(SystemInfoRequest) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(VerifyIdentityRequest) {
    type.Constructor<>()
        .Property("Name", &VerifyIdentityRequest::Name)
        .Property("IdNumber", &VerifyIdentityRequest::IdNumber)
        .Property("Token", &VerifyIdentityRequest::Token);
}
HALCYON_DESCRIBE(NoticeLoginRequest) {
    type.Constructor<>().Property("ChannelId", &NoticeLoginRequest::ChannelId);
}
HALCYON_DESCRIBE(NoticeLoginV2Request) {
    type.Constructor<>()
        .Property("ChannelId", &NoticeLoginV2Request::ChannelId)
        .Property("Token", &NoticeLoginV2Request::Token);
}
HALCYON_DESCRIBE(EventNoticeRequest) {
    type.Constructor<>().Property("ServerId", &EventNoticeRequest::ServerId);
}
HALCYON_DESCRIBE(VersionDetailRequest) {
    type.Constructor<>()
        .Property("Key", &VersionDetailRequest::Key)
        .Property("Device", &VersionDetailRequest::Device)
        .Property("Version", &VersionDetailRequest::Version)
        .Property("ChannelId", &VersionDetailRequest::ChannelId)
        .Property("Token", &VersionDetailRequest::Token);
}
HALCYON_DESCRIBE(VersionConfigRequest) {
    type.Constructor<>()
        .Property("Key", &VersionConfigRequest::Key)
        .Property("Device", &VersionConfigRequest::Device)
        .Property("Version", &VersionConfigRequest::Version)
        .Property("ChannelId", &VersionConfigRequest::ChannelId);
}
HALCYON_DESCRIBE(AreaServerListRequest) {
    type.Constructor<>().Property("Token", &AreaServerListRequest::Token);
}
HALCYON_DESCRIBE(NewAreaServerListRequest) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(AreaServerServersRequest) {
    type.Constructor<>()
        .Property("ServerId", &AreaServerServersRequest::ServerId)
        .Property("Token", &AreaServerServersRequest::Token)
        .Property("Open", &AreaServerServersRequest::Open);
}
HALCYON_DESCRIBE(KvUserRequest) {
    type.Constructor<>()
        .Property("Token", &KvUserRequest::Token)
        .Property("Keyword", &KvUserRequest::Keyword)
        .Property("Value", &KvUserRequest::Value);
}
HALCYON_DESCRIBE(TranslateRequest) {
    type.Constructor<>()
        .Property("text", &TranslateRequest::text)
        .Property("target", &TranslateRequest::target)
        .Property("token", &TranslateRequest::token)
        .Property("ts", &TranslateRequest::ts);
}
HALCYON_DESCRIBE(BatchTranslateRequest) {
    type.Constructor<>()
        .Property("texts", &BatchTranslateRequest::texts)
        .Property("target", &BatchTranslateRequest::target)
        .Property("ts", &BatchTranslateRequest::ts);
}
HALCYON_DESCRIBE(PushTokenRequest) {
    type.Constructor<>()
        .Property("language", &PushTokenRequest::language)
        .Property("pushToken", &PushTokenRequest::pushToken)
        .Property("allPush", &PushTokenRequest::allPush)
        .Property("adPush", &PushTokenRequest::adPush)
        .Property("nightPush", &PushTokenRequest::nightPush);
}
HALCYON_DESCRIBE(UploadFileRequest) {
    type.Constructor<>().Property("filePath", &UploadFileRequest::filePath);
}
HALCYON_DESCRIBE(DownloadFileRequest) {
    type.Constructor<>().Property("fileId", &DownloadFileRequest::fileId);
}
HALCYON_DESCRIBE(Risk163ConfigRequest) {
    type.Constructor<>()
        .Property("Token", &Risk163ConfigRequest::Token)
        .Property("SdkData", &Risk163ConfigRequest::SdkData);
}
HALCYON_DESCRIBE(Risk163CheckRequest) {
    type.Constructor<>()
        .Property("Token", &Risk163CheckRequest::Token)
        .Property("SdkToken", &Risk163CheckRequest::SdkToken)
        .Property("Account", &Risk163CheckRequest::Account)
        .Property("RoleId", &Risk163CheckRequest::RoleId)
        .Property("Nickname", &Risk163CheckRequest::Nickname)
        .Property("Phone", &Risk163CheckRequest::Phone)
        .Property("Email", &Risk163CheckRequest::Email)
        .Property("RegisterIp", &Risk163CheckRequest::RegisterIp)
        .Property("Identity", &Risk163CheckRequest::Identity)
        .Property("ActivityId", &Risk163CheckRequest::ActivityId)
        .Property("DeviceId", &Risk163CheckRequest::DeviceId)
        .Property("SceneData", &Risk163CheckRequest::SceneData)
        .Property("ExtData", &Risk163CheckRequest::ExtData)
        .Property("RegisterTime", &Risk163CheckRequest::RegisterTime)
        .Property("Level", &Risk163CheckRequest::Level)
        .Property("PayUser", &Risk163CheckRequest::PayUser)
        .Property("Verified", &Risk163CheckRequest::Verified);
}

}  // namespace halcyon::pelican
