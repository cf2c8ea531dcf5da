/*
 * Runs Lua snippets against the window manager, each as a test of its own. They open and close
 * windows through the globals of WindowTest and compare what happened with calls(), which gives
 * the hooks in order, with "+UI_A" for the event of opening and "-UI_A" for that of closing.
 * Reading it also empties it, so a bare calls() drops what the preparation caused. The snippets
 * about interference use a fixture with one more helper, which acts from inside a chosen hook and
 * then checks that the window still works.
 */
#include "ui/tests/WindowTest.h"

namespace halcyon::test {

// The expected strings fix the order of the hooks. A first opening runs all five and then raises
// the event. Opening a window that is open runs just OnSetParam and OnOpenWindow and moves it to
// the top: UI_A goes from below UI_B to sibling index 1. Opening a closed one skips OnSetParent
// and InitWindow, because the same object was kept. ClearCache runs UnRegistWindow once more
// before OnDestroyWindow, so that hook has to bear a second call after closing.
constexpr Snippet kLives[] = {
    {"AWindowsLife", R"lua(
        open("UI_A", 1)
        assert(calls() == "UI_A.OnSetParent UI_A.InitWindow UI_A.OnSetParam UI_A.RegistWindow UI_A.OnOpenWindow +UI_A")
        local window = XUIManager.FindWindow("UI_A")
        assert(window:GetParam() == 1 and window.transform.parent.object.name == "Layer_PopUp")
        open("UI_B")
        calls()
        open("UI_A", 2)
        assert(calls() == "UI_A.OnSetParam UI_A.OnOpenWindow" and window:GetParam() == 2)
        assert(window.transform:GetSiblingIndex() == 1)
        XUIManager.CloseWindow("UI_A")
        assert(calls() == "UI_A.UnRegistWindow UI_A.OnCloseWindow -UI_A")
        assert(not window.object.activeSelf and XUIManager.FindWindow("UI_A") == nil)
        XUIManager.CloseWindow("UI_A")
        window:CloseWindow()
        assert(calls() == "")
        open("UI_A")
        assert(calls() == "UI_A.OnSetParam UI_A.RegistWindow UI_A.OnOpenWindow +UI_A")
        assert(XUIManager.FindWindow("UI_A") == window)
        XUIManager.CloseWindow("UI_A")
        calls()
        XUIManager.ClearCache()
        assert(calls() == "UI_A.UnRegistWindow UI_A.OnDestroyWindow")
        open("UI_A")
        window = XUIManager.FindWindow("UI_A")
        XUIManager.CloseWindow("UI_A")
        window:DestroyWindow()
        open("UI_A")
        frame()
        assert(XUIManager.IsWindowOpened("UI_A") and windows("UI_A") == 1))lua"},
    {"TheCanvasIsARectangle", R"lua(
        local canvas = XUIManager.CanvasSize
        assert(canvas.width == XUIManager.Width and canvas.height == XUIManager.Height and canvas.width > 0))lua"},
    {"AWindowThatIsOnItsWay", R"lua(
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
        for i = 1, 2 do fails("The template is broken", function() open("Broken") end) end)lua"},
    {"HooksThatFail", R"lua(
        for _, hook in ipairs {"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow"} do
            hooks["UI_A." .. hook] = function() error("oops in " .. hook) end
        end
        XUIManager.AddOpenListener(function() error("oops in a listener") end)
        open("UI_A")
        assert(select(2, logged():gsub("oops in", "")) == 6 and XUIManager.IsWindowOpened("UI_A"))
        hooks["UI_A.OnCloseWindow"] = function() error("not now") end
        fails("not now", function() XUIManager.CloseWindow("UI_A") end)
        assert(XUIManager.IsWindowOpened("UI_A"))
        hooks["UI_A.OnCloseWindow"] = nil
        XUIManager.CloseWindow("UI_A")
        assert(not XUIManager.IsWindowOpened("UI_A"))
        hooks["UI_A.OnDestroyWindow"] = function() error("oops at the end") end
        XUIManager.ClearCache()
        frame()
        assert(logged():find("oops at the end") and windows("UI_A") == 0)
        hooks["UI_B.OnOpenWindow"] = function() open("UI_B") end
        open("UI_B")
        assert(logged():find("stack overflow") and XUIManager.IsWindowOpened("UI_B")))lua"},
};
// While a template is on its way, a second opening and a closing change nothing: the window comes
// with parameter 1, not 2. "Broken" is opened twice to show that a failed load does not block the
// name. The 6 errors in HooksThatFail are those of five hooks and one listener; they are logged,
// and the window opens all the same. An error in OnCloseWindow reaches the caller instead and
// leaves the window open, so that it can be closed again. A window that opens itself without end
// fills the stack, which is logged, and remains open.
HALCYON_WINDOW_TESTS(Lives, kLives);

// Each runs for every hook and event of opening, refreshing and closing: `during(action)` calls
// `check(where)` after the window has been opened, refreshed and closed with the action in that place.
constexpr Snippet kInterference[] = {
    {"ClosedFromInside", R"lua(
        during({"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow", "+", "UnRegistWindow",
                "OnCloseWindow", "-"},
            function() XUIManager.CloseWindow("UI_A") end,
            function(where, before)
                -- As long as it was not open, there was nothing to close.
                assert(before == not (where == "RegistWindow" or where == "OnOpenWindow" or where == "+"), where)
            end))lua"},
    {"OpenedFromInside", R"lua(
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
            end))lua"},
    {"DestroyedFromInside", R"lua(
        during({"OnSetParent", "InitWindow", "OnSetParam", "RegistWindow", "OnOpenWindow", "+", "UnRegistWindow",
                "OnCloseWindow"},
            function(window) (XUIManager.FindWindow("UI_A") or window):DestroyWindow() end,
            function(where, before, after)
                assert(not after, where)
                frame()
                assert(windows("UI_A") == 0, where .. windows("UI_A"))
            end))lua"},
    {"ReplacedFromInside", R"lua(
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
            end))lua"},
};

