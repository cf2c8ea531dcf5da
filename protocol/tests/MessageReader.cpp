/*
 * Checks that the fields of generated messages can be read by property name through one variant,
 * whether they hold numbers, texts, sub-messages, lists or maps. A second suite loads the
 * descriptor file from the build folder and shows that a message type made from it alone
 * understands the bytes of its generated twin.
 */
#include "protocol/MessageReader.h"

#include <fstream>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <gtest/gtest.h>

#include "api/client/chat.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "engine/core/Error.h"
#include "protocol/Protocol.h"

using namespace halcyon;
using namespace halcyon::Protocol;
using google::protobuf::Message;

namespace {

template <class T>
T Read(const Message& message, std::string_view property) {
    // std::get throws if the variant holds another type, so each call also checks to which type
    // the field was widened.
    return std::get<T>(ReadProperty(message, property));
}

TEST(MessageReader, ReadsEveryKindByPropertyName) {
    api::scene::AOICreatureDetail detail;
    detail.set_is_role(true);
    detail.set_force_id(-7);
    detail.mutable_summary()->mutable_aoimovenotify()->set_id(~0ull);
    detail.mutable_summary()->mutable_aoimovenotify()->set_speed(1.5f);
    detail.add_buff()->set_element_id(12);
    (*detail.mutable_common_state_summary()->mutable_player_state())[5] = 6;

    EXPECT_EQ(Read<bool>(detail, "IsRole"), true);
    EXPECT_EQ(Read<std::int64_t>(detail, "ForceId"), -7);
    // A oneof reads as the number of its field that is set. A sub-message that isn't set reads as
    // std::monostate, not as an empty message.
    EXPECT_EQ(Read<std::int64_t>(detail, "SummaryOneOfCase"), 15);
    EXPECT_EQ(Read<std::monostate>(detail, "RoleSummary"), std::monostate());

    const Message& move = *Read<const Message*>(*Read<const Message*>(detail, "Summary"), "AoiMoveNotify");
    EXPECT_EQ(Read<std::uint64_t>(move, "Id"), ~0ull);
    // 1.5 is exact as a float, so it stays equal when widened to double; 0.1 would not.
    EXPECT_EQ(Read<double>(move, "Speed"), 1.5);

    const auto buffs = Read<MessageList>(detail, "Buff");
    ASSERT_EQ(buffs.Size(), 1);
    EXPECT_FALSE(buffs.IsMap());
    EXPECT_EQ(Read<std::int64_t>(*std::get<const Message*>(buffs[0]), "ElementId"), 12);
    EXPECT_THROW(buffs[1], Error);

    const auto states = Read<MessageList>(*Read<const Message*>(detail, "CommonStateSummary"), "PlayerState");
    ASSERT_TRUE(states.IsMap());
    const Message& entry = *std::get<const Message*>(states[0]);
    EXPECT_EQ(Read<std::uint64_t>(entry, "Key"), 5);
    EXPECT_EQ(Read<std::int64_t>(entry, "Value"), 6);

    EXPECT_THROW(ReadProperty(detail, "is_role"), Error);
}

TEST(MessageReader, TextsAndNamesWithDigits) {
    api::chat::SystemMessagePackContent::StringOrNumber argument;
    argument.set_i18n("shop.open");
    // The letter behind a digit becomes a capital too: i18n gives I18N, not I18n.
    EXPECT_EQ(Read<std::string_view>(argument, "I18N"), "shop.open");
}

// The scripts' codec knows messages only from this file.
TEST(MessageDescriptors, AreCompleteAndWriteTheSameBytes) {
    std::ifstream file(HALCYON_BUILD "/protocol/messages.desc", std::ios::binary);
    google::protobuf::FileDescriptorSet set;
    ASSERT_TRUE(set.ParseFromIstream(&file));
    google::protobuf::DescriptorPool pool;
    // The pool starts empty and looks nowhere else, so a file builds only if its imports stand
    // before it in the set.
    for (const auto& schema : set.file())
        ASSERT_TRUE(pool.BuildFile(schema)) << schema.name();

    api::scene::AOIMoveNotify move;
    move.set_id(9);
    move.mutable_current_pos()->set_y(2);
    // Has to outlive the messages made from its prototypes, so it is declared before them.
    google::protobuf::DynamicMessageFactory factory;
    const auto* const type = pool.FindMessageTypeByName("com.brindle.halcyon.api.scene.AOIMoveNotify");
    ASSERT_TRUE(type);
    const std::unique_ptr<Message> dynamic(factory.GetPrototype(type)->New());
    Protocol::Parse(Write(move), *dynamic);
    EXPECT_EQ(ToText(*dynamic), ToText(move));
}

}  // namespace
