-- The server sends the player on before he has arrived, on a line that is slow and sometimes breaks, while he holds a key
-- and has set out for somewhere. However that falls out, he is in the last scene in the end, and can walk.
-- HALCYON_SEED and HALCYON_ROUNDS give him other days, and longer ones.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")

local ROUNDS = tonumber(os.getenv("HALCYON_ROUNDS") or 12)
local PLACES = {{group = 1, x = 0, z = 0}, {group = 2, x = -13, z = 0}, {group = 4, x = 15, z = 3}, {group = 6, x = 15, z = 12}}
local KEYS = {"Left", "Right", "Up", "Down"}
local function any(list) return list[math.random(#list)] end
local function spot() return Vector3(math.random(-5, 5), 0, math.random(-5, 5)) end
local paths, ends = ModuleFacade.GetModule("AutoPathModule"), {}
local function ended()  -- notes how often this errand has ended
    local errand = #ends + 1
    ends[errand] = 0
    return function() ends[errand] = ends[errand] + 1 end
end
local ERRANDS = {
    function() EntityAPI.AutoMove(spot(), 0, ended()) end,
    function() EntityAPI.AutoMove(spot(), 2, ended()) end,
    function() EntityAPI.MasterAutoPathToTarget(spot(), ended(), true) end,
    function()  -- the ground, or whoever stands there, then Attack; at home such taps may begin to arrange it
        if WorldManager.Instance:IsInHomeScene() then return end
        Harness.Tap(math.random(400, 900), math.random(250, 500))
        Steps.Frames(2)
        if XUIManager.IsWindowOpened("UI_Main") and not WorldManager.Instance:IsInHomeScene() then Steps.Tap("UI_Main/Skills/Attack") end
    end,
    function() EntityAPI.StopAutoPath(true) end,
    function() paths:FollowTarget(9000001) end,
    function() paths:StopFollow() end,
    function()
        EntityAPI.ForbidOperation(true)
        Steps.Frames(math.random(20))
        EntityAPI.ForbidOperation(false)
    end,
}

math.randomseed(tonumber(os.getenv("HALCYON_SEED") or 3))
-- There are scenes without lines, and the server sends him off his way.
Harness.AllowErrors({"CastFailForbidInScene", "change line faild", "Auto path error"})
Steps.LogIn()
local isReady
GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, function() isReady = false end)
GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, function() isReady = true end)
for round = 1, ROUNDS do
    local key, last = any(KEYS), nil
    Steps.Order("pace", {delay = math.random() * 0.4})
    Harness.Key(key, true)
    for _ = 1, math.random(4) do
        last = any(PLACES)
        Steps.Order("place", last)
        for _ = 1, 3 do
            if EntityAPI.GetMaster() then any(ERRANDS)() end
            Steps.Frames(math.random(0, 20))
        end
    end
    if round % 4 == 0 then Steps.Order("cut") end
    Harness.Key(key, false)
    paths:StopFollow()
    Steps.Order("pace")
    Steps.Frames(120)  -- all messages have come, and a line that broke is back
    Steps.Until("the end of round " .. round, function()
        return isReady and WorldManager.Instance:GetSceneGroupId() == last.group and XUIManager.IsWindowOpened("UI_Main")
    end)
    Steps.Until("the player's figure", function()
        local figure = EntityAPI.GetMaster().displayComponent:GetActorRoot()
        return figure and figure.object.activeInHierarchy
    end)
end
EntityAPI.StopAutoPath(true)
assert(not paths.IsAutoPath and not EntityAPI.GetMaster().moveComponent.IsMoving)
for errand, count in ipairs(ends) do assert(count <= 1, errand .. " has ended " .. count .. " times") end
Steps.ExpectFreePlayer("in the end")
Harness.Quit(0)
