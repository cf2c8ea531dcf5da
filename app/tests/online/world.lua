-- A player's first walk. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local text = LangFacade.GetLang
Harness.AllowErrors({"HomeNotExists"})

local told = {}
for _, event in ipairs({201, 202, 207, 208, 210}) do
    GlobalEventListener.AddListener(event, function() told[#told + 1] = event end)
end
GlobalEventListener.AddListener(203, function(entity) if EntityAPI.IsMaster(entity) then told[#told + 1] = 203 end end)
local function expectEvents(wanted)
    assert(table.concat(told, " ") == wanted, table.concat(told, " "))
    told = {}
end
local master = EntityAPI.GetMaster

---- Into the meadow

require("Setting.Settings").Set("Language", 3)
Steps.SignIn()
Steps.Order("pace", {delay = 0.5})
Steps.ChangeScene(function()
    Steps.Tap("UI_Roles/Panel/Enter")
    Steps.Until("the level", function() return told[2] end)
    Steps.Shot("loading")
    Steps.Order("pace")
end)
expectEvents("201 202 207 203 210")
assert(not XUIManager.IsWindowOpened("UI_Loading") and CameraManager.Instance:GetCurrentLayerMask() ~= 0)
assert(master().Name == "Wren" and Steps.Text("UI_Main/Player/Hp/Text") == "240 / 240")

local robin = Steps.Until("the other player", function() return Steps.Entity("Robin") end)
Steps.Until("his walk", function() return robin.moveComponent.IsMoving and math.abs(robin.displayPosition.x) > 1.5 end)
Steps.Shot("meadow")
Steps.Tap("UI_Main/Menu")
Steps.Until("the menu", function() return Steps.Find("UI_Main/Drawer/Panel").localScale.x == 1 end)
Steps.Shot("menu")
Steps.Tap("UI_Main/Drawer/Outside")

---- By stick and by keys

local stick = XUIManager.UICamera:WorldToScreenPoint(Steps.Find("UI_Joystick/Joystick").position)
local noticed
FacadeNet.AddListener(MessageId.ToClientMonsterAiStateNotify, function() noticed = true end)
Harness.Press(0, stick.x, stick.y)
Steps.Frames()
Harness.Move(0, stick.x - 60, stick.y - 40)
Steps.Until("a walk to the south-west", function() return master().displayPosition.x < -5 end)
Harness.Release(0, stick.x - 60, stick.y - 40)
Steps.Until("a monster that notices", function() return noticed and not master().moveComponent.IsMoving end)
assert(master().displayPosition.z < -2)
Steps.Shot("monsters")
Steps.Until("the server's word", function()
    return (master().moveComponent.serverPosition - master().displayPosition):Length() < 0.5
end)

Steps.Walk("W", "the road", function(place) return place.z > -0.6 end)
Steps.Tap("UI_Main/Ride")
Steps.Until("the mount", function() return master().moveComponent.Speed > 4 end)
assert(Steps.Text("UI_Main/Ride/Text") == text("main_walk"))

-- The monsters stay behind.
local puddle = text("monster_puddle")
local gone = 0
GlobalEventListener.AddListener(GlobalEventDefine.On_Entity_Leave_Scene, function(entity)
    if entity and entity.Name == puddle then gone = gone + 1 end
end)
Steps.Walk("Right", "the east", function(place) return place.x > 7 end)
Steps.Shot("ride")
local pushes = 0
Steps.Walk("Right", "the brambles, and a monster that goes", function(place)
    assert(place.x < 15.7, "the brambles are closed")
    if place.x > 13.5 then pushes = pushes + 1 end
    return pushes > 40 and gone > 0
end)
Steps.Tap("UI_Main/Ride")
Steps.Until("the ground", function() return master().moveComponent.Speed == 4 end)

-- A line that breaks comes back to the same level, and the same place.
local place = master().displayPosition
Steps.CutLine()
expectEvents("208 207 203 210")
assert((master().displayPosition - place):Length() < 0.5)

---- Mira opens the way

local paths, triggers = ModuleFacade.GetModule("AutoPathModule"), ModuleFacade.GetModule("InteractiveModule")
local travel = Steps.Travel
local function said()
    local bubble = SceneObject.Find("Main/WorldUI/Bubbles/UI_Bubble")
    return bubble and bubble.transform:Find("content/txt_content").object:GetComponent("MeshText").text
end
local function shown(container) return SceneObject.Find("Main/WorldUI/" .. container).transform.childCount end

assert(travel(function() Steps.Tap("UI_Travel/Way") end) == AutoPathCode.NotFind)
Steps.Tip(text("travel_ask_mira"))

-- A tap on the bare ground leads there, and the guide goes on when its goal is met.
local ground = CameraManager.Instance:GetCamera():WorldToScreenPoint(Vector3(8, 0, 0))
assert(travel(function() Harness.Tap(ground.x, ground.y) end) == AutoPathCode.Success)
Steps.Tap("UI_Main/Player")
Steps.Frames(10)
assert(not master().moveComponent.IsMoving, "what lies under the HUD gets no taps")
assert((master().displayPosition - Vector3(8, 0, 0)):Length() < 0.5)
assert(Steps.Text("UI_Main/Guide/Text") == text("guide_talk"))
Steps.OpenBrambles()
Steps.Until("the next goal", function() return Steps.Text("UI_Main/Guide/Text") == text("guide_fight") end)
Steps.Until("her answer", function() return said() == text("talk_1") and not XUIManager.IsWindowOpened("UI_ErrorTips") end)
Steps.Shot("talk")

---- Berries

Steps.WalkTo(2.8, -3.5)
assert(Steps.Text("UI_Travel/Act/Text") == text("travel_gather"))
local hasBegun
triggers:addListener(InteractiveEventDefine.On_Interact_Start, function() hasBegun = EntityAPI.IsInteractState() end)
Steps.Tap("UI_Travel/Act")
Steps.Until("the picking", function() return hasBegun end)
Steps.Shot("gather")
Steps.Until("a drop that has landed", function()
    return shown("DropTexts") == 1 and SceneObject.Find("Main/WorldUI/DropTexts").transform:GetChild(0).object.activeSelf
end)
local drop = SceneObject.Find("Main/WorldUI/Drops").transform:GetChild(0).position
Steps.Shot("drop")
assert(not triggers:IsInteract())
Steps.WalkTo(drop.x, drop.z)
Steps.Until("the picking up", function() return shown("Drops") == 0 end)

---- Through the gate into the wood, over to its island, and all the way back

assert(travel(function()
    Steps.ChangeScene(function()
        Steps.Tap("UI_Travel/Way")
        Steps.Until("the marked path", function() return paths:GetCurrentPathIndex() > 1 and shown("Paths") > 5 end)
        Steps.Shot("path")
    end)
end) == AutoPathCode.Success)
expectEvents("208 201 " .. (told[3] == 202 and "202 207 203" or "207 203 202") .. " 210")
assert(WorldManager.Instance:GetSceneGroupId() == 2)
Steps.Shot("wood")

Steps.Tap("UI_Main/Ride")
Steps.WalkTo(20, -2)
assert((master().displayPosition - Vector3(20, 0, -2)):Length() < 0.5)
Steps.Shot("island")
assert(travel(function() Steps.Tap("UI_Travel/Way") end) == AutoPathCode.Success)
assert(WorldManager.Instance:GetSceneGroupId() == 1)

robin = Steps.Entity("Robin")
Steps.Until("his rest", function() return not robin.moveComponent.IsMoving end)
ModuleFacade.GetModule("SelectorModule"):SetSelectedEntity(robin)
Steps.Shot("selected")

-- A thumb that stays on the stick walks on behind the next gate, and not back through it.
Steps.WalkTo(-9, 0)
Harness.Press(0, stick.x, stick.y)
Steps.Frames()
Steps.ChangeScene(function() Harness.Move(0, stick.x - 60, stick.y) end)
assert(WorldManager.Instance:IsInHomeScene())
Steps.Until("the way past the gate", function() return master().displayPosition.x < 4 end)
Harness.Release(0, stick.x - 60, stick.y)
Steps.Until("the stop", function() return not master().moveComponent.IsMoving end)

Steps.LogOut()
assert(not WorldManager.Instance:GetCurrentScene() and not master())
Harness.Quit(0)
