-- Reads the server's messages about the home and feeds the home module with them.

local Line = require("Net.Line")
local World = require("Game.World")
local try = require("Core.Base.Try")

local PLAN, SITE = 1, 2  -- the only plan; a building's state

local Home = {
    GROUP = 4, YARD_GROUP = 6,
    onBuilt = nil,  -- called when a site has become a building
}

local home

-- It stays where it is, for the plan tells the places. A new one is in storage.
local function addRecord(building)
    local x, y, variant, skin, state = -1, 0, 0, 0, building.state
    local known = home:GetBuildingInfo(building.id)
    if known then x, y, variant, skin, state = known.IndexX, known.IndexY, known.VariantId, known.SkinId, known.State end
    home:RemoveBuildingInfo(building.id)
    home:AddBuildingInfo(building.id, building.staticId, x, y, variant, skin, building.state, building.sequence, building.locked,
        building.workingPetUid, building.workingPetStaticId)
    for _, batch in ipairs(building.produces) do
        home:AddProduceInfo(building.id, batch.produceStaticId, batch.finishTime, batch.count, batch.singleReductionTime)
    end
    if state == SITE and building.state ~= SITE then Home.onBuilt() end
end

local function readPlan(plan)
    for _, place in ipairs(plan) do
        home:UpdateBuildingPlanData(place.uid, place.gridX, place.gridY, place.variantId, place.skinId)
    end
end

local function forEachRecord(action)
    local records = home:GetBuildingInfos()
    for i = 0, #records - 1 do action(records[i]) end
end

local function showSites()
    forEachRecord(function(record)
        local entity = record.State == SITE and home:GetBuildingEntity(record.Id)
        if entity then entity.StateUIComponent:ShowBuildComplete() end
    end)
end

-- Passes over those at work.
local function welcome(pets)
    for _, pet in ipairs(pets) do try(home.AddHomePet, home, pet.uid, pet.petId) end
end

local function dismiss(pets)
    for _, uid in ipairs(pets or {}) do home:RemoveHomePet(uid) end
end

-- Whatever it holds, the home is loaded: the loading window waits for that.
local function layOut(info)
    try(home.InitHome, home, info.ownerId, info.homeLevel, info.xGridsCount, info.yGridsCount)
    home:SetHomePlanId(PLAN)
    try(home.SetTerrain, home, info.grounds)
    try(home.UpdateUnlockRanges, home, info.developedRangeId)
    for _, building in ipairs(info.buildings) do try(addRecord, building) end
    readPlan(info.planBuilding)
    home:LoadHome()
    welcome(info.pet)
    showSites()
end

local function onUpdate(update)
    for _, building in ipairs(update.buildings) do try(addRecord, building) end
    readPlan(update.planBuilding)
    for _, id in ipairs(update.archivedBuilding) do home:UpdateBuildingPlanData(id, -1, 0, 0, 0) end
    if #update.grounds > 0 then try(home.UpdateTerrain, home, update.grounds) end
    if update.homeLevel > 0 then home.HomeLevel = update.homeLevel end
    if update.newDevelopedRangeId ~= 0 then home:UpdateUnlockRange(update.newDevelopedRangeId, true) end
    home:UpdateBuilding(false)
    welcome(update.newPet)
    dismiss(update.fightingPetUid)
    dismiss(update.decomposedPetUid)
    showSites()
end

-- A server that goes on after a break says all of it again.
local function onHome(info)
    if not home:GetGridByXY(0, 0) then return layOut(info) end
    for _, range in ipairs(info.developedRangeId) do home:UpdateUnlockRange(range, true) end
    forEachRecord(function(record) home:UpdateBuildingPlanData(record.Id, -1, 0, 0, 0) end)  -- the plan names those that stand
    onUpdate({planBuilding = info.planBuilding, archivedBuilding = {}, buildings = info.buildings, grounds = info.grounds,
              homeLevel = info.homeLevel, newDevelopedRangeId = 0, newPet = info.pet})
end

-- The levels of the buildings that the player sees in storage, with their ids: {{level = 601, ids = {…}}, …}.
function Home.GetStored()
    local kinds, byLevel = {}, {}
    forEachRecord(function(record)
        local id, level = record.Id, record.BuildingLevelId
        -- On land that is not the player's yet stands what has no entity.
        if home:GetBuildingEntity(id) or (record.IndexX >= 0 and not home:IsBuildingArranged(id)) then return end
        local kind = byLevel[level] or {level = level, ids = {}}
        if not byLevel[level] then kinds[#kinds + 1] = kind end
        byLevel[level] = kind
        kind.ids[#kind.ids + 1] = id
    end)
    table.sort(kinds, function(a, b) return a.level < b.level end)
    return kinds
end

function Home.Init()
    home = ModuleFacade.GetModule("HomeBuildModule")
    World.Listen(Home.GROUP, MessageId.HomeSceneInfoNotify, "home.HomeSceneInfoNotify", onHome)
    World.Listen(Home.GROUP, MessageId.HomeSceneInfoUpdateNotify, "home.HomeSceneInfoUpdateNotify", onUpdate)
    home:addListener(HomeBuildEventDefine.On_Select_Building, function(building)
        if not home:IsSelfHome() or building.BuildingState ~= 0 or not building.buildingStateComponent:CanGrow() then return end
        Line.Send(MessageId.HomeBuildingProduce, "home.HomeBuildingProduceRequest", {homeBuildingUid = building.id, produceId = 1, count = 1})
    end)
    -- After a broken line the home is entered anew. Whoever was arranging it goes on with that.
    GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, function()
        if Home.MayArrange() and (XUIManager.IsWindowOpened("UI_HomeEdit") or home:HasDroppedEdit()) then Home.Arrange() end
    end)
end

function Home.IsAtHomeOrYard()
    local group = WorldManager.Instance:GetSceneGroupId()
    return group == Home.GROUP or group == Home.YARD_GROUP
end

-- Only at the player's own home, also where another role on this device has left its work undone.
function Home.MayArrange()
    return WorldManager.Instance:GetSceneGroupId() == Home.GROUP and home:IsSelfHome()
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
