-- Fixture: ScriptTest

function BetterListGrowsAndShowsItsBuffer()
    local list = BetterList()
    assert(list.buffer == nil and list.size == 0 and list:Pop() == nil and list:ToArray() == nil)
    for i = 1, 33 do list:Add(i) end
    assert(list.buffer.Count == 64 and list.size == 33 and #list == 33 and list[0] == 1 and list[32] == 33)
    same(list[40], nil)
    fails("outside the list", function() return list[64] end)
    list:SetSize(3)
    assert(list[5] == 6)  -- spare slots keep what they held
    local array = list:ToArray()
    assert(array.Count == 3 and array == list.buffer)
    list:SetSize(5)
    assert(list.size == 5 and list[4] == nil)
    list:Clear()
    assert(list.size == 0 and list.buffer[0] == 1)
    list:Release()
    same(list.buffer, nil)
end

function BetterListFindsByValue()
    local list, object = BetterList(), XFacade.xEngineGO
    for _, item in ipairs {"a", 1, object, 1} do list:Add(item) end
    list:Insert(1, "b")
    list:Insert(5, "e")
    list:Insert(-1, "f")
    local items = {}
    for item in list:GetEnumerator() do items[#items + 1] = tostring(item) end
    assert(table.concat(items, " ") == "a b 1 XEngine (SceneObject) 1 e f", table.concat(items, " "))
    assert(list:IndexOf(1.0) == 2 and list:Contains(object) and not list:Contains(nil) and list:IndexOf("x") == -1)
    assert(list:Remove(1) and list:IndexOf(1) == 3 and not list:Remove("x"))
    list:RemoveAt(0)
    list:RemoveAt(17)
    assert(list[0] == "b" and list.size == 5 and list:Pop() == "f" and list.buffer[4] == nil)
end

function BetterListSortsStably()
    local list = BetterList()
    for _, word in ipairs {"bb", "a", "cc", "b", "aaa", "aa"} do list:Add(word) end
    list:Sort(function(a, b) return #a - #b end)
    assert(table.concat(list:ToArray() and {list[0], list[1], list[2], list[3], list[4], list[5]}, " ")
        == "a b bb cc aa aaa")
    list:Sort(function(a, b) return #a < #b and 1 or 0 end)  -- only "above 0" counts
    assert(list[0] == "aaa" and list[1] == "bb" and list[5] == "b")
    -- A comparison that contradicts itself or changes the list does no harm.
    for i = 1, 200 do list:Add("x" .. i) end
    list:Sort(function() return math.random(-1, 1) end)
    list:Sort(function() list:Release() return 1 end)
    same(list.size, 0)
end

function XLRUCacheDropsWhatWasNotUsed()
    local cache = XLRUCache(2)
    local function has(keys)
        local found = ""
        for key in ("abcd"):gmatch(".") do if cache:ContainsKey(key) then found = found .. key end end
        return found == keys
    end
    cache:Add("a", 1)
    cache:Add("b", 2)
    assert(cache:Get("a") == 1 and cache:Get("x") == nil)
    cache:Add("c", 3)
    assert(has "ac")
    cache:Add("a", 100)
    assert(cache:Get("a") == 1)  -- a value stays
    cache:SetCacheDieCallback(function(key, value) return key ~= "c" end)
    cache:Add("b", 2)
    assert(has "abc")  -- c was asked for, and stays
    cache:Add("d", 4)
    assert(has "bcd")
    cache:Remove("b")
    assert(has "cd")
    XLRUCache(0)
    same(logged(), "Cache size 0 is invalid\n")
end

function XLRUCacheKeepsExceptions()
    local cache, exceptions = XLRUCache(1), {"a"}
    cache:SetExceptList(exceptions)
    cache:Add("a", 1)
    exceptions[2] = "b"
    cache:Add("b", 2)
    cache:Add("c", 3)
    cache:Add("d", 4)
    assert(cache:ContainsKey("a") and cache:ContainsKey("b") and not cache:ContainsKey("c"))
end

function XLRUCacheBearsItsCallbackAndDeadKeys()
    local cache, object = XLRUCache(1), SceneObject.New("key")
    cache:SetCacheDieCallback(function(key) cache:Remove(key) cache:Add("z", 0) return false end)
    cache:Add("a", 1)
    cache:Add("b", 2)
    cache = XLRUCache(1)
    cache:Add(object, 1)
    object:DestroyNow()
    cache:Add("b", 2)
    cache:Add("c", 3)
    assert(cache:ContainsKey("c") and not cache:ContainsKey("b"))
end

function PriorityQueueHandsOutTheSmallest()
    local function drain(queue)
        local all = {}
        while not queue:IsEmpty() do all[#all + 1] = tostring(queue:Dequeue()) end
        return table.concat(all, " ")
    end
    local queue = PriorityQueue()
    for _, number in ipairs {5, 1, 3.5, -2, 0x7000000000000001, 0x7000000000000000, 3} do queue:Enqueue(number) end
    assert(queue:GetTop() == -2 and queue:GetHeap().Count == 7)
    same(drain(queue), "-2 1 3 3.5 5 8070450532247928832 8070450532247928833")
    for _, text in ipairs {"b", "c", "a"} do queue:Enqueue(text) end
    same(drain(queue), "a b c")
    local Task = {__tostring = function(task) return task.name end}
    for i, name in ipairs {"late", "early"} do
        queue:Enqueue(setmetatable({name = name, due = -i, CompareTo = function(a, b) return a.due - b.due end}, Task))
    end
    same(queue:Dequeue().name, "early")
    queue:Clear()
    fails("PriorityQueue is empty.", function() queue:Dequeue() end)
    fails("Queue Is Empty!!!", function() queue:GetTop() end)
    queue:Enqueue(true)
    fails("Without an order", function() queue:Enqueue({}) end)
end

-- Plain pools

function ObjectPoolsReuseWhatTheyMade()
    local got, released = 0, 0
    local pool = ObjectPool(function() got = got + 1 end, function(item) released = released + 1; item.used = nil end)
    local item = pool:Get()
    item.used = true
    assert(type(item) == "table" and pool.countAll == 1 and pool.countActive == 1)
    pool:Release(item)
    assert(item.used == nil and pool.countInactive == 1 and pool.countActive == 0)
    pool:Release(item)
    pool:Release(nil)
    same(logged(), "Internal error. Trying to destroy object that is already released to pool.\nelement is null\n")
    assert(pool:Get() == item and pool:Get() ~= item and pool.countAll == 2 and got == 3 and released == 1)
end

function ObjectPoolMaxHasAPoolForEachClass()
    local pool = ObjectPoolMax()
    local machine = pool:Get(StateMachine)
    pool:Get("XEventDispatcher")
    pool:Release(machine)
    assert(pool.countType == 2 and pool.countAll == 2 and pool.countInactive == 1 and pool:Get(StateMachine) == machine)
    pool:Release(BetterList())
    same(logged(), "can not find pool stack for type:BetterList\n")
    fails("No class that a pool can make", function() pool:Get(Transform) end)
end

function ListPoolHandsOutEmptyLists()
    local list = ListPool.Get()
    list:Add(5)
    ListPool.Release(list)
    assert(ListPool.Get() == list and list.Count == 0)
end

function XGOPoolHidesWhatIsReleased()
    local template = SceneObject.New("Arrow")
    local pool = XGOPool(template.transform)
    local a, b = pool:GetObject(), pool:GetObject()
    assert(a.object.name == "Arrow" and a ~= b and a.object ~= template)
    pool:ReleaseObject(a)
    assert(a.parent.object.name == "Arrow_Root" and a.parent.parent.object == XGOPool.GOPoolRoot)
    assert(not a.object.activeInHierarchy and XGOPool.GOPoolRoot.transform.position.x == 10000)
    pool:ReleaseObject(a)
    same(logged(), "ReleaseGO Failed:Arrow\n")
    pool:ReleaseObject(b)
    b.object:DestroyNow()
    assert(XGOPool(template):GetObject() ~= a and pool:GetObject() == a)
end