// The flag is set before the action runs, because an action that opens or closes the window can
// reach the same place again and would never end. The check learns whether the window was open
// after open() and after CloseWindow(). Closing from OnSetParam, for example, gives true for the
// first, as nothing was open yet; from OnOpenWindow it gives false. Listeners hear of all windows,
// so they are removed before the second part. That part wants "+UI_A" and a final "-UI_A", and
// then clears the cache, so that the next place begins with a new copy.
constexpr const char* kDuring = R"lua(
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
            calls()
            open("UI_A", 2)
            assert(XUIManager.FindWindow("UI_A").object.activeInHierarchy and windows("UI_A") == 1, where)
            XUIManager.CloseWindow("UI_A")
            assert(calls():find("%+UI_A .*%-UI_A$"), where)
            XUIManager.ClearCache()
            frame()
        end
    end)lua";

// For kInterference, whose snippets need during(). What they expect depends on the place. An
// opening from inside a closing hook wins, and the window ends up open with "again". A destroyed
// one is gone after the next frame. DestroyedFromInside falls back on the window that the hook was
// given, because FindWindow finds nothing before the window counts as open.
class InterferenceTest : public WindowTest {
protected:
    void SetUp() override {
        WindowTest::SetUp();
        // After the base class, which makes the script state and the globals that during() uses,
        // such as hooks and calls.
        m_State->Run(kDuring, "during");
    }
};
// Each snippet has a world of its own, but the places within one snippet share it. That is why
// during() has to clean up after each place.
TEST_P(InterferenceTest, Holds) {
    m_State->Run(GetParam().text, GetParam().name);
}
// Without this the TEST_P above would have no cases. The names have to be unique and made of
// letters, digits and underscores, so a new snippet should be named that way.
INSTANTIATE_TEST_SUITE_P(Windows, InterferenceTest, testing::ValuesIn(kInterference), NameOfSnippet);

