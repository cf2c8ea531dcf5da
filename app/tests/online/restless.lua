-- The random player, with the whole client: whatever he does, and whatever the server and the system do to him
-- meanwhile, on a slow line that sometimes breaks. After each round he comes to rest and logs in anew. All that he then
-- finds is as he has left it; what differs was left behind, or is missing.
--
-- What else can happen becomes a row of `acts`: how often, its name, what it does. He tells what he does; the round of
-- a seed can be played by itself:
--
--     HALCYON_SEED=17 HALCYON_ROUNDS=1 ctest --test-dir build/test -R restless -V

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
dofile(Harness.folder .. "/../../../game/play/tests/Facts.lua")
local Home, Line, Settings = require("Game.Home"), require("Net.Line"), require("Setting.Settings")

local FIRST, ROUNDS = tonumber(os.getenv("HALCYON_SEED") or 3), tonumber(os.getenv("HALCYON_ROUNDS") or 2)
-- Among monsters, with Mira, beside the fighter for hire and at the balloon; at home and in the yard. Then where he rests.
local PLACES = {
    {group = 1, x = -3, z = -2}, {group = 1, x = 4, z = 1.4}, {group = 2, x = -17, z = 0}, {group = 2, x = 6.6, z = 0.5},
    {group = 4, x = 15, z = 3}, {group = 6, x = 15, z = 12},
}
local RESTS = {[1] = Vector3(0, 0, 0), [2] = Vector3(-13, 0, 0), [4] = Vector3(15, 0, 3), [6] = Vector3(15, 0, 12)}
local KEYS = {"Left", "Right", "Up", "Down", "Escape", "Return"}
local WINDOWS = {"UI_Bag", "UI_Settings", "UI_Widgets"}
local REQUESTS = {
    MessageId.ClientCastSkillRequest, MessageId.ClientRevive, MessageId.HireMercenaryRequest, MessageId.ClientRoleLogin,
    MessageId.ClientTriggerObjectFunRequest, MessageId.ClientNpcTalkRequest, MessageId.ClientMountRequest,
    MessageId.HomeEnterRequest, MessageId.HomeSceneEditRequest, MessageId.HomeDevelopRangeRequest, MessageId.HomeBuildingProduce,
    MessageId.YardGetProducedRequest,
}
local UNTOUCHED = {Quit = true, Delete = true}

