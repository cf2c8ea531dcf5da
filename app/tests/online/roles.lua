-- What belongs to a role stays with it when its line breaks, and ends when another one enters.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Story = dofile(Harness.folder .. "/../support/Story.lua")
local Guide, Line = require("Game.Guide"), require("Net.Line")
local protobuf = require("protobuf")

local MIRA, FAVOURS = 100101, TableName.PlayerNpcFavour
local scenes, plots = ModuleFacade.GetModule("SceneModule"), ModuleFacade.GetModule("PlotModule")

-- The next goal of the guide, Mira's friendship, and whether Nell's story would begin.
local function expect(goal, favour, isNew, when)
    Steps.Until(when .. ": the guide", function() return Steps.Text("UI_Main/Guide/Text") == LangFacade.GetLang("guide_" .. goal) end)
    assert(scenes:GetNpcFavourLevel(MIRA) == favour and ConditionFacade.isFit(11) == isNew, when)
end

Steps.LogIn()
expect("talk", 1, true, "at first")
Steps.Push(MessageId.ToClientTableChangeNotify, "client.TableChangeNotify", {changes = {{table_id = FAVOURS, rows = {{
    op = TableOp.InsertOrUpdate, id_columns = {0}, id_values = {{long_val = Line.role.uid}},
    columns = {PlayerNpcFavourColumnName.PlayerNpcFavourPack}, values = {{bytes_val = protobuf.encode("data.NpcFavourPack", {npcFavour = {{npcId = MIRA, level = 5}}})}},
}}}}})
Guide.Tick("talk")
Guide.Tick("fight")

-- Whoever skips the story has heard it.
expect("story", 5, true, "before the story")
Story.WalkUp()
Steps.Window("UI_PlotSkip")
Steps.Tap("UI_PlotSkip/Skip")
Steps.Window("UI_Main")
expect("ride", 5, false, "after the skip")
Steps.Shot("skipped")
Steps.CutLine()
assert(not plots.IsPlaying)
expect("ride", 1, false, "after a break")  -- the server sends the friendships anew

Steps.LogOut()
Steps.SignIn()
Steps.Tap("UI_Roles/Panel/Slot2")
Harness.Type("Robin")  -- the cursor is there already
Steps.Key("Return")
Steps.Until("the new role", function() return #Line.roles == 2 end)
Steps.Enter()
assert(Line.role.name == "Robin" and FacadeDTable.GetTable(FAVOURS):getCount() == 1)
expect("talk", 1, true, "the second role")
Steps.Shot("second")
Harness.Quit(0)
