/*
 * Logs an error id with its text from the protocol and then raises an event for it.
 */
#include "online/ErrorCode.h"

#include "api/client/error_id.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/GameConsts.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "protocol/Protocol.h"

namespace halcyon {

void ErrorCode::Error(int errorId) {
    const std::string line = "ErrorId：" + Protocol::ToText(*api::client::ErrorId_descriptor(), errorId);
    if (GameConsts::ShowDebug) {
        XLogger::LogError(line);
    } else {  // a player reads of it in the game
        // Without ShowDebug the error goes to Log directly, as a report and a line, and not
        // through XLogger.
        Log::Report(LogKind::Error, "Error:" + line);
        Log::Line(line);
    }
    // Raised in both cases, and after logging, so the line stands before whatever the listeners
    // add.
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_ErrorCode, errorId);
}

HALCYON_DESCRIBE(ErrorCode) {
    type.Method("Error", &ErrorCode::Error);
}

}  // namespace halcyon
