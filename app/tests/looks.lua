-- Entities and effects in the meadow, as the game shows them. Leaves pictures in the data folder.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Cast = dofile(Harness.folder .. "/support/Cast.lua")

---- In a window, an effect shows only inside its mask

Steps.Window("UI_LoginIn")
XUIManager.OpenWindow("UI_News")
local panel = Steps.Find("UI_News/Panel")
panel.object:AddComponent("Mask")
local sparkle = EffectResFacade.CreateUIEffect("Effect/UI/Sparkle.prefab", false)
sparkle:SetParent(panel)
sparkle:SetPosition(Vector3(260, -120, 0))
Steps.Until("the sparkle", function() return sparkle:getResource() end)
Steps.Frames(80)
Steps.Shot("masked")
sparkle:Release()

Cast.OpenMeadow()
Cast.LookAt(-7, -4.6, 4)
local entities = ModuleFacade.entityModule
local function at(x, z) return Vector3(x, 0, z) end

---- Heroes: each outfit to the right and to the left, running, aiming, dead and riding

local heroes = {}
for sex = 1, 2 do
    for column = 1, 6 do heroes[#heroes + 1] = Cast.Hero(sex, column * 2.1 - 14.6, 0.2 - 3.8 * sex) end
end
Cast.AwaitModels(heroes)
for row = 0, 1 do
    local _, left, runner, archer, dead, rider = table.unpack(heroes, row * 6 + 1)
    local side = 1 - 2 * row
    left.moveComponent:changeDisplayDirection(at(-1, 0))
    runner.moveComponent:MoveRelative(at(3 * side, 0))
    runner.moveComponent:ChangeSpeed(0.2)
    archer.displayComponent:AimAt(Vector2(side, 0.6), true)
    dead.hpComponent.Hp = 0
    rider.moveComponent:changeDisplayDirection(at(side, 0))
    rider.displayComponent:MountOn(1)
    Steps.Frames()
    for entity, wanted in pairs({[left] = "idle", [runner] = "run", [dead] = "die", [rider] = "mountIdle"}) do
        assert(entity.displayComponent:GetCurrentAnimName() == "Anim_100_" .. wanted, wanted)
    end
end
Steps.Frames(60)
Steps.Shot("heroes")
entities:RemoveAllActor()

---- Effects

local function play(name, x, z)
    local effect = EffectResFacade.CreateEffectSync("Effect/" .. name .. ".prefab", true)
    effect:SetPosition(x, 0, z)
    return effect
end
local boy, girl, boss = Cast.Hero(1, -12.5, -3.6), Cast.Hero(2, -10, -3.6), Cast.Monster(2002, -2.5, -3.9)
local mage, puddle = Cast.Hero(2, -7.5, -3), Cast.Monster(2001, -12.5, -7)
local fencers = {Cast.Hero(1, -7.2, -7.4), Cast.Hero(2, -5.4, -7.4)}
Cast.AwaitModels({boy, girl, boss, mage, puddle, fencers[1], fencers[2]})
girl.displayComponent:ChangeFaceTo(FacingDir.Left)
fencers[1].displayComponent:ChangeFaceTo(FacingDir.Left)
boss.displayComponent:ChangeFaceTo(FacingDir.Left)
mage.displayComponent:PlayAnimationForce("sing", true)
for _, burning in ipairs({boy, girl, puddle}) do EntityAPI.PlayEffect(burning, "Effect/ElementEffect/Burning.prefab", false) end
EffectResFacade.CreateLineEffectAsync("Effect/ElementEffect/Tether.prefab", false):SetEndPoint(mage, boss, at(0, 0), at(0, 0))
Steps.Frames(50)
play("CommonEffect/Splash", -10.5, -7.2)
play("CommonEffect/VFXPet_CallPet", -2, -7.2)
Steps.Frames(8)
play("SkillEffect/Slash", -7.2, -7.4):SetDirection(at(-1, 0))
play("SkillEffect/Slash", -5.4, -7.4):SetDirection(at(1, 0))
Steps.Frames(6)
Steps.Shot("effects")
Steps.Frames(60)
assert(EffectResFacade.GetCount() == 3, "the fires go on")
EffectResFacade.Clear()

boy:UpdateBaseLevel(1)
boy:UpdateBaseLevel(2)
play("CommonEffect/VFX_Resurrection", -10, -3.6)
play("CommonEffect/Leaves", -10, -7)
play("SkillEffect/Whirl", -2.5, -7)
Steps.Frames(22)
boss.displayComponent:OnHit()
Steps.Shot("more-effects")
entities:RemoveAllActor()
EffectResFacade.Clear()

---- Objects: a model of each back end, a trap's phases, and a tree that lets a hero be seen

local function npc(row, x, z)
    return Cast.Spawn(DynamicEntity, x, z, function(entity) entity:setDynamicObjectId(row) end)
end
local berries = Cast.Spawn(CollectionEntity, -6.3, -3.4, function(bush)
    bush:initWithSummary(Cast.Message("AOIWildDigSummary", {dynamic_object_id = 100103}))
end)
local hidden = Cast.Hero(2, -1.9, -5.7)
hidden:AddComponent("CoverDetectorComponent", CoverDetectorComponent(hidden)):Add()
Cast.AwaitModels({Cast.Monster(2001, -13, -3.4), npc(100101, -11.3, -3.4), npc(100102, -8.8, -3.8), berries, hidden})
hidden.moveComponent:MoveRelative(at(0.1, 0))
local traps = {}
for i = 1, 4 do traps[i] = Cast.Spawn(TrapGameEntity, i * 2.5 - 15, -7, function() end).displayComponent end
local function lay(trap) trap:setTrapData(Cast.Message("AOITrapSummary", {add_show_id = 101})) end
for i = 2, 4 do lay(traps[i]) end
Steps.Until("the traps", function() return traps[4].m_Effect:getResource() end)
Steps.Frames(70)
traps[3]:ChangeStatus(TrapStatus.Triggered)
traps[4]:ChangeStatus(TrapStatus.Effect)
lay(traps[1])
Steps.Frames(12)
Steps.Shot("objects")
Harness.Quit(0)
