-- Fixture: DisplayTest

function ZonesAreEnteredAndLeftBeyondTheirBorder()
    local own, offers = hero(1, 4, 2), modules:GetModule("InteractiveModule")
    hear(703)
    local mira = object(100101)  -- at 3, 2; she speaks within 3 and answers within 1.5
    local function stepTo(x)
        own.moveComponent:TransferToPosition(Vector3(x, 0, 2))
        frame()
        return told() .. (offers:GetCurrentTrigger() and "+" or "")
    end
    for _, step in ipairs({
        {4, "703+"}, {4.5, "+"}, {4.6, ""}, {4.5, ""}, {4.4, "+"}, {4.5, "+"}, {6, ""}, {5.99, ""}, {6.01, ""}, {6, ""}, {5.99, "703"}, {4, "+"},
    }) do same(step[1] .. " " .. stepTo(step[1]), step[1] .. " " .. step[2]) end
    same(floating("Bubbles"), LangFacade.GetLang("bubble_mira_hello"))

    mira.displayComponent:SetVisibleByPlot(false)
    same(stepTo(4), "")
    mira.displayComponent:SetVisibleByPlot(true)
    same(stepTo(4), "703+")
    entities:RemoveEntity(mira.id)
    same(stepTo(4), "")

    -- A trap of the story answers at once, unless what it does removes it.
    object(900201)
    same(stepTo(0.5), "703+")
    same(stepTo(4), "")
    listen(703, function(trap) entities:RemoveEntity(trap.id) end)
    same(stepTo(0.5), "703")

    -- Who arrives on a gate is not sent back.
    local function goTo(x)
        own.moveComponent:TransferToPosition(Vector3(x, 0, 0))
        frame()
        return offers:GetCurrentTrigger()
    end
    goTo(-12)
    local gate = object(100102)
    same(goTo(-12), nil)
    same(goTo(-15), nil)
    same(goTo(-12), gate)
end

function ARectangleHasItsEdges()
    local own, offers, yard = hero(1, 9, 9), modules:GetModule("InteractiveModule"), object(100102)
    local zone = RectTriggerComponent(yard)
    yard:AddComponent("Rectangle", zone)
    zone:SetRange(0, 0, 4, 2)
    zone.Offset = Vector3(12, 0, 0)
    frame()
    for _, step in ipairs({{2, -1, yard}, {2.01, 0}, {-2, 1, yard}, {0, 1.01}}) do
        own.moveComponent:TransferToPosition(Vector3(step[1], 0, step[2]))
        frame()
        same(offers:GetCurrentTrigger(), step[3])
    end
end

function RowsSetTheComponents()
    local own, shy = hero(1), object(900202)
    dress(own.displayComponent, {1, 2}, 1)
    assert(not shy.displayComponent.IsShow)
    dress(own.displayComponent, {1, 2}, 0)
    assert(shy.displayComponent.IsShow)
    dress(own.displayComponent, {1, 2}, 1)
    entities:RemoveEntity(shy.id)
    shy = object(900202)
    assert(not shy.displayComponent.IsShow, "it comes after the change")
    for shape, isShown in pairs({[0] = true, [1] = false, [2] = false}) do
        receive(30005, "Int64Wrapper", {val = 1})
        receive(30003, "AOICreatureDetail", {summary = {aoiMoveNotify = {id = 1, current_pos = {x = 0}}}, role_summary = {jobId = 100, replacementId = shape, playerModel = {fashion = {1, 2}}}})
        same(shy.displayComponent.IsShow, isShown)
    end

    local lost = spawn(DynamicEntity, 5)
    fails("row", lost.initWithConfig, lost, 555)
    assert(logged():find("555") and lost.NpcType == 0 and lost.Name == "")

    local chest = spawn(CommonStateNPCEntity, 6)
    local function stateAfter(summary)
        chest:updateWithSummary(message("AOICommonStateSummary", summary))
        return EntityAPI.GetNpcState(6)
    end
    same(stateAfter({state = 2, player_state = {[9] = 1}}), -1)
    same(stateAfter({state = 2, player_state = {[1] = 1}}), 1)
    same(stateAfter({state = 2}), 2)
    fails("GetNpcState", EntityAPI.GetNpcState, 1)
end

