#include "online/ErrorCode.h"

#include "api/client/error_id.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "protocol/Protocol.h"

namespace halcyon {

void ErrorCode::Error(int errorId) {
    XLogger::LogError("ErrorId：" + Protocol::ToText(*api::client::ErrorId_descriptor(), errorId));
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_ErrorCode, errorId);
}

HALCYON_DESCRIBE(ErrorCode) {
    type.Method("Error", &ErrorCode::Error);
}

}  // namespace halcyon
