-- A slow line costs the player nothing. With fingers that tap on all the while he gets into the game and stays there, and the hero
-- walks as far as ever.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local MEADOW, HOME = 1, 4

local function isAtTitle() return XUIManager.IsWindowOpened("UI_LoginIn") end

-- Taps there every 0.4 seconds.
local function tapOn(what, point, isDone)
    Steps.Until(what, function()
        Harness.Tap(point.x, point.y)
        Steps.Frames(20)
        return isDone()
    end)
end

for _, delay in ipairs({1.2, 3}) do
    Steps.Window("UI_LoginIn")
    Steps.Order("pace", {delay = 2 * delay})
    tapOn("the roles", Steps.PointOf(Steps.Find("UI_LoginIn/Buttons/Start")), function() return not isAtTitle() end)
    Steps.Order("pace")
    Steps.Enter()

    -- South of the hero, until he stands at the shore.
    Steps.Order("pace", {delay = delay})
    local taps = 0
    tapOn("the shore", Vector3(640, 290), function()
        assert(not isAtTitle(), delay)
        taps = taps + 1
        return taps == 20
    end)
    assert(EntityAPI.GetMaster().displayPosition.z < -8)

    Steps.Place(MEADOW, -7, 0.3)
    local master = EntityAPI.GetMaster()
    Harness.Key("D", true)
    Steps.Frames(200)
    Harness.Key("D", false)
    assert(master.displayPosition.x > 8, master.displayPosition.x)
    Steps.Order("pace")
    Steps.LogOut()
end

---- What opens under a busy finger

-- After a journey another button.
Steps.LogIn()
for gap = 5, 25, 10 do
    Steps.Place(MEADOW, 0, 0)
    local home = Steps.PointOf(Steps.Find("UI_Home/Home"))
    Harness.Tap(home.x, home.y)
    Steps.Frames(gap)
    Harness.Tap(home.x, home.y)
    Steps.Frames(100)
    assert(WorldManager.Instance:GetSceneGroupId() == HOME, gap)
end

-- A question, which is asked again.
NetworkUtils.GameServerAutoReconnetCount = 0
Steps.Order("cut")
Steps.Tap("UI_Alert/Panel/Buttons/Cancel")
assert(not isAtTitle())
Steps.ChangeScene(function() Steps.Answer("Confirm") end)
Harness.Quit(0)
