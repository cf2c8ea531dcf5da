-- The home beside its main road: the painter's tips, the bubbles' buttons, a story, and leaving at every moment.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")
local Game = require("Game.Home")

local PATH, WATER, SITE_STATE = 2, 3, 2
local FIELD, WORKSHOP, SITE, STONES = (1 << 32) + 1, (1 << 32) + 2, (1 << 32) + 3, 77

Steps.LogIn()
local home = ModuleFacade.GetModule("HomeBuildModule")

local function building(id) return home:GetBuildingEntity(id) end

Steps.WalkTo(12, 10, Game.GROUP)  -- through the gate

---- What may not be painted

Home.BeginEdit()
home:EnterTerrainEditMode(WATER, -1)
Home.TapCell(20, 14)
Steps.Tip(LangFacade.GetLang("homeTips005"))
home:ChangeSelectedTerrain(PATH, 2)
Home.Drag({{26, 14}, {26, 15}, {28, 14}, {30, 14}})
Steps.Tip(LangFacade.GetLang("homeTips011"))
assert(home:GetTerrainChangeCount(WATER) == 0 and home:GetTerrainChangeCount(PATH) == 2)
Home.Edit("Leave")
Home.Answer("Confirm")
Steps.Window("UI_Home")

---- The bubbles

Steps.Frames(10)
Home.TapBubble(WORKSHOP)
Steps.Window("UI_BuildingUpgrade")
Steps.Shot("upgrade")
Steps.Tap("UI_BuildingUpgrade/Panel/Buttons/Confirm")
Steps.Until("the next level", function() return building(WORKSHOP).BuildingLevelId == 602 end)
assert(building(WORKSHOP).buildingStateComponent:CanGrow(), "a tap has gone through a window")

---- A story

-- Taps turn its pages, and reach nothing below its mask.
local plots = ModuleFacade.GetModule("PlotModule")
plots:PlayPlot(1001, false, function() end)
Steps.Window("UI_Mask")
Home.TapCell(20, 14)
Steps.Frames(30)
plots:StopPlot(true)
Steps.Window("UI_Home")
assert(building(FIELD).buildingStateComponent:CanStore(), "he has sown through a story")

---- Leaving

-- For one who is in no scene.
local function comeToMeadow()
    Steps.ChangeScene(function() require("Net.Line").Request(MessageId.HomeEnterRequest, "Int32Wrapper", {val = Home.MEADOW}) end)
end
-- In the frame in which that holds, as a cut line would take him out.
local function leaveAt(moment)
    Steps.Until("the moment", moment)
    WorldManager.Instance:LeaveCurrentScene()
    comeToMeadow()
end
local function isBuilding(id) return building(id) and building(id).buildingStateComponent:IsBuilding() end
local function place(x, y)
    Home.BeginEdit()
    home:EnterBuildingEditMode(0, 601, true, 0)
    home:MoveBuilding(home:GetIndex(x, y))
    assert(home:PutDownBuilding())
end

local exits = {
    function() Steps.WalkTo(0, 0, Home.MEADOW) end,  -- through the gate
    function()  -- before the home has come
        local hasLeft
        local function leave()
            WorldManager.Instance:LeaveCurrentScene()
            hasLeft = true
        end
        Home.GoTo(Home.MEADOW)
        GlobalEventListener.AddListener(GlobalEventDefine.On_Master_Enter_Scene, leave)
        Game.GoTo(Game.GROUP)
        Steps.Until("the entry", function() return hasLeft end)
        GlobalEventListener.RemoveListener(GlobalEventDefine.On_Master_Enter_Scene, leave)
        comeToMeadow()
    end,
    function()  -- with a new building in hand
        Home.BeginEdit()
        Home.Edit("Tools/Workshop")
        Home.GoTo(Home.MEADOW)
    end,
    function()  -- with a save under way
        place(28, 8)
        Steps.ChangeScene(function()
            Game.GoTo(Home.MEADOW)
            home:SaveHomeEdit()
        end)
    end,
    function()  -- while a new building goes up
        assert(home:GetGridByXY(28, 8).IsGridOccupied and not isBuilding(home:GetGridByXY(28, 8).BuildingId))
        place(14, 8)
        Home.Edit("Save")
        leaveAt(function() return isBuilding(home:GetGridByXY(14, 8).BuildingId) end)
    end,
    function()  -- while a site is finished
        assert(building(SITE).BuildingState == SITE_STATE)
        for _, goal in ipairs({"talk", "fight", "story", "ride", "gate"}) do require("Game.Guide").Tick(goal) end
        Home.TapBubble(SITE)
        Steps.Tip(LangFacade.GetLang("guide_done"))
        leaveAt(function() return isBuilding(SITE) end)
    end,
    function()  -- while something disappears
        assert(building(SITE).BuildingState == 0 and not home:GetGridByXY(18, 25).Walkable)
        home:AddBuildingInfo(STONES, 701, 24, 12, 0, 0, 0, 0, false, 0, 0)
        home:UpdateBuilding(false)
        Steps.Until("the stones", function() return building(STONES).displayComponent.IsLoaded end)
        home:RemoveBuildingInfo(STONES)
        home:UpdateBuilding(false)
        leaveAt(function() return SceneObject.Find("Stones_r") end)
    end,
}

-- The least within a second, which is shorter than any show: the line has timers of its own now and then.
local function countWhatWaits()
    XUIManager.CloseWindow("UI_ErrorTips")
    local least = Harness.Count()
    for _ = 1, 10 do
        Steps.Frames(5)
        least.timers = math.min(least.timers, Harness.Count().timers)
    end
    return least
end

local usual
for number, exit in ipairs(exits) do
    exit()
    assert(not home.IsEditMode and not home:GetSelectedBuilding() and not home:GetGridByIndex(0))
    for _, name in ipairs({"TerrainRoot", "EditGrid_1x", "EditGrid_Fill", "Scaffold", "Stones_r", "UI_HomeBuildingStatus"}) do
        assert(not SceneObject.Find(name), name .. " stays after exit " .. number)
    end
    local left = countWhatWaits()
    usual = usual or left
    assert(left.timers <= usual.timers and left.listeners <= usual.listeners, "something waits on after exit " .. number)
    Steps.AwaitScene(function() Steps.Tap("UI_Home/Home") end)
    if XUIManager.IsWindowOpened("UI_HomeEdit") then  -- with what he was arranging
        Home.Edit("Leave")
        if home:HasEditCommand() then Home.Answer("Confirm") end
    end
    Steps.AwaitHud()
    assert(building(FIELD) and home:GetGridByXY(20, 14).BuildingId == FIELD and not home:HasEditCommand())
    Steps.Frames(10)
end

Steps.LogOut()
Harness.Quit(0)
