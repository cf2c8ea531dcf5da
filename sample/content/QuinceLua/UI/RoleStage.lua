-- The two heroes beside the list of roles. The one that is meant comes to the front and waves.

local BOY, GIRL = RoleSexDefine.boy, RoleSexDefine.girl
local JOB = 100

local RoleStage = {}
RoleStage.__index = RoleStage

local function Rest(hero)
    hero:PlayAnimationForce(MotionAnim.getIdle(JOB), true, 0.15)
end

local function NewHero(sex)
    local hero, skin = ActorFacade.loadActor(), AvatarSkinData()
    ActorFacade.GetBeginnerSkinData(sex, skin)
    hero:SetRotation(Quaternion.Euler(Vector3(0, 0, 0)))  -- this camera looks at them from the front
    hero:Load(ActorType.Player, 0, skin)
    Rest(hero)
    return hero
end

function RoleStage.Open(image)
    local rig, heroes = RtFacade.LoadRt("UI/Roles/Rig.prefab"), {[BOY] = NewHero(BOY), [GIRL] = NewHero(GIRL)}
    rig:setModelBoy(heroes[BOY], image)
    rig:setModelGirl(heroes[GIRL], image)
    return setmetatable({rig = rig, heroes = heroes}, RoleStage)
end

function RoleStage:Present(sex)
    local hero = self.heroes[sex]
    if not hero or sex == self.presented then return end
    self.presented = sex
    if sex == BOY then self.rig:ChooseBoy() else self.rig:ChooseGirl() end
    hero:PlayAnimationForce(MotionAnim.getShow(JOB), false, 0.1, 0, 1, function() Rest(hero) end)
end

function RoleStage:Close()
    for _, hero in pairs(self.heroes) do hero:Destroy() end
    RtFacade.UnLoadRt(self.rig)
end

return RoleStage
