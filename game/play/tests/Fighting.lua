-- Fixture: PlayTest

-- Skills of the sample: 101 attacks at 1.2, 201 is the bolt (moves, global cooldown), 501 the area, 601 the
-- buff. Monsters: 2001 is a plain one, 2002 a boss. Without a line, requests show only in the pre-cast flag.
battle, buffs = modules:GetModule("BattleModule"), modules:GetModule("BuffModule")
selector = modules:GetModule("SelectorModule")
now = TimeUtil.GetServerTms
TimeUtil.UpdateServerTime(1000000)

function pass(milliseconds) frame(milliseconds / 1000) end
function put(entity, x, z) entity.moveComponent:TransferToPosition(Vector3(x, 0, z)) end
function player()
    local own = spawn(PlayerRoleEntity, 1)
    own.forceId = 1
    return own
end
function monster(id, x, row)
    local foe = spawn(MonsterEntity, id, x, 0)
    foe:initMonsterSummary(message("AOINpcSummary", {static_id = row or 2001}))
    foe.forceId = 2
    return foe
end
function state(entity) return entity.stateComponent.m_StateMachine:GetCurrentStateName() end
function stage(name, last, more)
    more = more or {}
    more.stage, more.stage_last, more.main_show_id = name .. "Stage", last, 1
    return more
end
function cast(id, skill, ...)
    battle:OnCastSkillNotify(message("CastSkillNotify", {caster_id = id, skill_id = skill, start_time = now(), stages = {...}}))
end
function element(target, ...)
    battle:OnSkillElementNotify(message("SkillElementNotify", {target_id = target, elements = {...}}))
end
-- Whether a request has gone out since the last call; it is answered.
function asked()
    local isWaiting = battle:IsPreCastSkill()
    battle:OnSkillCastResponse(0, nil)
    return isWaiting
end

function StagesLastAsLongAsTheServerSays()
    local own = player()
    hear(401, 402)
    cast(1, 601, stage("Sing", 800), stage("No", 100), stage("Channel", 5000), stage("Cast", 0))
    for _, step in ipairs({{790, "SingState"}, {20, "ChannelState"}, {1990, "ChannelState"}, {20, "CastState"}}) do
        pass(step[1])
        same(state(own), step[2])
    end
    frame(0.3, 20)
    assert(battle:IsCastingSkill() and not EntityAPI.CanMove(own))
    battle:OnSkillStageCompleteNotify(message("SkillStageCompleteNotify", {id = 1}))
    frame()
    assert(state(own) == "IdleState" and not battle:IsCastingSkill() and own.skillComponent:isInBattleState())
    same(told(), "401 402 401 402 401 402")

    cast(1, 601, stage("Sing", 800), stage("Cast", 800))
    battle:OnSkillStageCompleteNotify(message("SkillStageCompleteNotify", {id = 1}))
    assert(logged():find('stage:{"stage":"SingStage","stageLast":800,', 1, true))
    fails("SkillStageCompleteNotify or its bytes expected, got table", function() battle:OnSkillStageCompleteNotify({id = 1}) end)
    for _, interrupt in ipairs({
        function() battle:OnSkillInteruptNotify(message("SkillInterruptNotify", {id = 1})) end,
        function() own.skillComponent:InterruptSkill() end,
    }) do
        interrupt()
        frame(0.3, 5)
        same(state(own), "IdleState")
        cast(1, 601, stage("Sing", 800))
    end
end

function MovingBreaksOffOrGoesAlong()
    local own = player()
    cast(1, 601, stage("Cast", 900, {canBeInterruptedTime = 300}))
    pass(200)
    assert(not EntityAPI.CanMove(own) and state(own) == "CastState")
    pass(110)
    element(1, {element_id = 901, buff_id = 7})
    assert(not EntityAPI.CanMove(own) and state(own) == "CastState", "who is held breaks nothing off")
    buffs:removeBuff(1, 7)
    assert(EntityAPI.CanMove(own) and state(own) == "IdleState")

    cast(1, 201, stage("Cast", 300, {moveCastSpeed = 2}))
    cast(1, 201, stage("Cast", 300, {moveCastSpeed = 1}))
    assert(EntityAPI.CanMove(own) and own.moveComponent.Speed == 1 and battle:IsCastingSkill())
    pass(310)
    same(own.moveComponent.Speed, 4)
