-- Fixture: DisplayTest

local function state(entity) return entity.stateComponent.m_StateMachine:GetCurrentStateName() end

function OnlyHitPointsLeadOutOfDeath()
    local work = InteractiveData()
    work.interactId = 3
    local ways = {
        stun = function(dead) buff(dead, 914) end,
        recovery = function(dead) dead.buffComponent:removeBuff(914) end,
        cast = function(dead) receive(30012, "CastSkillNotify", {caster_id = dead.id, skill_id = 201, stages = {{stage = "CastStage", stage_last = 9, main_show_id = 1}}}) end,
        interrupt = function(dead) receive(30016, "SkillInterruptNotify", {id = dead.id}) end,
        move = function(dead) receiveBytes(30009, moveNotify(0, 0, {id = dead.id, is_moving = true, target_pos = {x = 5}})) end,
        work = function(dead) dead:GetComponent("ActorInteractableComponent"):StartInteract(work) end,
        rest = function(dead) dead:GetComponent("ActorInteractableComponent"):StopInteract() end,
        story = function(dead) PlotStateComponent(dead):Clear() end,
        script = function(dead) dead.stateComponent:ChangeState("IdleState") end,
        machine = function(dead) dead.stateComponent.m_StateMachine:ChangeState("IdleState") end,
        queue = function(dead) dead.stateComponent:AddNextState("IdleState") dead.stateComponent:GotoNextState() end,
        ["end of the queue"] = function(dead) dead.stateComponent:GotoNextState() end,
        -- The last word of those who are told of the death
        listener = function(dead)
            dead.hpComponent:setHpChangeCallback(function() dead.stateComponent:ChangeState("IdleState") end)
            dead.hpComponent.Hp = 0
        end,
    }
    hear(305, 307)
    for id, risen in ipairs({"305", "307"}) do
        local dead = hero(id, 0, 0)
        loaded(dead)
        dead.moveComponent:MoveToTargetPosition(Vector3(9, 0, 0))
        frame(0.1)
        dead.hpComponent:SetHp(0, 10)
        local place = dead.displayPosition.x
        for name, way in pairs(ways) do
            way(dead)
            frame(0.1, 2)
            assert(state(dead) == "DeadState" and dead.displayComponent:GetCurrentAnimName():find("die"), name)
            assert(not EntityAPI.CanMove(dead) and dead.displayPosition.x == place, name)
        end
        dead.hpComponent:setHpChangeCallback(function() end)
        dead.buffComponent:removeBuff(914)
        dead.hpComponent.Hp = 1
        dead.hpComponent.Hp = 2
        assert(dead.stateComponent:IsIdle() and EntityAPI.CanMove(dead))
        same(told(), risen)
    end
end

-- What a summary says of a role that works on the berries.
local function atWork(isWorking)
    return {role_summary = {jobId = 100, interactId = isWorking and 3 or 0, interactTargetId = 5, playerModel = {fashion = {1, 2}}}}
end
local function appear(id, x, detail)
    detail.summary = {hp = 10, max_hp = 20, aoiMoveNotify = {id = id, current_pos = {x = x, y = 0}, speed = 4}}
    receive(30003, "AOICreatureDetail", detail)
    return entities:GetEntity(id)
end

function TheOwnPlayerMayComeAnewInTheMiddleOfItsWork()
    local work = modules:GetModule("InteractiveModule")
    local berries = appear(5, 1, {wild_dig_summary = {dynamic_object_id = 100103, digCount = 2}})
    local first = appear(1, 0, atWork(true))
    assert(work:IsInteract() and state(berries) == "BeingInteractedState")
    receive(30005, "Int64Wrapper", {val = 5})
    berries = appear(5, 1, {wild_dig_summary = {dynamic_object_id = 100103, digCount = 2}})
    appear(1, 0, atWork(true))
    same(state(berries), "BeingInteractedState")
    receive(30005, "Int64Wrapper", {val = 1})
    assert(not work:IsInteract() and state(berries) == "IdleState")

    local own = appear(1, 0, atWork(true))
    frame()
    assert(own ~= first and own.aoiComponent.InAOI and own.displayComponent.IsShow)
    assert(state(own) == "InteractState" and state(berries) == "BeingInteractedState")
    own.hpComponent.Hp = 0
    assert(not work:IsInteract() and state(berries) == "IdleState")
    appear(1, 0, atWork(true)).hpComponent.Hp = 0
    own.hpComponent.Hp = 1
    assert(not work:IsInteract() and own.stateComponent:IsIdle())

    appear(1, 0, atWork(true))
    work:Clear()
    same(state(berries), "IdleState")
