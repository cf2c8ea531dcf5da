#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <variant>

namespace google::protobuf {
class Descriptor;
class FieldDescriptor;
class Message;
}  // namespace google::protobuf

/// Any message, read by the names that scripts use. What is read points into the message.
namespace halcyon::Protocol {

class MessageList;

/// Enumerations are integers, texts and bytes alike are string_views, an absent message is monostate.
using MessageValue = std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string_view,
                                  const google::protobuf::Message*, MessageList>;

/// The elements of a repeated field, or the entries of a map: messages with the properties `Key` and `Value`.
class MessageList {
public:
    MessageList(const google::protobuf::Message& owner, const google::protobuf::FieldDescriptor& field)
        : m_Owner(&owner), m_Field(&field) {}

    bool IsMap() const;
    std::size_t Size() const;
    MessageValue operator[](std::size_t index) const;

private:
    const google::protobuf::Message* m_Owner;
    const google::protobuf::FieldDescriptor* m_Field;
};

/// `SkillId` is the field skill_id; `HpCase` is the number of the field that is set in the oneof hp, 0 for
/// none. Throws Error when the message has no such property.
MessageValue ReadProperty(const google::protobuf::Message& message, std::string_view property);
MessageValue ReadField(const google::protobuf::Message& message,
                       const google::protobuf::FieldDescriptor& field);

}  // namespace halcyon::Protocol
