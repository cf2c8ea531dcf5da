-- Fixture: PlayTest

local battle, paths = modules:GetModule("BattleModule"), modules:GetModule("AutoPathModule")
local FOE, LEADER = 2, 3

local function at(x, z) return Vector3(x, 0, z) end

-- The own player, with a monster, a leader and something to sit in far away.
local function begin()
    local own, foe = spawn(PlayerRoleEntity, 1), spawn(MonsterEntity, FOE, 40, 0)
    foe:initMonsterSummary(message("AOINpcSummary", {static_id = 2001}))
    own.forceId, foe.forceId = 1, 2
    spawn(RoleEntity, LEADER, 0, 40)
    return own
end

local function buff(own, element) own.buffComponent:addBuff(message("SkillElement", {buff_id = 1, element_id = element})) end

-- Each sends him off. The word that its caller shall hear when somebody else ends it.
local walks = {
    aPoint = {function(own) own.masterMoveComponent:moveToTarget(at(-40, 0), false) end, ""},
    aPath = {function() EntityAPI.MasterAutoPathToTarget(at(-40, 0), tell, true) end, "2"},
    aJourney = {function() EntityAPI.AutoMove(at(-40, 0), 0, tell) end, "2"},
    aPursuit = {function() battle:MoveToCastSkill(101, Vector3(), FOE) end, ""},
    aLeader = {function() paths:FollowTarget(LEADER) end, ""},
}

function WhoeverHoldsHimEndsHisWalk()
    local own = begin()
    local function unbuff() own.buffComponent:removeBuff(1) end
    local holds = {  -- and what lets him go
        root = {function() buff(own, 901) end, unbuff},
        freeze = {function() buff(own, 907) end, unbuff},
        throw = {function() buff(own, 908) end, unbuff},
        ban = {function() EntityAPI.ForbidOperation(true) end, function() EntityAPI.ForbidOperation(false) end},
        forbidding = {EntityAPI.MasterForbidMove, EntityAPI.MasterResumeMove},
        death = {function() own.hpComponent:SetHp(0, 9) end, function()
            own.hpComponent:SetHp(9, 9)
            own.hpComponent:Revive()
        end},
        request = {function() battle:RequestCastSkill(601, Vector3(), 0, 0) end, function() battle:OnSkillCastResponse(0, nil) end},
        cast = {function()
            battle:OnCastSkillNotify(message("CastSkillNotify", {caster_id = 1, skill_id = 601, stages = {{stage = "SingStage", stage_last = 90000, main_show_id = 1}}}))
        end, function() battle:OnSkillInteruptNotify(message("SkillInterruptNotify", {id = 1})) end},
    }
    for what, walk in pairs(walks) do
        for how, hold in pairs(holds) do
            local case = what .. ", " .. how
            walk[1](own)
            frame(0.1, 4)
            assert(own.moveComponent.IsMoving, case)
            hold[1]()
            assert(not own.moveComponent.IsMoving and not EntityAPI.CanMove(own), case)
            assert(not paths.IsAutoPath and not own.autoPathComponent.IsAutoPath, case)
            local place = own.displayPosition
            frame(0.1, 5)
            near(own.displayPosition, place.x, place.z)
            assert(told() == walk[2], case)

            paths:StopFollow()
            hold[2]()
            assert(EntityAPI.CanMove(own) and EntityAPI.MasterMove(at(0, 1), false), case)
            own.moveComponent:TransferToPosition(at(0, 0))
        end
    end
end

function AJumpEndsAWalk()
    local own = begin()
    for what, walk in pairs(walks) do
        walk[1](own)
        frame(0.1, 4)
        own.moveComponent:TransferToPosition(at(0, 0))
        assert(not own.moveComponent.IsMoving and told() == walk[2], what)
        paths:StopFollow()
        frame(0.1, 2)
        near(own.displayPosition, 0, 0)
    end
end

function ANewErrandEndsTheOldOne()
    local own = begin()
    for before, walk in pairs(walks) do
        for after, nextWalk in pairs({
            journey = function() EntityAPI.AutoMove(at(0, -2), 0, function(code) tell("new" .. code) end) end,
            path = function() EntityAPI.MasterAutoPathToTarget(at(0, -2), function(code) tell("new" .. code) end, true) end,
        }) do
            walk[1](own)
            frame(0.1, 4)
            paths:StopFollow()
            nextWalk()
            frame(0.1, 60)
            same(told(), walk[2] == "" and "new0" or walk[2] .. " new0")
            near(own.displayPosition, 0, -2)
            assert(not battle:IsPreCastSkill() and not paths.IsAutoPath, before .. ", then " .. after)
            own.moveComponent:TransferToPosition(at(0, 0))
        end
    end
end

