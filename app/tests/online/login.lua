-- From the title screen to a new role in the game, and all the ways in which the line breaks and comes back.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Settings = require("Setting.Settings")
local Line = require("Net.Line")
local protobuf = require("protobuf")
local text = LangFacade.GetLang
Harness.AllowErrors({"RoleNameExists", "InvalidRoleName", "InvalidAuthToken", "KickByOtherSession"})

local logins = 0
FacadeNet.AddListener(MessageId.ToClientRoleInitDataDone, function() logins = logins + 1 end)
local function awaitLogin(count) Steps.Until("login " .. count, function() return logins == count end) end

Settings.Set("Language", 3)
Steps.Window("UI_LoginIn")
assert(not Steps.Order("received").connections, "nothing connects before the player starts")

Steps.SignIn()
assert(Steps.Text("UI_Roles/Panel/Slot1/Role/Name") == "Wren" and not UI_NetBusy.IsShown())
Steps.AwaitInFront("Girl")
Steps.Shot("roles")

Steps.Tap("UI_Roles/Panel/Slot3")
Steps.AwaitInFront("Boy")
Steps.Type("UI_Roles/Panel/Form/Name", "Thirteen wide")
assert(Steps.Find("UI_Roles/Panel/Form/Name").object:GetComponent("InputField").text == "Thirteen wid")
for name, refusal in pairs({Wren = "error_name_taken", ["  "] = "error_name"}) do
    Steps.Type("UI_Roles/Panel/Form/Name", name)
    Steps.Tap("UI_Roles/Panel/Form/Create")
    Steps.Tip(text(refusal))
end
Steps.Shot("refused")

