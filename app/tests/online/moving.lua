-- What the own player tells the server of its moves, and asks it of its leader. There is no scene, and the server
-- only takes notes.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local protobuf = require("protobuf")
Harness.AllowErrors({"RoleNotLogin"})

Steps.Window("UI_LoginIn")
local ticket, isIn
require("Net.Account").Fetch(function(answer) ticket = answer end)
Steps.Until("the ticket", function() return ticket end)
FacadeNet.RemoveAllListener()
FacadeNet.SetConnectSuccessCallback(function() isIn = true end)
FacadeNet.Connect(ticket.address, ticket.token, ticket.serverId)
Steps.Until("the line", function() return isIn end)
WorldManager.Instance:OnScenePrepared(protobuf.encode("scene.ScenePrepareResponse", {scene_static_id = 1001}))  -- else nothing is sent

local received = {}
local function expect(id, name, fields)
    local message = Steps.Until("the message " .. id, function()
        for _, message in ipairs(Steps.Order("received").messages or {}) do
            if message.id ~= MessageId.ClientPingRequest then received[#received + 1] = message end
        end
        return table.remove(received, 1)
    end)
    assert(message.id == id, message.id)
    assert(message.content == Steps.Base64(name and protobuf.encode(name, fields) or ""), id)
end

local entities = ModuleFacade.entityModule
local own = PlayerRoleEntity(1)
own.moveComponent:InitMoveData(protobuf.encode("scene.AOIMoveNotify", {current_pos = {x = 1, y = 2}, speed = 0.1}))
entities:AddEntity(own)

GmUtil.SetSwitch(GmUtil.moveIgnoreDetection, true)
local now = TimeUtil.getCurrentTimeMs()
EntityAPI.MasterStartMove(Vector3(30, 0, -40), true)
EntityAPI.MasterMove(Vector3(0, 0, 1), true)  -- too soon
expect(30007, "scene.StartMoveReq", {targetPos = {x = 31, y = -38}, clientTimestamp = now, moveSequence = 1})

Steps.Until("the walk", function() return own.moveComponent.IsMoving end)
now = TimeUtil.getCurrentTimeMs()
EntityAPI.MasterStopMove(true)
EntityAPI.MasterStopMove(true)  -- it stands already
expect(30008, "scene.InterruptMoveReq", {clientTimestamp = now, moveSequence = 2})

own.followComponent:startFollow(99)
expect(40426)
entities:RemoveAllActor()
Harness.Quit(0)
