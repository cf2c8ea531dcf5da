-- Fixture: ScriptTest

function TheServersClockRunsOn()
    TimeUtil.UpdateServerTime(1000)
    same(TimeUtil.GetServerTms(), 1000)
    frame(0.999)
    local now = TimeUtil.GetServerTms()
    assert(now >= 1998 and now <= 2000 and TimeUtil.getCurrentTimeMs() == now)
    TimeUtil.UpdateServerTime(1999)
    assert(TimeUtil.GetServerTs() == 1 and math.abs(TimeUtil.GetClientTime() - os.time()) <= 1)
    TimeUtil.SetTimeZoneOffsetSeconds(-3600)
    same(TimeUtil.GetTimeZoneOffsetSeconds(), -3600)
end

function TimeTexts()
    assert(TimeUtil.GetHMSTime(3661) == "01:01:01" and TimeUtil.GetHMSTime(0) == "00:00:00")
    same(TimeUtil.GetHMSTime(360000), "100:00:00")
    assert(TimeUtil.GetMSTime(59.9) == "00:59" and TimeUtil.GetMSTime(3661) == "61:01")
    assert(TimeUtil.GetHMSTime(-1) == "-1:59:59" and TimeUtil.GetMSTime(-5) == "-1:55")
end

function CountDowns()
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
    same(left, nil)
end

function CountDownsThatShowThemselves()
    TimeUtil.UpdateServerTime(100000)
    local object = SceneObject.New("clock")
    local text, image = object:AddComponent(Label), SceneObject.New("ring"):AddComponent(Image)
    TimeCountDownUtil.StartTextTimeCountDown(text, 110000, "{0:.0} s")
    TimeCountDownUtil.StartCdImgTimeCountDown(image, 110000)
    frame(0.25, 20)
    assert(text.text == "5.0 s" and math.abs(image.fillAmount - 0.5) < 0.01, text.text)
    same(TimeCountDownUtil.StartCdImgTimeCountDown(image, 110000, 20000), image.object:GetComponent(TimeCountDown))
    frame(0.25)
    assert(math.abs(image.fillAmount - 0.2375) < 0.01)
    TimeCountDownUtil.StopTimeCountDown(text)
    frame(0.25, 20)
    assert(text.text == "4.8 s" and image.fillAmount == 0)
    TimeCountDownUtil.StartCdImgTimeCountDown(image, 0, 0)
    frame(0.25)
    assert(image.fillAmount == 0 and TimeCountDownUtil.StopTimeCountDown(XFacade.xEngineGO.transform) == nil)
end

function ACountDownMayEndItsObjectOrStartAgain()
    local countDown = SceneObject.New("clock"):AddComponent(TimeCountDown)
    local rounds = 0
    countDown:OnComplete(function()
        rounds = rounds + 1
        countDown:StartCountDown(0)
    end)
    countDown:StartCountDown(0)
    frame(0.06, 3)
    same(rounds, 3)
    countDown:OnStep(function() countDown.object:DestroyNow() end)
    frame(0.06, 3)
    assert(rounds == 3 and ObjectIsNull(countDown))
end

function EverySecondAndFourthFrame()
    local marks = ""
    repeat TickUtil.Tick() until TickUtil.isFourRatioFrame
    for i = 1, 4 do
        TickUtil.Tick()
        marks = marks .. (TickUtil.isFourRatioFrame and "4" or TickUtil.isTwoRatioFrame and "2" or "1")
    end
    assert(marks == "1214", marks)
end

function LogicalFrames()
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
    ticker:CallLater(0, function() calls = calls .. "next" end)
    ticker:Tick()
    assert(calls == "| again | once again | next", calls)
    ticker:StopTick()
    FrameTicker.DestroyInstance()
end
