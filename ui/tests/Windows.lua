-- Fixture: WindowTest

function AWindowsLife()
    open("UI_A", 1)
    same(calls(), "UI_A.OnSetParent UI_A.InitWindow UI_A.OnSetParam UI_A.RegistWindow UI_A.OnOpenWindow +UI_A")
    local window = XUIManager.FindWindow("UI_A")
    assert(window:GetParam() == 1 and window.transform.parent.object.name == "Layer_PopUp")
    open("UI_B")
    calls()
    open("UI_A", 2)
    assert(calls() == "UI_A.OnSetParam UI_A.OnOpenWindow" and window:GetParam() == 2)
    same(window.transform:GetSiblingIndex(), 1)
    XUIManager.CloseWindow("UI_A")
    same(calls(), "UI_A.UnRegistWindow UI_A.OnCloseWindow -UI_A")
    assert(not window.object.activeSelf and XUIManager.FindWindow("UI_A") == nil)
    XUIManager.CloseWindow("UI_A")
    window:CloseWindow()
    same(calls(), "")
    open("UI_A")
    same(calls(), "UI_A.OnSetParam UI_A.RegistWindow UI_A.OnOpenWindow +UI_A")
    same(XUIManager.FindWindow("UI_A"), window)
    XUIManager.CloseWindow("UI_A")
    calls()
    XUIManager.ClearCache()
    same(calls(), "UI_A.UnRegistWindow UI_A.OnDestroyWindow")
    open("UI_A")
    window = XUIManager.FindWindow("UI_A")
    XUIManager.CloseWindow("UI_A")
    window:DestroyWindow()
    open("UI_A")
    frame()
    assert(XUIManager.IsWindowOpened("UI_A") and windows("UI_A") == 1)
end

function TheCanvasIsARectangle()
    local canvas = XUIManager.CanvasSize
    assert(canvas.width == XUIManager.Width and canvas.height == XUIManager.Height and canvas.width > 0)
end

function AWindowThatIsOnItsWay()
    late = true
    open("UI_A", 1)
    open("UI_A", 2)
    XUIManager.CloseWindow("UI_A")
    open("Missing")
    assert(calls() == "" and not XUIManager.IsWindowOpened("UI_A"))
    arrive()
    assert(XUIManager.FindWindow("UI_A"):GetParam() == 1 and windows("UI_A") == 1)
    late = false
    open("Missing")
    for i = 1, 2 do fails("The template is broken", function() open("Broken") end) end
end

function HooksThatFail()
    for _, hook in ipairs {"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow"} do
        hooks["UI_A." .. hook] = function() error("oops in " .. hook) end
    end
    XUIManager.AddOpenListener(function() error("oops in a listener") end)
    open("UI_A")
    assert(select(2, logged():gsub("oops in", "")) == 6 and XUIManager.IsWindowOpened("UI_A"))
    -- Nobody is left with a window that does not close.
    open("UI_B")
    for _, name in ipairs {"UI_A", "UI_B"} do
        for _, hook in ipairs {"UnRegistWindow", "OnCloseWindow"} do
            hooks[name .. "." .. hook] = function() error("stuck in " .. hook) end
        end
    end
    XUIManager.CloseAllWindow(false)
    same(select(2, logged():gsub("stuck in", "")), 4)
    assert(not XUIManager.IsWindowOpened("UI_A") and not XUIManager.IsWindowOpened("UI_B"))
    hooks = {}
    hooks["UI_A.OnDestroyWindow"] = function() error("oops at the end") end
    XUIManager.ClearCache()
    frame()
    assert(logged():find("oops at the end") and windows("UI_A") == 0)
    hooks["UI_B.OnOpenWindow"] = function() open("UI_B") end
    open("UI_B")
    assert(logged():find("stack overflow") and XUIManager.IsWindowOpened("UI_B"))
end

