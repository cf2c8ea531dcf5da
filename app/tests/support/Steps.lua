-- What the scripts that play the client share:
--
--     local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
--
-- Elements are named by window and path: "UI_Roles/Panel/Close". Beside the server the clock is real, so a script waits
-- for conditions, never for a time.

local json = require("json")
local protobuf = require("protobuf")

local PATIENCE = 60000  -- milliseconds
local MARK = 89         -- the id of no message

local Steps = {}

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

function Steps.Tap(path)
    local transform = Steps.Find(path)
    Steps.Frames(2)  -- a window that has just opened is laid out
    local rect = transform.rect
    local middle = transform:TransformPoint(Vector3(rect.x + rect.width / 2, rect.y + rect.height / 2))
    local point = XUIManager.UICamera:WorldToScreenPoint(middle)
    Harness.Tap(point.x, point.y)
    Steps.Frames()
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

function Steps.IsBusy()
    local overlay = XUIManager.cacheUIRoot.transform:Find("UI_NetBusy")
    return overlay ~= nil and overlay.localScale.x > 0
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

-- As if the server had sent it. It has been handled when this answers.
function Steps.Push(id, type, message)
    local hasCome
    local function note() hasCome = true end
    FacadeNet.AddListener(MARK, note)
    Steps.Order("send", {id = id, content = Steps.Base64(type and protobuf.encode(type, message) or "")})
    Steps.Order("send", {id = MARK})
    Steps.Until("message " .. id, function() return hasCome end)
    FacadeNet.RemoveListener(MARK, note)
end

---- The world

-- Does it, and waits until the scene that it leads to is ready and the HUD is open.
function Steps.ChangeScene(action)
    local isReady
    local function note() isReady = true end
    GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, note)
    action()
    Steps.Until("the scene", function() return isReady end)
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_Scene_Prepared, note)
    Steps.Window("UI_Main")
end

-- From the title screen into the world, with the account's first role. A new one stands on the meadow.
function Steps.LogIn()
    Steps.Tap("UI_LoginIn/Buttons/Start")
    Steps.ChangeScene(function() Steps.Tap("UI_Roles/Panel/Enter") end)
end

-- For a script without a server: the HUD, and no world below it.
function Steps.ShowHud()
    GameStateManager.Instance:ChangeState("GameState")
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_Main")
    Steps.Window("UI_Main")
end

-- An entry of the HUD's menu: "News", "Widgets", "Language", "Shot", "Leave".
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

-- The first entity of that name, or nothing.
function Steps.Entity(name)
    local found
    ModuleFacade.entityModule:ForEach(function(entity) found = found or entity.Name == name and entity end)
    return found or nil
end

return Steps
