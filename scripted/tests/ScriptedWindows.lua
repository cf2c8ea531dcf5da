-- Fixture: HostTest

function HooksRunInTheirOrder()
    -- Template and script of this one stand where the table of windows says.
    local given
    onHook.OnSetParam = function(self, param) given = param end
    onHook.InitWindow = function(self, window) assert(window.luaTable == self and window.uiName == "UI_Listed") end
    onHook.OnSetParent = function(self, config) config.uiLayer = UILayer.Top end
    XUIManager.OpenWindow("UI_Listed", 5)
    local window = XUIManager.FindWindow("UI_Listed")
    same(calls(), "OnSetParent InitWindow OnSetParam RegistWindow OnOpenWindow")
    assert(given == 5 and window.layer == UILayer.Top and GameUtil.FindParentWindow(window.object) == window)
    XUIManager.OpenWindow("UI_Listed", 6)
    assert(given == 6 and calls() == "OnSetParam OnOpenWindow")
    XUIManager.CloseWindow("UI_Listed")
    same(calls(), "UnRegistWindow OnCloseWindow")
    window:DestroyWindow()
    assert(calls() == "UnRegistWindow OnDestroyWindow" and window.luaTable == nil)
end

function TheScriptMayKeepTheWindowOpen()
    local mayClose
    GetTable("Test.Probe").OnClickClose = function()
        assert(mayClose ~= "broken")
        return mayClose
    end
    XUIManager.OpenWindow("UI_Probe")
    local close = root.transform:Find("Root/Layer_PopUp/UI_Probe/Close").object
    tap(close)
    assert(XUIManager.IsWindowOpened("UI_Probe"), "no answer is a no")
    mayClose = true
    tap(close)
    assert(not XUIManager.IsWindowOpened("UI_Probe"))

    XUIManager.OpenWindow("UI_Probe")
    mayClose = "broken"
    tap(close)
    assert(not XUIManager.IsWindowOpened("UI_Probe") and logged():find("assertion failed"), "an error is no answer")
end

function AWindowDoesWithoutItsScript()
    XUIManager.OpenWindow("UI_NoScript")
    assert(XUIManager.IsWindowOpened("UI_NoScript"))
    assert(logged():find("no script 'UI/UI_NoScript.lua'", 1, true))
end

function AnErrorInAHookIsLoggedWithItsTraceback()
    onHook.RegistWindow = function() error("oops") end
    XUIManager.OpenWindow("UI_Probe")
    assert(calls():find("RegistWindow OnOpenWindow"))
    local text = logged()
    assert(text:find("oops", 1, true) and text:find("stack traceback", 1, true), text)
end

function ChildWindows()
    XUIManager.OpenWindow("UI_Listed")
    local window = XUIManager.FindWindow("UI_Listed")
    calls()
    window:OpenChildWindow(window.transform, "UI_Child", "hello")
    same(calls(), "OnSetParent InitWindow OnSetParam RegistWindow OnOpenWindow")
    window:RefreshAllChildWindow()
    same(calls(), "OnUpdateWindow")
    window:CloseChildWindow("UI_Child")
    same(calls(), "UnRegistWindow OnCloseWindow")
end

function FunctionsForOthers()
    XUIManager.OpenWindow("UI_Probe")
    local window = XUIManager.FindWindow("UI_Probe")
    local cell, got = window:GetUI("Cell"), nil
    assert(cell == window:GetUI(0) and window:GetUI("None") == nil and window:GetUI(1) == nil)
    fails("There is no part 2", function() window:GetUI(2) end)
    for _, owner in ipairs({window, cell}) do
        owner:RegistLuaFunction("Add", function(self, number) got = self; return number + 1 end)
        owner:CallLuaFunction("Add", 1)
        same(got, (owner == cell and cell.luaCtrl or window.luaTable))
        fails("Add already", function() owner:RegistLuaFunction("Add", print) end)
    end
    same(cell:CallLuaFunctionWithRet("Add", 4), 5)
    fails("no registered function None", function() window:CallLuaFunction("None") end)
    cell:CallLuaFunction("None")
    cell:CallLuaFunctionWithRet("None")
    same(logged(), "CallLuaFunction Error,No None\nCallLuaFunctionWithRet Error,No :None\n")
    assert(cell:TryGetUI("None") == nil and cell:GetUI("Icon") == cell:GetUI(0) and cell:GetUI("None") == nil)
    same(logged(), "Get NULL UI:None names:Icon,Inner,\n")
end
