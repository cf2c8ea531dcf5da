#pragma once

#include "engine/script/Signature.h"
#include "protocol/Protocol.h"
#include "scripted/messages/ScriptMessage.h"

namespace halcyon {

// Messages as parameters and results of members. One that only reads takes `const api::Vec2&`, one that keeps
// or hands out a message `std::shared_ptr<const api::Vec2>`. Scripts hand in a ScriptMessage of that very
// type, or its bytes.

template <class M>
concept ProtocolMessage = std::is_base_of_v<google::protobuf::Message, M>;

template <ProtocolMessage M>
struct ScriptConvert<std::shared_ptr<const M>> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Object, ArgumentKind::Text),
                                           ParameterKinds::Set(ArgumentKind::Nothing),
                                           &TypeOf<ScriptMessage>};

    static std::shared_ptr<const M> Read(ScriptStack& stack, int index) {
        const ArgumentKind kind = stack.KindOf(index);
        if (kind == ArgumentKind::Text)
            return std::make_shared<const M>(Protocol::Parse<M>(stack.ReadText(index)));
        if (kind <= ArgumentKind::Nothing) return nullptr;
        const ScriptMessage* given = ScriptMessage::At(stack, index);
        auto message = given ? std::dynamic_pointer_cast<const M>(given->Share()) : nullptr;
        if (!message) ScriptMessage::Refuse(stack, index, *M::descriptor());
        return message;
    }
    static void Push(ScriptStack& stack, const std::shared_ptr<const M>& message) {
        message ? stack.PushObject(Make<ScriptMessage>(message).Get()) : stack.PushNothing();
    }
};

template <ProtocolMessage M>
struct Parameter<const M&> {
    /// Keeps the message for the length of the call.
    struct Held {
        operator const M&() const { return *message; }
        std::shared_ptr<const M> message;
    };
    using Convert = ScriptConvert<std::shared_ptr<const M>>;

    static constexpr bool kReturns = false;
    static constexpr ParameterKinds kKinds = Convert::kKinds;
    static Held Read(ScriptStack& stack, int index) {
        Held held{Convert::Read(stack, index)};
        if (!held.message) ScriptMessage::Refuse(stack, index, *M::descriptor());
        return held;
    }
};

}  // namespace halcyon
