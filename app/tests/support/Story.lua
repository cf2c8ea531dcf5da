-- A player's steps through Nell's story, on the meadow. Those that take `pictures` leave some if it is true.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")

local Story = {ID = 1001, NELL = 100131, DROPLET = 100199}

local function plots() return ModuleFacade.GetModule("PlotModule") end

-- She begins by herself, but only the first time; later the plot module can play `Story.ID`.
function Story.WalkUp()
    EntityAPI.MasterAutoPathToTarget(Vector3(1.5, 0, -8.2), function() end, true)
    Steps.Until("the story", function() return plots().IsPlaying end)
end

-- Until her bubble is written out.
function Story.AwaitBubble()
    Steps.Until("her bubble", function() return EntityAPI.IsBubbleOutput(Story.NELL) end)
    Steps.Until("the bubble's text", function() return not EntityAPI.IsBubbleOutput(Story.NELL) end)
end

-- From the bubble to the first line of the dialogue.
function Story.OpenDialogue(pictures)
    if pictures then Steps.Shot("bubble") end
    Harness.Tap(300, 300)
    Steps.Window("UI_Dialogue")
    assert(Steps.Text("UI_Dialogue/Panel/Text") == LangFacade.GetLang("story_line1"))
    if pictures then Steps.Shot("dialogue") end
end

-- From there through the option 0 or 1 to the end.
function Story.Choose(option, pictures)
    Steps.Tap("UI_Dialogue/Panel")
    Steps.Tap("UI_Dialogue/Panel")
    Steps.Window("UI_PlotBranchOption")
    if pictures then Steps.Shot("choice") end
    Steps.Tap("UI_PlotBranchOption/Option" .. option)
    Story.AwaitBubble()
    if pictures then Steps.Shot("farewell") end
    Harness.Tap(300, 300)
    Steps.Window("UI_ClickNode")
    if pictures then Steps.Shot("click") end
    assert(EntityAPI.GetPlotState(EntityAPI.GetMaster().id) == option + 1)
    Steps.Tap("UI_ClickNode/Btn_Click")
    Steps.Until("the end", function() return not plots().IsPlaying end)
    Steps.Window("UI_Main")
end

-- All of it, once it has begun.
function Story.Hear(option, pictures)
    Story.AwaitBubble()
    Story.OpenDialogue(pictures)
    Story.Choose(option, pictures)
end

return Story