end

function AnAnglerFishesUntilTheServerSaysSoOrHeWalksOff()
    local own, fishing = appear(1, 0, atWork(true)), InteractiveData()
    fishing.interactId = 1
    for _, finish in ipairs({
        function() appear(1, 0, atWork(false)) end,
        function() own.moveComponent:MoveToTargetPosition(Vector3(9, 0, 0)) frame(0.1) end,
    }) do
        own.stateComponent:ChangeState("FishingState", fishing)
        appear(1, 0, atWork(true))  -- as every summary repeats it
        same(state(own), "FishingState")
        own.stateComponent:ChangeState("FishingState", fishing)
        finish()
        same(state(own), "IdleState")
    end
end

function ARolesFightOutlastsScenesButNotTheRole()
    local battle = modules:GetModule("BattleModule")
    appear(1, 0, atWork(false))
    battle:SetAutoFight(true)
    battle:SetAttribute(141, 3)
    receive(30103, "SkillReplaceElement", {oldSkillId = 201, newSkillId = 501})
    receive(30130, "CastSwitchSkillNotify", {skill_group_id = 2, open = true})
    entities:RemoveAllActor()

    local own = appear(1, 0, atWork(false))
    receiveBytes(30009, moveNotify(0, 0, {id = 1, is_moving = true, target_pos = {x = 3}}))
    frame(0.1)
    assert(own.moveComponent.IsMoving and battle:getReplaceSkill(201) and battle:GetSkillSwitchState(201))
    WorldManager.Instance:LeaveCurrentScene()
    assert(not battle:IsAutoFight() and battle:GetAttribute(141) == 0)
    assert(not battle:getReplaceSkill(201) and not battle:GetSkillSwitchState(201))
end

function TheBodyDoesNotGoOnWithWhatIsOver()
    local own, work = hero(1), InteractiveData()
    local display, worker, story = loaded(own), own:GetComponent("ActorInteractableComponent"), own:GetComponent("PlotStateComponent")
    work.interactId = 3
    local function charge()
        receive(30012, "CastSkillNotify", {caster_id = 1, skill_id = 9001, stages = {{stage = "FillStage", main_show_id = 901}}})
    end
    local function stun() buff(own, 914) end
    local function die() own.hpComponent.Hp = 0 end
    local function pick() worker:StartInteract(work) end
    local function act() story:PlayAnimation("pick", true) end
    local function endStory() story:Clear() end
    for number, case in ipairs({
        {"idle", pick, stun}, {"idle", pick, charge}, {"idle", stun, act, endStory}, {"die", die, act, endStory}, {"die", act, die, endStory},
    }) do
        for i = 2, #case do
            case[i]()
            frame(0.1)
        end
        assert(display:GetCurrentAnimName():find(case[1]), number)
        own.hpComponent.Hp = 1
        own.buffComponent:removeBuff(914)
        own.stateComponent:ChangeState("IdleState")
    end
end

function AStunOutlastsTheAim()
    local own = hero(1)
    local display = loaded(own)
    local upper = display:GetComponentOnModel("SkeletonRenderer").tracks
    display:AimAt(Vector2(1, 0), true)
    buff(own, 914)
    display:StopAim()
    frame(0.1, 10)
    assert(upper:GetCurrent(1))
end

function AnObjectRestsInItsState()
    local chest, work = object(100902), InteractiveData()
    local display, worked = loaded(chest), chest:GetComponent("BeingInteractedComponent")
    local function animation() return display:GetComponentOnModel("SkeletonRenderer").tracks:GetCurrent(0).animation.name end
    EntityAPI.SetNpcState(chest.id, 1)
    same(animation(), "Anim_state1")
    work.interactId = 3
    worked:StartInteract(work)
    worked:StopInteract(1)
    same(animation(), "Anim_state1")

    EntityAPI.SetNpcState(chest.id, 0)
    same(animation(), "Anim_state1_0")
    work.interactId = 902
    worked:StartInteract(work)
    frame(0.1, 20)
    same(animation(), "Anim_openIdle")
    worked:StopInteract(1)
    same(animation(), "Anim_state0")

    worked:StartInteract(work)
    display:SetNpcShowId(1)
    display:SetNpcShowId(901)  -- its model comes while it is worked on
    loaded(chest)
    same(animation(), "Anim_openIdle")
    worked:StopInteract(1)
    same(animation(), "Anim_state0")
