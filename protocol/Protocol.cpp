/*
 * Turns bytes into protobuf messages and back, with stricter rules than the library's own. Parse
 * and TryParse share Fill, which refuses infinite and NaN numbers and drops unknown fields; Write
 * removes negative zeros from a copy before it serializes. Both walk the message and everything
 * inside it with ForEachMessage, guided by a Shape that is worked out once for each type and
 * thread. The rest makes readable texts and names from messages and schemas.
 */
#include "protocol/Protocol.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/reflection.h>
#include <google/protobuf/util/json_util.h>
#include <memory>
#include <unordered_map>
#include <vector>

#include "api/client/data.pb.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace com::brindle::halcyon::api::data {
// Compares the weapon and the fashion alone, and the fashion in order, so the same pieces in
// another order are unequal. It stands in the message's namespace so that argument-dependent
// lookup finds it.
bool operator==(const PlayerModel& a, const PlayerModel& b) {
    return a.weapon() == b.weapon() && std::ranges::equal(a.fashion(), b.fashion());
}
}  // namespace com::brindle::halcyon::api::data

namespace halcyon::Protocol {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

// The run time names a text that isn't UTF-8 only here.
void ForwardLog(google::protobuf::LogLevel level, const char*, int, const std::string& text) {
    if (level >= google::protobuf::LOGLEVEL_ERROR)
        Log::Error(text);
    else
        Log::Warning(text);
}
// A global's initializer, so the handler is installed while the program starts.
auto* const PreviousLog = google::protobuf::SetLogHandler(&ForwardLog);

// A field of float or double.
struct Decimal {
    const FieldDescriptor* field;
    bool isFloat, isList, hasPresence;
};

// What the walk below looks for in messages of one type. Asking the descriptors each time would cost more
// than parsing does.
struct Shape {
    std::vector<Decimal> decimals;
    // The pointers lead into the map in ShapeOf, whose elements stay where they are as it grows.
    std::vector<std::pair<const FieldDescriptor*, const Shape*>> messages;
};

const Shape& ShapeOf(const google::protobuf::Descriptor& type) {
    thread_local std::unordered_map<const google::protobuf::Descriptor*, Shape> shapes;
    // The entry is made before its fields are walked. A type that contains itself then finds its
    // own unfinished shape and the recursion ends. One map for each thread needs no lock.
    const auto [found, isNew] = shapes.try_emplace(&type);
    Shape& shape = found->second;
    for (int i = 0; isNew && i < type.field_count(); ++i) {
        const FieldDescriptor* const field = type.field(i);
        const bool isFloat = field->cpp_type() == FieldDescriptor::CPPTYPE_FLOAT;
        if (isFloat || field->cpp_type() == FieldDescriptor::CPPTYPE_DOUBLE)
            shape.decimals.push_back({field, isFloat, field->is_repeated(), field->has_presence()});
        if (!field->message_type()) continue;
        const Shape& inner = ShapeOf(*field->message_type());
        // A map such as int32 to string has nothing to look for, so its entries are skipped. Other
        // messages stay in the list even without decimals, because Fill clears unknown fields in
        // them too.
        const bool isPlainMap = field->is_map() && inner.decimals.empty() && inner.messages.empty();
        if (!isPlainMap) shape.messages.emplace_back(field, &inner);
    }
    return shape;
}

// A float converts to double exactly, so the tests for zero and for finite numbers hold for both.
double Read(const Message& message, const Reflection& reflection, const Decimal& decimal) {
    return decimal.isFloat ? reflection.GetFloat(message, decimal.field)
                           : reflection.GetDouble(message, decimal.field);
}

template <class T>
bool IsFiniteList(const Message& message, const Reflection& reflection, const FieldDescriptor* field) {
    const auto list = reflection.GetRepeatedFieldRef<T>(message, field);
    return std::all_of(list.begin(), list.end(), [](T number) { return std::isfinite(number); });
}
bool IsFinite(const Message& message, const Reflection& reflection, const Decimal& decimal) {
    if (!decimal.isList) return std::isfinite(Read(message, reflection, decimal));
    return decimal.isFloat ? IsFiniteList<float>(message, reflection, decimal.field)
                           : IsFiniteList<double>(message, reflection, decimal.field);
}

// The run time writes -0 although it equals the default; our peers leave it out.
void ClearNegativeZeros(Message& message, const Reflection& reflection, const Shape& shape) {
    for (const Decimal& decimal : shape.decimals)
        if (!decimal.isList && !decimal.hasPresence && Read(message, reflection, decimal) == 0)
            reflection.ClearField(&message, decimal.field);
}

// Calls `visit` for the message and every message inside it.
template <class Visit>
void ForEachMessage(Message& message, const Shape& shape, const Visit& visit) {
    const Reflection& reflection = *message.GetReflection();
    visit(message, reflection, shape);
    for (const auto& [field, inner] : shape.messages) {
        // Repeated messages and map entries are both reached by index.
        if (field->is_repeated()) {
            for (int i = 0, size = reflection.FieldSize(message, field); i < size; ++i)
                ForEachMessage(*reflection.MutableRepeatedMessage(&message, field, i), *inner, visit);
        } else if (reflection.HasField(message, field)) {
            ForEachMessage(*reflection.MutableMessage(&message, field), *inner, visit);
        }
    }
}

/// Fills the message, or leaves it empty and answers what is wrong with the bytes.
std::string Fill(std::string_view bytes, Message& message) {
    // ParseFromArray takes an int, so a longer input must be refused before the cast.
    if (bytes.size() > INT_MAX || !message.ParseFromArray(bytes.data(), int(bytes.size()))) {
        // A failed parse can leave some fields filled.
        message.Clear();
        return "Broken " + message.GetTypeName() + " of " + Text::From(bytes.size()) + " bytes";
    }
    // Points to the schema and not into the message, so its name can still be read after Clear.
    // With several such fields the last one visited is named.
    const FieldDescriptor* endless = nullptr;
    ForEachMessage(message, ShapeOf(*message.GetDescriptor()),
                   [&](Message& part, const Reflection& reflection, const Shape& shape) {
                       // Dropped at every level that the walk visits, so they don't come out again
                       // when the message is written.
                       if (!reflection.GetUnknownFields(part).empty())
                           reflection.MutableUnknownFields(&part)->Clear();
                       for (const Decimal& decimal : shape.decimals)
                           if (!IsFinite(part, reflection, decimal)) endless = decimal.field;
                   });
    if (!endless) return {};
    message.Clear();
    return endless->full_name() + " is not finite";
}

}  // namespace

