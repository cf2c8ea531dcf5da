-- Fixture: PlayTest

function AWalkIsAnnouncedAndEndsOnItsTarget()
    local own, other = spawn(PlayerRoleEntity, 1), spawn(RoleEntity, 2)
    hear(300, 310, 311, 315, 316, 317, 318)
    own.moveComponent:MoveToTargetPosition(Vector3(1, 0, 0))
    assert(not own.moveComponent.IsMoving)
    frame(0.2)
    near(own.displayPosition, 0.8, 0)
    same(told(), "300 315 310 316")
    frame(0.2)
    same(own.displayPosition, Vector3(1, 0, 0))
    same(told(), "300 315 311 317")

    own.moveComponent:TransferToPosition(Vector3(5, 3, 7))
    other.moveComponent:TransferToPosition(Vector3(5, 3, 7))
    assert(own.displayPosition == Vector3(5, 0, 7) and own.moveComponent.FlyHeight == 3)
    same(told(), "318")

    entities:RemoveEntity(1)
    own:getMoveSubject():dispatchMoving(own)
    same(told(), "")
end

function TheNextPointGoesOnWithoutAnEnd()
    local move = spawn(RoleEntity, 2).moveComponent
    local points = {Vector3(2, 0, 0)}
    move:SetMoveToNextPointFunc(function()
        local point = table.remove(points)
        if point then move:MoveToTargetPosition(point) end
        return point ~= nil
    end)
    hear(310, 311)
    move:MoveToTargetPosition(Vector3(1, 0, 0))
    frame(0.1, 8)
    same(told(), "310 311")
    near(move.displayPosition, 2, 0)
end

function AListenerMayStopOrTurnItInMidStep()
    local move = spawn(RoleEntity, 2).moveComponent
    local order = function() move:StopMove() end
    listen(300, function()
        local now = order
        order = nil
        if now then now() end
    end)
    move:MoveToTargetPosition(Vector3(9, 0, 0))
    frame(0.1, 2)
    assert(not move.IsMoving)

    order = function() move:MoveToTargetPosition(Vector3(3, 0, 0)) end
    move:MoveToTargetPosition(Vector3(0.5, 0, 0))
    frame(0.1, 9)
    near(move.displayPosition, 3, 0)
end

function TheServersWordSnapsStopsOrLeads()
    local east = {x = 1, y = 0}
    for id, case in ipairs({  -- the server's x and more; where it is at once, and in the end
        {4.04, {}, 4.04, 4.04},
        {3.96, {}, 0, 0},
        {0.4, {dir = east}, 0, 0},
        {0.6, {dir = east}, 0, 0.6},
        {-2, {dir = east}, 0, 0},
        {1, {is_moving = true, target_pos = {x = 2, y = 0}}, 0, 2},
        {1, {is_moving = true, dir = east}, 0, 0},
        {0, {attraction_speed = 1, attraction_center = {x = 1, y = 0}}, 0, 1},
    }) do
        local move = spawn(RoleEntity, id + 1).moveComponent
        move:SyncMoveData(moveNotify(case[1], 0, case[2]))
        near(move.displayPosition, case[3], 0)
        frame(0.1, 6)
        near(move.displayPosition, case[4], 0)
    end
    local move = entities:GetEntity(2).moveComponent
    move:SyncMoveData(message("AOIMoveNotify", {speed = 1}))
    same(move.Speed, 4)
    fails("AOIMoveNotify", move.SyncMoveData, move, nil)
end

function AnEchoIsMadeUpInTwentySteps()
    local own = spawn(PlayerRoleEntity, 1)
    local move, requests = own.moveComponent, own.masterMoveComponent
    for _ = 1, 6 do requests:moveToTarget(Vector3(0, 0, 10000), false) end
    move:SyncMoveData(moveNotify(2, 1, {moveSequence = 5, is_moving = true, target_pos = {x = -50, y = 0}}))
    frame(0.01)
    near(own.displayPosition, 0.1, 0.05 + 0.04)
    frame(0.01, 24)
    near(own.displayPosition, 2, 1 + 1)

    near(requests:GetPositionDifference(moveNotify(3, 3, {moveSequence = 6})), 3, 3)
    requests:SendStopToServer()
    near(requests:GetPositionDifference(moveNotify(3, 3, {moveSequence = 4})), 0, 0)
    near(requests:GetPositionDifference(moveNotify(3, 3, {moveSequence = 7})), 1, 1)
