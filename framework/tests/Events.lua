-- Fixture: ScriptTest

function ListenersRunInOrderAndOnce()
    local calls = ""
    local events = XEventDispatcher()
    local function a(argument) calls = calls .. "a" .. tostring(argument) end
    local function b(argument) calls = calls .. "b" .. tostring(argument) end
    events:AddListener(7, a)
    events:AddListener(7, b)
    events:AddListener(7, a)
    assert(events:DispatchEvent(7, 5) and calls == "a5b5", calls)
    assert(events:DispatchEvent(7) and calls == "a5b5anilbnil", calls)
    events:RemoveListener(7, a)
    events:RemoveListener(7, b)
    events:RemoveListener(8, b)
    assert(not events:DispatchEvent(7) and not events:DispatchEvent(8))
    events:AddListener(7, nil)
    assert(logged():find("can not add null callback") and not events:DispatchEvent(7))
    events:AddListener(7, a)
    events:ClearEvent()
    assert(not events:DispatchEvent(7))
end

function ADispatchSeesTheListenersItStartedWith()
    local calls = ""
    local events = XEventDispatcher()
    local function removed() calls = calls .. "-" end
    local function added() calls = calls .. "+" end
    events:AddListener(1, function()
        events:RemoveListener(1, removed)
        events:AddListener(1, added)
    end)
    events:AddListener(1, removed)
    events:DispatchEvent(1)
    assert(calls == "-", calls)
    events:DispatchEvent(1)
    assert(calls == "-+", calls)
end

function AListenerMayClearOrDropTheDispatcher()
    local events, calls = XEventDispatcher(), 0
    local function drop()
        calls = calls + 1
        if events then events:ClearEvent() end
        events = nil
        collectgarbage()
    end
    events:AddListener(1, drop)
    events:AddListener(1, function() calls = calls + 1 end)
    events:DispatchEvent(1)
    same(calls, 2)
end

function ExceptionsReachTheCallerButNotThatOfTheBus()
    local calls = 0
    local function breaks() error("broken listener") end
    local function counts() calls = calls + 1 end
    local events = XEventDispatcher()
    events:AddListener(1, breaks)
    fails("broken listener", function() events:DispatchEvent(1) end)

    GlobalEventListener.AddListener(GlobalEventDefine.TestEvent, breaks)
    GlobalEventListener.AddListener(GlobalEventDefine.TestEvent, counts)
    GlobalEventListener.DispatchEvent(GlobalEventDefine.TestEvent)
    assert(calls == 1 and logged():find("broken listener"))
    GlobalEventListener.RemoveListener(GlobalEventDefine.TestEvent, breaks)
    GlobalEventListener.RemoveListener(GlobalEventDefine.TestEvent, counts)
end

function TheSenderComesFirst()
    local events, seen = XEventDispatcherWithSender(), nil
    events:AddListener(1, function(sender, argument) seen = sender .. argument end)
    assert(events:DispatchEvent(1, "who", "what") and seen == "whowhat")
end

function ClickHooks()
    local calls = ""
    GlobalEventListener.SetClickStartCallback(function(object) calls = calls .. "start " .. object.name end)
    GlobalEventListener.SetClickEndCallback(function(object) calls = calls .. ", end" end)
    GlobalEventListener.DispatchStartClickEventLister(XFacade.xEngineGO)
    GlobalEventListener.DispatchEndClickEventLister(XFacade.xEngineGO)
    GlobalEventListener.SetClickStartCallback(nil)
    GlobalEventListener.SetClickEndCallback(nil)
    GlobalEventListener.DispatchStartClickEventLister(XFacade.xEngineGO)
    same(calls, "start XEngine, end")
end

function IdsHaveOneNumberEverywhere()
    assert(GlobalEventDefine.On_Enter_ScenePosArea == 802 and GlobalEventDefine.On_ErrorCode == 710)
    assert(SDKEventDefine.On_SDK_Get_Products == 9011 and SPlaySLoadEventDefine.SPlaySDownloadComplete == 10001)
    assert(YardEventDefine.On_Building_Click == 6010 and BuffEventDefine.On_Master_Buff_Change == 2003)
end
