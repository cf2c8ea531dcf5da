/*
 * Lets scripts read protobuf messages without copying them. A lookup on a ScriptMessage or
 * ScriptMessageList asks the protocol reader for a value, and Pusher puts it on the script stack
 * as a plain value, nil, a wrapped part, a wrapped list or a table. Wrapped parts and lists share
 * ownership of the whole message they came from.
 */
#include "scripted/messages/ScriptMessage.h"

#include <google/protobuf/message.h>

#include "engine/object/ClassBuilder.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

using google::protobuf::Message;
using Protocol::MessageList;
using Protocol::MessageValue;

/// Pushes what was read from a message, or from a part of it.
struct Pusher {
    ScriptStack& stack;
    const ScriptMessage::Shared& owner;

    void Push(const MessageValue& value) const { std::visit(*this, value); }

    template <class Plain>
    void operator()(const Plain& value) const {
        stack.PushValue(value);
    }
    void operator()(std::monostate) const { stack.PushNothing(); }
    void operator()(const Message* part) const {
        // The new pointer points to the part but shares the owner's count, so the part stays valid
        // after the script has let go of the outer message.
        stack.PushObject(Make<ScriptMessage>(ScriptMessage::Shared(owner, part)).Get());
    }
    void operator()(const MessageList& list) const {
        if (list.IsMap()) return PushTable(list);
        stack.PushObject(Make<ScriptMessageList>(owner, list).Get());
    }

    void PushTable(const MessageList& map) const {
        stack.PushNewTable(0, int(map.Size()));
        for (std::size_t i = 0; i < map.Size(); ++i) {
            const Message& entry = *std::get<const Message*>(map[i]);
            Push(Protocol::ReadProperty(entry, "Value"));
            // The value is already on the stack at this point, and SetEntry then stores it in the
            // table under the key.
            std::visit([this](const auto& key) { SetEntry(key); }, Protocol::ReadProperty(entry, "Key"));
        }
    }
    template <class Key>
    void SetEntry(const Key& key) const {
        // The visitor is compiled for every alternative of the variant, so the key types are told
        // apart at compile time. An unsigned 64-bit key above the signed range wraps: ~0ull
        // becomes -1.
        if constexpr (std::is_integral_v<Key>)
            stack.SetItem(std::int64_t(key));
        else if constexpr (std::is_same_v<Key, std::string_view>)
            stack.SetField(key);
    }
};

}  // namespace

const ScriptMessage* ScriptMessage::At(ScriptStack& stack, int index) {
    if (stack.KindOf(index) != ArgumentKind::Object) return nullptr;
    // An object of another class gives null here, so callers can tell it from a message without an
    // error.
    return dynamic_cast<ScriptMessage*>(stack.ReadObject(index, Object::StaticType()));
}
void ScriptMessage::Refuse(ScriptStack& stack, int index, const google::protobuf::Descriptor& wanted) {
    const ScriptMessage* given = At(stack, index);
    ThrowBadArgument(stack, index, wanted.name() + " or its bytes",
                     given ? given->GetMessage().GetDescriptor()->name() : "");
}

void ScriptMessage::Read(std::string_view property, ScriptStack& stack) const {
    Pusher{stack, m_Message}.Push(Protocol::ReadProperty(*m_Message, property));
}

std::string ScriptMessage::ToString() const {
    return Protocol::ToText(*m_Message);
}

void ScriptMessageList::Read(int index, ScriptStack& stack) const {
    // Checked while the index is still signed: after the cast, -1 would be a huge position.
    CheckIndex(index, GetCount());
    Pusher{stack, m_Owner}.Push(m_List[std::size_t(index)]);
}

HALCYON_DESCRIBE(ScriptMessage) {
    type.Method("__index", &ScriptMessage::Read);
}

HALCYON_DESCRIBE(ScriptMessageList) {
    type.Property("Count", &ScriptMessageList::GetCount)
        .Method("__len", &ScriptMessageList::GetCount)
        .Method("__index", &ScriptMessageList::Read);
}

}  // namespace halcyon
