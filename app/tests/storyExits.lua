-- Every way out of Nell's story, at each of its nodes, gives the world back. There is no server, so nothing else moves.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Cast = dofile(Harness.folder .. "/support/Cast.lua")
local Graphs = dofile(Harness.folder .. "/support/Graphs.lua")

local STORY, MEADOW, NELL, DROPLET = 1001, 1, 100131, 100199
local SWITCH, SCRIPT, ACTOR, WALK, DIALOGUE, CHOICE, SECOND_BRANCH, LAST = 2, 3, 5, 11, 15, 16, 22, 29  -- its nodes
local START = Vector3(0, 0, -5)
local WINDOWS = {"UI_Mask", "UI_PlotSkip", "UI_Dialogue", "UI_PlotBranchOption", "UI_ClickNode"}

Steps.Window("UI_LoginIn")
local world, entities, plots = WorldManager.Instance, ModuleFacade.entityModule, ModuleFacade.GetModule("PlotModule")
local story = ResFacade.LoadDataAssetByPath("DataAsset/tlgraph/1001.tlgraph"):getGraphData()
local eye = CameraManager.Instance:GetCamera().transform
local master, isOpen = EntityAPI.GetMaster, XUIManager.IsWindowOpened
assert(story:getMaxNodeId() == LAST)

---- The meadow, as a server would fill it

local robin
local function arrive()
    Steps.ChangeScene(function()
        world:OnScenePrepared(Cast.Message("ScenePrepareResponse", {scene_static_id = world:GetDefaultSceneCVO(MEADOW).Key, flags = 1}))
        entities:SetMasterId(Cast.Hero(2, START.x, START.z, nil, PlayerRoleEntity).id)
        CameraManager.Instance:FollowTargetNow(master())
        robin = Cast.Hero(1, -2, -5)
        GlobalEventListener.DispatchEvent(GlobalEventDefine.On_Master_Enter_Scene)
    end)
    Cast.AwaitModels({master(), robin, EntityAPI.GetEntity(NELL)})
end

local isLoaded
GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Load_Complete, function() isLoaded = true end)
GameStateManager.Instance:ChangeState("GameState")
world:EnterScene(MEADOW)
Steps.Until("the meadow", function() return isLoaded end)
arrive()

---- What is watched

local started, ended, onStart = {}, 0, nil  -- the nodes of the plot by id; how often its action ran
GraphFacade.timelineGraph:SetNodeStartCallback(function(node)
    if not node.nodeVo then return end
    started[node.nodeId] = node
    if onStart then onStart(node.nodeId) end
end)
local function onEnd() ended = ended + 1 end

local function describeLeftovers()
    local count = Harness.Inspect()
    return ("%d timers, %d tap listeners, %d steps back, UI is detected: %s"):format(count.timedCalls, count.tapListeners,
                                                                                    count.windowHistory, count.detectsUi)
end

-- Pushed aside, the camera returns to the one whom it follows.
local function pullCamera()
    local place = master().displayPosition + Vector3(3, 7, 7)
    eye.position = place
    Steps.Frames(1)
    return eye.position.x - place.x
end

local function countEntities()
    local count = 0
    entities:ForEach(function() count = count + 1 end)
    return count
end

Steps.Frames(50)
local before = {leftovers = describeLeftovers(), entities = countEntities(), pull = pullCamera()}
assert(before.pull < 0)

local function expect(wanted, got, what) assert(got == wanted, ("%s: %s, not %s"):format(what, got, wanted)) end

local function expectNoPlot(actions, when)
    assert(not plots.IsPlaying and not GraphFacade.timelineGraph.isPlaying, when .. ": it still plays")
    for id, node in pairs(started) do assert(not node.isPlaying, when .. ": node " .. id .. " still plays") end
    for _, window in ipairs(WINDOWS) do assert(not isOpen(window), when .. ": " .. window .. " is open") end
    assert(not EntityAPI.GetEntity(DROPLET), when .. ": the actor stays")
    expect(actions, ended, when .. ": its action")
