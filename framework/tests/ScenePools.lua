-- Fixture: ScenePools

function take() return PoolManager.LoadGameObject("Box.prefab") end
function give(box) PoolManager.DestroyObject(box) end
function pools() return GameObjectPoolsOfTest end
function pool() return pools():GetGameObjectPool("Box.prefab") end
function wait(seconds) frame(0.25, seconds * 4) end
TimeFacade.CallFrame(PoolManager.Tick)

function TheLastOneGivenBackIsTakenFirst()
    local a, b = take(), take()
    assert(a ~= b and a.activeInHierarchy and a.transform.parent == nil)
    give(a)
    give(b)
    assert(not b.activeInHierarchy and b.transform.parent.object.name == "Box.prefab")
    assert(take() == b and take() == a)
    assert(pool().countAll == 2 and pool().countActive == 2 and pool().countInactive == 0)
end

function TakingRestoresThePlacement()
    local box = take()
    assert(box.transform.localScale == Vector3(2, 2, 2) and box.transform.position == Vector3(1, 2, 3))
    box.transform.localScale = Vector3(1, 1, 1)
    box.transform.localEulerAngles = Vector3(0, 90, 0)
    box.name = "changed"
    give(box)
    assert(take() == box and box.transform.position == Vector3() and box.transform.localScale == Vector3(2, 2, 2))
    assert(box.transform.localEulerAngles == Vector3() and box.name == "changed")
end

function GivingBackTwiceIsHarmless()
    local box = take()
    give(box)
    give(box)
    same(pool().countInactive, 1)
    give(nil)
    same(logged(), "PoolObject DestroyObject NULL GameObject:\n")
end

function MisusedMarkersAreReported()
    local marker = take():GetComponent("ReuseGameObject")
    assert(marker.PrefabPath == "Box.prefab" and not marker.IsReleased and marker:IsCreateByPool())
    marker:Init("Other.prefab", pool())
    marker:Get()
    marker:Release()
    marker:Release()
    PoolManager.DEBUG = false
    marker:Release()
    PoolManager.DEBUG = true
    assert(logged() == "ReuseGameObject Can Not Be Init More Than Once!\nReuseGameObject May Get More Than Once\n"
        .. "ReuseGameObject May Release More Than Once\n")
end

function PooledObjectsBelowAreRescued()
    local plain, outer, inner = SceneObject.New("plain"), take(), take()
    outer.transform:SetParent(plain.transform)
    inner.transform:SetParent(outer.transform)
    inner:SetActive(false)
    give(plain)
    frame()
    assert(ObjectIsNull(plain) and pool().countInactive == 2 and inner.transform.parent == outer.transform.parent)
end

function AMissingTemplateGivesNothing()
    same(PoolManager.LoadGameObject("none.prefab"), nil)
    same(logged(), "Can not CreateGameObject From Pool:none.prefab\n")
    wait(119)
    assert(PoolManager.HasGameObjectPool("none.prefab"))
    wait(3)
    assert(not PoolManager.HasGameObjectPool("none.prefab"))
end

function APoolKeepsAHundredAndOne()
    local boxes = {}
    for i = 1, 102 do boxes[i] = take() end
    for i = 1, 102 do give(boxes[i]) end
    frame()
    assert(ObjectIsNull(boxes[102]) and pool().countInactive == 101 and pool().countAll == 101)
end

function IdleObjectsAndEmptyPoolsEnd()
    local box, user = take(), take()
    give(box)
    wait(119)
    assert(not ObjectIsNull(box))
    wait(2)
    assert(ObjectIsNull(box) and pool().countAll == 1 and pool().countInactive == 0)
    wait(300)
    assert(pool())  -- one is in use
    give(user)
    wait(121)
    wait(118)
    assert(ObjectIsNull(user) and pool())
    wait(4)
    assert(not pool())
    assert(take())
end

function AnIdleObjectDestroyedByOthersCountsOnce()
    local user, box = take(), take()
    give(box)
    box:DestroyNow()
    same(pool().countAll, 1)
    wait(260)
    assert(pool() and pool().countAll == 1 and pool().countInactive == 0)
    give(user)
    user:DestroyNow()
    assert(take() == nil and logged() == "从对象池Cache中取出NULL对象:Box.prefab\n" and take())
end

function APoolDestroyedByOthersIsMadeAnew()
    local box = take()
    pool().object:DestroyNow()
    give(box)
    frame()
    assert(ObjectIsNull(box) and logged() == "找不到改对象的对象池，直接销毁:Box.prefab\n")
    box = take()
    pool().object:DestroyNow()
    take()
    give(box)  -- it moves to the new pool
    assert(pool().countAll == 2 and take() == box)
end

function ACopyBelongsToNoPool()
    local box, inner = take(), take()
    inner.transform:SetParent(box.transform)
    for _, isHidden in ipairs {false, true} do
        box:SetActive(not isHidden)
        inner:SetActive(not isHidden)
        local now, later = copyOf(box), copyOf(box)
        assert(now.transform.childCount == 1 and pool().countAll == 2)
        give(now)
        pools():DestroyObject(later, 0.1)
        wait(0.5)
        assert(ObjectIsNull(now) and ObjectIsNull(later) and pool().countAll == 2 and pool().countInactive == 0)
    end