// World events are blocked by UI_A on PopUp, but neither by a window of type "other" on Top nor by
// one on Bottom. CloseAllWindow(false) spares the floating window, which CloseFloatWindow then
// closes. In TheWayBack, JumpWindow closes what is open and remembers it; going back opens it
// again from the bottom up with the old parameters, so UI_A has 2 and UI_B has "b". Windows closed
// in the meantime are not brought back, and UI_Main opens when none is left.
constexpr Snippet kManager[] = {
    {"FloatingWindowsAndLayers", R"lua(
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
        assert(XUIManager.GetLayer(5).name == "Layer_Guide" and XUIManager.GetLayer(6) == nil))lua"},
    {"WhatAFullScreenWindowHides", R"lua(
        open("UI_A")
        local part = SceneObject.New("Part")
        part.transform:SetParent(XUIManager.FindWindow("UI_A").transform, false)
        assert(XUIManager.FindGameObject("UI_A", "Part") == part and XUIManager.FindGameObject("UI_A", "x") == nil)
        assert(XUIManager.FindGameObject("UI_B", "Part") == nil)
        open("UI_B")
        XUIManager.FindWindow("UI_B").IsFullScreen = true
        assert(XUIManager.IsFullScreen() and XUIManager.FindGameObject("UI_A", "Part") == nil)
        XUIManager.CloseWindow("UI_B")
        assert(not XUIManager.IsFullScreen() and XUIManager.FindGameObject("UI_A", "Part") == part))lua"},
    {"TheWayBack", R"lua(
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
        isOpen("UI_Main"))lua"},
    {"SortingOrders", R"lua(
        local function base(name) return XUIManager.FindWindow(name):GetBaseDepth() end
        open("UI_A")
        assert(base("UI_A") == 2051)
        open("UI_B")
        assert(base("UI_B") == 2101)
        XUIManager.FindWindow("UI_A"):SetDepthUpperOffset(10)
        assert(base("UI_B") == 2101)           -- within the band above UI_A
        XUIManager.FindWindow("UI_A"):SetDepthUpperOffset(60)
        assert(base("UI_B") == 2161)
        open("UI_A")
        assert(base("UI_B") == 2051 and base("UI_A") == 2101)
        local canvas = XUIManager.FindWindow("UI_A").object:GetComponent("Canvas")
        assert(canvas.sortingOrder == 2101 and canvas.overridesSorting)
        XUIManager.CloseWindow("UI_B")
        assert(base("UI_A") == 2101))lua"},
    {"WindowsThatWaitClosed", R"lua(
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
        assert(windows("UI_A") == 1)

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
        assert(windows("UI_B") == 0))lua"},
    {"BackdropAndCloseButton", R"lua(
        open("UI_A")
        XUIManager.JumpWindow("UI_B")
        local window = XUIManager.FindWindow("UI_B")
        local backdrop = window.transform:GetChild(0)
        assert(backdrop.object.name == "DModal" and math.abs(backdrop.object:GetComponent("DModal").color.a - 0.5) < 0.01)
        assert(backdrop.anchorMax == Vector2(1, 1) and backdrop.sizeDelta == Vector2(0, 0))
        calls()
        local button = window.transform:Find("Title/Close_Btn").object
        XUIEventListener.Get(button).onClick(button)
        assert(calls():find("^UI_B.OnChildClick UI_B.UnRegistWindow") and XUIManager.IsWindowOpened("UI_A"))
        assert(not XUIManager.IsWindowOpened("UI_B")))lua"},
    {"AskedForWhileItWakes", R"lua(
        open("UI_A")
        local title = XUIManager.FindWindow("UI_A").transform:Find("Title").object
        XUIManager.CloseWindow("UI_A")
        title:AddComponent("XUIEnableDisableListener"):SetEnableDisableEvent(function() open("UI_A") end)
        calls()
        open("UI_A")
        title:GetComponent("XUIEnableDisableListener"):SetEnableDisableEvent(nil)
        assert(windows("UI_A") == 1 and calls() == "UI_A.OnSetParam UI_A.RegistWindow UI_A.OnOpenWindow +UI_A"))lua"},
    {"AllIsHidden", R"lua(
        XUIManager.HideAllUI(true)
        assert(not XUIManager.UICamera.object.activeInHierarchy)
        XUIManager.HideAllUI(false)
        assert(XUIManager.cacheUIRoot.activeInHierarchy))lua"},
    {"AfterASnapshot", R"lua(
        local manager, count = XUIManager.TryGetInstance(), 0
        local function refresh() count = count + 1 end
        manager:AddUIRefreshCallBack(refresh)
        manager:UIRefreshCallback()
        frame(0.02, 2)
        assert(count == 1 and manager.UIBlurRT.name == "uiBlurRt")
        manager:RemoveUIRefreshCallBack(refresh)
        manager:UIRefreshCallback()
        frame()
        assert(count == 1))lua"},
};
// Sorting orders start at 2051 in steps of 50. An offset of 10 for UI_A ends at 2061, below UI_B
// at 2101, so nothing moves; one of 60 pushes UI_B to 2051 + 60 + 50 = 2161. In
// WindowsThatWaitClosed ten windows are closed, UI_10 first, and eight are kept, so the two that
// were closed first go. Preloading runs no hooks, and such a window outlasts the wait that ends
// the closed ones. AskedForWhileItWakes opens the window from a callback that runs as its object
// is switched on; the hooks still run just once.
HALCYON_WINDOW_TESTS(Manager, kManager);

