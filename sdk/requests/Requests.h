#pragma once

#include "sdk/requests/BaseRequest.h"
#include "sdk/requests/Results.h"

namespace halcyon::pelican {

// The endpoints of the account service, but for the login and the uploads of records. The token that they
// send is always HttpGlobalConfig::Token, never a field of their own.

/// Learns the service's clock.
class SystemInfoRequest final : public RequestFor<kMap> {
    HALCYON_REQUEST(SystemInfoRequest)
    void subClassSuccessOverridMethod(Json& result) override;
};

class VerifyIdentityRequest final : public RequestFor<kVerifyIdentityResult> {
    HALCYON_REQUEST(VerifyIdentityRequest)
    MaybeText Name, IdNumber, Token;
};

// ---- Notices ----

class NoticeLoginRequest final : public RequestFor<kNoticeLoginResults> {
    HALCYON_REQUEST(NoticeLoginRequest)
    int ChannelId = 0;
};

class NoticeLoginV2Request final : public RequestFor<kNoticesResult> {
    HALCYON_REQUEST(NoticeLoginV2Request)
    MaybeText ChannelId, Token;
};

class EventNoticeRequest final : public RequestFor<kNoticesResult> {
    HALCYON_REQUEST(EventNoticeRequest)
    MaybeText ServerId;
};

// ---- Versions and servers ----

class VersionDetailRequest final : public RequestFor<kVersionDetailResult> {
    HALCYON_REQUEST(VersionDetailRequest)
    MaybeText Key, Device, Version, ChannelId, Token;
    static Ptr<VersionDetailRequest> OfThisBuild();
    void subClassSuccessOverridMethod(Json& result) override;
};

/// The same question; data and result are the configuration alone.
class VersionConfigRequest final : public BaseRequest {
    HALCYON_REQUEST(VersionConfigRequest)
    MaybeText Key, Device, Version, ChannelId;

private:
    Json ReadResult(std::string& data) const override;
};

class AreaServerListRequest final : public RequestFor<kAreaServerResult> {
    HALCYON_REQUEST(AreaServerListRequest)
    MaybeText Token;
};

class NewAreaServerListRequest final : public RequestFor<kAreaServerResult> {
    HALCYON_REQUEST(NewAreaServerListRequest)
};

class AreaServerServersRequest final : public RequestFor<kServerResults> {
    HALCYON_REQUEST(AreaServerServersRequest)
    MaybeText ServerId, Token;
    bool Open = false;
};

// ---- Services for the player ----

class KvUserRequest final : public BaseRequest {
    HALCYON_REQUEST(KvUserRequest)
    MaybeText Token, Keyword, Value;

private:
    Json ReadResult(std::string& data) const override { return data; }
};

class TranslateRequest final : public RequestFor<kTranslateResult> {
    HALCYON_REQUEST(TranslateRequest)
    MaybeText text, target, token;
    std::int64_t ts = 0;
};

class BatchTranslateRequest final : public RequestFor<kTranslateResults> {
    HALCYON_REQUEST(BatchTranslateRequest)
    Json texts;  ///< a list
    MaybeText target;
    std::int64_t ts = 0;
};

class PushTokenRequest final : public BaseRequest {
    HALCYON_REQUEST(PushTokenRequest)
    MaybeText language, pushToken;
    bool allPush = true, adPush = true, nightPush = true;
};

/// Of a voice message. Its caller waits.
class UploadFileRequest final : public BaseRequest {
    HALCYON_REQUEST(UploadFileRequest)
    MaybeText filePath;
    Ptr<HttpRequest> PackageRequest() override;

private:
    Json ReadResult(std::string& data) const override {
        return Json::OfMembers({{"code", 0}, {"data", data}});
    }
};

/// Of a voice message: run it with DownloadFile.
class DownloadFileRequest final : public RequestFor<kRecordResult> {
    HALCYON_REQUEST(DownloadFileRequest)
    MaybeText fileId;
    void subClassSuccessOverridMethod(Json& result) override { result["fileId"] = ToJson(fileId); }
};

// ---- Risk control ----

class Risk163ConfigRequest final : public BaseRequest {
    HALCYON_REQUEST(Risk163ConfigRequest)
    MaybeText Token, SdkData;
};

class Risk163CheckRequest final : public BaseRequest {
    HALCYON_REQUEST(Risk163CheckRequest)
    MaybeText Token, SdkToken, Account, RoleId, Nickname, Phone, Email, RegisterIp, Identity, ActivityId,
        DeviceId, SceneData, ExtData;
    std::int64_t RegisterTime = 0;
    int Level = 0;
    bool PayUser = false, Verified = false;
};

}  // namespace halcyon::pelican
