-- Fixture: WindowTest

function WhoHearsOfAClick()
    open("UI_A")
    open("UI_B")
    local button = new("XButton", XUIManager.FindWindow("UI_A"))
    calls()
    local heard = {}
    local function hear(name) return function(click)
        heard[#heard + 1] = name .. click.actionName .. click.index .. (click.actionParam or "")
    end end
    local function test(expected, sound)
        heard = {}
        tap(button)
        assert(table.concat(heard, " ") == expected, table.concat(heard, " "))
        same(calls(), sound)
    end
    test("", "")
    button:Inner_SetClickCallback(hear("inner "))
    test("inner XButton-1", "")
    button:SetClickCallback(hear("outer "))
    button:SetData(XUIDataList("p"))
    test("inner XButton-1p outer XButton-1p", "UI_A.Click0")
    button.transform:SetParent(XUIManager.FindWindow("UI_B").transform, false)
    test("inner XButton-1p outer XButton-1p", "UI_B.Click0")
    button:DestroyComponent()
    test("inner XButton-1p", "")
    fails("XUIDataList expected, got text", function() button:SetData("text") end)
    fails("XUIDataList expected, got table", function() button:SetData({}) end)
end

function ClickRecords()
    local object = SceneObject.New("Item")
    local click = XClickParam(object, 5, 3)
    assert(click.actionGO == object and click.actionParam == 5 and click.index == 3)
    same(click.actionName, "Item")
    object.name = "Other"
    assert(click.actionName == "Item" and XClickParam(object).actionName == "Other")
    assert(XClickParam(7).index == 7 and XClickParam(object, "x", nil).index == -1)
    local toggle = XToggleParam(2, "data")
    assert(toggle.index == 2 and toggle.actionParam == "data")
end

function ValuesInElements()
    local set = XUIUtils.SetUIValue
    local label, mesh, image, slider, widget =
        new("Label"), new("MeshText"), new("Image"), new("Slider"), new("DataWidget")
    set(label, 5)
    set(mesh, "five")
    set(slider, 0.5)
    set(widget, "data")
    assert(label.text == "5" and mesh.text == "five" and slider.value == 0.5 and widget:GetData() == "data")
    set(label)
    same(label.text, "")
    local red = Color(1, 0, 0, 1)
    set(image, red)
    set(label, red)
    assert(image.color == red and label.color == red and label.text == "")

    label.object:SetActive(false)
    set(label, XUIValue.Gray)
    assert(not label.object.activeSelf)
    set(label, "shown")
    assert(label.object.activeSelf)
    set(label, XUIValue.DisVisible)
    assert(not label.object.activeSelf)

    local button, listener = image.object:AddComponent("Button"), XUIEventListener.Get(image.object)
    set(image, XUIValue.Disable)
    assert(not button.interactable and not listener.enabled and image.material == XUIUtils.GetGrayMaterial())
    set(image, XUIValue.Enable)
    assert(button.interactable and listener.enabled and image.material == nil)

    set(nil, 3)
    set(widget, "bad")
    widget:SetPart(nil, 1)
    widget:SetPart(widget, "bad")
    local log = logged()
    assert(log:find("SetUIValue lost component,Value:3", 1, true))
    assert(log:find("SetUIValue Error Component: DataWidget Value bad", 1, true))
    assert(log:find("<color=#FF0000>DataWidget</color>: SetUIValue Error Component Is NULL", 1, true))
    assert(log:find("SetUIValue Error:/DataWidget,Error: bad data", 1, true), log)
end

function PathsOfTemplates()
    local config = XUIPathConfig()
    config:AddUIPrefabPath("UI_A", "A.prefab")
    fails("already", function() config:AddUIPrefabPath("UI_A", "B.prefab") end)
    same(config:GetUIPrefabPath("UI_A"), "A.prefab")
    fails("UI_B", function() config:GetUIPrefabPath("UI_B") end)
end
