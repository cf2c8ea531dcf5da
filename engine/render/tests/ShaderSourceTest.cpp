/*
 * Parses shader texts and checks the two things callers depend on: where each property lies in the
 * material block, and which line an error names. Both need only the parser, no device.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/render/ShaderSource.h"

namespace halcyon {

constexpr const char* kCode = "vertex\nvoid main() {}\nfragment\nvoid main() {}\n";

TEST(ShaderSourceTest, LaysPropertiesOutWithoutGaps) {
    const ShaderSource shader =
        ShaderSource::Parse(std::string("float _A 1\ntexture _T white\ncolor _B 1 2 3 4\n"
                                        "float _ZWrite 0\nfloat _C 5 // five\nvector _D 0 0 0 1\n"
                                        "pass Forward\n") +
                            kCode);
    // A missing property gives -2, because -1 is already the answer for fixed-function state.
    const auto offset = [&](const char* name) {
        for (const ShaderProperty& property : shader.properties)
            if (property.id == PropertyId(name)) return property.offset;
        return -2;
    };
    // The four-part values come first, 16 bytes each, then the floats at 32 and 36. They end at
    // 40, and the block is rounded up to 48, a multiple of 16.
    EXPECT_EQ(offset("_B"), 0);
    EXPECT_EQ(offset("_D"), 16);
    EXPECT_EQ(offset("_A"), 32);
    EXPECT_EQ(offset("_C"), 36);
    EXPECT_EQ(offset("_T"), 0);        // its unit
    EXPECT_EQ(offset("_ZWrite"), -1);  // fixed-function state
    EXPECT_EQ(shader.blockSize, 48);
}

TEST(ShaderSourceTest, NamesTheWrongLine) {
    // Lines count from 1, blank ones included. An unfinished pass is reported at the last line of
    // the text.
    const std::pair<std::string, const char*> cases[] = {
        {"queue many\n", "line 1: not a number: many"},
        {"\ncolor _Color 1 1 1\n", "line 2: the line is not complete"},
        {"float _A 1 2\n", "line 1: there is too much: \"2\""},
        {"float _A 1\nfloat _A 1\n", "line 2: there are two properties _A"},
        {"texture _T blue\n", "line 1: a texture starts white, black, gray or clear"},
        {"blend on\n", "line 1: what is \"blend\"?"},
        {"pass Forward\nset _Blend 1\n", "line 2: there is no state _Blend"},
        {"vertex\n", "line 1: code belongs to a pass"},
        {"queue 1\n", "line 1: there is no pass"},
        {"pass Forward\nvertex\nvoid main() {}\n", "line 3: pass Forward needs a vertex and a fragment part"},
    };
    for (const auto& [text, message] : cases) {
        try {
            ShaderSource::Parse(text);
            // Reached only if the parser took the text; without this a case that throws nothing
            // would pass.
            ADD_FAILURE() << "accepted: " << text;
        } catch (const Error& error) {
            EXPECT_EQ(error.Message(), std::string("shader, ") + message);
        }
    }
}

}  // namespace halcyon
