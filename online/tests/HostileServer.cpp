/*
 * Sends damaged streams through the frame decoder and the network manager, then checks that a
 * sound frame still reaches its listener. The rounds themselves expect nothing: what would fail
 * them is a crash or an exception that gets out.
 */
#include <gtest/gtest.h>
#include <random>

#include "api/client/client_message.pb.h"
#include "config/dynamic/FacadeDTable.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

using namespace api::client;

/// One frame with every message that the connection understands itself, and one for a listener.
std::string SoundFrame() {
    TableChangeNotify notify;
    TableChange& change = *notify.add_changes();
    change.set_table_id(33);
    TableRow& row = *change.add_rows();
    row.set_op(INSERT_OR_UPDATE);
    row.add_id_columns(1);
    row.add_id_values()->set_long_val(7);
    row.add_columns(2);
    row.add_values()->set_bytes_val("\x0A\x02\x08\x01");

    // Each content is written on its own and travels as plain bytes, so damage can hit the frame,
    // a message or a table row inside it. Id 90 is the one the test listens for.
    const std::pair<int, std::string> contents[] = {{1, "\x08\x05\x18\x01"},
                                                    {3, Protocol::Write(notify)},
                                                    {10002, "\x20\xFF\xFF\xFF\xFF\x07"},
                                                    {10004, "\x09\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"},
                                                    {90, "last"}};
    ClientOutboundMessages frame;
    for (const auto& [id, content] : contents) {
        ClientOutboundMessage& message = *frame.add_messages();
        message.set_message_id(MessageId(id));
        message.set_content(content);
    }
    return SendPacket(frame).getBytes();
}

}  // namespace

// For a longer search: --gtest_repeat=50 --gtest_shuffle, which changes the seed.
TEST(HostileServer, DamagedStreamsHarmNothing) {
    LogRecorder log;
    FacadeNet::Init();
    FacadeDTable::InitAllDTable();
    int heard = 0;
    FacadeNet::AddListener(90, [&heard](const Value&) { ++heard; });
    const auto receive = [](std::string_view stream) {
        std::vector<RevPacket> frames;
        // Each stream gets a new decoder, so leftovers of a damaged one can't spoil the next.
        FrameDecoder().Feed(stream, frames);
        // Guarded one by one, so that a frame that throws doesn't hold up those after it.
        for (const RevPacket& frame : frames)
            XLogger::Guard([&] { FacadeNet::GetManager()->OnReceiveData(frame); });
    };

    const std::string sound = SoundFrame();
    // Without shuffle the seed is 1, so ordinary runs damage the same bytes and a failure can be
    // repeated.
    std::mt19937 random(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1);
    for (int round = 0; round < 200; ++round) {
        // Two frames in a row show what damage to the first does to the reading of the second.
        std::string stream = sound + sound;
        // The count includes 0, so 1 to 4 bytes are overwritten: a remainder of 2 gives three.
        for (int damage = random() % 4; damage >= 0; --damage) {
            const std::size_t place = random() % stream.size();
            stream[place] = char(random());
        }
        FacadeNet::getRequestSequence()->addRequest(5, {}, {});
        receive(stream);
        log.Take();
    }

    // Messages that survived the damage may have been counted, too. From 0, one sound frame has to
    // give exactly one call.
    heard = 0;
    receive(sound);
    EXPECT_EQ(heard, 1);
    FacadeDTable::ClearXTable();
    World::Clear();
}

}  // namespace halcyon
