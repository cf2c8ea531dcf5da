#include "api/client/scene_aoi.pb.h"
#include "protocol/Protocol.h"
#include "scripted/messages/ScriptMessage.h"
#include "scripted/tests/HostTest.h"

namespace halcyon::test {
namespace {

constexpr Snippet kProtobuf[] = {
    {"WritesTheBytesOfTheProtocol", R"lua(
        local protobuf = require("protobuf")
        local function writes(hex, name, message)
            local bytes = protobuf.encode(name, message)
            local written = bytes:gsub(".", function(c) return ("%02X"):format(c:byte()) end)
            assert(written == hex, name .. ": " .. written)
        end
        writes("", "scene.AOIMoveNotify", {id = 0, speed = 0.0, is_moving = false})
        writes("08FFFFFFFFFFFFFFFFFF01", "Int32Wrapper", {val = -1})
        writes("1200", "scene.AOIMoveNotify", {current_pos = {}})
        writes("09FFFFFFFFFFFFFFFF", "com.brindle.halcyon.api.scene.AOIMoveNotify", {id = -1}))lua"},
    {"ReadsWhatItWrites", R"lua(
        local protobuf = require("protobuf")
        local function pass(name, message) return protobuf.decode(name, protobuf.encode(name, message)) end

        local move = pass("scene.AOIMoveNotify", {id = -2, speed = 1.5, current_pos = {x = 3}})
        assert(move.id == -2 and move.speed == 1.5 and move.current_pos.x == 3, "64 bits are kept")
        assert(move.in_battle == false and move.moveSequence == 0 and move.current_pos.y == 0, "defaults")
        assert(move.target_pos == nil, "an absent message")

        local enter = pass("scene.AOICreatureDetail", {
            common_state_summary = {player_state = {[5] = 6, [-1] = 7}},
            buff = {{element_id = 1}, {element_id = 2}},
        })
        assert(enter.common_state_summary.player_state[5] == 6 and enter.common_state_summary.player_state[-1] == 7)
        assert(#enter.buff == 2 and enter.buff[2].element_id == 2)
        assert(enter.summary == nil and enter.role_summary == nil, "members of a oneof")

        local message = pass("client.ClientInboundMessage", {message_id = "CLIENT_START_MOVE", content = "a\0\xFFb"})
        assert(message.message_id == 30007 and message.content == "a\0\xFFb"))lua"},
    {"RefusesWhatDoesNotFit", R"lua(
        local protobuf = require("protobuf")
        local function refuses(text, name, message)
            fails(text, function() protobuf.encode(name, message) end)
        end
        refuses("there is no message scene.None", "scene.None", {})
        refuses("AOIMoveNotify has no field Speed", "scene.AOIMoveNotify", {Speed = 1})
        refuses("AOIMoveNotify.speed takes a number", "scene.AOIMoveNotify", {speed = "fast"})
        refuses("AOIMoveNotify.current_pos takes a table", "scene.AOIMoveNotify", {current_pos = 1})
        refuses("AOIMoveNotify.moveSequence takes a 32-bit number", "scene.AOIMoveNotify", {moveSequence = 1 << 31})
        refuses("AOICreatureDetail.buff takes a list", "scene.AOICreatureDetail", {buff = {first = {}}})
        refuses("message_id takes a name of MessageId", "client.ClientInboundMessage", {message_id = "NONE"})
        refuses("a message is made of a table", "scene.AOIMoveNotify", nil)

        fails("there is no message", function() protobuf.decode("scene.None", "") end)
        local bytes = protobuf.encode("scene.AOIMoveNotify", {id = 1, current_pos = {x = 1}})
        for length = 1, 8 do
            fails("AOIMoveNotify", function() protobuf.decode("scene.AOIMoveNotify", bytes:sub(1, length)) end)
        end)lua"},
};
HALCYON_HOST_TESTS(Protobuf, kProtobuf);

TEST(ScriptMessage, IsReadByPropertyName) {
    auto enter = std::make_shared<api::scene::AOICreatureDetail>();
    enter->set_force_id(-7);
    enter->mutable_summary()->mutable_aoimovenotify()->set_id(~0ull);
    enter->mutable_summary()->mutable_aoimovenotify()->set_speed(1.5f);
    enter->add_buff()->set_element_id(11);
    enter->add_buff()->set_element_id(12);
    (*enter->mutable_common_state_summary()->mutable_player_state())[~0ull] = 6;

    ScriptState scripts;
    scripts.SetGlobal("enter", Make<ScriptMessage>(std::move(enter)));
    scripts.Run(R"lua(
        assert(enter.ForceId == -7 and enter.IsRole == false and enter.SummaryOneOfCase == 15)
        assert(enter.RoleSummary == nil and enter.Summary.AoiMoveNotify.Speed == 1.5)

        assert(#enter.Buff == 2 and enter.Buff.Count == 2 and enter.Buff[0].ElementId == 11)
        assert(not pcall(function() return enter.Buff[2] end) and not pcall(function() return enter.Buff[-1] end))
        for role, state in pairs(enter.CommonStateSummary.PlayerState) do assert(role == -1 and state == 6) end
        assert(enter.CommonStateSummary.PlayerState[-1] == 6)

        for i = 1, 2 do  -- also when the name is known
            local ok, message = pcall(function() return enter.force_id end)
            assert(not ok and message:find('AOICreatureDetail has no property "force_id"', 1, true), message)
        end
        assert(not pcall(function() enter.ForceId = 1 end))

        local move, buffs = enter.Summary.AoiMoveNotify, enter.Buff
        enter = nil
        collectgarbage()
        assert(move.Id == -1 and buffs[1].ElementId == 12, "parts keep the whole message")
    )lua",
                "messages");
}

}  // namespace
}  // namespace halcyon::test
