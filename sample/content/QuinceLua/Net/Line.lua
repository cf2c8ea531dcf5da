-- Owns the line to the game server: opens it, logs a role in, and comes back with that role when the line breaks.
--
--     Line.Listen(MessageId.ToClientRoleListNotify, "gate.RoleList", function(list) ... end)
--     Line.Request(MessageId.ClientCreateRole, "gate.CreateRoleRequest", {name = "Wren"}, function(errorId) ... end)
--
-- It is in one of these states:
--
--     title -> asking -> connecting -> (queued) -> choosing -> entering -> playing
--
-- A break leads to "waiting" and on to "connecting"; a role that was playing then enters by itself, unless it was deleted meanwhile.
-- After too many tries, or when the server has ended the session, the player decides: "question".

local protobuf = require("protobuf")
local Account = require("Net.Account")
local Role = require("Game.Role")

local STEP = 0.25  -- seconds
local PAUSE = 1    -- between two tries
local PING = 2     -- from one to the next: a sound line is never silent for much longer
local NOTICED = 3  -- when an answer has been due for so long, the player gets to know it
local SUDDEN = 1   -- what opened by itself so short a time ago was not meant by the finger that hits it
local HELD = 10    -- a line that holds so long is in order

local Line = {
    roles = {},     -- of the account
    role = nil,     -- the one that has been logged in
    onRoles = nil,  -- called when the list is new
    summary = nil,  -- what the scene last said of that role
    onSummary = nil,
    notice = nil,   -- why the player has to wait
    -- The errors with which the server ends a session, and what the player reads then.
    ENDINGS = {
        [ErrorId.InvalidAuthToken] = "error_token",
        [ErrorId.ServerUnderMaintenance] = "end_maintenance",
        [ErrorId.KickByOtherSession] = "end_elsewhere",
        [ErrorId.AuthFailedServerUnderMaintenance] = "end_maintenance",
        [ErrorId.AuthFailedAccountFrozen] = "end_frozen",
        [ErrorId.AuthFailedAccountInBlackList] = "end_blocked",
        [ErrorId.AuthFailedFcmPeriod] = "end_playtime",
        [ErrorId.KickByFcmPeriod] = "end_playtime",
    },
}

local now = {name = "title", age = 0}  -- the state, with what belongs to it alone
local ticket                           -- what Account has answered
local tries = 0                        -- since the line was last in order
local silence = 0                      -- seconds since the last message
local awaited = 0                      -- requests of windows that have no answer yet
local covered = 0                      -- seconds for which the busy overlay has been seen

local EVENTS  -- below

-- What happens in a state that does not expect it comes too late, and means nothing.
local function tell(event, ...)
    local act = EVENTS[now.name][event]
    if act then act(...) end
end

local function findNotice()
    if now.name == "queued" then return "net_queued" end
    local isDue = math.max(silence - PING, covered) > NOTICED and now.name ~= "title" and now.name ~= "question"
    return isDue and (Line.role and "net_reconnecting" or "net_busy") or nil
end

local function showNotice()
    local last = Line.notice
    Line.notice = findNotice()
    local isShown = XUIManager.IsWindowOpened("UI_Reconnecting")
    if Line.notice and not (isShown and Line.notice == last) then XUIManager.OpenWindow("UI_Reconnecting") end
    if isShown and not Line.notice then XUIManager.CloseWindow("UI_Reconnecting") end
end

local function go(name, details)
    now = details or {}
    now.name, now.age = name, 0
    showNotice()
end

---- Messages

-- Without a type the handler gets the bytes.
function Line.Listen(id, type, handler)
    FacadeNet.AddListener(id, function(bytes)
        silence = 0
        handler(type and protobuf.decode(type, bytes) or bytes)
    end)
end

local function request(id, type, message, done, isCovered)
    awaited = awaited + (isCovered and 1 or 0)
    FacadeNet.SendBytesWithCallback(id, type and protobuf.encode(type, message), function(errorId)
        awaited = awaited - (isCovered and 1 or 0)
        if done then done(errorId) end
    end, nil, isCovered)
end

local function isOpen()
    if now.name == "choosing" or now.name == "playing" then return true end
    XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("net_lost"))
end

function Line.Send(id, type, message)
    if isOpen() then FacadeNet.SendBytes(id, type and protobuf.encode(type, message)) end
end

-- The busy overlay covers the windows until the server answers. When the line breaks first, `done` is not called, and all who wait
-- for an answer hear of a busy server.
function Line.Request(id, type, message, done)
    if isOpen() then request(id, type, message, done, true) end
end

---- Losing the line and coming back

local function hangUp()
    FacadeNet.CloseConnect()
    while UI_NetBusy.IsShown() do UI_NetBusy.Hide() end
    awaited = 0
end

local function connect()
    go("connecting")
    FacadeNet.Connect(ticket.address, ticket.token, ticket.serverId)
end

local function showQuestion()
    local text = LangFacade.GetLang
    UI_Alert.Show(AlertParam(UI_Alert.Type_Common_OkCancel, text(now.textId), nil, nil, text("net_retry"),
        text("net_to_title"), -1, nil, function(answer) tell("answered", answer == 1) end))
end

local function ask(textId)
    hangUp()
    go("question", {textId = textId})
    showQuestion()
end

local function comeBack()
    if tries >= NetworkUtils.GameServerAutoReconnetCount then return ask("net_lost") end
    local isAwaited = awaited > 0 or UI_NetBusy.IsShown()
    hangUp()
    silence = math.max(silence, PING)  -- no answer is on its way any more
    tries = tries + 1
    go("waiting")
    if isAwaited then GlobalEventListener.DispatchEvent(GlobalEventDefine.On_ErrorCode, ErrorId.ServerBusy) end
