-- What may happen to a player who stands on the meadow, beyond the first walk: windows over it, swipes, and news of the
-- things around.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")

Steps.LogIn()
local own = EntityAPI.GetMaster()

---- The world is drawn behind a small window, and not behind one that fills the screen.

local function isDrawn() return CameraManager.Instance:GetCurrentLayerMask() ~= 0 end
Steps.Menu("Leave")
Steps.Window("UI_Alert")
assert(isDrawn())
Steps.Tap("UI_Alert/Panel/Buttons/Cancel")
XUIManager.OpenWindow("UI_Widgets")
Steps.Until("the pause", function() return not isDrawn() end)
local place = own.displayPosition
Harness.Key("Left", true)  -- the keys lead from control to control
Steps.Frames(20)
Harness.Key("Left", false)
assert(own.displayPosition == place)
Steps.Shot("widgets")
Steps.Tap("UI_Widgets/Panel/Close")
Steps.Until("the world again", isDrawn)
Steps.Menu("News")
Steps.Until("the snapshot", function() return not XUIManager.takeShot end)
Steps.Shot("news")
assert(isDrawn())
Steps.Tap("UI_Main/Inside/UI_News/Panel/Ok")

---- A swipe reaches its listeners, and is no tap.

local input, swiped, taps, ground = GameInputManager.Instance, 0, 0, {}
input.EventOnSwipe:Add(function(swipe)
    swiped = swiped + swipe.deltaPosition.x
    ground[#ground + 1] = swipe:GetWorldPoint()
end)
input:AddSimpleTapListener(function() taps = taps + 1 end)
Harness.Press(0, 500, 600)
for x = 550, 700, 50 do
    Steps.Frames(1)
    Harness.Move(0, x, 600)
end
Steps.Frames(1)
Harness.Release(0, 700, 600)
Steps.Frames()
assert(swiped >= 150 and taps == 0, swiped)
assert(ground[#ground].x > ground[1].x)

---- A second summary changes what the first has made.

local function show(id, x, z, detail, hp)
    detail.summary = {hp = hp or 4, max_hp = 10, aoiMoveNotify = {id = id, current_pos = {x = x, y = z}, dir = {x = 1}, speed = 4}}
    Steps.Push(30003, "scene.AOICreatureDetail", detail)
    return EntityAPI.GetEntity(id)
end
local THICKET = 100902
local function isBare(thicket) return thicket:GetComponent("NpcStateComponent"):GetState() == 0 end
for _, case in ipairs({
    {"railway_summary", {dynamic_object_id = THICKET, state = 1}, {state = 0}, isBare},
    {"common_state_summary", {dynamic_object_id = THICKET, state = 1}, {state = 0}, isBare},
    {"protected_building_summary", {dynamic_object_id = THICKET}, {}, function(it) return it.hpComponent.Hp == 3 end},
    {"wild_dig_summary", {dynamic_object_id = 100103, digCount = 2}, {digCount = 0}, function(it) return not EntityAPI.IsCanNpcCollect(it.id) end},
    {"pet_summary", {static_id = 1, master_id = own.id, level = 1}, {level = 2}, function(it) return it.BaseLevel == 2 end},
    {"mercenary_summary", {static_id = 1}, {mount_id = 1}, function(it) return it.displayComponent:IsMounting() end},
}) do
    local kind, summary, change, hasChanged = table.unpack(case)
    local entity = show(7000, -3, 1, {[kind] = summary})
    assert(not hasChanged(entity), kind)
    for field, value in pairs(change) do summary[field] = value end
    assert(show(7000, -3, 1, {[kind] = summary}, 3) == entity)
    Steps.Until("the change of a " .. kind, function() return hasChanged(entity) end)
    ModuleFacade.entityModule:RemoveEntity(7000)
end

---- Only a role can be the own player.

Harness.AllowErrors({"has the own player's id"})
local ownId = own.id
Steps.Push(MessageId.ToClientAoiLeaveNotify, "Int64Wrapper", {val = ownId})
assert(not show(ownId, -3, 1, {mercenary_summary = {static_id = 1}}))

Harness.Quit(0)
