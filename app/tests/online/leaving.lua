-- The world is left, and the line breaks, at awkward moments. Whatever the scripts hold then, they get in again.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Line = require("Net.Line")
local Event, world = GlobalEventDefine, WorldManager.Instance

local counts = {}
local function count(event) return counts[event] or 0 end
for _, event in ipairs({201, 202, 207, 210}) do
    GlobalEventListener.AddListener(event, function() counts[event] = count(event) + 1 end)
end

-- To the title screen while the level loads, when it stands, and in the last frame before the scene is ready.
for _, moment in ipairs({Event.On_Start_Load_Scene, Event.On_Scene_Load_Complete, Event.On_Master_Enter_Scene}) do
    local hasLeft
    local function leave()
        GlobalEventListener.RemoveListener(moment, leave)
        TimeFacade.CallEndOfFrame(function()
            Line.Leave()
            hasLeft = true
        end)
    end
    GlobalEventListener.AddListener(moment, leave)
    Steps.Tap("UI_LoginIn/Buttons/Start")
    Steps.Tap("UI_Roles/Panel/Enter")
    Steps.Until("the leaving", function() return hasLeft and Scene.GetActive().name == "EmptyScene" end)
    Steps.Window("UI_LoginIn")
    assert(count(210) == 0 and not world:GetCurrentScene() and not EntityAPI.GetMaster(), moment)
    assert(not XUIManager.IsWindowOpened("UI_Loading") and not XUIManager.IsWindowOpened("UI_Main"), moment)
end
Steps.LogIn()

-- A key that is held through a change of scene moves nobody meanwhile, and the new player afterwards.
local steersNobody = 0
GlobalEventListener.AddListener(Event.OnJoysticMoving, function()
    if not EntityAPI.GetMaster() then steersNobody = steersNobody + 1 end
end)
Steps.Order("pace", {delay = 0.3})
GlobalEventListener.AddListener(Event.On_Leave_Scene, function() Harness.Key("Left", true) end)
Steps.CutLine()
Steps.Order("pace")
Steps.Walk("Left", "a walk", function(place) return place.x < -2 end)
assert(steersNobody > 0)

-- A tap on a button is none on the world.
local taps = 0
GameInputManager.Instance:AddSimpleTapListener(function() taps = taps + 1 end)
Steps.Tap("UI_Main/Ride")
assert(taps == 0)
Harness.Tap(900, 100)
Steps.Until("the tap", function() return taps == 1 end)

-- One on a scene object names it.
local mira, tapped = EntityAPI.GetEntity(100101), nil
GlobalEventListener.AddListener(Event.On_Select_Dynamic_Entity, function(entity) tapped = entity end)
Steps.Until("the tap on Mira", function()
    Steps.TapOn(mira)
    Steps.Frames()
    return tapped == mira
end)

-- The server says where the leader is.
local leader
Line.Listen(MessageId.TeamGetFollowInfoResponse, "team.TeamFollowInfoResponse", function(answer) leader = answer end)
Line.Send(MessageId.TeamGetFollowInfoRequest)
Steps.Until("the leader", function() return leader end)
assert(leader.sceneId == world:GetSceneId() and leader.posY == Steps.Entity("Robin").displayPosition.z)

-- The line was cut above. Once the player has left, the HUD hears no more of settings.
Steps.LogOut()
require("UI.UI_Main").ShowAll = function() error("it shows a world that is gone") end
require("Setting.Settings").Set("Language", 2)
Harness.Quit(0)