function StopRequestsSpareAPursuitInItsFirstMoments()
    local own = begin()
    TimeUtil.UpdateServerTime(1000000)
    walks.aPursuit[1](own)
    frame(0.1, 3)
    EntityAPI.MasterStopMove(false)
    EntityAPI.StopAutoPath(true)
    assert(not EntityAPI.MasterMove(at(-1, 0), true) and own.moveComponent.IsMoving)
    TimeUtil.UpdateServerTime(1000600)
    assert(EntityAPI.MasterMove(at(-1, 0), true) and not paths.IsAutoPath)
end

function APursuitEndsWhereTheWayDoes()
    ground('[{"vertices": [[-9, -9], [9, -9], [9, 9], [-9, 9]], "nodes": [[0, 1, 2, 3]]}]')
    local own = begin()
    walks.aPursuit[1](own)
    frame(0.1, 40)
    assert(not paths.IsAutoPath)
    entities:GetEntity(FOE).moveComponent:TransferToPosition(at(40, 5))
    frame(0.1, 5)
    near(own.displayPosition, 9, 0)
end

-- As the stick does it: in every frame, before the entities tick.
local function steer(seconds, count)
    for _ = 1, count do
        TimeUtil.UpdateServerTime(TimeUtil.GetServerTms() + 100)
        TimeFacade.CallFrameLater(function() EntityAPI.MasterMove(at(1, 0), true) end)
        frame(seconds)
    end
end

function TheStickMovesHimInSlowFramesToo()
    local own = begin()
    steer(0.1, 10)
    assert(own.displayPosition.x > 3, tostring(own.displayPosition))
end

function WhoIsHeldInTheMiddleOfAStepStands()
    local own, place = begin(), nil
    listen(315, function()
        if place or own.displayPosition.x < 1 then return end
        place = own.displayPosition.x
        EntityAPI.ForbidOperation(true)
    end)
    own.masterMoveComponent:moveToTarget(at(9, 0), false)
    frame(0.1, 2)
    steer(0.1, 10)
    near(own.displayPosition, place, 0)
    assert(not own.moveComponent.IsMoving)
end

function FollowingOutlastsOtherErrandsButNotTheRole()
    local own = begin()
    paths:FollowTarget(LEADER)
    frame(0.1, 3)
    EntityAPI.MasterAutoPathToTarget(at(0, -1), tell, true)
    frame(0.1, 12)
    same(told(), "0")
    frame(0.1, 3)
    assert(own.followComponent.isAutoFollow and own.moveComponent.IsMoving and own.displayPosition.z > -1)

    paths:StopFollow()
    assert(not own.moveComponent.IsMoving and not paths.IsAutoPath)

    paths:FollowTarget(LEADER)
    EntityAPI.ForbidOperation(true)
    WorldManager.Instance:LeaveCurrentScene()
    assert(paths:GetFollowTarget() == 0 and not GameInputManager.Instance.ForbidOperation)
end

function ABanHoldsTheNextBodyToo()
    begin()
    EntityAPI.ForbidOperation(true)
    entities:RemoveEntity(1)
    local own = spawn(PlayerRoleEntity, 1)
    assert(not EntityAPI.CanMove(own) and not EntityAPI.MasterMove(at(1, 0), true))
    EntityAPI.ForbidOperation(false)
    assert(EntityAPI.CanMove(own))
end

function ASilentServerHoldsNobodyForLong()
    local own = begin()
    hear(710)
    battle:RequestCastSkill(601, Vector3(), 0, 0)
    frame(0.1, 15)
    assert(not EntityAPI.CanMove(own) and told() == "")
    frame(0.1, 10)
    assert(EntityAPI.CanMove(own) and told() == "710")
end

function ARefusedChangeOfLineEndsTheWayThere()
    begin()
    EntityAPI.AutoMove(at(5, 0), 2, tell)
    for _, refused in ipairs({{101, ""}, {401, "2"}}) do
        receive(30014, "CastSkillFailedResponse", {skill_id = refused[1], reason = 4016})
        assert(told() == refused[2] and paths.IsAutoPath == (refused[2] == ""))
    end
end

function WhoComesAnewFindsNoMarkers()
    begin()
    walks.aJourney[1]()
    framesUntil(function() return #named("PathItem") > 0 end)
    entities:RemoveEntity(1)
    spawn(PlayerRoleEntity, 1)
    GlobalEventListener.DispatchEvent(207)
    same(#named("PathItem"), 0)
end

function TheDeadStayWhereTheyFell()
    local monster = spawn(MonsterEntity, 5)
    monster.moveComponent:MoveToTargetPosition(at(9, 0))
    frame(0.1, 3)
    monster.hpComponent:SetHp(0, 9)
    local place = monster.displayPosition
    monster.moveComponent:SyncMoveData(moveNotify(place.x, 0, {is_moving = true, target_pos = {x = 9, y = 0}}))
    frame(0.1, 5)
    near(monster.displayPosition, place.x, 0)
    assert(not monster.moveComponent.IsMoving)
end
