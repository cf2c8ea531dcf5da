-- Lies over the world: who the player is and where, what to try, the mount, the fight, and a menu. Beside its buttons,
-- touches reach the world.

local FoePlate = require("Game.FoePlate")
local Greeting = require("Game.Greeting")
local Guide = require("Game.Guide")
local Line = require("Net.Line")
local Role = require("Game.Role")
local SkillBar = require("Game.SkillBar")
local World = require("Game.World")

local SNAIL = 1  -- a key of the table "mount"

local UI_Main = Class("UI_Main")

function UI_Main:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
end

function UI_Main:InitWindow(window)
    self.window = window
    self.skills = SkillBar.New(window.transform:Find("Skills"))
    self.foe = FoePlate.New(window.transform:Find("Foe"), function(foe) self.skills:OfferNet(foe) end)
    local function button(name, action) window:GetUI(name):SetClickCallback(function() action(self) end) end
    local function entry(name, action)
        button(name, function()
            self:ShowMenu(false)
            action(self)
        end)
    end
    button("Ride", self.ToggleMount)
    button("Guide", Guide.Lead)
    button("Line", self.NextLine)
    for _, names in ipairs({Greeting.FACES, Greeting.WORDS}) do
        for name in pairs(names) do button(name, function() Greeting.Send(name) end) end
    end
    button("Menu", function() self:ShowMenu(true) end)
    button("Outside", function() self:ShowMenu(false) end)
    entry("Bag", function() XUIManager.OpenWindow("UI_Bag") end)
    entry("News", self.ShowNews)
    entry("Settings", function() XUIManager.OpenWindow("UI_Settings") end)
    entry("Shot", self.TakeScreenShot)
    entry("Leave", Line.AskToLeave)

    local showPoints, showPlace = function() self:ShowPoints() end, function() self:ShowPlace() end
    self.onLanguage = function()
        self.foe:Draw()
        self:ShowAll()
    end
    self.onFigures = function(areShown) if not areShown then self:LetGo() end end
    self.listeners = {
        [GlobalEventDefine.OnMasterHpChange] = showPoints,
        [GlobalEventDefine.OnMasterSpChange] = showPoints,
        [GlobalEventDefine.OnMasterMoving] = showPlace,
        [SelectorEventDefine.On_Select_Entity] = function() self:ShowPerson() end,
        [GlobalEventDefine.OnMasterSyncDisplayPos] = showPlace,
        [GlobalEventDefine.On_Back_Key] = function(closed) if not closed then self:GoBack() end end,
    }
end

function UI_Main:RegistWindow()
    SettingFacade.AddLanguageTypeSettingDataChangedEvent(self.onLanguage)
    SettingFacade.AddOtherPlayerModelShowStateSettingDataChangedEvent(self.onFigures)
end

function UI_Main:UnRegistWindow()
    SettingFacade.RemoveLanguageTypeSettingDataChangedEvent(self.onLanguage)
    SettingFacade.RemoveOtherPlayerModelShowStateSettingDataChangedEvent(self.onFigures)
end

function UI_Main:OnOpenWindow()
    self.skills:Open()
    self.foe:Open()
    for event, listener in pairs(self.listeners) do GlobalEventListener.AddListener(event, listener) end
    Line.onSummary = function() self:ShowAll() end
    Guide.onChange = function() Guide.Show(self:Part("Guide").transform) end
    self:ShowAll()
end

function UI_Main:OnCloseWindow()
    self.skills:Close()
    self.foe:Close()
    for event, listener in pairs(self.listeners) do GlobalEventListener.RemoveListener(event, listener) end
    Line.onSummary, Guide.onChange = nil, nil
    self:ShowMenu(false)
end

function UI_Main:Part(path, class)
    local object = self.window.transform:Find(path).object
    return class and object:GetComponent(class) or object
end

---- What it shows

