-- What the scripts that play the client share:
--
--     local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
--
-- Elements are named by window and path: "UI_Roles/Panel/Close". The tour takes these steps on the real clock,
-- so they wait for conditions, never for a time.

local json = require("json")
local protobuf = require("protobuf")

local PATIENCE = 60000  -- milliseconds

local Steps = {MARK = 89}  -- the id of no message

HttpGlobalConfig.Timeout = PATIENCE  -- the machine may be busy

function Steps.Frames(count)
    for _ = 1, count or 4 do coroutine.yield() end
end

-- Answers what the condition has answered.
function Steps.Until(what, condition)
    local start = TimeUtil.GetClientMs()
    while true do
        local result = condition()
        if result then return result end
        assert(TimeUtil.GetClientMs() - start < PATIENCE, "waited in vain for " .. what)
        coroutine.yield()
    end
end

---- Windows

function Steps.Window(name)
    Steps.Until(name, function() return XUIManager.IsWindowOpened(name) end)
    Steps.Frames()
end

function Steps.Find(path)
    local window, below = path:match("([^/]+)/(.+)")
    return Steps.Until(path, function()
        return XUIManager.IsWindowOpened(window) and XUIManager.FindWindow(window).transform:Find(below)
    end)
end

function Steps.Text(path) return Steps.Find(path).object:GetComponent("Label").text end

function Steps.PointOf(transform)
    local rect = transform.rect
    return XUIManager.UICamera:WorldToScreenPoint(transform:TransformPoint(Vector3(rect.x + rect.width / 2, rect.y + rect.height / 2)))
end

function Steps.Tap(path)
    local transform = Steps.Find(path)
    Steps.Frames(2)  -- a window that has just opened is laid out
    local point = Steps.PointOf(transform)
    Harness.Tap(point.x, point.y)
    Steps.Frames()
end

function Steps.Key(name)
    Harness.Key(name, true)
    Steps.Frames(2)
    Harness.Key(name, false)
    Steps.Frames()
end

-- To a question that has opened by itself: in its first second it passes over what a busy finger hits.
function Steps.Answer(button)
    Steps.Window("UI_Alert")
    local opened = TimeUtil.GetClientMs()
    Steps.Until("a calm second", function() return TimeUtil.GetClientMs() > opened + 1300 end)
    Steps.Tap("UI_Alert/Panel/Buttons/" .. button)
end

-- Into an input field, in place of what it holds.
function Steps.Type(path, text)
    Steps.Find(path).object:GetComponent("InputField").text = ""
    Steps.Tap(path)
    Harness.Type(text)
    Steps.Frames()
end

function Steps.Tip(text)
    Steps.Until("the tip " .. text, function() return Steps.Text("UI_ErrorTips/Panel/Text") == text end)
end

-- As NAME.png in the test's data folder.
function Steps.Shot(name)
    Steps.Frames(2)
    Harness.Shot(LocalStorageFacade.GetFullLocalStoragePath(name .. ".png", LocalStorageType.PersistentData))
end

-- A button of the debug overlay, on a screen of 1280 × 720. The first slot, 0, folds the row in and out.
function Steps.TapOverlay(slot)
    Steps.Frames(2)
    Harness.Tap(100 * slot + 50, 140)
    Steps.Frames(6)
end

---- The practice server

-- See sample/server/Orders.cpp. Answers once the server has obeyed.
function Steps.Order(name, details)
    local answer
    local address = VersionConsts.GetEntryURL() .. "/practice/" .. name
    local request = FacadeHttp.GetHttpPostRequest(address, details and json.encode(details) or "{}")
    FacadeHttp.HttpRequest(request, function(text) answer = text end, true)
    return json.decode(Steps.Until("the order " .. name, function() return answer end))
end