end

function DelayedGiveBacks()
    local a, b, inner = take(), take(), take()
    inner.transform:SetParent(a.transform)
    for delay, box in pairs {[1] = a, [1.5] = inner, [3] = b} do pools():DestroyObject(box, delay) end
    wait(2)
    assert(pool().countInactive == 2 and b.activeInHierarchy)
    give(b)
    same(take(), b)
    wait(2)
    assert(b.activeInHierarchy)  -- its wait was over with the first give-back
    pools():DestroyObject(b, 0)
    same(pool().countInactive, 3)
    pools():DestroyObject(take().transform)
    pools():DestroyObject(take().transform, 5)
    pools().object:GetComponent("GameObjectDelayRelease"):ReleaseAllNow()
    same(pool().countInactive, 3)
end

-- Queued gets

function AQueuedGetAnswersInALaterTick()
    local got = {}
    local function note(box) got[#got + 1] = box end
    PoolManager.LoadGameObjectAsync("Box.prefab", note)
    frame()
    while #got == 0 and os.clock() < 60 do frame() end  -- the template comes from the open bundle
    assert(#got == 1 and got[1].activeInHierarchy)
    local request = PoolManager.LoadGameObjectAsync("Box.prefab", note)
    assert(#got == 1 and request.IsDone and not request.IsStoped)
    PoolManager.Tick()
    same(#got, 2)
    PoolManager.LoadGameObjectAsync("none.prefab", function(box) got = box end)
    frame()
    assert(got == nil and logged():find("Can not CreateGameObject"))
end

function TenTemplatesLoadAtOnceInEachQueue()
    loadSlowly()
    local calls = ""
    for i = 1, 11 do PoolManager.LoadGameObjectAsync("Box" .. i .. ".prefab", function() calls = calls .. "n" end) end
    PoolManager.LoadGameObjectAsyncHigh("High.prefab", function() calls = calls .. "h" end)
    PoolManager.Tick()
    assert(countLoads() == 11 and calls == "")
    templatesArrive()
    PoolManager.Tick()
    assert(calls == ("n"):rep(10) .. "h", calls)
    PoolManager.Tick()
    assert(calls == ("n"):rep(10) .. "hn", calls)
    logged()
end

function AStoppedRequestNeverAnswers()
    loadSlowly()
    local function never() error("it was stopped") end
    local loading = PoolManager.LoadGameObjectAsync("Box.prefab", never)
    PoolManager.Tick()
    loading:StopRequest()
    PoolManager.LoadGameObjectAsync("Box.prefab", never):StopRequest()
    assert(loading.IsDone and loading.IsStoped and countLoads() == 0)
    templatesArrive()
    PoolManager.Tick()
end

function CompletionsMayFailStopAndAsk()
    local calls, victim = "", nil
    local function ask(answer) return PoolManager.LoadGameObjectAsync("Box.prefab", answer) end
    take()
    ask(function() error("broken completion") end)
    ask(function(box)
        calls = calls .. "a"
        victim:StopRequest()
        give(box)
        ask(function() calls = calls .. "c" end)
    end)
    victim = ask(function() calls = calls .. "b" end)
    PoolManager.Tick()
    assert(calls == "a", calls)
    PoolManager.Tick()
    assert(calls == "ac" and logged():find("^GameObject LoadComplete Callback Error:\n.*broken completion"))
end

-- From inside the hooks of the object itself

function AnObjectMayGiveItselfBackAsItWakes()
    local box = take()
    local hooks = box:AddComponent(HookCaller)
    give(box)
    hooks.onEnabled = function() give(box) end
    assert(take() == nil and pool().countInactive == 1)
    hooks.onEnabled = function()
        hooks.onEnabled = nil
        give(box)
        same(take(), box)
    end
    assert(take() == nil and pool().countActive == 1)  -- the hook has it
    hooks.onEnabled = nil
    give(box)
    same(take(), box)
end

function SoItMayWhenItIsNew()
    for act, living in pairs {[give] = 1, [function(box) box:DestroyNow() end] = 0} do
        local sample = SceneObject.New("sample")
        sample:AddComponent(WakingBox)
        WakingBox.onWake = act
        local path = "Own" .. living
        PoolManager.AddGameObjectPool(path, sample)
        same(PoolManager.LoadGameObject(path), nil)
        local own = pools():GetGameObjectPool(path)
        assert(own.countAll == living and own.countInactive == living)
        WakingBox.onWake = nil
    end
end

function AnObjectMayDestroyItselfOrTakeAnotherAsItGoes()
    local box, other = take(), nil
    local hooks = box:AddComponent(HookCaller)
    hooks.onDisabled = function() other = take(); give(box) end
    give(box)
    assert(other and other ~= box and pool().countInactive == 1)
    same(take(), box)
    hooks.onDisabled = function() box:DestroyNow() end
    give(box)
    assert(ObjectIsNull(box) and pool().countInactive == 0 and pool().countAll == 1)
end
