-- Fixture: BuildingTest

yard, NOW = modules:GetModule("YardModule"), 1700000000000
FARM, BARN, PET = 9001, 9002, 500
TimeUtil.UpdateServerTime(NOW)
spawn(PlayerRoleEntity, 1, 15, 10)

function shown(name)  -- `named` lists what is in the HUD twice
    local seen, count = {}, 0
    for _, part in ipairs(named(name)) do seen[part], count = true, count + (seen[part] and 0 or 1) end
    return count
end
function stateOf(id) return entities:GetEntity(id).stateComponent.m_StateMachine:GetCurrentStateName() end
function later(milliseconds)
    TimeUtil.UpdateServerTime(NOW + milliseconds)
    frame(0.25, 5)
end

-- A building of the own home at 15, 10, and its record.
function build(level, variant, state)
    local building, record = HomeBuildingEntity(77), HomeBuildingInfo()
    watch(building)
    building:SetBuildingLevelId(level, variant, 0, state or 0)
    building.StateUIComponent.Enabled = true
    building.moveComponent:TransferToPosition(Vector3(15, 0, 10))
    building.displayComponent:SetIsInAOI(true)
    record.BuildingLevelId, record.VariantId, record.State = level, variant, state or 0
    framesUntil(function() return building.displayComponent.IsLoaded end)
    return building, record, function() building.buildingStateComponent:UpdateBuildingInfo(record) end
end

function enterYard()
    yard:InitYard(1)
    yard:ChangeBuildingInfo(FARM, 0, 1, false)
    yard:UpdateBuilding()
    for _, key in ipairs({FARM, BARN}) do entities:GetEntity(key).displayComponent:SetIsInAOI(true) end
    return entities:GetEntity(FARM), entities:GetEntity(BARN)
end

function AFieldRipensWithTheServersClock()
    local field, record, apply = build(101, 11)
    local state = field.buildingStateComponent
    record.PetId, record.PetStaticId = PET, 1
    record:AddProduce(1, NOW + 1200000, 3, 30000)  -- the first of three is ready after a minute
    apply()
    assert(shown("Wheat0") == 1 and shown("get") == 0 and not state:CanHarvest() and not state:CanStore())
    same(stateOf(PET), "PetWorkingState")
    near(entities:GetEntity(PET).displayPosition, 16, 9.75)

    later(50000)
    assert(not state:CanHarvest())
    later(60000)
    same(shown("Wheat0") .. shown("Wheat4") .. shown("get"), "011")
    same(stateOf(PET), "PetWorkingState")
    field.displayComponent:PlayHarvestInteractive()
    awaitNamed("Chaff1")
    field.displayComponent:StopHarvestInteractive()
    same(shown("Chaff1"), 0)
    later(1200000)
    same(stateOf(PET), "PetStandbyState")

    field.StateUIComponent:SetVisibleByEdit(false)
    field.StateUIComponent:ShowBuildingTime(3660600, 0.25)
    same(shown("building"), 0)
    field.StateUIComponent:SetVisibleByEdit(true)
    assert(shown("building") == 1 and shown("get") == 0)
    same(named("Time")[1].object:GetComponent("OutlinedLabel").text, "01:01:01")

    field.displayComponent:PlayHarvestInteractive()
    awaitNamed("Chaff1")
    record:ClearProduce()
    record.PetId = 0
    apply()
    awaitNamed("Chaff2")
    assert(shown("Wheat") == 0 and shown("Chaff1") == 0 and shown("building") == 0 and state:CanStore())
    same(stateOf(PET), "PetIdleState")

    record:AddProduce(2, NOW + 1200000 + 1999 * 1800000, 2000, 0)  -- for 41 days
    apply()
    assert(state:CanHarvest())
    field:Release()
    frame()
    same(shown("Pumpkin") + shown("UI_HomeBuildingStatus"), 0)
end

function TheCropStaysInTheMiddleOfATurnedField()
    local field, record, apply = build(101, 11)
    record:AddProduce(1, NOW + 1200000, 1, 0)
    apply()
    later(1200000)
    field:ChangeVariant(71)  -- a smaller one
    near(named("Wheat4")[1].position, 15.5, 10.5)
    frame(0.02, 10)
    same(shown("Chaff2"), 0)  -- nobody has harvested it
end

