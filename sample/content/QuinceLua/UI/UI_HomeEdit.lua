-- Arranging the home. It lays one tool aside before it takes the next, and is deaf while a save is under way.

local Home = require("Game.Home")
local Row = require("Core.Base.Row")
local World = require("Game.World")

local FIELD, WORKSHOP = 101, 601  -- building levels
local KINDS = {[1] = "Field", [6] = "Workshop"}  -- by building; others have no picture of their own
local SKINS = {[6] = 1}                          -- likewise
local EARTHS = {Grass = 1, Path = 2, Water = 3}

local UI_HomeEdit = Class("UI_HomeEdit")

local function tip(key) XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang(key)) end

function UI_HomeEdit:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
end

function UI_HomeEdit:InitWindow(window)
    local home = ModuleFacade.GetModule("HomeBuildModule")
    self.window, self.home = window, home
    local actions = {
        Field = function() self:Take(0, FIELD) end,
        Workshop = function() self:Take(0, WORKSHOP) end,
        Storage = function() self:OpenStorage() end,
        Foundations = function()
            self.showsFoundations = not self.showsFoundations
            home:SetFoundationMode(self.showsFoundations)
        end,
        Turn = function() self:Turn() end,
        Skin = function()
            local building = home:GetSelectedBuilding()
            home:ChangeBuildingSkin(building.BuildingSkinId == 0 and SKINS[building.BuildingId] or 0)
        end,
        PutDown = function() self:PutDown() end,
        Store = function() if not home:StoreBuilding() then tip("home_busy") end end,
        Cancel = function() home:LeaveBuildingEditMode() end,
        Undo = function()
            if home.IsTerrainEdit then return home:GiveUpOnceTerrainChange() end
            self:AskIf(home:HasEditCommand(), "home_undo_ask", function() home:GiveUpEdit() end)
        end,
        Save = function()
            if not self:PutDown() then return end
            self:LeaveMode()
            if not home:SaveHomeEdit() then tip("net_lost") end
        end,
    }
    for name, earth in pairs(EARTHS) do actions[name] = function() self:Paint(earth) end end
    for name, action in pairs(actions) do
        window:GetUI(name):SetClickCallback(function()
            self.stored = name == "Storage" and self.stored or nil
            action()
            self:Refresh()
        end)
    end
    window:GetUI("Stored"):SetClickCallback(function(click)
        local kind = self.stored[click.index + 1]
        self:Take(kind.ids[1], kind.level)
    end)

    self.refresh = function()
        if XUIManager.IsWindowOpened("UI_HomeEdit") then self:Refresh() end
    end
    self.onAnswer = function() TimeFacade.CallNextFrame(self.refresh) end  -- a refused save ends right after its error
    self.onSaved = function()
        tip("home_saved")
        self:Refresh()
    end
end

function UI_HomeEdit:Listen(change)
    local home = self.home
    home[change](home, HomeBuildEventDefine.On_Enter_Building_Mode, self.refresh)
    home[change](home, HomeBuildEventDefine.On_Leave_Building_Mode, self.refresh)
    home[change](home, HomeBuildEventDefine.On_Save_Edit_Success, self.onSaved)
end

function UI_HomeEdit:OnOpenWindow()
    self.isAsking, self.showsFoundations, self.earth, self.stored = false, false, nil, nil
    self:Listen("addListener")
    GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, self.onAnswer)
    FacadeNet.AddListener(MessageId.ToClientRoleInitDataDone, self.onAnswer)  -- the old line has taken the answer along
    self.home:EnterEditMode()
    self:GoOn()
    self:Refresh()
end

-- Where a broken line has ended it. The server may have saved that, without its answer having come.
function UI_HomeEdit:GoOn()
    if not self.home:HasDroppedEdit() then return end
    local lost = self.home:RestoreEdit()
    tip(lost > 0 and "home_misfit" or self.home:HasEditCommand() and "home_restored" or "home_saved")
end

-- Also by the back key.
function UI_HomeEdit:OnClickClose()
    self:AskIf(self.home:HasEditCommand() or self.home.IsBuildingEdit, "home_leave_ask", function()
        XUIManager.CloseWindow("UI_HomeEdit")
        World.OpenHud()
    end)
    return false
end

function UI_HomeEdit:OnCloseWindow()
    self:Listen("removeListener")
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_ErrorCode, self.onAnswer)
    FacadeNet.RemoveListener(MessageId.ToClientRoleInitDataDone, self.onAnswer)
    self.home:LeaveEditMode()
    if self.isAsking then XUIManager.CloseWindow("UI_Alert") end
end

function UI_HomeEdit:Refresh()
    local function part(path) return self.window.transform:Find(path).object end
    local isCarrying = self.home.IsBuildingEdit
    part("Carry"):SetActive(isCarrying)
    part("Tools"):SetActive(not isCarrying)
    part("Shelf"):SetActive(not isCarrying and self.stored ~= nil)
    part("Wait"):SetActive(self.home.IsSaving)
    for name, earth in pairs(EARTHS) do part("Tools/" .. name .. "/Chosen"):SetActive(earth == self.earth) end
    local hint = isCarrying and "home_hint_carry" or self.earth and "home_hint_paint" or "home_hint"
    part("Hint/Text"):GetComponent("XStaticText").languageId = hint
end

function UI_HomeEdit:AskIf(hasWorkToLose, question, action)
    if not hasWorkToLose then return action() end
    self.isAsking = true
    UI_Alert.ShowCommonOKCancel(LangFacade.GetLang(question), nil, nil, function(answer)
        self.isAsking = false
        if answer == 1 then action() end
        self.refresh()
    end)
end

function UI_HomeEdit:LeaveMode()
    self.earth, self.stored = nil, nil
    if self.home.IsTerrainEdit then self.home:LeaveTerrainEditMode() end
    if self.home.IsBuildingEdit then self.home:LeaveBuildingEditMode() end
end

-- Whether no building is left in hand.
function UI_HomeEdit:PutDown()
    local isFree = not self.home.IsBuildingEdit or self.home:PutDownBuilding()
    if not isFree then tip("home_no_room") end
    return isFree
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

-- A shelf with a button for each kind and level; a second tap closes it.
function UI_HomeEdit:OpenStorage()
    local wasOpen = self.stored ~= nil
    self:LeaveMode()
    if wasOpen then return end
    local kinds, shelf = Home.GetStored(), XUIDataList()
    if #kinds == 0 then return tip("home_empty") end
    for _, kind in ipairs(kinds) do
        local row = ConfigFacade.getTables.BuildingLevelCTable:getByID(kind.level)
        local name = KINDS[row.buildingGroupId] or "Building"
        local text = LangFacade.GetLang("home_" .. name:lower()) .. " " .. LangFacade.GetFormatLang("cs_common_lv", {row.buildingLevel})
        shelf:Add(Row(nil, ResFacade.LoadSpriteByPath("UI/Home/" .. name .. ".png"), text, "×" .. #kind.ids))
    end
    self.stored = kinds
    self.window:GetUI("Stored"):SetData(shelf)
end

-- To the next variant of the same building; there may be but one.
function UI_HomeEdit:Turn()
    local building = self.home:GetSelectedBuilding()
    local variants = ConfigFacade.getTables.BuildingVariantCTable:getListByIndex(building.BuildingId)
    for i = 0, variants.Count - 1 do
        if variants[i].key == building.BuildingVariantId then
            return self.home:ExchangeBuilding(variants[(i + 1) % variants.Count].key)
        end
    end
end

return UI_HomeEdit
