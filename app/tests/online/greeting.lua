-- Another player is greeted with faces and words, and answers. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Line = require("Net.Line")
local Settings = require("Setting.Settings")

local heard = {}
Line.Listen(MessageId.ChatMessageNotify, "chat.ReceiverChatMessage", function(message) heard[message.uid] = message.content end)
local function isCardShown() return Steps.Find("UI_Main/Person").object.activeSelf end

local function countBubbles(text)
    local count, bubbles = 0, SceneObject.Find("Main/WorldUI/Bubbles").transform
    for i = 0, bubbles.childCount - 1 do
        local content = bubbles:GetChild(i):Find("content/txt_content")
        if content and content.object.activeInHierarchy and content.object:GetComponent("MeshText").text == text then count = count + 1 end
    end
    return count
end

Settings.Set("Language", 3)
Steps.LogIn()
local master, robin = EntityAPI.GetMaster(), Steps.Until("the other player", function() return Steps.Entity("Robin") end)
Steps.Until("his walk", function() return robin.moveComponent.IsMoving end)
Steps.Until("his rest", function() return not robin.moveComponent.IsMoving end)
assert(not isCardShown())
Steps.TapOn(robin)
Steps.Until("his card", isCardShown)
assert(Steps.Text("UI_Main/Person/Name") == "Robin" and not master.moveComponent.IsMoving)

local function greet(name, word)
    heard = {}
    Steps.Tap("UI_Main/Person/" .. name)
    Steps.Until("the answer to " .. name, function() return heard[master.id] == name and heard[robin.id] == name end)
    assert(not word or countBubbles(LangFacade.GetLang(word)) == 2)
    Steps.Frames(10)
    Steps.Shot(name)
end
greet("Smile")
greet("Hello", "greet_hello")
Settings.Set("Language", 1)
greet("Wince")
greet("Day", "greet_day")

Steps.Key("Escape")
assert(not isCardShown())
Steps.TapOn(robin)
Steps.Until("his card", isCardShown)
Settings.Set("OtherModels", 0)
assert(not isCardShown(), "he is hidden")
Settings.Set("OtherModels", 1)
Steps.TapOn(robin)
Steps.Until("his card", isCardShown)

local ground = CameraManager.Instance:GetCamera():WorldToScreenPoint(Vector3(0, 0, -3))
Harness.Tap(ground.x, ground.y)
Steps.Until("the end of the card", function() return not isCardShown() end)
Harness.Quit(0)
