#pragma once

#include "sdk/records/RecordQueue.h"

namespace halcyon::pelican {

/// Its FlushInterval is that of both recorders.
struct LogConfig : RecorderConfig<LogConfig, 5> {
    HALCYON_PLAIN(LogConfig)
    static inline Attributes& LogGlobalAttrDict = *new Attributes;  ///< in every record
    static inline bool& IsDebug = BaseRequest::LogModeIsDebug;
    static inline bool IsReport = true, IsPrint = true;  ///< only kept

    static inline MaybeText ChannelId, ProfileId, ChannelUserId, RoleId, RoleName;
    static inline int BaseLevel = 0;

    // These set the global attribute too.
    static void SetChannaId(const MaybeText& id) { LogGlobalAttrDict["channel_id"] = ToJson(ChannelId = id); }
    static void SetProfileId(const MaybeText& id) {
        LogGlobalAttrDict["profile_id"] = ToJson(ProfileId = id);
    }
    static void SetChannelUserId(const MaybeText& id) {
        LogGlobalAttrDict["channel_user_id"] = ToJson(ChannelUserId = id);
    }
    static void SetRoleId(const MaybeText& id) { LogGlobalAttrDict["role_id"] = ToJson(RoleId = id); }
    static void SetRoleName(const MaybeText& name) {
        LogGlobalAttrDict["role_name"] = ToJson(RoleName = name);
    }
    static void SetBaseLevel(int level) { LogGlobalAttrDict["base_level"] = BaseLevel = level; }
};

HALCYON_ENUM_AS(LogLevel, "PelicanLog.LogLevel", Debug, Info, Warning, Exception, Error)

/// Records messages for the account service. Log and its short forms may be called from any thread.
class PelicanLog {
    HALCYON_PLAIN(PelicanLog)

    static void Log(const std::string& message, LogLevel level, const Json& attributes = {});
    static void Debug(const std::string& message, const Json& attributes = {}) {
        Log(message, LogLevel::Debug, attributes);
    }
    static void Info(const std::string& message, const Json& attributes = {}) {
        Log(message, LogLevel::Info, attributes);
    }
    static void Exception(const std::string& stack, const Json& attributes = {}) {
        Log(stack, LogLevel::Exception, attributes);
    }
    static void Error(const std::string& message, const Json& attributes = {}) {
        Log(message, LogLevel::Error, attributes);
    }
    /// The service gets it as an error.
    static void Warning(const std::string& message, const Json& attributes = {}) {
        Error(message, attributes);
    }

    /// To the engine's log only.
    static void SDKPrivateLog(std::string_view text, bool isWarning) {
        isWarning ? SdkWarning(text) : SdkLine(text);
    }

    static void RecordLog(const std::string& message, const std::string& level, const Json& globalAttributes,
                          const Json& attributes, const MaybeText& ignoredStack = {});
    static void Flush();
    static void FlushFail(const DBItems& items);
    static void LogUpdate(const DBItems& items);

    static inline bool isInited = false;
};

}  // namespace halcyon::pelican
