-- Nell's story, by taps; then every way out of each of its nodes. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Graphs = dofile(Harness.folder .. "/../support/Graphs.lua")
local protobuf = require("protobuf")

local STORY, NELL, DROPLET = 1001, 100131, 100199
local WINDOWS = {"UI_Mask", "UI_PlotSkip", "UI_Dialogue", "UI_PlotBranchOption", "UI_ClickNode"}
local master, isOpen = EntityAPI.GetMaster, XUIManager.IsWindowOpened

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
local plots = ModuleFacade.GetModule("PlotModule")

local started, ended = {}, 0  -- the nodes of the plot by kind; how often its action ran
GraphFacade.timelineGraph:SetNodeStartCallback(function(node)
    if node.nodeVo then started[node.nodeVo.nodeName] = node end
end)
local function onEnd() ended = ended + 1 end
local function reach(kind) return Steps.Until(kind, function() return started[kind] end) end

local function expectWorld(actions, when)
    local function check(holds, what) assert(holds, when .. ": " .. what) end
    check(not plots.IsPlaying and not GraphFacade.timelineGraph.isPlaying, "it still plays")
    for kind, node in pairs(started) do check(not node.isPlaying, kind .. " still plays") end
    check(ended == actions, "its action ran " .. ended .. " times")
    check(EntityAPI.GetJoyStickControlAllowed() and master().displayComponent.IsCameraFollow, "the controls")
    check(not EntityAPI.GetEntity(DROPLET) and not master().autoPathComponent.IsAutoPath, "the actors")
    Steps.Until(when .. ": the windows", function()
        for _, window in ipairs(WINDOWS) do if isOpen(window) then return false end end
        return isOpen("UI_Main") and isOpen("UI_Joystick")
    end)
    Steps.Until(when .. ": the title", function() return master().titleComponent.IsShow end)
    started, ended = {}, 0
end

local function playByTaps(option, pictures)
    local function shot(name) if pictures then Steps.Shot(name) end end
    local bubble = reach("BubbleNode")
    assert(not isOpen("UI_Main") and not EntityAPI.GetJoyStickControlAllowed() and not master().titleComponent.IsShow)
    assert((EntityAPI.GetEntity(DROPLET).displayPosition - Vector3(-0.8, 0, -9)):Length() < 0.1)
    local robin = Steps.Entity("Robin")
    assert(not robin or not robin.displayComponent.IsShow)
    Steps.Until("the bubble's text", function() return not EntityAPI.IsBubbleOutput(NELL) end)
    shot("bubble")
    assert(bubble.isPlaying)
    Harness.Tap(300, 300)

    Steps.Window("UI_Dialogue")
    assert(Steps.Text("UI_Dialogue/Panel/Text") == LangFacade.GetLang("story_line1"))
    shot("dialogue")
    if not option then return end
    Steps.Tap("UI_Dialogue/Panel")
    Steps.Tap("UI_Dialogue/Panel")
    Steps.Window("UI_PlotBranchOption")
    shot("choice")
    Steps.Tap("UI_PlotBranchOption/Option" .. option)
    Steps.Window("UI_ClickNode")
    shot("click")
    assert(EntityAPI.GetPlotState(master().id) == option + 1)
    assert((started.EmotionNode ~= nil) == (option == 0) and (started.DisplayVisibleNode ~= nil) == (option == 1))
    Steps.Tap("UI_ClickNode/Btn_Click")
    Steps.Until("the end", function() return not plots.IsPlaying end)
end

---- He walks up to her

local function walkTo(x, z) EntityAPI.MasterAutoPathToTarget(Vector3(x, 0, z), function() end, true) end
walkTo(1.5, -8.2)
playByTaps(0, true)
expectWorld(0, "the first time")
assert(not ConditionFacade.isFit(11), "it counts as seen")
Steps.Until("the camera", function()
    return (CameraManager.Instance:GetCurrentLookPosition() - master().displayPosition):Length() < 1
end)
Steps.Shot("after")

local reports = {
    [30107] = protobuf.encode("scene.TriggerObjectFunRequest", {dynamicObjectId = NELL, funType = 9, funId = 1}),
    [40321] = protobuf.encode("Int32Wrapper", {val = STORY}),
}
Steps.Until("both reports", function()
    for _, message in ipairs(Steps.Order("received").messages or {}) do
        if reports[message.id] and message.content == Steps.Base64(reports[message.id]) then reports[message.id] = nil end
    end
    return not next(reports)
end)

