-- The sample's one story, "DataAsset/tlgraph/1001.tlgraph": its lines, its conditions, and whether it was seen.

local Conditions = require("Condition2.ConditionFacade2")
local Guide = require("Game.Guide")
local Role = require("Game.Role")

local STORY = 1001  -- its last node opens the function of this id

local Story = {
    dialogues = {
        [1] = {speaker = "npc_nell", "story_line1", "story_line2"},
    },
    questions = {story_stay = "story_line2"},  -- by their first answers
}

local isSeen = false
local isArriving = false  -- a story that began now would get the HUD laid over it

local function hasPlotState(state)
    return function(entityId) return EntityAPI.GetPlotState(entityId or EntityAPI.GetMaster().id) == state end
end

-- By the key of their row in the table "condition".
local CONDITIONS = {
    [11] = function() return not isSeen and not isArriving end,
    [12] = hasPlotState(1),
    [13] = hasPlotState(2),
}

local function setSeen(seen)
    isSeen = seen
    if seen then Guide.Tick("story") end
    Conditions.Refresh()
end

function Story.Player() return ModuleFacade.GetModule("PlotModule") end

-- Whoever skips it knows it, too.
function Story.Skip()
    setSeen(true)
    Story.Player():StopPlot(true)
end

function Story.Init()
    Conditions.AddRule("Key", function(key, target) return not CONDITIONS[key] or CONDITIONS[key](target) end)
    Story.Player():addListener(PlotEventDefine.Open_Function, function(id) if id == STORY then setSeen(true) end end)
    Role.OnChange(function() setSeen(false) end)
    -- Who falls in the middle of it can get up at once.
    GlobalEventListener.AddListener(GlobalEventDefine.On_Master_Die, function() Story.Player():StopPlot(false) end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Start_Load_Scene, function() isArriving = true end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, function() isArriving = true end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, function() isArriving = false end)
end

return Story
