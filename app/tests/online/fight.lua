-- A player fights with every skill, falls, gets up again and changes the line. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local protobuf = require("protobuf")
local text, master = LangFacade.GetLang, EntityAPI.GetMaster
local ATTACK, BOLT, AREA, BUFF, FAN = 101, 201, 501, 601, 701

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
local battle = ModuleFacade.GetModule("BattleModule")

local casts, refusals, warnings, bullets = {}, 0, 0, 0
battle:addListener(BattleEventDefine.On_Cast_Skill, function(notify) casts[#casts + 1] = notify.SkillId end)
FacadeNet.AddListener(MessageId.ToClientCastSkillFailedResponse, function() refusals = refusals + 1 end)
FacadeNet.AddListener(MessageId.ToClientCreateBulletNotify, function() bullets = bullets + 1 end)
FacadeNet.AddListener(MessageId.ToClientSkillAddShowNotify, function(bytes)
    if protobuf.decode("scene.SkillAddShowNotify", bytes).source_id == master().id then return end
    warnings = warnings + 1
    -- At once, and in one step that the server walks by itself: the next frames may be slow.
    if warnings == 1 then EntityAPI.MasterAutoPathToTarget(master().displayPosition + Vector3(3, 0, 0), nil, false) end
end)

local function pointOf(name) return XUIManager.UICamera:WorldToScreenPoint(Steps.Find("UI_Main/Skills/" .. name).position) end
local function hp(entity) return entity.hpComponent.Hp end
local function awaitReady(skill)
    Steps.Until("the skill " .. skill, function()
        return not (battle:IsCastingSkill() or battle:IsPreCastSkill() or battle:isSkillInCd(skill) or battle:IsNormalSkillAndInCd(skill))
    end)
end
-- The press must bring exactly that cast.
local function cast(skill, press)
    awaitReady(skill)
    casts = {}
    if type(press) == "string" then Steps.Tap("UI_Main/Skills/" .. press) else press() end
    Steps.Until("the cast of " .. skill, function() return casts[1] end)
    assert(#casts == 1 and casts[1] == skill, table.concat(casts, " "))
end
local function drag(name, to, picture)
    local from = pointOf(name)
    Harness.Press(0, from.x, from.y)
    Steps.Frames()
    Harness.Move(0, to.x, to.y)
    Steps.Frames(8)
    if picture then Steps.Shot(picture) end
    Harness.Release(0, to.x, to.y)
    Steps.Frames()
end
-- Where the button's stick points at the entity, for a skill of that range.
local function towards(name, entity, range)
    local way = (entity.displayPosition - master().fightPosition) / range * 110
    return XUIManager.UICamera:WorldToScreenPoint(Steps.Find("UI_Main/Skills/" .. name):TransformPoint(Vector3(way.x, way.z, 0)))
end
local function goTo(...)
    local paths = ModuleFacade.GetModule("AutoPathModule")
    EntityAPI.AutoMove(...)
    Steps.Until("the end of the way", function() return not paths.IsAutoPath end)
end

---- A far monster is walked to, beaten, and leaves something

Steps.Shot("bar")
goTo(Vector3(-2, 0, -1), 0)
local start = master().displayPosition
cast(ATTACK, "Attack")
local puddle = ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
assert((master().displayPosition - start):Length() > 0.3 and puddle.Name == text("monster_puddle"))
Steps.Until("the first hit", function() return hp(puddle) < puddle.hpComponent.MaxHp end)
Steps.Shot("attack")
local before = hp(puddle)
cast(FAN, function() drag("Fan", towards("Fan", puddle, 2), "fan") end)
Steps.Until("the fan's damage", function() return hp(puddle) < before end)
assert(Steps.Text("UI_Main/Skills/Fan/Points/Text") == "2")
while hp(puddle) > 0 do
    cast(ATTACK, "Attack")
    awaitReady(ATTACK)
end
local drops = SceneObject.Find("Main/WorldUI/Drops").transform
Steps.Until("the drop", function() return drops.childCount > 0 end)
Steps.Until("the monster's end", function() return not EntityAPI.GetEntity(puddle.id) end)
if drops.childCount > 0 then goTo(Vector3(drops:GetChild(0).position.x, 0, drops:GetChild(0).position.z), 0) end
Steps.Until("the picking up", function() return drops.childCount == 0 end)

---- Another line, by the button and on an auto path. Cooldowns come along.

cast(BUFF, "Buff")
Steps.Frames(10)
Steps.Shot("cut-in")
Steps.Until("the buff's icon", function() return Steps.Find("UI_Main/Skills/Blessing").object.activeSelf end)
casts = {}
Steps.Tap("UI_Main/Skills/Buff")
assert(not battle:IsPreCastSkill() and #casts == 0 and refusals == 0, "a cooling skill was sent")
awaitReady(ATTACK)
Steps.Shot("buff")
Steps.ChangeScene(function() Steps.Tap("UI_Main/Line") end)
assert(WorldManager.Instance.LineId == 2 and battle:GetSkillCdData(BUFF).endTime > 0)
goTo(Vector3(2, 0, 0), 1)
assert(WorldManager.Instance.LineId == 1 and math.abs(master().displayPosition.x - 2) < 0.5)

---- The large monster in the wood

Steps.Push(MessageId.ToClientMapFilterFlagsNotify, "scene.MapFilterFlags", {flags = 3})
goTo(2, Vector3(-13, 0, -0.5), 0)
Steps.Window("UI_Main")
local mossback = Steps.Until("the large monster", function() return Steps.Entity(text("monster_mossback")) end)

casts = {}
drag("Area", pointOf("Cancel"), "cancel")
assert(not battle:IsPreCastSkill() and #casts == 0, "a cancelled skill was sent")

cast(BOLT, "Bolt")
Steps.Until("the bolt", function() return bullets == 1 end)
Steps.Frames(4)
Steps.Shot("bolt")

-- One warning is stepped out of.
Steps.Until("the warning", function() return warnings == 1 end)
Steps.Until("the way out", function() return master().displayPosition.x > -11 end)
Steps.Shot("warning")
Steps.Until("the blow", function() return not mossback.skillComponent:IsCastingSkill() end)
assert(hp(master()) == 240)
goTo(mossback.displayPosition + Vector3(-2.8, 0, -0.5), 0)

-- To the later ones the player falls.
Steps.Until("the fall", function() return Steps.Find("UI_Main/Skills/Fallen").object.activeSelf end)
Steps.Frames(20)
Steps.Shot("fallen")
Steps.Tap("UI_Main/Skills/Fallen/Revive")
Steps.Until("the revival", function() return hp(master()) == 240 and not Steps.Find("UI_Main/Skills/Fallen").object.activeSelf end)
Steps.Until("the point's return", function() return Steps.Text("UI_Main/Skills/Fan/Points/Text") == "3" end)

-- A refused cast leaves the player free.
battle:RequestCastSkill(BOLT, Vector3(), 77, 0)
Steps.Tip(text("commonSkillTips001"))
assert(refusals == 1 and EntityAPI.CanMove(master()) and not battle:IsPreCastSkill())

before = hp(mossback)
cast(AREA, function() drag("Area", towards("Area", mossback, 6.35), "aim") end)
Steps.Until("the area's damage", function() return hp(mossback) < before end)
Steps.Shot("numbers")

-- In the middle of it all
Steps.LogOut()
Harness.Quit(0)
