-- The server sends the player on before he has arrived, on a line that is slow and sometimes breaks, while he holds a key.
-- However that falls out, he stands in the last place in the end, and can walk.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")

local ROUNDS = 12
local PLACES = {{group = 1, x = 0, z = 0}, {group = 2, x = -13, z = 0}, {group = 4, x = 15, z = 3}, {group = 6, x = 15, z = 12}}
local KEYS = {"Left", "Right", "Up", "Down"}
local function any(list) return list[math.random(#list)] end

math.randomseed(3)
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
        Steps.Frames(math.random(0, 60))
    end
    if round % 4 == 0 then Steps.Order("cut") end
    Harness.Key(key, false)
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
Steps.ExpectFreePlayer("in the end")
Harness.Quit(0)