end

function AnObjectShowsTheWorkThatOutlastsItsState()
    local chest, work = object(100902), InteractiveData()
    local display, worked, story = loaded(chest), chest:GetComponent("BeingInteractedComponent"), chest:GetComponent("PlotStateComponent")
    EntityAPI.SetNpcState(chest.id, 1)
    work.interactId = 902
    worked:StartInteract(work)
    EntityAPI.SetNpcState(chest.id, 0)
    same(display:GetCurrentAnimName(), "Anim_state1_0")
    frame(0.1, 20)
    same(display:GetCurrentAnimName(), "Anim_openIdle")
    story:PlayAnimation("Anim_state1", true)
    story:Clear()
    same(display:GetCurrentAnimName(), "Anim_openIdle")
    worked:StopInteract(1)
    same(display:GetCurrentAnimName(), "Anim_state0")
end

function ARiderSitsWhereTheServerSaysLast()
    local own, bench = hero(1), object(100901)
    local display, ride = loaded(own), own:GetComponent("RideComponent")
    local seats = bench:GetComponent("VehicleComponent")
    loaded(bench)
    local function seatAfter(seconds)
        frame(0.05, seconds // 0.05)
        return (seats:GetSeat(1):IsOccupied() and 1 or 0) + (seats:GetSeat(2):IsOccupied() and 2 or 0) .. display:GetCurrentAnimName()
    end
    ride:UpdateState(bench.id, 1, true)
    for _, seat in ipairs({1, 2, 1}) do
        ride:UpdateState(0, 0, false)
        same(seatAfter(0.2):sub(2), "stand")
        ride:UpdateState(bench.id, seat, false)
        same(seatAfter(2), seat .. "swing")
    end
    ride:UpdateState(bench.id, 2, false)
    ride:UpdateState(bench.id, 1, false)
    same(seatAfter(2), "1swing")

    own.hpComponent.Hp = 0
    own.hpComponent.Hp = 1
    same(seatAfter(0.1), "1swing")
    hear(702)
    entities:RemoveEntity(bench.id)
    assert(told() == "702" and EntityAPI.CanMove(own) and own.titleComponent.IsShow)
    assert(display:GetCurrentAnimName():find("idle"))
end

function ARiderMayBeSentStraightToAnotherVehicle()
    local own, benches = hero(1), {object(100901), object(100901, 7)}
    local display, ride = loaded(own), own:GetComponent("RideComponent")
    for _, bench in ipairs(benches) do loaded(bench) end
    hear(701, 702)
    -- He rides the first, sits down on it, changes his seat, and stands up.
    for _, isAt in ipairs({function() frame(0.1, 20) end, function() frame(0.1) end,
                           function() frame(0.1, 20) ride:UpdateState(benches[1].id, 2, false) frame(0.1) end,
                           function() frame(0.1, 20) ride:UpdateState(0, 0, false) frame(0.1) end}) do
        ride:UpdateState(benches[1].id, 1, false)
        isAt()
        ride:UpdateState(benches[2].id, 2, false)
        frame(0.1, 20)
        local seat = benches[2]:GetComponent("VehicleComponent"):GetSeat(2)
        assert(seat.Passenger == own and display:GetActorRoot().parent == seat:GetTransform())
        same(told(), "701 702 701")
        for i = 1, 2 do assert(not benches[1]:GetComponent("VehicleComponent"):GetSeat(i):IsOccupied()) end
        ride:UpdateState(0, 0, false)
        frame(0.1, 20)
        told()
    end
    -- It may go as he leaves the first one for it.
    ride:UpdateState(benches[1].id, 1, true)
    listen(702, function() entities:RemoveEntity(benches[2].id) end)
    ride:UpdateState(benches[2].id, 2, false)
    assert(EntityAPI.CanMove(own))
end

function WhoIsStunnedWhileHeChangesPlaceDoesNotStayInHisLastPose()
    local rider, bench = hero(1), object(100901)
    local display, ride = loaded(rider), rider:GetComponent("RideComponent")
    loaded(bench)
    for _, step in ipairs({{bench.id, "swing"}, {0, "Anim_100_idle"}}) do
        ride:UpdateState(step[1], 1, false)
        frame(0.1)
        local stun = buff(rider, 914)
        frame(0.1, 20)
        same(display:GetCurrentAnimName(), step[2])
        stun:Complete()
        frame(0.1, 2)
    end
end

function AnEffectThatDoesNotFollowARiderIsLeftAtHisSeat()
    local rider, bench = hero(2), object(100901)
    local display = loaded(rider)
    loaded(bench)
    rider:GetComponent("RideComponent"):UpdateState(bench.id, 1, true)
    local effect = EffectResFacade.CreateEffectSync("Effect/CommonEffect/VFX_Resurrection.prefab", true)
    effect:hangEffect(display, nil, false)
    near1(effect:GetPosition().x, display:GetActorRoot().position.x)
end

function NobodyRidesOnWithoutHisVehicle()
    local bench, riders = object(100901), {hero(1), hero(2)}
    for _, rider in ipairs(riders) do
        loaded(rider)
        rider:GetComponent("RideComponent"):UpdateState(bench.id, 1, true)  -- for a moment the server has both there
    end
    loaded(bench)
    local seat = bench:GetComponent("VehicleComponent"):GetSeat(1):GetTransform()
    for _, rider in ipairs(riders) do same(rider.displayComponent:GetActorRoot().parent, seat) end
    entities:RemoveEntity(bench.id)
    for _, rider in ipairs(riders) do assert(EntityAPI.CanMove(rider)) end
end

function ARiderWhoIsSentOnSitsUntilHeHasGotOff()
    local rider, bench = hero(2), object(100901)
    local display, ride = loaded(rider), rider:GetComponent("RideComponent")
    loaded(bench)
    local function walk(x) receiveBytes(30009, moveNotify(rider.displayPosition.x, 0, {id = 2, is_moving = x ~= nil, target_pos = {x = x}})) end
    ride:UpdateState(bench.id, 1, false)
    for _, step in ipairs({
        {3, "sit"}, {nil, "sit"}, {5, "sit"}, {6, "swing", 5}, {nil, "swing"}, {9, "swing"},
        {9, "stand", 1, function() ride:UpdateState(0, 0, false) end}, {9, "Anim_100_run", 5},
    }) do
        if step[4] then step[4]() end
        walk(step[1])
        frame(0.1, step[3] or 1)
        same(display:GetCurrentAnimName(), step[2])
    end
end

function TheDeadAreCarriedIntoTheirSeatAndOut()
    local own, bench = hero(1), object(100901)
    local display, ride = loaded(own), own:GetComponent("RideComponent")
    loaded(bench)
    local function die() own.hpComponent.Hp = 0 end
    local function sit(immediately) ride:UpdateState(bench.id, 1, immediately) end
    local function leave() ride:UpdateState(0, 0, false) end
    for name, way in pairs({
        ["killed in the seat and taken out"] = {"idle", function() sit(true) die() frame(0.1) leave() end},
        ["killed while getting off"] = {"idle", function() sit(true) leave() frame(0.1) die() end},
        ["killed while sitting down"] = {"swing", function() sit(false) frame(0.1) die() end},
        ["seated after death"] = {"swing", function() die() frame(0.1) sit(false) end},
    }) do
        way[2]()
        for _ = 1, 20 do
            frame(0.1)
            assert(display:GetCurrentAnimName():find("die"), name)
        end
        own.hpComponent.Hp = 1
        assert(display:GetCurrentAnimName():find(way[1]), name)
        leave()
        frame(0.1, 20)
    end
end

function ABlowOnACorpseFellsNobody()
    local puddle = monster(30, 2001)
    loaded(puddle)
    for _ = 1, 2 do
        puddle.hpComponent.Hp = 0
        same(EffectResFacade.GetCount(), 1)
    end
end

function APetLeavesNoTargetBusy()
    local first, second = object(100101), object(100104)
    local pet = spawn(FightPetEntity, 20)
    pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = 1, interactId = 3, interactTargetId = first.id}))
    pet:ChangeInteract(3, second.id)
    assert(first.stateComponent:IsIdle() and state(second) == "BeingInteractedState")
    pet.hpComponent.Hp = 0
    assert(second.stateComponent:IsIdle())
    pet.hpComponent.Hp = 1
    pet:ChangeInteract(3, second.id)
    same(state(second), "BeingInteractedState")
    pet:ChangeInteract(3, first.id)
    entities:RemoveEntity(20)
    assert(first.stateComponent:IsIdle())

    -- One that came before its target is not counted there.
    local early, work = spawn(FightPetEntity, 21), InteractiveData()
    early:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = 1, interactId = 3, interactTargetId = 100102}))
    local late = object(100102)
    work.interactId = 3
    late:GetComponent("BeingInteractedComponent"):StartInteract(work)
    early:ChangeInteract(0, 0)
    same(state(late), "BeingInteractedState")
