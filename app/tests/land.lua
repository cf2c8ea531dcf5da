-- The levels of the sample as the game camera shows them, their graphs, and the wood's parts.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")

Steps.Window("UI_LoginIn")
SceneObject.Find("UIRoot"):SetActive(false)
local camera, paths = CameraManager.Instance, PathFindingManager.Instance
paths:InitManager()

local function at(x, z) return Vector3(x, 0, z) end
local function look(name, x, z)
    camera:LookAtNow(at(x, z))
    Steps.Shot(name)
end
local function search(from, to, tags)
    local seeker, isDone = paths:GetSeeker(), false
    seeker.TraversableTags = tags
    seeker:SearchPath(from, to, function() isDone = true end)
    assert(not isDone and not seeker:IsValid())
    Steps.Until("the path", function() return isDone end)
    local path = seeker:IsGetPath() and seeker:GetPath()
    assert(seeker:IsValid() and seeker:CompletedAllPoints() == not path)
    paths:ReleaseSeeker(seeker)
    return path
end

---- The meadow

local isLoaded
ResFacade.LoadSceneAsync("1001", nil, function() isLoaded = true end)
Steps.Until("the meadow", function() return isLoaded end)
camera:ChangeLimitRect(-20, -15, 40, 30)
look("meadow", 0, 0.7)
look("beach", 0, -8)
look("hedge", 15, 4)

paths:InitAstarData(1001)
assert(paths:GetNavGraphBoundsMin().x == -16 and math.abs(paths:GetNavGraphSize().x - 34.7) < 0.001)
assert(not search(at(0, 0), at(18, 0), 1), "the brambles close the way")
assert(search(at(0, 0), at(18, 0), 3).Count == 2)
assert(search(at(-5.5, 0), at(-5.5, 8), 1).Count > 2, "around the pond")
assert(paths:GetPositionArea(at(0, 0)) == 1 and paths:GetPositionArea(at(18, 0)) == 1)

paths:SetMapFilter(1)
assert(paths:GetMoveNearestPosition(at(14, 0.5), at(13.5, 0)) == at(14, 0.5))
assert(paths:GetMoveNearestPosition(at(15.6, 0.5), at(14.2, 0)) == at(14.3, 0.5), "a step does not jump to the nearer side")
assert(paths:GetNearestPositionInfo(at(15, 0), false).node.Tag == 1 and paths:GetNearestPositionInfo(at(15, 0), true).node.Tag == 0)
paths:SetMapFilter(0)
assert(paths:GetNearestPosition(at(3, 2)) == at(0, 0) and paths:GetMoveNearestPosition(at(3, 2), at(1, 1)) == at(1, 1))
paths:SetMapFilter(1)

---- The wood

local function shownParts()
    local root, names = TrellisHLODController.Instance.transform:Find("TrellisHLODRoot"), {}
    for i = 0, root.childCount - 1 do
        local part = root:GetChild(i).object
        if part.activeSelf then names[#names + 1] = part.name end
    end
    table.sort(names)
    return table.concat(names, " ")
end
local function enterWood(x)
    local hasShell, parts
    ResFacade.LoadSplitSceneAsync("2001_hlod", function(share) assert(share < 0.951) end, function() hasShell = true end, function()
        assert(not parts, "once")
        parts = shownParts()
    end)
    Steps.Until("the shell", function() return hasShell end)
    Steps.Frames()
    assert(not parts, "not before the start")
    camera:LookAtNow(at(x, 0))
    TrellisHLODController.Instance:SetStart()
    return Steps.Until("the parts", function() return parts end)
end

camera:ChangeLimitRect(-32, -12, 64, 24)
assert(enterWood(-26) == "Wood0 Wood1")
look("wood", -26, 0)
assert(enterWood(20) == "Wood2 Wood3", "a shell that is still there completes again")
look("island", 17, 0)

paths:InitAstarData(2001)
local shore, island = at(8, 0), at(19, -1)
assert(paths:GetPositionArea(shore) ~= paths:GetPositionArea(island) and not search(shore, island, 1))
assert(search(at(-29, 0), shore, 1))
for z = 0, 23 do paths:ChangeGridWalkable(32, z, false) end
assert(paths:GetPositionArea(at(-29, 0)) ~= paths:GetPositionArea(shore) and not search(at(-29, 0), shore, 1))

---- The rig's test scene: its buttons lie at the upper left

Scene.Load("CameraTest")
Steps.Frames()
local eye = SceneObject.Find("TestCamera").transform
Harness.Tap(180, 720 - 25)
Steps.Shot("rig")
assert(tostring(eye.position) == tostring(Vector3(4, 7.5, 1)))
Harness.Tap(180, 720 - 75)
Steps.Frames()
assert(math.abs(eye.position.x) < 0.001 and math.abs(eye.position.y - 10) < 0.001)
Harness.Quit(0)
