// MessageId and ErrorId for scripts, straight from the schemas: MessageId.ClientRoleLogin.
#include <deque>
#include <google/protobuf/descriptor.h>

#include "api/client/error_id.pb.h"
#include "api/client/message_id.pb.h"
#include "engine/object/ClassBuilder.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

struct MessageId {
    HALCYON_PLAIN(MessageId)
};
struct ErrorId {
    HALCYON_PLAIN(ErrorId)
};

template <class Builder>
void AddMembers(Builder& type, const google::protobuf::EnumDescriptor& enumeration) {
    static auto& names = *new std::deque<std::string>;  // a description keeps no texts of its own
    for (int i = 0; i < enumeration.value_count(); ++i) {
        const int number = enumeration.value(i)->number();
        type.Constant(names.emplace_back(Protocol::ToText(enumeration, number)).c_str(), number);
    }
}

HALCYON_DESCRIBE(MessageId) {
    AddMembers(type, *api::client::MessageId_descriptor());
}
HALCYON_DESCRIBE(ErrorId) {
    AddMembers(type, *api::client::ErrorId_descriptor());
}

}  // namespace
}  // namespace halcyon