function TheFootprintFollowsTheVariant()
    local workshop = build(601, 61)
    local display, edit = workshop.displayComponent, workshop.buildingEditComponent
    near(display:GetCenterWorldPosition(), 16.5, 11)
    edit:PickUp()
    same(shown("EditGrid_Fill"), 24)
    workshop:ChangeVariant(62)
    workshop:ChangeSkin(1, true)
    assert(shown("EditGrid_Fill") == 20 and shown("WorkshopRed2") == 1 and shown("Workshop1") == 0)
    near(named("EditGrid_Fill")[20].position, 16.5, 12)
    assert(edit.OldVariantId == 61 and edit.GridHeight == 5 and edit.UnwalkableEnd == Vector2(3, 4))
    edit:PutDown()
    display:SetFoundationVisible(true)
    same(shown("EditGrid_Fill"), 1)

    display:HideBuilding()
    workshop:ChangeVariant(61)
    display:ShowBuilding()
    same(shown("WorkshopRed1"), 1)

    fails("Missing", workshop.SetBuildingLevelId, workshop, 101, 999, 0, 0)
    assert(logged() ~= "" and workshop.BuildingLevelId == 601)
    workshop:Release()
    frame()
    same(shown("EditGrid_Fill"), 0)
end

function ShowsOfBuildingEndByThemselvesOrWithTheBuilding()
    for _, show in ipairs({{0, "Scaffold"}, {2, "Scaffold"}, {1, "Dust"}}) do  -- placed, finished, repaired
        for _, isCutShort in ipairs({false, true}) do
            local workshop, record, apply = build(601, 61, show[1])
            record.State = 0
            record:AddProduce(3002, NOW + 60000, 1, 0)
            apply()
            if show[1] == 0 then workshop.buildingStateComponent:ShowBuildingAnimation() end
            awaitNamed(show[2])
            assert(workshop.buildingStateComponent:IsBuilding() and shown("Workshop1") == 0)
            if not isCutShort then
                framesUntil(function() return not workshop.buildingStateComponent:IsBuilding() end)
                assert(shown(show[2]) == 0 and shown("Workshop1") == 1)
                same(shown("EffectWorking"), 1)
            end
            workshop:Release()
            same(shown(show[2]) + shown("Workshop1"), 0)
        end
    end
end

function WhatIsCollectedOutlastsItsEntityButNotTheScene()
    local function leave() GlobalEventListener.DispatchEvent(GlobalEventDefine.On_Leave_Scene) end
    for _, finish in ipairs({function() frame(0.25, 13) end, leave}) do
        local stones = build(701, 71)
        stones.displayComponent:Die()
        stones:Release()
        frame()
        same(shown("Stones"), 1)
        finish()
        same(shown("Stones"), 0)
    end
end

function StationsWorkUntilTheirOwnEnds()
    local farm = enterYard()
    local work = farm.BuildingStateComponent
    yard:SetBuildingStationInfo(FARM, 1, NOW + 5000, PET, 1, 2, 9)
    yard:SetBuildingStationInfo(FARM, 2, 0, PET + 1, 2, 1, 2)
    yard:SetBuildingStationInfo(FARM, 3, NOW - 1, PET + 2, 3, 2, 9)
    assert(entities:GetEntity(PET).displayPosition.x < 0, "it stands somewhere")
    awaitNamed("Pumpkin4")  -- all this was said before the model had come
    assert(math.abs(entities:GetEntity(PET).displayPosition.x - 9.01) < 0.01)
    same(stateOf(PET) .. stateOf(PET + 1) .. stateOf(PET + 2), "PetWorkingStatePetWorkingStatePetStandbyState")
    later(5000)
    same(stateOf(PET) .. stateOf(PET + 1), "PetStandbyStatePetWorkingState")
    assert(work.IsWorking)
    farm.displayComponent:SetVisibleByPlot(false)
    same(shown("Pumpkin4"), 0)
    farm.displayComponent:SetVisibleByPlot(true)
    same(shown("Pumpkin4"), 1)

    -- The pet's new station is named before its old one is emptied.
    yard:SetBuildingStationInfo(FARM, 1, 0, PET + 1, 2, 0, 0)
    yard:SetBuildingStationInfo(FARM, 2, 0, 0, 0, 0, 0)
    same(stateOf(PET) .. stateOf(PET + 1), "PetIdleStatePetStandbyState")
    assert(not work.IsWorking and shown("Pumpkin4") == 0 and entities:GetEntity(PET + 1).StationIndex == 1)
    near(farm.displayComponent:GetStationPos(4), 0, 0)
    yard:ChangeBuildingInfo(PET, 0, 1, true)
end

