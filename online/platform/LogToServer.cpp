/*
 * Sends log lines to the server, each with the facts that help to place it: versions, player,
 * device, memory and scene. These facts gather in g_Log, which the setters fill at any time and
 * SendLog reads for each line. LogToServer::Init must run before lines go out this way; until then
 * they are passed to XLogger. The second half feeds the same state from the game's side and also
 * drives analytics events, such as the one for a click.
 */
#include "online/platform/LogToServer.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "engine/platform/MemoryUse.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/script/ConvertJson.h"
#include "framework/constants/VersionConfig.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/util/SystemUtil.h"
#include "lua/ScriptState.h"
#include "sdk/base/Localize.h"
#include "sdk/records/PelicanAnalytics.h"
#include "sdk/records/PelicanLog.h"

namespace halcyon {
namespace {

struct {
    bool isInited = false;
    int index = 0;
    std::string clientVersion, serverVersion, playerId, playerName, sdkId;
    std::optional<float> scriptKilobytes;  // as scripts have told
    std::vector<std::string> ignored;
    DeviceFacts device;  // at the start: asking takes time
} g_Log;

std::string MemoryAndScene(const DeviceFacts& device) {
    ScriptState* const scripts = ScriptState::Current();
    // A figure told by scripts wins over the one of the current script state; without either it is
    // 0. The text shows megabytes, so 2048 becomes 2.0.
    const double kilobytes = g_Log.scriptKilobytes.value_or(scripts ? scripts->GetMemory() : 0);
    return Format("{0},{1},scene:{2} sysInfo:{3}/{4}/{5}/{6}", MemoryUse::Read().ToText(),
                  Text::Fixed(kilobytes / 1024, 1), Scene::GetActive()->GetName(), device.memoryMegabytes,
                  device.processorCount, device.processorMegahertz, device.processor);
}

}  // namespace

void LogToServer::Init() {
    pelican::LogConfig::IsEnable = true;
    g_Log.device = Device::GetFacts();
    g_Log.isInited = true;
    // Comes last, because from here on SendLog may be called and needs the device facts and the
    // flag.
    XLogger::RecordErrorLog(&SendLog);
}

void LogToServer::SendLog(const std::string& line) {
    if (!g_Log.isInited) return XLogger::AddLogToServer(line);
    const auto isInLine = [&](const std::string& part) { return line.find(part) != std::string::npos; };
    // A line is dropped if it contains one of the ignored parts anywhere. This happens before the
    // index grows, so ignored lines leave no gaps in the numbering.
    if (!line.empty() && std::ranges::any_of(g_Log.ignored, isInLine)) return;
    const DeviceFacts& device = g_Log.device;
    // The running index and the full minutes of real time: the fourth line, sent at 150 seconds,
    // gets "3/2".
    const std::string place = Format("{0}/{1}", g_Log.index++, int(Clock::RealTime() / 60)),
                      screenSize = Format("{0}x{1}", Screen::Width(), Screen::Height());
    pelican::PelicanLog::Error(
        Format("{0} Log: | clientId: {1} | index: {2} | roleId: {3} | deviceModel: {4} | screenSize: {5} | "
               "mem: {6} | content: {7} sdkid: {8}",
               g_Log.clientVersion + " , " + g_Log.serverVersion, SystemUtil::GetReportId(), place,
               g_Log.playerId + " , " + g_Log.playerName, device.model, screenSize, MemoryAndScene(device),
               line, g_Log.sdkId));
}

void LogToServer::AddIgnoreLog(std::string part) {
    g_Log.ignored.push_back(std::move(part));
}
void LogToServer::ClearLog() {
    // Only the numbering starts again; the ignored parts and the player's data stay.
    g_Log.index = 0;
}
void LogToServer::setSdkId(std::string id) {
    g_Log.sdkId = std::move(id);
}
void LogToServer::setPlayerId(std::string id) {
    g_Log.playerId = std::move(id);
}
void LogToServer::setPlayerName(std::string name) {
    g_Log.playerName = std::move(name);
}
void LogToServer::setClientVersion(std::string version) {
    g_Log.clientVersion = std::move(version);
}
void LogToServer::setServerVersion(std::string version) {
    g_Log.serverVersion = std::move(version);
}
void LogToServer::setLuaMemeryInfo(float kilobytes) {
    // From the first call on, this figure replaces the measured one, so scripts have to keep
    // telling it or the log shows an old value.
    g_Log.scriptKilobytes = kilobytes;
}

HALCYON_DESCRIBE(LogToServer) {
    type.Method("Init", &Init)
        .Method("SendLog", &SendLog)
        .Method("AddIgnoreLog", &AddIgnoreLog)
        .Method("ClearLog", &ClearLog)
        .Method("setSdkId", &setSdkId)
        .Method("setPlayerId", &setPlayerId)
        .Method("setPlayerName", &setPlayerName)
        .Method("setClientVersion", &setClientVersion)
        .Method("setServerVersion", &setServerVersion)
        .Method("setLuaMemeryInfo", &setLuaMemeryInfo);
}

// ---- LogToServerUtils ----

void LogToServerUtils::Init() {
    // The log keeps the id that analytics has at this moment. SetPlayerId later changes the one in
    // analytics, but not this copy.
    LogToServer::setSdkId(pelican::AnalyticsConfig::GetDistinctId());
    // A client version "1.2" with the minor version 3 becomes "1.2.3".
    LogToServer::setClientVersion(VersionConfig::clientVersion + "." +
                                  Text::From(VersionConfig::MinorVersion));
    PointEventEnable(true);
    GlobalEventListener::SetClickEndCallback(&OnClickEndCallback);
}

void LogToServerUtils::SetPlayerId(std::uint64_t roleId, std::string roleName) {
    LogToServer::setPlayerId(Text::From(roleId));
    LogToServer::setPlayerName(std::move(roleName));
    // Analytics events count for the role from here on, no longer for the id that was set before.
    pelican::AnalyticsConfig::SetDistinctId(Text::From(roleId));
}

void LogToServerUtils::SetLanguage(std::string_view suffix) {
    pelican::Localize::SetLanguage(suffix);
}

void LogToServerUtils::SendEvent(const std::string& name, const Json& properties) {
    pelican::PelicanAnalytics::TrackIfOn(name, properties);
}
void LogToServerUtils::PointEventEnable(bool isOn) {
    pelican::AnalyticsConfig::IsEnable = isOn;
}

void LogToServerUtils::OnClickEndCallback(Ref<SceneObject> clicked) {
    // Clicks are reported by the path of the object, and only while the switch that scripts can
    // set is on.
    if (IsSendClickEvent) SendEvent("uiClick", Json::OfMembers({{"clickName", GetFullPath(clicked)}}));
}

std::string LogToServerUtils::GetFullPath(Ref<SceneObject> object) {
    if (!object) return {};
    std::string path = object->GetName();
    // Climbs from the object to the top and puts each name in front: a Button in Panel in Root
    // gives "Root/Panel/Button". Null gives an empty path.
    for (const SceneObject* above = object->ParentObject(); above; above = above->ParentObject())
        path.insert(0, above->GetName() + "/");
    return path;
}

HALCYON_DESCRIBE(LogToServerUtils) {
    type.Method("Init", &Init)
        .Method("SendLog", &SendLog)
        .Method("SetServerVersion", &SetServerVersion)
        .Method("SetPlayerId", &SetPlayerId)
        .Method("SetLanguage", &SetLanguage)
        .Method("SendEvent", &SendEvent, nullptr)
        .Method("PointEventEnable", &PointEventEnable)
        .Method("OnClickEndCallback", &OnClickEndCallback)
        .Method("GetFullPath", &GetFullPath)
        .Property("IsSendClickEvent", &IsSendClickEvent);
}

}  // namespace halcyon
