-- Actors without entities, on an empty lawn that the game's camera looks down on.

local Figures = {}

-- Answers the camera.
function Figures.OpenStage()
    XUIManager.CloseAllWindow(false)  -- behind a window that fills the screen, the camera draws nothing
    SceneObject.Find("UIRoot"):SetActive(false)
    local object = SceneObject.Find("Main/UniqueCamera")
    object.transform.position = Vector3(0, 20, 0)
    object.transform.eulerAngles = Vector3(90, 0, 0)
    local camera = object:GetComponent("Camera")
    camera.orthographic, camera.background = true, Color(0.55, 0.78, 0.4, 1)
    assert(camera.cullingMask ~= 0)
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

-- The screen as it is at the end of this frame, as the bytes of a file.
function Figures.Picture()
    local bytes
    ScreenShotFacade.GetScreenShot(function(_, picture) bytes = picture:EncodeToPNG() end)
    while not bytes do coroutine.yield() end
    coroutine.yield()
    return bytes
end

-- From now on errors are kept. Answers a function that takes them: each must hold the text of its place.
function Figures.WatchErrors()
    local errors = {}
    Harness.AllowErrors({""})  -- they are checked here
    XLogger.RecordErrorLog(function(text) errors[#errors + 1] = text end)
    coroutine.yield()  -- what has waited for a reader
    errors = {}
    return function(...)
        coroutine.yield()  -- the log is read at the end of a frame
        local wanted, found = {...}, errors
        errors = {}
        assert(#found == #wanted, #wanted .. " errors were expected, not these:\n" .. table.concat(found, "\n"))
        for i, text in ipairs(wanted) do assert(found[i]:find(text, 1, true), found[i]) end
    end
end

return Figures
