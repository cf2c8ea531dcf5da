-- Fixture: ScriptTest

local calls, actions
function start()
    calls, actions = {}, {}
    machine, states = StateMachine(), {}
    for _, name in ipairs {"A", "B", "C"} do
        local state = WitnessState()
        state.onHook = function(hook)
            calls[#calls + 1] = name .. ":" .. hook
            local action = actions[name .. ":" .. hook]
            actions[name .. ":" .. hook] = nil
            if action then action() end
        end
        states[name] = state
        machine:RegisterState(name, state)
    end
end
function on(hook, action) actions[hook] = action end
function expect(wanted)
    local got = table.concat(calls, " ")
    assert(got == wanted, got)
end
start()

function StatesAreLeftGivenTheirParameterAndEntered()
    assert(machine:GetCurrentStateName() == "" and machine:GetCurrentState() == nil)
    machine:UpdateMachine()
    assert(machine:ChangeState("A", 1) == states.A and machine:GetCurrentStateName() == "A")
    machine:UpdateMachine()
    machine:ChangeState("A")
    states.A:ChangeState("B", 2)
    machine:ExitCurrentState()
    machine:UpdateMachine()
    machine:ExitCurrentState()
    expect "A:param1 A:enter A:update A:exit A:param A:enter A:exit B:param2 B:enter B:exit"
end

function UnknownAndTakenNamesChangeNothing()
    machine:ChangeState("A")
    assert(machine:ChangeState("X") == nil and machine:GetCurrentStateName() == "A")
    machine:RegisterState("B", WitnessState())
    same(machine:GetState("B"), states.B)
    same(logged(), "can not change to null state,stateName:X\nCan not Register RepeatLuaState:B\n")
    fails("an object is needed: BaseState", function() machine:RegisterState("D", nil) end)
end

function AReleasedMachineMayStartAnew()
    machine:ChangeState("A")
    machine:Release()
    assert(machine:GetState("B") == nil and machine:GetCurrentState() == nil)
    machine:RegisterState("C", states.C)
    machine:ChangeState("C")
    expect "A:param A:enter A:release C:param C:enter"
end

function AQueueLeadsThroughItsStates()
    local queue = StateQueue(machine)
    queue:AddNextState("A", 1)
    queue:AddNextState("X")
    queue:AddNextState("")
    queue:AddNextState(nil)
    queue:AddNextState("B")
    same(queue.Count, 3)
    queue:GotoNextState()
    queue:GotoNextState()
    same(machine:GetCurrentStateName(), "A")
    queue:GotoNextState()
    queue:GotoNextState()
    assert(machine:GetCurrentState() == nil and queue.Count == 0)
    queue:AddNextState("A")
    queue:Clear()
    same(queue.Count, 0)
    local _, refused = logged():gsub("can not push null state", "")
    same(refused, 2)
    expect "A:param1 A:enter A:exit B:param B:enter B:exit"
end

-- From inside the hooks

function AnExitHookMayGoElsewhere()
    machine:ChangeState("A")
    on("A:exit", function() machine:ChangeState("C") end)
    machine:ChangeState("B")
    same(machine:GetCurrentStateName(), "C")
    expect "A:param A:enter A:exit C:param C:enter"
end

function AParameterOrEnterHookMayGoElsewhere()
    on("A:param", function() machine:ChangeState("B") end)
    on("B:enter", function() machine:ChangeState("C") end)
    machine:ChangeState("A")
    same(machine:GetCurrentStateName(), "C")
    expect "A:param A:exit B:param B:enter B:exit C:param C:enter"
end

function AnyHookMayEndTheMachine()
    for _, hook in ipairs {"A:param", "A:enter", "A:update", "A:exit"} do
        start()
        on(hook, function()
            machine:Release()
            machine, states = nil, nil
            collectgarbage()
        end)
        local old = machine
        old:ChangeState("A")
        old:UpdateMachine()
        if machine then old:ChangeState("B") end
        assert(old:GetCurrentState() == nil, hook)
    end
    start()
end
