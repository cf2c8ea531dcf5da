-- A visit to the yard: pets at work, a harvest, a building site, and the same yard on the next visit.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")

local FARM, BARN = Home.FARM, Home.BARN
local FIRST_PET = (3 << 32) + 1

local function entity(id) return ModuleFacade.entityModule:GetEntity(id) end
local function stateOf(id) return entity(id).stateComponent.m_StateMachine:GetCurrentStateName() end

local function tapAbove(key, height)
    Steps.Until("the answer", function() return not UI_NetBusy.IsShown() end)
    local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(entity(key).displayPosition + Vector3(0, 0, height))
    Harness.Tap(point.x, point.y)
    Steps.Frames(2)
end

local function tapBubble(key)
    tapAbove(key, entity(key).displayComponent:GetBonePosition(BoneEnum.OverHead_Static, true).z + 0.95)
end

Steps.LogIn()
Home.VisitYard()
assert(stateOf(FIRST_PET) == "PetWorkingState" and stateOf(FIRST_PET + 4) == "PetIdleState")
Steps.Shot("yard")

local function bubbleText() return SceneObject.Find("UI_YardBuildingStatusText/Text"):GetComponent("OutlinedLabel").text end
SettingFacade.SetLanguageType(1)
local chinese = bubbleText()
SettingFacade.SetLanguageType(3)
assert(chinese ~= bubbleText() and bubbleText():find("%a"), "bubbles speak the player's language")

local tapped
GlobalEventListener.AddListener(GlobalEventDefine.On_Select_Building_Entity, function(building) tapped = building end)
tapAbove(FARM, 1.3)
Steps.Until("the tap on the farm", function() return tapped == entity(FARM) end)

Harness.AllowErrors({"by Id:99", "the pet's row"})
Steps.Push(MessageId.YardSceneInfoUpdateNotify, "home.YardSceneInfoUpdateNotify", {
    buildings = {{yardBuildingId = (2 << 32) + BARN, yardBuildingStaticId = BARN, yardBuildingLevel = 1, state = 1,
                  stations = {{stationIndex = 1, workingPet = {uid = 7, petId = 99}}}}},
    newPet = {{uid = 8, petId = 99}, {uid = 9, petId = 1}},
})
assert(entity(9), "an unknown pet has taken others along")

tapped = nil
tapBubble(FARM)
Steps.Until("the harvest", function() return stateOf(FIRST_PET) == "PetStandbyState" end)
Steps.Tip("+3 " .. LangFacade.GetLang("item_wheat"))
tapBubble(BARN)
Steps.Until("the builders", function() return entity(BARN).BuildingStateComponent.IsBuilding end)
assert(not tapped, "a tap has gone through a bubble")
Steps.Until("the new barn", function() return not entity(BARN).BuildingStateComponent.IsBuilding end)
Steps.Frames(20)
Steps.Shot("yard_built")

Steps.WalkTo(19, 11.2)
Steps.Until("the barn's offer", function() return ModuleFacade.GetModule("InteractiveModule"):GetCurrentTrigger() == entity(BARN) end)

Home.GoTo(Home.MEADOW)
assert(not entity(FARM) and not entity(FIRST_PET))
Home.VisitYard()
assert(entity(BARN).BuildingState == 0 and stateOf(FIRST_PET) == "PetStandbyState")

Harness.Quit(0)
