/*
 * Converts between script tables and protobuf messages whose types are known only at run time.
 * Encode makes an empty message by name, lets TableReader fill it from the table on the script
 * stack, and pushes the bytes; Decode parses the bytes and pushes tables built by PushMessage.
 * Both get their types from one shared Schemas object, which loads the schemas on first use.
 * Errors are thrown, and the message under construction is then dropped, so a script doesn't get
 * half a result.
 */
#include "protocol/ProtobufModule.h"

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/descriptor_database.h>
#include <google/protobuf/dynamic_message.h>

#include "engine/core/Error.h"
#include "engine/script/ConvertList.h"
#include "protocol/MessageReader.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

// The outermost table has depth 0, so 100 levels of messages are allowed and the next one throws.
// Without a limit, a table that contains itself would recurse until the program's stack ran out.
constexpr int kDeepestNesting = 100;
constexpr std::string_view kPackage = "com.brindle.halcyon.api.";

/// All messages of the schemas; a type is built when it is first used.
class Schemas {
public:
    // The object is made at the first call and deliberately not deleted, so its types stay valid
    // while other statics are destroyed at exit.
    static Schemas& Get() {
        static auto& schemas = *new Schemas;
        return schemas;
    }

    // Tries the name inside the package first and then as it stands, so the package wins if both
    // exist. A full name fails the first search and is found by the second. The caller owns the
    // new message; the prototype stays with the factory.
    std::unique_ptr<Message> New(std::string_view name) {
        const Descriptor* type = m_Pool.FindMessageTypeByName(std::string(kPackage) + std::string(name));
        if (!type) type = m_Pool.FindMessageTypeByName(std::string(name));
        if (!type) throw Error("protobuf: there is no message " + std::string(name) + GetHint(name));
        return std::unique_ptr<Message>(m_Factory.GetPrototype(type)->New());
    }

private:
    /// Some messages stand in the package of their subject, others in none.
    std::string GetHint(std::string_view name) {
        // "data.Vec2" gives "Vec2". Without a dot rfind answers npos, and npos + 1 is 0, so the
        // whole name is kept.
        const auto last = [](std::string_view path) { return path.substr(path.rfind('.') + 1); };
        std::vector<std::string> known;
        m_Database.FindAllMessageNames(&known);
        for (std::string_view other : known) {
            // Stops at the first message with the same last part. If the schemas have
            // com.brindle.halcyon.api.data.PlayerModel, asking for "PlayerModel" adds ", but
            // data.PlayerModel" to the error, a name that New accepts.
            if (last(other) != last(name)) continue;
            if (other.starts_with(kPackage)) other.remove_prefix(kPackage.size());
            return ", but " + std::string(other);
        }
        return {};
    }

    Schemas() {
        const google::protobuf::FileDescriptorSet files = Protocol::ReadSchemas();
        // The database copies each file, so the set may go when the constructor ends.
        for (const google::protobuf::FileDescriptorProto& file : files.file())
            m_Database.Add(file);
    }

    // The order matters: the pool reads from the database and the factory from the pool, so each
    // must be declared after the one it uses.
    google::protobuf::SimpleDescriptorDatabase m_Database;
    google::protobuf::DescriptorPool m_Pool{&m_Database};
    google::protobuf::DynamicMessageFactory m_Factory{&m_Pool};
};

// ---- Tables to messages -----------------------------------------------------------------------------------

/// Fills a message from the table at an index of the stack.
class TableReader {
public:
    // Each nested message gets a reader of its own, so this check runs before anything of the
    // deeper table is read.
    TableReader(ScriptStack& stack, int depth) : m_Stack(stack), m_Depth(depth) {
        if (depth == kDeepestNesting)
            throw Error("protobuf: the table is nested too deeply, or contains itself");
    }

    void Fill(Message& message, int table) {
        ForEach(table, [&](int key, int value) {
            // Keys are compared as texts with the schema's names, such as skill_id and not
            // SkillId. An unknown key is an error rather than ignored, so a misspelt field shows
            // at once.
            const std::string name = m_Stack.ReadValue(key).ToString();
            const FieldDescriptor* field = message.GetDescriptor()->FindFieldByName(name);
            if (!field) throw Error("protobuf: " + message.GetTypeName() + " has no field " + name);
            SetField(message, *field, value);
        });
    }

private:
    // Visits each pair of a table. The starting nothing lands at the index that was the count, and
    // each value one above its key: with two entries on the stack, key is 2 and value 3. Pop
    // removes the value and leaves the key, from which PushNext goes on, so a visitor must leave
    // the stack as it found it.
    template <class Visit>
    void ForEach(int table, const Visit& visit) {
        const int key = m_Stack.GetCount();
        m_Stack.PushNothing();
        while (m_Stack.PushNext(table)) {
            visit(key, key + 1);
            m_Stack.Pop();
        }
    }

