-- What a newcomer has not tried yet, one thing at a time. A tap on its plate leads there.

local Home = require("Game.Home")
local Role = require("Game.Role")

local MEADOW, WOOD = 1, 2  -- scene groups

local function walkTo(group, x, z)
    return function() EntityAPI.AutoMove(group, Vector3(x, 0, z), 0) end
end

local function build()
    if WorldManager.Instance:IsInHomeScene() then Home.Arrange() else Home.GoTo(Home.GROUP) end
end

local GOALS = {
    {name = "talk", icon = "Icon/Talk", lead = walkTo(MEADOW, 4.25, 1.45)},
    {name = "fight", icon = "Skills/Attack", lead = walkTo(MEADOW, -4.5, -2.6)},
    {name = "story", icon = "Widgets/Shell", lead = walkTo(MEADOW, 1.2, -8.2)},
    {name = "ride", icon = "Hud/Snail", lead = function(hud) hud:ToggleMount() end},
    {name = "gate", icon = "Icon/Wood", lead = walkTo(WOOD, -18, 1)},
    {name = "build", icon = "Home/Edit", lead = build},
}

local Guide = {onChange = nil}

local tried = {}  -- by name, in whichever order they came

-- The first goal that is left, and its number.
local function findGoal()
    for number, goal in ipairs(GOALS) do
        if not tried[goal.name] then return goal, number end
    end
end

function Guide.Tick(name)
    local hadGoal = findGoal() ~= nil
    tried[name] = true
    if hadGoal and not findGoal() then XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("guide_done")) end
    if Guide.onChange then Guide.onChange() end
end

function Guide.Init()
    Role.OnChange(function() tried = {} end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Scene_Prepared, function()
        if WorldManager.Instance:GetSceneGroupId() == WOOD then Guide.Tick("gate") end
    end)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Entity_Leave_Scene, function(entity)
        if entity and entity.Type == GameEntityType.MonsterEntity and entity.hpComponent.Hp <= 0 then Guide.Tick("fight") end
    end)
    ModuleFacade.GetModule("HomeBuildModule"):addListener(HomeBuildEventDefine.On_Save_Edit_Success, function()
        TimeFacade.CallNextFrame(function() Guide.Tick("build") end)  -- "Saved" is said first
    end)
    Home.onBuilt = function() Guide.Tick("build") end
end

function Guide.Lead(hud) findGoal().lead(hud) end

function Guide.Show(plate)
    local goal, number = findGoal()
    plate.object:SetActive(goal ~= nil)
    if not goal then return end
    local function part(name, class) return plate:Find(name).object:GetComponent(class) end
    part("Icon", "Image").sprite = ResFacade.LoadSpriteByPath("UI/" .. goal.icon .. ".png")
    part("Title", "Label").text = LangFacade.GetFormatLang("guide_title", {number, #GOALS})
    part("Text", "Label").text = LangFacade.GetLang("guide_" .. goal.name)
end

return Guide