function AnObjectIsWorkedOnFromTheFirstStartToTheLastStop()
    local berries = spawn(CollectionEntity, 5, -3, 0)
    berries:initWithSummary(message("AOIWildDigSummary", {dynamic_object_id = 100103, digCount = 2}))
    local worked, own = berries:GetComponent("BeingInteractedComponent"), hero(1)
    loaded(own)
    assert(EntityAPI.IsCanNpcCollect(5))
    local function state(entity) return entity.stateComponent:GetCurrentState():getName() end
    local function effectsAt(time)
        TimeUtil.UpdateServerTime(time)
        frame(0.0001)
        return EffectResFacade.GetCount()
    end
    local work = InteractiveData()
    work.interactId, work.targetId, work.endTime = 3, 5, 5000
    effectsAt(4000)
    own.actorInteractableComponent:StartInteract(work)
    worked:StartInteract(work)
    worked:StartInteract(work)
    assert(own.displayComponent:GetFacingDir() == FacingDir.Left and not EntityAPI.CanMove(own))
    same(own.displayComponent:GetCurrentAnimName(), "pick")
    assert(effectsAt(4890) == 0 and effectsAt(4900) == 1 and state(own) == "InteractState")
    assert(effectsAt(5000) == 1 and state(own) == "IdleState")
    for _, wanted in ipairs({"BeingInteractedState", "IdleState", "IdleState"}) do
        worked:StopInteract(1)
        same(state(berries), wanted)
    end

    -- Two of the worker's effects live at a time. They outlast work that is done, but not work that is broken off.
    EffectResFacade.Clear()
    work.interactId, work.endTime = 901, 0
    own.actorInteractableComponent:StartInteract(work)
    for _, time in ipairs({6001, 7002, 8003}) do effectsAt(time) end
    same(effectsAt(8004), 2)
    own.stateComponent:GetCurrentState():Complete()
    own.actorInteractableComponent:StartInteract(work)
    own.actorInteractableComponent:StopInteract()
    assert(effectsAt(8005) == 2 and own.actorInteractableComponent.IsStopByServer)

    work.interactId = 555
    fails("row", own.actorInteractableComponent.StartInteract, own.actorInteractableComponent, work)
    assert(effectsAt(99999) == 2 and logged():find("555") and EntityAPI.CanMove(own))
    own.actorInteractableComponent:StopInteract()
    same(state(own), "IdleState")
end

function AFishBitesAfterThreeCyclesAndLeavesNothingBehind()
    local angler = hero(2)
    local display, fishing = loaded(angler), InteractiveData()
    fishing.interactId, fishing.startTime, fishing.endTime = 1, 1000, 13000
    local function at(time)
        TimeUtil.UpdateServerTime(time)
        frame(0.00001, 2)
        return display:GetCurrentAnimName() .. EffectResFacade.GetCount()
    end
    at(1000)
    angler.stateComponent:ChangeState("FishingState", fishing)
    same(at(9990), "Anim_100_idle1")
    same(at(10001), "fish_fast1")
    same(at(13000), "Anim_100_idle0")  -- also the time of the next cycle
end

function ARiderSitsDownChangesItsSeatAndStandsUp()
    local own, bench = hero(1), object(100901)
    local display, ride, seats = loaded(own), own:GetComponent("RideComponent"), bench:GetComponent("VehicleComponent")
    loaded(bench)
    hear(701, 702)
    local function after(seconds)
        frame(0.05, math.floor(seconds / 0.05 + 0.5))
        for seat = 1, 2 do tell(seats:GetSeat(seat):IsOccupied() and "x" or "-") end
        return told() .. " " .. display:GetCurrentAnimName()
    end
    ride:UpdateState(bench.id, 3, false)
    ride:GetOn(own, 1, false)
    ride:GetOff()
    same(logged(), "seat is null:3\nnot vehicle:1\n")
    ride:UpdateState(bench.id, 1, false)
    same(after(0.3), "x - sit")
    assert(not EntityAPI.CanMove(own) and not own.titleComponent.IsShow and EntityAPI.GetRideVehicleComponent() == seats)
    same(after(0.2), "701 x - swing")
    ride:UpdateState(bench.id, 2, false)
    same(after(0.3), "x - stand")
    ride:UpdateState(bench.id, 2, false)
    same(after(0.7), "701 - x swing")
    ride:UpdateState(0, 0, false)
    ride:UpdateState(0, 0, false)
    same(after(0.3), "702 - x stand")
    same(after(0.2), "- - Anim_100_idle")
    assert(EntityAPI.CanMove(own) and own.titleComponent.IsShow)

    for name, disturb in pairs({
        replaced = function() display:PlayAnimationForce("sing", true) end,
        hidden = function() display:SetVisibleByPlot(false) end,
        dressed = function() dress(display, {1, 3}) end,
    }) do
        ride:GetOn(bench, 1, true)
        ride:GetOff()
        disturb()
        frame(0.05, 12)
        assert(not ride:IsRide(), name)
        display:SetVisibleByPlot(true)
    end
    ride:GetOn(bench, 1, false)
    entities:RemoveEntity(1)
    assert(not seats:GetSeat(1):IsOccupied())