end

function ARequestLeavesTheRunningCastItsRules()
    local own = player()
    for running, wanted in pairs({[201] = 601, [601] = 201}) do
        cast(1, running, stage("Cast", 300, {moveCastSpeed = 2}))
        battle:RequestCastSkill(wanted, Vector3(), 0, 0)
        assert(not EntityAPI.CanMove(own), "one of the two forbids it")
        battle:OnCastSkillFailedResponse(message("CastSkillFailedResponse", {skill_id = wanted, reason = 4016}))
        same(EntityAPI.CanMove(own), running == 201)
        pass(310)
    end
end

function WhoMayNotTurnRunsBackwards()
    local own = player()
    local display = own.displayComponent
    own:initRoleSummary(message("AOIRoleSummary", {gender = 1, jobId = 100, playerModel = {fashion = {1, 2}}}))
    display:SetIsInAOI(true)
    local actor = display:GetActorRoot().object:GetComponent("Actor")
    framesUntil(function() return actor:getAvatarObject() ~= nil end)
    local figure = actor:GetComponentOnModel("SkeletonRenderer")
    local function steer(x, facing, isBackwards)
        EntityAPI.MasterMove(Vector3(x, 0, 0), true)
        frame(0.1, 2)
        same(display:GetFacingDir(), facing)
        same(figure.tracks:GetCurrent(0).reverse, isBackwards)
    end
    steer(1, FacingDir.Right, false)
    cast(1, 9001, stage("Cast", 300, {moveCastSpeed = 2}))
    steer(-1, FacingDir.Right, true)
    frame(0.1, 2)
    steer(-1, FacingDir.Left, false)
end

function AChargeIsLetGoOfOnceAtItsLimit()
    local own = player()
    own:ShowIndicator(9001)
    own:SetIndicatorDirectionOrAim(Vector2(-1, 0), true)
    -- Letting go turns the player to the aim.
    local function isLetGo()
        local hasTurned = own.moveComponent.displayDirection.x < 0
        own.moveComponent:changeDisplayDirection(Vector3(1, 0, 0))
        return hasTurned
    end
    for _, isAuto in ipairs({false, true}) do
        battle:SetAutoFight(isAuto)
        cast(1, 9001, stage("Fill", 0, {moveCastSpeed = 2}))
        pass(290)
        assert(not isLetGo() and own.skillComponent:IsLockDirection())
        pass(20)
        same(isLetGo(), not isAuto)
        pass(20)
        assert(not isLetGo())
    end
end

function APushCarriesByTheServersClock()
    local own = player()
    local function push(x) battle:OnPosChangeNotify(message("PosChangeNotify", {entity_id = 1, add_show_id = 101, target_x = x})) end
    push(5)
    pass(100)
    assert(math.abs(own.displayPosition.x - 2) < 0.05 and not EntityAPI.CanMove(own))
    TimeUtil.UpdateServerTime(now() - 500)
    frame()
    assert(math.abs(own.displayPosition.x - 2) < 0.05)
    pass(200)
    near(own.displayPosition, 5, 0)
    assert(EntityAPI.CanMove(own))
    own.skillComponent:startPosTransfer(message("PosChangeNotify", {entity_id = 1, add_show_id = 101, target_x = 5, speed = 5}))
    assert(not EntityAPI.CanMove(own))
    pass(1000)

    element(1, {element_id = 961, bin = message("PosChangeElement", {target_pos = {x = 5, y = 1}, speed = 0})})
    assert(logged():find("PosTransfer Speed Error:0"))
    pass(100)
    near(own.displayPosition, 5, 1)

    for _, case in ipairs({{911, 5}, {912, 40}, {101, 40}}) do  -- the last kind keeps the speed of the one before
        put(own, 0, 0)
        battle:OnPosChangeNotify(message("PosChangeNotify", {entity_id = 1, add_show_id = case[1], speed = 5, target_x = 50}))
        pass(100)
        assert(math.abs(own.displayPosition.x - case[2] / 10) < 0.1, case[1])
    end