function UI_Main:ShowAll()
    self.where = nil
    self:ShowPlace()
    self:ShowPoints()
    self:ShowPerson()
    self:Part("Place/Name", "Label").text = World.GetPlaceName()
    self:Part("Line"):SetActive(WorldManager.Instance.MaxLineNum > 1)
    self:Part("Ride/Text", "Label").text = LangFacade.GetLang(self:IsRiding() and "main_walk" or "main_ride")
    if self:IsRiding() then Guide.Tick("ride") end
    Guide.Show(self:Part("Guide").transform)

    local summary = Line.summary
    if not summary then return end
    self:Part("Player/Name", "Label").text = summary.name
    self:Part("Player/Level/Text", "Label").text = tostring(summary.level)
    self:Part("Player/Portrait/Head", "XUIHead"):SetData(Role.Dress(summary.playerModel, summary.gender))
end

function UI_Main:ShowPoints()
    local master = EntityAPI.GetMaster()
    if not master then return end
    local points = master.hpComponent
    for gauge, values in pairs({Hp = {points.Hp, points.MaxHp}, Sp = {points.Sp, points.MaxSp}}) do
        local now, most = math.max(values[1], 0), values[2]
        self:Part("Player/" .. gauge, "Slider").value = most > 0 and now / most or 0
        self:Part("Player/" .. gauge .. "/Text", "Label").text = now .. " / " .. most
    end
end

local function findPerson()
    local selected = ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
    return selected and selected.Type == GameEntityType.RoleEntity and selected or nil
end

-- Another player who is selected can be greeted.
function UI_Main:ShowPerson()
    local person = findPerson()
    self:Part("Person"):SetActive(person ~= nil)
    if person then self:Part("Person/Name", "Label").text = person.Name end
end

function UI_Main:LetGo()
    if findPerson() then ModuleFacade.GetModule("SelectorModule"):Clear() end
end

-- In a balloon, where the snail has no room.
local function isFlying()
    local master = EntityAPI.GetMaster()
    return master ~= nil and master.moveComponent.FlyHeight > 0
end

-- At every step; the text changes once a metre.
function UI_Main:ShowPlace()
    local master = EntityAPI.GetMaster()
    if not master then return end
    self:Part("Ride/Icon", "Image").color = Color(1, 1, 1, isFlying() and 0.4 or 1)
    local position = master.displayPosition
    local x, z = math.floor(position.x + 0.5), math.floor(position.z + 0.5)
    if self.where and self.where.x == x and self.where.z == z then return end
    self.where = {x = x, z = z}
    self:Part("Place/Where", "Label").text = LangFacade.GetFormatLang("main_where", {WorldManager.Instance.LineId, x, z})
end

function UI_Main:ShowMenu(isShown)
    self:Part("Drawer"):SetActive(isShown)
    if not isShown then return end
    local panel = self:Part("Drawer/Panel").transform
    panel.localScale = Vector3(0.7, 0.7, 1)
    XTween.DOScale(panel, Vector3(1, 1, 1), 0.12)
end

---- What its buttons do

-- Likewise the back key, when there is no window to close.
function UI_Main:GoBack()
    self:ShowMenu(false)
    self:LetGo()
    self.window:CloseAllChildWindow()
end

function UI_Main:IsRiding()
    return Line.summary ~= nil and Line.summary.mountId ~= 0
end

function UI_Main:ToggleMount()
    if isFlying() then return end
    Line.Send(MessageId.ClientMountRequest, "data.MountRequest", {mountId = self:IsRiding() and 0 or SNAIL})
end

function UI_Main:NextLine()
    local world = WorldManager.Instance
    world:ChangeLine(world.LineId % world.MaxLineNum + 1)
end

function UI_Main:TakeScreenShot()
    ScreenShotFacade.GetScreenShotAndSaveToAlbum(function(isSaved, path)
        local text = LangFacade.GetLang("main_shot_failed")
        if isSaved then
            text = LangFacade.GetFormatLang("main_shot_saved", {LocalStorageFacade.GetFullLocalStoragePath(path, LocalStorageType.Picture)})
        end
        XUIManager.OpenWindow("UI_ErrorTips", text)
    end)
end

function UI_Main:ShowNews()
    self.window:OpenChildWindow(self.window.transform:Find("Inside"), "UI_News")
end

return UI_Main
