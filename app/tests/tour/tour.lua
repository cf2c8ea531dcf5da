-- One visit to everything, as a player makes it; .ci/tour starts it. It leaves a picture of each station.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local Story = dofile(Harness.folder .. "/../support/Story.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")
local Line = require("Net.Line")
local master = EntityAPI.GetMaster

---- The update lies behind; sign-in and a new role

assert(require("Release") == "later")
Steps.Until("the notice", function() return Steps.Text("UI_LoginIn/Notice") ~= "" end)
Steps.Shot("title")
Steps.SignIn()
Steps.AwaitInFront("Girl")
Steps.Shot("roles")
Steps.Tap("UI_Roles/Panel/Slot2")
Steps.Type("UI_Roles/Panel/Form/Name", "Linnet")
Steps.Tap("UI_Roles/Panel/Form/Girl")
Steps.AwaitInFront("Girl")
Steps.Shot("new-role")
Steps.Tap("UI_Roles/Panel/Form/Create")
Steps.Until("the new role", function() return #Line.roles == 2 and not UI_NetBusy.IsShown() end)

---- The world

Steps.Enter()
assert(master().Name == "Linnet")
Steps.Until("the other player", function() return Steps.Entity("Robin") end)
Steps.Walk("Left", "a few steps", function(place) return place.x < -0.5 end)
Steps.WalkTo(1, 0.2)
Steps.Until("a free view", function() return Steps.Entity("Robin").displayPosition.x < -2 and not EntityAPI.IsBubbleOutput(100101) end)
Steps.Shot("meadow")

---- A fight

local monster = Fight.Engage()
Steps.Shot("fight")
Fight.Finish(monster)

-- The next one is caught.
Steps.WalkTo(-8, -4)
Fight.Weaken()
Steps.Shot("weak")
Fight.Cast("Net")
Steps.Tip(LangFacade.GetLang("pet_caught"))
Steps.Shot("caught")

---- The story

Story.WalkUp()
Story.Hear(0, true)

---- What that has brought

Steps.Menu("Bag")
Steps.Window("UI_Bag")
Steps.Shot("bag")
Steps.Tap("UI_Bag/Panel/Close")

---- On the mount, through the gate into the wood

Steps.Tap("UI_Main/Ride")
Steps.Until("the mount", function() return master().displayComponent:IsMounting() end)
Steps.WalkTo(8, 0)
Steps.Shot("ride")
Steps.OpenBrambles()
Steps.ChangeScene(function() Steps.Tap("UI_Travel/Way") end)
assert(WorldManager.Instance:GetSceneGroupId() == 2)
Steps.Shot("wood")

---- A helper against the large monster, and the balloon

Steps.Until("the end of the way", function() return not ModuleFacade.GetModule("AutoPathModule").IsAutoPath end)
Fight.Hire()
local oskar = Steps.Entity(LangFacade.GetLang("mercenary_oskar"))
local monster = Steps.Entity(LangFacade.GetLang("monster_mossback"))
Steps.Until("the monster on its way", function() return (monster.displayPosition - master().displayPosition):Length() < 8 end)
Fight.Cast("Bolt")
Steps.Until("the bolt's hit", function() return Fight.Hp(monster) < monster.hpComponent.MaxHp end)
Steps.Travel(function()
    EntityAPI.AutoMove(Vector3(20, 0, -2), 0)  -- out of the reach of what comes now
    Steps.Until("his blow", function() return oskar.skillComponent:IsCastingSkill() end)
    Steps.Shot("hired")
    Steps.Until("the rise", function() return master().moveComponent.FlyHeight > 1 end)
    Steps.Shot("balloon")
end)
Steps.Until("the ground", function() return master().moveComponent.FlyHeight == 0 end)
Steps.Shot("island")

---- Home and yard

Home.Enter()
Steps.Shot("home")
Home.BeginEdit()
Home.Build("Field", 30, 15, "building")
Home.SaveAndLeaveEdit()
Home.VisitYard()
Steps.Shot("yard")

---- A cut line

Steps.CutLine()
assert(master().Name == "Linnet" and WorldManager.Instance:GetSceneGroupId() == Home.YARD)
Steps.ExpectFreePlayer("after the cut")
Steps.Shot("back")

Steps.LogOut()
Harness.Quit(0)
