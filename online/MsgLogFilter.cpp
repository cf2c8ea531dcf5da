#include "online/MsgLogFilter.h"

#include "api/client/message_id.pb.h"
#include "engine/object/ClassBuilder.h"
#include "protocol/Protocol.h"

namespace halcyon {

bool MsgLogFilter::IngoreLog(int messageId) {
    using namespace api::client;
    return messageId == TO_CLIENT_PING_RESPONSE || messageId == TO_CLIENT_AOI_MOVE_NOTIFY ||
           messageId == TO_CLIENT_MONSTER_AI_STATE_NOTIFY;
}

HALCYON_DESCRIBE(MsgLogFilter) {
    type.Method("IngoreLog", &MsgLogFilter::IngoreLog);
}

}  // namespace halcyon
