#pragma once

#include <string>
#include <string_view>

namespace google::protobuf {
class EnumDescriptor;
class FileDescriptorSet;
class Message;
}  // namespace google::protobuf
namespace com::brindle::halcyon::api::data {
class PlayerModel;
bool operator==(const PlayerModel& a, const PlayerModel& b);
}  // namespace com::brindle::halcyon::api::data

/// The messages of the game server. Their classes are generated from schema/:
/// `#include "api/client/common.pb.h"` brings `api::Vec2`.
namespace halcyon {
namespace api = com::brindle::halcyon::api;

namespace Protocol {

/// Fills the message from bytes; fields that its schema doesn't know are dropped.
/// Broken bytes throw an Error and leave the message empty. So does a decimal that is infinite or no number:
/// it would spread to positions, the camera and the grids.
void Parse(std::string_view bytes, google::protobuf::Message& message);
bool TryParse(std::string_view bytes, google::protobuf::Message& message);  ///< false in place of the Error

template <class T>
T Parse(std::string_view bytes) {
    T message;
    Parse(bytes, message);
    return message;
}

std::string Write(const google::protobuf::Message& message);

/// One line of JSON for logs, without fields at their default.
std::string ToText(const google::protobuf::Message& message);

/// The name that scripts and logs use for a member of an enumeration: "InvalidAuthToken" for
/// INVALID_AUTH_TOKEN.
std::string MemberName(std::string_view schemaName);
/// That name, or the digits of a number that the enumeration doesn't declare.
std::string ToText(const google::protobuf::EnumDescriptor& type, int value);

/// The same for fields: "SkillId" for skill_id.
std::string PascalName(std::string_view schemaName);

/// All files of schema/, which the program carries as a part of itself.
google::protobuf::FileDescriptorSet ReadSchemas();

}  // namespace Protocol
}  // namespace halcyon