end

function HeightChangesByAFifthAStep()
    local move = spawn(RoleEntity, 2).moveComponent
    hear(300)
    move:FlyToHeight(1)
    frame(0.02, 8)
    same(told(), "300 300 300 300 300")
    same(move.FlyHeight, 1)
    move:ChangeSpeed(0)
    same(logged(), "can not ChangeSpeed<=0\n")
end

function TheStickIsHeardTwentyTimesASecond()
    local own = spawn(PlayerRoleEntity, 1)
    local function push(time, x, z)
        TimeUtil.UpdateServerTime(time)
        assert(EntityAPI.MasterMove(Vector3(x, 0, z), true))
        return own.forward
    end
    near(push(1000, 5, 0), 2, 0)
    near(push(1049, 0, 1), 2, 0)
    near(push(1050, 0, 1), 0, 2)
    near(push(900, -1, 0), -2, 0)  -- the clock was set back
    frame()
    EntityAPI.MasterStopMove(true)
    near(push(901, 0, -1), 0, -2)

    own.buffComponent:addBuff(message("SkillElement", {buff_id = 1, element_id = 920}))
    near(push(2000, 1, 0), -2, 0)  -- confused
    frame()
    EntityAPI.SetJoyStickControlAllowed(false)
    near(push(3000, 0, 1), -2, 0)
    EntityAPI.MasterStopMove(true)
    assert(own.moveComponent.IsMoving and EntityAPI.IsJoyStickControl())
end

function CallersFaultsNameTheOperation()
    for _, name in ipairs({"CanMove", "StopMove"}) do fails(name, EntityAPI[name], nil) end
    for _, name in ipairs({"IsJoyStickControl", "IsInteractState", "GetJoyStickControlAllowed"}) do fails(name, EntityAPI[name]) end
    fails("MoveToPosition", EntityAPI.MoveToPosition, 5, Vector3(0, 0, 0))
    fails("MasterMove", EntityAPI.MasterMove, Vector3(0, 0, 0), true)
    fails("StopAutoPath", EntityAPI.StopAutoPath, true)
    EntityAPI.MasterStopMove(true)
    EntityAPI.MasterForbidMove()
    EntityAPI.MasterAutoPathToTarget(Vector3(1, 0, 0), error, true)
end

function BossesAreNoticedAndLeftFartherOut()
    local move = spawn(PlayerRoleEntity, 1).moveComponent
    spawn(MonsterEntity, 2):initMonsterSummary(message("AOINpcSummary", {static_id = 2001}))
    spawn(MonsterEntity, 3)  -- without a row
    spawn(MonsterEntity, 4):initMonsterSummary(message("AOINpcSummary", {static_id = 2002}))  -- shows within 20
    hear(720, 721)
    for _, case in ipairs({{20.1, ""}, {19.9, "720"}, {21.9, ""}, {22.1, "721"}, {0, "720"}}) do
        move:TransferToPosition(Vector3(case[1], 0, 0))
        frame(0.02, 2)
        same(told(), case[2])
    end
    entities:RemoveEntity(4)
    frame(0.02, 2)
    same(told(), "721")
end

function SoAreObjectsOfCommonState()
    local move = spawn(PlayerRoleEntity, 1, 20, 0).moveComponent
    spawn(CommonStateNPCEntity, 2)
    for _, event in ipairs({722, 723}) do listen(event, function(object) tell(event .. ":" .. object.id) end) end
    for _, case in ipairs({{3.1, ""}, {2.9, "722:2"}, {10.9, ""}, {11.1, "723:2"}, {0, "722:2"}}) do
        move:TransferToPosition(Vector3(case[1], 0, 0))
        frame(0.02, 2)
        same(told(), case[2])
    end
    entities:RemoveEntity(2)
    frame(0.02, 2)
    same(told(), "723:2")
