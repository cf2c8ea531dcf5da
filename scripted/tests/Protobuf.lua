-- Fixture: HostTest

function WritesTheBytesOfTheProtocol()
    local protobuf = require("protobuf")
    local function writes(hex, name, message)
        local bytes = protobuf.encode(name, message)
        local written = bytes:gsub(".", function(c) return ("%02X"):format(c:byte()) end)
        assert(written == hex, name .. ": " .. written)
    end
    writes("", "scene.AOIMoveNotify", {id = 0, speed = 0.0, is_moving = false})
    writes("08FFFFFFFFFFFFFFFFFF01", "Int32Wrapper", {val = -1})
    writes("1200", "scene.AOIMoveNotify", {current_pos = {}})
    writes("09FFFFFFFFFFFFFFFF", "com.brindle.halcyon.api.scene.AOIMoveNotify", {id = -1})
end

function ReadsWhatItWrites()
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
    assert(message.message_id == 30007 and message.content == "a\0\xFFb")
end

function RefusesWhatDoesNotFit()
    local protobuf = require("protobuf")
    local function refuses(text, name, message)
        fails(text, function() protobuf.encode(name, message) end)
    end
    refuses("there is no message scene.None", "scene.None", {})
    refuses("there is no message client.Int32Wrapper, but Int32Wrapper", "client.Int32Wrapper", {})
    refuses("there is no message AOIMoveNotify, but scene.AOIMoveNotify", "AOIMoveNotify", {})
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
    end
end