end

-- Counted in game time, so that one long frame is not taken for a silent server. Pings keep a sound line talking, but answer no request.
local function watch()
    if AppPauseTimeOut.IsAppPaused() then return end
    now.age, silence, covered = now.age + STEP, silence + STEP, UI_NetBusy.IsShown() and covered + STEP or 0
    tell("step")
    if math.min(now.age, silence) > NetworkUtils.NetNoActiveTimeOut then tell("lost") end
    showNotice()
end

---- Opening and leaving

local function open()
    hangUp()
    tries, silence = 0, 0
    UI_NetBusy.Show()
    go("asking")
    local question = now
    Account.Fetch(function(answer, problem)
        if now ~= question then return end
        ticket = answer
        if ticket and pcall(connect) then return end
        XUIManager.OpenWindow("UI_ErrorTips", problem or LangFacade.GetLang("net_no_service"))
        if GameStateManager.Instance:GetCurrentStateName() == GameStateName.LoginState then Line.Leave() else ask("net_lost") end
    end)
end

-- Back to the title screen.
function Line.Leave()
    hangUp()
    go("title")
    Line.roles, Line.role, Line.summary = {}, nil, nil
    GameStateManager.Instance:ChangeState(GameStateName.LoginState)
end

-- What he has not saved goes with him.
function Line.AskToLeave()
    UI_Alert.ShowCommonOKCancel(LangFacade.GetLang("main_leave"), nil, nil, function(answer)
        if answer == 1 then Line.Leave() end
    end)
end

function Line.Open() tell("open") end

-- The player cannot go on. He reads why, and decides whether to come back.
function Line.End(textId) tell("ended", textId) end

---- Roles

local function choose()
    go("choosing")
    GameStateManager.Instance:ChangeState(GameStateName.RoleCreateState)
    if Line.onRoles then Line.onRoles() end
end

local function enter(role)
    go("entering", {role = role})
    Role.Enter(role.uid)
    ModuleFacade.entityModule:SetMasterId(role.uid)
    request(MessageId.ClientRoleLogin, "gate.RoleLoginRequest", {uid = role.uid}, function(errorId)
        if errorId ~= 0 then tell("refused") end
    end, not Line.role)
end

-- Another device may have deleted the role that was playing.
local function comeIn()
    for _, role in ipairs(Line.roles) do
        if Line.role and role.uid == Line.role.uid then return enter(role) end
    end
    if Line.role then XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("role_gone")) end
    Line.role, Line.summary = nil, nil
    choose()
end

local function play()
    Line.role = now.role
    go("playing")
    LogToServerUtils.SetPlayerId(Line.role.uid, Line.role.name)
    GameStateManager.Instance:ChangeState(GameStateName.GameState)
end

local function onEnterScene(bytes)
    -- Hundreds may come at once. Decoding is slow, and only a message that holds the own id can be ours.
    if not (Line.role and bytes:find(string.pack("<i8", Line.role.uid), 1, true)) then return end
    local detail = protobuf.decode("scene.AOICreatureDetail", bytes)
    local move = detail.summary and detail.summary.aoiMoveNotify
    if not (move and detail.role_summary and EntityAPI.IsMaster(move.id)) then return end
    Line.summary = detail.role_summary
    if Line.onSummary then Line.onSummary() end
end

function Line.LogIn(role) tell("chosen", role) end

---- What happens when

local function hold()
    if now.age >= HELD then tries = 0 end
end

EVENTS = {
    title = {open = open},
    asking = {ended = ask},
    connecting = {queued = function() go("queued") end, roles = comeIn, lost = comeBack, ended = ask},
    queued = {roles = comeIn, lost = comeBack, ended = ask},
    choosing = {roles = choose, chosen = enter, step = hold, lost = comeBack, ended = ask},
    entering = {
        done = play,
        refused = function() if Line.role then comeBack() else go("choosing") end end,
        lost = comeBack, ended = ask,
    },
    playing = {step = hold, lost = comeBack, ended = ask},
    waiting = {step = function() if now.age >= PAUSE then connect() end end, ended = ask},
    question = {
        -- A story closes all windows.
        step = function() if not XUIManager.IsWindowOpened("UI_Alert") then ask(now.textId) end end,
        answered = function(triesAgain)
            if now.age < SUDDEN then return showQuestion() end
            if triesAgain then open() else Line.Leave() end
        end,
    },
}

function Line.Init()
    Account.onLoggedOut = Line.Leave
    Account.onTimeOver = function() tell("ended", "end_playtime") end
    FacadeNet.SetDisconnectCallback(function() tell("lost") end)
    Line.Listen(MessageId.ToClientPingResponse, nil, function() end)
    Line.Listen(MessageId.ToClientAuthSucceed, "gate.AuthenticationResponse", function(answer)
        if answer.queued then tell("queued") end
    end)
    Line.Listen(MessageId.ToClientRoleListNotify, "gate.RoleList", function(list)
        Line.roles = list.role_list
        tell("roles")
    end)
    Line.Listen(MessageId.ToClientRoleInitDataDone, nil, function() tell("done") end)
    Line.Listen(MessageId.ToClientAoiEnterNotify, nil, onEnterScene)
    GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, function(errorId)
        if Line.ENDINGS[errorId] then tell("ended", Line.ENDINGS[errorId]) end
    end)
    TimeFacade.CallRepeat(STEP, watch)
end

return Line
