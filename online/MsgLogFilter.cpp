#include "api/client/message_id.pb.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"
#include "protocol/Protocol.h"

namespace halcyon {

/// The messages that come too often for the scripts' log of the traffic.
class MsgLogFilter {
    HALCYON_PLAIN(MsgLogFilter)

    static bool IngoreLog(int messageId);
};

bool MsgLogFilter::IngoreLog(int messageId) {
    using namespace api::client;
    return messageId == TO_CLIENT_PING_RESPONSE || messageId == TO_CLIENT_AOI_MOVE_NOTIFY ||
           messageId == TO_CLIENT_MONSTER_AI_STATE_NOTIFY;
}

HALCYON_DESCRIBE(MsgLogFilter) {
    type.Method("IngoreLog", &MsgLogFilter::IngoreLog);
}

}  // namespace halcyon
