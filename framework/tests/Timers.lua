-- Fixture: ScriptTest

function IdsAreNeverUsedTwice()
    local first = TimeFacade.CallLater(1, print)
    local second = TimeFacade.CallRepeat(1, print)
    TimeFacade.StopTimer(second)
    assert(first == 1 and second == 2 and TimeFacade.CallLater(1, print) == 3)
    TimeFacade.StopTimer(-1)
    TimeFacade.StopTimer(0)
    TimeFacade.StopTimer(second)
end

function OneShotsRunOnceInTheOrderOfTheirTimes()
    local calls = ""
    TimeFacade.CallLater(0.2, function() calls = calls .. "b" end)
    TimeFacade.CallLater(0.1, function() calls = calls .. "a" end)
    frame(0.06)
    same(calls, "")
    frame(0.06)
    same(calls, "a")
    frame(0.1, 5)
    same(calls, "ab")
end

function RepeatingOnesCountTheirCalls()
    local counts = {}
    local id = TimeFacade.CallRepeat(0.1, function(count) counts[#counts + 1] = count end)
    frame(0.05)
    same(#counts, 0)
    frame(0.2)  -- two intervals in one frame
    frame(0.1)
    TimeFacade.StopTimer(id)
    frame(0.1, 3)
    same(table.concat(counts, " "), "1 2 3")
    local everyFrame = 0
    TimeFacade.CallRepeat(0, function() everyFrame = everyFrame + 1 end)
    frame(0.1, 3)
    same(everyFrame, 3)
end

function CallbacksMayStopAndStartTimers()
    local calls, own = 0, nil
    own = TimeFacade.CallRepeat(0.01, function()
        calls = calls + 1
        if calls == 2 then TimeFacade.StopTimer(own) end
    end)
    local victim = TimeFacade.CallLater(0.03, function() error("it was stopped") end)
    TimeFacade.CallLater(0.02, function()
        TimeFacade.StopTimer(victim)
        for i = 1, 100 do TimeFacade.CallLater(0.01, function() calls = calls + 1 end) end
    end)
    frame(0.1)
    same(calls, 2)
    frame(0.1)
    same(calls, 102)
end

function AThrowingTimerIsLoggedAndGoesOn()
    local calls = 0
    TimeFacade.CallRepeat(0.1, function() calls = calls + 1; error("broken timer") end)
    frame(0.11, 2)
    local _, reports = logged():gsub("broken timer", "")
    assert(calls == 2 and reports >= 2)
end

function FrameCallbacks()
    local calls = ""
    local function note(letter) return function() calls = calls .. letter end end
    local a, b, late = note "a", note "b", note "L"
    TimeFacade.CallFrame(a)
    TimeFacade.CallFrame(b)
    TimeFacade.CallFrame(a)
    TimeFacade.CallLateUpdate(late)
    frame()
    assert(calls == "abaL", calls)
    TimeFacade.StopFrame(a)  -- the last one
    TimeFacade.StopFrame(print)
    TimeFacade.StopLateUpdate(late)
    frame()
    assert(calls == "abaLab", calls)
end

function AFrameListSeesTheListItStartedWith()
    local calls = ""
    local function added() calls = calls .. "+" end
    local function removed() calls = calls .. "-" end
    local function first()
        calls = calls .. "1"
        TimeFacade.CallFrame(added)
        TimeFacade.StopFrame(removed)
        TimeFacade.StopFrame(first)
    end
    TimeFacade.CallFrame(first)
    TimeFacade.CallFrame(removed)
    frame()
    assert(calls == "1-", calls)
    frame()
    assert(calls == "1-+", calls)
end

function AThrowingFrameCallbackKeepsNoOther()
    local calls = ""
    for _, list in ipairs {"CallFrame", "CallFrameLater", "CallLateUpdate"} do
        TimeFacade[list](function() error("broken frame") end)
        TimeFacade[list](function() calls = calls .. list:sub(-5) .. " " end)
    end
    frame()
    local _, reports = logged():gsub("broken frame", "")
    assert(calls == "Frame Later pdate " and reports >= 3, calls)
end

function CallsForTheNextPassFrameAndItsEnd()
    local calls = ""
    local function again()
        calls = calls .. "p"
        TimeFacade.CallFrameLater(again)
    end
    TimeFacade.CallFrameLater(again)
    TimeFacade.CallNextFrame(function() calls = calls .. "n" end)
    TimeFacade.CallEndOfFrame(function() calls = calls .. "e" end)
    TimeFacade.CallLateUpdate(function() calls = calls .. "l" end)
    frame()
    assert(calls == "pnle", calls)
    TimeFacade.CallFrame(function() TimeFacade.CallNextFrame(function() calls = calls .. "N" end) end)
    calls = ""
    frame()
    assert(calls == "pl", calls)  -- asked for within a frame, it comes in the next one
    frame()
    assert(calls == "plpNl", calls)
end

function ScriptsRunAsRoutines()
    local steps
    local function walk()
        steps = 1
        coroutine.yield(coroutine.running())
        steps = 2
        coroutine.yield(0.5)
        steps = 3
        coroutine.yield()
        steps = 4
    end
    for _, routine in ipairs {walk, coroutine.wrap(walk), coroutine.create(walk)} do
        TimeFacade.StartTimeCoroutine(routine)
        same(steps, 1)
        frame(0.1)
        same(steps, 2)
        frame(0.2, 2)
        same(steps, 2)
        frame(0.2)
        same(steps, 3)
        frame(0.01, 2)
        same(steps, 4)
    end
    TimeFacade.StopTimeCoroutine(TimeFacade.StartTimeCoroutine(walk))
    frame()
    same(steps, 1)
end

function TheHostMayGoInAnyCallback()
    local function destroy() XFacade.xEngineGO:DestroyNow() end
    for _, start in ipairs {TimeFacade.CallFrame, TimeFacade.CallLateUpdate, TimeFacade.CallFrameLater,
                            TimeFacade.CallNextFrame, TimeFacade.CallEndOfFrame,
                            function(f) TimeFacade.CallLater(0, f) end, function(f) TimeFacade.CallRepeat(0, f) end} do
        start(destroy)
        start(function() end)
        frame(0.02, 2)
        assert(ObjectIsNull(XFacade.GetEngineGO()))
        XFacade.Init()
    end
end

function TheHostOutlivesScenes()
    assert(XFacade.GetEngineGO() == XFacade.xEngineGO and XFacade.xEngineGO.name == "XEngine")
    same(XTimeManager.Instance:CallLater(0.1, print), 1)
    XTimeManager.Instance:Stop(1)
end
