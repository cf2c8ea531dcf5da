-- The rules of the line, as scripts meet them. The sample's own scripts are taken off it.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local protobuf = require("protobuf")
Harness.AllowErrors({
    "ErrorId：", "Broken com.", "Socket正在连接中", "关闭已连接的Socket", "RequestSequence 乱了", "CompleteQuestError",
    "UrlList IsEmpty", "连接超时",
})

Steps.Window("UI_LoginIn")
local ticket
require("Net.Account").Fetch(function(answer) ticket = answer end)
Steps.Until("the ticket", function() return ticket end)

local told = {}
local function tell(what) told[#told + 1] = what end
local function teller(name) return function(value) tell(name .. (value or "")) end end
local function expect(wanted)
    local _, blanks = wanted:gsub(" ", "")
    Steps.Until(wanted, function() return #told > blanks end)
    Steps.Frames()
    assert(table.concat(told, " ") == wanted, table.concat(told, " "))
    told = {}
end
local function connect() FacadeNet.Connect(ticket.address, ticket.token, ticket.serverId) end
local function request(name, id, bytes) FacadeNet.SendBytesWithCallback(id or 77, bytes, teller(name)) end

local function frame(...)
    local body = protobuf.encode("client.ClientOutboundMessages", {messages = {...}})
    local size, prefix = EncodeUtils.WriteVarInt32(#body, "")
    assert(size == #prefix)
    return prefix .. body
end
local function message(id, content) return {message_id = id, content = content} end
local function completion(sequence, errorId)
    return message(1, protobuf.encode("client.RequestCompletedMessage", {sequence = sequence, error_id = errorId}))
end
local function send(bytes) Steps.Order("send", {raw = Steps.Base64(bytes)}) end

FacadeNet.RemoveAllListener()
FacadeNet.SetConnectSuccessCallback(teller("in"))
FacadeNet.SetDisconnectCallback(teller("lost"))
FacadeNet.AddListener(90, teller("got"))

-- What is sent while connecting follows the authentication. Refused and malformed calls change nothing.
connect()
request("a")
FacadeNet.Connect("127.0.0.1:1", "", 5)
request("b", MessageId.ClientRoleLogin, protobuf.encode("gate.RoleLoginRequest", {uid = 5}))
expect("in a0 b1012")
local keys = 0
for _ in pairs(Steps.Order("received").authentications[1].properties) do keys = keys + 1 end
assert(keys == 15)
request("c")
assert(not pcall(FacadeNet.Connect, "nowhere", "", 5))
expect("c0")

Steps.Order("fail", {id = 77, error = 1004})
request("d")
request("e")
expect("d1004 e0")

for _, name in ipairs({"", "Two", "Three", "Four"}) do
    request(name, MessageId.ClientCreateRole, protobuf.encode("gate.CreateRoleRequest", {name = name}))
end
expect("1009 Two0 Three0 Four1006")

-- However the stream is cut; a broken frame or message costs only itself.
for _, write in ipairs({"bytes", "together"}) do
    Steps.Order("pace", {write = write, delay = 0.05})
    send(frame(message(90, "A")) .. "\2\255\255" .. "\0" .. frame(message(1, "\255"), message(90, "B")))
    expect("gotA gotB")
end
Steps.Order("pace")

-- The server's clock and zone.
send(frame(message(10002, protobuf.encode("gate.AuthenticationResponse", {time_zone_offset_seconds = -18000000}))))
expect("in")
assert(TimeUtil.GetTimeZoneOffsetSeconds() == -18000)
local function onPing() tell(TimeUtil.GetServerTs() < 1000 and "early" or nil) end
FacadeNet.AddListener(MessageId.ToClientPingResponse, onPing)
send(frame(message(10004, protobuf.encode("gate.PingResponse", {server_time_stamp = 5000}))))
expect("early")
FacadeNet.RemoveListener(MessageId.ToClientPingResponse, onPing)

-- Nothing of a replaced line meets the new one: neither its next messages nor the rest of a completion.
local function replace()
    connect()
    request("new")
end
FacadeNet.AddListener(91, replace)
send(frame(message(91), completion(1, 7), message(10002), message(90, "old")) .. frame(message(90, "older")))
expect("in new0")
GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, function(id) if id == 1019 then replace() end end)
send(frame(completion(1, 1019)))
expect("in new0")

-- One completion out of order drops all that wait.
local requests = FacadeNet.getRequestSequence()
requests:addRequest(77, teller("dropped"))
local second = requests:addRequest(77, teller("dropped"))
send(frame(completion(second), completion(second), message(90, "C")))
expect("gotC")

-- A loss is told once, and its callback may connect; closing tells nothing.
FacadeNet.SetDisconnectCallback(function(reason)
    tell("lost" .. reason)
    if reason == NqConnectError.ServerClose then connect() end
end)
Steps.Order("cut")
expect("lost3 in")
FacadeNet.SendMsg(MessageId.ClientRoleLogin, "\255")  -- the server hangs up on what does not parse
expect("lost3 in")
FacadeNet.CloseConnect()
FacadeNet.Connect("", "", 1)
expect("lost4")
Harness.Quit(0)