// The events of a child come earlier than those of a window: "+Child_X" precedes RegistWindow, and
// "-Child_X" precedes UnRegistWindow. Opening a child that is open logs a message but still hands
// over the new parameter, here 2. Setting its cacheTime to 5 has no effect; it stays 120. A closed
// child is kept and used again, so there is one copy after the second opening. Closing the window
// closes its children first, in the order in which they were opened, and ClearCache also destroys
// the child before its window.
constexpr Snippet kChildren[] = {
    {"AChildWindowsLife", R"lua(
        open("UI_A")
        local a = XUIManager.FindWindow("UI_A")
        local place = SceneObject.New("Place").transform
        place:SetParent(a.transform, false)
        calls()
        a:OpenChildWindow(place, "Child_X", 1)
        assert(calls() == "Child_X.InitWindow Child_X.OnSetParam +Child_X Child_X.RegistWindow Child_X.OnOpenWindow")
        assert(XUIManager.IsChildWindowOpened("UI_A", "Child_X"))
        local x = place:GetChild(0).object:GetComponent("XUIChildWindow")
        assert(x.parentUIName == "UI_A" and x.cacheTime == 120)
        x.cacheTime = 5
        assert(x.cacheTime == 120)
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
        assert(windows("Child_X") == 1)
        calls()
        a:CloseWindow()
        assert(calls() == "-Child_X Child_X.UnRegistWindow Child_X.OnCloseWindow "
            .. "-Child_Y Child_Y.UnRegistWindow Child_Y.OnCloseWindow UI_A.UnRegistWindow UI_A.OnCloseWindow -UI_A")
        XUIManager.ClearCache()
        assert(calls():find("Child_X.OnDestroyWindow.*UI_A.OnDestroyWindow"))
        frame()
        assert(windows("Child_X") == 0))lua"},
    {"AChildThatFailsToCloseIsClosed", R"lua(
        open("UI_A")
        local a = XUIManager.FindWindow("UI_A")
        hooks["Child_X.OnCloseWindow"] = function() error("stuck") end
        a:OpenChildWindow(a.transform, "Child_X")
        fails("stuck", function() a:CloseWindow() end)
        assert(not a:IsChildWindowOpened("Child_X"))
        a:CloseWindow()
        assert(not XUIManager.IsWindowOpened("UI_A")))lua"},
    {"ChildrenThatInterfere", R"lua(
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

        -- The window goes while a child's template loads.
        late = true
        child("Child_Late")
        a:CloseWindow()
        XUIManager.ClearCache()
        frame()
        arrive()
        frame()
        assert(windows("Child_Late") == 0))lua"},
};
// An error in a child's OnCloseWindow reaches whoever closes the window, yet the child counts as
// closed; otherwise the window could never be closed. A child that closes itself in OnSetParam
// stays open, since it was not open at that point, while in the later hooks it does close. After
// DestroyAllChildWindow a child of the same name is opened before the next frame, and that frame
// must not take the new one along. A template that arrives after its window was destroyed must
// leave no copy behind.
HALCYON_WINDOW_TESTS(Children, kChildren);

}  // namespace halcyon::test
