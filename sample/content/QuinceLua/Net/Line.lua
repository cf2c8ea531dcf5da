-- Owns the line to the game server: opens it, logs a role in, and comes back with that role when the line breaks.
--
--     Line.Listen(MessageId.ToClientRoleListNotify, "gate.RoleList", function(list) ... end)
--     Line.Request(MessageId.ClientCreateRole, "gate.CreateRoleRequest", {name = "Wren"}, function(errorId) ... end)

local protobuf = require("protobuf")
local Account = require("Net.Account")

local WATCH_STEP = 0.25     -- seconds
local PAUSE_BETWEEN_TRIES = 1

local Line = {
    roles = {},     -- of the account
    role = nil,     -- the one that has been logged in
    onRoles = nil,  -- called when the list is new
    summary = nil,  -- what the scene last said of that role
    onSummary = nil,
}

local ticket             -- what Account has answered
local asking             -- stands for the question to Account whose answer still counts
local tries = 0          -- since the line was last in order
local silence            -- seconds without a message; nil while there is neither a line nor an attempt
local nextTry            -- a timer
local busyRequests = 0
local awaitsPlayer       -- has asked whether to try again

---- Messages

-- Without a type the handler gets the bytes.
function Line.Listen(id, type, handler)
    FacadeNet.AddListener(id, function(bytes)
        silence = silence and 0
        handler(type and protobuf.decode(type, bytes) or bytes)
    end)
end

function Line.Send(id, type, message)
    FacadeNet.SendBytes(id, type and protobuf.encode(type, message))
end

-- The busy overlay covers the windows until the server answers. When the line breaks first, `done` is not called.
function Line.Request(id, type, message, done)
    if not silence then return XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("net_lost")) end
    busyRequests = busyRequests + 1
    FacadeNet.SendBytesWithCallback(id, type and protobuf.encode(type, message), function(errorId)
        busyRequests = busyRequests - 1
        if done then done(errorId) end
    end, nil, true)
end

---- Losing the line and coming back

local function hangUp()
    FacadeNet.CloseConnect()
    if nextTry then TimeFacade.StopTimer(nextTry) end
    for _ = 1, busyRequests do UI_NetBusy.Hide() end
    asking, silence, nextTry, busyRequests = nil, nil, nil, 0
end

local function connect()
    nextTry, silence = nil, 0
    FacadeNet.Connect(ticket.address, ticket.token, ticket.serverId)
end

local function giveUp()
    hangUp()
    awaitsPlayer = false
    UI_NetBusy.Hide()  -- that of Open, if no message has ended it
end

local function askPlayer()
    giveUp()
    awaitsPlayer = true
    local text = LangFacade.GetLang
    UI_Alert.Show(AlertParam(UI_Alert.Type_Common_OkCancel, text("net_lost"), nil, nil, text("net_retry"),
        text("net_to_title"), -1, nil, function(answer)
            if answer == 1 then Line.Open() else Line.Leave() end
        end))
end

local function onLost()
    if tries >= NetworkUtils.GameServerAutoReconnetCount then return askPlayer() end
    hangUp()
    tries = tries + 1
    nextTry = TimeFacade.CallLater(PAUSE_BETWEEN_TRIES, connect)
end

-- Counted in game time, so that one long frame is not taken for a silent server. Pings keep a sound line talking.
local function watch()
    if awaitsPlayer and not XUIManager.IsWindowOpened("UI_Alert") then askPlayer() end  -- a story closes all windows
    if not silence or AppPauseTimeOut.IsAppPaused() then return end
    silence = silence + WATCH_STEP
    if silence > NetworkUtils.NetNoActiveTimeOut then onLost() end
end

---- Roles

local chosen  -- the role whose login is under way

local function onRoleList(list)
    Line.roles = list.role_list
    if Line.role then
        chosen = Line.role
        local request = protobuf.encode("gate.RoleLoginRequest", {uid = chosen.uid})
        return FacadeNet.SendBytesWithCallback(MessageId.ClientRoleLogin, request, function(errorId)
            if errorId ~= 0 then onLost() end
        end)
    end
    tries = 0
    GameStateManager.Instance:ChangeState(GameStateName.RoleCreateState)
    if Line.onRoles then Line.onRoles() end
end

local function onLoggedIn()
    Line.role, tries = chosen, 0
    LogToServerUtils.SetPlayerId(chosen.uid, chosen.name)
    GameStateManager.Instance:ChangeState(GameStateName.GameState)
end

local function onEnterScene(bytes)
    -- Hundreds may come at once. Decoding is slow, and only a message that holds the own id can be ours.
    if not (chosen and bytes:find(string.pack("<i8", chosen.uid), 1, true)) then return end
    local detail = protobuf.decode("scene.AOICreatureDetail", bytes)
    local move = detail.summary and detail.summary.aoiMoveNotify
    if not (move and detail.role_summary and EntityAPI.IsMaster(move.id)) then return end
    Line.summary = detail.role_summary
    if Line.onSummary then Line.onSummary() end
end

function Line.LogIn(role)
    chosen = role
    ModuleFacade.entityModule:SetMasterId(role.uid)
    Line.Request(MessageId.ClientRoleLogin, "gate.RoleLoginRequest", {uid = role.uid})
end

---- Opening and leaving

function Line.Open()
    giveUp()
    UI_NetBusy.Show()
    local question = {}
    asking, tries = question, 0
    Account.Fetch(function(answer, problem)
        if asking ~= question then return end
        ticket = answer
        if ticket and pcall(connect) then return end
        XUIManager.OpenWindow("UI_ErrorTips", problem or LangFacade.GetLang("net_no_service"))
        if GameStateManager.Instance:GetCurrentStateName() == GameStateName.LoginState then giveUp() else askPlayer() end
    end)
end

-- Back to the title screen.
function Line.Leave()
    giveUp()
    Line.roles, Line.role, Line.summary = {}, nil, nil
    GameStateManager.Instance:ChangeState(GameStateName.LoginState)
end

function Line.Init()
    Account.onLoggedOut = Line.Leave
    FacadeNet.SetDisconnectCallback(onLost)
    Line.Listen(MessageId.ToClientPingResponse, nil, function() end)
    Line.Listen(MessageId.ToClientRoleListNotify, "gate.RoleList", onRoleList)
    Line.Listen(MessageId.ToClientRoleInitDataDone, nil, onLoggedIn)
    Line.Listen(MessageId.ToClientAoiEnterNotify, nil, onEnterScene)
    GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, function(errorId)
        if errorId == ErrorId.InvalidAuthToken then askPlayer() end
    end)
    TimeFacade.CallRepeat(WATCH_STEP, watch)
end

return Line
