-- A visit to the yard: pets at work, a harvest, a building site, and the same yard on the next visit.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Home = require("Game.Home")

local YARD, FARM, BARN = 6, 9001, 9002
local FIRST_PET = (3 << 32) + 1

local function entity(id) return ModuleFacade.entityModule:GetEntity(id) end
local function stateOf(id) return entity(id).stateComponent.m_StateMachine:GetCurrentStateName() end

local function visit()
    Steps.ChangeScene(function() Home.GoTo(YARD) end)
    Steps.Until("the farm", function() return entity(FARM) and entity(FARM).displayComponent.IsLoaded end)
    Steps.Until("the barn", function() return entity(BARN).displayComponent.IsLoaded end)
    Steps.Frames(30)
end

local function tapAbove(key, height)
    Steps.Until("the answer", function() return not Steps.IsBusy() end)
    local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(entity(key).displayPosition + Vector3(0, 0, height))
    Harness.Tap(point.x, point.y)
    Steps.Frames(2)
end

local function tapBubble(key)
    tapAbove(key, entity(key).displayComponent:GetBonePosition(BoneEnum.OverHead_Static, true).z + 0.95)
end

Steps.LogIn()
visit()
assert(stateOf(FIRST_PET) == "PetWorkingState" and stateOf(FIRST_PET + 4) == "PetIdleState")
Steps.Shot("yard")

local tapped
GlobalEventListener.AddListener(GlobalEventDefine.On_Select_Building_Entity, function(building) tapped = building end)
tapAbove(FARM, 1.3)
Steps.Until("the tap on the farm", function() return tapped == entity(FARM) end)

tapped = nil
tapBubble(FARM)
Steps.Until("the harvest", function() return stateOf(FIRST_PET) == "PetStandbyState" end)
tapBubble(BARN)
Steps.Until("the builders", function() return entity(BARN).BuildingStateComponent.IsBuilding end)
assert(not tapped, "a tap has gone through a bubble")
Steps.Until("the new barn", function() return not entity(BARN).BuildingStateComponent.IsBuilding end)
Steps.Frames(20)
Steps.Shot("yard_built")

Steps.ChangeScene(function() Home.GoTo(1) end)
assert(not entity(FARM) and not entity(FIRST_PET))
visit()
assert(entity(BARN).BuildingState == 0 and stateOf(FIRST_PET) == "PetStandbyState")

Harness.Quit(0)
