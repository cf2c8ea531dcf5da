#pragma once

#include "sdk/requests/BaseRequest.h"

namespace halcyon::pelican {

// The endpoints of the account service, but for the login and the uploads of records. The token that they
// send is always HttpGlobalConfig::Token, never a field of their own.

/// Learns the service's clock.
class SystemInfoRequest final : public BaseRequest {
    HALCYON_REQUEST(SystemInfoRequest, BaseRequest)
    void subClassSuccessOverridMethod(Json& result) override;
};

class VerifyIdentityRequest final : public BaseRequest {
    HALCYON_REQUEST(VerifyIdentityRequest, BaseRequest)
    PARAMETER(MaybeText, Name);
    PARAMETER(MaybeText, IdNumber);
    PARAMETER(MaybeText, Token);
};

// ---- Notices ----

class NoticeLoginRequest final : public BaseRequest {
    HALCYON_REQUEST(NoticeLoginRequest, BaseRequest)
    PARAMETER(int, ChannelId);
};

class NoticeLoginV2Request final : public BaseRequest {
    HALCYON_REQUEST(NoticeLoginV2Request, BaseRequest)
    PARAMETER(MaybeText, ChannelId);
    PARAMETER(MaybeText, Token);
};

class EventNoticeRequest final : public BaseRequest {
    HALCYON_REQUEST(EventNoticeRequest, BaseRequest)
    PARAMETER(MaybeText, ServerId);
};

// ---- Versions and servers ----

class VersionDetailRequest final : public BaseRequest {
    HALCYON_REQUEST(VersionDetailRequest, BaseRequest)
    PARAMETER(MaybeText, Key);
    PARAMETER(MaybeText, Device);
    PARAMETER(MaybeText, Version);
    PARAMETER(MaybeText, ChannelId);
    PARAMETER(MaybeText, Token);
    static Ptr<VersionDetailRequest> OfThisBuild();
    void subClassSuccessOverridMethod(Json& result) override;
};

/// The same question; data and result are the configuration alone.
class VersionConfigRequest final : public BaseRequest {
    HALCYON_REQUEST(VersionConfigRequest, BaseRequest)
    PARAMETER(MaybeText, Key);
    PARAMETER(MaybeText, Device);
    PARAMETER(MaybeText, Version);
    PARAMETER(MaybeText, ChannelId);

private:
    Json ReadResult(std::string& data) const override;
};

class AreaServerListRequest final : public BaseRequest {
    HALCYON_REQUEST(AreaServerListRequest, BaseRequest)
    PARAMETER(MaybeText, Token);
};

class NewAreaServerListRequest final : public BaseRequest {
    HALCYON_REQUEST(NewAreaServerListRequest, BaseRequest)
};

class AreaServerServersRequest final : public BaseRequest {
    HALCYON_REQUEST(AreaServerServersRequest, BaseRequest)
    PARAMETER(MaybeText, ServerId);
    PARAMETER(MaybeText, Token);
    PARAMETER(bool, Open);
};

// ---- Services for the player ----

class KvUserRequest final : public BaseRequest {
    HALCYON_REQUEST(KvUserRequest, BaseRequest)
    PARAMETER(MaybeText, Token);
    PARAMETER(MaybeText, Keyword);
    PARAMETER(MaybeText, Value);

private:
    Json ReadResult(std::string& data) const override { return data; }
};

class TranslateRequest final : public BaseRequest {
    HALCYON_REQUEST(TranslateRequest, BaseRequest)
    PARAMETER(MaybeText, text);
    PARAMETER(MaybeText, target);
    PARAMETER(MaybeText, token);
    PARAMETER(std::int64_t, ts);
};

class BatchTranslateRequest final : public BaseRequest {
    HALCYON_REQUEST(BatchTranslateRequest, BaseRequest)
    PARAMETER(Json, texts);  ///< a list
    PARAMETER(MaybeText, target);
    PARAMETER(std::int64_t, ts);
};

class PushTokenRequest final : public BaseRequest {
    HALCYON_REQUEST(PushTokenRequest, BaseRequest)
    PARAMETER(MaybeText, language);
    PARAMETER(MaybeText, pushToken);
    PARAMETER(bool, allPush, true);
    PARAMETER(bool, adPush, true);
    PARAMETER(bool, nightPush, true);
};

/// Of a voice message. Its caller waits.
class UploadFileRequest final : public BaseRequest {
    HALCYON_REQUEST(UploadFileRequest, BaseRequest)
    PARAMETER(MaybeText, filePath);
    Ptr<HttpRequest> PackageRequest() override;

private:
    Json ReadResult(std::string& data) const override {
        return Json::OfMembers({{"code", 0}, {"data", data}});
    }
};

/// Of a voice message: run it with DownloadFile.
class DownloadFileRequest final : public BaseRequest {
    HALCYON_REQUEST(DownloadFileRequest, BaseRequest)
    PARAMETER(MaybeText, fileId);
    void subClassSuccessOverridMethod(Json& result) override { result["fileId"] = ToJson(fileId); }
};

// ---- Risk control ----

class Risk163ConfigRequest final : public BaseRequest {
    HALCYON_REQUEST(Risk163ConfigRequest, BaseRequest)
    PARAMETER(MaybeText, Token);
    PARAMETER(MaybeText, SdkData);
};

class Risk163CheckRequest final : public BaseRequest {
    HALCYON_REQUEST(Risk163CheckRequest, BaseRequest)
    PARAMETER(MaybeText, Token);
    PARAMETER(MaybeText, SdkToken);
    PARAMETER(MaybeText, Account);
    PARAMETER(MaybeText, RoleId);
    PARAMETER(MaybeText, Nickname);
    PARAMETER(MaybeText, Phone);
    PARAMETER(MaybeText, Email);
    PARAMETER(MaybeText, RegisterIp);
    PARAMETER(MaybeText, Identity);
    PARAMETER(MaybeText, ActivityId);
    PARAMETER(MaybeText, DeviceId);
    PARAMETER(MaybeText, SceneData);
    PARAMETER(MaybeText, ExtData);
    PARAMETER(std::int64_t, RegisterTime);
    PARAMETER(int, Level);
    PARAMETER(bool, PayUser);
    PARAMETER(bool, Verified);
};

}  // namespace halcyon::pelican
