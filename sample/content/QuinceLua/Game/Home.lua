-- Reads the server's messages about the home and feeds the home module with them.

local Line = require("Net.Line")
local Role = require("Game.Role")
local World = require("Game.World")

local PLAN, SITE = 1, 2  -- the only plan; a building's state

local Home = {
    GROUP = 4, YARD_GROUP = 6,
    buildings = {},  -- as the server has them, by id
    places = {},     -- of those that are not in storage
    ranges = {},     -- the unlocked ones
}

local home

-- What cannot be used of a message is logged, and the rest of it counts.
local function try(action, ...)
    local isDone, problem = pcall(action, ...)
    if not isDone then XLogger.LogError(tostring(problem)) end
end

local function readPlan(plan)
    Home.places = {}
    for _, place in ipairs(plan) do Home.places[place.uid] = place end
end

local function addRecord(building)
    Home.buildings[building.id] = building
    home:RemoveBuildingInfo(building.id)
    local place = Home.places[building.id]
    if not place then return end
    home:AddBuildingInfo(building.id, building.staticId, place.gridX, place.gridY, place.variantId, place.skinId, building.state,
        building.sequence, building.locked, building.workingPetUid, building.workingPetStaticId)
    for _, batch in ipairs(building.produces) do
        home:AddProduceInfo(building.id, batch.produceStaticId, batch.finishTime, batch.count, batch.singleReductionTime)
    end
end

function Home.ShowSites()
    for id, building in pairs(Home.buildings) do
        local entity = building.state == SITE and home:GetBuildingEntity(id)
        if entity then entity.StateUIComponent:ShowBuildComplete() end
    end
end

-- Passes over those at work.
local function welcome(pets)
    for _, pet in ipairs(pets) do try(home.AddHomePet, home, pet.uid, pet.petId) end
end

-- Whatever it holds, the home is loaded: the loading window waits for that.
local function layOut(info)
    try(home.InitHome, home, info.ownerId, info.homeLevel, info.xGridsCount, info.yGridsCount)
    home:SetHomePlanId(PLAN)
    try(home.SetTerrain, home, info.grounds)
    try(home.UpdateUnlockRanges, home, info.developedRangeId)
    Home.buildings, Home.ranges = {}, {}
    for _, range in ipairs(info.developedRangeId) do Home.ranges[range] = true end
    readPlan(info.planBuilding)
    for _, building in ipairs(info.buildings) do try(addRecord, building) end
    home:LoadHome()
    welcome(info.pet)
    Home.ShowSites()
end

local function unlock(range)
    if Home.ranges[range] then return end
    Home.ranges[range] = true
    home:UpdateUnlockRange(range, true)
end

local function onUpdate(update)
    readPlan(update.planBuilding)
    for _, id in ipairs(update.archivedBuilding) do home:RemoveBuildingInfo(id) end
    for _, building in ipairs(update.buildings) do try(addRecord, building) end
    for id, place in pairs(Home.places) do home:UpdateBuildingPlanData(id, place.gridX, place.gridY, place.variantId, place.skinId) end
    if #update.grounds > 0 then try(home.UpdateTerrain, home, update.grounds) end
    if update.homeLevel > 0 then home.HomeLevel = update.homeLevel end
    if update.newDevelopedRangeId ~= 0 then unlock(update.newDevelopedRangeId) end
    home:UpdateBuilding(false)
    welcome(update.newPet)
    Home.ShowSites()
end

-- A server that goes on after a break says all of it again.
local function onHome(info)
    if not home:GetGridByXY(0, 0) then return layOut(info) end
    for _, range in ipairs(info.developedRangeId) do unlock(range) end
    onUpdate({planBuilding = info.planBuilding, archivedBuilding = {}, buildings = info.buildings, grounds = info.grounds,
              homeLevel = info.homeLevel, newDevelopedRangeId = 0, newPet = info.pet})
end

-- The levels of the buildings that the player sees in storage, with their ids: {{level = 601, ids = {…}}, …}.
function Home.GetStored()
    local kinds, byLevel = {}, {}
    for id, building in pairs(Home.buildings) do
        local isOnGround = home:GetBuildingEntity(id) or (home:GetBuildingInfo(id) and not home:IsBuildingArranged(id))
        if not isOnGround then
            local kind = byLevel[building.staticId] or {level = building.staticId, ids = {}}
            if not byLevel[kind.level] then kinds[#kinds + 1] = kind end
            byLevel[kind.level] = kind
            kind.ids[#kind.ids + 1] = id
        end
    end
    table.sort(kinds, function(a, b) return a.level < b.level end)
    return kinds
end

function Home.Init()
    Role.OnChange(function() Home.buildings, Home.places, Home.ranges = {}, {}, {} end)
    home = ModuleFacade.GetModule("HomeBuildModule")
    World.Listen(Home.GROUP, MessageId.HomeSceneInfoNotify, "home.HomeSceneInfoNotify", onHome)
    World.Listen(Home.GROUP, MessageId.HomeSceneInfoUpdateNotify, "home.HomeSceneInfoUpdateNotify", onUpdate)
    home:addListener(HomeBuildEventDefine.On_Select_Building, function(building)
        if not home:IsSelfHome() or building.BuildingState ~= 0 or not building.buildingStateComponent:CanGrow() then return end
        Line.Send(MessageId.HomeBuildingProduce, "home.HomeBuildingProduceRequest", {homeBuildingUid = building.id, produceId = 1, count = 1})
    end)
end

function Home.IsAtHomeOrYard()
    local group = WorldManager.Instance:GetSceneGroupId()
    return group == Home.GROUP or group == Home.YARD_GROUP
end

function Home.Arrange()
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_HomeEdit")
end

-- The home, the yard or the world.
function Home.GoTo(sceneGroup)
    if not EntityAPI.GetMaster() then return end  -- a scene is being entered
    EntityAPI.StopAutoPath(true)  -- it would find itself in the wrong scene
    Line.Request(MessageId.HomeEnterRequest, "Int32Wrapper", {val = sceneGroup})
end

return Home
