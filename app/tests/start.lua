-- From the title screen into the game and back: windows that scripts run, a dialog, and a window within a window.

local function wait(frames)
    for _ = 1, frames or 4 do coroutine.yield() end
end

-- The middle of an element below the windows' root, on the screen.
local function place(path)
    local transform = XUIManager.cacheUIRoot.transform:Find(path)
    assert(transform, "there is no " .. path)
    local rect = transform.rect
    local middle = transform:TransformPoint(Vector3(rect.x + rect.width / 2, rect.y + rect.height / 2))
    local point = XUIManager.UICamera:WorldToScreenPoint(middle)
    return point.x, point.y
end
local function tap(path)
    Harness.Tap(place(path))
    wait()
end
local function text(path) return XUIManager.cacheUIRoot.transform:Find(path).object:GetComponent("Label").text end

wait()
assert(GameStateManager.Instance:GetCurrentStateName() == "LuaInitState")
assert(XUIManager.IsWindowOpened("UI_LoginIn") and not SceneObject.Find("UI_Launch"), "the launch screen gives way")

tap("Layer_Bottom/UI_LoginIn/Buttons/Start")
assert(XUIManager.IsWindowOpened("UI_Main") and not XUIManager.IsWindowOpened("UI_LoginIn"))
wait(30)
local welcome = "Layer_Bottom/UI_Main/Panel/Welcome"
assert(text(welcome) == LangFacade.GetLang("PackageDownloadingText"))
assert(XUIManager.cacheUIRoot.transform:Find(welcome).localScale.x == 1, "the welcome has grown to its size")

tap("Layer_Bottom/UI_Main/Panel/News")
assert(XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))
tap("Layer_Bottom/UI_Main/Inside/UI_News/Panel/Ok")
assert(not XUIManager.IsChildWindowOpened("UI_Main", "UI_News"))

-- The close button asks. "Cancel" stays, "OK" leaves.
for _, answer in ipairs({"Cancel", "Confirm"}) do
    tap("Layer_Bottom/UI_Main/Panel/Close")
    assert(XUIManager.IsWindowOpened("UI_Alert") and XUIManager.IsWindowOpened("UI_Main"))
    assert(text("Layer_Alert/UI_Alert/Panel/Content") == LangFacade.GetLang("main_leave"))
    tap("Layer_Alert/UI_Alert/Panel/Buttons/" .. answer)
    assert(not XUIManager.IsWindowOpened("UI_Alert"))
    assert(XUIManager.IsWindowOpened("UI_Main") == (answer == "Cancel"))
end
assert(XUIManager.IsWindowOpened("UI_LoginIn"))

tap("Layer_Bottom/UI_LoginIn/Buttons/Quit")
tap("Layer_Alert/UI_Alert/Panel/Buttons/Confirm")
error("the client has quit by now")
