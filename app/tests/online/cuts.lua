-- The line is cut while a scene loads, in a walk, in a cast, in a story and while the home is arranged. The player is back each time,
-- free to walk, and nothing of what he did lies over the world. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")
local Story = dofile(Harness.folder .. "/../support/Story.lua")

local MEADOW, WOOD, HOME = 1, 2, 4
local world, isOpen = WorldManager.Instance, XUIManager.IsWindowOpened

local function expectBack(group, name)
    Steps.ExpectFreePlayer(name)
    assert(world:GetSceneGroupId() == group, name)
    Steps.Shot(name)
end
local function cut(group, name)
    Steps.CutLine()
    expectBack(group, name)
end

require("Setting.Settings").Set("Language", 3)
NetworkUtils.GameServerAutoReconnetCount = 99  -- no line holds for long here

---- A scene load

-- The first one, of a whole level; the loading window waits for the server.
Steps.SignIn()
Steps.Swallow(MessageId.ClientEnterScene, function() Steps.Tap("UI_Roles/Panel/Enter") end)
assert(isOpen("UI_Loading"))
cut(MEADOW, "first-load")

-- One in parts, of which the client has not begun to load any when the line goes.
local function hangUp()
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_Start_Load_Scene, hangUp)
    FacadeNet.SendBytes(MessageId.ClientRoleLogin, "\255")  -- the server hangs up on what does not parse
end
GlobalEventListener.AddListener(GlobalEventDefine.On_Start_Load_Scene, hangUp)
Steps.Place(WOOD, -19, 0)
assert(Steps.Order("received").connections, "the line has held")
expectBack(WOOD, "split-load")

---- A walk

-- Nothing of it reaches the server before the role does, which would refuse it.
Steps.Order("pace", {delay = 0.2})
Harness.Key("Up", true)
Steps.CutLine()
Harness.Key("Up", false)
Steps.Order("pace")
expectBack(WOOD, "walk")

---- A cast

local battle = ModuleFacade.GetModule("BattleModule")

-- Between the request and its answer. The server has not heard it, so it can be cast afterwards.
Steps.Order("silence")
Steps.Tap("UI_Main/Skills/Buff")
Steps.Until("the request", function() return battle:IsPreCastSkill() end)
Steps.Order("silence", {on = false})
cut(WOOD, "cast-asked")

-- Under its cut-in and dark mask, with another finger that aims the next skill.
Fight.Cast("Buff")
local button = Fight.PointOf("Area")
Harness.Press(1, button.x, button.y)
Steps.Frames(2)
Harness.Move(1, button.x + 40, button.y + 40)
Steps.Until("the aim", function() return Steps.Find("UI_Main/Skills/CancelSign").object.activeInHierarchy end)
cut(WOOD, "cast-shown")
Harness.Release(1, button.x + 40, button.y + 40)
Steps.Frames()
assert(not battle:IsPreCastSkill() and battle:getSkillCdTime(Fight.SKILLS.Area) == 0, "the old aim was cast")
assert(battle:getSkillCdTime(Fight.SKILLS.Buff) > 0, "the cooldown is lost")
Fight.Cast("Area")

---- A story

local plots = ModuleFacade.GetModule("PlotModule")

-- One who comes back right beside Nell is not caught between her story and the HUD.
Steps.Place(MEADOW, 1.8, -8.5)
expectBack(MEADOW, "beside-nell")

-- In her dialogue. The story does not count as heard.
local function walkUpAgain()
    Steps.WalkTo(1.5, -6)
    Story.WalkUp()
end
walkUpAgain()
Story.AwaitBubble()
Story.OpenDialogue()
cut(MEADOW, "story")
assert(not plots.IsPlaying and not EntityAPI.GetEntity(Story.DROPLET) and EntityAPI.GetMaster().titleComponent.IsShow)

-- The tries are used up while the story goes on, and its dialogue closes the question. It is asked again.
local tries = NetworkUtils.GameServerAutoReconnetCount
NetworkUtils.GameServerAutoReconnetCount = 0
walkUpAgain()
Steps.Order("cut")
Steps.Window("UI_Alert")
Story.AwaitBubble()
Harness.Tap(100, 300)
Steps.Window("UI_Dialogue")
Steps.ChangeScene(function() Steps.Answer("Confirm") end)
expectBack(MEADOW, "story-asked")
NetworkUtils.GameServerAutoReconnetCount = tries

walkUpAgain()
Story.Hear(0)

---- A home edit

local home = ModuleFacade.GetModule("HomeBuildModule")
local function isBuilt(x, y) return home:GetGridByXY(x, y).IsGridOccupied end

-- He is back in the editor, and reads that.
local function cutEdit(name, tip)
    Steps.AwaitScene(function() Steps.Order("cut") end)
    Steps.Window("UI_HomeEdit")
    Steps.Tip(LangFacade.GetLang(tip))
    Steps.Shot(name)
    assert(Steps.ShownWindows() == "UI_ErrorTips UI_HomeEdit" and not Steps.Find("UI_HomeEdit/Wait").object.activeSelf, name)
end

-- The server has saved, and its answer is still on its way.
local function saveUnheard()
    Steps.Order("received")
    Steps.Order("pace", {delay = 1000})
    Home.Edit("Save")
    Steps.Until("the request", function()
        for _, message in ipairs(Steps.Order("received").messages or {}) do
            if message.id == MessageId.HomeSceneEditRequest then return true end
        end
    end)
    Steps.Order("pace")
end

-- With one building put down, another in hand, and paint on the ground.
Home.Enter()
Home.BeginEdit()
Home.Edit("Tools/Water")
Home.TapCell(16, 14)
Home.Build("Field", 32, 22)
Home.Edit("Tools/Workshop")
Home.TapCell(32, 14)
cutEdit("edit", "home_restored")
assert(isBuilt(32, 22) and isBuilt(32, 14) and not home:GetGridByXY(16, 14).Walkable and home:HasEditCommand())

-- While the editor is deaf and waits for its save, which the server has not heard, or has done.
Steps.Swallow(MessageId.HomeSceneEditRequest, function()
    Steps.Order("pace", {delay = 1000})
    Home.Edit("Save")
end)
Steps.Order("pace")
assert(Steps.Find("UI_HomeEdit/Wait").object.activeSelf)
cutEdit("save", "home_restored")
assert(isBuilt(32, 22) and isBuilt(32, 14) and home:HasEditCommand())
saveUnheard()
cutEdit("saved", "home_saved")
assert(#home:GetBuildingInfos() == 5 and isBuilt(32, 22) and isBuilt(32, 14) and not home:HasEditCommand())

-- The same with a server that goes on where it was: the editor has stayed open, and a second save builds nothing twice.
Home.Build("Field", 14, 14)
saveUnheard()
Steps.Order("cut", {resume = true})
Steps.Until("the end of the wait", function() return not Steps.Find("UI_HomeEdit/Wait").object.activeSelf end)
Steps.Until("the building", function() return not home:HasEditCommand() end)
Home.Edit("Save")
Steps.AwaitMessages()
assert(#home:GetBuildingInfos() == 6 and isBuilt(14, 14) and home.IsEditMode)
Home.Edit("Leave")
Steps.Window("UI_Home")

-- Opened by a quick finger while the home is entered anew.
local function arrange()
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_Leave_Scene, arrange)
    TimeFacade.CallEndOfFrame(require("Game.Home").Arrange)
end
GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, arrange)
Steps.AwaitScene(function() Steps.Order("cut") end)
Steps.Until("the editor alone", function() return Steps.ShownWindows() == "UI_HomeEdit" end)
assert(home.IsEditMode)
Harness.Quit(0)
