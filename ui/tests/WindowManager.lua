-- Fixture: WindowTest

function FloatingWindowsAndLayers()
    local function put(name, layer, uiType)
        hooks[name .. ".OnSetParent"] = function(_, config) config.uiLayer, config.uiType = layer, uiType end
        open(name)
    end
    put("UI_Float", UILayer.Top, UIType.other)
    assert(not XUIManager.IsBlockWorldEvent() and XUIManager.IsUILayerOpened(UILayer.Top))
    put("UI_Ground", UILayer.Bottom, UIType.none)
    assert(not XUIManager.IsBlockWorldEvent())
    put("UI_A", UILayer.PopUp, UIType.none)
    assert(XUIManager.IsBlockWorldEvent())
    XUIManager.CloseAllWindow(false)
    assert(XUIManager.IsWindowOpened("UI_Float") and not XUIManager.IsUILayerOpened(UILayer.PopUp))
    XUIManager.CloseFloatWindow()
    assert(not XUIManager.IsWindowOpened("UI_Float"))
    assert(XUIManager.GetLayer(5).name == "Layer_Guide" and XUIManager.GetLayer(6) == nil)
end

function WhatAFullScreenWindowHides()
    open("UI_A")
    local part = SceneObject.New("Part")
    part.transform:SetParent(XUIManager.FindWindow("UI_A").transform, false)
    assert(XUIManager.FindGameObject("UI_A", "Part") == part and XUIManager.FindGameObject("UI_A", "x") == nil)
    same(XUIManager.FindGameObject("UI_B", "Part"), nil)
    open("UI_B")
    XUIManager.FindWindow("UI_B").IsFullScreen = true
    assert(XUIManager.IsFullScreen() and XUIManager.FindGameObject("UI_A", "Part") == nil)
    XUIManager.CloseWindow("UI_B")
    assert(not XUIManager.IsFullScreen() and XUIManager.FindGameObject("UI_A", "Part") == part)
end

function TheWayBack()
    local function isOpen(text)
        local names = {}
        for name in text:gmatch("%S+") do
            assert(XUIManager.IsWindowOpened(name), name)
            names[name] = true
        end
        for _, name in ipairs {"UI_A", "UI_B", "UI_C", "UI_Main"} do
            assert(names[name] or not XUIManager.IsWindowOpened(name), name)
        end
    end
    XUIManager.GoBackWindow()
    XUIManager.JumpWindow("UI_A", 1)
    XUIManager.JumpWindow("UI_A", 2)       -- it is on top
    isOpen("UI_A")
    open("UI_B", "b")
    XUIManager.JumpWindow("UI_C")
    isOpen("UI_C")
    calls()
    XUIManager.CloseWindowAndBack("UI_C")
    isOpen("UI_A UI_B")
    assert(calls():match("OnOpenWindow %+UI_A .*OnOpenWindow %+UI_B$"))
    assert(XUIManager.FindWindow("UI_B"):GetParam() == "b" and XUIManager.FindWindow("UI_A"):GetParam() == 2)

    XUIManager.CloseWindowAndBack("UI_B")  -- nobody has jumped there
    isOpen("UI_A")
    XUIManager.CloseAllWindow(true)
    open("UI_B")
    XUIManager.GoBackWindow()
    isOpen("UI_A UI_B")

    open("UI_B")
    XUIManager.JumpWindow("UI_A")          -- it was below
    XUIManager.CloseWindowAndBack("UI_A")
    isOpen("UI_A UI_B")

    XUIManager.JumpWindow("UI_C")
    XUIManager.CloseWindow("UI_A")
    XUIManager.CloseWindow("UI_B")
    XUIManager.CloseWindowAndBack("UI_C")  -- nothing is left to go back to
    isOpen("UI_Main")

    XUIManager.JumpWindow("UI_A")
    XUIManager.JumpWindow("UI_B")
    XUIManager.CloseWindowAndBackToFirst("UI_B")
    isOpen("UI_Main")
    XUIManager.GoBackWindow()
    isOpen("UI_Main")
end