    void SetField(Message& message, const FieldDescriptor& field, int index) {
        if (!field.is_repeated()) return Put(message, field, index);
        Expect(field, m_Stack.KindOf(index) == ArgumentKind::Table, "a table");
        // Maps come before lists because they count as repeated as well.
        if (field.is_map()) {
            ForEach(index, [&](int key, int value) {
                // A map is filled as a list of entry messages. Key and value are single fields of
                // the entry, so Put sets them and checks their kinds like any other field.
                Message& entry = *message.GetReflection()->AddMessage(&message, &field);
                Put(entry, *field.message_type()->map_key(), key);
                Put(entry, *field.message_type()->map_value(), value);
            });
            return;
        }
        // The item's index is taken before the first push. Each item is popped again, so all of
        // them land there. A negative length means that the table is no list; an empty list adds
        // nothing.
        const int length = m_Stack.GetListLength(index), item = m_Stack.GetCount();
        Expect(field, length >= 0, "a list");
        for (int i = 1; i <= length; ++i) {
            m_Stack.PushItem(index, i);
            Put(message, field, item);
            m_Stack.Pop();
        }
    }

    /// Sets the field, or adds an element to a list.
    void Put(Message& message, const FieldDescriptor& field, int index) {
        const Reflection& reflection = *message.GetReflection();
        // The set and add calls of a type differ only in name, so both are passed and the field
        // decides. Elements of a list arrive here with the list's own field, which is repeated.
        const auto put = [&](auto set, auto add, auto value) {
            (reflection.*(field.is_repeated() ? add : set))(&message, &field, std::move(value));
        };
        const auto readNumber = [&] {
            Expect(field, IsNumber(index), "a number");
            return m_Stack.ReadNumber(index);
        };
        switch (field.cpp_type()) {
            case FieldDescriptor::CPPTYPE_BOOL:
                Expect(field, m_Stack.KindOf(index) == ArgumentKind::Bool, "true or false");
                return put(&Reflection::SetBool, &Reflection::AddBool, m_Stack.ReadBool(index));
            case FieldDescriptor::CPPTYPE_INT32:
                return put(&Reflection::SetInt32, &Reflection::AddInt32,
                           ReadInteger<std::int32_t>(field, index));
            case FieldDescriptor::CPPTYPE_UINT32:
                return put(&Reflection::SetUInt32, &Reflection::AddUInt32,
                           ReadInteger<std::uint32_t>(field, index));
            case FieldDescriptor::CPPTYPE_INT64:
                return put(&Reflection::SetInt64, &Reflection::AddInt64,
                           ReadInteger<std::int64_t>(field, index));
            // Read as signed and converted with its bits kept: -1 from a script becomes
            // 18446744073709551615. Push does the reverse.
            case FieldDescriptor::CPPTYPE_UINT64:
                return put(&Reflection::SetUInt64, &Reflection::AddUInt64,
                           std::uint64_t(ReadInteger<std::int64_t>(field, index)));
            case FieldDescriptor::CPPTYPE_FLOAT:
                return put(&Reflection::SetFloat, &Reflection::AddFloat, float(readNumber()));
            case FieldDescriptor::CPPTYPE_DOUBLE:
                return put(&Reflection::SetDouble, &Reflection::AddDouble, readNumber());
            case FieldDescriptor::CPPTYPE_ENUM:
                return put(&Reflection::SetEnumValue, &Reflection::AddEnumValue,
                           ReadEnumeration(field, index));
            case FieldDescriptor::CPPTYPE_STRING:
                Expect(field, m_Stack.KindOf(index) == ArgumentKind::Text, "a text");
                return put(&Reflection::SetString, &Reflection::AddString,
                           std::string(m_Stack.ReadText(index)));
            case FieldDescriptor::CPPTYPE_MESSAGE:
                Expect(field, m_Stack.KindOf(index) == ArgumentKind::Table, "a table");
                // Creates the part even if its table is empty, so an empty table gives a message
                // that is present and not an absent one.
                Message& part = field.is_repeated() ? *reflection.AddMessage(&message, &field)
                                                    : *reflection.MutableMessage(&message, &field);
                return TableReader(m_Stack, m_Depth + 1).Fill(part, index);
        }
    }

