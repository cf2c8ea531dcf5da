-- Through the four pages of UI_Widgets by touch alone, with a picture of each. It runs at two sizes of the screen.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")

local PAGES, TREE = "UI_Widgets/Panel/Pages/", "UI_Widgets/Panel/Menu/Tree/"

local function widget(path, class) return Steps.Find(PAGES .. path).object:GetComponent(class) end

local function middle(transform)
    local rect = transform.rect
    local point = XUIManager.UICamera:WorldToScreenPoint(transform:TransformPoint(Vector3(rect.x + rect.width / 2, rect.y + rect.height / 2)))
    return point.x, point.y
end

-- Leaves the finger down.
local function drag(x, y, toX, toY, heldFrames)
    Harness.Press(0, x, y)
    Steps.Frames(heldFrames or 1)
    for step = 1, 5 do
        Harness.Move(0, x + (toX - x) * step / 5, y + (toY - y) * step / 5)
        Steps.Frames(1)
    end
end

local function swipe(x, y, toX, toY, heldFrames)
    drag(x, y, toX, toY, heldFrames)
    Harness.Release(0, toX, toY)
    Steps.Frames(2)
end

Steps.Window("UI_LoginIn")
Steps.ShowHud()
XUIManager.OpenWindow("UI_Widgets")
Steps.Window("UI_Widgets")

---- Bag
local bag = widget("Bag/Items", "XRingList")
local columns = bag.cellItemCount
assert(columns == (XUIManager.SaveAreaWidth > 2000 and 9 or 7), "the bag has " .. columns .. " columns")
local function icon(index) return bag:GetItemAt(index).transform:Find("Icon") end

local x, y = middle(icon(2 * columns + 1))
swipe(x, y, x, y + 200)
local released = bag.StartIndex
assert(bag:GetSelectIndex() == 0, "a fling is no tap")
Steps.Until("the bag to coast", function() return bag.StartIndex > released end)
assert(Steps.Find(PAGES .. "Bag/Up").object.activeSelf)

Steps.Tap(PAGES .. "Bag/Sort/Title")
Steps.Shot("sort")
Steps.Tap(PAGES .. "Bag/Sort/Options/Option2")
assert(Steps.Text(PAGES .. "Bag/Sort/Title/Text") == "By amount" and bag.StartIndex == 0)
assert(bag:GetItemAt(0):GetUI("Count").text == "99" and not Steps.Find(PAGES .. "Bag/Up").object.activeSelf)
Steps.Tap(PAGES .. "Bag/Sort/Title")
Steps.Tap(PAGES .. "Bag/Sort/Options/Option2")
assert(not Steps.Find(PAGES .. "Bag/Sort/Options").object.activeSelf, "the chosen option closes the list, too")

Steps.Tap(PAGES .. "Bag/Items/Content/template_4/Name")
assert(bag:GetSelectIndex() == 3)

local slot = widget("Bag/Slots", "XList"):GetUI(2)
x, y = middle(icon(9))
local slotX, slotY = middle(slot.transform)
swipe(x, y, slotX, slotY, 30)
assert(slot:GetData().uiParam == bag:GetItemParamAt(9) and bag.StartIndex == 0)
Steps.Shot("bag")
swipe(slotX, slotY, slotX, slotY + 250)
assert(not slot:GetData().uiParam, "beside the slots a good is taken out")

---- Form: a branch of the second level opens, and selects its first leaf
Steps.Tap(TREE .. "Node0/Node1/Title")
assert(Steps.Find(PAGES .. "Form").object.activeSelf and Steps.Find(TREE .. "Node0/Node1/Node0/Title/Chosen").object.activeSelf)
Steps.Tap(PAGES .. "Form/Name")
Harness.Type("Marina of the Dawn")
Steps.Frames()
assert(widget("Form/Name", "XMeshInputItem").text == "Marina of th")
for _, step in ipairs({{"Down", "Slider"}, {"Up", "Name"}}) do
    Harness.Key(step[1], true)
    Steps.Frames()
    Harness.Key(step[1], false)
    Steps.Frames()
    assert(EventSystem.selected.name == step[2], step[1])
end

Steps.Tap(PAGES .. "Form/Amount/Slider")
local half = widget("Form/Amount", "XNumInputGroup"):GetCurrentNum()
Steps.Tap(PAGES .. "Form/Amount/Plus")
assert(math.abs(half - 10.5) < 1 and Steps.Text(PAGES .. "Form/Amount/Number") == half + 1 .. "/20")

local cards, arrived = widget("Form/Cards", "XRingList"), nil
cards:SetMoveCompleteCallback(function(index) arrived = index end)
x, y = middle(cards.transform)
swipe(x, y, x - 150, y)
Steps.Until("the second page", function() return arrived == 4 end)
Steps.Shot("form")

---- Map
Steps.Tap(TREE .. "Node1/Title")
Steps.Tap(TREE .. "Node1/Node0/Title")
x, y = middle(Steps.Find(PAGES .. "Map/Tiles"))
swipe(x, y, x - 60, y + 40)
local tiles = Steps.Find(PAGES .. "Map/Tiles/Content").childCount
assert(tiles > 50 and tiles < 400, tiles)
Steps.Frames(80)
Steps.Shot("map")
local trail, fog = widget("Map/Trail", "ScratchImageMono"), widget("Map/Trail/Fog", "Image").material
local function readFog()
    local folder = LocalStorageFacade.GetFullLocalStoragePath("", LocalStorageType.PersistentData)
    XUIManager.SaveTexture2D(fog:GetTexture(Material.PropertyToID("_AlphaTex")), folder, "fog.png")
    return io.open(folder .. "/fog.png", "rb"):read("a")
end
trail:ShowHistoryPathAsync({Vector2(100, 100), Vector2(300, 200)})
trail:InitScratchImage()
local whole = readFog()
Steps.Frames(80)
assert(readFog() == whole, "a path across the last map lifts no fog of the next one")

---- Stick: one finger pushes while another one taps, and so do keys
Steps.Tap(TREE .. "Node1/Node0/Node1/Title")
local dot = widget("Stick/Field/Dot", "UIRoundRect")
local colour = dot.color
x, y = middle(Steps.Find(PAGES .. "Stick/Joystick"))
drag(x, y, x + 150, y + 40)
local buttonX, buttonY = middle(Steps.Find(PAGES .. "Stick/Paint"))
Harness.Press(1, buttonX, buttonY)
Harness.Release(1, buttonX, buttonY)
Steps.Frames(6)
local before = dot.transform.anchoredPosition.x
Steps.Shot("stick")
assert(dot.color ~= colour and before > 0 and dot.transform.anchoredPosition.x > before)

x, y = middle(Steps.Find(PAGES .. "Stick/Cancel"))
Harness.Move(0, x, y)
Steps.Frames(2)
Harness.Release(0, x, y)
Steps.Frames()
assert(dot.transform.anchoredPosition.x == 0, "a cancelled touch takes the dot back")
Harness.Key("Left", true)
Steps.Frames(20)
Harness.Key("Left", false)
assert(dot.transform.anchoredPosition.x < -50)

Steps.Tap("UI_Widgets/Panel/Close")
assert(not XUIManager.IsWindowOpened("UI_Widgets"))
Harness.Quit(0)
