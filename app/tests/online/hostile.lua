-- The server sends well-formed nonsense (sample/server/hostile/) while the player walks, fights, hears a story, builds and visits the
-- yard. Errors may be logged, but none in every frame; and after entering the scene anew the player walks and casts.
--
-- The environment may ask for another run: HOSTILE="count=200000 seed=2". The numbers of each burst are printed before it is sent. To
-- find the message that did harm, play its round again with one message in a frame, each printed in full:
-- HOSTILE="seed=2 first=41500 count=500 round=500 burst=1".

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")
local Story = dofile(Harness.folder .. "/../support/Story.lua")

local MEADOW, HOME, YARD, ROBIN, FIELD = 1, 4, 6, 9000001, (1 << 32) + 1
local MOST_REPEATS = 30    -- frames
local LONGEST_BURST = 120  -- real seconds; beyond them it is a hang on any machine

local run = {count = 1000, seed = 1, first = 0, burst = 50}
for name, value in (os.getenv("HOSTILE") or ""):gmatch("(%a+)=(%d+)") do run[name] = tonumber(value) end
run.round = run.round or math.min(run.count // 5, 500)

Steps.LogIn()
local plots, home = ModuleFacade.GetModule("PlotModule"), ModuleFacade.GetModule("HomeBuildModule")
local paths = ModuleFacade.GetModule("AutoPathModule")

-- The nonsense may lead to a scene that the client lacks, or end the session. Then the player is asked, and tries again.
TimeFacade.CallRepeat(0.5, function()
    if not XUIManager.IsWindowOpened("UI_Alert") then return end
    XUIManager.CloseWindow("UI_Alert")
    require("Net.Line").Open()
end)

---- The log

local heard, streaks, errors = {}, {}, 0  -- the lines of this frame; for how many frames each has come without a pause
Harness.AllowErrors({""})
XLogger.SetLogLevel(XLogger.LEVEL_NONE)  -- errors go to the upload, which is ours
XLogger.RecordErrorLog(function(text)
    heard[text:match("[^\r\n]*"):gsub("%d+", "0")] = text
    errors = errors + 1
end)
TimeFacade.CallFrame(function()
    local longer = {}
    for line, text in pairs(heard) do longer[line] = {text = text, frames = streaks[line] and streaks[line].frames + 1 or 1} end
    heard, streaks = {}, longer
end)

-- Waits until no line comes twice in a row. Answers the one that goes on.
local function findRepeatedLine()
    Steps.Frames(2)
    repeat
        coroutine.yield()
        local isRepeating
        for _, streak in pairs(streaks) do
            if streak.frames >= MOST_REPEATS then return streak.text end
            isRepeating = isRepeating or streak.frames > 1
        end
    until not isRepeating
end

local function expectSilence()
    local line = findRepeatedLine()
    assert(not line, line and "in every frame: " .. line)
end

local function nag() XLogger.LogError("Frame " .. TimeUtil.GetClientMs()) end
TimeFacade.CallFrame(nag)
assert(findRepeatedLine(), "the log is not heard")
TimeFacade.StopFrame(nag)

---- What the player is at

local function expectSoundPlayer()
    FacadeNet.SendMsg(MessageId.ClientPingRequest)  -- for the true time, which would else come in the middle of a press
    paths:StopFollow()
    paths:StopSearchPath(true)  -- a walk that a tap has begun would go on in the new scene
    Steps.Order("refresh")
    Steps.Place(MEADOW, -5, -2)  -- a monster is in reach, wherever it strolls
    XUIManager.CloseWindow("UI_ErrorTips")
    Steps.ExpectFreePlayer("after entering anew")
    Steps.Until("the player in the middle of the picture", function()
        local player = EntityAPI.GetMaster()
        local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(player.displayPosition)
        return player.displayComponent.IsShow and math.abs(point.x - 640) < 100 and math.abs(point.y - 360) < 100
    end)
    for name in pairs(Fight.SKILLS) do Fight.AwaitReady(name) end
    Fight.Cast("Bolt")
    expectSilence()
end

local KEYS, SKILLS, buttons = {"Left", "Right", "Up", "Down"}, {"Attack", "Bolt", "Area", "Buff", "Fan"}, {}
for i, name in ipairs(SKILLS) do buttons[i] = Fight.PointOf(name) end

local function hold(key) for _, each in ipairs(KEYS) do Harness.Key(each, each == key) end end
local function tapAnywhere() Harness.Tap(math.random(350, 930), math.random(120, 520)) end

-- Each begins on the meadow. The player acts before each burst, and waits for nothing: there may be no scene by then.
local PLACES = {
    {name = "meadow", act = function()
        hold(KEYS[math.random(8)])
        tapAnywhere()
        if math.random(5) == 1 then pcall(paths.FollowTarget, paths, ROBIN) end
    end},
    {name = "fight", act = function()
        hold(KEYS[math.random(16)])
        local button = buttons[math.random(#buttons)]
        Harness.Tap(button.x, button.y)
    end, begin = function()
        UI_FightTool.Open()  -- the damage monitor reads some messages a second time
        Steps.Tap("UI_FightTool/Buttons/btn_start")
    end},
    {name = "story", act = function()
        if plots.IsPlaying then tapAnywhere() else pcall(plots.PlayPlot, plots, Story.ID, false, nil) end
    end, begin = function()
        Steps.Place(MEADOW, 1.5, -7)
        plots:PlayPlot(Story.ID, true, nil)
        assert(plots.IsPlaying)
    end},
    {name = "home", act = tapAnywhere, begin = function()
        Steps.Place(HOME, 12, 9.5)
        Home.BeginEdit()
        home:EnterBuildingEditMode(FIELD, 0, false, 0)
        assert(home:GetSelectedBuilding())
    end},
    {name = "yard", act = tapAnywhere, begin = function() Steps.Place(YARD, 15, 9.6) end},
}

---- The run

local unsent = {}  -- ids: true until one was sent
local function noteHandlers()
    local ids = Harness.GetHandledMessages()
    for i = 0, #ids - 1 do
        if unsent[ids[i]] == nil then unsent[ids[i]] = ids[i] ~= Steps.MARK end
    end
end

local slowest = 0
local function attack(first, count)
    local began = os.time()
    for _, id in ipairs(Steps.Order("hostile", {seed = run.seed, first = first, count = count, tell = run.burst == 1})) do
        unsent[id] = false
    end
    Steps.AwaitMessages()
    expectSilence()
    slowest = math.max(slowest, os.time() - began)
    assert(slowest < LONGEST_BURST, "it hangs")
    noteHandlers()
end

expectSoundPlayer()
local stop = run.first + run.count
for start = run.first, stop - 1, run.round do
    local place, last = PLACES[start // run.round % #PLACES + 1], math.min(start + run.round, stop) - 1
    math.randomseed(run.seed, start)
    if place.begin then place.begin() end
    for first = start, last, run.burst do
        local count = math.min(run.burst, last + 1 - first)
        io.stderr:write(("%s: messages %d to %d\n"):format(place.name, first, first + count - 1))
        place.act()
        attack(first, count)
    end
    hold(nil)
    XUIManager.CloseWindow("UI_FightTool")
    expectSoundPlayer()
end

for id, isUnsent in pairs(run.count >= 1000 and unsent or {}) do
    assert(not isUnsent, "the client handles message " .. id .. ", which sample/server/hostile/Hostile.cpp does not send")
end
io.stderr:write(("%d messages, %d errors logged, the slowest burst took %d s\n"):format(run.count, errors, slowest))
Harness.Quit(0)
