-- Where the player may play, and as whom: signs in, then asks the account service for its servers.

local json = require("json")

local Account = {
    onLoggedOut = nil,  -- called when the player has ended the login
    onTimeOver = nil,   -- called when the end of the play time has
}

local token                      -- of the login that the present question has led to
local waiting, waitingForNotice  -- whoever has asked last

-- Events of failures may also carry nothing, a bare code or a text that is no JSON.
local function read(text)
    local ok, value = pcall(json.decode, text)
    return ok and type(value) == "table" and value or {}
end

local function answer(ticket, problem)
    local done = waiting
    waiting = nil
    if done then done(ticket, problem) end
end

local function fail(text)
    local code, failure = math.tointeger(tonumber(text)), read(text)
    local problem = code and PlatformManager.Instance:GetErrorMessage(code) or failure.errorShowMsg
    -- What came is no answer of the service, as behind the sign-in page of a hotel. The message is for developers.
    if failure.errorCode == "-1" then problem = Localize.ErrorTipsFor(Localize.ErrorType.ErrorTypeError, -1) end
    answer(nil, problem or LangFacade.GetLang("net_no_service"))
end

local function onLogin(text)
    token = read(text).token
    PlatformManager.Instance.loginSuccess = true
    PlatformManager.Instance:RequestServerList()
end

local function onServerList(text)
    if not token then return end  -- an earlier question's
    local ok, server = pcall(function() return read(text).areas[1].servers[1] end)
    if not ok or not server then return fail(text) end
    answer({address = server.gatewayUrl, token = token, serverId = server.id})
end

local function onNotice(text)
    local ok, notice = pcall(function()
        local translations = read(text).noticeList[1].dataMap
        return translations[LangFacade.GetLanguageSuffixById(SettingFacade.GetLanguageType())] or translations.en
    end)
    if ok and notice and waitingForNotice then waitingForNotice(notice) end
end

local function tell(name)
    return function() if Account[name] then Account[name]() end end
end

-- Calls done({address =, token =, serverId =}), or done(nil, a text for the player).
function Account.Fetch(done)
    waiting, token = done, nil
    -- The developers' channel wants a name and a password, for which the title screen has no fields.
    local platform = PlatformManager.Instance
    local isAsked, problem = pcall(platform.DoLogin, platform, {})
    if not isAsked then answer(nil, problem) end
end

-- Calls done({title =, content =}) if there is one.
function Account.FetchNotice(done)
    waitingForNotice = done
    PlatformManager.Instance:RequestLoginNotice()
end

GlobalEventListener.AddListener(SDKEventDefine.On_SDK_Login_Success, onLogin)
GlobalEventListener.AddListener(SDKEventDefine.On_SDK_Login_Fail, fail)
GlobalEventListener.AddListener(SDKEventDefine.On_SDK_Server_List, onServerList)
GlobalEventListener.AddListener(SDKEventDefine.On_SDK_Login_Notice, onNotice)
GlobalEventListener.AddListener(SDKEventDefine.On_SDK_Logout, tell("onLoggedOut"))
GlobalEventListener.AddListener(SDKEventDefine.On_SDK_AntiAddiction_LoginOut, tell("onTimeOver"))

return Account
