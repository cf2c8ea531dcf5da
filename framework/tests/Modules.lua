-- Fixture: ScriptTest

function ModulesAreInitialisedOnceInTheirOrder()
    local manager, calls = ModuleManager(), ""
    local function add(name)
        local module = FakeModule()
        module.onStep = function(step)
            calls = calls .. name .. ":" .. step .. " "
            if name == "A" and step == "init" then add("C") end
        end
        manager:AddModule(name, module)
        return module
    end
    local a, b = add("B"), add("A")
    assert(manager:GetModule("A") == b and manager:GetModule("X") == nil and a.name == "FakeModule")
    manager:InitModule()
    manager:InitModule()
    a:Init()
    assert(calls == "B:init B:regist A:init A:regist C:init C:regist ", calls)
    fails("There is a module A already", function() manager:AddModule("A", a) end)
    same(manager:GetModule("A"), b)
    manager:RemoveModule("A")
    manager:RemoveModule("X")
    same(manager:GetModule("A"), nil)
    a:Destroy()
    assert(calls:find("B:destroy"))
end

function AFailingModuleStopsTheOthers()
    local manager, calls = ModuleManager(), 0
    for i = 1, 2 do
        local module = FakeModule()
        module.onStep = function() calls = calls + 1; if calls == 1 then error("broken module") end end
        manager:AddModule(tostring(i), module)
    end
    fails("broken module", function() manager:InitModule() end)
    manager:InitModule()
    same(calls, 3)
end

function PlainSingletons()
    assert(not PlainService.HasInstance())
    PlainService.DestroyInstance()
    local service = PlainService.Instance
    assert(service == PlainService.GetInstance() and PlainService.HasInstance() and PlainService.made == 1)
    PlainService.DestroyInstance()
    assert(not PlainService.HasInstance() and PlainService.Instance ~= service and PlainService.made == 2)
    PlainService.DestroyInstance()
end

function SingletonsInTheScene()
    local service = SceneService.Instance
    assert(service == SceneService.GetInstance() and service == SceneService.CreateInstance())
    assert(service.steps == 12 and service.object.name == "SceneService" and service.object.activeInHierarchy)
    fails("XSingleton Error,more than one instance:SceneService",
        function() XFacade.xEngineGO:AddComponent(SceneService) end)
    SceneService.DestroyInstance()
    SceneService.DestroyInstance()
    assert(ObjectIsNull(service) and SceneService.Instance.steps == 12)
end
