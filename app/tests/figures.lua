-- Every model of the sample on its actor, and the hero in all his animations. Leaves pictures in the data folder.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Figures = dofile(Harness.folder .. "/support/Figures.lua")

local camera = Figures.OpenStage()

local POSES = {
    {"Anim_100_idle", 0}, {"Anim_100_run", 0}, {"Anim_100_run", 0.25}, {"Anim_100_show", 0.38}, {"Anim_100_die", 0.9},
    {"attack_0", 0.08}, {"attack_1", 0.25}, {"cast", 0.25}, {"sing", 0}, {"pick", 0}, {"fish", 0}, {"fish_fast", 0.2},
}
local actors = {}
for i, pose in ipairs(POSES) do
    local hero = Figures.Hero(2 - i % 2, (i - 1) % 6 * 1.9 - 4.9, i <= 6 and 1.2 or -0.9)
    if pose[1]:find("fish") then hero:ChangeAllDirSkin(1, AvatarPart.Weapon, 902) end
    assert(hero:PlayAnimationForce(pose[1], false, 0, pose[2]), pose[1])
    hero:PauseAnimation()
    actors[i] = hero
end
for i, aim in ipairs {Vector3(1, 0, 1), Vector3(-1, 0, -0.5)} do
    local hero = Figures.Hero(i, i * 2 - 6.9, -3)
    hero:FaceTo(aim)
    hero:PlayUpperAnimationForce("Anim_100_aim", false)
    hero:SetBonePosition(BoneEnum.Aim, aim)
    actors[#actors + 1] = hero
end
for i, face in ipairs {{302, 401}, {303, 402}} do
    local hero = Figures.Hero(i, i * 1.5 - 2.4, -3)
    hero:ChangeAllDirSkin(i, AvatarPart.Eye, face[1])
    hero:ChangeAllDirSkin(i, AvatarPart.Mouth, face[2])
    actors[#actors + 1] = hero
end
local rider = Figures.Hero(2, 3.5, -3.2)
rider:PlayAnimationForce("Anim_100_mountIdle", true)
ActorFacade.loadMount(rider, 1):setSortOrder(5)
actors[#actors + 1] = rider
camera.orthographicSize = 3.4
Steps.Frames(15)
Steps.Shot("hero")
for _, actor in ipairs(actors) do actor:Destroy() end

for i, id in ipairs {2001, 2002} do
    Figures.Model(ActorType.Monster, id, i * 2.4 - 10, 0.5):PlayAnimationForce("idle", true)
end
Figures.Model(ActorType.Npc, 1, -2.6, 0.5)
Figures.Hero(1, -1.2, 0.5):FaceTo(FacingDir.Left)
Figures.Model(ActorType.Npc, 2, 1.5, 0.5)
Figures.Model(ActorType.Npc, 4, 4.5, 1):PlayAnimationForce("Anim_closeIdle", true)
Figures.Model(ActorType.Npc, 4, 7, 1):PlayAnimationForce("Anim_state0", true)
for i, name in ipairs {"BerriesRipe", "BerriesPicked"} do
    Figures.Place(i * 2 - 9, -3):LoadOther("Home/Crops/" .. name)
end
local bench = Figures.Model(ActorType.Npc, 5, -1, -3)
for sex = 1, 2 do
    local seat = bench:FindChild("Seats/Seat" .. sex).position
    Figures.Hero(sex, seat.x, seat.z):PlayAnimationForce("swing", true)
end
local galloper = Figures.Hero(1, 3.5, -3.5)
galloper:FaceTo(FacingDir.Left)
galloper:PlayAnimationForce("Anim_100_mountRun", true)
ActorFacade.loadMount(galloper, 1):setSortOrder(5)
camera.orthographicSize = 6  -- as in the game
Steps.Frames(15)
Steps.Shot("figures")
Steps.Frames()
Harness.Quit(0)