end

local function expectWorld(actions, when)
    expectNoPlot(actions, when)
    expect(before.leftovers, describeLeftovers(), when)
    expect(before.entities, countEntities(), when .. ": entities")
    local player = master()
    assert(EntityAPI.GetJoyStickControlAllowed(), when .. ": the controls")
    assert(not player.autoPathComponent.IsAutoPath, when .. ": he walks on")
    for _, actor in ipairs({player, EntityAPI.GetEntity(NELL)}) do expect(0, actor.moveComponent.FlyHeight, when .. ": a height") end
    assert(isOpen("UI_Main") and isOpen("UI_Joystick"), when .. ": the HUD")

    local known = started
    started = {}
    local pull = pullCamera()
    assert(math.abs(pull - before.pull) < 0.01, ("%s: the camera comes by %g, not %g"):format(when, pull, before.pull))
    Steps.Until(when .. ": title and other player", function() return player.titleComponent.IsShow and robin.displayComponent.IsShow end)
    assert(not next(started), when .. ": a node has started after the end")
    expect(actions, ended, when .. ": its action, later")
    Steps.Until(when .. ": his stop", function() return not player.moveComponent.IsMoving end)
    player.moveComponent:TransferToPosition(START)
    ended = 0
    return known
end

---- The ways out. Each answers how often the action must have run.

local function stop()
    plots:StopPlot(true)
    return 1
end

local function force()
    local old = started
    started = {}
    plots:PlayPlot(STORY, true, error)
    for id, node in pairs(old) do assert(not node.isPlaying, "node " .. id .. " plays beside the new plot") end
    assert(plots.IsPlaying and isOpen("UI_PlotSkip") and not isOpen("UI_Main"))
    plots:StopPlot(false)
    return 0
end

local function changeScene()
    world:EnterScene(MEADOW)
    expectNoPlot(0, "between scenes")
    arrive()
    return 0
end

local WAYS = {{"a stop", stop}, {"force", force}, {"a scene change", changeScene}}

---- At each node

-- The nodes before it are cut short, each after a frame of its work.
local function playUpTo(id)
    master():GetComponent("PlotStateComponent"):SetState(id < SECOND_BRANCH and 1 or 2)
    plots:PlayPlot(STORY, false, onEnd)
    Steps.Until("node " .. id, function()
        if started[id] then return true end
        assert(plots.IsPlaying, "the story has ended before node " .. id)
        for _, node in pairs(started) do
            if node.nodeVo.nodeName ~= "ParallelGraphNode" then node:stop() end
        end
    end)
end

for id = SWITCH, LAST do
    local place = (" at node %d, %s"):format(id, story:getNodeByGuid(id).nodeName)
    for _, way in ipairs(WAYS) do
        playUpTo(id)
        assert(not isOpen("UI_Main") and not robin.displayComponent.IsShow and describeLeftovers() ~= before.leftovers)
        expectWorld(way[2](), way[1] .. place)
    end

    function onStart(startedId) if startedId == id then stop() end end
    playUpTo(id)
    onStart = nil
    expectWorld(1, "a stop inside the tick" .. place)
end

---- In a delay, and in a loop

local function settingsOf(id)
    local node, settings = story:getNodeByGuid(id), {}
    for i = 0, #node:getNodePropertyList() - 1 do
        local property = node:getNodePropertyList()[i]
        if property.proName ~= "flow" then settings[property.proName] = property end
    end
    return node.nodeName, settings
end

local waiting = Graphs.New()
Graphs.Add(waiting, settingsOf(SWITCH))
local fork = Graphs.Add(waiting, "ParallelGraphNode")
for id = SWITCH, LAST do
    local kind, settings = settingsOf(id)
    settings.delay = 1000
    Graphs.Add(waiting, kind, settings, fork, true)
end
local loop = Graphs.Add(waiting, "SoundNode", {soundName = "Squelch", isLoop = true, duration = 1000}, fork, true)

