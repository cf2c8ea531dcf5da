-- The buttons of the debug overlay.

local SCENES = {"SkinAllClothes", "SkinOneClothes", "SkinAtlases", "SkinHair", "Probes", "CameraTest", "Showcase", "Toolkit"}
local DRESSERS = {Showcase = require("Game.Showcase").Dress}

local GmButtons = {}

-- Test scenes take the place of the title screen; in the world the server decides what is shown.
local function show(scene, dress)
    if GameStateManager.Instance:GetCurrentStateName() ~= GameStateName.LoginState then
        return XUIManager.OpenWindow("UI_ErrorTips", "Test scenes load from the title screen.")
    end
    XUIManager.CloseAllWindow(false)
    Scene.Load(scene)
    if dress then dress() end
end

-- The open row lies over the skill buttons, so each of them folds it in.
local function add(name, action)
    XPerformance.AddGmButton(name, function()
        XPerformance.instance.isShow = false
        action()
    end)
end

function GmButtons.Init()
    add("Damage", function() UI_FightTool.Open() end)
    add("Title", function() show("EmptyScene", function() XUIManager.OpenWindow("UI_LoginIn") end) end)
    add("Widgets", function() XUIManager.OpenWindow("UI_Widgets") end)
    for _, scene in ipairs(SCENES) do
        add(scene, function() show(scene, DRESSERS[scene]) end)
    end
end

return GmButtons
