-- Reads what the server says of the yard into YardModule, and answers the taps on its bubbles.

local Guide = require("Game.Guide")
local Home = require("Game.Home")
local Line = require("Net.Line")
local World = require("Game.World")
local try = require("Core.Base.Try")

local BUILDING_SITE = 1
local Bubble = {build = 0, resting = 1, harvest = 3}
local ENTRANCE = {x = 15, z = 9.6}
local CATCH_SECONDS, MISS_SECONDS = 0.93, 0.58  -- what one sees of the net

local Yard = {}

local buildings = {}  -- by the keys of their rows

local function module() return ModuleFacade.GetModule("YardModule") end

local function findBusyStation(building)
    for _, station in ipairs(building.stations or {}) do
        if (station.outputType or 0) > 0 then return station end
    end
end

local function setState(building, isUpdate)
    buildings[building.yardBuildingStaticId] = building
    module():ChangeBuildingInfo(building.yardBuildingStaticId, building.state or 0, building.yardBuildingLevel or 0, isUpdate)
end

local function setWork(building)
    local key = building.yardBuildingStaticId
    for _, station in ipairs(building.stations or {}) do
        local pet = station.workingPet or {}
        try(module().SetBuildingStationInfo, module(), key, station.stationIndex, station.produceEndTime or 0, pet.uid or 0,
            pet.petId or 0, station.outputType or 0, station.produceTargetId or 0)
    end
    module():SetBuildingUIState(key, building.state == BUILDING_SITE and Bubble.build
                                     or findBusyStation(building) and Bubble.harvest or Bubble.resting)
end

-- Those at work have their entities already, and are passed over.
local function welcome(pets)
    for i, pet in ipairs(pets or {}) do
        try(module().AddNewPet, module(), pet.uid, pet.petId, ENTRANCE.x + (i % 2 * 2 - 1) * 1.6, ENTRANCE.z + i % 3 * 0.4)
    end
end

local function onUpdate(update)
    if not next(buildings) then return end  -- all of it is still to come
    for _, building in ipairs(update.buildings or {}) do
        setState(building, true)
        setWork(building)
    end
    welcome(update.newPet)
end

-- A server that goes on after a break says all of it again.
local function onYard(yard)
    if next(buildings) then return onUpdate({buildings = yard.buildings, newPet = yard.pet}) end
    module():InitYard(yard.ownerId)
    for _, building in ipairs(yard.buildings or {}) do setState(building, false) end
    module():UpdateBuilding()
    for _, building in ipairs(yard.buildings or {}) do setWork(building) end
    welcome(yard.pet)
end

local function onBubble(click)
    local building = buildings[click.buildingId]
    if not building then return end
    local station = findBusyStation(building)
    if building.state == BUILDING_SITE then
        Line.Request(MessageId.YardUpgradeBuildingRequest, "home.YardUpgradeBuildingRequest",
                     {upgrade = {{yardBuildingUid = building.yardBuildingId}}})
    elseif station then
        Line.Request(MessageId.YardGetProducedRequest, "home.YardGetProducedRequest",
                     {yardBuildingUid = building.yardBuildingId, stationIndex = station.stationIndex})
    end
end

local function onCatch(catch)
    TimeFacade.CallLater(catch.catchResult and CATCH_SECONDS or MISS_SECONDS, function()
        XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang(catch.catchResult and "pet_caught" or "pet_escaped"))
    end)
    if catch.catchResult then Guide.Tick("fight") end
end

function Yard.Init()
    Line.Listen(MessageId.PetCatchNotify, "scene.PetCatchNotify", onCatch)
    World.Listen(Home.YARD_GROUP, MessageId.YardSceneInfoNotify, "home.YardSceneInfoNotify", onYard)
    World.Listen(Home.YARD_GROUP, MessageId.YardSceneInfoUpdateNotify, "home.YardSceneInfoUpdateNotify", onUpdate)
    module():addListener(YardEventDefine.On_Building_Click, onBubble)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, function()
        buildings = {}
        module():Clear()
    end)
end

return Yard