end

function ARoundWallHoldsUpOnlyTheOwnPlayer()
    local own, other, wall = spawn(PlayerRoleEntity, 1, 4, 0), spawn(RoleEntity, 2, 4, 0), spawn(ObstacleWallEntity, 3)
    wall.forceId = 7
    wall:GetComponent("ObstacleWallComponent"):SetData(3, 0)
    for id = 1, 2 do EntityAPI.MoveToPosition(id, Vector3(0, 0, 0)) end
    frame(0.1, 12)
    near(own.displayPosition, 3.2, 0)
    near(other.displayPosition, 0, 0)
    EntityAPI.MasterAutoPathToTarget(Vector3(0, 0, 0), tell, true)  -- which gives up
    frame(0.1, 9)
    same(told(), "")
    frame(0.1, 4)
    assert(told() == "1" and not own.moveComponent.IsMoving)
    EntityAPI.MoveToPosition(1, Vector3(0, 0, 0))
    entities:RemoveEntity(3)
    frame(0.1, 9)
    near(own.displayPosition, 0, 0)
end

function AScriptsComponentJoinsAHubByHand()
    SettingFacade.SetOtherPlayerModelShowState(true)
    local own, other = spawn(PlayerRoleEntity, 1), spawn(RoleEntity, 2)
    local hub, display, location = other:getMoveSubject(), other.displayComponent, LocationComponent(other)
    fails("AddObserver", hub.AddObserver, hub, location)
    fails("AddObserver", hub.AddObserver, hub, own.displayComponent)
    other:AddComponent("LocationComponent", location)
    display:SetIsInAOI(true)
    local function isFoundByAJump()
        display:SetIsInSameShot(false)
        other.moveComponent:TransferToPosition(Vector3(1, 0, 0))
        return display.IsShow
    end
    assert(not isFoundByAJump())
    hub:AddObserver(location)
    assert(isFoundByAJump())
    hub:RemoveObserver(location)
    assert(not isFoundByAJump())
end

function AJumpLeavesNothingToMakeUpFor()
    local own = spawn(PlayerRoleEntity, 1)
    local move, requests = own.moveComponent, own.masterMoveComponent
    for _ = 1, 3 do requests:moveToTarget(Vector3(20, 0, 10000), false) end
    for echo = 1, 3 do
        move:SyncMoveData(moveNotify(20, 0, {moveSequence = echo}))  -- the first one takes him there
        frame(0.01, 25)
        assert(math.abs(own.displayPosition.x - 20) < 0.01, tostring(own.displayPosition))
    end
end

-- It tells where he was when he asked. Only how far he was off then counts.
function ALateEchoThrowsNobodyBack()
    local own = spawn(PlayerRoleEntity, 1)
    local move, requests = own.moveComponent, own.masterMoveComponent
    for _ = 1, 2 do requests:moveToTarget(Vector3(50, 0, 0), false) end
    frame(0.1, 30)
    near(own.displayPosition, 12, 0)
    move:SyncMoveData(moveNotify(0, 0, {moveSequence = 1}))
    near(own.displayPosition, 12, 0)
    move:SyncMoveData(moveNotify(-4.1, 0, {moveSequence = 2}))
    near(own.displayPosition, -4.1, 0)
end

function AfterAJumpLateEchoesLeaveNewRequestsWaiting()
    local own = spawn(PlayerRoleEntity, 1)
    local requests = own.masterMoveComponent
    for _ = 1, 3 do requests:SendMoveToServer(Vector3(9, 0, 0)) end
    own.moveComponent:TransferToPosition(Vector3(5, 0, 7))
    requests:SendMoveToServer(Vector3(9, 0, 7))
    near(requests:GetPositionDifference(moveNotify(1, 0, {moveSequence = 3})), 0, 0)
    near(requests:GetPositionDifference(moveNotify(6, 7, {moveSequence = 4})), 1, 0)
end
