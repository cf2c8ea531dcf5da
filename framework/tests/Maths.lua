-- Fixture: ScriptTest

function MathUtilKnowsTheGround()
    local ahead = Vector3(0, 0, 1)
    local function near(list, expected)
        for i, point in ipairs(expected) do
            if (list[i - 1] - Vector2(point[1], point[2])):Length() > 1e-5 then return false end
        end
        return list.Count == #expected
    end
    same(MathUtil.GetCameraPosition(Vector3(), Quaternion(), 10), Vector3(0, 0, -10))
    same(MathUtil.GetLookAtPosition(Vector3(0, 0, -10), Quaternion(), 10), Vector3())
    assert(near(MathUtil.createRectFromMiddleBottom(Vector3(), ahead * 7, 2, 4), {{1, 0}, {1, 4},
        {-1, 4}, {-1, 0}}))
    assert(near(MathUtil.createRectAtOrigin(Vector3(), ahead, 2, 4), {{1, -2}, {1, 2}, {-1, 2},
        {-1, -2}}))
    assert(near(MathUtil.createRectFromMiddleBottom(Vector3(5, 6, 7), Vector3(), 2, 4), {{5, 7},
        {5, 7}, {5, 7}, {5, 7}}))
    local square = {Vector2(0, 0), Vector2(2, 0), Vector2(2, 2), Vector2(0, 2)}
    assert(MathUtil.IsPointInPolygon(square, Vector2(1, 1))
        and not MathUtil.IsPointInPolygon(square, Vector2(2, 1)))
    assert(not MathUtil.IsPointInPolygon({}, Vector2()))
    assert(MathUtil.SqrDistanceXZ(Vector3(1, 9, 1), Vector3(4, 0, 5)) == 25
        and MathUtil.To2D(Vector3(1, 2, 3)).y == 3)
    same(MathUtil.getVertex(ahead, ahead, 2), ahead * 3)
    for i = 1, 100 do
        local direction = MathUtil.randomDirection()
        assert(direction.x >= 0.54 and direction.y >= 0 and math.abs(direction:Length() - 1) < 1e-5)
    end
    assert(Vector3(1, 2, 3):to2D():to3D() == Vector3(1, 0, 3)
        and Vector3Extension.to3D(Vector2(1, 2)).z == 2)
end

function MathUtilsRestrictsAngles()
    for angle, expected in pairs {[725] = 5, [-400] = -40, [360] = 360, [720] = 360, [-1080] = -360} do
        assert(MathUtils.RestrictAngle(angle) == expected, angle)
    end
    for angle, expected in pairs {[190] = -170, [-190] = 170, [180] = 180, [540] = 180, [-905] = 175} do
        assert(MathUtils.RestrictInnerAngle(angle) == expected, angle)
    end
    assert(MathUtils.RestrictAngle(1e30) <= 360)  -- at once
    assert(MathUtils.ClampAngle(725, 10, 20) == 10 and MathUtils.ClampAngle(15, 10, 20) == 15)
    same(MathUtils.RestrictAngleBetween(170, -175, -20, 20), 185)
    same(MathUtils.RestrictAngleBetween(0, 50, -20, 20), 20)
    assert(MathUtils.Sgn(-0.1) == -1 and MathUtils.Sgn(0) == 0 and select("#", MathUtils.Swap(1, 2)) == 2)
    assert(MathUtils.Swap(1, 2) == 2 and MathUtils.IsBetween(2, 1, 2)
        and not MathUtils.IsBetween(2, 3, 1))
end

function MathUtilsCrossesLines()
    local count, first, last = MathUtils.PointCrossLine(Vector2(-5, 0), Vector2(5, 0), Vector2(), 1)
    assert(count == 2 and first == Vector2(-1, 0) and last == Vector2(1, 0))
    count, first, last = MathUtils.PointCrossLine(Vector2(), Vector2(5, 0), Vector2(), 1)
    assert(count == 1 and first == Vector2() and last == Vector2(1, 0))
    same(MathUtils.PointCrossLine(Vector2(), Vector2(), Vector2(), 1), 0)
    same(MathUtils.PointCrossLine(Vector2(2, 0), Vector2(3, 0), Vector2(), 1), 0)

    local c, d = Vector3(0, 0, 2), Vector3(2, 9, 0)
    for _, case in ipairs {{1, Vector3(2, 5, 2)}, {1, Vector3(1, 0, 1)}, {-1, Vector3(0.5, 0, 0.5)}} do
        local meets, crossing = MathUtils.IsLineIntersection(Vector3(), case[2], c, d)
        assert(meets == case[1] and crossing == Vector3(1, 0, 1))
    end
    same(MathUtils.IsLineIntersection(Vector3(), Vector3(2, 0, -2), c, d), 0)
    -- An upright segment is met whatever its place rounds to.
    same(MathUtils.IsLineIntersection(Vector3(0.1, 0, 0), Vector3(0.1, 0, 0.7), Vector3(-1, 0, 0.3), Vector3(1, 0, 0.4)), 1)

    local corners = {Vector3(0, 1, 0), Vector3(4, 2, 0), Vector3(0, 3, 4)}
    local meets, a, b = MathUtils.TriangleIntersectLine(Vector3(-1, 0, 1), Vector3(1, 0, 1), table.unpack(corners))
    assert(meets and a == corners[1] and b == corners[3])
    assert(not MathUtils.TriangleIntersectLine(Vector3(1, 0, 1), Vector3(1.5, 0, 1), table.unpack(corners)))
end

function GridMathUtil()
    local grid = Grid.MathUtil
    for v, expected in pairs {[1] = 1, [5.9] = 8, [8] = 8, [0.3] = 0.25, [0.34] = 0.5, [0.1] = 0.125} do
        assert(grid.NextPowerOfTwo(v) == expected, v .. ": " .. grid.NextPowerOfTwo(v))
    end
    assert(grid.NextPowerOfTwo(Vector2(3, 9)) == 16 and grid.NextPowerOfTwo(Vector2(3, 0 / 0)) == 4)
    assert(grid.NextPowerOfTwo(0) > 0 and grid.NextPowerOfTwo(Bounds(Vector3(), Vector3(3, 99, 5))) == 8)
    assert(grid.isEmpty(Bounds(Vector3(1, 1), Vector3(1, 1)))
        and not grid.isEmpty(Bounds(Vector3(), Vector3(1, 1))))
    same(grid.toInt3(Vector3(1.9, -1.9, 3)), Int3(1, -1, 3))
    assert(grid.amplifyInt3(Vector3(1.239, 0, -0.5)) == Int3(123, 0, -50) and grid.amplify == 100)
    assert(grid.toGridName(Int3(3, 7, 5)) == "3_5" and grid.toBox(Int3(3, 7, -5)) == "3_7_-5")
    same(grid.toGridIndex("3_5", 2), Int3(2, 3, 5))
    assert(grid.Equation(1, 1.5, 0.5) and not grid.Equation(1, 1.6, 0.5))
    assert(grid.Lerp(Vector3(), Vector3(1, 0), 2).x == 2 and grid.IsZero(Vector3(0.001, 0, -0.001)))
    assert(grid.ToAccuracy(5) == 8 and grid.GetQuadTreeDepth(100, 10) == 4
        and grid.GetQuadTreeDepth(10, 10) == 0)
    assert(grid.GetQuadTreeDepth(10, 0) == 0 and grid.lodJump[5] == 1365)
end
