-- The fighting half of the HUD: the skill buttons, the player's buffs, and the way back for one who has fallen.
--
-- Each button is a stick. A tap leaves aim and target to the game, a drag aims, and letting go over "Cancel" takes it back.

local Home = require("Game.Home")
local Line = require("Net.Line")

local SKILLS = {Attack = 101, Bolt = 201, Net = 301, Area = 501, Buff = 601, Fan = 701}  -- keys of the table "skillLv"
local CHARGE_MS, AURA_MS = 5000, 8000  -- as the server counts them
local STRIKE = 0.25                    -- seconds between two tries of a held "Attack"
local GLOBAL_MS = 500                  -- "globalCoolDown" of the table "fightBase"
local DIM, BRIGHT, ALARM = Color(0.75, 0.8, 0.86, 1), Color(1, 1, 1, 1), Color(1, 0.42, 0.38, 1)

local SkillBar = {}
SkillBar.__index = SkillBar

local function part(transform, path, class)
    local object = transform:Find(path).object
    return class and object:GetComponent(class) or object
end

-- The own player, if it is here and on its feet.
local function fighter()
    local master = EntityAPI.GetMaster()
    return master and master.hpComponent.Hp > 0 and master or nil
end

function SkillBar.New(root)
    local self = setmetatable({root = root, buttons = {}}, SkillBar)
    self.battle, self.buffs = ModuleFacade.GetModule("BattleModule"), ModuleFacade.GetModule("BuffModule")
    for name, skill in pairs(SKILLS) do self:AddButton(root:Find(name), skill) end
    part(root, "Fallen/Revive", "XButton"):SetClickCallback(function() Line.Send(MessageId.ClientRevive) end)

    self.draw = function() self:Draw() end
    self.wake = function()
        if not self.isAwake then TimeFacade.CallFrame(self.draw) end
        self.isAwake = true
    end
    self.endAim = function() self:EndAim() end
    self.onLife = function() self:ShowFallen() end
    return self
end

function SkillBar:Listen(change, changeGlobal)
    self.battle[change](self.battle, BattleEventDefine.On_Cast_Skill, self.wake)
    self.battle[change](self.battle, BattleEventDefine.On_CD_Update, self.wake)
    self.battle[change](self.battle, BattleEventDefine.On_Charge_Point_Update, self.wake)
    self.buffs[change](self.buffs, BuffEventDefine.On_Master_Buff_Change, self.wake)
    changeGlobal(GlobalEventDefine.On_Master_Die, self.onLife)
    changeGlobal(GlobalEventDefine.OnMasterHpChange, self.onLife)
    changeGlobal(GlobalEventDefine.On_Leave_Scene, self.endAim)
end

function SkillBar:Open()
    self:Listen("addListener", GlobalEventListener.AddListener)
    for _, button in ipairs(self.buttons) do button.transform.object:SetActive(not Home.IsAtHomeOrYard()) end
    self:ShowFallen()
    self.wake()
end

function SkillBar:Close()
    self:Listen("removeListener", GlobalEventListener.RemoveListener)
    self:Sleep()
    self:EndAim()
end

---- Aiming