end

function ARiderFindsItsSeatWhenTheModelsCome()
    local bench = DynamicEntity(100901)
    bench:initWithConfig(100901)
    entities:AddEntity(bench)
    local rider, seat = hero(2, 9, 9), bench:GetComponent("VehicleComponent"):GetSeat(2)
    rider:GetComponent("RideComponent"):UpdateState(bench.id, 2, true)
    assert(not seat:GetTransform())
    local display = loaded(rider)
    loaded(bench)
    frame()
    same(display:GetActorRoot().parent, seat:GetTransform())
    same(display:GetCurrentAnimName(), "swing")
    dress(display, {1, 3})
    loaded(rider)
    same(display:GetActorRoot().parent, seat:GetTransform())
    same(display:GetCurrentAnimName(), "swing")

    entities:RemoveEntity(bench.id)
    rider:GetComponent("RideComponent"):GetOff()
    frame(0.1, 6)
    near(display:GetActorRoot().position, 9, 9)
    assert(display:GetActorRoot().object.activeInHierarchy)
end

function OnlyTheOwnPlayersPetsCountOnTheirTarget()
    local mira = object(100101)
    for master, wanted in pairs({[1] = "BeingInteractedState", [9] = "IdleState"}) do
        local pet = spawn(FightPetEntity, 20 + master)
        pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = master, interactId = 3, interactTargetId = mira.id}))
        assert(pet.stateComponent:IsInteractState())
        same(mira.stateComponent:GetCurrentState():getName(), wanted)
        pet:ChangeInteract(0, 0)
        assert(pet.stateComponent:IsIdle() and mira.stateComponent:IsIdle())
    end
end

function EveryWayOutOfATransitionMakesItsDrops()
    loaded(hero(1))
    local drops = message("DropAoiShowNotify", {data = {{uid = 1, drops = {{id = 3004}}}}})
    local function dropCount()
        frame(0.0001)
        return #findShown("DropItem")
    end
    for name, way in pairs({
        completed = function() frame(0.1, 7) same(dropCount(), 0) frame(0.1, 2) end,
        unseen = function() frame(0.1, 7) same(dropCount(), 0) frame(0.1, 2) end,
        frozen = function(display) actorOf(display):PauseAnimation() frame(0.1, 30) same(dropCount(), 0) display:PlayAnimationForce("idle", true) end,
        baked = function(display) actorOf(display):PauseAnimation() display:PlayAnimationForce("idle", true) actorOf(display):ContinueAnimation() frame() end,
        restated = function(_, states) states:SetState(0) end,
        removed = function() entities:RemoveEntity(5) end,
        static = function() frame(0.1, 4) same(dropCount(), 0) frame(0.1, 2) end,
    }) do
        local chest = spawn(CommonStateNPCEntity, 5, 9, 0)
        chest:initWithSummary(message("AOICommonStateSummary", {dynamic_object_id = name == "static" and 100901 or 100902, state = 1}))
        local display, states = loaded(chest), chest:GetComponent("NpcStateComponent")
        if name == "baked" then display:SetObjectShowId(32) loaded(chest) end
        if name == "completed" or name == "frozen" then modelOf(display):setUpdateMode(SkeletonUpdateMode.Full) end
        states:SetState(0)
        states:AddDropAction(drops)
        assert(states.IsChangeSatete and dropCount() == 0, name)
        way(display, states)
        assert(dropCount() == 1 and not states.IsChangeSatete, name)
        entities:RemoveEntity(5)
        modules:GetModule("SceneDropModule"):Clear()
    end
    logged()  -- the baked one has no such animations
end

