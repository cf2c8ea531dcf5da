#include "sdk/records/PelicanLog.h"

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertJson.h"
#include "sdk/base/ThreadHelper.h"
#include "sdk/device/PublicAttrbuteManager.h"

namespace halcyon::pelican {
namespace {

constexpr const char* kSwitchedOff = "LogConfig.IsEnable=false 日志功能未启用";

RecordQueue& Queue() {
    static auto& queue =
        *new RecordQueue({"开始上传日志:{0}条", "日志上传失败:", &SdkWarning, LogConfig::MaxReportCount});
    return queue;
}

}  // namespace

void PelicanLog::Log(const std::string& message, LogLevel level, const Json& attributes) {
    if (message.find(kTag) != std::string::npos) return;
    ThreadHelper::RunOnMainThread([message, level, attributes] {
        if (!LogConfig::IsEnable) return SdkWarning(kSwitchedOff);
        const std::string* const name = TypeOf<LogLevel>().FindNameOf(int(level));
        if (isInited)
            RecordLog(message, name ? *name : Text::From(int(level)), LogConfig::LogGlobalAttrDict,
                      attributes);
    });
}

void PelicanLog::RecordLog(const std::string& message, const std::string& level, const Json& globalAttributes,
                           const Json& attributes, const MaybeText&) {
    if (!LogConfig::IsEnable) return SdkLine(kSwitchedOff);
    if (Queue().Count() >= LogConfig::MaxBulkCount)
        return SdkLine(Format("日志数量达到上限:{0}条", Queue().Count()));
    Queue().Add(DBModelUtil::CreateLogDict(message, level, globalAttributes, attributes));
}

void PelicanLog::Flush() {
    if (isInited) Queue().Flush(Make<LogRequest>(), PublicAttrbuteManager::BundleId);
}
void PelicanLog::FlushFail(const DBItems& items) {
    Queue().FlushFail(items);
}
void PelicanLog::LogUpdate(const DBItems& items) {
    Queue().AddAll(items);
}

HALCYON_DESCRIBE(LogConfig) {
    DescribeShared(type)
        .Property("LogGlobalAttrDict", &LogGlobalAttrDict)
        .Property("IsDebug", &IsDebug)
        .Property("IsReport", &IsReport)
        .Property("IsPrint", &IsPrint)
        .Property("ChannelId", &ChannelId)
        .Property("ProfileId", &ProfileId)
        .Property("ChannelUserId", &ChannelUserId)
        .Property("RoleId", &RoleId)
        .Property("RoleName", &RoleName)
        .Property("BaseLevel", &BaseLevel)
        .Method("SetChannaId", &SetChannaId)
        .Method("SetProfileId", &SetProfileId)
        .Method("SetChannelUserId", &SetChannelUserId)
        .Method("SetRoleId", &SetRoleId)
        .Method("SetRoleName", &SetRoleName)
        .Method("SetBaseLevel", &SetBaseLevel);
}
HALCYON_DESCRIBE(PelicanLog) {
    type.Constant("TAG", kTag)
        .Method("Log", &Log, nullptr)
        .Method("Debug", &Debug, nullptr)
        .Method("Info", &Info, nullptr)
        .Method("Exception", &Exception, nullptr)
        .Method("Error", &Error, nullptr)
        .Method("Warning", &Warning, nullptr)
        .Method("SDKPrivateLog", &SDKPrivateLog, false)
        .Method("RecordLog", &RecordLog, nullptr, nullptr)
        .Method("Flush", &Flush)
        .Method("FlushFail", &FlushFail)
        .Method("LogUpdate", &LogUpdate)
        .Property("isInited", &isInited);
}

}  // namespace halcyon::pelican
