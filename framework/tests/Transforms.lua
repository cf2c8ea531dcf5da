-- Fixture: Transforms

local root = SceneObject.Find("UIRoot")
canvas = {transform = root.transform, canvas = root:GetComponent(Canvas)}
function canvas:NewRect(name, x, y, width, height)
    local rect = newRect(name).transform
    XTransformUtil.SetParent(rect, self.transform, true)
    rect.anchoredPosition, rect.sizeDelta = Vector2(x, y), Vector2(width, height)
    return rect
end

function SetParentKeepsOrResets()
    local parent, transform = XTransformUtil.CreateGameObject("p"), XTransformUtil.CreateGameObject("t")
    XTransformUtil.SetPosition(parent, Vector3(5, 0))
    XTransformUtil.SetLocalPosition(transform, Vector3(1, 2, 3))
    XTransformUtil.SetParent(transform, parent, true)
    assert(XTransformUtil.GetPosition(transform) == Vector3(6, 2, 3)
        and XTransformUtil.GetParent(transform) == parent)
    XTransformUtil.SetLocalScale(transform, Vector3(2, 2, 2))
    XTransformUtil.SetParent(transform, parent, false)
    assert(XTransformUtil.GetLocalPosition(transform) == Vector3()
        and XTransformUtil.GetLocalScale(transform).x == 1)
    assert(XTransformUtil.IsChildOf(transform, parent) and XTransformUtil.IsChildOf(parent, parent))
    same(XTransformUtil.GetRelativePosition(parent, transform), Vector3())
    XTransformUtil.LookAt(parent, Vector3(15, 0))
    assert(math.abs(parent.eulerAngles.y - 90) < 1e-3)
    XTransformUtil.RemoveAllChildren(parent)
    same(parent.childCount, 0)
end

function AChildMayTakeSiblingsAlong()
    local parent = SceneObject.New("parent").transform
    for _, empty in ipairs {XTransformUtil.RemoveAllChildren, function() ComponentUtil.SetChildCount(parent, nil, 0) end} do
        local children = {}
        for i = 1, 4 do
            children[i] = SceneObject.New("child")
            children[i].transform:SetParent(parent)
        end
        children[4]:AddComponent(HookCaller).onDisabled = function()
            children[2]:DestroyNow()
            children[3].transform:SetParent(nil)
        end
        empty(parent)
        assert(parent.childCount == 0 and ObjectIsNull(children[1]) and not ObjectIsNull(children[3]))
    end
end

function PathsLeaveOutTheLayers()
    local above
    for name in ("UIRoot Root Layer_PopUp UI_Bag Panel Item"):gmatch("%S+") do
        local transform = XTransformUtil.CreateGameObject(name)
        XTransformUtil.SetParent(transform, above, true)
        above = transform
    end
    local path = StringBuilder("!")
    XTransformUtil.FindPath(path, above)
    same(path:ToString(), "/UI_Bag/Panel/Item!")
    path:Empty()
    XTransformUtil.FindPath(path, XTransformUtil.FindTransform("UIRoot"))
    same(path:ToString(), "/UIRoot")
    local panel = XTransformUtil.FindTransform("UIRoot/Root/Layer_PopUp/UI_Bag/Panel")
    same(XTransformUtil.FindTransform("Item", panel), above)
    same(XTransformUtil.FindTransform("Item", panel.object), above)
    assert(XTransformUtil.FindTransform("Item") == above and not XTransformUtil.FindTransform("Item", 5))
    SceneObject.New("plain")
    assert(XTransformUtil.FindRectTransform("Item", panel) == above and not XTransformUtil.FindRectTransform("plain"))
end

function ClonesAndWhatIsNone()
    local source, parent = SceneObject.New("source"), SceneObject.New("parent").transform
    source.transform.position = Vector3(1, 2, 3)
    local copy = XTransformUtil.Clone(source.transform)
    assert(copy ~= source.transform and copy.position == Vector3(1, 2, 3) and copy.parent == nil)
    copy = XTransformUtil.CloneMax(source, Vector3(7, 0), parent)
    assert(copy.parent == parent and copy.position.x == 7)
    assert(XTransformUtil.Clone(5) == nil and XTransformUtil.CloneMax(nil, Vector3(), parent) == nil)
    XTransformUtil.DestroyGameObject("x")
    assert(logged() == "Clone Error: Unknown obj Type:5\nClone Error: Unknown obj Type:\n"
        .. "Destory Error: Unknown obj Type:x\n")
    XTransformUtil.DestroyGameObject(nil)
    XTransformUtil.DestroyGameObject(copy)
    assert(not XTransformUtil.IsGameObjectNull(source) and parent.childCount == 1)
    frame()
    same(parent.childCount, 0)