// Throws where TryParse answers false; the message is empty after either failure. Empty bytes are
// no failure if the type has no required fields: they give a message of defaults.
void Parse(std::string_view bytes, Message& message) {
    if (const std::string problem = Fill(bytes, message); !problem.empty()) throw Error(problem);
}
bool TryParse(std::string_view bytes, Message& message) {
    return Fill(bytes, message).empty();
}

std::string Write(const Message& message) {
    // The walk changes what it visits, so it works on a copy and the caller's message stays as it
    // was.
    const std::unique_ptr<Message> copy(message.New());
    copy->CopyFrom(message);
    ForEachMessage(*copy, ShapeOf(*message.GetDescriptor()), ClearNegativeZeros);
    return copy->SerializeAsString();
}

std::string ToText(const Message& message) {
    std::string text;
    const auto status = google::protobuf::util::MessageToJsonString(message, &text);
    // A failed conversion gives the status as text instead of throwing, so the result isn't
    // certain to be JSON.
    return status.ok() ? text : status.ToString();
}

// A number without a declared name is answered in digits.
std::string ToText(const google::protobuf::EnumDescriptor& type, int value) {
    const google::protobuf::EnumValueDescriptor* const declared = type.FindValueByNumber(value);
    return declared ? MemberName(declared->name()) : Text::From(value);
}

// Lower case comes first because PascalName keeps capitals: PLAYER_STATE becomes PlayerState, and
// would otherwise be PLAYERSTATE.
std::string MemberName(std::string_view schemaName) {
    return PascalName(Text::ToLower(schemaName));
}

// A letter is raised at the start, after an underscore and after a digit, and underscores are left
// out: skill_2d_id becomes Skill2DId. Subtracting 32 turns a lower-case ASCII letter into its
// capital.
std::string PascalName(std::string_view schemaName) {
    std::string name;
    bool atWordStart = true;
    for (const char c : schemaName) {
        if (c != '_') name += atWordStart && c >= 'a' && c <= 'z' ? char(c - 32) : c;
        atWordStart = c == '_' || (c >= '0' && c <= '9');
    }
    return name;
}

}  // namespace halcyon::Protocol
