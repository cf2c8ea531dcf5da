-- Fixture: ScriptTest

function Constants()
    assert(GameConsts.WorldUILayer == 18 and GameConsts.EverythingLayer == -1
        and GameConsts.HallTag == "Hall")
    assert(GameConsts.INVALID_POS == Vector3(-1000, -1000, -1000) and GameConsts.ServerTimeZone == 8)
    assert(GameConsts.KEY_UI_PLOT == "KEY_UI_PLOT" and GameConsts.MOVE_AREA == "AreaMoveable")
    same(GameConsts.QualityColor.Orange, Color(0.92, 0.54, 0.35, 1))
    assert(not GameConsts.UseAssetFromBundle("UI/a.png"))
    GameConsts.EnableBundle = true
    assert(GameConsts.UseAssetFromBundle("UI/a.png") and not GameConsts.UseAssetFromBundle("_Keep/a.png"))
    GameConsts.EnableBundle = false
    assert(GameConsts.ShowDebug == false and not pcall(function() GameConsts.HallTag = "x" end))
end

function TextsAndNumbers()
    assert(GameUtil.getJobBranch(1209) == 1200 and GameUtil.getJobBranch(7) == 0)
    for value, text in pairs {[50000] = "50%", [12500] = "12.5%", [8200] = "8.2%", [12345] = "12.35%", [0] = "0%"} do
        assert(GameUtil.GetProgressValueStr(value) == text, GameUtil.GetProgressValueStr(value))
    end
    same(GameUtil.ComputeSha256Hash("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad")
    fails('"value"', function() GameUtil.ComputeSha256Hash(nil) end)
    same(GameUtil.BytesToString(GameUtil.StringToBytes("Ä\0b")), "Ä\0b")
    assert(GameUtil.StringToBytes(nil) == "" and GameUtil.BytesToString(nil) == "")
    local object = SceneObject.New("x")
    assert(GameUtil.ObjectIsNull(nil) and not GameUtil.ObjectIsNull(object))
    object:DestroyNow()
    assert(GameUtil.ObjectIsNull(object))
    fails("", function() GameUtil.OpenURL("file:///etc/passwd") end)
end

function ValuesSurviveAsBytes()
    local function same(a, b)
        if type(a) ~= "table" then return a == b and math.type(a) == math.type(b) end
        for key, value in pairs(a) do if not same(value, b[key]) then return false end end
        for key in pairs(b) do if a[key] == nil then return false end end
        return true
    end
    local values = {true, false, 0, -1, 0x7000000000000001, 1.5, 2.0, 1 / 0, "", "a\0b", {}, {1,
        {2, "x"}},
        {name = "Ann", scores = {1, 2.5}, nested = {deep = {deeper = true}}}}
    for i, value in ipairs(values) do assert(same(value, GameUtil.BytesToObject(GameUtil.ObjToBytes(value))), i) end
    assert(same(values, GameUtil.BytesToObject(GameUtil.ObjToBytes(values))))
    local list = GameUtil.BytesToObject(GameUtil.ObjToBytes(ConvertUtil.ConvertToIntList("4,5", ",")))
    assert(list.Count == 2 and list[1] == 5)
    for _, value in ipairs {print, Vector3(), {[5] = 1}, {1, x = 2}, {print}, XFacade.xEngineGO} do
        assert(not pcall(GameUtil.ObjToBytes, value))
    end
    assert(not pcall(GameUtil.ObjToBytes, nil))
end

function DamagedBytesAreRefused()
    local bytes = GameUtil.ObjToBytes({name = "Ann", list = {1, 2.5, true, "text"}})
    for length = 0, #bytes - 1 do
        fails("not the binary form", function() GameUtil.BytesToObject(bytes:sub(1, length)) end)
    end
    fails("not the binary form", function() GameUtil.BytesToObject(bytes .. "t") end)
    for _, tag in ipairs {"l", "m", "g", "s"} do  -- counts that the bytes cannot hold
        fails("not the binary form", function() GameUtil.BytesToObject(tag .. "\xFF\xFF\xFF\x7F" .. "ttt") end)
    end
    math.randomseed(1)
    for i = 1, 2000 do
        local place = math.random(#bytes)
        pcall(GameUtil.BytesToObject, bytes:sub(1, place - 1) .. string.char(math.random(0, 255)) .. bytes:sub(place + 1))
    end

    local function nested(depth)
        local value = {}
        for i = 1, depth do value = {value} end
        return value
    end
    assert(GameUtil.BytesToObject(GameUtil.ObjToBytes(nested(1000))))
    fails("nested too deeply", function() GameUtil.ObjToBytes(nested(1001)) end)
    fails("not the binary form", function() GameUtil.BytesToObject(("l\1\0\0\0"):rep(100000) .. "t") end)
    local loop = {}
    loop[1] = loop
    fails("nested too deeply", function() GameUtil.ObjToBytes(loop) end)
end

function Colours()
    local black, orange = Color(0, 0, 0, 1), Color(1, 0x88 / 255, 0, 1)
    assert(ColorUtil.FromHtml("#F80") == orange and ColorUtil.FromHtml("#FF8800") == orange)
    for _, text in ipairs {"", "F80", "#F8", "#FF8800FF"} do same(ColorUtil.FromHtml(text), black) end
    assert(ColorUtil.FromHtml(nil) == black and ColorUtil.HexToColor("F80") == black)
    assert(ColorUtil.HexToColor("FF8800") == orange and ColorUtil.HexToColor("#ff8800") == orange)
    same(ColorUtil.HexToColor("#FF880033"), Color(1, 0x88 / 255, 0, 0x33 / 255))
    for _, text in ipairs {"#12345", "12345G", "+1+1+1"} do
        fails("is not a colour", function() ColorUtil.HexToColor(text) end)
    end
end

function ComponentUtilMakesChildren()
    local parent = SceneObject.New("parent").transform
    fails('"childPrefab"', function() ComponentUtil.SetChildCount(parent, nil, 1) end)
    fails('"transform"', function() ComponentUtil.FindRecursively(nil, "x") end)
    local template = SceneObject.New("item")
    template.transform.localPosition = Vector3(1, 2, 3)
    template.layer = 5
    ComponentUtil.SetChildCount(parent, template, 2)
    ComponentUtil.SetChildCount(parent, nil, 4)
    assert(parent.childCount == 4 and parent:GetChild(3).object.name == "item")
    same(parent:GetChild(3).localPosition, Vector3(1, 2, 3))
    ComponentUtil.SetChildCount(parent, nil, -1)
    same(parent.childCount, 0)

    parent.object.layer = 17
    local copy = ComponentUtil.CreatePrefab(template, "copy", parent)
    assert(copy.parent == parent and copy.object.layer == 17 and copy.localPosition == Vector3())
    same(ComponentUtil.CreatePrefab(template, "copy", nil, Vector3(4, 0, 0)).position.x, 4)
    local box = ComponentUtil.CreateBehaviour(BoxCollider, parent)
    local named = ComponentUtil.CreateBehaviour("BoxCollider", "deep", copy)
    assert(box.object.name == "BoxCollider" and named.object.name == "deep"
        and named.transform.parent == copy)
    assert(ComponentUtil.CreateBehaviour(Transform, copy) == nil and copy.childCount == 1)
    same(ComponentUtil.FindRecursively(parent, "deep"), named.transform)
    assert(ComponentUtil.FindRecursively(parent, "parent") == parent
        and not ComponentUtil.FindRecursively(parent, "x"))
    local boxes = ComponentUtil.GetComponentsInImmediateChildren(parent, BoxCollider, false)
    assert(boxes.Count == 1 and boxes[0] == box)
    box.object:SetActive(false)
    same(ComponentUtil.GetComponentsInImmediateChildren(parent.object, BoxCollider, true).Count, 0)

    local numbers = ComponentUtil.Vector3ToArray({Vector3(1, 2, 3), Vector3(4, 5, 6)})
    assert(numbers.Count == 6 and numbers[3] == 4
        and ComponentUtil.ArrayToVector3(numbers)[1] == Vector3(4, 5, 6))
    assert(ComponentUtil.ArrayToVector3({1, 2, 3, 4, 5}) == nil
        and ComponentUtil.ArrayToVector3(nil) == nil)
    same(ComponentUtil.Vector3ToArray(nil).Count, 0)
    ComponentUtil.Vibrate()
end

function ClearMemoryCollectsTheScripts()
    local gone = setmetatable({{}}, {__mode = "v"})
    SystemUtil.ClearMemory()
    assert(gone[1] == nil and SystemUtil.GetPlatformKeyword() == "Android")
end
