/*
 * Reads protobuf messages through reflection. ReadProperty looks a script's name up in a table
 * made once for each message type, answers a oneof with a field number, and passes a field on to
 * ReadField. That wraps a repeated field in a MessageList, which reads its elements only when
 * asked, and reads other fields at once; both ways end in ReadValue. Texts, messages and lists
 * refer to the message they came from, so it must outlive them unchanged.
 */
#include "protocol/MessageReader.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <string>
#include <unordered_map>

#include "engine/core/Error.h"
#include "protocol/Protocol.h"

namespace halcyon::Protocol {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::OneofDescriptor;
using google::protobuf::Reflection;

// Together with equal_to<> this lets find take a string_view without building a string. The
// standard gives a string and its view the same hash.
struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};
using Property = std::variant<const FieldDescriptor*, const OneofDescriptor*>;
using Properties = std::unordered_map<std::string, Property, TextHash, std::equal_to<>>;

// Fields go in first and emplace keeps what is there, so a field hp_case would win over the oneof
// hp, as both give "HpCase". The oneofs include the ones protobuf makes for optional fields: _foo
// gives "FooCase".
Properties MakeProperties(const Descriptor& type) {
    Properties properties;
    for (int i = 0; i < type.field_count(); ++i)
        properties.emplace(PascalName(type.field(i)->name()), type.field(i));
    for (int i = 0; i < type.oneof_decl_count(); ++i)
        properties.emplace(PascalName(type.oneof_decl(i)->name()) + "Case", type.oneof_decl(i));
    return properties;
}

// Later types may be added while a caller holds the reference, since an unordered_map doesn't move
// its elements when it grows.
const Properties& PropertiesOf(const Descriptor& type) {
    static std::unordered_map<const Descriptor*, Properties> all;
    const auto found = all.find(&type);
    return found != all.end() ? found->second : all.emplace(&type, MakeProperties(type)).first->second;
}

// The field's value, or the element of a repeated field.
MessageValue ReadValue(const Message& message, const FieldDescriptor* field, int element = -1) {
    const Reflection& reflection = *message.GetReflection();
    // Takes the getter for a single field and the one for an element, and calls the one that fits:
    // a negative element means a single field.
    const auto read = [&](auto getSingle, auto getElement) {
        return element < 0 ? (reflection.*getSingle)(message, field)
                           : (reflection.*getElement)(message, field, element);
    };
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_BOOL:
            return read(&Reflection::GetBool, &Reflection::GetRepeatedBool);
        case FieldDescriptor::CPPTYPE_INT32:
            return std::int64_t{read(&Reflection::GetInt32, &Reflection::GetRepeatedInt32)};
        // Each unsigned 32-bit number fits into the signed 64 bits. The 64-bit ones don't, and
        // keep a type of their own.
        case FieldDescriptor::CPPTYPE_UINT32:
            return std::int64_t{read(&Reflection::GetUInt32, &Reflection::GetRepeatedUInt32)};
        case FieldDescriptor::CPPTYPE_ENUM:
            return std::int64_t{read(&Reflection::GetEnumValue, &Reflection::GetRepeatedEnumValue)};
        case FieldDescriptor::CPPTYPE_INT64:
            return read(&Reflection::GetInt64, &Reflection::GetRepeatedInt64);
        case FieldDescriptor::CPPTYPE_UINT64:
            return read(&Reflection::GetUInt64, &Reflection::GetRepeatedUInt64);
        case FieldDescriptor::CPPTYPE_FLOAT:
            return double{read(&Reflection::GetFloat, &Reflection::GetRepeatedFloat)};
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return read(&Reflection::GetDouble, &Reflection::GetRepeatedDouble);
        case FieldDescriptor::CPPTYPE_STRING: {
            // The view may leave this block only because it refers to the message's own string; a
            // text copied into the local would be gone.
            std::string unused;  // our texts are stored as they are
            return std::string_view(
                element < 0 ? reflection.GetStringReference(message, field, &unused)
                            : reflection.GetRepeatedStringReference(message, field, element, &unused));
        }
        case FieldDescriptor::CPPTYPE_MESSAGE:
            if (element >= 0) return &reflection.GetRepeatedMessage(message, field, element);
            // An absent message falls through to monostate. GetMessage alone would answer with the
            // default instance, which looks like a message that was set.
            if (reflection.HasField(message, field)) return &reflection.GetMessage(message, field);
    }
    return {};
}

}  // namespace

bool MessageList::IsMap() const {
    return m_Field->is_map();
}

std::size_t MessageList::Size() const {
    return m_Owner->GetReflection()->FieldSize(*m_Owner, m_Field);
}

MessageValue MessageList::operator[](std::size_t index) const {
    // Checked before the cast to int. With three elements 2 is the last index, and a negative
    // number from a caller arrives here as a huge one and is refused.
    if (index >= Size()) throw Error(m_Field->full_name() + " has no element " + std::to_string(index));
    return ReadValue(*m_Owner, m_Field, int(index));
}

MessageValue ReadProperty(const Message& message, std::string_view name) {
    const Properties& properties = PropertiesOf(*message.GetDescriptor());
    const auto found = properties.find(name);
    if (found == properties.end())
        throw Error(message.GetTypeName() + " has no property \"" + std::string(name) + "\"");

    if (const auto* const oneof = std::get_if<const OneofDescriptor*>(&found->second)) {
        const FieldDescriptor* const set = message.GetReflection()->GetOneofFieldDescriptor(message, *oneof);
        // Field numbers start at 1, so 0 is free to mean none.
        return std::int64_t{set ? set->number() : 0};
    }
    return ReadField(message, *std::get<const FieldDescriptor*>(found->second));
}

MessageValue ReadField(const Message& message, const FieldDescriptor& field) {
    // Asked first because the getters for single fields must not be called on a repeated one. Maps
    // are repeated fields too.
    if (field.is_repeated()) return MessageList(message, field);
    return ReadValue(message, &field);
}

}  // namespace halcyon::Protocol
