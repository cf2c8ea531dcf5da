/*
 * Checks how pieces and short forms in written JSON turn into the long form, and which message a
 * slip gives. Expand makes a folder with three pieces on the spot, of which Key uses Word and Loop
 * uses itself, and returns the expanded text or the error's message, so both tests compare plain
 * strings.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "tools/pack/Content.h"
#include "tools/pack/Pieces.h"

namespace halcyon {
namespace {

std::string Expand(std::string_view written) {
    const TemporaryFolder source;
    Files::MakeFolder(source.path + "/pieces");
    Files::Write(source.path + "/pieces/Word.piece", R"({"Label": {"style": {"size": 30, "wrap": false}}})");
    Files::Write(source.path + "/pieces/Key.piece",
                 R"({"Button": {"label": "./Word"}, "children": [{"from": "Word"}]})");
    Files::Write(source.path + "/pieces/Loop.piece", R"({"children": [{"from": "Loop"}]})");
    try {
        Problems problems;
        return Pieces({source.path}, problems).Expand(Json::Parse(written)).Write();
    } catch (const Error& error) {
        return error.Message();
    }
}

TEST(Pieces, ShortFormsBecomeTheLongOne) {
    // A layer goes down to children that set none. null takes away a field, a component or, after
    // a slash, a child. Paths become relative to the root: in Ok, ./Word turns into Ok/Word, ./
    // into Ok and ../:Image into .:Image, while A stays.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"layer": "UI", "children": [{"children": [{}]}, {"layer": "Default"}]})",
         R"({"layer": "UI", "children": [{"children": [{"layer": "UI"}], "layer": "UI"}, {"layer": "Default"}]})"},
        {R"({"from": "Word", "Label": {"style": {"size": 9}}, "Mask": {}})",
         R"({"components": [{"class": "Label", "style": {"size": 9, "wrap": false}}, {"class": "Mask"}],
             "name": "Word"})"},
        {R"({"from": "Key", "Button": null, "/Word": {"Label": {"style": null}}})",
         R"({"components": [], "children": [{"components": [{"class": "Label"}], "name": "Word"}], "name": "Key"})"},
        {R"({"children": [{"from": "Key", "name": "Ok", "/Word": null, "Button": {"all": ["../:Image", "./", "A"]}}]})",
         R"({"children": [{"components": [{"class": "Button", "label": "Ok/Word", "all": [".:Image", "Ok", "A"]}],
             "children": [], "name": "Ok"}]})"},
    };
    // Both sides go through the same writer, so spacing in the table does not matter.
    for (const auto& [written, expanded] : cases)
        EXPECT_EQ(Expand(written), Json::Parse(expanded).Write());
}

TEST(Pieces, SlipsAreNamed) {
    EXPECT_EQ(Expand(R"({"from": "Ward"})"), "there is no piece Ward");
    EXPECT_EQ(Expand(R"({"from": "Loop"})"), "the piece Loop is made from itself");
    EXPECT_EQ(Expand(R"({"from": "Key", "/Word/Dot": {}})"), "there is no child Dot to change");
    EXPECT_EQ(Expand(R"({"from": "Key", "Label": null})"), "there is no Label to take away");
}

}  // namespace
}  // namespace halcyon
