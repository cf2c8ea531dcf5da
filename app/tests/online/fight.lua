-- A player fights with every skill, falls, gets up again and changes the line. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local protobuf = require("protobuf")
local text, master = LangFacade.GetLang, EntityAPI.GetMaster
local hp, BOLT, BUFF = Fight.Hp, Fight.SKILLS.Bolt, Fight.SKILLS.Buff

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
    if warnings == 1 then EntityAPI.MasterAutoPathToTarget(master().displayPosition + Vector3(3, 0, 0), nil, false) end
end)

---- A far monster is walked to, beaten, and leaves something

Steps.Shot("bar")
local puddle = Fight.Engage()
assert((master().displayPosition - Vector3(-2, 0, -1)):Length() > 0.3 and puddle.Name == text("monster_puddle"))
Steps.Shot("attack")

-- "Attack" goes on for as long as it is held.
casts = {}
local attack = Fight.PointOf("Attack")
Harness.Press(0, attack.x, attack.y)
Steps.Until("the second blow", function() return #casts == 2 end)
Harness.Release(0, attack.x, attack.y)
Fight.AwaitReady("Attack")
assert(#casts == 2)

Fight.CastAt("Fan", puddle, 2, "fan")
assert(Steps.Text("UI_Main/Skills/Fan/Points/Text") == "2")
Fight.Finish(puddle)

---- Another line, by the button and on an auto path. Cooldowns come along.

-- One finger lets go of a skill after another one has pressed the next.
local area, buff = Fight.PointOf("Area"), Fight.PointOf("Buff")
Fight.Cast("Area", function()
    Harness.Press(0, area.x, area.y)
    Steps.Frames(2)
    Harness.Press(1, buff.x, buff.y)
    Steps.Frames(2)
    Harness.Release(0, area.x, area.y)
end)
Fight.Cast("Buff", function() Harness.Release(1, buff.x, buff.y) end)
Steps.Frames(10)
Steps.Shot("cut-in")
Steps.Until("the buff's icon", function() return Steps.Find("UI_Main/Skills/Blessing").object.activeSelf end)
casts = {}
Steps.Tap("UI_Main/Skills/Buff")
assert(not battle:IsPreCastSkill() and #casts == 0 and refusals == 0, "a cooling skill was sent")
Fight.AwaitReady("Attack")
Steps.Shot("buff")
Steps.ChangeScene(function() Steps.Tap("UI_Main/Line") end)
assert(WorldManager.Instance.LineId == 2 and battle:GetSkillCdData(BUFF).endTime > 0)
Steps.Travel(function() EntityAPI.AutoMove(Vector3(2, 0, 0), 1) end)
assert(WorldManager.Instance.LineId == 1 and math.abs(master().displayPosition.x - 2) < 0.5)

---- The large monster in the wood

Steps.Push(MessageId.ToClientMapFilterFlagsNotify, "scene.MapFilterFlags", {flags = 3})
Steps.WalkTo(-13, -0.5, 2)
local mossback = Steps.Until("the large monster", function() return Steps.Entity(text("monster_mossback")) end)

casts = {}
Fight.Drag("Area", Fight.PointOf("Cancel"), "cancel")
assert(not battle:IsPreCastSkill() and #casts == 0, "a cancelled skill was sent")

Fight.Cast("Bolt")
Steps.Until("the global cooldown", function() return Steps.Find("UI_Main/Skills/Fan/Shade").object:GetComponent("Image").fillAmount > 0 end)
Steps.Until("the bolt", function() return bullets == 1 end)
Steps.Frames(4)
Steps.Shot("bolt")

-- One warning is stepped out of.
Steps.Until("the warning", function() return warnings == 1 end)
Steps.Until("the way out", function() return master().displayPosition.x > -11 end)
Steps.Shot("warning")
Steps.Until("the blow", function() return not mossback.skillComponent:IsCastingSkill() end)
assert(hp(master()) == 240)
Steps.WalkTo(mossback.displayPosition.x - 2.8, mossback.displayPosition.z - 0.5)

-- To the later ones the player falls.
Steps.Until("the fall", function() return Steps.Find("UI_Main/Skills/Fallen").object.activeSelf end)
Steps.Frames(20)
Steps.Shot("fallen")
Steps.Tap("UI_Main/Skills/Fallen/Revive")
Steps.Until("the revival", function() return hp(master()) == 240 and not Steps.Find("UI_Main/Skills/Fallen").object.activeSelf end)
assert((master().displayPosition - Vector3(-26, 0, 0)):Length() < 0.1, "not at the gate")
Steps.Frames(20)
Steps.Shot("revived")
Steps.WalkTo(-13, -0.5)
Steps.Until("the point's return", function() return Steps.Text("UI_Main/Skills/Fan/Points/Text") == "3" end)

-- A refused cast leaves the player free.
Harness.AllowErrors({"CastFailSkillInvalidTarget"})
battle:RequestCastSkill(BOLT, master().displayPosition * 2 - mossback.displayPosition, 77, 0)  -- away from it
Steps.Tip(text("commonSkillTips001"))
assert(refusals == 1 and EntityAPI.CanMove(master()) and not battle:IsPreCastSkill())

Fight.CastAt("Area", mossback, 6.35, "aim")
Steps.Shot("numbers")

-- In the middle of it all
Steps.LogOut()
Harness.Quit(0)
