-- What the scripts that play the client share:
--
--     local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
--
-- Elements are named by window and path: "UI_Main/Panel/Close". Beside the server the clock is real, so a script waits
-- for conditions, never for a time.

local json = require("json")

local PATIENCE = 60000  -- milliseconds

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

-- From the title screen into the game, with the account's first role.
function Steps.LogIn()
    Steps.Tap("UI_LoginIn/Buttons/Start")
    Steps.Tap("UI_Roles/Panel/Enter")
    Steps.Window("UI_Main")
end

return Steps