function SkillBar:AddButton(transform, skill)
    local button = {
        skill = skill, transform = transform,
        icon = part(transform, "Icon", "Image"), shade = part(transform, "Shade", "Image"), time = part(transform, "Time", "Label"),
    }
    self.buttons[#self.buttons + 1] = button

    local stick = transform.object:GetComponent("XJoystickItem")
    local function whileAimed(action)
        return function(_, value)
            local master = self.aimed == button and fighter()
            if master then action(master, value) end
        end
    end
    stick:SetOnTouchStartCallback(function() self:Press(button) end)
    stick:SetOnMoveCallback(whileAimed(function(master, axes)
        self:ShowAim(button, true)
        master:SetIndicatorDirectionOrAim(axes, false)
    end))
    stick:SetOnCancelingStateCallback(whileAimed(function(master, isCanceling)
        master:IndicatorEnabled(not isCanceling)
        part(transform, "Aim", "Image").color = isCanceling and ALARM or BRIGHT
    end))
    -- A stick that is hidden lets go by itself.
    stick:SetOnTouchUpCallback(function() self:LetGo(button, transform.object.activeInHierarchy) end)
    stick:SetOnTouchCancelCallback(function() self:LetGo(button, false) end)
end

-- Only of a button that counts points: those of another skill would never come back.
function SkillBar:FindCharge(button)
    return button.transform:Find("Points") and self.battle:getChargePointData(button.skill)
end

-- Several buttons may be held at once. The one pressed last has the aim.
function SkillBar:Press(button)
    if not fighter() then return end
    button.isHeld = true
    button.icon.transform.localScale = Vector3(0.92, 0.92, 1)
    self:Aim(button)
    if button.skill == SKILLS.Attack then self:KeepStriking(button) end
end

-- While it is held, until it is dragged to aim.
function SkillBar:KeepStriking(button)
    button.timer = TimeFacade.CallLater(STRIKE, function()
        if not fighter() then return self:Release(button) end
        if self.aimed == button and self.showsAim then return end
        button.hasStruck = true
        self:Cast(button)
        self:KeepStriking(button)
    end)
end

function SkillBar:LetGo(button, isCast)
    if not button.isHeld then return end  -- the player has fallen or left meanwhile
    if isCast and (not button.hasStruck or self.aimed == button and self.showsAim) then
        if self.aimed ~= button then self:Aim(button) end
        self:Cast(button)
    end
    self:Release(button)
    local held
    for _, other in ipairs(self.buttons) do held = other.isHeld and other or held end
    self:Aim(held)
end

function SkillBar:Release(button)
    if button.timer then TimeFacade.StopTimer(button.timer) end
    button.isHeld, button.hasStruck, button.timer = false, false, nil
    button.icon.transform.localScale = Vector3(1, 1, 1)
end

function SkillBar:Cast(button)
    if button.skill == SKILLS.Net then return self.battle:RequestCapturePetSkill(button.skill) end
    local charge = self:FindCharge(button)
    local isSpent = charge and charge.point == 0
    if not isSpent and not self.battle:IsNormalSkillAndInCd(button.skill) then self.battle:RequestCastSkill(button.skill) end
end

-- Nothing ends it.
function SkillBar:Aim(button)
    local last, master = self.aimed, EntityAPI.GetMaster()
    self.aimed = button
    EntityAPI.SetCapturePetState(button ~= nil and button.skill == SKILLS.Net)
    if last then
        part(last.transform, "Aim", "Image").color = BRIGHT
        self:ShowAim(last, false)
    end
    if not master then return end
    if button then master:ShowIndicator(button.skill) else master:HideIndicator() end
end

function SkillBar:EndAim()
    for _, button in ipairs(self.buttons) do self:Release(button) end
    self:Aim(nil)
end

function SkillBar:ShowAim(button, isShown)
    if self.showsAim == isShown then return end
    self.showsAim = isShown
    if isShown then button.transform:SetAsLastSibling() end
    part(button.transform, "Aim"):SetActive(isShown)
    part(self.root, "CancelSign"):SetActive(isShown)  -- each stick hides the area itself
end

---- What it shows

-- Only a monster that has lost half of its strength can be caught.
function SkillBar:OfferNet(foe)
    local points = foe and foe.hpComponent
    local isWeak = points ~= nil and points.Hp > 0 and points.Hp <= points.MaxHp / 2
    part(self.root, "Net"):SetActive(isWeak and FightUtil.IsTargetCanCapture(foe))
end

-- In every frame for as long as something runs down.
function SkillBar:Draw()
    local isRunning = self:DrawBuff()
    for _, button in ipairs(self.buttons) do isRunning = self:DrawButton(button) or isRunning end
    if not isRunning then self:Sleep() end
end

function SkillBar:Sleep()
    if self.isAwake then TimeFacade.StopFrame(self.draw) end
    self.isAwake = false
end

function SkillBar:DrawButton(button)
    local left = self.battle:getSkillCdTime(button.skill)
    local whole = left > 0 and self.battle:GetSkillCdData(button.skill).last or 1
    local charge = self:FindCharge(button)
    if charge then
        part(button.transform, "Points/Text", "Label").text = tostring(charge.point)
        if charge.point == 0 then left, whole = math.max(charge.lastRecoverTime + CHARGE_MS - TimeUtil.GetServerTms(), 1), CHARGE_MS end
    end
    button.time.text = left == 0 and "" or left < 950 and ("%.1f"):format(left / 1000) or tostring(math.ceil(left / 1000))
    if left == 0 and self.battle:isSkillInCd(button.skill) then  -- the global cooldown sweeps by without a number
        left, whole = self.battle:GetGlobalCDEndTime() - TimeUtil.GetServerTms(), GLOBAL_MS
    end
    button.shade.fillAmount = left / whole
    button.icon.color = left > 0 and DIM or BRIGHT
    return left > 0
end

function SkillBar:DrawBuff()
    local buffs = self.buffs:getMasterBuffComponent()
    local buff = buffs and buffs:getBuffCount() > 0 and buffs:getBuffAt(0)
    part(self.root, "Blessing"):SetActive(buff and true or false)
    if buff then part(self.root, "Blessing/Shade", "Image").fillAmount = 1 - (buff.expireTime - TimeUtil.GetServerTms()) / AURA_MS end
    return buff
end

function SkillBar:ShowFallen()
    local hasFallen = EntityAPI.GetMaster() ~= nil and not fighter()
    if hasFallen then
        self:EndAim()
        self.root:Find("Fallen"):SetAsLastSibling()  -- buttons that were aimed have risen above it
    end
    part(self.root, "Fallen"):SetActive(hasFallen)
end

return SkillBar
