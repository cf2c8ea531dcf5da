-- The windows that belong to the world: one covers the way from scene to scene, the others lie over the scene. And what the
-- server says of a scene, which may come early.

local Line = require("Net.Line")

local HUD = {"UI_Joystick", "UI_Travel", "UI_Home", "UI_Main"}  -- the last one lies on top

local World = {
    progress = 0,     -- of the level that loads
    onProgress = nil,
    onReady = nil,    -- called when the scene is
}

local music       -- its play id
local early = {}  -- messages about the scene that is being entered

local function onLoading()
    World.progress = 0
    XUIManager.CloseAllWindow(false)
    XUIManager.OpenWindow("UI_Loading")
end

local function onPrepared()
    if XUIManager.IsWindowOpened("UI_Roles") then XUIManager.CloseAllWindow(false) end  -- a preloaded scene comes without loading
    music = music or AudioFacade.PlayMusic(MusicPlayType.Scene, "Meadow")
    if World.onReady then World.onReady() end
    World.OpenHud()
end

function World.OpenHud()
    for _, window in ipairs(HUD) do XUIManager.OpenWindow(window) end
end

-- The server's word about that scene group, once the scene is prepared. What comes when the player has left is passed over.
function World.Listen(group, id, type, handler)
    local function take(message)
        local scene = WorldManager.Instance:GetCurrentScene()
        if not scene or WorldManager.Instance:GetSceneGroupId() ~= group then return end
        if scene:IsEnterScene() then return handler(message) end
        early[#early + 1] = function() take(message) end
    end
    Line.Listen(id, type, take)
end

local function takeEarly()
    local waiting = early
    early = {}
    for _, take in ipairs(waiting) do take() end
end

-- Trees and houses fade while they stand before the player.
local function keepInSight(player)
    player:AddComponent("CoverDetectorComponent", CoverDetectorComponent(player)):Add()
end

function World.Init()
    WorldManager.Instance:InitManager()
    require("Game.Story").Init()
    WorldManager.Instance:SetLoadProgressCallback(function(fraction)
        World.progress = fraction
        if World.onProgress then World.onProgress() end
    end)
    WorldManager.Instance:SetLoadFailedCallback(function() Line.End("load_failed") end)
    Line.Listen(MessageId.ToClientScenePrepareResponse, nil, takeEarly)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, function() early = {} end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Start_Load_Scene, onLoading)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Master_Enter_Scene, function() keepInSight(EntityAPI.GetMaster()) end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, onPrepared)
end

-- So that no frame lies bare between two of them.
function World.LoadWindows()
    XUIManager.PreCacheWindow("UI_Loading")
    for _, window in ipairs(HUD) do XUIManager.PreCacheWindow(window) end
end

function World.Leave()
    if music then AudioFacade.StopMusic(music) end
    music = nil
    WorldManager.Instance:LeaveCurrentScene()
    ResFacade.LoadSceneAsync("EmptyScene", nil, nil)
end

-- Of the scene that the player is in, or on the way to.
function World.GetPlaceName()
    local group = WorldManager.Instance:GetSceneGroupId()
    return group > 0 and LangFacade.GetLang("scene_" .. group) or ""
end

return World