end

function AfterAPushOneGoesWhereTheServerHasSentHim()
    player()
    local foe = monster(2, 0)
    for _, case in ipairs({{true, 5}, {false, 8}}) do
        put(foe, 6, 0)
        receive(30102, "PosChangeNotify", {entity_id = 2, add_show_id = 911, speed = 10, target_x = 8})
        pass(100)
        receiveBytes(30009, moveNotify(8, 0, {id = 2, is_moving = case[1], target_pos = {x = 5, y = 0}}))
        receive(30009, "AOIMoveNotify", {id = 2})  -- without a position it says nothing
        pass(50)
        assert(foe.displayPosition.x > 7)
        frame(0.1, 12)
        near(foe.displayPosition, case[2], 0)
    end
end

function AnEchoFromBeforeAPushDoesNotTakeHimBack()
    local own = player()
    own.masterMoveComponent:SendMoveToServer(Vector3(2, 0, 0))
    receive(30102, "PosChangeNotify", {entity_id = 1, add_show_id = 911, speed = 40, target_x = 8})
    pass(150)
    receiveBytes(30009, moveNotify(0, 0, {id = 1, moveSequence = 1}))
    assert(own.displayPosition.x > 5)
    frame(0.05, 10)
    near(own.displayPosition, 8, 0)
end

function OneMayBeKnockedUpAndAwayAtOnce()
    player()
    local foe = monster(2, 0)
    element(2, {element_id = 908, buff_id = 7}, {element_id = 961, bin = message("PosChangeElement", {target_pos = {x = 8}, speed = 10})})
    frame(0.1, 5)
    assert(foe.moveComponent.FlyHeight > 0.5 and foe.displayPosition.x < 6)
end

function CooldownsAndChargePoints()
    player()
    hearOf(battle, 1001, 1002, 1003)
    battle:addSkillCdTime(501, now() + 300, 300)
    assert(battle:getSkillCdTime(501) == 300 and battle:GetSkillCdDataByGroup(5).last == 300)
    battle:addSkillCdTime(501, now() + (1 << 40), 300)
    same(battle:getSkillCdTime(501), (1 << 31) - 1)
    battle:addSkillCdTime(501, 0, 0)
    battle:addSkillGroupCdTime(6, 0, 0)
    assert(battle:GetSkillCdData(601) and not battle:isSkillInCd(601) and not battle:GetSkillCdData(501))
    battle:setChargePointData(701, 1, 5)
    battle:updateChargePointData(701, 2, 6)
    same(battle:getChargePointData(701).point, 2)

    cast(1, 201)
    assert(battle:isSkillInCd(201) and battle:isSkillInCd(501) and not battle:isSkillInCd(601))
    frame(0.26, 2)
    assert(not battle:isSkillInCd(201))
    battle:setGlobalCD(201, now() + 3600000)
    assert(not battle:isSkillInCd(201), "a cast that is dated an hour ahead holds the player back")
    same(told(), "1003: 1003: 1003 1002:")
end

function AnEarlyPressWaitsHalfASecond()
    player()
    for _, case in ipairs({{300, true}, {700, false}}) do
        cast(1, 601, stage("Cast", case[1]))
        assert(not battle:RequestCastSkill(501) and not asked())
        frame(0.1, 8)
        same(asked(), case[2])
        frame(0.1, 3)
        assert(not asked())
    end
    -- So does one before the last has its answer, from which the skill cools down.
    assert(battle:RequestCastSkill(501) and not battle:RequestCastSkill(501) and asked())
    frame()
    assert(asked())
    EntityAPI.ForbidOperation(true)
    assert(battle:RequestCastSkill(501) and not asked())
    EntityAPI.ForbidOperation(false)
end

