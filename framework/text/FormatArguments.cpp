/*
 * Reads script values from the stack and turns them into texts for a pattern.
 */
#include "framework/text/FormatArguments.h"

#include "engine/script/ScriptObjects.h"

namespace halcyon {

static bool IsList(const Value& value) {
    // An empty value counts as a list as well.
    return !value || value.As<ItemList>();
}

std::vector<FormatArgument> ReadFormatArguments(ScriptStack& stack, int first) {
    std::vector<Value> values;
    for (int i = first; i < stack.GetCount(); ++i)
        values.push_back(stack.ReadValue(i));
    // Only a lone list is spread out; beside other values it becomes one text.
    if (values.size() == 1 && IsList(values.front())) values = stack.ReadList(first);
    std::vector<FormatArgument> arguments;
    for (const Value& value : values)
        arguments.emplace_back(value.ToString());
    return arguments;
}

}  // namespace halcyon
