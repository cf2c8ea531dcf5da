-- Fixture: PlayTest

-- Rows of the sample: 100101 is Mira, 100102 a gate, 100103 the berry bush, 100202 a balloon; 3 is picking, 3004 the berries.
triggers, selector = modules:GetModule("InteractiveModule"), modules:GetModule("SelectorModule")
paths, drops = modules:GetModule("AutoPathModule"), modules:GetModule("SceneDropModule")
world = WorldManager.Instance
SettingFacade.SetOtherPlayerModelShowState(true)

function at(x, z) return Vector3(x, 0, z) end
function put(entity, x, z) entity.moveComponent:TransferToPosition(at(x, z)) end

function seen(Kind, id, x, z)
    local entity = spawn(Kind, id, x, z)
    entity.displayComponent:SetIsInAOI(true)
    return entity
end
function object(Kind, id, row, x, z)
    local entity = spawn(Kind, id, x, z)
    entity:setDynamicObjectId(row)
    return entity
end

-- What a server does for a change of scene. Answers the own player, of whom the client has yet to hear.
function arrive(group, scene, x, z)
    PathFindingManager.Instance:InitManager()
    world:EnterScene(group)
    framesUntil(function() return Scene.GetActive().name:find(scene == 2001 and "2001" or "1001") end)
    frame(0.1, 3)
    world:OnScenePrepared(message("ScenePrepareResponse", {scene_static_id = scene, flags = 3, currentPos = {x = x, y = z}}))
    return spawn(PlayerRoleEntity, 1, x, z)
end
function enter(group, scene, x, z)
    local isPrepared
    listen(210, function() isPrepared = true end)
    local own = arrive(group, scene, x, z)
    GlobalEventListener.DispatchEvent(207)
    framesUntil(function() return isPrepared end)
    return own
end

function pass(seconds)
    for _ = 1, math.floor(seconds * 10 + 0.5) do
        TimeUtil.UpdateServerTime(TimeUtil.GetServerTms() + 100)
        frame(0.1)
    end
end
-- A flight could be over before its template has been loaded.
for _, effect in ipairs({"Effect_1", "Effect_2", "Collect_2", "Collect_Flash"}) do
    PoolManager.DestroyObject(PoolManager.LoadGameObject("Effect/CommonEffect/itemDrop" .. effect .. ".prefab"))
end
function drop(owner, x, z) drops:CreateDropItem(owner, 3004, 1, 2, at(0, 0), at(x, z)) end
function lying() return #named("DropItem") end
function flying() return #named("itemDropCollect_2") end

function TheTriggerIsTheFirstPortalElseTheFirstOfTheNearest()
    local own = spawn(PlayerRoleEntity, 1)
    local left, right = object(DynamicEntity, 2, 100101, -20, 0), object(DynamicEntity, 3, 100101, 20, 0)
    local gate, bush = object(DynamicEntity, 4, 100102, 50, 0), object(CollectionEntity, 5, 100103, 0, 10)
    hearOf(triggers, 3002)
    triggers:TriggerEnter(left)
    triggers:TriggerEnter(right)
    same(told(), "3002:2")
    triggers:TriggerEnter(bush)
    same(selector:GetSelectedEntity(), bush)
    triggers:TriggerEnter(gate)
    assert(not selector:GetSelectedEntity())
    triggers:ReTriggerEntity()
    same(told(), "3002:5 3002:4 3002:4")

    triggers:TriggerLeave(gate)
    EntityAPI.MasterAutoPathToTarget(at(12, 0), nil, true)
    framesUntil(function() return not own.autoPathComponent.IsAutoPath end)
    same(told(), "3002:5 3002 3002:3")
    triggers:ReTriggerEntity()
    triggers:Clear()
    triggers:ReTriggerEntity()
    same(told(), "3002:3 3002")
end

