#pragma once

#include "engine/core/Json.h"
#include "engine/object/Type.h"

namespace halcyon {

class SceneObject;

/// Makes a record for the account service of each line, with what is known of client, role and device.
class LogToServer {
    HALCYON_PLAIN(LogToServer)

    static void Init();  ///< once the service has answered; until then lines wait
    static void SendLog(const std::string& line);
    static void AddIgnoreLog(std::string part);  ///< lines that contain it are dropped
    static void ClearLog();                      ///< counts from 0 again

    static void setSdkId(std::string id);
    static void setPlayerId(std::string id);
    static void setPlayerName(std::string name);
    static void setClientVersion(std::string version);
    static void setServerVersion(std::string version);
    static void setLuaMemeryInfo(float kilobytes);
};

/// Leads the game's errors, clicks and events to the SDK's recorders.
class LogToServerUtils {
    HALCYON_PLAIN(LogToServerUtils)

    static void Init();
    static void SendLog(const std::string& line) { LogToServer::SendLog(line); }
    static void SetServerVersion(std::string version) { LogToServer::setServerVersion(std::move(version)); }
    static void SetPlayerId(std::uint64_t roleId, std::string roleName);
    static void SetLanguage(std::string_view suffix);  ///< of the SDK's tips

    static void SendEvent(const std::string& name, const Json& properties = {});
    static void PointEventEnable(bool isOn);
    static void OnClickEndCallback(Ref<SceneObject> clicked);
    static std::string GetFullPath(Ref<SceneObject> object);  ///< "Root/Panel/Button"

    static inline bool IsSendClickEvent = true;
};

}  // namespace halcyon
