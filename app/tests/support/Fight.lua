-- A player's steps in a fight. A skill is named like its button in the HUD.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")

local Fight = {SKILLS = {Attack = 101, Bolt = 201, Net = 301, Area = 501, Buff = 601, Fan = 701}}

local STICK_RADIUS = 110

local function battle() return ModuleFacade.GetModule("BattleModule") end
local function button(name) return Steps.Find("UI_Main/Skills/" .. name) end

function Fight.Hp(entity) return entity.hpComponent.Hp end

function Fight.AwaitReady(name)
    local skill, module = Fight.SKILLS[name], battle()
    Steps.Until("the skill " .. name, function()
        return not (module:IsCastingSkill() or module:IsPreCastSkill() or module:isSkillInCd(skill) or module:IsNormalSkillAndInCd(skill))
    end)
end

-- By a tap, or by that press, which must bring exactly this cast. Answers as the cast begins.
function Fight.Cast(name, press)
    Fight.AwaitReady(name)
    local casts = {}
    local function note(notify) casts[#casts + 1] = notify.SkillId end
    battle():addListener(BattleEventDefine.On_Cast_Skill, note)
    if press then press() else Steps.Tap("UI_Main/Skills/" .. name) end
    Steps.Until("the cast of " .. name, function() return casts[1] end)
    battle():removeListener(BattleEventDefine.On_Cast_Skill, note)
    assert(#casts == 1 and casts[1] == Fight.SKILLS[name], table.concat(casts, " "))
end

function Fight.PointOf(name) return XUIManager.UICamera:WorldToScreenPoint(button(name).position) end

-- From the skill's button to that point of the screen, where it may take a picture before it lets go.
function Fight.Drag(name, to, picture)
    local from = Fight.PointOf(name)
    Harness.Press(0, from.x, from.y)
    Steps.Frames()
    Harness.Move(0, to.x, to.y)
    Steps.Frames(8)
    if picture then Steps.Shot(picture) end
    Harness.Release(0, to.x, to.y)
    Steps.Frames()
end

-- Aims a skill of that range at the entity, and waits for the damage.
function Fight.CastAt(name, entity, range, picture)
    local before = Fight.Hp(entity)
    Fight.Cast(name, function()
        local way = (entity.displayPosition - EntityAPI.GetMaster().fightPosition) / range * STICK_RADIUS
        Fight.Drag(name, XUIManager.UICamera:WorldToScreenPoint(button(name):TransformPoint(Vector3(way.x, way.z, 0))), picture)
    end)
    Steps.Until("the damage of " .. name, function() return Fight.Hp(entity) < before end)
end

-- On the meadow: goes near the monsters and attacks one. Answers it once it is hit.
function Fight.Engage()
    Steps.WalkTo(-2, -1)
    Fight.Cast("Attack")
    local monster = ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
    Steps.Until("the first hit", function() return Fight.Hp(monster) < monster.hpComponent.MaxHp end)
    return monster
end

function Fight.AttackUntil(condition)
    while not condition() do
        Fight.Cast("Attack")
        Fight.AwaitReady("Attack")
    end
end

-- Attacks until it falls, and picks up what it leaves.
function Fight.Finish(monster)
    local id = monster.id
    Fight.AttackUntil(function() return Fight.Hp(monster) <= 0 end)
    local drops = SceneObject.Find("Main/WorldUI/Drops").transform
    Steps.Until("the drop", function() return drops.childCount > 0 end)
    Steps.Until("the monster's end", function() return not EntityAPI.GetEntity(id) end)
    if drops.childCount > 0 then Steps.WalkTo(drops:GetChild(0).position.x, drops:GetChild(0).position.z) end
    Steps.Until("the picking up", function() return drops.childCount == 0 end)
end

-- Attacks the nearest monster until it can be caught.
function Fight.Weaken()
    Fight.AttackUntil(function() return button("Net").object.activeSelf end)
end

-- Oskar, who must be in view.
function Fight.Hire()
    local name = LangFacade.GetLang("mercenary_oskar")
    local function model() return Steps.Entity(name) and Steps.Entity(name).displayComponent:GetActorRoot() end
    Steps.Until("the fighter", model)
    Steps.TapOn(Steps.Entity(name))
    Steps.Until("his offer", function() return Steps.Text("UI_Travel/Act/Text") == LangFacade.GetLang("mercenary_hire") end)
    Steps.Tap("UI_Travel/Act")
    Steps.Tip(LangFacade.GetFormatLang("mercenary_hired", {name}))
    Steps.Until("his service", function() return Steps.Entity(name) and Steps.Entity(name).MasterId == EntityAPI.GetMaster().id end)
end

return Fight
