/*
 * Checks one pattern with the largest unsigned number, a negative, a float and text.
 */
#include "framework/tests/ScriptTest.h"
#include "framework/text/StrExt.h"

namespace halcyon::test {

TEST(StrExt, TakesEveryKindOfNumber) {
    EXPECT_EQ(StrExt::Format("{0} {1} {2:.00} {3}", ~0ull, -1, 0.5f, std::string("x")),
              "18446744073709551615 -1 0.50 x");
}

}  // namespace halcyon::test