function APursuitCastsOnce()
    local own, far, close = player(), monster(2, 7), monster(3, -30)
    local function pursue() battle:MoveToCastSkill(101, Vector3(), 2) end
    local function requests()
        local count = 0
        for _ = 1, 60 do
            frame(0.1)
            if asked() then count = count + 1 end
        end
        return count
    end

    pursue()
    frame(0.1, 2)
    EntityAPI.MasterStopMove(false)
    assert(not EntityAPI.MasterMove(Vector3(-1, 0, 0), true) and selector:GetSelectedEntity() == far)
    put(far, 7, 3)
    assert(requests() == 1 and own.displayPosition.z > 1)

    put(far, 0, 0)
    pursue()
    put(close, own.displayPosition.x, own.displayPosition.z)
    battle:MoveToCastSkill(101, Vector3(), 3)
    assert(asked() and requests() == 0)

    for _, ending in ipairs({
        function() frame(0.1, 6) EntityAPI.MasterMove(Vector3(0, 0, 0.1), true) end,
        function() entities:RemoveEntity(2) end,
    }) do
        put(own, 12, 0)
        pursue()
        ending()
        assert(requests() == 0 and own.displayPosition.x > 8 and not own.moveComponent.IsMoving)
    end
end

function WhoStrikesOnTurnsToTheNextWhenOneFalls()
    local own, first, second = player(), monster(2, 1), monster(3, -1.1)
    entities.gridContainer:UpdateGrid(own)
    own:ShowIndicator(101)
    first.hpComponent:SetHp(0, 9)
    assert(battle:RequestCastSkill(101) and asked() and selector:GetSelectedEntity() == second)
end

function ASkillGoesToTheDeadOnlyIfItIsMeantForThem()
    local own, foe = player(), monster(2, 6)
    entities.gridContainer:UpdateGrid(own)
    local forTheDead, forTheLiving = 9201, 9301  -- the second does without a target
    own:ShowIndicator(forTheDead)
    assert(not battle:RequestCastSkill(forTheDead))
    own:ShowIndicator(forTheLiving)
    foe.hpComponent:SetHp(0, 9)
    assert(battle:RequestCastSkill(forTheLiving) and asked())

    own:ShowIndicator(forTheDead)
    assert(battle:RequestCastSkill(forTheDead) and not asked())
    frame(0.1, 20)
    assert(asked() and own.displayPosition.x > 3)
    put(own, 0, 0)
    battle:RequestCastSkill(forTheDead)
    frame(0.1, 6)
    foe.hpComponent:SetHp(9, 9)
    frame(0.1, 20)
    assert(not asked() and own.displayPosition.x < 4)
end