function ASiteBecomesABuilding()
    local farm, barn = enterYard()
    awaitNamed("Site")
    yard:SetBuildingUIState(BARN, 0)
    near(named("UI_YardBuildingStatus")[1].position, 19, 14.6)
    yard:ChangeBuildingInfo(BARN, 0, 1, true)
    yard:SetBuildingUIState(BARN, 2)
    assert(barn.BuildingStateComponent.IsBuilding and shown("UI_Yard") == 0)
    awaitNamed("Barn")
    same(shown("Site") .. shown("UI_Yard"), "02")
    near(named("UI_YardBuildingStatus")[1].position, 19, 14.9)
    local text = named("UI_YardBuildingStatusText")[1]:Find("Text").object:GetComponent("OutlinedLabel").text
    same(text, LangFacade.GetLang("uiHome177"))
    yard:SetBuildingUIState(BARN, 5)
    same(shown("UI_Yard"), 0)

    yard:ChangeBuildingInfo(FARM, 1, 1, true)
    yard:ChangeBuildingInfo(FARM, 0, 1, true)  -- its row names no show
    assert(not farm.BuildingStateComponent.IsBuilding and shown("Farm") == 1)
end

function AYardBuildingIsOfferedOnceItIsSeenAndNotWhileItIsBuilt()
    local offers = modules:GetModule("InteractiveModule")
    EntityAPI.GetMaster().moveComponent:TransferToPosition(Vector3(20.9, 0, 11))
    local _, barn = enterYard()
    local function isOffered() return offers:GetCurrentTrigger() == barn end
    local function hide(isHidden) barn.displayComponent:SetVisibleByPlot(not isHidden) end
    hide(true)  -- before the site has come, and again before the building
    frame(0.1, 20)
    assert(not isOffered())
    hide(false)
    framesUntil(isOffered)
    yard:ChangeBuildingInfo(BARN, 0, 1, true)
    frame(0.1, 10)
    assert(not isOffered())
    hide(true)
    framesUntil(function() return not barn.BuildingStateComponent.IsBuilding end)
    frame(0.1, 10)
    assert(not isOffered())
    hide(false)
    framesUntil(isOffered)
    assert(shown("Barn") == 1 and yard:IsSelfHome())

    yard:Clear()
    yard:InitYard(1)  -- its buildings are there already
    assert(logged():find("already"))
    local inView = 0
    entities:ForEachInAOI(function(entity) inView = inView + (entity.id == BARN and 1 or 0) end)
    same(inView, 1)
end

function APetRestsAfterEachStrollAndShowsOffOnlyThen()
    ground('[{"vertices": [[0, 0], [12, 0], [12, 12], [0, 12]], "nodes": [[0, 1, 2, 3]]}]')
    yard:AddNewPet(PET, 2, 10, 10)  -- no baked one, which would not tell what it plays
    local pet = entities:GetEntity(PET)
    pet.displayComponent:SetIsInAOI(true)
    awaitNamed("Mossback")
    local rested, strolls, shows = 0, 0, 0
    while strolls < 4 or shows == 0 do
        frame(0.25)
        if pet.moveComponent.IsMoving then
            assert(strolls == 0 or rested > 14, rested)
            strolls, rested = strolls + 1, 0
            while pet.moveComponent.IsMoving do frame(0.25) end
            frame(0.25)
            pet.moveComponent:TransferToPosition(Vector3(10, 0, 10))  -- so that the next one has a way to go
        elseif pet.displayComponent:GetCurrentAnimName() == "show" then
            assert(rested < 19, rested)
            shows = shows + 1
        end
        rested = rested + 0.25
        assert(rested < 300 and strolls < 100, "it does not happen")
    end
end

function APetStrollsAgainAfterAScriptHasSentItOn()
    yard:AddNewPet(PET, 2, 3, 3)
    local pet = entities:GetEntity(PET)
    for _ = 1, 2 do
        for i = 1, 2000 do
            frame(0.25)
            if pet.moveComponent.IsMoving then break end
            assert(i < 2000, "it stands about for ever")
        end
        pet.autoPathComponent:AutoPath(Vector3(4, 0, 4), 0, nil, false)
        frame(0.25, 40)
    end
end

function APetStrollsWithinASmallGroundUntilItIsCalledToWork()
    ground('[{"vertices": [[0, 0], [9, 0], [9, 9], [0, 9]], "nodes": [[0, 1, 2, 3]]}]')
    enterYard()
    awaitNamed("Farm")
    yard:AddNewPet(PET, 1, 1, 1)
    yard:AddNewPet(PET + 1, 1, 1, 1)
    local worker, walker = entities:GetEntity(PET), entities:GetEntity(PET + 1)
    local function runUntil(isDone)
        for _ = 1, 4000 do
            if isDone() then return end
            frame(0.2)
        end
        error("it does not happen")
    end
    runUntil(function() return worker.moveComponent.IsMoving end)
    yard:SetBuildingStationInfo(FARM, 1, 0, PET, 1, 1, 1)
    local station = worker.displayPosition
    runUntil(function() return walker.displayPosition.x > 1 and not walker.moveComponent.IsMoving end)
    frame(0.2, 10)
    assert(walker.displayPosition.x <= 9 and walker.displayPosition.z <= 9)
    near(worker.displayPosition, station.x, station.z)
end