    template <class T>
    T ReadInteger(const FieldDescriptor& field, int index) {
        Expect(field, IsNumber(index), "a number");
        const std::int64_t number = m_Stack.ReadInteger(index);
        // Keeps a number from being cut silently: 3000000000 passes for uint32 and is refused for
        // int32, and -1 is the other way round. For 64 bits the check holds for every number.
        Expect(field, std::in_range<T>(number), "a 32-bit number");
        return T(number);
    }
    int ReadEnumeration(const FieldDescriptor& field, int index) {
        // Anything but a text is treated as a number, which is not compared with the declared
        // values. A text must be the exact name in the schema.
        if (m_Stack.KindOf(index) != ArgumentKind::Text) return ReadInteger<std::int32_t>(field, index);
        const auto* value = field.enum_type()->FindValueByName(std::string(m_Stack.ReadText(index)));
        Expect(field, value, "a name of " + field.enum_type()->name());
        return value->number();
    }
    bool IsNumber(int index) {
        const ArgumentKind kind = m_Stack.KindOf(index);
        return kind == ArgumentKind::Integer || kind == ArgumentKind::Decimal;
    }
    static void Expect(const FieldDescriptor& field, bool holds, const std::string& what) {
        if (!holds) throw Error("protobuf: " + field.full_name() + " takes " + what);
    }

    ScriptStack& m_Stack;
    const int m_Depth;
};

// ---- Messages to tables -----------------------------------------------------------------------------------

void PushMessage(ScriptStack& stack, const Message& message);

// Declared early because Push, PushElements and PushMessage call each other for nested values.
void PushElements(ScriptStack& stack, const Protocol::MessageList& list);

// Leaves one value on the stack for each kind, an absent message included. The callers count on
// that, as SetField and SetItem then store it in the table below.
void Push(ScriptStack& stack, const Protocol::MessageValue& value) {
    struct Visitor {
        ScriptStack& stack;
        void operator()(std::monostate) const { stack.PushNothing(); }
        void operator()(bool value) const { stack.PushBool(value); }
        void operator()(std::int64_t value) const { stack.PushInteger(value); }
        void operator()(std::uint64_t value) const { stack.PushInteger(std::int64_t(value)); }
        void operator()(double value) const { stack.PushNumber(value); }
        void operator()(std::string_view value) const { stack.PushText(value); }
        void operator()(const Message* value) const { PushMessage(stack, *value); }
        void operator()(const Protocol::MessageList& value) const { PushElements(stack, value); }
    };
    std::visit(Visitor{stack}, value);
}

void PushElements(ScriptStack& stack, const Protocol::MessageList& list) {
    const int size = int(list.Size());
    // The two numbers are the expected sizes of the list part and of the named part, so the table
    // needn't grow while it is filled.
    stack.PushNewTable(list.IsMap() ? 0 : size, list.IsMap() ? size : 0);
    for (int i = 0; i < size; ++i) {
        if (!list.IsMap()) {
            Push(stack, list[i]);
            stack.SetItem(i + 1);
            continue;
        }
        const Message& entry = *std::get<const Message*>(list[i]);
        const Protocol::MessageValue key = Protocol::ReadProperty(entry, "Key");
        // The value is pushed before the key is looked at, since the calls below take the key as
        // an argument and the value from the stack.
        Push(stack, Protocol::ReadProperty(entry, "Value"));
        // A text key names a field of the table. A number key is used as it is: the entry 5 of a
        // map stands at 5, not at its position. Unsigned 64-bit keys keep their bits, like values.
        if (const auto* text = std::get_if<std::string_view>(&key))
            stack.SetField(*text);
        else if (const auto* number = std::get_if<std::int64_t>(&key))
            stack.SetItem(*number);
        else
            stack.SetItem(std::int64_t(std::get<std::uint64_t>(key)));
    }
}

void PushMessage(ScriptStack& stack, const Message& message) {
    const Descriptor& type = *message.GetDescriptor();
    stack.PushNewTable(0, type.field_count());
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& field = *type.field(i);
        // Only fields with presence can be left out. A plain number that wasn't sent appears as 0,
        // and an empty list as an empty table, so scripts can use them without a test for nil.
        if (field.has_presence() && !message.GetReflection()->HasField(message, &field)) continue;
        Push(stack, Protocol::ReadField(message, field));
        stack.SetField(field.name());
    }
}

void Encode(ScriptStack& stack) {
    const std::unique_ptr<Message> message = Schemas::Get().New(stack.ReadText(0));
    if (stack.KindOf(1) != ArgumentKind::Table) throw Error("protobuf: a message is made of a table");
    // The arguments start at index 0, so the table is at 1. Filling leaves the stack balanced, and
    // the bytes pushed next are the result.
    TableReader(stack, 0).Fill(*message, 1);
    stack.PushText(Protocol::Write(*message));
}
void Decode(ScriptStack& stack) {
    const std::unique_ptr<Message> message = Schemas::Get().New(stack.ReadText(0));
    // Throws on broken bytes before a table is pushed. Fields that the schema doesn't know are
    // dropped there.
    Protocol::Parse(stack.ReadText(1), *message);
    PushMessage(stack, *message);
}

}  // namespace

void FillProtobufModule(ScriptTable& module) {
    module.Set("encode", Callback(&Encode));
    module.Set("decode", Callback(&Decode));
}

}  // namespace halcyon
