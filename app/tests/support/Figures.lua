-- Actors without entities, on an empty lawn that the game's camera looks down on.

local Figures = {}

-- Answers the camera.
function Figures.OpenStage()
    SceneObject.Find("UIRoot"):SetActive(false)
    local object = SceneObject.Find("Main/UniqueCamera")
    object.transform.position = Vector3(0, 20, 0)
    object.transform.eulerAngles = Vector3(90, 0, 0)
    local camera = object:GetComponent("Camera")
    camera.orthographic, camera.background = true, Color(0.55, 0.78, 0.4, 1)
    return camera
end

function Figures.Place(x, z)
    local actor = ActorFacade.loadActor()
    actor:SetPosition(Vector3(x, 0, z))
    actor:SetVolumeRadius(0.4)
    return actor
end

function Figures.Model(type, id, x, z)
    local actor = Figures.Place(x, z)
    actor:Load(type, id)
    actor:setSortOrder(5)
    if type == ActorType.Monster or id == 1 then actor:AddShadow() end
    return actor
end

function Figures.Skin(sex)
    local skin = AvatarSkinData()
    ActorFacade.GetBeginnerSkinData(sex, skin)
    return skin
end

function Figures.Hero(sex, x, z)
    local actor = Figures.Place(x, z)
    actor:Load(ActorType.Player, 0, Figures.Skin(sex))
    actor:setSortOrder(5)
    actor:AddShadow()
    actor:PlayAnimationForce("Anim_100_idle", true)
    return actor
end

return Figures
