-- The numbers of a fight: how they queue, add up and go. Leaves a picture of every kind.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Cast = dofile(Harness.folder .. "/support/Cast.lua")
local AREA = 501 -- its hits add up
local Kind = FloatDigitType

Steps.Window("UI_LoginIn")
Cast.OpenMeadow()
Cast.LookAt(-7, -4.6, 6)
local hero = Cast.Hero(1, -7, -6)
Cast.AwaitModels({hero})
local numbers, overHead = FloatDigitManager.Instance, Vector3(0, 0, 2)

local function shown(container)
    local texts, parent = {}, UIRoot.GetInstance():GetFloatDigitContainer():Find(container)
    for i = 0, parent.childCount - 1 do
        local number = parent:GetChild(i)
        if number.localScale.x > 0 then texts[#texts + 1] = number:Find("Damage").object:GetComponent("Label").text end
    end
    table.sort(texts)
    return texts
end
local function hit(damage, skill, sequence) numbers:ShowDamage(damage, overHead, Kind.Damage, hero.id, hero, nil, skill, sequence) end
local function expectTotals(...)
    local wanted = {...}
    for i, total in ipairs(wanted) do wanted[i] = FloatDigitUtil.ConvertToSpriteText(total, Kind.Cumulative) end
    assert(table.concat(shown("priority"), " ") == table.concat(wanted, " "), table.concat(shown("priority"), " "))
end

---- One starts in each frame; what is off the screen or cleared never does

for _ = 1, 6 do hit(7, 0, 0) end
numbers:ShowDamage(7, Vector3(90, 0, 0), Kind.Damage, 2)
Steps.Frames(1)
local started = #shown("normal")
Steps.Frames(2)
assert(started <= 1 and #shown("normal") == started + 2)
numbers:ClearQueue(hero.id)
Steps.Frames(5)
assert(#shown("normal") == started + 2)
Steps.Until("the end of the numbers", function() return #shown("normal") == 0 end)

---- A total takes hits while it waits and while it shows; a dropped one takes none

hit(1, AREA, 1)
numbers:ClearQueue(hero.id)
hit(3000000000, AREA, 1)
hit(20, AREA, 1)
Steps.Frames(5)
expectTotals(3000000020)
hit(1, AREA, 1)
hit(5, AREA, 2)
Steps.Frames(5)
expectTotals(3000000021, 5)
local totals = UIRoot.GetInstance():GetFloatDigitContainer():Find("priority")
assert(math.abs(totals:GetChild(0).localPosition.y - totals:GetChild(1).localPosition.y) > 40, "one covers the other")
numbers:Clear()
expectTotals()

for column, kind in ipairs({Kind.Critical, Kind.Heal, Kind.Hurt, Kind.Sp, Kind.Special}) do
    numbers:ShowDamage(124 * column, Vector3(column * 3.4 - 17, 0, -2.4), kind, column)
end
hit(86, AREA, 3)
Steps.Frames(14)
Steps.Shot("kinds")

---- Those that wait outlast their owner

numbers:Clear()
for _ = 1, 3 do hit(7, 0, 0) end
ModuleFacade.entityModule:RemoveEntity(hero.id)
hero = nil
collectgarbage()
Steps.Frames(5)
assert(#shown("normal") == 3)
Harness.Quit(0)