function AnInteractionHoldsItsTriggerAndLetsItsTargetGo()
    local own = spawn(PlayerRoleEntity, 1)
    local bush, other = object(CollectionEntity, 5, 100103, 0, 10), object(DynamicEntity, 2, 100101, 0, 5)
    local function state() return bush.stateComponent.m_StateMachine:GetCurrentStateName() end
    hearOf(triggers, 3002, 3003, 3004, 3005)
    triggers:StartInteract(77, 5, 0, 0)
    assert(not triggers:IsInteract() and logged():find("77"))

    triggers:StartInteract(3, 5, 0, 0)
    triggers:StartInteract(3, 5, 0, 0)  -- a summary repeats it
    triggers:TriggerEnter(other)
    assert(EntityAPI.IsInteractState() and state() == "BeingInteractedState")
    own:GetComponent("ActorInteractableComponent"):StopInteract()
    same(told(), "3005:5 3005:5 3003 3002:2")
    assert(triggers:IsStopByServer() and state() == "IdleState")

    triggers:addListener(InteractiveEventDefine.On_Interact_Complete, function() error("broken listener") end)
    triggers:StartInteract(3, 5, 0, TimeUtil.GetServerTms() + 500)
    pass(0.6)
    same(told(), "3005:5 3004:5 3002:2")
    assert(not triggers:IsStopByServer() and state() == "IdleState" and logged():find("broken listener"))

    triggers:StartInteract(3, 5, 0, 0)
    own.moveComponent:MoveToTargetPosition(at(0, 1))
    frame(0.1, 2)
    same(told(), "3005:5 3003 3002:2")

    -- Of one that has gone meanwhile no button is left.
    entities:RemoveEntity(2)
    triggers:TriggerEnter(bush)
    triggers:StartInteract(3, 5, 0, 0)
    entities:RemoveEntity(5)
    own:GetComponent("ActorInteractableComponent"):StopInteract()
    same(told(), "3002:5 3005:5 3003 3002")
end

function TheSelectionAndItsMarkers()
    local own, friend, foe = spawn(PlayerRoleEntity, 1), seen(RoleEntity, 2, 3, 0), seen(MonsterEntity, 3, 0, 12)
    local function markers() return #named("VFXUi_Select_") .. #named("VFXUi_SelectEnemy") end
    hear(5001)
    selector:SetSelectedEntity(friend)
    selector:SetSelectedEntity(friend)
    same(told() .. " " .. markers(), "5001 5001 20")
    selector:SetSelectedEntity(foe)
    frame(0.25, 9)  -- exactly at the range
    same(told() .. " " .. markers(), "5001 01")

    friend.buffComponent:addBuff(message("SkillElement", {buff_id = 7, element_id = 932}))
    selector:SetSelectedEntity(friend)
    assert(told() == "" and selector:GetSelectedEntity() == foe)

    for way, lose in pairs({
        far = function() put(own, 0, -0.1) frame(0.25, 5) put(own, 0, 0) end,
        leaving = function() GlobalEventListener.DispatchEvent(204, foe) end,
        released = function()
            local box = seen(MonsterEntity, 4)
            selector:SetSelectedEntity(box)
            entities:RemoveEntity(4)
            assert(not selector:GetSelectedEntity())
            frame(0.25, 5)
        end,
    }) do
        selector:SetSelectedEntity(foe)
        lose()
        assert(not selector:GetSelectedEntity() and markers() == "00", way)
    end
    selector:SetSelectedEntity(own)
    foe.hpComponent.Hp = 0
    selector:SetSelectedEntity(foe)
    assert(not selector:GetSelectedEntity())
end

function HousesAndHallsGiveTheMaskBack()
    local houses, camera = modules:GetModule("HouseEnterModule"), CameraManager.Instance
    local function masks(...)
        for _, step in ipairs({...}) do
            if type(step) == "boolean" then houses:TriggerHouseHall(step) else houses[step](houses) end
            tell(("%x"):format(camera:GetCurrentLayerMask()))
        end
        return told()
    end
    camera:ChangeLayerMask(0x41)
    same(masks("EnterHouse", "EnterHouse", true, false, "ExitHouse"), "78000 78000 8041 78000 41")
    same(masks(true, "EnterHouse", "ExitHouse", "EnterHouse", false, "ExitHouse"), "8041 8041 8041 8041 78000 41")
    for _, steps in ipairs({{"EnterHouse", "ExitHouse"}, {true, false}}) do
        camera:SetRenderPaused(true)  -- behind a full-screen window
        assert(masks(table.unpack(steps)):find(" 41$"))
    end
    camera:SetRenderPaused(false)
    camera:RecordCameraParam()  -- a story leads him in
    camera:ChangeLayerMask(1)
    houses:EnterHouse()
    camera:BackToRecord()
    same(masks("ExitHouse"), "41")
