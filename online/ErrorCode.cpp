#include "online/ErrorCode.h"

#include "api/client/error_id.pb.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "protocol/Protocol.h"

namespace halcyon {

void ErrorCode::Error(int errorId) {
    const std::string line = "ErrorId：" + Protocol::ToText(*api::client::ErrorId_descriptor(), errorId);
    Log::Report(LogKind::Error, "Error:" + line);
    Log::Line(line);  // printed for developers; a player reads of it in the game
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_ErrorCode, errorId);
}

HALCYON_DESCRIBE(ErrorCode) {
    type.Method("Error", &ErrorCode::Error);
}

}  // namespace halcyon
