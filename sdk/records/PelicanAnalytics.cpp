#include "sdk/records/PelicanAnalytics.h"

#include "engine/app/Application.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertJson.h"
#include "sdk/base/ThreadHelper.h"
#include "sdk/device/PublicAttrbuteManager.h"
#include "sdk/records/PelicanLog.h"

namespace halcyon::pelican {
namespace {

RecordQueue& Queue() {
    static auto& queue =
        *new RecordQueue({"开始上传埋点:{0}条", "埋点上报失败:", &SdkLine, AnalyticsConfig::MaxReportCount});
    return queue;
}

Json MakeRecord(const std::string& event, const Json& properties) {
    using Device = PublicAttrbuteManager;
    Json merged = DBModelUtil::ConvertObjectAddDictionary(
        EnvironmentAttrbuteModel(), AnalyticsConfig::AnalyticsGlobalAttrDict, properties);
    return Json::OfMembers({
        {"_track_id", Device::RandomNum()},
        {"time", HttpGlobalConfig::TsGeneratorDiffed()},
        {"type", "track"},
        {"distinct_id", AnalyticsConfig::GetDistinctId()},
        {"anonymous_id", Device::AnonymousId()},
        {"identities", Json::OfMembers({{"$identity_android_id", Device::AnonymousId()}})},
        {"event", event},
        {"lib", Json::OfMembers({{"$lib_method", "code"},
                                 {"$lib", Device::Os()},
                                 {"$lib_version", Device::OsVersion},
                                 {"$app_version", Device::AppVersion}})},
        {"properties", std::move(merged)},
        {"_flush_time", 0},
    });
}

}  // namespace

void AnalyticsConfig::SetDistinctId(const MaybeText& id) {
    if (!id || id->empty()) return;
    DistinctId = id;
    AnalyticsGlobalAttrDict["DistinctId"] = *id;
}

std::string AnalyticsConfig::GetDistinctId() {
    return DistinctId && !DistinctId->empty() ? *DistinctId : PublicAttrbuteManager::AnonymousId();
}

void PelicanAnalytics::Track(const std::string& event, const Json& properties) {
    ThreadHelper::RunOnMainThread([event, properties] { RecordTrack(event, properties); });
}

void PelicanAnalytics::TrackIfOn(const std::string& event, const Json& properties) {
    AnalyticsConfig::IsEnable ? Track(event, properties) : Log::Error("埋点关闭");
}

void PelicanAnalytics::ForceTrack(const std::string& event, const Json& properties) {
    ThreadHelper::RunOnMainThread([event, properties] {
        Queue().Add(MakeRecord(event, properties));
        Flush();
    });
}

void PelicanAnalytics::AppStartTrack() {
    startTime = HttpGlobalConfig::TsGenerator();
    ForceTrack("AppStart");
}

void PelicanAnalytics::AppEndTrack() {
    ForceTrack(
        "AppEnd",
        Json::OfMembers({{"onlineTime", startTime == 0 ? 0 : HttpGlobalConfig::TsGenerator() - startTime}}));
}

void PelicanAnalytics::RecordTrack(const std::string& event, const Json& properties) {
    if (!AnalyticsConfig::IsEnable) return SdkWarning("AnalyticsConfig.IsEnable=false 埋点功能未启用");
    if (!isInited) return;
    if (Queue().Count() < AnalyticsConfig::MaxBulkCount) return Queue().Add(MakeRecord(event, properties));
    const std::string line = Format("埋点日志数量达到上限:{0}条", Queue().Count());
    SdkLine(line);
    PelicanLog::Warning(line);
}

void PelicanAnalytics::Flush() {
    if (isInited) Queue().Flush(Make<TrackRequest>(), Application::GetInfo().projectId);
}
void PelicanAnalytics::FlushFail(const DBItems& items) {
    Queue().FlushFail(items);
}
DBItems PelicanAnalytics::GetAllData() {
    return Queue().TakeAll();
}
void PelicanAnalytics::AnalyticsUpdate(const DBItems& items) {
    Queue().AddAll(items);
}

HALCYON_DESCRIBE(AnalyticsConfig) {
    DescribeShared(type)
        .Property("AnalyticsGlobalAttrDict", &AnalyticsGlobalAttrDict)
        .Property("DistinctId", &DistinctId)
        .Method("SetDistinctId", &SetDistinctId)
        .Method("GetDistinctId", &GetDistinctId);
}
HALCYON_DESCRIBE(PelicanAnalytics) {
    type.Method("Track", &Track, nullptr)
        .Method("ForceTrack", &ForceTrack, nullptr)
        .Method("AppStartTrack", &AppStartTrack)
        .Method("AppEndTrack", &AppEndTrack)
        .Method("RecordTrack", &RecordTrack, nullptr)
        .Method("Flush", &Flush)
        .Method("FlushFail", &FlushFail)
        .Method("GetAllData", &GetAllData)
        .Method("AnalyticsUpdate", &AnalyticsUpdate)
        .Property("isInited", &isInited)
        .ReadOnly("startTime", &startTime);
}

}  // namespace halcyon::pelican
