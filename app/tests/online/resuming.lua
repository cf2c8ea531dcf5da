-- After a break the server goes on where it was, and sends the player into no scene. What he does reaches it all the same, also
-- when the line has taken along his arrival, or the answer to it. And a server may describe a home before all else.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local MEADOW, WOOD, HOME, YARD = 1, 2, 4, 6
local Event = GlobalEventDefine
NetworkUtils.GameServerAutoReconnetCount = 99  -- no line holds for long here

local logins, visits, description = 0, 0, nil
FacadeNet.AddListener(MessageId.ToClientRoleInitDataDone, function() logins = logins + 1 end)
FacadeNet.AddListener(MessageId.HomeSceneInfoNotify, function(bytes) description = bytes end)
GlobalEventListener.AddListener(Event.On_Leave_Scene, function() visits = visits + 1 end)

local function expectBack(name, breakLine)
    local before = logins
    breakLine()
    Steps.Until("the login " .. name, function() return logins > before end)
    Steps.AwaitHud()
    Steps.ExpectFreePlayer(name)
    Steps.Shot(name)
end
local function cut() Steps.Order("cut", {resume = true}) end

Steps.LogIn()
for _, place in ipairs({{MEADOW, 0, 0}, {YARD, 15, 12}, {HOME, 15, 3}}) do
    Steps.Place(table.unpack(place))
    visits = 0
    expectBack("in" .. place[1], cut)
    assert(visits == 0)
end

---- On the way into a scene

local function goTo(group, x, z) Steps.Order("place", {group = group, x = x, z = z}) end

Steps.Swallow(MessageId.ClientEnterScene, function() goTo(WOOD, -13, 0) end)
expectBack("arrival", cut)

local function hangUp()
    GlobalEventListener.RemoveListener(Event.On_Scene_Load_Complete, hangUp)
    FacadeNet.SendBytes(MessageId.ClientRoleLogin, "\255")  -- the server hangs up on what does not parse
end
Steps.Order("pace", {delay = 0.5})
expectBack("answer", function()
    GlobalEventListener.AddListener(Event.On_Scene_Load_Complete, hangUp)
    goTo(MEADOW, 0, 0)
end)
Steps.Order("pace")

---- A home that is described at once

local master = EntityAPI.GetMaster().id
Steps.ChangeScene(function()
    Steps.Push(MessageId.ToClientChangeSceneNotify, "scene.ChangeSceneNotify", {sceneGroupId = HOME})
    Steps.Order("send", {id = MessageId.HomeSceneInfoNotify, content = Steps.Base64(description)})
    Steps.Push(MessageId.ToClientScenePrepareResponse, "scene.ScenePrepareResponse", {scene_static_id = 4001, flags = 1})
    Steps.Push(MessageId.ToClientAoiEnterNotify, "scene.AOICreatureDetail", {
        summary = {hp = 1, max_hp = 1, aoiMoveNotify = {id = master, current_pos = {x = 15, y = 3}, speed = 4}},
        role_summary = {name = "Wren", jobId = 100, playerModel = {fashion = {1, 3, 5}}},
    })
end)
assert(ModuleFacade.GetModule("HomeBuildModule"):GetNearestBuilding(1))
Steps.Shot("described")
Harness.Quit(0)