end

function ASpeedThatComesDuringACastHoldsAfterIt()
    local own = hero(1)
    local function cast(speed) receive(30012, "CastSkillNotify", {caster_id = 1, skill_id = 201, stages = {{stage = "CastStage", stage_last = 300, main_show_id = 1, moveCastSpeed = speed}}}) end
    cast(2)
    receiveBytes(30009, moveNotify(0, 0, {id = 1, speed = 6}))
    same(own.moveComponent.Speed, 2)
    frame(0.1, 5)
    same(own.moveComponent.Speed, 6)
end

function ACrowdComesOverSomeFramesAndTheLaterWordWaitsForIt()
    for id = 2, 200 do appear(id, 0, {role_summary = {jobId = 100}}) end
    receive(30005, "Int64Wrapper", {val = 200})
    receive(30009, "AOIMoveNotify", {id = 199, current_pos = {x = 5, y = 7}, speed = 4})
    assert(entities:GetEntity(2) and not entities:GetEntity(199))
    frame(0.02, 10)
    near(entities:GetEntity(199).displayPosition, 5, 7)
    assert(entities:GetEntity(198) and not entities:GetEntity(200))
end

function OnlyWhoHasNothingToDoIsMoody()
    local beast = monster(30, 2002)
    local display = loaded(beast)
    local function animationAfter(mood)
        receive(30101, "MonsterAiStateNotify", {uid = 30, state = mood})
        return display:GetCurrentAnimName()
    end
    same(animationAfter(3), "alert")
    beast.moveComponent:MoveToTargetPosition(Vector3(9, 0, 0))
    frame(0.1, 2)
    same(animationAfter(3), "run")
    beast.hpComponent:SetHp(0, 9)
    same(animationAfter(1), "die")