-- A request that the line takes with it: the overlay takes the taps, and goes when the script gives up.
Steps.Order("silence")
Steps.Type("UI_Roles/Panel/Form/Name", "十二个字的名字也可以用的")
Steps.Tap("UI_Roles/Panel/Form/Create")
assert(UI_NetBusy.IsShown())
Steps.Tap("UI_Roles/Panel/Close")
assert(XUIManager.IsWindowOpened("UI_Roles"))
Steps.Shot("busy")
Steps.Order("silence", {on = false})
Steps.Window("UI_Reconnecting")  -- pings come back, but the request has gone
local roles = Line.roles
Steps.Order("cut")
Steps.Until("the roles anew", function() return Line.roles ~= roles end)
assert(not UI_NetBusy.IsShown() and #Line.roles == 1)

Steps.Tap("UI_Roles/Panel/Form/Create")
Steps.Until("the new role", function() return #Line.roles == 2 end)
Steps.Shot("created")
Steps.Enter()
local role = Line.roles[2]
assert(Steps.Text("UI_Main/Player/Name") == role.name)
assert(role.uid > 1 << 53 and FacadeDTable.GetTable(33):getById(role.uid))
Steps.Shot("main")

-- Cut inside a frame: the same role comes back, and the player sees nothing of it.
Steps.CutLine({inFrame = true})
assert(logins == 2 and Line.role.uid == role.uid and XUIManager.IsWindowOpened("UI_Main") and not XUIManager.IsWindowOpened("UI_Alert"))

-- A silent server is left. Until then the player reads what is going on.
Steps.Order("received")
Steps.Order("silence")
Steps.Window("UI_Reconnecting")
Steps.Shot("silent")
NetworkUtils.NetNoActiveTimeOut = 1
Steps.Until("a new connection", function() return Steps.Order("received").connections end)
NetworkUtils.NetNoActiveTimeOut = 60
Steps.Order("silence", {on = false})
Steps.Order("cut")
Steps.Until("the return", function() return logins >= 3 end)
Steps.Until("the end of the notice", function() return not XUIManager.IsWindowOpened("UI_Reconnecting") end)
Steps.Frames(550)  -- the line holds, and may break as often as at first

-- The tries are used up, and the player asks for another.
NetworkUtils.GameServerAutoReconnetCount = 2
Steps.Order("received")
Steps.Order("cut", {refuse = 2})
Steps.Window("UI_Alert")
assert(#Steps.Order("received").connections == 2)
Steps.Shot("dialog")
logins = 0
Steps.Answer("Confirm")
awaitLogin(1)

-- What ends the session is told, and the client does not come back by itself: it would throw out the player's other device.
local function expectEnd(reason)
    Steps.Window("UI_Alert")
    assert(Steps.Text("UI_Alert/Panel/Content") == text(reason))
    Steps.Order("received")
    Steps.Frames(200)
    assert(not Steps.Order("received").connections, reason)
end
local function tryAgain() Steps.ChangeScene(function() Steps.Tap("UI_Alert/Panel/Buttons/Confirm") end) end

FacadeNet.CloseConnect()
require("Net.Account").Fetch(function(ticket) FacadeNet.Connect(ticket.address, "", ticket.serverId) end)
expectEnd("error_token")
tryAgain()
local kick = protobuf.encode("client.RequestCompletedMessage", {error_id = ErrorId.KickByOtherSession})
Steps.Order("send", {id = MessageId.ToClientRequestCompleted, content = Steps.Base64(kick), isLast = true})
expectEnd("end_elsewhere")
Steps.Shot("kicked")
tryAgain()
GlobalEventListener.DispatchEvent(SDKEventDefine.On_SDK_AntiAddiction_LoginOut, 8)
expectEnd("end_playtime")
Steps.Tap("UI_Alert/Panel/Buttons/Cancel")
Steps.Window("UI_LoginIn")

-- A server that says nothing: the player need not wait for it.
Steps.Order("silence")
Steps.Tap("UI_LoginIn/Buttons/Start")
Steps.Window("UI_Reconnecting")
Steps.Shot("silent-login")
Steps.Tap("UI_Reconnecting/Notice/Cancel")
assert(XUIManager.IsWindowOpened("UI_Reconnecting"), "it has only just come under the finger")
Steps.Frames(50)
Steps.Tap("UI_Reconnecting/Notice/Cancel")
assert(not XUIManager.IsWindowOpened("UI_Reconnecting") and not UI_NetBusy.IsShown())
Steps.Order("silence", {on = false})

-- A full one: he reads that he is in the queue.
Steps.Order("queue")
Steps.Tap("UI_LoginIn/Buttons/Start")
Steps.Window("UI_Reconnecting")
assert(Steps.Text("UI_Reconnecting/Notice/Text") == text("net_queued"))
Steps.Shot("queued")
Steps.Order("queue", {on = false})
Steps.Window("UI_Roles")
assert(not XUIManager.IsWindowOpened("UI_Reconnecting"))
Steps.Tap("UI_Roles/Panel/Close")

-- One that hangs up after each role list is not asked for ever.
local lists = 0
local function hangUp()
    lists = lists + 1
    FacadeNet.SendBytes(MessageId.ClientRoleLogin, "\255")  -- the server hangs up on what does not parse
end
FacadeNet.AddListener(MessageId.ToClientRoleListNotify, hangUp)
Steps.Tap("UI_LoginIn/Buttons/Start")
Steps.Window("UI_Alert")
assert(lists == 1 + NetworkUtils.GameServerAutoReconnetCount, lists)
FacadeNet.RemoveListener(MessageId.ToClientRoleListNotify, hangUp)
Steps.Answer("Cancel")

Steps.LogIn()
assert(Line.role.name == "Wren" and #Line.roles == 2, "roles outlive a connection")

-- Another device has deleted the role while the line was broken.
Line.role = {uid = 5}
Steps.Order("cut")
Steps.Window("UI_Roles")
Steps.Tip(text("role_gone"))
Line.roles[2].name = "<size=99>ABC"
Steps.Tap("UI_Roles/Panel/Slot2")
Steps.Tap("UI_Roles/Panel/Delete")
Steps.Shot("delete")
Steps.Tap("UI_Alert/Panel/Buttons/Confirm")
Steps.Until("the role to go", function() return #Line.roles == 1 end)
Harness.Quit(0)