function AChildWindowsLife()
    open("UI_A")
    local a = XUIManager.FindWindow("UI_A")
    local place = SceneObject.New("Place").transform
    place:SetParent(a.transform, false)
    calls()
    a:OpenChildWindow(place, "Child_X", 1)
    same(calls(), "Child_X.InitWindow Child_X.OnSetParam +Child_X Child_X.RegistWindow Child_X.OnOpenWindow")
    assert(XUIManager.IsChildWindowOpened("UI_A", "Child_X"))
    local x = place:GetChild(0).object:GetComponent("XUIChildWindow")
    assert(x.parentUIName == "UI_A" and x.cacheTime == 120)
    x.cacheTime = 5
    same(x.cacheTime, 120)
    a:OpenChildWindow(place, "Child_X", 2)
    assert(logged() == "Child_X has been opened\n" and x:GetParam() == 2)
    calls()
    a:RefreshChildWindow("Child_X")
    a:RefreshAllChildWindow()
    a:CloseChildWindow("Child_X")
    assert(calls() == "Child_X.OnUpdateWindow Child_X.OnUpdateWindow "
        .. "-Child_X Child_X.UnRegistWindow Child_X.OnCloseWindow" and not x.object.activeSelf)
    a:OpenChildWindow(place, "Child_X")
    a:OpenChildWindow(place, "Child_Y")
    same(windows("Child_X"), 1)
    calls()
    a:CloseWindow()
    assert(calls() == "-Child_X Child_X.UnRegistWindow Child_X.OnCloseWindow "
        .. "-Child_Y Child_Y.UnRegistWindow Child_Y.OnCloseWindow UI_A.UnRegistWindow UI_A.OnCloseWindow -UI_A")
    XUIManager.ClearCache()
    assert(calls():find("Child_X.OnDestroyWindow.*UI_A.OnDestroyWindow"))
    frame()
    same(windows("Child_X"), 0)
end

function AChildOfAClosedWindowIsNotShownLater()
    open("UI_A")
    local a = XUIManager.FindWindow("UI_A")
    local function ask(name) a:OpenChildWindow(a.transform, name) end
    late = true
    ask("Child_Late")
    hooks["UI_A.OnCloseWindow"] = function() ask("Child_X") end
    a:CloseWindow()
    ask("Child_Y")
    arrive()
    hooks["UI_A.OnSetParam"] = function() ask("Child_Z") end  -- while it is set up it may have some
    open("UI_A")
    arrive()
    for name, isOpen in pairs {Child_Late = false, Child_X = false, Child_Y = false, Child_Z = true} do
        assert(a:IsChildWindowOpened(name) == isOpen, name)
    end
end

function ChildrenThatInterfere()
    open("UI_A")
    local a = XUIManager.FindWindow("UI_A")
    local function child(name, param) a:OpenChildWindow(a.transform, name, param) end
    local function isOpen(name) return XUIManager.IsChildWindowOpened("UI_A", name) end

    -- One closes the other while all are closed.
    hooks["Child_X.OnCloseWindow"] = function() a:CloseChildWindow("Child_Y") end
    child("Child_X")
    child("Child_Y")
    child("Child_Z")
    a:CloseAllChildWindow()
    assert(not isOpen("Child_X") and not isOpen("Child_Y") and not isOpen("Child_Z"))

    -- Each closes, opens or destroys itself in any place.
    for _, hook in ipairs {"OnSetParam", "RegistWindow", "OnOpenWindow", "UnRegistWindow", "OnCloseWindow"} do
        local isClosing = hook == "UnRegistWindow" or hook == "OnCloseWindow"
        local function during(action)
            local isDone = false
            hooks["Child_X." .. hook] = function(window)
                if isDone then return end
                isDone = true
                action(window)
            end
            child("Child_X", 1)
            if isClosing then a:CloseChildWindow("Child_X") end
            assert(isDone, hook)
        end
        during(function() a:CloseChildWindow("Child_X") end)
        assert(isOpen("Child_X") == (hook == "OnSetParam"), hook)
        a:CloseChildWindow("Child_X")
        during(function() child("Child_X", 2) end)
        logged()  -- "has been opened" is right
        assert(isOpen("Child_X") and a.transform:Find("Child_X").object.activeInHierarchy, hook)
        a:CloseChildWindow("Child_X")
        during(function(window) window:DestroyWindow() end)
        frame()
        assert(not isOpen("Child_X") and windows("Child_X") == 0, hook)
        hooks = {}
    end

    child("Child_X")
    a:DestroyAllChildWindow()
    assert(not isOpen("Child_X"))
    child("Child_X")
    frame()
    assert(isOpen("Child_X") and windows("Child_X") == 1)

    -- The window goes while one is switched off, and another one's template loads.
    a.transform:Find("Child_X").object:SetActive(false)
    late = true
    child("Child_Late")
    a:CloseWindow()
    calls()
    XUIManager.ClearCache()
    assert(calls():find("Child_X.OnDestroyWindow"))
    frame()
    arrive()
    frame()
    same(windows("Child_Late"), 0)
end
