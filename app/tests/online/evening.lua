-- An evening's play: rounds of meadow, fight, wood, home and title screen. After the last one the client holds what it held after
-- the second. HALCYON_ROUNDS in the environment says how many there are.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")

local ROUNDS = tonumber(os.getenv("HALCYON_ROUNDS")) or 3
local MEADOW, WOOD = 1, 2
local REST = 600  -- seconds; longer than pools and caches keep what nobody uses
local FIGURES = {"objects", "textures", "timers", "listeners", "scriptBytes"}
local MOST_SPARES = 3

-- As the scripts of windows do.
local function keepATween()
    local script = {}
    local function finish() script.isDone = true end
    script.tween = XTween.DOScale(XUIManager.cacheUIRoot.transform, Vector3(1, 1, 1), 0.1, 0, finish)
end

local function playRound()
    Steps.Order("refresh")
    Steps.LogIn()
    keepATween()

    Steps.Place(MEADOW, -5, -2)
    Fight.Cast("Bolt")
    local puddle = ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
    Fight.Cast("Buff")
    Fight.Cast("Fan")
    while Fight.Hp(puddle) > 0 do
        Fight.Cast("Attack")
        Fight.AwaitReady("Attack")
    end
    Steps.Until("the drop", function() return SceneObject.Find("Main/WorldUI/Drops").transform.childCount > 0 end)

    -- Left in the middle of the large monster's blow.
    Steps.Place(WOOD, -9, 0)
    local mossback = Steps.Until("the large monster", function() return Steps.Entity(LangFacade.GetLang("monster_mossback")) end)
    Fight.Cast("Attack")
    Steps.Until("its blow", function() return mossback.skillComponent:IsCastingSkill() end)

    Home.Enter()
    Home.BeginEdit()
    Home.Build("Field", 30, 14)
    Home.Edit("Tools/Path")
    Home.TapCell(26, 16)
    Home.Edit("Leave")
    Home.Answer("Confirm")
    Steps.LogOut()
end

local function count()
    Steps.Until("the empty level", function() return Scene.GetActive().name == "EmptyScene" end)
    for _ = 1, 4 do  -- what goes may have been the last to hold something else
        SystemUtil.ClearMemory()
        Steps.Frames(2)
    end
    return Harness.Count()
end

-- How full the pools and caches are depends on the timing of a round, so the player takes a rest in which they run empty.
local function rest()
    local isOver
    TimeFacade.CallLater(REST, function() isOver = true end)
    Harness.SetTimeScale(200)
    Steps.Until("the end of the rest", function() return isOver end)
    Harness.SetTimeScale(1)
    XResourceLoader.Instance:UnLoadCacheResource(false)  -- it keeps its 200 assets for any time
    Steps.Until("the upload of events", function()
        PelicanAnalytics.Flush()
        return not Harness.CountByClass()["halcyon::pelican::DBItem"]
    end)
end

local function show(title, counts)
    local line = ("%-16s"):format(title)
    for _, figure in ipairs(FIGURES) do line = line .. ("  %s %d"):format(figure, counts[figure]) end
    io.stdout:write(line, "\n"):flush()
end

Harness.CountByClass()
local second, secondClasses, last
for round = 1, ROUNDS do
    playRound()
    show("round " .. round, count())
    if round == 2 or round == ROUNDS then
        rest()
        count()
        secondClasses = secondClasses or Harness.CountByClass()  -- before the count, for it takes script memory
        last = count()
        second = second or last
        show("after a rest", last)
    end
end

local classes, faults = Harness.CountByClass(), {}
local function growthOf(class) return (classes[class] or 0) - (secondClasses[class] or 0) end
local function check(what, growth, allowed)
    if growth > (allowed or 0) then faults[#faults + 1] = ("%s +%d"):format(what, growth) end
end

-- Voices and path seekers are kept for good, as many as were ever needed at once.
local function spares(class) return math.max(0, math.min(growthOf(class), MOST_SPARES)) end
local voices, seekers = spares("halcyon::AudioSource"), spares("halcyon::PathSeeker")
local allowed = {
    ["halcyon::AudioSource"] = voices,
    ["halcyon::PathSeeker"] = seekers, ["halcyon::SceneObject"] = seekers, ["halcyon::Transform"] = seekers,
    objects = voices + 3 * seekers,
    textures = 4,        -- one comes onto the device when it is first painted, and few frames are; its class has no allowance
    scriptBytes = 2048,  -- Lua's own tables and stacks grow in steps
}
for _, figure in ipairs(FIGURES) do check(figure, last[figure] - second[figure], allowed[figure]) end
for class in pairs(classes) do check(class, growthOf(class), allowed[class]) end
assert(#faults == 0, "more than after the second round:\n" .. table.concat(faults, "\n"))
Harness.Quit(0)
