/*
 * Runs Lua snippets against real windows and widgets to pin down which hooks run, in which order,
 * and what happens when a script is missing or fails. The probe script notes each hook by name,
 * calls() returns the names noted since it was last asked, and functions put into onHook add
 * behaviour to a hook. That is why many snippets call calls() once just to empty the list before
 * the step they test. Log output is compared in the same way through logged().
 */
#include "scripted/tests/HostTest.h"

namespace halcyon::test {
namespace {

// A first opening runs OnSetParent before InitWindow, so the script can still choose the layer
// there. Opening an open window again runs only OnSetParam and OnOpenWindow. Destroying a closed
// window runs UnRegistWindow a second time, so that hook must bear being repeated. A close button
// closes the window only if OnClickClose answers true; nil keeps it open. An error in a hook is
// logged and the next hook still runs. GetUI(1) is nil for an empty place, but GetUI(2) is an
// error past the end. Calling an unregistered function is an error on a window and only a log line
// on a widget.
constexpr Snippet kWindows[] = {
    {"HooksRunInTheirOrder", R"lua(
        -- Template and script of this one stand where the table of windows says.
        local given
        onHook.OnSetParam = function(self, param) given = param end
        onHook.InitWindow = function(self, window) assert(window.luaTable == self and window.uiName == "UI_Listed") end
        onHook.OnSetParent = function(self, config) config.uiLayer = UILayer.Top end
        XUIManager.OpenWindow("UI_Listed", 5)
        local window = XUIManager.FindWindow("UI_Listed")
        assert(calls() == "OnSetParent InitWindow OnSetParam RegistWindow OnOpenWindow")
        assert(given == 5 and window.layer == UILayer.Top and GameUtil.FindParentWindow(window.object) == window)
        XUIManager.OpenWindow("UI_Listed", 6)
        assert(given == 6 and calls() == "OnSetParam OnOpenWindow")
        XUIManager.CloseWindow("UI_Listed")
        assert(calls() == "UnRegistWindow OnCloseWindow")
        window:DestroyWindow()
        assert(calls() == "UnRegistWindow OnDestroyWindow" and window.luaTable == nil))lua"},
    {"TheScriptMayKeepTheWindowOpen", R"lua(
        local mayClose
        GetTable("Test.Probe").OnClickClose = function() return mayClose end
        XUIManager.OpenWindow("UI_Probe")
        local close = root.transform:Find("Root/Layer_PopUp/UI_Probe/Close").object
        tap(close)
        assert(XUIManager.IsWindowOpened("UI_Probe"), "no answer is a no")
        mayClose = true
        tap(close)
        assert(not XUIManager.IsWindowOpened("UI_Probe")))lua"},
    {"AWindowDoesWithoutItsScript", R"lua(
        XUIManager.OpenWindow("UI_NoScript")
        assert(XUIManager.IsWindowOpened("UI_NoScript"))
        assert(logged():find("no script 'UI/UI_NoScript.lua'", 1, true)))lua"},
    {"AnErrorInAHookIsLoggedWithItsTraceback", R"lua(
        onHook.RegistWindow = function() error("oops") end
        XUIManager.OpenWindow("UI_Probe")
        assert(calls():find("RegistWindow OnOpenWindow"))
        local text = logged()
        assert(text:find("oops", 1, true) and text:find("stack traceback", 1, true), text))lua"},
    {"ChildWindows", R"lua(
        XUIManager.OpenWindow("UI_Listed")
        local window = XUIManager.FindWindow("UI_Listed")
        calls()
        window:OpenChildWindow(window.transform, "UI_Child", "hello")
        assert(calls() == "OnSetParent InitWindow OnSetParam RegistWindow OnOpenWindow")
        window:RefreshAllChildWindow()
        assert(calls() == "OnUpdateWindow")
        window:CloseChildWindow("UI_Child")
        assert(calls() == "UnRegistWindow OnCloseWindow"))lua"},
    {"FunctionsForOthers", R"lua(
        XUIManager.OpenWindow("UI_Probe")
        local window = XUIManager.FindWindow("UI_Probe")
        local cell, got = window:GetUI("Cell"), nil
        assert(cell == window:GetUI(0) and window:GetUI("None") == nil and window:GetUI(1) == nil)
        fails("There is no part 2", function() window:GetUI(2) end)
        for _, owner in ipairs({window, cell}) do
            owner:RegistLuaFunction("Add", function(self, number) got = self; return number + 1 end)
            owner:CallLuaFunction("Add", 1)
            assert(got == (owner == cell and cell.luaCtrl or window.luaTable))
            fails("Add already", function() owner:RegistLuaFunction("Add", print) end)
        end
        assert(cell:CallLuaFunctionWithRet("Add", 4) == 5)
        fails("no registered function None", function() window:CallLuaFunction("None") end)
        cell:CallLuaFunction("None")
        cell:CallLuaFunctionWithRet("None")
        assert(logged() == "CallLuaFunction Error,No None\nCallLuaFunctionWithRet Error,No :None\n")
        assert(cell:TryGetUI("None") == nil and cell:GetUI("Icon") == cell:GetUI(0) and cell:GetUI("None") == nil)
        assert(logged() == "Get NULL UI:None names:Icon,Inner,\n"))lua"},
};
HALCYON_HOST_TESTS(Windows, kWindows);

// A released title is scaled to 0 but stays active, and the next request gets the same object. A
// tap on Icon reaches the OnClick hook of Cell and then the callback. A tap on Inner runs the
// hooks of Inner and Cell before the callback of Cell, and the click still names Inner as its
// group. After DestroyComponent no hook runs, though the script table remains. Selecting twice
// runs OnSelect once, and a tap flips the selection. Once a select callback is set, a tap only
// reports the widget and leaves its state alone.
constexpr Snippet kWidgets[] = {
    {"TitlesComeFromPoolsOfTheHud", R"lua(
        local hud = ResFacade.LoadGameObjectByPath("UI/Prefab/Hud.prefab")
        local title = SimplePoolManager.GetTitlePooledObject("UI/Prefab/UI_NoScript.prefab")
        local object = title.gameObject
        assert(object.transform.parent.object.name == "Titles" and object.transform.localScale.x == 1)
        SimplePoolManager.ReleaseTitlePooldObject(title)
        assert(object.transform.localScale.x == 0 and object.activeSelf)
        assert(SimplePoolManager.GetTitlePooledObject("UI/Prefab/UI_NoScript.prefab").gameObject == object)
        hud:DestroyNow()
        ResFacade.LoadGameObjectByPath("UI/Prefab/Hud.prefab")
        assert(SimplePoolManager.GetTitlePooledObject("UI/Prefab/UI_NoScript.prefab").gameObject))lua"},
    {"PointersReachTheScriptFirst", R"lua(
        XUIManager.OpenWindow("UI_Probe")
        local cell = XUIManager.FindWindow("UI_Probe"):GetUI("Cell")
        cell:SetData("berries")
        local params = {}
        onHook.OnClick = function(self, click) params[#params + 1] = click end
        cell:SetClickCallback(function(click) told[#told + 1] = "outer"; params[#params + 1] = click end)
        calls()
        local icon = cell:GetUI("Icon").object
        tap(icon)
        assert(calls() == "OnClick outer")
        for _, click in ipairs(params) do
            assert(click.actionGO == icon and click.actionParam == "berries" and click.actionUIGroup == cell)
        end
        local inner = cell:GetUI("Inner")
        tap(inner.object)
        assert(calls() == "OnClick OnClick outer", "the inner script, the outer script, who listens")
        assert(params[#params].actionUIGroup == inner)
        cell:DestroyComponent()
        tap(icon)
        assert(calls() == "" and cell.luaCtrl, "the script lives as long as the widget"))lua"},
    {"Selection", R"lua(
        XUIManager.OpenWindow("UI_Probe")
        local cell = XUIManager.FindWindow("UI_Probe"):GetUI("Cell")
        local off, on = cell.transform:Find("Off").object, cell.transform:Find("On").object
        assert(off.activeSelf and not on.activeSelf)
        calls()
        cell:SetSelect(true)
        cell:SetSelect(true)
        assert(calls() == "OnSelect" and on.activeSelf and not off.activeSelf)
        tap(on)
        assert(calls() == "OnUnSelect" and off.activeSelf)

        local pressed
        cell:SetSelectCallback(function(item) pressed = item end)
        tap(off)
        assert(pressed == cell and calls() == "" and off.activeSelf, "the list decides"))lua"},
};
HALCYON_HOST_TESTS(Widgets, kWidgets);

}  // namespace
}  // namespace halcyon::test