function ATableObjectHoldsBackTheDropsThatNameIt()
    loaded(hero(1))
    local thicket = object(100902)
    local states = thicket:GetComponent("NpcStateComponent")
    loaded(thicket)
    states:SetState(1)
    states:SetState(0)
    for _, source in ipairs({100902, 555}) do
        receive(30105, "DropAoiShowNotify", {sceneDynamicObjectId = source, pos_x = 5, data = {{uid = 1, drops = {{id = 3004}}}}})
    end
    frame(0.1, 6)
    same(#findShown("DropItem"), 1)
    frame(0.1, 4)
    same(#findShown("DropItem"), 2)
    modules:GetModule("SceneDropModule"):Clear()
end

function ARoundWallStopsOtherForcesOneWay()
    local scene, walker, wall = modules:GetModule("SceneModule"), spawn(GameEntity, 2), spawn(ObstacleWallEntity, 3)
    wall.forceId = 7
    local function passes(from, to) return scene:CheckObstacleWall(walker, Vector3(from, 0, 0), Vector3(to, 0, 0)) end
    wall:initWithSummary(message("AOICircleWallSummary", {add_show_id = 102}))
    assert(not passes(1.21, 1.19))
    for _, case in ipairs({
        {0, 3.5, 2.9, false}, {0, 3.7, 2.9, true}, {0, 3.5, 3.1, true}, {0, 2.9, 3.5, true},
        {1, 2.9, 3.5, false}, {1, 3.5, 2.9, true}, {2, 3.5, 2.9, true},
    }) do
        wall:GetComponent("ObstacleWallComponent"):SetData(3, case[1])
        same(passes(case[2], case[3]), case[4])
    end
    wall:GetComponent("ObstacleWallComponent"):SetData(3, 0)
    walker.forceId = 7
    assert(passes(3.5, 2.9))
    walker.forceId = 0
    entities:RemoveEntity(3)
    assert(passes(3.5, 2.9))
end

function AnAirWallGoesWhenItHasOpened()
    local function setOpen(isOpen)
        PathFindingManager.Instance:SetMapFilter(isOpen and 3 or 1)
        modules:GetModule("SceneModule"):UpdateAirWall()
    end
    setOpen(false)
    local brambles = object(100104)
    loaded(brambles)
    setOpen(true)
    frame(0.1, 5)
    setOpen(false)
    frame(0.1, 20)
    setOpen(true)
    frame(0.1, 7)
    assert(not brambles.IsRelease)
    frame(0.1, 2)
    assert(brambles.IsRelease)

    setOpen(false)
    brambles = object(100104)
    brambles.displayComponent:SetVisibleByPlot(false)
    setOpen(true)
    assert(brambles.IsRelease)
end

function AStorysLookLastsUntilItIsCleared()
    local actor = spawn(PlotDynamicEntity, 5)
    actor:setObjectShowId(1)
    local display, story = loaded(actor), actor.PlotStateComponent
    story:SetState(1)
    story:PlayEffect("Effect/ElementEffect/Burning.prefab", false)
    story:SetState(1)
    story:PlayAnimation("run", true)
    story:SetVisible(false)
    frame()
    assert(EffectResFacade.GetCount() == 1 and display:GetIdleName() == "run" and not display.IsShow and EntityAPI.GetPlotState(5) == 1)
    story:Clear()
    frame()
    assert(EffectResFacade.GetCount() == 0 and display:GetCurrentAnimName() == "idle" and display.IsShow)
    story:PlayAnimation("run", false)
    same(display:GetIdleName(), "idle")  -- once is enough
end

function AnObjectComesOutOfAStoryAsItsRowSays()
    local runner = object(900203)
    local display, story = loaded(runner), runner.PlotStateComponent
    for _ = 1, 2 do
        frame()
        assert(EffectResFacade.GetCount() == 1 and display:GetCurrentAnimName() == "run")
        story:PlayAnimation("idle", true)
        story:PlayEffect("Effect/CommonEffect/Splash.prefab", false)
        story:Clear()
    end
    frame()
    story:SetState(story:GetState() + 1)  -- which outlasts the story
    story:Clear()
    frame()
    assert(EffectResFacade.GetCount() == 0 and display:GetCurrentAnimName() == "idle")
end

function AnObjectRestsAsItWasToldLast()
    local chest, wall = object(100902), object(100104)
    local states, story, gate = chest:GetComponent("NpcStateComponent"), chest.PlotStateComponent, wall:GetComponent("AirwWallComponent")
    loaded(chest)
    loaded(wall)
    local function rests(entity)
        frame(0.1, 12)
        local before = entity.displayComponent:GetCurrentAnimName()
        entity.displayComponent:SetNpcShowId(1)
        entity.displayComponent:SetNpcShowId(entity == wall and 4 or 9)
        same(loaded(entity):GetCurrentAnimName(), before)  -- its next model does what this one did
        return before
    end
    states:SetState(1)
    story:PlayAnimation("Anim_openIdle", true)
    same(rests(chest), "Anim_openIdle")
    states:SetState(0)
    same(rests(chest), "Anim_state0")
    states:SetState(1)
    story:PlayAnimation("Anim_openIdle", true)  -- on the way from one to the other
    same(rests(chest), "Anim_openIdle")
    story:Clear()
    same(rests(chest), "Anim_state1")
    chest:setDynamicObjectId(100902)
    same(rests(chest), "Anim_state1")
    states:SetState(-1)  -- as a script that puts back what it found
    same(rests(chest), "idle")

    wall:GetComponent("NpcStateComponent"):SetState(1)
    same(rests(wall), "Anim_state1")
    gate:Close()
    same(rests(wall), "Anim_closeIdle")
    wall.PlotStateComponent:PlayAnimation("Anim_state0", true)
    same(rests(wall), "Anim_state0")
    wall.PlotStateComponent:Clear()
    same(rests(wall), "Anim_closeIdle")
    logged()  -- there is no way from state 0 to 1
end

function AStoryThatHidesWhoBeganItEndsAllTheSame()
    require("Condition2.ConditionFacade2")
    ConditionFacade.Init()
    hear(703)
    local plots, own, nell = modules:GetModule("PlotModule"), hero(1, 2, -9), object(100131)
    loaded(nell)
    frame()
    assert(plots.IsPlaying) same(told(), "703")
    plots:AddPlotEntity(nell)
    nell.PlotStateComponent:SetVisible(false, false)
    plots:StopPlot(true)
    frame(0.1, 2)
    assert(not plots.IsPlaying and nell.displayComponent.IsShow and told() == "", "she has been there all along")

    own.moveComponent:TransferToPosition(Vector3(9, 0, 9))
    frame()
    own.moveComponent:TransferToPosition(Vector3(2, 0, -9))
    frame()
    assert(plots.IsPlaying, "he comes back")
    plots:StopPlot(false)
end

function ATreeWalksItsEntity()
    local function wanderer(id)
        local entity = spawn(SceneGameEntity, id)
        local mind = AIComponent(entity)
        entity:AddComponent("AIComponent", mind)
        mind:Add()
        mind.aiScript = "Wander"
        return entity
    end
    local entity = wanderer(7)
    wanderer(1 << 40)
    wanderer(8):Release()
    frame(0.1, 10)
    assert(entity.displayPosition.x < -2 and logged():find("too large") and SceneObject.Find("Main/7_BT"))
    entities:RemoveAllActor()
    frame()
    assert(not SceneObject.Find("Main/7_BT"))
end

function NothingIsLeftOfAnyObject()
    local work = InteractiveData()
    work.interactId = 901
    local icon = "UI/Prefab/worldUI/UI_TaskIcon.prefab"
    local fills = {
        [DynamicEntity] = function(entity) entity:initWithConfig(900202) end,
        [PlotDynamicEntity] = function(entity) entity:setObjectShowId(1) end,
        [CollectionEntity] = function(entity) entity:initWithSummary(message("AOIWildDigSummary", {dynamic_object_id = 100902})) end,
        [CommonStateNPCEntity] = function(entity) entity:initWithSummary(message("AOICommonStateSummary", {dynamic_object_id = 100902})) end,
        [BuildingNpcEntity] = function(entity) entity:initWithSummary(message("AOIProtectedBuildingSummary", {dynamic_object_id = 100902})) end,
        [RailwayNpcEntity] = function(entity) entity:initWithSummary(message("AOIRailwaySummary", {dynamic_object_id = 100902})) end,
        [TriggerGameEntity] = function(entity) entity:initTriggerSummary(message("AOITriggerSummary", {add_show_id = 102})) end,
        [BulletGameEntity] = function(entity) entity:initWithSummary(message("AOIBulletSummary", {add_show_id = 102})) end,
        [ObstacleWallEntity] = function(entity) entity:initWithSummary(message("AOICircleWallSummary", {add_show_id = 102})) end,
        [TrapGameEntity] = function() end,
        [SceneGameEntity] = function() end,
    }
    for round = 1, 100 do
        local own, id = hero(1), 1
        own:GetComponent("RideComponent"):GetOn(object(100901), 1, false)
        own.emotionComponent:playEmotion(2, round % 2, 100)
        for Kind, fill in pairs(fills) do
            id = id + 1
            local entity = spawn(Kind, id)
            fill(entity)
            EntityAPI.ShowBubble(id, 0, "Hello", 100, "", false, 1)
            EntityAPI.ShowHeadUI(entity, 2, icon)
            EntityAPI.ShowSpecialEffect(entity, 1, icon)
            local worked = entity:GetComponent("BeingInteractedComponent")
            if worked then worked:StartInteract(work) end
        end
        frame(0.02, round % 3)
        entities:RemoveAllActor()
    end
    frame()
    same(floating("Bubbles") .. floating("Names") .. floating("Titles"), "")
end
