-- Fixture: PlayTest

function TheStickSlidesAlongWallsAndStopsInCorners()
    ground('[{"vertices": [[-9, -9], [0, -9], [0, 9], [-9, 9]], "nodes": [[0, 1, 2, 3]]}]')
    local own = spawn(PlayerRoleEntity, 1)
    local function push(x, z, towardX, towardZ)
        TimeUtil.UpdateServerTime(TimeUtil.GetServerTms() + 100)
        own.moveComponent:TransferToPosition(Vector3(x, 0, z))
        EntityAPI.MasterMove(Vector3(towardX, 0, towardZ), true)
        return own.forward
    end
    frame()
    near(push(0, 0, 3, 4), 0, 2.32)
    near(push(0, 0, 3, -4), 0, -2.32)
    near(push(0, 0, 1, 0.2), 0, 2.08)
    frame()
    assert(own.moveComponent.IsMoving)
    push(0, 0, 1, 0.1)  -- straight at it
    assert(not own.moveComponent.IsMoving)
    push(0, 8.7, 3, 3.2)
    assert(not own.moveComponent.IsMoving)
end

function APathGoesRoundTheCornerAndReportsOnce()
    ground([=[[{"vertices": [[0, 0], [4, 0], [5, 0], [5, 1], [4, 1], [0, 1], [5, 5], [4, 5]],
               "nodes": [[0, 1, 4, 5], [1, 2, 3, 4], {"corners": [4, 3, 6, 7], "tag": 1}]}]]=])
    local own = spawn(PlayerRoleEntity, 1, 0.5, 0.5)
    local path = own.autoPathComponent
    hear(312, 316, 317)
    EntityAPI.MasterAutoPathToTarget(Vector3(4.5, 0, 4.5), tell, true)
    frame(0.1, 5)
    assert(path.IsAutoPath and #path:GetPath() == 3)
    frame(0.1, 20)
    same(told(), "312 316 317 0")
    near(own.displayPosition, 4.5, 4.5)
    assert(not path.IsAutoPath and not path:GetPath())
    near(own.masterMoveComponent:GetPositionDifference(moveNotify(4, 2, {moveSequence = 2})), 0, 1)  -- sent at the corner

    path:AutoPath(own.displayPosition, -1, tell, true)
    same(told(), "0")
    path:AutoPath(Vector3(0.5, 0, 0.5), 4, tell, true)  -- no ground has that tag
    frame(0.1, 5)
    same(told(), "312 1")
end

function APathsCallbackMayStartTheNext()
    local own = spawn(PlayerRoleEntity, 1)
    local function walk(name, x, andThen)
        EntityAPI.MasterAutoPathToTarget(Vector3(x, 0, 0), function(result)
            tell(name .. result)
            if andThen then andThen() end
        end, true)
    end
    walk("a", 1, function() walk("b", 2) end)
    frame(0.1, 20)
    same(told(), "a0 b0")

    walk("c", 9, function() walk("d", 3) end)
    frame(0.1, 4)
    EntityAPI.StopAutoPath(true)
    frame(0.1, 20)
    same(told(), "c2 d0")

    walk("e", 9, function() walk("f", 7) end)
    walk("g", 4)
    frame(0.1, 20)
    same(told(), "e2 g0")
    near(own.displayPosition, 4, 0)

    walk("h", 9)
    frame(0.1, 4)
    assert(EntityAPI.MasterMove(Vector3(0, 0, 1), true))
    same(told(), "h2")

    local stop = function() EntityAPI.StopAutoPath(true) end
    walk("i", 0)
    frame(0.1, 3)
    listen(317, function() stop() end)  -- its completion is scheduled by then
    frame(0.1, 40)
    same(told(), "i2")

    walk("j", 9)
    entities:RemoveEntity(1)
    frame(0.1, 5)
    same(told(), "")
end

function ANewTargetUsesUpNoPoint()
    local move = spawn(RoleEntity, 2).moveComponent
    move:SetMoveToNextPointFunc(function() tell("asked") end)
    move:MoveToTargetPosition(Vector3(0.5, 0, 0))
    frame(0.1)
    TimeFacade.CallFrameLater(function() move:MoveToTargetPosition(Vector3(9, 0, 0)) end)  -- before the tick
    frame(0.1, 2)
    assert(told() == "" and move.IsMoving)
end
