-- Fixture: HostTest

function ConditionsAreAskedAndWatched()
    local rules = GetTable("Condition2.ConditionFacade2")
    rules.isFit = function(id, target) return id == 12 and target == 7 end
    ConditionFacade.Init()
    assert(ConditionFacade.isFit(12, 7) and not ConditionFacade.isFit(12) and not ConditionFacade.isFit(13, 7))

    local fits, told = false, {}
    rules.isFit = function() return fits end
    local function listen(answer) told[#told + 1] = answer end
    ConditionFacade.RegisterCondition(3, listen)
    rules.Refresh()
    fits = true
    rules.Refresh()
    rules.Refresh()
    assert(#told == 1 and told[1] == true, "only a change is told")
    ConditionFacade.UnRegisterCondition(3, listen)
    fits = false
    rules.Refresh()
    same(#told, 1)
end

function ModulesAndObjectsByPath()
    local Thing = LuaFacade.GetTable("Test.Deep.Thing")
    local thing = LuaFacade.NewTable("Test.Deep.Thing")
    assert(Thing == require("Test.Deep.Thing") and Thing == LuaFacade.GetTable("Test/Deep/Thing"))
    assert(getmetatable(thing) == Thing and thing ~= LuaFacade.NewTable("Test.Deep.Thing"))
    assert(require("Test.Deep.Thing.lua").Name == "Thing", "an extension changes nothing")
    same(LuaFacade.GetFunction(Thing, "None"), nil)
    fails("no script 'Test/None.lua'", function() LuaFacade.NewTable("Test.None") end)
    assert(logged():find("LoadLuaBytes Error:QuinceLua/Test/None.lua", 1, true))
end

function ClassesBuildOnOthers()
    local Ship = Class("Ship")
    function Ship:New(name) self.name = name end
    function Ship:Greet() return "Ahoy, " .. self.name end
    local Ferry = Class("Ferry", Ship)
    function Ferry:New(name, seats)
        Ferry.Super.New(self, name)
        self.seats = seats
    end
    local ferry = Ferry("Tern", 40)
    assert(ferry:Greet() == "Ahoy, Tern" and ferry.seats == 40 and tostring(ferry) == "Ferry")
end

function PrintsToTheLog()
    printE(1, nil, "x")
    printW({} ~= nil)
    same(logged(), "LUA: 1\tnil\tx\nLUA: true\n")
    local toText = tostring
    tostring = nil
    fails("can not get tostring in print:", function() printE(1) end)
    tostring = toText
end

function ScriptsRunStates()
    local machine, instances = StateMachine(), {}
    onHook.OnStateEnter = function(self) instances[#instances + 1] = self end
    for _, name in ipairs({"ProbeState", "PlainState"}) do machine:RegisterState(name, GameLuaState()) end
    machine:ChangeState("ProbeState")
    machine:ChangeState("PlainState")
    assert(calls() == "OnStateEnter OnStateExit" and not ConditionFacade.isFit(99))
    logged()  -- there is no table of conditions here
    machine:ChangeState("ProbeState")
    machine:Release()
    assert(calls() == "OnStateEnter OnStateExit" and instances[1] ~= instances[2])
end

function MessagesAreTables()
    local protobuf = require("protobuf")
    same(protobuf.encode("Vec2", {x = 1, y = 2}), "\x0D\0\0\x80\x3F\x15\0\0\0\x40")
    local function pass(name, message) return protobuf.decode(name, protobuf.encode(name, message)) end

    local list = pass("client.ClientOutboundMessages", {messages = {
        {message_id = "TO_CLIENT_REQUEST_COMPLETED", content = "\0\xFF"}, {message_id = 5}}}).messages
    assert(#list == 2 and list[1].content == "\0\xFF" and list[1].message_id > 0 and list[2].message_id == 5)
    local detail = pass("scene.AOICreatureDetail", {force_id = -1, npc_summary = {}})
    assert(detail.force_id == -1 and detail.npc_summary and not detail.role_summary and not detail.summary)
    assert(detail.is_role == false and #detail.buff == 0)

    for text, message in pairs({
        ["Vec2 has no field z"] = {z = 1}, ["Vec2.x takes a number"] = {x = "wide"}, ["no field 1"] = {5}}) do
        fails(text, function() protobuf.encode("Vec2", message) end)
    end
    fails("there is no message Vec9", function() protobuf.encode("Vec9", {}) end)
    fails("", function() protobuf.decode("Vec2", "\x0D") end)
end