end

function ADropJumpsLiesAndFliesToWhoeverWalksOntoIt()
    local own = spawn(PlayerRoleEntity, 1)
    frame(0.1, 5)
    drop(1, 3, 0)
    pass(0.3)
    near(named("DropItem")[1].position, 1.5, 1.5)
    same(#named("DropName"), 0)
    pass(0.4)
    local item = named("DropItem")[1]
    near(item.position, 3, 0)
    near(item:Find("Icon").localEulerAngles, 0, 0)
    same(named("DropName")[1]:Find("Name").object:GetComponent("OutlinedLabel").text, "<color=#7EABED>" .. LangFacade.GetLang("item_berries") .. "</color>")

    own.moveComponent:MoveToTargetPosition(at(2, 0))
    pass(1)
    same(lying(), 1)
    own.moveComponent:MoveToTargetPosition(at(2.9, 0))
    framesUntil(function() return flying() == 1 end)
    same(lying() + #named("DropName") + #named("itemDropEffect"), 0)
    framesUntil(function() return #named("itemDropCollect_Flash") == 1 end)
    same(flying(), 0)
end

function ADropWithoutAPictureHasNoWhiteSquare()
    spawn(PlayerRoleEntity, 1)
    for item, hasPicture in pairs({[3001] = true, [3099] = false}) do
        drops:CreateDropItem(1, item, 1, 2, at(0, 0), at(9, 9))
        frame()
        same(named("DropItem")[1]:Find("Icon").object:GetComponent("Image").enabled, hasPicture)
        drops:Clear()
    end
    assert(logged():find("Nothing"))
end

function DropsThatNobodyWalksOnto()
    local own, other = spawn(PlayerRoleEntity, 1), seen(RoleEntity, 2, 1, 1)
    frame(0.1, 5)
    drop(1, 6, 0)
    drop(1, 21, 0)
    drop(9, 1, 0)  -- nobody's
    pass(3)
    drop(1, 0, 4)
    other.moveComponent:MoveToTargetPosition(at(6, 0))
    pass(2)
    same(lying(), 3)
    framesUntil(function() pass(0.1) return lying() < 3 end)  -- the first two are overdue, and one is too far to fly
    framesUntil(function() return flying() > 0 end)
    assert(lying() == 1 and flying() == 1)

    own.moveComponent:MoveToTargetPosition(at(0, -1.5))  -- away from the third
    frame(0.1, 6)
    same(lying(), 0)
    TimeUtil.UpdateServerTime(TimeUtil.GetServerTms() + 15000)
    frame()
    same(flying(), 0)

    drop(2, 0, 0)
    framesUntil(function() pass(0.1) return flying() == 1 end)
    entities:RemoveEntity(2)
    frame()
    same(flying(), 0)
end

function ANotificationIsShownItemByItem()
    spawn(PlayerRoleEntity, 1)
    seen(RoleEntity, 2)
    frame(0.1, 5)
    local function notify(x)
        drops:CreateDropItemByNotify(message("DropAoiShowNotify", {pos_x = x, data = {
            {uid = 9, drops = {{id = 3004}}}, {uid = 2, roleName = "<b>Rob", drops = {{id = 3004}, {id = 3004}, {id = 3004}}}}}))
    end
    fails("not finite", notify, 0 / 0)
    notify(5)
    same(lying(), 1)
    pass(1)
    same(#named("itemDropEffect_1"), 3)
    for _, item in ipairs(named("DropItem")) do assert(math.abs(item.position.x - 5) <= 1 and math.abs(item.position.z) <= 1) end
    assert(named("DropName")[1]:Find("Name").object:GetComponent("OutlinedLabel").text:find("^<color=#BFBFBF>.*\n<\u{2060}b>Rob$"))
end

function AnAutoPathReportsOnceToItsOwnCaller()
    local own = spawn(PlayerRoleEntity, 1)
    local function go(name, x, andThen)
        EntityAPI.AutoMove(at(x, 0), 0, function(code)
            tell(name .. code)
            if andThen then andThen() end
        end)
    end
    local function ended() return not paths.IsAutoPath end
    hearOf(paths, 8001, 8002)
    go("a", 9)
    frame(0.1, 4)
    go("b", -2, function() go("c", 1) end)
    framesUntil(ended)
    same(told(), "8001 a2 8002:2 8001 b0 8001 8002:0 c0 8002:0")
    near(own.displayPosition, 1, 0)

    go("d", 9, function() go("e", 2) end)
    EntityAPI.StopAutoPath(true)
    framesUntil(ended)
    same(told(), "8001 d2 8001 8002:2 e0 8002:0")

    EntityAPI.AutoMove(77, at(0, 0), 0, tell)
    EntityAPI.MasterForbidMove()
    go("f", 5)
    same(told(), "1 8002:1 f3 8002:3")
end

function MarkersLieOneUnitApartAndRunAhead()
    ground([=[[{"vertices": [[-1, -1], [0.6, -1], [1, -1], [1, 40], [0.6, 40], [0.6, 0], [-1, 0], [1, 0]],
               "nodes": [[0, 1, 5, 6], [1, 2, 7, 5], [5, 7, 3, 4]]}]]=])
    local own = spawn(PlayerRoleEntity, 1)
    local function span()
        local first, last = math.huge, 0
        for _, marker in ipairs(named("PathItem")) do
            first, last = math.min(first, marker.position.z), math.max(last, marker.position.z)
        end
        return ("%d from %.1f to %.1f"):format(#named("PathItem"), first, last)
    end
    hear(601, 603)
    own.moveComponent:ChangeSpeed(0.001)
    EntityAPI.AutoMove(at(0.6, 35), 0)
    framesUntil(function() return #named("PathItem") == 20 end)
    same(paths:GetAutoPathCount(), 35)
    near(paths:GetAutoPathPosition(0), 0.6, 0.4)
    near(paths:GetAutoPathPosition(35), 0, 0)
    same(span(), "20 from 0.4 to 19.4")
    own.moveComponent:ChangeSpeed(4)
    framesUntil(function() return paths:GetCurrentPathIndex() == 1 end)
    same(span(), "20 from 1.4 to 20.4")
    framesUntil(function() return paths:GetCurrentPathIndex() == 32 end)
    same(span(), "3 from 32.4 to 34.4")
    framesUntil(function() return not paths.IsAutoPath end)
    same(told() .. " " .. #named("PathItem"), "601 603 0")

    -- Markers that come when the walk is over
    listen(601, function() EntityAPI.MasterStopMove(false) end)
    EntityAPI.AutoMove(at(0.6, 0), 0)
    frame(0.1, 10)
    same(told() .. " " .. #named("PathItem"), "601 603 0")

    -- A walk that is called off before its first step
    listen(312, function() EntityAPI.MasterStopMove(false) end)
    EntityAPI.AutoMove(at(0.6, 0), 0)
    frame(0.1, 10)
    same(told() .. " " .. #named("PathItem"), " 0")
end

-- As the server does within a scene.
function teleport(x, z)
    receive(30009, "AOIMoveNotify", {id = 1, current_pos = {x = x, y = z}, speed = 4})
    receive(30115, "Int64Wrapper", {val = 1})
end

function AnAutoPathTakesTheGateAndTheTransport()
    local function trigger() local entity = triggers:GetCurrentTrigger() return entity and entity.id end
    enter(1, 1001, 12, 0)
    EntityAPI.AutoMove(2, at(20, -2), 0, tell)
    framesUntil(function() return trigger() == 100105 end)
    local own = enter(2, 2001, 4, 0)
    framesUntil(function() return trigger() == 100202 end)
    selector:SetSelectedEntity(own)
    teleport(19, -1)
    assert(not selector:GetSelectedEntity())
    framesUntil(function() return not paths.IsAutoPath end)
    same(told(), "0")
    near(own.displayPosition, 20, -2)

    -- One that is stopped while it waits does not walk off afterwards.
    EntityAPI.AutoMove(at(0, 0), 0, tell)
    framesUntil(function() return trigger() == 100203 end)
    teleport(6, -2)
    teleport(6, -2)
    EntityAPI.StopAutoPath(true)
    frame(0.1, 10)
    same(told(), "2")
    near(own.displayPosition, 6, -2)

    -- A refusal ends it, and the next one asks again.
    EntityAPI.AutoMove(1, at(0, 0), 0, tell)
    enter(2, 2001, 4, 0)  -- the line was broken
    local asked = 0
    triggers:addListener(3002, function(object) asked = asked + (object and object.id == 100201 and 1 or 0) end)
    for round = 1, 2 do
        framesUntil(function() return asked == round end)
        GlobalEventListener.DispatchEvent(710, 1)
        same(told(), "2")
        EntityAPI.AutoMove(1, at(0, 0), 0, tell)
    end
end

function AJourneyToALineOfAnotherSceneEndsThere()
    local battle = modules:GetModule("BattleModule")
    for _, line in ipairs({2, 1}) do  -- that of the target, and the one that he is kept on
        enter(2, 2001, 4, 0)
        EntityAPI.AutoMove(1, at(1, 1), 2, tell)
        local own = enter(1, 1001, 12, 0)
        framesUntil(function() return battle:IsPreCastSkill() end)
        assert(paths.IsAutoPath and not own.moveComponent.IsMoving)
        if line == 2 then own = enter(1, 1002, 12, 0) else receive(30014, "CastSkillFailedResponse", {skill_id = 401, reason = 4016}) end
        framesUntil(function() return not paths.IsAutoPath end)
        same(told(), "0")
        near(own.displayPosition, 1, 1)
        same(world.LineId, line)
    end
end

function AJourneyGoesOnWhenAllOfTheSceneIsThere()
    enter(1, 1001, 12, 0)
    EntityAPI.AutoMove(2, at(0, 0), 0, tell)
    frame(0.1, 2)
    local own = arrive(2, 2001, 4, 0)  -- in mid-walk
    frame(0.1, 5)
    assert(paths.IsAutoPath and not own.moveComponent.IsMoving)
    GlobalEventListener.DispatchEvent(207)
    framesUntil(function() return not paths.IsAutoPath end)
    same(told(), "0")
    near(own.displayPosition, 0, 0)
end

function AnErrandThatIsReplacedWhileItBeginsDoesNothing()
    enter(1, 1001, 12, 0)
    EntityAPI.AutoMove(2, at(20, -2), 0)
    framesUntil(function() return triggers:GetCurrentTrigger() and triggers:GetCurrentTrigger().id == 100105 end)
    local hasBegun
    triggers:addListener(3002, function()
        if hasBegun then return end
        hasBegun = true
        EntityAPI.MasterAutoPathToTarget(at(12, 0), tell, true)
    end)
    paths:SearchPath(999, at(0, 0), 0, tell, false)
    assert(hasBegun and paths.IsAutoPath)
    framesUntil(function() return not paths.IsAutoPath end)
    same(told(), "0")
end

function AFollowerSetsOutBeyondFiveAndStopsWithinThree()
    local own, leader = spawn(PlayerRoleEntity, 1), spawn(RoleEntity, 2)
    own.moveComponent:ChangeSpeed(0.001)
    paths:addListener(AutoPathEventDefine.On_Auto_Path_Search, function() tell("search") end)
    paths:FollowTarget(2)
    for _, step in ipairs({{4.9, ""}, {5.1, "search"}, {6, ""}, {6.2, "search"}}) do
        put(leader, step[1], 0)
        frame(0.02, 4)
        same(told(), step[2])
    end
    own.moveComponent:ChangeSpeed(5)
    framesUntil(function() return own.displayPosition.x > 1 and not own.moveComponent.IsMoving end)
    assert(math.abs(own.displayPosition.x - 3.25) < 0.06 and own.followComponent.isAutoFollow and not paths.IsAutoPath)

    EntityAPI.MasterStartMove(at(0, 1), true)
    assert(not own.followComponent.isAutoFollow)
end

function AFollowerTakesTheServersWordAcrossScenes()
    local function leaderIsIn(scene, x, z)
        receiveBytes(40427, require("protobuf").encode("team.TeamFollowInfoResponse", {sceneId = scene, posX = x, posY = z}))
    end
    enter(1, 1001, 12, 0)
    paths:FollowTarget(2)
    leaderIsIn(2001, -4, 0)
    framesUntil(function() return triggers:GetCurrentTrigger() and triggers:GetCurrentTrigger().id == 100105 end)
    local own = enter(2, 2001, 4, 0)
    leaderIsIn(2001, -4, 0)
    framesUntil(function() return own.displayPosition.x < 0 and not own.moveComponent.IsMoving end)
    assert(math.abs(own.displayPosition.x + 1) < 0.2 and own.followComponent.isAutoFollow)

    leaderIsIn(555, 0, 0)
    frame()
    assert(logged():find("555") and not own.followComponent.isAutoFollow and not paths.IsAutoPath)
end

function AFollowerWhoIsRefusedAsksOnce()
    local own, asked = enter(1, 1001, 12, 0), 0
    triggers:addListener(3002, function(object)
        if not object or object.id ~= 100105 then return end
        asked = asked + 1
        TimeFacade.CallNextFrame(function() GlobalEventListener.DispatchEvent(710, 1) end)
    end)
    paths:FollowTarget(2)
    receiveBytes(40427, require("protobuf").encode("team.TeamFollowInfoResponse", {sceneId = 2001, posX = -4, posY = 0}))
    framesUntil(function() return asked > 0 end)
    frame(0.1, 20)
    assert(asked == 1 and not own.followComponent.isAutoFollow and not paths.IsAutoPath)
end

function TheBalloonCallsHalfWayUpAndStopsAtSevenTenths()
    local own = spawn(PlayerRoleEntity, 1)
    object(DynamicEntity, 2, 100102, 20, 0)
    local function height() return own.moveComponent.FlyHeight end
    EntityAPI.PlayTakeHotBalloon(9, function() tell("nothing to board") end)
    EntityAPI.PlayTakeHotBalloon(2, function() tell("stopped") end)
    frame(0.1, 5)
    EntityAPI.StopAutoPath(true)
    EntityAPI.PlayTakeHotBalloon(2, function() tell(math.floor(height() + 0.5)) end)
    framesUntil(function() return height() > 0 end)
    frame(0.02, 200)
    same(told(), "nothing to board 5")
    near(own.displayPosition, 20, 0)
    assert(math.abs(height() - 7) < 0.1)
    TakeHotBalloon.m_TakeHotBalloon:Complete()  -- as a button would that skips the ride
    same(told(), "7")
    GlobalEventListener.DispatchEvent(710, 1001)  -- the journey is refused
    framesUntil(function() return height() == 0 end)
    near(own.displayPosition, 20, 0)
    logged()  -- a gate has neither the bones nor the animations of a balloon
    GlobalEventListener.DispatchEvent(208)
end

function WhateverEndsABalloonRideTheRiderComesDownWhereHeIs()
    local own, balloon = spawn(PlayerRoleEntity, 1), object(DynamicEntity, 2, 100202, 3, 0)
    local display = balloon.displayComponent
    display:SetIsInAOI(true)
    local pet = FightPetEntity(3)
    watch(pet)
    pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = 1}))
    entities:AddEntity(pet)
    pet.displayComponent:SetIsInAOI(true)
    framesUntil(function() return display:GetCurrentAnimName() == "idle" end)
    local function height() return own.moveComponent.FlyHeight end
    for _, case in ipairs({
        {"he walks on", function() EntityAPI.MasterStartMove(at(0, 1), true) end},
        {"he has another errand", function() EntityAPI.AutoMove(at(6, 0), 0) end},
        {"he is struck down", function() own.hpComponent.Hp = 0 end},
        {"the server takes him elsewhere", function() teleport(40, 0) end, 40},
    }) do
        local how, act, x = table.unpack(case)
        EntityAPI.PlayTakeHotBalloon(2, function() tell("half-way") end)
        framesUntil(function() return height() > 1 end)
        near(own.displayPosition, 4.4, 0)
        assert(not pet.displayComponent.IsShow)
        act()
        frame(0.1, 25)
        assert(height() == 0 and not paths.IsAutoPath and display:GetCurrentAnimName() == "idle", how)
        assert(pet.displayComponent.IsShow, how)
        if x then near(own.displayPosition, x, 0) end
        EntityAPI.MasterStopMove(false)
        own.hpComponent:Revive()
    end

    -- A door that opens for one who has turned away does not call him back.
    put(own, 0, 0)
    EntityAPI.PlayTakeHotBalloon(2, function() tell("half-way") end)
    framesUntil(function() return display:GetCurrentAnimName() == "opening" end)
    EntityAPI.MasterAutoPathToTarget(at(0, 0), tell, true)
    frame(0.1, 30)
    near(own.displayPosition, 0, 0)
    same(told(), "0")
end

function ABalloonIsAPartOfTheWay()
    local own = enter(2, 2001, 4, 0)
    triggers:addListener(3002, function(object)
        if object and object.id == 100202 then EntityAPI.PlayTakeHotBalloon(100202, function() teleport(19, -1) end) end
    end)
    EntityAPI.AutoMove(at(20, -2), 0, tell)
    framesUntil(function() return not paths.IsAutoPath end)
    same(told(), "0")
    near(own.displayPosition, 20, -2)
    framesUntil(function() return own.moveComponent.FlyHeight == 0 end)
end

function ASceneCanBeLeftInTheMiddleOfAnything()
    local function under(own) return own.moveComponent.FlyHeight > 0 end
    for doing, begin in pairs({
        path = function(own)
            EntityAPI.AutoMove(at(-15, 0), 0, function() return own end)
            framesUntil(function() return #named("PathItem") > 5 end)
        end,
        interaction = function() triggers:StartInteract(3, 100101, 0, 0) end,
        selection = function(own) selector:SetSelectedEntity(own) end,
        house = function() modules:GetModule("HouseEnterModule"):EnterHouse() end,
        hall = function() modules:GetModule("HouseEnterModule"):TriggerHouseHall(true) end,
        capture = function() EntityAPI.SetCapturePetState(true) end,
        drops = function()
            drop(1, 1, 0)
            framesUntil(function() pass(0.1) return flying() == 1 end)
            for _ = 1, 3 do drop(1, 2, 0) end
        end,
        balloon = function(own)
            EntityAPI.PlayTakeHotBalloon(100102, function() tell(own.id) end)
            framesUntil(function() return under(own) end)
            logged()
        end,
    }) do
        local own = enter(1, 1001, -1, 0)
        frame(0.1, 5)
        local mask = CameraManager.Instance:GetCurrentLayerMask()
        begin(own)
        world:LeaveCurrentScene()
        pass(8)
        assert(CameraManager.Instance:GetCurrentLayerMask() == mask and not EntityAPI.IsCapturePetState(), doing)
        assert(not paths.IsAutoPath and not triggers:IsInteract() and not triggers:GetCurrentTrigger(), doing)
        assert(told() == "" and not selector:GetSelectedEntity(), doing)
        same(#named("PathItem") + #named("Drop") + #named("itemDrop") + #named("VFXUi"), 0)
    end
end

function WatchingIsForInstancesAndFollowsSwipesBesideTheWindows()
    local watching, camera = modules:GetModule("InstanceWatchModule"), CameraManager.Instance
    hear(730, 731)
    enter(1, 1001, -1, 0)
    watching:EnterWatchMode()
    enter(92, 9002, 1, 1)
    watching:EnterWatchMode()
    watching:EnterWatchMode()
    frame(0.1, 20)
    local start = camera:GetCurrentLookPosition()
    for _, isOverUi in ipairs({true, false}) do
        swipe(100, -200, isOverUi)
        frame(0.1, 20)
    end
    near(camera:GetCurrentLookPosition() - start, -1, 2)

    -- In the next scene, and after the server has moved the player
    local own = enter(92, 9002, 1, 1)
    for _, move in ipairs({function() end, function() put(own, 5, 5) end}) do
        move()
        frame(0.1, 2)
        start = camera:GetCurrentLookPosition()
        swipe(100, -200, false)
        frame(0.1, 2)
        near(camera:GetCurrentLookPosition() - start, -1, 2)
    end
    same(told(), "730")
    own = enter(97, 9007, 1, 1)  -- of a team
    frame(0.1, 2)
    near(camera:GetCurrentLookPosition(), 1, 1.7)
    watching:EnterWatchMode()
    same(told(), "731 730")
    world:LeaveCurrentScene()
    assert(told() == "731" and not watching:IsWatchMode())
end

function AScreenThatAScriptHasClearedEndsWithTheScene()
    SettingFacade.SetOtherPlayerTitleState(true)
    enter(1, 1001, 0, 0)
    modules:GetModule("PlotModule"):CloseAllUI()
    assert(not seen(RoleEntity, 2).titleComponent.IsShow)
    world:LeaveCurrentScene()
    assert(seen(RoleEntity, 2).titleComponent.IsShow)
end
