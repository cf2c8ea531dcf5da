/*
 * Runs Lua snippets against the logger, the profiler's watch and the classes for clocks,
 * countdowns and ticks. Each row pairs a name with a script whose asserts decide the outcome. The
 * helper frame lets time pass, with a length in seconds and, where given, a number of frames, so
 * that frame(0.25, 20) makes five seconds; logged gives back the lines written so far. What a
 * script expects builds on the calls before it in the same script, so a line taken out or moved
 * changes the numbers and texts further down.
 */
#include "framework/tests/ScriptTest.h"

namespace halcyon::test {

// A traceback serves one error: it passes over the warning, is joined to "with trace" after a
// carriage return and line feed, and is gone for "two and 1". The one named "dropped" shows up
// nowhere. In the upload case, expect takes the oldest text and demands that no other is waiting,
// which also proves that the error logged inside the upload function is not sent. The session
// record comes once after 3700 seconds and not again on the next UpdateFrame. The watch case waits
// in a busy loop, since it measures real time and not frames.
constexpr Snippet kLog[] = {
    {"LevelsAndTracebacks", R"lua(
        XLogger.LogWarn("silent at the start")
        XLogger.LogError("loud")
        XLogger.SetLogLevel(XLogger.LEVEL_WARN)
        XLogger.SetTraceBack("trace")
        XLogger.LogWarn("heard", 3)
        XLogger.LogError("with trace")
        XLogger.LogErrorFormat("{1} and {0}", 1, "two")
        XLogger.SetTraceBack("dropped")
        XLogger.LogDebug("below the level")
        XLogger.LogEditorError(nil)
        assert(logged() == "loud\nheard\nwith trace\r\ntrace\ntwo and 1\n\n")
        assert(XLogger.LogLevel == 8 and XLogger.getGameTime() >= 0)
        XLogger.SetLogLevel(XLogger.LEVEL_NONE))lua"},
    {"TheUploadTakesErrorsAndEvents", R"lua(
        local uploaded = {}
        local function expect(text)
            local last = table.remove(uploaded, 1)
            assert(last and last:find(text) and #uploaded == 0, last)
        end
        XLogger.AddLogToServer("nobody listens")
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
        XLogger.SetLogLevel(XLogger.LEVEL_NONE)
        XLogger.UpdateFrame()
        assert(#uploaded == 0)
        frame(3700)
        XLogger.UpdateFrame()
        expect "^%->LogEvent:SessionRecord:%d+$"
        XLogger.UpdateFrame()
        assert(#uploaded == 0)
        XLogger.RecordErrorLog(nil))lua"},
    {"TheEnginesLoggerHasALevelOfItsOwn", R"lua(
        Engine.XLogger.LogError("silent at the start")
        Engine.XLogger.SetLogLevel(10)
        Engine.XLogger.LogError("loud")
        Engine.XLogger.SetLogLevel(20)
        assert(logged() == "loud\n" and XLogger.LogLevel == 20)
        assert(Engine.XLogger.GetVersionStr("1.2.3") == "1_2_3")
        Engine.XLogger.AddIgnoreError("harmless")
        assert(Engine.XLogger.IsInIgnoreList("a harmless one") and not Engine.XLogger.IsInIgnoreList(""))
        assert(Engine.XLogger.getMemoryStr():find("^[%d.]+/[%d.]+,[%d.]+/[%d.]+,0%.0,0/0,.* sysInfo:%d+/%d+/%d+/")))lua"},
    {"TheSharedWatch", R"lua(
        FacadeProfiler.BeginSample("x")
        FacadeProfiler.EndSample()
        FacadeProfiler.ResetWatch()
        assert(not FacadeProfiler.IsWatchRunning() and FacadeProfiler.GetElapsedMs() == 0)
        FacadeProfiler.RestartWatch()
        while FacadeProfiler.GetElapsedMs() < 2 do end
        FacadeProfiler.StopWatch()
        assert(not FacadeProfiler.IsWatchRunning() and FacadeProfiler.GetElapsedMs() >= 2)
        assert(XKernel.Version == 1 and not XKernel.IsSmallApp() and not XKernel.IsApplicationQuiting))lua"},
};
// The first two rows end by setting LEVEL_NONE, and the second also takes its upload function
// away, so that later log calls do not land in its table.
HALCYON_SCRIPT_TESTS(Log, kLog);

// Server times are in milliseconds, what is left is in seconds. From 100000 to 110000 are ten
// seconds; after five, the text shows 5.0 and the image is half full. Started again with a total
// of 20000, the image has 4.75 of 20 seconds left a quarter of a second later, which is 0.2375,
// while the stopped text keeps 4.75 rounded to 4.8. Time texts cut fractions instead: 59.9 gives
// 00:59. In the ticker case the Tick before StartTick does not count, so the call for 2 comes in
// the second tick after it, and the one for 0x7fffffff must not come at all.
constexpr Snippet kClocks[] = {
    {"TheServersClockRunsOn", R"lua(
        TimeUtil.UpdateServerTime(1000)
        assert(TimeUtil.GetServerTms() == 1000)
        frame(0.999)
        local now = TimeUtil.GetServerTms()
        assert(now >= 1998 and now <= 2000 and TimeUtil.getCurrentTimeMs() == now)
        TimeUtil.UpdateServerTime(1999)
        assert(TimeUtil.GetServerTs() == 1 and math.abs(TimeUtil.GetClientTime() - os.time()) <= 1)
        TimeUtil.SetTimeZoneOffsetSeconds(-3600)
        assert(TimeUtil.GetTimeZoneOffsetSeconds() == -3600))lua"},
    {"TimeTexts", R"lua(
        assert(TimeUtil.GetHMSTime(3661) == "01:01:01" and TimeUtil.GetHMSTime(0) == "00:00:00")
        assert(TimeUtil.GetHMSTime(360000) == "100:00:00")
        assert(TimeUtil.GetMSTime(59.9) == "00:59" and TimeUtil.GetMSTime(3661) == "61:01"))lua"},
    {"CountDowns", R"lua(
        TimeUtil.UpdateServerTime(5000000000)
        local countDown = SceneObject.New("clock"):AddComponent(TimeCountDown)
        local left, isOver = nil, false
        countDown:OnStep(function(seconds) left = seconds end)
        countDown:OnComplete(function() isOver = true end)
        assert(not countDown:IsCountDowning() and countDown:StartCountDown(5000000000 + 5184000000) == countDown)
        frame(0.06)
        assert(left > 5183999 and countDown:IsCountDowning())  -- 60 days are no overflow
        countDown:StartCountDown(TimeUtil.GetServerTms() + 200)
        frame(0.11)
        assert(left > 0 and left < 0.1 and not isOver, left)
        frame(0.11)
        assert(left == 0 and isOver and not countDown:IsCountDowning())
        countDown:StartCountDown(0)
        countDown:StopCountDown()
        left = nil
        frame(0.11)
        assert(left == nil))lua"},
    {"CountDownsThatShowThemselves", R"lua(
        TimeUtil.UpdateServerTime(100000)
        local object = SceneObject.New("clock")
        local text, image = object:AddComponent(Label), SceneObject.New("ring"):AddComponent(Image)
        TimeCountDownUtil.StartTextTimeCountDown(text, 110000, "{0:.0} s")
        TimeCountDownUtil.StartCdImgTimeCountDown(image, 110000)
        frame(0.25, 20)
        assert(text.text == "5.0 s" and math.abs(image.fillAmount - 0.5) < 0.01, text.text)
        assert(TimeCountDownUtil.StartCdImgTimeCountDown(image, 110000, 20000) == image.object:GetComponent(TimeCountDown))
        frame(0.25)
        assert(math.abs(image.fillAmount - 0.2375) < 0.01)
        TimeCountDownUtil.StopTimeCountDown(text)
        frame(0.25, 20)
        assert(text.text == "4.8 s" and image.fillAmount == 0)
        TimeCountDownUtil.StartCdImgTimeCountDown(image, 0, 0)
        frame(0.25)
        assert(image.fillAmount == 0 and TimeCountDownUtil.StopTimeCountDown(XFacade.xEngineGO.transform) == nil))lua"},
    {"ACountDownMayEndItsObjectOrStartAgain", R"lua(
        local countDown = SceneObject.New("clock"):AddComponent(TimeCountDown)
        local rounds = 0
        countDown:OnComplete(function()
            rounds = rounds + 1
            countDown:StartCountDown(0)
        end)
        countDown:StartCountDown(0)
        frame(0.06, 3)
        assert(rounds == 3)
        countDown:OnStep(function() countDown.object:DestroyNow() end)
        frame(0.06, 3)
        assert(rounds == 3 and ObjectIsNull(countDown)))lua"},
    {"EverySecondAndFourthFrame", R"lua(
        local marks = ""
        for i = 1, 4 do
            TickUtil.Tick()
            marks = marks .. (TickUtil.isFourRatioFrame and "4" or TickUtil.isTwoRatioFrame and "2" or "1")
        end
        assert(marks == "1214", marks))lua"},
    {"LogicalFrames", R"lua(
        local ticker, calls = FrameTicker.Instance, ""
        ticker:CallLater(2, function() calls = calls .. "once " end)
        local id = ticker:CallRepeat(1, function() calls = calls .. "again " end)
        ticker:SetPreCallback(function() calls = calls .. "| " end)
        ticker:Tick()
        assert(calls == "" and FrameTicker.FrameRate == 20)
        ticker:StartTick()
        ticker:Tick()
        ticker:Tick()
        ticker:Stop(id)
        ticker:CallLater(0x7fffffff, error)
        ticker:Tick()
        assert(calls == "| again | once again | ", calls)
        ticker:StopTick()
        FrameTicker.DestroyInstance())lua"},
};
// Rows that count down to an end other than 0 set the server's clock first, because the expected
// remainders are counted from it. An end of 0 is over at the first step, so the row that starts
// again from its own completion gets one round per frame, three in three frames. The ticker row
// destroys the shared instance at its end, and with it the call that is still waiting.
HALCYON_SCRIPT_TESTS(Clocks, kClocks);

}  // namespace halcyon::test
