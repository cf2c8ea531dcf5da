#pragma once

namespace google::protobuf {
class Message;
}

namespace halcyon {

/// An Error when a decimal of the message, or of one inside it, is infinite or no number. A single one would
/// spread to the entity's position, the camera and the grids.
void NeedFinite(const google::protobuf::Message& message);

}  // namespace halcyon