local sounds = eye.object:GetComponent("SoundController")
for _, way in ipairs(WAYS) do
    plots:PlayGraph(GraphNodeObject(waiting), onEnd)
    Steps.Until("the loop", function() return started[loop] and not sounds:IsAllComplete() end)
    expectWorld(way[2](), way[1] .. " in the delays")
    Steps.Until("silence after " .. way[1], function() return sounds:IsAllComplete() end)
end

---- In the air: he is up there, and Nell is on her way

local function rise(...)
    local graph = Graphs.New()
    for _, id in ipairs({...}) do
        Graphs.Add(graph, "ChangePositionNode", {entityId = id, position = "1,2,-2", speed = 4, isBlink = false})
    end
    plots:PlayGraph(GraphNodeObject(graph), onEnd)
    local last = select(-1, ...)
    local climber = last == 0 and master() or EntityAPI.GetEntity(last)
    Steps.Until("the way up", function() return climber.moveComponent.FlyHeight > 0.5 end)
end
for _, way in ipairs(WAYS) do
    rise(0, NELL)
    expectWorld(way[2](), way[1] .. " in the air")
end

-- Heard to its end, a story leaves him where it has put him, and the next one finds him there.
rise(0)
Steps.Until("the top", function() return not plots.IsPlaying end)
rise(0, NELL)
stop()
expect(2, master().moveComponent.FlyHeight, "his height from before")
master().moveComponent:TransferToPosition(START)
ended = 0

---- From inside of a node

-- Those nodes of the story, one after the other.
local function play(...)
    local graph = Graphs.New()
    for _, id in ipairs({...}) do Graphs.Add(graph, settingsOf(id)) end
    plots:PlayGraph(GraphNodeObject(graph), onEnd)
end
local function awaitEnd() Steps.Until("the end", function() return not plots.IsPlaying end) end

plots:addListener(PlotEventDefine.Open_Function, stop)
play(SWITCH, LAST, ACTOR)
awaitEnd()
assert(not expectWorld(1, "a listener's stop")[4])
plots:removeListener(PlotEventDefine.Open_Function, stop)

local StoryPause = require("UICom.StoryPause")
local pause = StoryPause.OnStart
StoryPause.OnStart = stop
play(SWITCH, SCRIPT, ACTOR)
awaitEnd()
assert(not expectWorld(1, "a script's stop")[4])
StoryPause.OnStart = pause

-- While it is still being built. Another plot has to wait until then.
Harness.AllowErrors({"still being built"})
local begin = StoryPause.OnInit
for what, act in pairs({stop = stop, start = function() plots:PlayPlot(STORY, true, error) end}) do
    StoryPause.OnInit = act
    play(SWITCH, SCRIPT, ACTOR)
    assert(not next(expectWorld(what == "stop" and 1 or 0, "a " .. what .. " from a plot that is being built")))
end
StoryPause.OnInit = begin

-- Whoever hears of a plot's end may begin the next one. It plays as any other, and its end finds the world as it was before the first.
local function playTogether(...)
    local graph = Graphs.New()
    local all = Graphs.Add(graph, "ParallelGraphNode")
    for _, id in ipairs({...}) do
        local kind, settings = settingsOf(id)
        Graphs.Add(graph, kind, settings, all, true)
    end
    plots:PlayGraph(GraphNodeObject(graph), onEnd)
end
local finish, hasBegun = StoryPause.OnStop, false
local function playNext()
    if hasBegun or plots.IsPlaying then return end
    hasBegun = true
    playTogether(SWITCH, ACTOR, DIALOGUE)
end
local function onClose(name) if name == "UI_Mask" then playNext() end end
local comesBack
local function onOpen(name) if name == comesBack then playNext() end end
local function awaitOpen(name) return function()
    comesBack = name
    XUIManager.AddOpenListener(onOpen)
