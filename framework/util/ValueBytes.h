#pragma once

#include <string>
#include <string_view>

#include "engine/script/ScriptStack.h"

// Plain values of the scripts as bytes: booleans, numbers, texts, and lists and text-keyed tables of these.
namespace halcyon {

/// Any other kind of value is an Error.
std::string ToValueBytes(ScriptStack& stack, int index);
/// Pushes the value. Bytes that ToValueBytes has not written are an Error.
void PushValueBytes(ScriptStack& stack, std::string_view bytes);

}  // namespace halcyon
