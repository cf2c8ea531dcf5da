#pragma once

#include <memory>

#include "engine/object/Type.h"
#include "protocol/MessageReader.h"

namespace halcyon {

class ScriptStack;

/// A message of the game server for scripts, which read all messages through this one class:
///
///     enter.Summary.MaxHp                  fields by property name; an absent message is nil
///     enter.SummaryOneOfCase               the number of the field that is set in a oneof
///     enter.Buff[0].Layer  #enter.Buff     lists count from 0
///     for role, state in pairs(notify.PlayerState) do   a map is a new table at each reading
///
/// Whatever is read from a message keeps all of it alive. Nobody changes it anymore.
class ScriptMessage final : public Counted {
    HALCYON_CLASS(ScriptMessage, Counted)
public:
    using Shared = std::shared_ptr<const google::protobuf::Message>;

    explicit ScriptMessage(Shared message) : m_Message(std::move(message)) {}
    const google::protobuf::Message& GetMessage() const { return *m_Message; }
    const Shared& Share() const { return m_Message; }

    /// The message among the arguments, or null when another thing stands there.
    static const ScriptMessage* At(ScriptStack& stack, int index);
    /// An Error that says which message is wanted there.
    [[noreturn]] static void Refuse(ScriptStack& stack, int index,
                                    const google::protobuf::Descriptor& wanted);

private:
    void Read(std::string_view property, ScriptStack& stack) const;
    std::string ToString() const override;

    const Shared m_Message;
};

/// A repeated field of a message.
class ScriptMessageList final : public Counted {
    HALCYON_CLASS(ScriptMessageList, Counted)
public:
    ScriptMessageList(ScriptMessage::Shared owner, Protocol::MessageList list)
        : m_Owner(std::move(owner)), m_List(list) {}
    const Protocol::MessageList& GetList() const { return m_List; }

private:
    int GetCount() const { return int(m_List.Size()); }
    void Read(int index, ScriptStack& stack) const;

    const ScriptMessage::Shared m_Owner;
    const Protocol::MessageList m_List;
};

}  // namespace halcyon