function SortingOrders()
    local function base(name) return XUIManager.FindWindow(name):GetBaseDepth() end
    open("UI_A")
    same(base("UI_A"), 2051)
    open("UI_B")
    same(base("UI_B"), 2101)
    XUIManager.FindWindow("UI_A"):SetDepthUpperOffset(10)
    assert(base("UI_B") == 2101)           -- within the band above UI_A
    XUIManager.FindWindow("UI_A"):SetDepthUpperOffset(60)
    same(base("UI_B"), 2161)
    open("UI_A")
    assert(base("UI_B") == 2051 and base("UI_A") == 2101)
    local canvas = XUIManager.FindWindow("UI_A").object:GetComponent("Canvas")
    assert(canvas.sortingOrder == 2101 and canvas.overridesSorting)
    XUIManager.CloseWindow("UI_B")
    same(base("UI_A"), 2101)
end

function WindowsThatWaitClosed()
    for i = 1, 10 do open("UI_" .. i) end
    XUIManager.CloseAllWindow(false)       -- from the top down
    frame(0.1, 2)
    assert(windows("UI_10") == 0 and windows("UI_9") == 0 and windows("UI_8") == 1)
    frame(0.2, 601)
    assert(windows("UI_8") == 0 and windows("UI_1") == 0)

    XUIManager.PreCacheWindow("UI_A")
    XUIManager.PreCacheWindow("UI_A")
    frame(0.2, 700)
    assert(windows("UI_A") == 1 and calls():find("UI_A") == nil)
    XUIManager.ClearCache()
    open("UI_A")
    assert(windows("UI_A") == 1 and calls():find("UI_A.InitWindow"))
    XUIManager.PreCacheWindow("UI_A")
    same(windows("UI_A"), 1)

    late = true
    XUIManager.PreCacheWindow("UI_B")
    open("UI_B")
    arrive()
    frame()
    assert(windows("UI_B") == 1 and XUIManager.IsWindowOpened("UI_B"))
    local b = XUIManager.FindWindow("UI_B")
    b.cacheTime = 0
    b:CloseWindow()
    frame(0.1, 2)
    same(windows("UI_B"), 0)
end

function BackdropAndCloseButton()
    open("UI_A")
    XUIManager.JumpWindow("UI_B")
    local window = XUIManager.FindWindow("UI_B")
    local backdrop = window.transform:GetChild(0)
    assert(backdrop.object.name == "DModal" and math.abs(backdrop.object:GetComponent("DModal").color.a - 0.5) < 0.01)
    assert(backdrop.anchorMax == Vector2(1, 1) and backdrop.sizeDelta == Vector2(0, 0))
    calls()
    local button = window.transform:Find("Title/Close_Btn").object
    XUIEventListener.Get(button).onClick(button)
    assert(calls():find("^UI_B.Click1 UI_B.UnRegistWindow") and XUIManager.IsWindowOpened("UI_A"))
    assert(not XUIManager.IsWindowOpened("UI_B"))
end

function AskedForWhileItWakes()
    open("UI_A")
    local title = XUIManager.FindWindow("UI_A").transform:Find("Title").object
    XUIManager.CloseWindow("UI_A")
    title:AddComponent("XUIEnableDisableListener"):SetEnableDisableEvent(function() open("UI_A") end)
    calls()
    open("UI_A")
    title:GetComponent("XUIEnableDisableListener"):SetEnableDisableEvent(nil)
    assert(windows("UI_A") == 1 and calls() == "UI_A.OnSetParam UI_A.RegistWindow UI_A.OnOpenWindow +UI_A")
end

function AllIsHidden()
    XUIManager.HideAllUI(true)
    assert(not XUIManager.UICamera.object.activeInHierarchy)
    XUIManager.HideAllUI(false)
    assert(XUIManager.cacheUIRoot.activeInHierarchy)
end

function AfterASnapshot()
    local manager, count = XUIManager.Instance, 0
    local function refresh() count = count + 1 end
    manager:AddUIRefreshCallBack(refresh)
    manager:UIRefreshCallback()
    frame(0.02, 2)
    assert(count == 1 and manager.UIBlurRT.name == "uiBlurRt")
    manager:RemoveUIRefreshCallBack(refresh)
    manager:UIRefreshCallback()
    frame()
    same(count, 1)
end
