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
edit("Carry/PutDown")
assert(home.IsBuildingEdit and not carried.IsCanPlace, "it stands in the pond")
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
tapCell(31, 24)
edit("Carry/PutDown")
assert(cell(31, 24).BuildingId == WORKSHOP)

edit("Tools/Water")
tapCell(16, 14)
assert(not cell(16, 14).Walkable)
edit("Undo")
assert(cell(16, 14).Walkable)
edit("Tools/Path")
drag({{26, 18}, {26, 16}, {26, 14}, {26, 12}, {24, 12}})
assert(home:GetTerrainChangeCount(PATH) == 4, "only the drag paints, not the taps on the window")
Steps.Shot("painted")

Harness.AllowErrors({"HomePlanNotFound"})
home:SetHomePlanId(2)
edit("Save")
Steps.Until("the refusal", function() return not Steps.Find("UI_HomeEdit/Wait").object.activeSelf end)
assert(home:HasEditCommand())
home:SetHomePlanId(1)
Home.SaveAndLeaveEdit()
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
tapCell(20, 14)
Steps.Until("the crop", function() return field:CanHarvest() end)
Steps.Until("the bubble", function() return SceneObject.Find("get") end)
Steps.Shot("harvest")
tapCell(20, 14)
Steps.Until("the harvest", function() return field:CanGrow() end)

walkTo(23.6, 9)
Steps.Shot("border")
Steps.Tap("UI_Home/Unlock")
Steps.Until("more land", function() return cell(50, 20).Walkable end)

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

-- Sent away with a building in hand.
Steps.Tap("UI_Home/Edit")
home:EnterBuildingEditMode(built, 0, false, 0)
Home.GoTo(Home.MEADOW)
assert(not home.IsEditMode and not home:GetSelectedBuilding())
Home.Enter()
checkSaved()
Steps.LogOut()

Harness.Quit(0)