function EitherSideMayDieOrLeaveAtAnyPoint()
    local function shoot(from, to)
        receive(30031, "CreateBulletNotify", {add_show_id = 1, start_id = from, target_id = to, speed = 5})
    end
    local doings = {
        flies = function() shoot(1, 2) frame() end,
        loads = function() shoot(2, 1) end,
        pursues = function() battle:MoveToCastSkill(101, Vector3(), 2) frame() end,
        aims = function(own)
            own:ShowIndicator(201)
            own:SetIndicatorDirectionOrAim(Vector2(0.9, 0), true)
            frame()
            same(#named("Selector_Target"), 1)
        end,
        queues = function()
            cast(1, 601, stage("Cast", 200))
            battle:AddCastQueueSkill(201, Vector3(), Vector3(), 2)
        end,
    }
    local fates = {
        dies = function(entity) entity.hpComponent:SetHp(0, 9) end,
        leaves = function(entity) entities:RemoveEntity(entity.id) end,
    }
    for doing, begin in pairs(doings) do
        for fate, strike in pairs(fates) do
            for victim = 1, 2 do
                local own, foe = player(), monster(2, 6)
                for _, fighter in ipairs({own, foe}) do fighter.displayComponent:SetIsInAOI(true) end
                entities.gridContainer:UpdateGrid(own)
                begin(own)
                strike(entities:GetEntity(victim))
                frame(0.1, 20)
                local case = table.concat({doing, victim, fate}, " ")
                assert(not asked() and not own.moveComponent.IsMoving, case)
                assert(victim == 1 or #named("Selector_Target") == 0, case)
                framesUntil(function() return BulletManager.GetCount() == 0 end)
                selector:Clear()
                entities:RemoveAllActor()
            end
        end
    end
end

function WhomTheGamePicks()
    local own, row = player(), ConfigFacade.getTables.SkillIndicatorCTable:getByID(2)
    local skill = ConfigFacade.getTables.SkillCTable:getByID(2)
    local small, boss, distant = monster(2, 2), monster(3, 5, 2002), monster(4, -9)
    entities.gridContainer:UpdateGrid(own)
    local function picked() return FightUtil.GetAutoSearchTarget(own, row, skill) end
    same(picked(), boss)
    same(FightUtil.getNearestMonster(), small)
    same(FightUtil.getNearestTargetAtPosition(own, Vector3(0.1, 0, 0), row), small)
    same(FightUtil.getNearestTargetAtPosition(own, Vector3(-0.1, 0, 0), row), nil)
    element(3, {element_id = 932, buff_id = 7})
    same(picked(), small)
    selector:SetSelectedEntity(distant)
    same(picked(), distant)
    selector:Clear()
    small.hpComponent:SetHp(0, 9)
    assert(picked() == distant and not FightUtil.GetIndicatorDefaultTarget(own, row))
    assert(FightUtil.IsSkillTargetType(small, {2}, 1) and not FightUtil.IsSkillTargetType(distant, {0, 1}, 2))

    local groups = XDataList()
    FightUtil.GetNearestMonsterList(9, groups)
    same(groups:IndexOf(2001) + groups:IndexOf(2002), 1)
end

function ElementsChangeTheOwnPlayer()
    player()
    hearOf(battle, 1004, 1005)
    hearOf(buffs, 2003)
    local function swap(new) return {element_id = 954, bin = message("SkillReplaceElement", {oldSkillId = 201, newSkillId = new})} end
    element(1, swap(501), swap(601), {element_id = 962, buff_id = 5})
    assert(logged():find("replaced already") and battle:getReplaceSkill(201).NewSkillId == 501)
    assert(battle:IsForbidCastSkill(201) and not battle:IsForbidCastSkill(101))
    element(1, swap(-1))
    buffs:removeBuff(1, 6)
    buffs:removeBuff(1, 5)
    battle:OnCastSwitchSkillNotify(message("CastSwitchSkillNotify", {skill_group_id = 2, open = true}))
    assert(not battle:getReplaceSkill(201) and not battle:IsForbidCastSkill(201) and battle:GetSkillSwitchState(201))
    same(told(), "1004: 2003:5 1004: 2003:5 1005")

    battle:OnBattleAttrNotify(message("BattleAttrNotify", {attributes = {[1] = 7, [2] = 2500, [3] = 150000, [99] = 1}}))
    assert(logged():find("Id:99"))
    for id, value in pairs({7, 2.5, 1.5, [99] = 0}) do assert(math.abs(battle:GetAttribute(id) - value) < 1e-5) end
    for _, case in ipairs({{101, 4001, false}, {201, 4001, true}, {201, 4016, false}, {101, 4004, true}}) do
        same(battle:needShowSkillFailTip(message("CastSkillFailedResponse", {skill_id = case[1], reason = case[2]})), case[3])
    end
end

function BetweenTwoScenesNothingHappens()
    player()
    cast(1, 601, stage("Cast", 900))
    battle:RequestCastSkill(501)
    entities:RemoveAllActor()
    frame()
    battle:OnCastSkillFailedResponse(message("CastSkillFailedResponse", {skill_id = 201, reason = 4001}))
    battle:SetAutoFight(false)
    battle:StopFillCast()
    WorldManager.Instance:ChangeLine(2)
    assert(not (battle:RequestCastSkill(101) or battle:RequestCapturePetSkill(301) or asked() or battle:IsCastingSkill()))
    assert(not (battle:IsForbidCastSkill(101) or buffs:getMasterBuffComponent() or FightUtil.getNearestMonster()))
end

function ABadMessageCostsOnlyItself()
    local own, nan, one = player(), 0 / 0, {stage("Cast", 100)}
    spawn(DynamicEntity, 2)
    own.displayComponent:SetIsInAOI(true)
    local function details(id, type, bin) return {effect = {{target_id = id, type = type, bin = bin}}} end
    local cooling = message("SkillCDNotify", {skillId = 7, endTime = 1})
    for number, case in ipairs({
        {30012, "CastSkillNotify", {caster_id = 2, skill_id = 101, stages = one}},
        {30012, "CastSkillNotify", {caster_id = 1, skill_id = 7, stages = one}, "row"},
        {30012, "CastSkillNotify", {caster_id = 1, skill_id = 101, stages = one, target_x = nan}, "finite"},
        {30012, "CastSkillNotify", {caster_id = 1, skill_id = 201, stages = {stage("Cast", 9, {moveCastSpeed = 1 / 0})}}, "finite"},
        {30014, "CastSkillFailedResponse", {skill_id = 7, reason = 4001}, "Id:7"},
        {30016, "SkillInterruptNotify", {id = 2}},
        {30113, "SkillStageCompleteNotify", {id = 2}},
        {30113, "SkillStageCompleteNotify", {id = 1, target_y = nan}, "finite"},
        {30102, "PosChangeNotify", {entity_id = 2, add_show_id = 101}},
        {30102, "PosChangeNotify", {entity_id = 1, add_show_id = 777, target_x = 9}, "add-show"},
        {30102, "PosChangeNotify", {entity_id = 1, add_show_id = 101, target_x = nan}, "finite"},
        {30026, "SkillElementNotify", {target_id = 2, elements = {{element_id = 961}, {element_id = 952}, {element_id = 962, buff_id = 1}, {element_id = 7}}}, "Id:7"},
        {30026, "SkillElementNotify", {target_id = 1, elements = {{element_id = 961, bin = "\255"}}}, "PosChangeElement"},
        {30026, "SkillElementNotify", {target_id = 1, elements = {{element_id = 952, bin = "\255"}}}, "SpChangeElement"},
        {30034, "BuffRemoveNotify", {target_id = 2, buff_id = 1}},
        {30013, "SkillAddShowNotify", {add_show_id = 8, source_id = 1, start_x = nan}, "finite"},
        {30013, "SkillAddShowNotify", {add_show_id = 777}, "add-show"},
        {30031, "CreateBulletNotify", {add_show_id = 1, start_id = 1, speed = nan}, "finite"},
        {30031, "CreateBulletNotify", {add_show_id = 927, start_id = 2, target_id = 2, speed = 1, buff_id = 1}},
        {30032, "EndBulletNotify", {bullet_id = 77}},
        {30033, "AoiTrapStatusChangeNotify", {uid = 2, status = 1}},
        {30129, "ReboundLineNotify", {add_show_id = 777, owner_id = 1}, "Id:777"},
        {30129, "ReboundLineNotify", {add_show_id = 101, owner_id = 1}, "a cell that has 0"},
        {30129, "ReboundLineNotify", {add_show_id = 926, owner_id = 1, start_x = nan}, "finite"},
        {30103, "SkillReplaceElement", {oldSkillId = 7, newSkillId = -1}},
        {30127, "BattleAttrNotify", {attributes = {[777] = 1}}, "Id:777"},
        {30130, "CastSwitchSkillNotify", {skill_group_id = 777}},
        {30017, "EmptyEffectNotify", details(1, 0, "\255"), "DamageActionNotify"},
        {30017, "EmptyEffectNotify", details(1, 5, cooling), "row"},
        {41712, "PetCatchNotify", {petUid = 2, catchResult = true, skillId = 301}},
    }) do
        receive(table.unpack(case, 1, 3))
        local complaint = logged():gsub("\n  at [^\n]*", "")
        assert(case[4] and complaint:find(case[4], 1, true) or not case[4] and complaint == "", number .. ": " .. complaint)
        receiveBytes(case[1], "\255")
        assert(logged():find(case[2]), number)
        frame()
        near(own.displayPosition, 0, 0)
        assert(EntityAPI.CanMove(own) and not battle:IsCastingSkill() and own.moveComponent.Speed == 4)
        receive(30127, "BattleAttrNotify", {attributes = {[1] = number}})
        same(battle:GetAttribute(1), number)
    end
end
