-- The account's roles, three slots at a time. A filled slot can be logged in; an empty one shows the form for a new role.

local Line = require("Net.Line")
local Role = require("Game.Role")
local RoleStage = require("UI.RoleStage")

local SLOTS, LONGEST_NAME = 3, 12
local GENDERS = {"Boy", "Girl"}  -- by the server's numbers
local FASHIONS = {{1, 2}, {1, 3, 5}}  -- of a new role, likewise

local UI_Roles = Class("UI_Roles")

function UI_Roles:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
    config.uiType = UIType.fullScreen
end

function UI_Roles:InitWindow(window)
    self.panel = window.transform:Find("Panel")
    self.heroes = window.transform:Find("Stage/Heroes").object:GetComponent("RawImage")
    self.name = self:Part("Form/Name"):GetComponent("InputField")
    self.name:SetFilter(function(text, _, character) return utf8.len(text) < LONGEST_NAME and character or 0 end)
    for slot = 1, SLOTS do
        window:GetUI("Slot" .. slot):SetClickCallback(function() self:Choose(self:GetTurned() + slot, self.gender) end)
    end
    window:GetUI("Back"):SetClickCallback(function() self:Choose(self:GetTurned(), self.gender) end)
    window:GetUI("On"):SetClickCallback(function() self:Choose(self:GetTurned() + SLOTS + 1, self.gender) end)
    for gender, button in ipairs(GENDERS) do
        window:GetUI(button):SetClickCallback(function() self:Choose(self.slot, gender) end)
    end
    window:GetUI("Enter"):SetClickCallback(function() Line.LogIn(Line.roles[self.slot]) end)
    window:GetUI("Delete"):SetClickCallback(function() self:AskToDelete(Line.roles[self.slot]) end)
    window:GetUI("Create"):SetClickCallback(function() self:Create() end)
    self.name.Confirmed:Add(function() self:Create() end)
end

function UI_Roles:OnOpenWindow()
    Line.onRoles = function() self:Choose(self.slot, self.gender) end
    self.name.text = ""
    self.stage = self.stage or RoleStage.Open(self.heroes)
    self:Choose(1, 1)
end

function UI_Roles:OnCloseWindow()
    Line.onRoles = nil
    if self.stage then self.stage:Close() end
    self.stage = nil
end

function UI_Roles:OnClickClose()
    Line.Leave()
    return false
end

function UI_Roles:Part(path)
    return self.panel:Find(path).object
end

-- How many roles lie before the slots: those of the chosen one are shown.
function UI_Roles:GetTurned()
    return (self.slot - 1) // SLOTS * SLOTS
end

function UI_Roles:Choose(slot, gender)
    self.slot, self.gender = math.min(slot, #Line.roles + 1), gender  -- a new role takes the first empty slot
    local turned = self:GetTurned()
    for i = 1, SLOTS do self:ShowSlot("Slot" .. i, Line.roles[turned + i], turned + i == self.slot) end
    self:Part("Back"):SetActive(turned > 0)
    self:Part("On"):SetActive(turned + SLOTS < #Line.roles)
    for i, button in ipairs(GENDERS) do self:Part("Form/" .. button .. "/Glow"):SetActive(i == gender) end
    local role = Line.roles[self.slot]
    self:Part("Enter"):SetActive(role ~= nil)
    self:Part("Delete"):SetActive(role ~= nil)
    self:Part("Form"):SetActive(role == nil)
    if not role then self.name:Select() end
    self.stage:Present(role and role.gender or gender)
end

function UI_Roles:ShowSlot(slot, role, isChosen)
    self:Part(slot .. "/Glow"):SetActive(isChosen)
    self:Part(slot .. "/Empty"):SetActive(role == nil)
    self:Part(slot .. "/Role"):SetActive(role ~= nil)
    if not role then return end
    self:Part(slot .. "/Role/Portrait/Head"):GetComponent("XUIHead"):SetData(Role.Dress(role.model, role.gender))
    self:Part(slot .. "/Role/Name"):GetComponent("Label").text = role.name
    self:Part(slot .. "/Role/Level"):GetComponent("Label").text = LangFacade.GetFormatLang("cs_common_lv", {role.level})
end

function UI_Roles:Create()
    local name = self.name.text:match("^%s*(.-)%s*$")
    if name == "" then
        self.name:Select()
        return XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("error_name"))
    end
    local request = {name = name, gender = self.gender, fashion = FASHIONS[self.gender]}
    Line.Request(MessageId.ClientCreateRole, "gate.CreateRoleRequest", request, function(errorId)
        if errorId == 0 then self.name.text = "" else self.name:Select() end
    end)
end

function UI_Roles:AskToDelete(role)
    local name = role.name:gsub("<", "<\u{2060}")  -- the question is marked up, but this opens no tag
    UI_Alert.ShowCommonOKCancel(LangFacade.GetFormatLang("role_delete_ask", {name}), nil, nil, function(answer)
        if answer == 1 then Line.Request(MessageId.ClientDeleteRole, "gate.RoleLoginRequest", {uid = role.uid}) end
    end)
end

return UI_Roles
