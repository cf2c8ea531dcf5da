-- Fixture: WindowTest

-- Each runs for every hook and event of opening, refreshing and closing: `check(where, before, after)` hears whether
-- the window was open after it had been opened and after it had been closed, with the action in that place.
function during(places, action, check)
    for _, where in ipairs(places) do
        local isDone = false
        local function once(window)
            if isDone then return end
            isDone = true
            action(window)
        end
        local isEvent = where == "+" or where == "-"
        if where == "+" then XUIManager.AddOpenListener(once) end
        if where == "-" then XUIManager.AddCloseListener(once) end
        if not isEvent then hooks["UI_A." .. where] = once end
        open("UI_A", 1)
        local before = XUIManager.IsWindowOpened("UI_A")
        XUIManager.CloseWindow("UI_A")
        local after = XUIManager.IsWindowOpened("UI_A")
        assert(isDone, where)
        check(where, before, after)
        XUIManager.RemoveOpenListener(once)
        XUIManager.RemoveCloseListener(once)
        hooks = {}

        -- Nothing is left over: it lives on as ever, and each event has its counterpart.
        XUIManager.CloseWindow("UI_A")
        assert(not XUIManager.IsWindowOpened("UI_A"), where)
        local told = calls()
        assert(select(2, told:gsub("%+UI_A", "")) == select(2, told:gsub("%-UI_A", "")), where .. ": " .. told)
        open("UI_A", 2)
        assert(XUIManager.FindWindow("UI_A").object.activeInHierarchy and windows("UI_A") == 1, where)
        XUIManager.CloseWindow("UI_A")
        assert(calls():find("%+UI_A .*%-UI_A$"), where)
        XUIManager.ClearCache()
        frame()
    end
end

function ClosedFromInside()
    during({"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow", "+", "UnRegistWindow",
            "OnCloseWindow", "-"},
        function() XUIManager.CloseWindow("UI_A") end,
        function(where, before)
            -- As long as it was not open, there was nothing to close.
            assert(before == not (where == "RegistWindow" or where == "OnOpenWindow" or where == "+"), where)
        end)
end

-- It is found, but does not count as open: the others are closed, recorded and stacked without it.
function OthersFromInside()
    local function during(action)
        open("UI_Old")
        hooks["UI_A.OnOpenWindow"] = function(window)
            assert(XUIManager.FindWindow("UI_A") == window and not XUIManager.IsWindowOpened("UI_A"))
            action()
        end
        open("UI_A")
        hooks = {}
        assert(XUIManager.IsWindowOpened("UI_A") and XUIManager.FindWindow("UI_A").object.activeInHierarchy)
    end
    during(function() XUIManager.CloseAllWindow(true) end)
    assert(not XUIManager.IsWindowOpened("UI_Old"))
    XUIManager.CloseWindow("UI_A")
    XUIManager.GoBackWindow()
    assert(XUIManager.IsWindowOpened("UI_Old") and not XUIManager.IsWindowOpened("UI_A"))

    during(function() open("UI_Helper") end)
    assert(XUIManager.FindWindow("UI_A"):GetBaseDepth() > XUIManager.FindWindow("UI_Helper"):GetBaseDepth())
    XUIManager.CloseAllWindow(false)

    during(function() XUIManager.JumpWindow("UI_Other") end)
    XUIManager.CloseWindow("UI_A")
    XUIManager.CloseWindowAndBack("UI_Other")
    assert(XUIManager.IsWindowOpened("UI_Old") and not XUIManager.IsWindowOpened("UI_A"))
end

function OpenedFromInside()
    during({"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow", "+"},
        function() open("UI_A", "again") end,
        function(where, before) assert(before, where) end)
    during({"UnRegistWindow", "OnCloseWindow", "-"},
        function() open("UI_A", "again") end,
        function(where, before, after)
            assert(before and after, where)
            local window = XUIManager.FindWindow("UI_A")
            assert(window.object.activeInHierarchy and window:GetParam() == "again", where)
            window:CloseWindow()
        end)
    during({"UnRegistWindow", "OnCloseWindow"},
        function()
            open("UI_A", "again")
            XUIManager.CloseWindow("UI_A")
        end,
        function(where, _, after) assert(not after, where) end)
end

function DestroyedFromInside()
    during({"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow", "+", "UnRegistWindow",
            "OnCloseWindow"},
        function(window) (XUIManager.FindWindow("UI_A") or window):DestroyWindow() end,
        function(where, before, after)
            assert(not after, where)
            frame()
            assert(windows("UI_A") == 0, where .. windows("UI_A"))
        end)
end

function ReplacedFromInside()
    during({"RegistWindow", "OnOpenWindow", "+", "UnRegistWindow", "OnCloseWindow", "-"},
        function(window)
            XUIManager.CloseAllWindow(false)
            open("UI_B")
            open("UI_A", "new")
            XUIManager.CloseWindow("UI_B")
        end,
        function(where, before, after)
            assert(windows("UI_A") == 1, where)
            XUIManager.CloseAllWindow(false)
        end)
end

-- Whatever hooks do to each other, and however they fail: a window is open, seen and announced, or none of these.
function AnythingFromInside()
    local names, announced, left = {"UI_A", "UI_B", "UI_C"}, {}, 0
    local function on(call)
        return function(name)
            local window = XUIManager.FindWindow(name)
            if window then call(window) end
        end
    end
    local actions = {
        open, XUIManager.CloseWindow, XUIManager.JumpWindow, XUIManager.CloseWindowAndBack,
        function() XUIManager.GoBackWindow() end,
        function() XUIManager.CloseAllWindow(true) end,
        function() XUIManager.ClearCache() end,
        on(function(window) window:DestroyWindow() end),
        on(function(window) window:OpenChildWindow(window.transform, "Child_X") end),
    }
    local function act()
        left = left - 1
        actions[math.random(#actions)](names[math.random(#names)])
        if math.random(8) == 1 then error("oops") end
    end
    for _, hook in ipairs {"InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow", "UnRegistWindow", "OnCloseWindow", "OnDestroyWindow"} do
        for _, name in ipairs {"UI_A", "UI_B", "UI_C", "Child_X"} do
            hooks[name .. "." .. hook] = function() if left > 0 and math.random(3) == 1 then act() end end
        end
    end
    XUIManager.AddOpenListener(function(name) announced[name] = true end)
    XUIManager.AddCloseListener(function(name) announced[name] = nil end)
    for seed = 1, 500 do
        math.randomseed(seed)
        left = 6
        pcall(act)
        frame()
        logged()
        for _, name in ipairs(names) do
            local window, isOpen = XUIManager.FindWindow(name), XUIManager.IsWindowOpened(name)
            assert(isOpen == (window ~= nil and window.object.activeInHierarchy), name .. " is seen, or open: " .. seed)
            assert(isOpen == (announced[name] == true), name .. " was announced, or not: " .. seed)
            assert(windows(name) <= 1, name .. " is there twice: " .. seed)
        end
    end
end
