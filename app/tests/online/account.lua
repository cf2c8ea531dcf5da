-- The account service as the player meets it, and what it hears of the player.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Settings = require("Setting.Settings")
local Line = require("Net.Line")

local heard = {requests = {}, events = {}, logs = {}}
local function find(list, matches)
    return Steps.Until("one of the " .. list, function()
        PelicanSDK.Instance:OnTick()
        for name, entries in pairs(Steps.Order("received")) do
            if heard[name] then table.move(entries, 1, #entries, #heard[name] + 1, heard[name]) end
        end
        for _, entry in ipairs(heard[list]) do
            if matches(entry) then return entry end
        end
    end)
end

Steps.Until("the notice", function() return Steps.Text("UI_LoginIn/Notice") ~= "" end)
assert(VersionManager.Instance.ServerResVersion == "7", "the version was checked")
find("events", function(event) return event.event == "AppStart" end)
for _, request in ipairs(heard.requests) do assert(not request.path:find("%.bundle"), "nothing is downloaded") end

for _, case in ipairs({{1, "登录失败：账号未通过验证。"}, {3, "Signing in failed: the account was refused."}}) do
    Settings.Set("Language", case[1])
    Steps.Order("answer", {path = "/account/login/v2", body = '{"code": 1001}'})
    Steps.Tap("UI_LoginIn/Buttons/Start")
    Steps.Tip("(1001)-" .. case[2])
    assert(not UI_NetBusy.IsShown() and not PlatformManager.Instance.loginSuccess)
    Steps.Shot("refused-" .. case[1])
end
for code, mishap in pairs({[8] = {path = "/account/login/v2", cut = 3}, [7] = {path = "/account/area-server/server-list", status = 503}}) do
    Steps.Order("answer", mishap)
    Steps.Tap("UI_LoginIn/Buttons/Start")
    Steps.Tip(PlatformManager.Instance:GetErrorMessage(code))
end

-- What a hotel answers in place of the service is no text for players.
Steps.Order("answer", {path = "/account/login/v2", body = "<html>Welcome to the Grand Hotel"})
Steps.Tap("UI_LoginIn/Buttons/Start")
Steps.Tip("(-1)-Your network may want you to sign in. Open a browser, then try again.")

-- The developers' channel asks for more than the title screen has fields for.
local manager = PlatformManager
_G.PlatformManager = {Instance = {DoLogin = function() error("A name and a password, please", 0) end}}
Steps.Tap("UI_LoginIn/Buttons/Start")
Steps.Tip("A name and a password, please")
assert(not UI_NetBusy.IsShown())
_G.PlatformManager = manager

-- The player gives up, and starts anew: what his first question still gets says nothing of the second.
local patience, isOver = HttpGlobalConfig.Timeout, false
GlobalEventListener.AddListener(SDKEventDefine.On_SDK_Server_List, function() isOver = true end)
for _, case in ipairs({{1000, "/account/area-server/server-list"}, {patience, "/account/login/v2"}}) do
    HttpGlobalConfig.Timeout = case[1]
    Steps.Order("answer", {path = case[2], stall = true})
    Line.Leave()
    heard.requests = {}
    Steps.Tap("UI_LoginIn/Buttons/Start")
    find("requests", function(request) return request.path == case[2] end)
end
Steps.Until("the first answer", function() return isOver end)
assert(UI_NetBusy.IsShown())
Line.Leave()

Steps.LogIn()
assert(PlatformManager.Instance.loginSuccess)

Harness.AllowErrors({"on purpose"})
XLogger.LogError("an error on purpose")
local record = find("logs", function(log) return log.message:find("an error on purpose") end)
assert(record.message:find("roleId: " .. Line.role.uid .. " , Wren", 1, true), record.message)
assert(record.message:find(" , 7 Log: ", 1, true), record.message)
find("events", function(event) return event.event == "uiClick" and event.properties.clickName:find("UI_LoginIn/Buttons/Start$") end)

-- A start against a service whose clock is a day ahead.
local DAY, started = 86400000, false
Steps.Order("clock", {shift = DAY})
PelicanSDK.Instance:Init(PelicanConfig.Host, PelicanConfig.AppId, PelicanConfig.Secret, error, function() started = true end)
Steps.Until("the start", function() return started end)
PlatformManager.Instance:RequestActivityNotice(0)
local request = find("requests", function(request) return request.path:find("server_id/0$") end)
assert(math.abs(tonumber(request.query:match("ts=(%d+)")) - HttpGlobalConfig.TsGenerator() - DAY) < DAY / 100)

PlatformManager.Instance:DoLogout()
Steps.Window("UI_LoginIn")
assert(not Line.role and not PlatformManager.Instance.loginSuccess)

-- A service that answers nothing does not hold up the end.
HttpGlobalConfig.Timeout = 3600000
Steps.Order("answer", {path = "/account/sensor/", stall = true, count = -1})
Harness.Quit(0)
