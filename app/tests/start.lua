-- From the title screen into the game and back: windows that scripts run, a dialog, and a window within a window.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local wait, tap, text = Steps.Frames, Steps.Tap, Steps.Text

wait()
assert(GameStateManager.Instance:GetCurrentStateName() == "LoginState")
assert(XUIManager.IsWindowOpened("UI_LoginIn") and not SceneObject.Find("UI_Launch"), "the launch screen gives way")

tap("UI_LoginIn/Buttons/Start")
Steps.Window("UI_ErrorTips")
assert(XUIManager.IsWindowOpened("UI_LoginIn") and not UI_NetBusy.IsShown(), "without a server the player stays here")

Steps.ShowHud()
Steps.Menu("News")
assert(XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))
tap("UI_Main/Inside/UI_News/Panel/Ok")
assert(not XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))

-- Keys lead from one control to the next.
local panel = Steps.Find("UI_Main/Drawer").object
local entries = {}
for _, name in ipairs({"News", "Settings"}) do entries[name] = panel.transform:Find("Panel/" .. name).object:AddComponent("Selectable") end
panel:AddComponent("InputNavigator")
tap("UI_Main/Menu")
wait(20)
entries.News:Select()
for _, step in ipairs({{"Down", "Settings"}, {"Up", "News"}, {"Up", "News"}}) do
    Harness.Key(step[1], true)
    wait()
    Harness.Key(step[1], false)
    wait()
    assert(EventSystem.selected.name == step[2], step[1])
end
Steps.Until("the frame rate of this run", function() return SystemUtil.GetFps() == 50 end)

-- Leaving asks. "Cancel" stays, "OK" leaves.
for _, answer in ipairs({"Cancel", "Confirm"}) do
    Steps.Menu("Leave")
    assert(XUIManager.IsWindowOpened("UI_Alert") and XUIManager.IsWindowOpened("UI_Main"))
    assert(text("UI_Alert/Panel/Content") == LangFacade.GetLang("main_leave"))
    tap("UI_Alert/Panel/Buttons/" .. answer)
    assert(not XUIManager.IsWindowOpened("UI_Alert"))
    assert(XUIManager.IsWindowOpened("UI_Main") == (answer == "Cancel"))
end
assert(XUIManager.IsWindowOpened("UI_LoginIn"))

tap("UI_LoginIn/Buttons/Quit")
tap("UI_Alert/Panel/Buttons/Confirm")
error("the client has quit by now")
