/*
 * Checks how Json reads, builds, converts and writes values, and how it fails. Most checks compare
 * the written text, which shows order, number form and escapes at once. Wrong kinds and malformed
 * texts must end in an Error.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/core/Json.h"

namespace halcyon {
namespace {

TEST(Json, WritesWhatItReads) {
    // Keys are not sorted, so written order has to survive. The two long numbers are the ends of
    // the signed and unsigned 64-bit ranges, which a double could not keep exactly.
    const std::string text =
        R"({"z":1,"a":[true,null,-9223372036854775808,18446744073709551615,0.1,{}],"":"q\"\\\n\u0001ü€","o":{"b":[]}})";
    EXPECT_EQ(Json::Parse(text).Write(), text);
    EXPECT_EQ(Json::Parse(" [ 1 , 5.0 ] ").Write(), "[1,5]");
    // A repeated key keeps its first place but takes the last value.
    EXPECT_EQ(Json::Parse(R"({"a":1,"b":2,"a":3})").Write(), R"({"a":3,"b":2})");
    // Two bytes of a three-byte character become one replacement character.
    EXPECT_EQ(Json("cut \xE2\x82").Write(), "\"cut \uFFFD\"");
}

TEST(Json, IsBuiltInPlace) {
    Json json;
    json["name"] = "x";
    json["list"].Add(7u);
    json["list"].Add(2.5f);
    // Naming a key on a Json that is not const adds it as null.
    json["gone"];
    json["more"]["deep"] = true;
    EXPECT_EQ(json.Write(), R"({"name":"x","list":[7,2.5],"gone":null,"more":{"deep":true}})");
    json.Remove("gone");
    // Moving a value out leaves its key behind with null.
    const Json moved = std::move(json["more"]);
    EXPECT_TRUE(moved["deep"].Bool());
    EXPECT_EQ(json.Write(), R"({"name":"x","list":[7,2.5],"more":null})");
}

TEST(Json, ReadsByKind) {
    const Json json = Json::Parse(R"({"whole":5.0,"broken":5.5,"big":9223372036854775808,"text":"5"})");
    EXPECT_EQ(json["whole"].Integer(), 5);
    // One more than the largest signed number, so Unsigned reads it and Integer throws.
    EXPECT_EQ(json["big"].Unsigned(), 9223372036854775808u);
    EXPECT_EQ(json["text"].Text(), "5");
    // On a const Json a missing key reads as false and adds nothing; asking it for a text throws.
    EXPECT_FALSE(json["missing"]);
    EXPECT_THROW(json["broken"].Integer(), Error);
    EXPECT_THROW(json["big"].Integer(), Error);
    EXPECT_THROW(json["text"].Number(), Error);
    EXPECT_THROW(json["missing"].Text(), Error);
    EXPECT_THROW(json["text"]["x"], Error);
}

TEST(Json, SaysWhereAnErrorIs) {
    try {
        Json::Parse("{\n  \"a\": 1,\n  b: 2}", "item.json");
        FAIL();
    } catch (const Error& error) {
        // The b without quotes stands behind two blanks on the third line.
        EXPECT_NE(error.Message().find("item.json: parse error at line 3, column 3"), std::string::npos)
            << error.Message();
    }
    // The 100,000 brackets must end in an Error, not in an exhausted stack; 1e999 is beyond a
    // double.
    for (const std::string& bad : {std::string(), std::string("1 2"), std::string("[1,]"),
                                   std::string("\"\xFF\""), std::string(100'000, '['), std::string("1e999")})
        EXPECT_THROW(Json::Parse(bad), Error) << bad.substr(0, 10);
}

}  // namespace
}  // namespace halcyon