local random = math.random
local function one(list) return list[1] and list[random(#list)] end
local function spot() return Vector3(random(-5, 5), 0, random(-5, 5)) end
local function isOpen(window) return XUIManager.IsWindowOpened(window) end
local paths, world = ModuleFacade.GetModule("AutoPathModule"), WorldManager.Instance

---- What happens

local function tap(transform)
    Steps.Frames(2)  -- what has just opened is laid out, and Quit lies elsewhere
    if not transform.object then return end  -- it has gone meanwhile
    local point = Steps.PointOf(transform)
    Harness.Tap(point.x, point.y)
end

-- The widgets of all windows that are open, whatever lies over them.
local function findWidgets(transform, found)
    for i = 0, transform.childCount - 1 do
        local child = transform:GetChild(i)
        local object = child.object
        if object.activeSelf and not UNTOUCHED[object.name] then
            if object:GetComponent("XBaseComponent") or object:GetComponent("XButtonScaleEffect") then found[#found + 1] = child end
            findWidgets(child, found)
        end
    end
    return found
end

-- What he taps to be alone with the world.
local WAYS_BACK = {
    {"UI_Alert", "Panel/Buttons/Confirm"}, {"UI_PlotSkip", "Skip"}, {"UI_Settings", "Panel/Close"}, {"UI_Widgets", "Panel/Close"},
    {"UI_Bag", "Panel/Close"}, {"UI_HomeEdit", "Carry/Cancel"}, {"UI_HomeEdit", "Leave"}, {"UI_LoginIn", "Buttons/Start"},
    {"UI_Roles", "Panel/Enter"}, {"UI_Roles", "Panel/Slot1"}, {"UI_Main", "Skills/Fallen/Revive"},
}

-- Any of them, for what lies below others does not hear him.
local function findWayBack()
    local ways = {}
    for _, way in ipairs(WAYS_BACK) do
        local found = isOpen(way[1]) and XUIManager.FindWindow(way[1]).transform:Find(way[2])
        if found and found.object.activeInHierarchy then ways[#ways + 1] = found end
    end
    return one(ways)
end

local ends = {}  -- how often each errand has ended
local function ended()
    local errand = #ends + 1
    ends[errand] = 0
    return function() ends[errand] = ends[errand] + 1 end
end
local function inWorld(act)
    return function() return EntityAPI.GetMaster() and act() end
end

-- What lasts ends a few acts later, and the others in between.
local underWay = {}
local function lasts(finish) underWay[#underWay + 1] = finish end
local function finishOne() table.remove(underWay, random(#underWay))() end

local function tapAny(transform)
    local chosen = one(findWidgets(transform, {}))
    if not chosen then return end
    local name = chosen.parent.object.name .. "/" .. chosen.object.name
    tap(chosen)
    return name
end
local function tapWorld() Harness.Tap(random(300, 1000), random(150, 600)) end
local function drag(x, y)
    local finger = random(2)
    Harness.Press(finger, x, y)
    lasts(function()
        for _ = 1, random(6) do
            x, y = x + random(-80, 80), y + random(-80, 80)
            Harness.Move(finger, x, y)
            Steps.Frames(1)
        end
        Harness.Release(finger, x, y)
    end)
end

local acts = {
    {12, "taps", function() return tapAny(XUIManager.cacheUIRoot.transform) end},
    {4, "goes on", function()
        local way = findWayBack()
        if way then tap(way) end
        return way and way.object.name
    end},
    {3, "taps the world", inWorld(tapWorld)},
    {3, "opens", inWorld(function()
        local window = one(WINDOWS)
        XUIManager.OpenWindow(window)
        lasts(function() if isOpen(window) then tapAny(XUIManager.FindWindow(window).transform) end end)
        return window
    end)},
    {4, "arranges the home", inWorld(function()
        if world:GetSceneGroupId() ~= Home.GROUP then return end
        if not isOpen("UI_HomeEdit") then return Home.Arrange() end
        for _ = 1, random(6) do
            if isOpen("UI_HomeEdit") then tapAny(XUIManager.FindWindow("UI_HomeEdit").transform) end
            Steps.Frames(random(0, 4))
            tapWorld()
            Steps.Frames(random(0, 4))
        end
    end)},
    {4, "drags", inWorld(function() drag(random(1280), random(720)) end)},
    {4, "aims", inWorld(function()
        local skill = isOpen("UI_Main") and one(findWidgets(XUIManager.FindWindow("UI_Main").transform:Find("Skills"), {}))
        if not skill then return end
        local point = Steps.PointOf(skill)
        drag(point.x, point.y)
        return skill.object.name
    end)},
    {4, "turns to", inWorld(function()
        local all = {}
        ModuleFacade.entityModule:ForEach(function(entity) all[#all + 1] = entity end)
        local chosen = one(all)
        Steps.TapOn(chosen)
        return chosen.Name
    end)},
    {4, "accepts", inWorld(function()
        local offer = isOpen("UI_Travel") and XUIManager.FindWindow("UI_Travel").transform:Find("Act")
        if not offer or not offer.object.activeInHierarchy then return end
        local name = Steps.Text("UI_Travel/Act/Text")
        tap(offer)
        return name
    end)},
    {4, "holds", inWorld(function()
        local key = one(KEYS)
        Harness.Key(key, true)
        lasts(function() Harness.Key(key, false) end)
        return key
    end)},
    {1, "types", inWorld(function() Harness.Type(one({"7", "Wren", "鸟"})) end)},
    {2, "sets out", inWorld(function() EntityAPI.AutoMove(spot(), random(0, 2), ended()) end)},
    {2, "sets out quietly", inWorld(function() EntityAPI.MasterAutoPathToTarget(spot(), ended(), true) end)},
    {1, "stops", inWorld(function() EntityAPI.StopAutoPath(true) end)},
    {1, "follows", inWorld(function() paths:FollowTarget(9000001) end)},
    {1, "stands still", inWorld(function()
        EntityAPI.ForbidOperation(true)
        lasts(function() EntityAPI.ForbidOperation(false) end)
    end)},
    {3, "is sent on", function()
        local place = one(PLACES)
        Steps.Order("place", place)
        return place.group
    end},
    {2, "loses the line", function()
        local resumes = random(2) == 1
        Steps.Order("cut", {inFrame = random(2) == 1, refuse = random(0, 1), resume = resumes})
        return resumes and "for a moment"
    end},
    {2, "comes into a tunnel", function()
        Steps.Order("pace", {delay = random(5, 30) / 10})
        lasts(function() Steps.Order("pace") end)
    end},
    {1, "hears nothing", function()
        Steps.Order("silence")
        lasts(function()  -- the server has been started anew
            Steps.Order("silence", {on = false})
            Steps.Order("cut")
        end)
    end},
    {2, "will be refused", function()
        local request = one(REQUESTS)
        Steps.Order("fail", {id = request, error = ErrorId.ServerBusy})
        return request
    end},
    {1, "looks elsewhere", function()
        Harness.Focus(false)
        lasts(function() Harness.Focus(true) end)
    end},
    {1, "puts the game away", function()
        Harness.Pause(true)
        lasts(function() Harness.Pause(false) end)
    end},
    {1, "hears a story", inWorld(function() ModuleFacade.GetModule("PlotModule"):PlayPlot(1001, random(2) == 1, function() end) end)},
    {1, "reads", function()
        local language = random(#Settings.LANGUAGES)
        Settings.Set("Language", language)
        return Settings.LANGUAGES[language]
    end},
    {1, "logs out", function() Line.Leave() end},
}
local weights = 0
for _, act in ipairs(acts) do weights = weights + act[1] end

local function act()
    local left = random(weights)
    for _, row in ipairs(acts) do
        left = left - row[1]
        if left <= 0 then
            io.stdout:write("He ", row[2], " ", tostring(row[3]() or ""), "\n"):flush()
            return
        end
    end
end

---- How he comes to rest

local isReady
GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, function() isReady = false end)
GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, function() isReady = true end)

local function comeToRest(frames)
    Steps.Until("the rest in " .. Steps.ShownWindows(), function()
        local way = findWayBack()
        if way then tap(way) elseif not UI_NetBusy.IsShown() then Steps.Key("Escape") end
        Steps.Frames(30)
        return isReady and not findWayBack() and Steps.ShownWindows() == Steps.HUD and not UI_NetBusy.IsShown()
    end)
    paths:StopFollow()
    EntityAPI.StopAutoPath(true)
    ModuleFacade.GetModule("SelectorModule"):Clear()
    Steps.Frames(frames)
end

-- Where he is far from the edge of anybody's sight, if there is a way.
local function goToPlace()
    EntityAPI.AutoMove(RESTS[world:GetSceneGroupId()], 0)
    Steps.Until("the way to his place", function() return not paths.IsAutoPath end)
end

---- How he arranges his home on a bad line

local home = ModuleFacade.GetModule("HomeBuildModule")

-- The ground and the buildings, as he wants them.
local function listHome()
    local lines = {}
    for index = 0, home.Width * home.Height - 1 do
        local cell = home:GetGridByIndex(index)
        local building = cell.IsGridOccupied and home:GetBuildingEntity(cell.BuildingId)
        local look = building and {building.BuildingLevelId, building.BuildingVariantId, building.BuildingSkinId} or {}
        lines[#lines + 1] = cell.TerrainId .. " " .. table.concat(look, " ")
    end
    return table.concat(lines, "\n")
end

local function arrange()
    if not isOpen("UI_HomeEdit") then Home.Arrange() end
    for _ = 1, random(4, 10) do
        if isOpen("UI_HomeEdit") then tapAny(XUIManager.FindWindow("UI_HomeEdit").transform) end
        Steps.Frames(random(0, 4))
        tapWorld()
        Steps.Frames(random(0, 4))
    end
end

-- It breaks, also with a save under way, and all is there again.
local function arrangeAndLoseTheLine()
    local group, tries = world:GetSceneGroupId(), NetworkUtils.GameServerAutoReconnetCount
    NetworkUtils.GameServerAutoReconnetCount = 99
    Steps.AwaitScene(function() Steps.Order("place", {group = Home.GROUP, x = 15, z = 3}) end)
    for _ = 1, 3 do
        Steps.Order("pace", {delay = random(5, 30) / 10})
        arrange()
        Steps.Frames(20)  -- a question that he has just answered closes first
        if isOpen("UI_Alert") then Steps.Tap("UI_Alert/Panel/Buttons/Cancel") end
        home:LeaveBuildingEditMode()
        local wanted, isUnsaved = listHome(), home:HasEditCommand()
        io.stdout:write("He loses the line while he arranges\n"):flush()
        Steps.AwaitScene(function()
            Steps.Order("cut")
            Steps.Order("pace")
        end)
        assert(listHome() == wanted and (home.IsEditMode or not isUnsaved), "the line has taken his work along")
    end
    NetworkUtils.GameServerAutoReconnetCount = tries
    Steps.AwaitScene(function() Steps.Order("place", {group = group, x = RESTS[group].x, z = RESTS[group].z}) end)
end

---- What he finds

-- What is made when it is first needed, and kept; what depends on the exact place, of which the server has its own
-- idea; what is offered, for one who arrives has to step aside first.
local PASSED_OVER = {
    "%(Transform%)", "%(PathSeeker%)", "Follower%)", "^SoundCtrlRoot", "^Place/Where", "^Names/", "^Titles/", "^Act/", "^UI_Travel/Act",
}
local OF_PETS = {"player_template", "^AvatarObject/", "^foot/", "^shadow/", "_r/Figure"}

local function has(patterns, name)
    for _, pattern in ipairs(patterns) do
        if name:find(pattern) then return true end
    end
end

-- A number for all that is known of the ground at home.
local function sumOfCells()
    local home, sum = ModuleFacade.GetModule("HomeBuildModule"), 0
    for y = 0, 63 do
        for x = 0, 63 do
            local cell = home:GetGridByXY(x, y)
            local kind = cell and cell.TerrainId + 7 * cell.BuildingId + (cell.Walkable and 3 or 0) + (cell.UnLocked and 5 or 0) or 0
            sum = (31 * sum + kind) % 0x7fffffff
        end
    end
    return sum
end

local GOES_AND_RESTS = {moving = true, animation = true, errand = true}  -- as others please

local function look()
    local found = {}
    for name, count in pairs(Harness.Describe()) do
        local isLeftOut = has(PASSED_OVER, name) or Home.IsAtHomeOrYard() and has(OF_PETS, name)
        found[name] = not isLeftOut and count or nil
    end
    for name, count in pairs(Harness.Inspect()) do found[name] = count end
    found.group, found.line = world:GetSceneGroupId(), world.LineId
    local master, camera = EntityAPI.GetMaster(), CameraManager.Instance
    found.mask, found.view = camera:GetCurrentLayerMask(), camera:GetCamera().orthographicSize
    found.inView = (camera:GetCurrentLookPosition() - master.displayPosition):Length() < 1
    found.cells = world:GetSceneGroupId() == Home.GROUP and sumOfCells()
    ModuleFacade.entityModule:ForEach(function(entity)
        local known = facts(entity)
        local isPet = entity.Type == GameEntityType.HomePetEntity  -- they stroll, in and out of sight
        for key, value in pairs(known.shown and not isPet and known or {}) do
            if entity == master or not GOES_AND_RESTS[key] then found[entity.id .. "'s " .. key] = value end
        end
    end)
    return found
end

-- Adds to each moment what the windows show, with all their pages.
local function lookIntoWindows(moments)
    for _, name in ipairs(WINDOWS) do
        if name ~= "UI_Bag" then XUIManager.ClearCache() end  -- the others keep where he has left them
        XUIManager.OpenWindow(name)
        Steps.Frames(40)
        local window = XUIManager.FindWindow(name)
        local pages = window.transform:Find("Panel/Pages")
        for i = 0, pages and pages.childCount - 1 or -1 do pages:GetChild(i).object:SetActive(true) end
        for _, moment in ipairs(moments) do
            Steps.Frames(10)
            for what, count in pairs(Harness.Describe(window.object)) do moment[name .. ": " .. what] = count end
        end
        XUIManager.CloseWindow(name)
    end
    Steps.Frames(40)
end

local function watch()
    local moments = {}
    for i = 1, 5 do
        moments[i] = look()
        Steps.Frames(50)
    end
    lookIntoWindows(moments)
    return moments
end

---- The play

-- There are scenes without lines, the server sends him off his way, a broken line takes requests along, on a slow one he strikes
-- when he has fallen already, and a window may close before the picture behind it has been taken.
Harness.AllowErrors({
    "CastFailForbidInScene", "change line faild", "Auto path error", "ServerBusy", "CastFailSkillInvalidTarget", "DynamicObject",
    "CastFailRoleDeadOrNotInScene", "takeShot",
})
comeToRest(1)
for seed = FIRST, FIRST + ROUNDS - 1 do
    math.randomseed(seed)
    io.stdout:write("seed ", seed, "\n")
    Steps.Order("pace", {delay = random() * 0.3, write = ({"bytes", "together"})[random(4)]})
    local haste = random(0, 20)
    for _ = 1, 40 do
        if #underWay > random(0, 5) then finishOne() else act() end
        Steps.Frames(random(0, haste))
    end
    while #underWay > 0 do finishOne() end
    Steps.Order("pace")
    comeToRest(100)  -- the last blow has hit
    Steps.Order("peace")
    arrangeAndLoseTheLine()
    comeToRest(0)
    goToPlace()
    comeToRest(650)  -- beaten monsters are back
    local left, place = watch(), EntityAPI.GetMaster().displayPosition
    Line.Leave()
    XUIManager.ClearCache()
    comeToRest(100)
    local differs, now = differences(left, watch()), EntityAPI.GetMaster()
    if (now.displayPosition - place):Length() > now.moveComponent.Speed then  -- the server may be ahead by a second's walk
        differs = ("He was at %s, not %s"):format(place, now.displayPosition)
    end
    assert(not differs, ("seed %d: %s"):format(seed, differs))
end
for number, count in ipairs(ends) do assert(count <= 1, number .. " has ended " .. count .. " times") end
Steps.Place(1, 0, 0)
Steps.ExpectFreePlayer("in the end")

-- He may quit in the middle of anything.
math.randomseed(FIRST)
for _ = 1, 20 do
    act()
    Steps.Frames(random(0, 10))
end
Harness.Quit(0)
