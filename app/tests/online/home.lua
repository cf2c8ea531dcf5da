-- Goes home, arranges it by taps and drags, sows and harvests, buys land, visits the yard, and finds the home as it was saved.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")

local W, PATH = 64, 2
local FIELD, WORKSHOP = (1 << 32) + 1, (1 << 32) + 2

Steps.LogIn()
local home = ModuleFacade.GetModule("HomeBuildModule")

local tapCell, drag, edit, walkTo = Home.TapCell, Home.Drag, Home.Edit, Steps.WalkTo
local function cell(x, y) return home:GetGridByXY(x, y) end

Home.Enter()
assert(cell(20, 14).BuildingId == FIELD and not cell(36, 23).Walkable and not cell(50, 20).Walkable)
Steps.Frames(10)
SettingFacade.SetLanguageType(1)
assert(SceneObject.Find("sow/Text"):GetComponent("OutlinedLabel").text == LangFacade.GetLang("home_sow"))
SettingFacade.SetLanguageType(3)
Steps.Shot("home")

---- Arranging

Home.BeginEdit()
edit("Tools/Field")
tapCell(34, 22)
Steps.Shot("cells")
edit("Carry/Cancel")
edit("Tools/Workshop")
local carried = home:GetSelectedBuilding().buildingEditComponent
tapCell(34, 23)
for _, button in ipairs({"Carry/PutDown", "Save"}) do
    edit(button)
    Steps.Tip(LangFacade.GetLang("home_no_room"))
    assert(home.IsBuildingEdit and not carried.IsCanPlace, "it stands in the pond")
end
local x, y = carried.PositionIndex % W, carried.PositionIndex // W
drag({{x + 1, y + 1}, {x + 1, y - 2}, {31, 14}})
assert(carried.PositionIndex == 30 + 13 * W)
edit("Carry/Turn")
edit("Carry/Skin")
edit("Carry/PutDown")
assert(cell(30, 13).IsGridOccupied)

tapCell(26, 25)
edit("Carry/Store")
assert(not home:GetBuildingEntity(WORKSHOP) and cell(26, 25).Walkable)
edit("Tools/Storage")
Steps.Shot("storage")
edit("Shelf/Stored/Kind0/Icon")
tapCell(31, 24)
edit("Carry/PutDown")
assert(cell(31, 24).BuildingId == WORKSHOP)

edit("Tools/Water")
tapCell(16, 14)
assert(not cell(16, 14).Walkable)
edit("Undo")
assert(cell(16, 14).Walkable)
edit("Tools/Path")
drag({{26, 18}, {26, 12}, {24, 12}})
assert(home:GetTerrainChangeCount(PATH) == 4, "the line between two positions, and no tap on the window")
Steps.Shot("painted")

-- "Press", "Move" or "Release" of a finger over a cell.
local function touch(what, finger, x, y)
    Harness[what](finger, Home.OnScreen({x, y}))
    Steps.Frames(2)
end
touch("Press", 0, 20, 22)
touch("Move", 0, 19, 22)
touch("Press", 1, 26, 22)
for step = 1, 4 do
    touch("Move", 0, 19 - step, 22)
    touch("Move", 1, 26 + step, 22)
end
touch("Release", 1, 30, 22)
touch("Release", 0, 15, 22)
assert(home:GetTerrainChangeCount(PATH) == 4, "two fingers paint nothing")
edit("Tools/Path")

---- Saving and leaving

Steps.Key("Escape")
Home.Answer("Cancel")
assert(home.IsEditMode and home:GetTerrainChangeCount(PATH) == 4)
edit("Tools/Field")
edit("Carry/Turn")
tapCell(14, 14)
carried = home:GetSelectedBuilding().buildingEditComponent
local start = carried.PositionIndex
touch("Press", 0, 14, 14)
touch("Move", 0, 13, 14)
touch("Press", 1, 28, 22)
touch("Move", 1, 28, 21)
touch("Release", 1, 28, 21)
touch("Move", 0, 12, 14)
assert(carried.PositionIndex == start - 2, "the building stays with the first finger")
touch("Release", 0, 12, 14)
tapCell(14, 14)

