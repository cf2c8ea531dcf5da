-- Fixture: ScriptTest

function ClassesAndEnumerationsAreChecked()
    local object = SceneObject.New("object")
    object.layer = 31
    fails("Layer expected, got 40", function() object.layer = 40 end)
    fails("LoopKind expected", function() Sequence():SetLoops(2, 7) end)
    fails('class expected, got "Sprit"', function() ComponentUtil.CreateBehaviour("Sprit", nil) end)
    assert(object:GetComponent("Sprit") == nil and object:AddComponent("Sprit") == nil)
end

function AbsurdSizesAreRefused()
    fails("0 x 1 texels", function() RenderTexture(0, 1) end)
    fails("texels", function() Texture(-1, 2147483647) end)
    fails("above the limit", function() XUIDataList():SetSize(2147483647) end)
end

function AFrameCatchesUpOnlySoMuch()
    local calls, turns = 0, 0
    local timer = TimeFacade.CallRepeat(1e-30, function() calls = calls + 1 end)
    Sequence():AppendCallback(function() turns = turns + 1 end):SetLoops(2147483647)
    frame(0.2)
    TimeFacade.StopTimer(timer)
    assert(calls > 0 and calls < 300 and turns > 0 and turns < 300, calls .. " " .. turns)
end

function NothingLiesInsideItself()
    local outer, inner = Sequence(), Sequence()
    outer:Append(inner)
    fails("inside itself", function() inner:Append(outer) end)
    outer:Kill()
    local place = SceneObject.New("place").transform
    fails("copies of itself", function() ComponentUtil.SetChildCount(place, place, 1000) end)
    fails("above the limit", function() place:GetOrShowChild(2147483647, 0, place) end)
    local trunk, branch = XTreeProvider(), XTreeProvider()
    trunk:Add(branch)
    fails("below itself", function() branch:Add(trunk) end)
end