---- The other choice; a skip

plots:PlayPlot(STORY, false, onEnd)
plots:PlayPlot(STORY, false, error)  -- refused
playByTaps(1)
expectWorld(1, "the other choice")

plots:PlayPlot(STORY, false, onEnd)
playByTaps(nil)
Steps.Tap("UI_PlotSkip/Skip")
expectWorld(1, "the skip")
XUIManager.CloseAllWindow(false)
XUIManager.GoBackWindow()
assert(not isOpen("UI_Main") and not isOpen("UI_Dialogue"), "no step stays in the history")
XUIManager.OpenWindow("UI_Joystick")
XUIManager.OpenWindow("UI_Main")

---- Every way out

-- The story's switch and actor, then that node of it, then a long wait.
local story = ResFacade.LoadDataAssetByPath("DataAsset/tlgraph/1001.tlgraph"):getGraphData()
local function excerpt(...)
    local graph = Graphs.New()
    for _, id in ipairs({...}) do
        local node, settings = story:getNodeByGuid(id), {}
        for i = 0, #node:getNodePropertyList() - 1 do
            local property = node:getNodePropertyList()[i]
            if property.proName ~= "flow" then settings[property.proName] = property end
        end
        Graphs.Add(graph, node.nodeName, settings)
    end
    Graphs.Add(graph, "ActionNode", {delayTime = 1000})
    return GraphNodeObject(graph)
end
local SWITCH, ACTOR, DIALOGUE, LAST = 2, 5, 15, story:getMaxNodeId()

local ways = {
    stop = function() plots:StopPlot(true) return 1 end,
    force = function()
        plots:PlayPlot(STORY, true, error)
        assert(plots.IsPlaying)
        plots:StopPlot(false)
        return 0
    end,
}
local function leave() Steps.ChangeScene(function() Steps.Order("cut") end) return 0 end
local hasLeft = {BubbleNode = false, DialogueNode = false, EntityMoveNode = false, CameraMoveNode = false}

for id = 3, LAST do
    local kind = story:getNodeByGuid(id).nodeName
    ways.leave = hasLeft[kind] == false and leave or nil
    if id ~= ACTOR and kind ~= "ConditionNode" then  -- that one may end the plot by itself
        for way, takeIt in pairs(ways) do
            plots:PlayGraph(excerpt(SWITCH, ACTOR, id), onEnd)
            reach(kind)
            expectWorld(takeIt(), way .. " at " .. kind)
        end
        hasLeft[kind] = true
    end
end

-- From inside of a node.
local function stop() plots:StopPlot(true) end
plots:addListener(PlotEventDefine.Open_Function, stop)
plots:PlayGraph(excerpt(SWITCH, LAST, ACTOR), onEnd)
reach("OpenFunctionNode")
Steps.Frames()
expectWorld(1, "a listener's stop")
plots:removeListener(PlotEventDefine.Open_Function, stop)

local StoryPause = require("UICom.StoryPause")
StoryPause.OnStart = stop
plots:PlayGraph(excerpt(SWITCH, 3, ACTOR), onEnd)
reach("LuaNode")
Steps.Frames()
expectWorld(1, "a script's stop")

-- An answer that comes late changes nothing.
local choice = require("UI.UI_PlotBranchOption")
local setParam, onSelected = choice.OnSetParam
XUIManager.ClearCache()
function choice:OnSetParam(param)
    onSelected = param.onSelected
    setParam(self, param)
end
local stateBefore = EntityAPI.GetPlotState(master().id)
plots:PlayGraph(excerpt(DIALOGUE + 1), onEnd)
ways.stop()
onSelected(stateBefore == 1 and 1 or 0)
assert(EntityAPI.GetPlotState(master().id) == stateBefore)
expectWorld(1, "a late choice")

-- A dialogue's jump closes the HUD also where the plot does not.
plots:PlayGraph(excerpt(DIALOGUE), onEnd)
assert(isOpen("UI_Dialogue"))
expectWorld(ways.stop(), "a bare dialogue")

Harness.Quit(0)
