-- On a slow line the server sends the player on before it has heard that he has arrived. He arrives all the same.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local World = require("Game.World")
local MEADOW, WOOD, HOME, NOWHERE = 1, 2, 4, 5
local PLACES = {[MEADOW] = {0, 0}, [WOOD] = {-13, 0}, [HOME] = {15, 3}}

local function send(group)
    local place = PLACES[group] or {0, 0}
    Steps.Order("place", {group = group, x = place[1], z = place[2]})
end

Steps.LogIn()
Steps.Order("pace", {delay = 0.3})
for _, way in ipairs({{HOME, MEADOW}, {HOME, WOOD}, {MEADOW, HOME}}) do
    local first, second = table.unpack(way)
    Steps.ChangeScene(function()
        send(first)
        Steps.Until("the first level", function() return WorldManager.Instance:GetSceneGroupId() == first and World.progress == 1 end)
        send(second)
        Steps.Until("the second scene", function() return WorldManager.Instance:GetSceneGroupId() == second end)
    end)
    local display = EntityAPI.GetMaster().displayComponent
    Steps.Until("the player's figure", function()
        local root = display:GetActorRoot()
        return root and root.object.activeInHierarchy
    end)
    Steps.Shot("arriving" .. second)
end
Steps.Order("pace")

-- The answer does not come at all. After a while he may give up.
Steps.Swallow(MessageId.ClientEnterScene, function() send(MEADOW) end)
local leave = Steps.Find("UI_Loading/Leave").object
Steps.Until("the way out", function() return leave.activeSelf end)
Steps.Shot("endless")
Steps.Tap("UI_Loading/Leave")
Steps.Tap("UI_Alert/Panel/Buttons/Confirm")
Steps.Window("UI_LoginIn")
Steps.LogIn()

---- A place that has no level says so, and the player finds his way out.

Harness.AllowErrors({"Scene/0.scene", "加载场景失败", "scene_5"})  -- it has no name either
local friendships = FacadeDTable.GetTable(33)
assert(friendships:getCount() == 1)
send(NOWHERE)
Steps.Window("UI_Alert")
assert(Steps.Text("UI_Alert/Panel/Content") == LangFacade.GetLang("load_failed"))
Steps.Shot("nowhere")
Steps.Answer("Cancel")
Steps.Window("UI_LoginIn")
assert(not XUIManager.IsWindowOpened("UI_Loading") and friendships:getCount() == 0)
Harness.Quit(0)
