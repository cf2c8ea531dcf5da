-- The buttons of the debug overlay.

local SCENES = {"SkinAllClothes", "SkinOneClothes", "SkinAtlases", "SkinHair", "Probes", "CameraTest", "Showcase", "Toolkit"}

local GmButtons = {}

-- Test scenes take the place of the title screen; in the world the server decides what is shown.
local function show(scene, window)
    if GameStateManager.Instance:GetCurrentStateName() ~= GameStateName.LoginState then
        return XUIManager.OpenWindow("UI_ErrorTips", "Test scenes load from the title screen.")
    end
    XUIManager.CloseAllWindow(false)
    Scene.Load(scene)
    if window then XUIManager.OpenWindow(window) end
end

function GmButtons.Init()
    XPerformance.AddGmButton("Damage", function() UI_FightTool.Open() end)
    XPerformance.AddGmButton("Title", function() show("EmptyScene", "UI_LoginIn") end)
    for _, scene in ipairs(SCENES) do
        XPerformance.AddGmButton(scene, function() show(scene) end)
    end
end

return GmButtons
