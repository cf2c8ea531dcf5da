/*
 * Moves values between Lua and JSON text: each callback reads its argument at index 0 through the
 * Json converter or parser and pushes one result.
 */
#include "lua/JsonModule.h"

#include "engine/script/ConvertJson.h"
#include "engine/script/ConvertList.h"

namespace halcyon {
namespace {

void Encode(ScriptStack& stack) {
    stack.PushText(ScriptConvert<Json>::Read(stack, 0).Write());
}
void Decode(ScriptStack& stack) {
    ScriptConvert<Json>::Push(stack, Json::Parse(stack.ReadText(0)));
}

}  // namespace

void FillJsonModule(ScriptTable& module) {
    module.Set("encode", Callback(&Encode));
    module.Set("decode", Callback(&Decode));
}

}  // namespace halcyon