end end
for what, hear in pairs({
    ["a node's script"] = function() StoryPause.OnStop = function(self) finish(self) playNext() end end,
    ["a window that closes"] = function() XUIManager.AddCloseListener(onClose) end,
    ["the first window that comes back"] = awaitOpen("UI_Joystick"),
    ["the last window that comes back"] = awaitOpen("UI_Main"),
}) do
    hasBegun = false
    playTogether(SWITCH, SCRIPT, DIALOGUE)
    hear()
    plots:StopPlot(false)
    assert(not isOpen("UI_Main") and isOpen("UI_Dialogue") and EntityAPI.GetEntity(DROPLET), what .. " begins half a plot")
    assert(not EntityAPI.GetJoyStickControlAllowed(), what .. ": the controls")
    expectWorld(stop(), "a plot begun by " .. what)
    StoryPause.OnStop = finish
    XUIManager.RemoveCloseListener(onClose)
    XUIManager.RemoveOpenListener(onOpen)
end

-- A dialogue's jump closes the HUD also where the plot does not.
play(DIALOGUE)
assert(isOpen("UI_Dialogue") and not isOpen("UI_Main"))
expectWorld(stop(), "a bare dialogue")

-- Any window that gives way to a node, or opens for it, may stop the plot.
for _, change in ipairs({"Close", "Open"}) do
    local function onChange() if plots.IsPlaying then stop() end end
    XUIManager["Add" .. change .. "Listener"](onChange)
    for id = SWITCH, LAST do
        local kind = settingsOf(id)
        if kind:find("^UI") or kind:find("^Dialogue") then
            play(id)
            if plots.IsPlaying then stop() end  -- it changed no window in that way
            expectWorld(1, ("a stop by the %s of a window for the %s"):format(change, kind))
        end
    end
    XUIManager["Remove" .. change .. "Listener"](onChange)
end

-- A story also gives its windows back when all is heard to the end, wherever the dialogue stands.
for _, nodes in ipairs({{DIALOGUE}, {DIALOGUE, DIALOGUE}, {DIALOGUE, SWITCH}, {SWITCH, DIALOGUE}}) do
    play(table.unpack(nodes))
    Steps.Until("the last line", function()
        if isOpen("UI_Dialogue") then Steps.Tap("UI_Dialogue/Panel") end
        return not plots.IsPlaying
    end)
    expectWorld(1, "a dialogue to its end, among " .. table.concat(nodes, ", "))
end

---- Answers that are wrong, or come too late

local function paramOf(window) return XUIManager.FindWindow(window):GetParam() end
local function plotState() return EntityAPI.GetPlotState(master().id) end

Harness.AllowErrors({"there is no option"})
master():GetComponent("PlotStateComponent"):SetState(0)
play(CHOICE)
local select = paramOf("UI_PlotBranchOption").onSelected
for _, position in ipairs({-1, 2}) do select(position) end
assert(plotState() == 0 and started[2].isPlaying and isOpen("UI_PlotBranchOption"))
expectWorld(stop(), "a choice outside the list")

-- Each is given while the same node of the next plot waits.
local lateAnswers = {
    [CHOICE] = function() return function() select(0) end end,
    [DIALOGUE] = function() return paramOf("UI_Dialogue").onComplete end,
    [SCRIPT] = function()
        local node = started[2]
        return function() node:stop() end
    end,
    [WALK] = function() return function() end end,  -- the stop itself makes the walk report its end
}
for id, keepAnswer in pairs(lateAnswers) do
    play(id, LAST)
    local answer = keepAnswer()
    plots:StopPlot(false)
    play(id, LAST)
    answer()
    Steps.Frames(2)
    assert(started[2].isPlaying and not started[3] and plotState() == 0, "a late answer to node " .. id)
    expectWorld(stop(), "a late answer to node " .. id)
end

---- Out of the world

playUpTo(DIALOGUE)
GameStateManager.Instance:ChangeState(GameStateName.LoginState)
expectNoPlot(0, "the title screen")
assert(isOpen("UI_LoginIn") and not isOpen("UI_Main") and Harness.Inspect().windowHistory == 0)

Harness.Quit(0)