Harness.AllowErrors({"HomePlanNotFound"})
home:SetHomePlanId(2)
edit("Save")
Steps.Until("the refusal", function() return not Steps.Find("UI_HomeEdit/Wait").object.activeSelf end)
assert(home:HasEditCommand() and cell(14, 14).IsGridOccupied, "what is in hand is put down")
home:SetHomePlanId(1)
for _, goal in ipairs({"talk", "fight", "story", "ride", "gate"}) do require("Game.Guide").Tick(goal) end
edit("Save")
home:SaveHomeEdit()
Steps.Until("the saving", function() return not home:HasEditCommand() end)
Steps.AwaitMessages()
assert(#home:GetBuildingInfos() == 5, "two saves at once build nothing twice")
for _, notice in ipairs({"home_saved", "guide_done"}) do Steps.Tip(LangFacade.GetLang(notice)) end
edit("Tools/Field")
tapCell(8, 14)
edit("Carry/PutDown")
edit("Undo")
Home.Answer("Confirm")
assert(not cell(8, 14).IsGridOccupied and cell(14, 14).IsGridOccupied and not home:HasEditCommand())
tapCell(14, 14)
tapCell(8, 14)
edit("Leave")
Home.Answer("Confirm")
Steps.Window("UI_Home")
assert(cell(14, 14).IsGridOccupied and not cell(8, 14).IsGridOccupied)
local built = cell(30, 13).BuildingId
assert(built > WORKSHOP)

---- Living there

walkTo(15.75, 9.25)
local wentThrough
local function onStep()
    local place = EntityAPI.GetMaster().displayPosition
    wentThrough = wentThrough or 15.1 < place.x and place.x < 16.9 and 7.1 < place.z and place.z < 8.9  -- he may brush its walls
end
GlobalEventListener.AddListener(GlobalEventDefine.OnMasterMoving, onStep)
walkTo(15.75, 5.25)
GlobalEventListener.RemoveListener(GlobalEventDefine.OnMasterMoving, onStep)
assert(not wentThrough, "he has walked through the workshop")

local arrival
EntityAPI.AutoMoveToBuilding(4, 1, function(code) arrival = code end)
assert(Steps.Until("the field", function() return arrival end) == AutoPathCode.Success)
walkTo(12, 8)
Steps.Frames(10)
local field = home:GetBuildingEntity(FIELD).buildingStateComponent
Home.TapBubble(FIELD)
Steps.Until("the crop", function() return field:CanHarvest() end)
Steps.Until("the bubble", function() return SceneObject.Find("get") end)
Steps.Shot("harvest")
tapCell(20, 14)
Steps.Until("the harvest", function() return field:CanGrow() end)
Steps.Tip("+3 " .. LangFacade.GetLang("item_wheat"))
Steps.Shot("harvested")
Steps.Until("the field's side", function() return not EntityAPI.GetMaster().moveComponent.IsMoving end)

walkTo(23.6, 9)
Home.BeginEdit()
edit("Leave")
Steps.Window("UI_Home")
Steps.Shot("border")
Harness.AllowErrors({"ServerBusy"})
Steps.Order("fail", {id = MessageId.HomeDevelopRangeRequest, error = ErrorId.ServerBusy})
for _ = 1, 2 do
    Steps.Tap("UI_Home/Unlock")
    Steps.Until("the answer", function() return not UI_NetBusy.IsShown() end)
end
Steps.Until("more land", function() return cell(50, 20).Walkable end)
assert(not Steps.Find("UI_Home/Unlock").object.activeSelf)

---- Away, and back

local function checkSaved()
    local building = home:GetBuildingEntity(built)
    assert(cell(30, 13).BuildingId == built and building.BuildingVariantId == 62 and building.BuildingSkinId == 1)
    assert(cell(31, 24).BuildingId == WORKSHOP and cell(24, 12).TerrainId == PATH and cell(50, 20).Walkable)
end
Steps.ChangeScene(function() Steps.Tap("UI_Home/Yard") end)
assert(not cell(0, 0) and not SceneObject.Find("TerrainRoot"))
Home.Enter()
checkSaved()

-- Sent away with a building in hand, by a broken line and by the server.
Home.BeginEdit()
home:EnterBuildingEditMode(built, 0, false, 0)
edit("Leave")
Steps.Window("UI_Alert")
Steps.AwaitScene(function() Steps.Order("cut") end)
Steps.Window("UI_HomeEdit")
assert(not XUIManager.IsWindowOpened("UI_Alert"), "it asks about what was in hand")
checkSaved()
home:EnterBuildingEditMode(built, 0, false, 0)
Home.GoTo(Home.MEADOW)
assert(not home.IsEditMode and not home:GetSelectedBuilding())
Home.Enter()
checkSaved()

---- News from the server

Steps.Push(MessageId.HomeSceneInfoUpdateNotify, "home.HomeSceneInfoUpdateNotify", {homeLevel = 7, newPet = {{uid = 999, petId = 1}}})
assert(home.HomeLevel == 7 and EntityAPI.GetEntity(999))
Steps.Push(MessageId.HomeSceneInfoUpdateNotify, "home.HomeSceneInfoUpdateNotify",
    {decomposedPetUid = {999}, buildings = {{id = FIELD, staticId = 101}, {id = 77, staticId = 701}}})
assert(not EntityAPI.GetEntity(999) and cell(20, 14).BuildingId == FIELD, "a building keeps its place")
Home.BeginEdit()
edit("Tools/Storage")
Steps.Shot("stones")
assert(Steps.Text("UI_HomeEdit/Shelf/Stored/Kind0/Text"):find(LangFacade.GetLang("home_building")))
edit("Leave")
Steps.Window("UI_Home")

-- Whatever the first message of a home holds, the home is ready.
local isReady
home:addListener(HomeBuildEventDefine.On_Home_Init_Complete, function() isReady = true end)
Harness.AllowErrors({"Out of range", "by Id:99", "No building level 99", "the pet's row"})
home:Clear()
local grounds = {}
for i = 1, 8 * 8 + 1 do grounds[i] = 1 end
Steps.Push(MessageId.HomeSceneInfoNotify, "home.HomeSceneInfoNotify", {
    ownerId = EntityAPI.GetMaster().id, homeLevel = 1, xGridsCount = 8, yGridsCount = 8, grounds = grounds, developedRangeId = {1},
    buildings = {{id = 5, staticId = 99}, {id = 6, staticId = 101}, {id = 6, staticId = 101}},
    planBuilding = {{uid = 5}, {uid = 6, gridX = 2, gridY = 2}}, pet = {{uid = 7, petId = 99}, {uid = 8, petId = 1}},
})
assert(isReady and cell(2, 2).BuildingId == 6 and EntityAPI.GetEntity(8))
Steps.LogOut()

Harness.Quit(0)
