-- What a computer's player has in place of a phone's gestures and its back key.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")

local closed = {}
GlobalEventListener.AddListener(GlobalEventDefine.On_Back_Key, function(name) closed[#closed + 1] = name or "nothing" end)
local function goBack(expected)
    Steps.Frames()
    Steps.Key("Escape")
    assert(table.concat(closed, " ") == expected, expected .. ", not " .. table.concat(closed, " "))
    closed = {}
end

Steps.Window("UI_LoginIn")
goBack("nothing")
Steps.ShowHud()
Steps.Menu("News")
goBack("nothing")
assert(not XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))

-- The top window that a finger could close
XUIManager.OpenWindow("UI_Widgets")
Steps.Window("UI_Widgets")
XUIManager.OpenWindow("UI_Settings")
goBack("UI_Settings")
UI_Alert.ShowCommonOK("No way round", nil, nil, function() end)
goBack("UI_Alert")
UI_Alert.Show(UI_Alert.Type_Center + UI_Alert.Type_Content, "One has to agree", nil, nil, nil, nil, -1, nil, function() end)
goBack("nothing")
Steps.Tap("UI_Alert/Panel/Buttons/Center")

UI_AlertTip.ShowCommonOK("Here, too", nil, function() end)
goBack("nothing")
for _, dialog in ipairs({"UI_AlertTip", "UI_Alert"}) do
    local answer
    _G[dialog].ShowCommonOKCancel("Really?", nil, nil, function(value) answer = value end)
    goBack(dialog)
    assert(answer == -1)
end

-- The wheel scrolls the bag.
local bag = Steps.Find("UI_Widgets/Panel/Pages/Bag/Items")
local place = XUIManager.UICamera:WorldToScreenPoint(bag.position)
Harness.TurnWheel(place.x, place.y, -3)
Steps.Frames()
assert(bag.object:GetComponent("XRingList").StartIndex > 0)
goBack("UI_Widgets")

-- A text has the keys first.
local typed
UI_Alert.StaticTypeShow(5, "", "Its name?", nil, nil, nil, -1, nil, function(value) typed = value end)
Steps.Window("UI_Alert")
Harness.Type("Wren")
goBack("")
Steps.Tap("UI_Alert/Panel/Input")
Harness.Type("!")
Steps.Key("Return")
assert(typed == "Wren!" and not XUIManager.IsWindowOpened("UI_Alert"))
Harness.Quit(0)
