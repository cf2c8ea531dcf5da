-- Fixture: ScriptTest

function LevelsAndTracebacks()
    XLogger.LogWarn("silent at the start")
    XLogger.LogError("loud")
    XLogger.SetLogLevel(XLogger.LEVEL_WARN)
    XLogger.SetTraceBack("trace")
    XLogger.LogWarn("heard", 3)
    XLogger.LogError("with trace")
    XLogger.LogErrorFormat("{1} and {0}", 1, "two")
    XLogger.LogErrorFormat("{1} and {0}", {3, "four"})
    XLogger.SetTraceBack("dropped")
    XLogger.LogDebug("below the level")
    XLogger.LogEditorError(nil)
    same(logged(), "loud\nheard\nwith trace\r\ntrace\ntwo and 1\nfour and 3\n\n")
    assert(XLogger.LogLevel == 8 and XLogger.getGameTime() >= 0)
    XLogger.SetLogLevel(XLogger.LEVEL_NONE)
end

function TheUploadTakesErrorsAndEvents()
    local uploaded = {}
    local function expect(text)
        frame(0)
        local last = table.remove(uploaded, 1)
        assert(last and last:find(text) and #uploaded == 0, last)
    end
    XLogger.RecordErrorLog(function(text)
        uploaded[#uploaded + 1] = text
        XLogger.LogError("what an upload writes is not uploaded")
    end)
    XLogger.SetTraceBack("trace")
    XLogger.LogError("broken")
    expect "^Error:broken\r\ntrace$"
    XLogger.LogEvent("born")
    expect "^%->LogEvent:born$"
    XLogger.SetLogLevel(10)
    XLogger.LogError("broken")
    expect "^ Exception: %[%d+%] Error:broken\n.*%.$"
    same(logged(), "broken\n")
    XLogger.SetLogLevel(XLogger.LEVEL_NONE)
    for i = 1, 3 do XLogger.LogError("again") end
    expect "^Error:again %(3 times%)$"
    XLogger.UpdateFrame()
    frame(3700)
    same(#uploaded, 0)
    XLogger.UpdateFrame()
    expect "^%->LogEvent:SessionRecord:%d+$"
    XLogger.UpdateFrame()
    frame(0)
    same(#uploaded, 0)
    XLogger.RecordErrorLog(nil)
end

function TheEnginesLoggerHasALevelOfItsOwn()
    Engine.XLogger.LogError("silent at the start")
    Engine.XLogger.SetLogLevel(10)
    Engine.XLogger.LogError("loud")
    Engine.XLogger.SetLogLevel(20)
    assert(logged() == "loud\n" and XLogger.LogLevel == 20)
    same(Engine.XLogger.GetVersionStr("1.2.3"), "1_2_3")
    Engine.XLogger.AddIgnoreError("harmless")
    assert(Engine.XLogger.IsInIgnoreList("a harmless one") and not Engine.XLogger.IsInIgnoreList(""))
    assert(Engine.XLogger.getMemoryStr():find("^[%d.]+/[%d.]+,[%d.]+/[%d.]+,0%.0,0/0,.* sysInfo:%d+/%d+/%d+/"))
end

function TheSharedWatch()
    FacadeProfiler.BeginSample("x")
    FacadeProfiler.EndSample()
    FacadeProfiler.ResetWatch()
    assert(not FacadeProfiler.IsWatchRunning() and FacadeProfiler.GetElapsedMs() == 0)
    FacadeProfiler.RestartWatch()
    while FacadeProfiler.GetElapsedMs() < 2 do end
    FacadeProfiler.StopWatch()
    assert(not FacadeProfiler.IsWatchRunning() and FacadeProfiler.GetElapsedMs() >= 2)
    assert(XKernel.Version == 1 and not XKernel.IsSmallApp() and not XKernel.IsApplicationQuiting)
end
