/*
 * Checks the generated signatures twice: excerpts must occur in them word for word, and the whole
 * text must run as Lua. The search compares plain text, so the order of lines, the blanks and the
 * notes within an excerpt all count.
 */
#include "lua/tests/LuaTest.h"
#include "tools/signatures/Signatures.h"

namespace halcyon::test {
namespace {

using Signatures = LuaTest;

/// Of the classes that stand beside the script tests.
constexpr const char* kExamples[]{
    R"(
---@class Box: Counted
---@overload fun(number?: integer): Box
---@overload fun(text: string, number: integer): Box
---@field size integer # read-only
---@field label string # read-only
---@field onOpen fun(number: integer, text: string): integer
---@field isEmpty boolean # read-only
---@field IsLarge boolean # read-only
Box = {}
---@overload fun(self: Box, number: integer): boolean
---@return boolean
function Box:Holds() end
)",
    R"(
---@return boolean
---@return number
---@return number
function Box:Measure() end
---@return ValueList|integer[]
function Box:GetSizes() end
---@param text string
---@param callback? fun(box: Box, flag: boolean)
function Box:Load(text, callback) end
)",
    "\n---@field Fed ScriptEvent # for fun(number: integer)\n",
    "\n---@enum Mood\nMood = {\n    Calm = 0,\n    Happy = 3,\n}\n",
    "\n---@operator mul(number): Vector3\n",
    "\n---@param text? string\n---@return string\nfunction Animal:Greet(text) end\n",
    "\n---@param animal? Animal\n---@param text? string\n---@return string\nfunction "
    "Test.Kennel.Greet(animal, text) end\n",
    "\nTest.Kennel.Places = 12\n",
};

}  // namespace

TEST_F(Signatures, NameWhatScriptsCall) {
    const std::string text = WriteSignatures();
    // EXPECT lets the loop go on after a miss, so one run reports every excerpt that is absent.
    for (const char* example : kExamples)
        EXPECT_NE(text.find(example), text.npos) << example;
    // Annotations are mere comments to Lua, so this covers the statements: their syntax, and that
    // a table such as `Test.Kennel` exists before a function is put into it.
    Run(text);  // all of it is Lua
}

}  // namespace halcyon::test
