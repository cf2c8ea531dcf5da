-- Arranging the home. It leaves one mode before it enters the next, and is deaf while a save is under way.

local Home = require("Game.Home")
local World = require("Game.World")

local FIELD, WORKSHOP = 101, 601  -- building levels
local SKINS = {[6] = 1}           -- by building
local EARTHS = {Grass = 1, Path = 2, Water = 3}

local UI_HomeEdit = Class("UI_HomeEdit")

local function tip(key) XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang(key)) end

-- Also when the home is entered anew without loading, as after a broken line. What was not saved is gone.
local function close() XUIManager.CloseWindow("UI_HomeEdit") end

function UI_HomeEdit:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
end

function UI_HomeEdit:InitWindow(window)
    local home = ModuleFacade.GetModule("HomeBuildModule")
    self.window, self.home = window, home
    local actions = {
        Field = function() self:Take(0, FIELD) end,
        Workshop = function() self:Take(0, WORKSHOP) end,
        Storage = function() self:TakeFromStorage() end,
        Foundations = function()
            self.showsFoundations = not self.showsFoundations
            home:SetFoundationMode(self.showsFoundations)
        end,
        Turn = function() self:Turn() end,
        Skin = function()
            local building = home:GetSelectedBuilding()
            home:ChangeBuildingSkin(building.BuildingSkinId == 0 and SKINS[building.BuildingId] or 0)
        end,
        PutDown = function() if not home:PutDownBuilding() then tip("home_no_room") end end,
        Store = function() if not home:StoreBuilding() then tip("home_busy") end end,
        Cancel = function() home:LeaveBuildingEditMode() end,
        Undo = function() if home.IsTerrainEdit then home:GiveUpOnceTerrainChange() else home:GiveUpEdit() end end,
        Save = function()
            self:LeaveMode()
            self.isSaving = true
            home:SaveHomeEdit()
        end,
        Leave = function()
            close()
            World.OpenHud()
        end,
    }
    for name, earth in pairs(EARTHS) do actions[name] = function() self:Paint(earth) end end
    for name, action in pairs(actions) do
        window:GetUI(name):SetClickCallback(function()
            action()
            self:Refresh()
        end)
    end

    self.refresh = function() self:Refresh() end
    self.onAnswer = function()
        self.isSaving = false
        self:Refresh()
    end
    self.onSaved = function()
        tip("home_saved")
        self.onAnswer()
    end
end

function UI_HomeEdit:Listen(change)
    local home = self.home
    home[change](home, HomeBuildEventDefine.On_Enter_Building_Mode, self.refresh)
    home[change](home, HomeBuildEventDefine.On_Leave_Building_Mode, self.refresh)
    home[change](home, HomeBuildEventDefine.On_Save_Edit_Success, self.onSaved)
end

function UI_HomeEdit:OnOpenWindow()
    self.isSaving, self.showsFoundations, self.earth = false, false, nil
    self:Listen("addListener")
    GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, self.onAnswer)
    GlobalEventListener.AddListener(GlobalEventDefine.On_Leave_Scene, close)
    self.home:EnterEditMode()
    self:Refresh()
end

function UI_HomeEdit:OnCloseWindow()
    self:Listen("removeListener")
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_ErrorCode, self.onAnswer)
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_Leave_Scene, close)
    self.home:LeaveEditMode()
end

function UI_HomeEdit:Refresh()
    local function part(path) return self.window.transform:Find(path).object end
    local isCarrying = self.home.IsBuildingEdit
    part("Carry"):SetActive(isCarrying)
    part("Tools"):SetActive(not isCarrying)
    part("Wait"):SetActive(self.isSaving)
    for name, earth in pairs(EARTHS) do part("Tools/" .. name .. "/Chosen"):SetActive(earth == self.earth) end
    local hint = isCarrying and "home_hint_carry" or self.earth and "home_hint_paint" or "home_hint"
    part("Hint/Text"):GetComponent("XStaticText").languageId = hint
end

function UI_HomeEdit:LeaveMode()
    self.earth = nil
    if self.home.IsTerrainEdit then self.home:LeaveTerrainEditMode() end
    if self.home.IsBuildingEdit then self.home:LeaveBuildingEditMode() end
end

-- The chosen one again puts the brush away.
function UI_HomeEdit:Paint(earth)
    local wasChosen = self.earth == earth
    self:LeaveMode()
    if wasChosen then return end
    self.earth = earth
    self.home:EnterTerrainEditMode(earth, -1)
end

function UI_HomeEdit:Take(id, level)
    self:LeaveMode()
    self.home:EnterBuildingEditMode(id, level, id == 0, 0)
end

function UI_HomeEdit:TakeFromStorage()
    for id, building in pairs(Home.buildings) do
        if not self.home:GetBuildingEntity(id) then return self:Take(id, building.staticId) end
    end
    tip("home_empty")
end

-- The variants of a building are numbered in a row.
function UI_HomeEdit:Turn()
    local building = self.home:GetSelectedBuilding()
    local row = ConfigFacade.getTables.BuildingVariantCTable:getByID(building.BuildingVariantId + 1)
    self.home:ExchangeBuilding(row and building.BuildingVariantId + 1 or self.home:GetDefaultVariantId(building.BuildingLevelId))
end

return UI_HomeEdit
