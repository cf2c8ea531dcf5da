-- From the title screen into the game and back: windows that scripts run, a dialog, and a window within a window.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local wait, tap, text = Steps.Frames, Steps.Tap, Steps.Text

wait()
assert(GameStateManager.Instance:GetCurrentStateName() == "LoginState")
assert(XUIManager.IsWindowOpened("UI_LoginIn") and not SceneObject.Find("UI_Launch"), "the launch screen gives way")

tap("UI_LoginIn/Buttons/Start")
Steps.Window("UI_ErrorTips")
assert(XUIManager.IsWindowOpened("UI_LoginIn") and not Steps.IsBusy(), "without a server the player stays here")

GameStateManager.Instance:ChangeState("GameState")
wait()
assert(XUIManager.IsWindowOpened("UI_Main") and not XUIManager.IsWindowOpened("UI_LoginIn"))
wait(30)
local welcome = "UI_Main/Panel/Welcome"
assert(text(welcome) == LangFacade.GetFormatLang("main_welcome", {""}))
assert(Steps.Find(welcome).localScale.x == 1, "the welcome has grown to its size")

tap("UI_Main/Panel/News")
assert(XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))
tap("UI_Main/Inside/UI_News/Panel/Ok")
assert(not XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))

-- The close button asks. "Cancel" stays, "OK" leaves.
for _, answer in ipairs({"Cancel", "Confirm"}) do
    tap("UI_Main/Panel/Close")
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
