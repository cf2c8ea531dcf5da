-- Over the water and back by balloon. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local master = EntityAPI.GetMaster

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
Steps.Place(2, 4, 0)
local function height() return master().moveComponent.FlyHeight end
local function offered() return Steps.Find("UI_Travel/Act").object.activeSelf and Steps.Text("UI_Travel/Act/Text") end

-- It takes only who asks for it.
local function approach()
    local envelope = CameraManager.Instance:GetCamera():WorldToScreenPoint(EntityAPI.GetEntity(100202).displayPosition + Vector3(1.4, 0, 2.5))
    assert(Steps.Travel(function() Harness.Tap(envelope.x, envelope.y) end) == AutoPathCode.Success)
end
approach()
assert(offered() == LangFacade.GetLang("travel_fly"))
Steps.Frames(30)
Steps.Shot("balloon")
Steps.Tap("UI_Travel/Act")
Steps.Tap("UI_Travel/Act")  -- an impatient one; the button may have gone
Steps.Frames(16)
Steps.Shot("boarding")
Harness.AllowErrors({"PlayerInteracting"})
Steps.Tap("UI_Main/Ride")  -- the snail has no room in the basket
Steps.Until("the rise", function() return height() > 0.8 end)
Steps.Shot("rising")
Steps.Tap("UI_Main/Ride")
Steps.AwaitMessages()
assert(require("Net.Line").summary.mountId == 0)
Steps.Until("the other side", function() return master().displayPosition.x > 15 end)
Steps.Shot("landing")
Steps.Until("the ground", function() return height() == 0 end)
Steps.ExpectFreePlayer("on the island")
Steps.Shot("island")

-- Who is on his way is taken along.
Steps.WalkTo(4, 0)
assert(height() == 0)

-- A line that breaks in the air. When the server goes on, he is let down.
local function rise()
    Steps.Tap("UI_Travel/Act")
    Steps.Until("the rise", function() return height() > 1 end)
end
approach()
Steps.Order("silence")
rise()
Steps.Until("his request", function() return height() > 5.5 end)
Steps.Order("silence", {on = false})
Steps.Order("cut", {resume = true})
Steps.Until("the ground", function() return height() == 0 end)
Steps.ExpectFreePlayer("let down")
approach()
rise()
Steps.CutLine()
assert(height() == 0)
Steps.ExpectFreePlayer("after the cut")
assert(offered(), "whoever is left in the basket can fly at once")
Harness.Quit(0)