-- Orders carry bytes in this form.
function Steps.Base64(bytes)
    local digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/"
    return (bytes:gsub("..?.?", function(group)
        local number, text = string.unpack(">I3", group .. "\0\0"), ""
        for i = 0, #group do
            local digit = (number >> 18 - 6 * i & 63) + 1
            text = text .. digits:sub(digit, digit)
        end
        return text .. ("="):rep(3 - #group)
    end))
end

-- Until all that the server has sent so far has been handled.
function Steps.AwaitMessages()
    local hasCome
    local function note() hasCome = true end
    FacadeNet.AddListener(Steps.MARK, note)
    Steps.Until("the server's messages", function()
        Steps.Order("send", {id = Steps.MARK})  -- a line that breaks takes it along
        for _ = 1, 100 do
            if hasCome then return true end
            coroutine.yield()
        end
    end)
    FacadeNet.RemoveListener(Steps.MARK, note)
end

-- The server takes the next message of that id and does nothing. Answers once the action has sent it.
function Steps.Swallow(id, action)
    Steps.Order("fail", {id = id, error = 0})
    Steps.Order("received")
    action()
    Steps.Until("the message " .. id, function()
        for _, message in ipairs(Steps.Order("received").messages or {}) do
            if message.id == id then return true end
        end
    end)
end

-- As if the server had sent it. It has been handled when this answers.
function Steps.Push(id, type, message)
    Steps.Order("send", {id = id, content = Steps.Base64(type and protobuf.encode(type, message) or "")})
    Steps.AwaitMessages()
end

---- The world

-- The HUD is open, and the loading window has faded: until then that one takes the taps.
function Steps.AwaitHud()
    Steps.Window("UI_Main")
    Steps.Until("the end of the loading window", function() return not XUIManager.IsWindowOpened("UI_Loading") end)
end

-- Does it, and waits until the scene that it leads to is ready.
function Steps.AwaitScene(action)
    local isReady
    local function note() isReady = true end
    GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, note)
    action()
    Steps.Until("the scene", function() return isReady end)
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_Scene_Prepared, note)
end

-- And until it can be played.
function Steps.ChangeScene(action)
    Steps.AwaitScene(action)
    Steps.AwaitHud()
end

-- From the title screen to the roles.
function Steps.SignIn()
    Steps.Tap("UI_LoginIn/Buttons/Start")
    Steps.Window("UI_Roles")
end

-- On the role screen the chosen one, "Girl" or "Boy", walks up.
function Steps.AwaitInFront(hero)
    Steps.Until(hero .. " in front", function()
        local anchor = SceneObject.Find("RtContainer/RoleRig/" .. hero)
        return anchor and anchor.transform.localPosition.z == 2
    end)
end

-- From there into the world, with the chosen role. A new one stands on the meadow.
function Steps.Enter() Steps.ChangeScene(function() Steps.Tap("UI_Roles/Panel/Enter") end) end

function Steps.LogIn()
    Steps.SignIn()
    Steps.Enter()
end

-- The server hangs up, and the player comes back by himself.
function Steps.CutLine(details) Steps.ChangeScene(function() Steps.Order("cut", details) end) end

-- For a script without a server: the HUD, and no world below it.
function Steps.ShowHud()
    GameStateManager.Instance:ChangeState("GameState")
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_Main")
    Steps.Window("UI_Main")
end

-- An entry of the HUD's menu: "Bag", "News", "Settings", "Shot", "Leave".
function Steps.Menu(entry)
    local panel = Steps.Find("UI_Main/Drawer/Panel")
    if not panel.object.activeInHierarchy then Steps.Tap("UI_Main/Menu") end
    Steps.Until("the menu", function() return panel.object.activeInHierarchy and panel.localScale.x == 1 end)
    Steps.Tap("UI_Main/Drawer/Panel/" .. entry)
end

function Steps.LogOut()
    Steps.Menu("Leave")
    Steps.Tap("UI_Alert/Panel/Buttons/Confirm")
    Steps.Window("UI_LoginIn")
end

