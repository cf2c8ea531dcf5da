-- Nell's story, by taps. Look at the pictures that it leaves. ../storyExits.lua stops it at each of its nodes.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Story = dofile(Harness.folder .. "/../support/Story.lua")
local protobuf = require("protobuf")

local STORY, NELL, DROPLET = Story.ID, Story.NELL, Story.DROPLET
local WINDOWS = {"UI_Mask", "UI_PlotSkip", "UI_Dialogue", "UI_PlotBranchOption", "UI_ClickNode"}
local master, isOpen = EntityAPI.GetMaster, XUIManager.IsWindowOpened

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
local plots = ModuleFacade.GetModule("PlotModule")
local hudsTapListeners = Harness.Inspect().tapListeners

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
    check(EntityAPI.GetJoyStickControlAllowed(), "the controls")
    check(not EntityAPI.GetEntity(DROPLET) and not master().autoPathComponent.IsAutoPath, "the actors")
    local count = Harness.Inspect()
    check(count.tapListeners == hudsTapListeners and count.windowHistory == 0 and count.detectsUi == 1, "taps, or the windows' history")
    Steps.Until(when .. ": the windows", function()
        for _, window in ipairs(WINDOWS) do if isOpen(window) then return false end end
        return isOpen("UI_Main") and isOpen("UI_Joystick")
    end)
    Steps.Until(when .. ": the camera", function()
        return (CameraManager.Instance:GetCurrentLookPosition() - master().displayPosition):Length() < 1
    end)
    Steps.Until(when .. ": the title", function() return master().titleComponent.IsShow end)
    started, ended = {}, 0
end

local function playByTaps(option, pictures)
    local bubble = reach("BubbleNode")
    assert(not isOpen("UI_Main") and not EntityAPI.GetJoyStickControlAllowed() and not master().titleComponent.IsShow)
    assert((EntityAPI.GetEntity(DROPLET).displayPosition - Vector3(-0.8, 0, -9)):Length() < 0.1)
    local robin = Steps.Entity("Robin")
    assert(not robin or not robin.displayComponent.IsShow)
    Story.AwaitBubble()
    assert(bubble.isPlaying)
    Story.OpenDialogue(pictures)
    if not option then return end
    Story.Choose(option, pictures)
    assert((started.EmotionNode ~= nil) == (option == 0) and (started.DisplayVisibleNode ~= nil) == (option == 1))
end

---- He walks up to her

Story.WalkUp()
playByTaps(0, true)
expectWorld(0, "the first time")
assert(not ConditionFacade.isFit(11), "it counts as seen")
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

-- A stop in the middle of his walk stops him on the server too.
Steps.WalkTo(0, -4)
Steps.Order("received")
plots:PlayPlot(STORY, false, onEnd)
Steps.Until("his walk", function() return master().moveComponent.IsMoving end)
plots:StopPlot(true)
Steps.Until("the server's stop", function()
    for _, message in ipairs(Steps.Order("received").messages or {}) do
        if message.id == MessageId.ClientInterruptMove then return true end
    end
end)
expectWorld(1, "a stop on the way")

-- Who falls in the middle of a line can get up at once.
plots:PlayPlot(STORY, false, onEnd)
playByTaps(nil)
master().hpComponent.Hp = 0
expectWorld(0, "a fall")
assert(Steps.Find("UI_Main/Skills/Fallen").object.activeInHierarchy)

Harness.Quit(0)
