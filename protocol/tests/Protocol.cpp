/*
 * Pins down the wire format in both directions: bytes written as hex are parsed into messages, and
 * messages are written back and compared as hex or JSON. Tables cover the canonical form and the
 * deviations that a reader has to accept; the other tests cover what Parse refuses, what it lets
 * through, and how enumerations and player models behave. A table row names its message by a
 * default instance, from which the test makes a fresh one.
 */
#include "protocol/Protocol.h"

#include <cmath>
#include <google/protobuf/util/json_util.h>
#include <gtest/gtest.h>
#include <memory>

#include "api/client/client_message.pb.h"
#include "api/client/gate.pb.h"
#include "api/client/gm.pb.h"
#include "api/client/mail.pb.h"
#include "api/client/player.pb.h"
#include "api/client/scene.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "api/client/scene_data_pack.pb.h"
#include "engine/core/Error.h"

using namespace halcyon;
using google::protobuf::Message;

namespace {

// Takes steps of three characters, two digits and a space, so the bytes must be separated by
// exactly one character. An empty text gives no bytes.
std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

std::string ToHex(std::string_view bytes) {
    std::string hex;
    // Unsigned, because a plain char may be negative from 80 upwards, and the shift would then
    // give an index before the digits.
    for (const unsigned char byte : bytes) {
        hex += "0123456789ABCDEF"[byte >> 4];
        hex += "0123456789ABCDEF"[byte & 15];
        hex += ' ';
    }
    // Cuts the space behind the last byte, so that the result equals the tables' notation; without
    // bytes there is none to cut.
    return hex.substr(0, hex.empty() ? 0 : hex.size() - 1);
}

template <class T>
const Message& Empty() {
    // The default instance lives as long as the program, so the tables may keep references to it.
    return T::default_instance();
}

// One message in its two canonical forms, which must match to the character. Numbers are stored
// seven bits to a byte, lowest first: in "08 A1 9C 01" the tag 08 is followed by 0x21 + 0x1C * 128
// + 1 * 16384 = 33 + 3584 + 16384 = 20001.
struct Example {
    const char* rule;
    const Message& type;
    const char* json;
    const char* hex;
};

// A real server reads and writes these bytes.
const Example Examples[] = {
    {"default left out", Empty<api::client::ClientInboundMessage>(), R"({"messageId":"CLIENT_PING_REQUEST"})",
     "08 93 4E"},
    {"bytes and 64 bits", Empty<api::client::ClientInboundMessage>(),
     R"({"messageId":"HOME_SCENE_EDIT_REQUEST","content":"qrs=","sequence":"1"})",
     "08 B5 BC 02 12 02 AA BB 18 01"},
    {"undeclared id", Empty<api::client::ClientOutboundMessage>(), R"({"messageId":20001})", "08 A1 9C 01"},
    {"negative number", Empty<api::Int32Wrapper>(), R"({"val":-1})", "08 FF FF FF FF FF FF FF FF FF 01"},
    {"unsigned id", Empty<api::data::RoleDetailResponse>(), R"({"uid":"18446744073709551615"})",
     "09 FF FF FF FF FF FF FF FF"},
    {"floats", Empty<api::team::TeamFollowInfoResponse>(), R"({"sceneId":1001,"posX":12.5,"posY":-3})",
     "08 E9 07 15 00 00 48 41 1D 00 00 40 C0"},
    {"packed list", Empty<api::scene::AutoStartRequest>(), R"({"auto":true,"monsterConfigId":[1,2,300]})",
     "08 01 12 04 01 02 AC 02"},
    {"map", Empty<api::scene::PlayerSpecificPack>(), R"({"playerState":{"1":2}})",
     "12 0B 09 01 00 00 00 00 00 00 00 10 02"},
    {"oneof holding 0", Empty<api::scene::SceneObjectPack>(), R"({"state":0})", "10 00"},
    {"oneof holding 0.0", Empty<api::client::gm::ChangeEntityHp>(), R"({"hpPercent":0})", "1D 00 00 00 00"},
    {"empty sub-message", Empty<api::data::RoleDetailResponse>(), R"({"model":{}})", "1A 00"},
    {"numbers rule, not declaration", Empty<api::data::HomeScenePlanData>(),
     R"({"planSequence":1,"grounds":[2],"name":"YQ=="})", "08 01 1A 01 02 2A 01 61"},
    {"entries in their order", Empty<api::gate::AuthenticationRequest>(),
     R"({"serverId":5,"properties":[{"key":"$os","value":"PC"},{"key":"$ip"}]})",
     "10 05 1A 09 0A 03 24 6F 73 12 02 50 43 1A 05 0A 03 24 69 70"},
};

TEST(Protocol, ExamplesBothWays) {
    for (const Example& example : Examples) {
        SCOPED_TRACE(example.rule);
        const std::unique_ptr<Message> message(example.type.New());
        Protocol::Parse(FromHex(example.hex), *message);
        EXPECT_EQ(Protocol::ToText(*message), example.json);

        // Emptied so that the bytes compared below come from the JSON alone and not from the first
        // half.
        message->Clear();
        ASSERT_TRUE(google::protobuf::util::JsonStringToMessage(example.json, message.get()).ok());
        EXPECT_EQ(ToHex(Protocol::Write(*message)), example.hex);
    }
}

// Different bytes may mean the same message. Each case is parsed and written again, which brings
// it into the one form that Write produces.
TEST(Protocol, ReadsWhatPeersMayWriteOtherwise) {
    const struct {
        const char* rule;
        const Message& type;
        // What a peer sends. In "1A 02 10 07 1A 03 0A 01 05" field 3 comes twice, first with 7 in
        // its field 2, then with a 5 in its field 1.
        const char* read;
        // What Write makes of it. For that example both halves end up in one sub-message, ordered
        // by field number: "1A 05 0A 01 05 10 07". An empty text means that nothing is left to
        // write.
        const char* written;
    } cases[] = {
        {"unpacked and packed list", Empty<api::Int32ArrayWrapper>(), "08 01 0A 02 02 03 08 04",
         "0A 04 01 02 03 04"},
        {"the last value counts", Empty<api::Int32Wrapper>(), "08 01 08 02", "08 02"},
        {"explicit default", Empty<api::Int32Wrapper>(), "08 00", ""},
        {"the last entry of a key counts", Empty<api::BinaryInt32MapWrapper>(),
         "0A 04 08 05 10 01 0A 04 08 05 10 02", "0A 04 08 05 10 02"},
        {"sub-messages merge", Empty<api::data::RoleDetailResponse>(), "1A 02 10 07 1A 03 0A 01 05",
         "1A 05 0A 01 05 10 07"},
        {"the last member of a oneof counts", Empty<api::scene::SceneObjectPack>(), "0A 02 08 01 10 03",
         "10 03"},
        {"negative zero", Empty<api::Vec2>(), "0D 00 00 00 80 15 00 00 80 3F", "15 00 00 80 3F"},
        {"unknown field", Empty<api::Int32Wrapper>(), "08 01 10 07", "08 01"},
        {"unknown group", Empty<api::Int32Wrapper>(), "13 08 01 14 08 01", "08 01"},
        {"unknown field in a sub-message", Empty<api::data::RoleDetailResponse>(), "1A 02 78 01", "1A 00"},
        {"known field of another kind", Empty<api::Int32Wrapper>(), "0D 01 00 00 00", ""},
    };
    for (const auto& [rule, type, read, written] : cases) {
        SCOPED_TRACE(rule);
        const std::unique_ptr<Message> message(type.New());
        Protocol::Parse(FromHex(read), *message);
        EXPECT_EQ(ToHex(Protocol::Write(*message)), written);
    }
}

TEST(Protocol, BrokenBytesLeaveNothingBehind) {
    // Each begins with the valid field "08 01", which sets the plan sequence to 1 before the fault
    // is reached. The 0 expected below therefore shows that Parse cleared what it had already
    // read.
    const char* const broken[] = {
        "08 01 00",                                   // field number 0
        "08 01 2A",                                   // ends after a tag
        "08 01 1A 05 10 01",                          // sub-message longer than the message
        "08 01 0C",                                   // end of a group that never began
        "08 01 20 FF FF FF FF FF FF FF FF FF FF 01",  // number of more than ten bytes
        "08 01 0F",                                   // no such kind
    };
    for (const char* const hex : broken) {
        api::data::HomeScenePlanData message;
        EXPECT_THROW(Protocol::Parse(FromHex(hex), message), Error) << hex;
        EXPECT_EQ(message.plansequence(), 0) << hex;
    }
}

// The byte FF occurs nowhere in valid UTF-8. Such a text must neither throw nor be altered,
// wherever the schema puts it: here in a repeated field and in two single ones.
TEST(Protocol, ABrokenTextOfAPlayerRefusesNothing) {
    // The literal's length is counted up to its terminator, so these bytes may not contain a zero.
    EXPECT_EQ(Protocol::Parse<api::mail::MailPack>("\x0A\x01\xFF").param(0), "\xFF");
    EXPECT_EQ(Protocol::Parse<api::data::HomeScenePlanData>("\x2A\x01\xFF").name(), "\xFF");
    EXPECT_EQ(Protocol::Parse<api::client::gm::GmNotify>("\x0A\x01\xFF").text(), "\xFF");
}

// Covers four places where a decimal can stand: directly in the message, deep inside sub-messages,
// in a oneof and in a list.
TEST(Protocol, NumbersThatAreNotFiniteRefuseTheirMessage) {
    api::Vec2 plain;
    plain.set_y(NAN);
    api::scene::AOICreatureDetail inside;
    inside.mutable_summary()->mutable_aoimovenotify()->mutable_dir()->set_x(-INFINITY);
    api::client::gm::ChangeEntityHp chosen;
    chosen.set_hppercent(INFINITY);
    api::scene::BuffData list;
    // A finite number first, so that the check has to go beyond the first element.
    list.add_formula_results(1);
    list.add_formula_results(NAN);
    for (const Message* message : std::initializer_list<const Message*>{&plain, &inside, &chosen, &list}) {
        const std::unique_ptr<Message> read(message->New());
        // Write lets such numbers pass, so the Error comes from Parse.
        EXPECT_THROW(Protocol::Parse(Protocol::Write(*message), *read), Error) << message->GetTypeName();
        // A size of 0 means that no field at all is left, not even an empty sub-message.
        EXPECT_EQ(read->ByteSizeLong(), 0) << message->GetTypeName();
    }
}

TEST(Protocol, OneBrokenNameDoesNotHideAnEntity) {
    api::scene::AOICreatureDetail detail;
    detail.mutable_role_summary()->set_name("\xFF");
    EXPECT_EQ(Protocol::Parse<api::scene::AOICreatureDetail>(Protocol::Write(detail)).role_summary().name(),
              "\xFF");
}

TEST(Protocol, WritesNoNegativeZeroAtAnyDepth) {
    api::scene::AOICreatureDetail detail;
    detail.mutable_summary()->mutable_aoimovenotify()->mutable_dir()->set_x(-0.0f);
    // The zero vanishes but the sub-messages around it stay, and their lengths have to shrink with
    // it: 4, 2 and 0.
    EXPECT_EQ(ToHex(Protocol::Write(detail)), "12 04 0A 02 22 00");
    detail.mutable_summary()->mutable_aoimovenotify()->mutable_dir()->set_x(NAN);
    // NAN isn't taken for a zero. The float adds a tag and four bytes to the six from above, so 11
    // in all.
    EXPECT_EQ(Protocol::Write(detail).size(), 11);
}

TEST(Protocol, EnumerationNames) {
    const auto& type = *api::client::ErrorId_descriptor();
    EXPECT_EQ(Protocol::ToText(type, api::client::INVALID_AUTH_TOKEN), "InvalidAuthToken");
    EXPECT_EQ(Protocol::ToText(type, api::client::RESERVE_ERROR_ID_0), "ReserveErrorId0");
    // The enumeration declares no 9999, so the digits come back in place of a name.
    EXPECT_EQ(Protocol::ToText(type, 9999), "9999");
}

// Equality looks at the fashion list element by element, so the same pieces in another order make
// another model.
TEST(Protocol, ModelsDifferByTheOrderOfFashion) {
    const auto model = [](std::initializer_list<int> fashion, int weapon) {
        api::data::PlayerModel result;
        result.mutable_fashion()->Assign(fashion.begin(), fashion.end());
        result.set_weapon(weapon);
        return result;
    };
    EXPECT_EQ(model({1, 2}, 3), model({1, 2}, 3));
    EXPECT_NE(model({1, 2}, 3), model({2, 1}, 3));
    EXPECT_NE(model({1, 2}, 3), model({1, 2}, 4));
}

}  // namespace