end

function ObjectsOrComponents()
    local object = SceneObject.New("o")
    local transform = object.transform
    XTransformUtil.SetActive(transform, false)
    assert(not XTransformUtil.GetActiveSelf(object)
        and not XTransformUtil.GetActiveInHierarchy(transform))
    assert(not XTransformUtil.GetActiveInHierarchy(nil)
        and XTransformUtil.GetTransform(object) == transform)
    assert(XTransformUtil.GetTransform(5) == nil and XTransformUtil.GetRectTransform(object) == nil)
    same(XTransformUtil.GetGameObject(transform), object)
    local box = XTransformUtil.AddComponent(transform, "BoxCollider")
    assert(box and XTransformUtil.AddComponent(transform, "BoxCollider") == box)
    same(XTransformUtil.GetComponent(transform, "BoxCollider"), box)
    same(XTransformUtil.GetOrAddComponent(object, BoxCollider), box)
    assert(not XTransformUtil.AddComponent(transform, "Unknown")
        and not XTransformUtil.AddComponent(transform, "StrExt"))

    local missing = 0
    object:DestroyNow()
    Helper_GameObject.SafeSetActive(object, true, "gone", function() missing = missing + 1 end)
    Helper_GameObject.SafeSetActive(nil, true)
    assert(missing == 1 and logged() == "gone\n")
end

function ClipsPlayByName()
    local animation = door:GetComponent(ClipAnimation)
    assert(XTransformUtil.PlayAnimation(door.transform, "Open") == 2 and animation.enabled)
    frame(0.25, 4)
    assert(math.abs(door.transform.localPosition.y - 5) < 0.01)
    XTransformUtil.StopAnimation(door.transform)
    frame(0.25, 2)
    assert(not animation.enabled and math.abs(door.transform.localPosition.y - 5) < 0.01)
end

function ListItemsAndTheirMask()
    local mask, item = canvas:NewRect("mask", 0, 0, 200, 100), canvas:NewRect("item", 0, 0, 20, 20)
    XTransformUtil.SetParent(item, mask, true)
    assert(XTransformUtil.GetMaskGameObject(item) == nil and XTransformUtil.GetVisibleInList(item))
    mask.object:AddComponent("Mask")
    same(XTransformUtil.GetMaskGameObject(item), mask.object)
    for x, visible in pairs {[0] = true, [99] = true, [100] = false, [-100] = true, [-101] = false} do
        XTransformUtil.SetAnchoredPosition(item, Vector2(x, 0))
        assert(XTransformUtil.GetVisibleInList(item) == visible
            and XTransformUtil.GetVisibleInList(item, mask) == visible, x)
    end
    item.object:AddComponent("RectMask")
    same(XTransformUtil.GetMaskGameObject(item), mask.object)
    XTransformUtil.SetParent(item, nil, true)
    same(XTransformUtil.GetMaskGameObject(item), item.object)
end

function TipsStayOnTheScreen()
    local target, tip = canvas:NewRect("target", -400, 0, 100, 100), canvas:NewRect("tip", 0, 0, 200, 80)
    local function placed(x, y)
        XTransformUtil.SetAnchoredPosition(target, Vector2(x, y))
        XTransformUtil.SetTipsLocation(tip, target, Vector2(10, 5))
        local position = XTransformUtil.GetAnchoredPosition(tip)
        return position.x, position.y
    end
    local function expect(x, y, expectedX, expectedY)
        local gotX, gotY = placed(x, y)
        assert(math.abs(gotX - expectedX) < 0.01
            and math.abs(gotY - expectedY) < 0.01, gotX .. ", " .. gotY)
    end
    expect(-400, 0, -240, -95)      -- its edge is 10 to the right of the target's and 5 below
    expect(400, 0, 240, -95)        -- to the left of a target on the right
    expect(-400, -450, -240, -510)  -- it would cross the lower bound by 35
    expect(-400, 800, -240, 490)
end