end

function AMonsterStandsAboutAsItsMoodIs()
    local beast = monster(30, 2002)
    local function turn(mood) receive(30101, "MonsterAiStateNotify", {uid = 30, state = mood}) end
    turn(3)
    local display = loaded(beast)
    same(display:GetCurrentAnimName(), "alert")
    display:SetIsInAOI(false)
    turn(2)
    display:SetIsInAOI(true)
    same(display:GetCurrentAnimName(), "show")
    local function walk(animation)
        beast.moveComponent:MoveToTargetPosition(beast.displayPosition + Vector3(1, 0, 0))
        frame(0.1, 1)
        same(display:GetCurrentAnimName(), "run")
        if type(animation) == "number" then turn(animation) else display:SetMood(animation) end
        frame(0.1, 30)
        assert(not beast.moveComponent.IsMoving)
        return display:GetCurrentAnimName()
    end
    same(walk(3), "alert")
    same(walk("sulk"), "idle")  -- which its model does not know
end

function WhoCastsAsHeIsPushedDoesNotSlide()
    local beast = monster(30, 2002)
    local display = loaded(beast)
    buff(beast, 980)
    receiveBytes(30009, moveNotify(0, 0, {id = 30, is_moving = true, target_pos = {x = 50}}))
    frame(0.1)
    same(display:GetCurrentAnimName(), "alert")
    receive(30012, "CastSkillNotify", {caster_id = 30, skill_id = 9001, stages = {{stage = "FillStage", main_show_id = 901}}})
    same(display:GetCurrentAnimName(), "run")
end

function WhoIsThrownOffHisMountStandsOnTheGround()
    SettingFacade.SetOtherPlayerEffectState(true)
    local rider = hero(2)
    local display, mount = loaded(rider), rider:GetComponent("MountComponent")
    mount:UpdateMount(1)
    buff(rider, 914)
    assert(state(rider) == "BuffAnimationState" and display:GetCurrentAnimName() == "Anim_100_mountIdle")
    rider.moveComponent:MoveToTargetPosition(Vector3(9, 0, 0))  -- he is pushed
    frame()
    mount:UpdateMount(0)
    same(display:GetCurrentAnimName(), "Anim_100_idle")
    display:resumeCurrentAnimation()
    same(display:GetCurrentAnimName(), "Anim_100_idle")
end