-- Holds a key until the own player's position meets the condition.
function Steps.Walk(key, what, condition)
    Harness.Key(key, true)
    Steps.Until(what, function() return condition(EntityAPI.GetMaster().displayPosition) end)
    Harness.Key(key, false)
    Steps.Until("the stop", function() return not EntityAPI.GetMaster().moveComponent.IsMoving end)
end

-- Starts an auto path by that action, and answers the `AutoPathCode` that it ends with.
function Steps.Travel(action)
    local paths, code = ModuleFacade.GetModule("AutoPathModule"), nil
    local function note(result) code = result end
    paths:addListener(AutoPathEventDefine.On_Auto_Path_Finished, note)
    action()
    Steps.Until("the end of the way", function() return code end)
    paths:removeListener(AutoPathEventDefine.On_Auto_Path_Finished, note)
    return code
end

-- By an auto path, which must succeed; into another scene group, if one is named.
function Steps.WalkTo(x, z, group)
    local place = Vector3(x, 0, z)
    local code = Steps.Travel(function()
        if group then EntityAPI.AutoMove(group, place, 0) else EntityAPI.AutoMove(place, 0) end
    end)
    assert(code == AutoPathCode.Success, "no way to " .. x .. ", " .. z)
    if group then Steps.AwaitHud() end
end

function Steps.TapOn(entity)
    local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(entity.displayPosition + Vector3(0, 0, 0.6))
    Harness.Tap(point.x, point.y)
end

-- Mira, who must be in view, opens the way to the gate.
function Steps.OpenBrambles()
    local mira = EntityAPI.GetEntity(100101)
    assert(Steps.Travel(function() Steps.TapOn(mira) end) == AutoPathCode.Success)
    assert(ModuleFacade.GetModule("InteractiveModule"):GetCurrentTrigger() == mira)
    Steps.Tap("UI_Travel/Act")
    Steps.Until("the open brambles", function() return PathFindingManager.Instance.MapFilterFlag == 3 end)
end

-- The server sends the player there.
function Steps.Place(group, x, z) Steps.ChangeScene(function() Steps.Order("place", {group = group, x = x, z = z}) end) end

Steps.HUD = "UI_Home UI_Joystick UI_Main UI_Travel"

function Steps.ShownWindows()
    local names, root = {}, XUIManager.cacheUIRoot.transform
    for i = 0, root.childCount - 1 do
        local layer = root:GetChild(i)
        for j = 0, layer.object.name:find("^Layer_") and layer.childCount - 1 or -1 do
            local window = layer:GetChild(j).object
            if window.activeInHierarchy then names[#names + 1] = window.name end
        end
    end
    table.sort(names)
    return table.concat(names, " ")
end

-- The HUD alone lies over the world, and a finger on the stick walks the player a step to the north.
function Steps.ExpectFreePlayer(when)
    local master, camera = EntityAPI.GetMaster(), CameraManager.Instance
    Steps.Until(when .. ": the HUD alone, not " .. Steps.ShownWindows(), function() return Steps.ShownWindows() == Steps.HUD end)
    assert(not UI_NetBusy.IsShown() and not Steps.Find("UI_Main/Skills/CancelSign").object.activeSelf, when .. ": an overlay is left")
    assert(camera:GetCurrentLayerMask() ~= 0 and camera:IsInCameraView(master.displayPosition), when .. ": the camera")

    local stick, start = XUIManager.UICamera:WorldToScreenPoint(Steps.Find("UI_Joystick/Joystick").position), master.displayPosition
    Harness.Press(0, stick.x, stick.y)
    Steps.Frames(2)
    Harness.Move(0, stick.x, stick.y + 60)
    Steps.Until(when .. ": a step", function() return master.moveComponent.serverPosition.z > start.z + 0.3 end)
    Harness.Release(0, stick.x, stick.y + 60)
    Steps.Until(when .. ": the stop", function() return not master.moveComponent.IsMoving end)
end

-- The first entity of that name, or nothing.
function Steps.Entity(name)
    local found
    ModuleFacade.entityModule:ForEach(function(entity) found = found or entity.Name == name and entity end)
    return found or nil
end

return Steps
