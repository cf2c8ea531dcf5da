-- Two things at once: the player changes his mind on the way, is held there, is refused a passage, logs out.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local text, master = LangFacade.GetLang, EntityAPI.GetMaster
local ROBIN = 9000001

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
local battle, paths = ModuleFacade.GetModule("BattleModule"), ModuleFacade.GetModule("AutoPathModule")
local casts = 0
battle:addListener(BattleEventDefine.On_Cast_Skill, function() casts = casts + 1 end)

local function isFree(when)
    assert(not paths.IsAutoPath and not master().moveComponent.IsMoving and EntityAPI.CanMove(master()), when)
end

---- A tap on the ground calls off an attack

local puddle = Steps.Until("a monster", function() return Steps.Entity(text("monster_puddle")) end)
local function pursue()
    Steps.WalkTo(puddle.displayPosition.x + 6, puddle.displayPosition.z)
    Steps.Tap("UI_Main/Skills/Attack")
    Steps.Until("the pursuit", function() return master().moveComponent.IsMoving end)
end
pursue()
local away = master().displayPosition + Vector3(0, 0, -3)
local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(away)
assert(Steps.Travel(function() Harness.Tap(point.x, point.y) end) == AutoPathCode.Success)
Steps.Frames(200)
assert(casts == 0 and (master().displayPosition - away):Length() < 0.5, "he has gone back to attack")
isFree("after the tap")
Steps.Shot("called-off")

---- A ban holds him in the middle of a pursuit

pursue()
EntityAPI.ForbidOperation(true)
local place = master().displayPosition
Steps.Frames(100)
assert((master().displayPosition - place):Length() < 0.1 and casts == 0 and not paths.IsAutoPath, "he walks on")
EntityAPI.ForbidOperation(false)
isFree("after the ban")

---- A refused passage is asked for again

Steps.Push(MessageId.ToClientMapFilterFlagsNotify, "scene.MapFilterFlags", {flags = 3})
Harness.AllowErrors({"InvalidPara"})
Steps.Order("fail", {id = MessageId.ClientTriggerObjectFunRequest, error = ErrorId.InvalidPara})
assert(Steps.Travel(function() Steps.Tap("UI_Travel/Way") end) == AutoPathCode.Interrupt)
Steps.Shot("refused")
isFree("after the refusal")
Steps.ChangeScene(function() Steps.Tap("UI_Travel/Way") end)
assert(WorldManager.Instance:GetSceneGroupId() == 2)

---- A line that breaks does not end the way to another scene

EntityAPI.AutoMove(1, Vector3(3, 0, 0), 0)
Steps.Until("the way back", function() return master().moveComponent.IsMoving end)
Steps.CutLine()
Steps.Until("the meadow", function() return WorldManager.Instance:GetSceneGroupId() == 1 and master() and not paths.IsAutoPath end)
assert((master().displayPosition - Vector3(3, 0, 0)):Length() < 0.5)

---- The next role does not follow the old one's leader

paths:FollowTarget(ROBIN)
Steps.Until("the walk after him", function() return master().moveComponent.IsMoving end)
Steps.LogOut()
Steps.LogIn()
place = master().displayPosition
Steps.Frames(150)
assert((master().displayPosition - place):Length() < 0.1 and paths:GetFollowTarget() == 0, "he walks off")
Steps.ExpectFreePlayer("in the end")
Harness.Quit(0)