function UiRectangles()
    local rect = canvas:NewRect("rect", 10, 20, 100, 50)
    assert(XTransformUtil.GetRectTransform(rect.object) == rect
        and XTransformUtil.GetSizeDelta(rect) == Vector2(100, 50))
    XTransformUtil.SetParent(rect, canvas.transform, false)
    same(XTransformUtil.GetAnchoredPosition(rect), Vector2())
    rect:SetSizeWithCurrentAnchors(Vector2(30, 40))
    same(rect:GetRectSize(), Vector2(30, 40))
    rect:SetFull()
    assert(rect:GetRectSize() == Vector2(1920, 1080)
        and XTransformUtil.GetRectTransformSize(rect) == Vector2(1920, 1080))
    XTransformUtil.SetOffsetMin(rect, Vector2(20, 0))
    XTransformUtil.SetOffsetMax(rect, Vector2(0, -80))
    same(rect:GetRectSize(), Vector2(1900, 1000))

    local row, places = rect.object:AddComponent("HorizontalLayoutGroup"), {}
    for i = 1, 2 do
        places[i] = canvas:NewRect("place", 0, 0, 10, 10)
        XTransformUtil.SetParent(places[i], rect, true)
    end
    for spacing, rebuild in ipairs({UILayoutUtil.RebuildLayout, GameUtil.ForceRebuildLayoutImmediate}) do
        row.spacing = spacing
        rebuild(rect)
        same(places[2].localPosition.x - places[1].localPosition.x, 10 + spacing)
    end

    same(XTransformUtil.GetAlpha(rect), 1)
    XTransformUtil.SetAlpha(rect, 0.5)
    local group = rect.object:AddComponent("CanvasGroup")
    XTransformUtil.SetAlpha(rect, 0.5)
    same(XTransformUtil.GetAlpha(group), 0.5)
    local image = rect.object:AddComponent("Image")
    image.color = Color(1, 0.5, 0.25, 1)
    XTransformUtil.SetImageAlpha(image, 0.75)
    XTransformUtil.SetImageAlpha(nil, 0.75)
    assert(image.color == Color(1, 0.5, 0.25, 0.75) and XTransformUtil.GetCanvasScale() > 0)
    fails("RectTransform expected", function()
        XTransformUtil.SetSizeDelta(SceneObject.New("plain").transform, Vector2())
    end)
end

function BetweenWorldScreenAndUi()
    local function near(a, b) return (a - b):Length() < 0.01 end
    worldCamera.transform.position = Vector3(0, 0, -10)
    assert(near(CoordinateUtil.WorldToCanvasPosition(Vector3()), Vector3(0, 0, 10)))
    same(CoordinateUtil.WorldToCanvasPosition(worldCamera, Vector3(0, 0, -20), canvas.canvas).z, -10)
    assert(near(CoordinateUtil.WorldToCanvasPosition(worldCamera:ScreenToWorldPoint(Vector3(1920, 1080, 5))),
        Vector3(960, 540, 5)))
    assert(near(XTransformUtil.ScreenToWorldPoint(XTransformUtil.WorldToScreenPoint(Vector3(1, 2, 3), worldCamera),
        worldCamera), Vector3(1, 2, 3)))
    local rect = canvas:NewRect("rect", 100, 0, 100, 50)
    assert(near(CoordinateUtil.ScreenPointToLocalPointInRectangle(rect, Vector2(960, 540)), Vector2(-100, 0)))
    assert(CoordinateUtil.IsScreenPointOverArea(rect, Vector2(1015, 540), canvas.canvas))
    assert(not CoordinateUtil.IsScreenPointOverArea(rect, Vector2(1005, 540)))
    assert(near(CoordinateUtil.GetUIMousePosition(), Vector2(-960, -540)))

    worldCamera.transform.eulerAngles = Vector3(45, 90, 0)
    assert(near(CoordinateUtil.DirectionFromCameraToWorldY(worldCamera, Vector2(0, 1)), Vector3(1, 0, 0)))
    assert(near(CoordinateUtil.DirectionFromWorldToCameraY(worldCamera, Vector3(1, 0, 0)), Vector3(0, 0, 1)))
    local down = CoordinateUtil.DirectionFromCameraToWorld(worldCamera, Vector3(0, 0, 1))
    assert(near(down, Vector3(0.70711, -0.70711, 0))
        and near(down, CoordinateUtil.DirectionFromCameraToWorld(worldCamera, Vector2(0, 1))))
    assert(near(CoordinateUtil.DirectionFromWorldToCamera(worldCamera, down), Vector3(0, 0, 1)))

    worldCamera.transform.eulerAngles = Vector3(90, 0, 0)
    worldCamera.orthographic, worldCamera.orthographicSize = true, 9
    assert(near(worldCamera:FarClipSize(), Vector2(32, 18)))
end
