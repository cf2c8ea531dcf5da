-- What the player does in a scene: goes to what is tapped, talks, gathers, hires, passes through gates, flies.

local Guide = require("Game.Guide")
local Line = require("Net.Line")

local TALK, PASS, GATHER = 1, 3, 6  -- answer functions
local BALLOONS = {[100202] = true, [100203] = true}  -- among the gates
-- What the button says, and its picture.
local OFFERS = {[TALK] = {"travel_talk", "Talk"}, [PASS] = {"travel_fly", "Balloon"}, [GATHER] = {"travel_gather", "Berries"}}
local HIRE = {"mercenary_hire", "Sword"}
local ANSWER_SECONDS = 5
local MEADOW = 1  -- the scene group of Mira, who opens the one way that is closed
-- The button leads from each of these scene groups into the other.
local WAYS = {
    {text = "travel_wood", icon = "Wood", group = 2, place = Vector3(-18, 0, 1)},
    {text = "travel_meadow", icon = "Meadow", group = MEADOW, place = Vector3(0, 0, 0)},
}

local UI_Travel = Class("UI_Travel")

local function rowOf(object) return ConfigFacade.getTables.SceneDynamicObjectCTable:getByID(object.StaticID) end

local function ask(object, answer)
    local request = {dynamicObjectId = object.StaticID, funType = answer.id, funId = answer.count}
    Line.Request(MessageId.ClientTriggerObjectFunRequest, "scene.TriggerObjectFunRequest", request)
end

local function talk(npc, answer)
    local id = npc.id
    ModuleFacade.GetModule("SelectorModule"):Clear()  -- somebody else's plate would lie over the answer
    EntityAPI.ChangeFaceToEntity(EntityAPI.GetMaster(), id)
    Line.Request(MessageId.ClientNpcTalkRequest, "scene.NpcTalkRequest", {talkId = answer.count, npcUid = id}, function(errorId)
        if errorId ~= 0 then return end
        Guide.Tick("talk")
        EntityAPI.ShowBubble(id, 1, LangFacade.GetLang("talk_" .. answer.count), ANSWER_SECONDS)
    end)
end

local function pass(gate, answer)
    local function enter() ask(gate, answer) end
    if not BALLOONS[gate.id] then return enter() end
    EntityAPI.PlayTakeHotBalloon(gate.id, enter)
end

local function hire(fighter)
    local name = fighter.Name
    local request = {item = {{staticId = fighter.StaticID}}}
    Line.Request(MessageId.HireMercenaryRequest, "scene.HireMercenaryRequest", request, function(errorId)
        if errorId == 0 then XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetFormatLang("mercenary_hired", {name})) end
    end)
end

-- Into a gate; up to anything else.
local function goTo(object)
    local row, place = rowOf(object), object.displayPosition
    if row.Type ~= SceneDynamicObjectType.Portal then
        local away = EntityAPI.GetMaster().displayPosition - place
        local reach = row.AnswerRadius > 0 and row.AnswerRadius or 1.5
        place = place + away:Normalized() * math.min(away:Length(), reach - 0.15)
    end
    EntityAPI.AutoMove(place, 0)
end

function UI_Travel:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
end

function UI_Travel:InitWindow(window)
    self.window, self.act = window, window:GetUI("Act")
    self.triggers, self.paths = ModuleFacade.GetModule("InteractiveModule"), ModuleFacade.GetModule("AutoPathModule")
    self.act:SetClickCallback(function() self:Act() end)
    window:GetUI("Way"):SetClickCallback(function() EntityAPI.AutoMove(self.way.group, self.way.place, 0) end)

    self.onObject = function(object)
        self.isTapTaken = true
        goTo(object)
    end
    self.onTap = function(tap) self:WalkToTap(tap) end
    self.onTrigger = function(object) self:Offer(object) end
    self.onBusy = function() self:Offer(nil) end
    self.onFree = function() self:Offer(self.triggers:GetCurrentTrigger()) end
    self.onSelect = function() self:ShowOffer() end
    self.onPathEnd = function(code)
        if code ~= AutoPathCode.NotFind then return end
        local isNearMira = WorldManager.Instance:GetSceneGroupId() == MEADOW
        XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang(isNearMira and "travel_ask_mira" or "travel_no_way"))
    end
end

function UI_Travel:Listen(change)
    self.triggers[change](self.triggers, InteractiveEventDefine.On_Entity_Interactive, self.onTrigger)
    self.triggers[change](self.triggers, InteractiveEventDefine.On_Interact_Start, self.onBusy)
    self.triggers[change](self.triggers, InteractiveEventDefine.On_Interrupt_Interact, self.onFree)
    self.paths[change](self.paths, AutoPathEventDefine.On_Auto_Path_Finished, self.onPathEnd)
end

function UI_Travel:OnOpenWindow()
    self:Listen("addListener")
    GlobalEventListener.AddListener(GlobalEventDefine.On_Select_Dynamic_Entity, self.onObject)
    GlobalEventListener.AddListener(SelectorEventDefine.On_Select_Entity, self.onSelect)
    GameInputManager.Instance:RemoveSimpleTapListener(self.onTap)  -- a line that comes back opens it once more
    GameInputManager.Instance:AddSimpleTapListener(self.onTap)
    for id in pairs(BALLOONS) do
        local balloon = EntityAPI.GetEntity(id)  -- which takes only who asks for it, also who has just arrived
        if balloon then balloon.rangeTriggerComponent.CanResponseOnEnter = true end
    end
    self.way = WAYS[WorldManager.Instance:GetSceneGroupId()]
    self.window:GetUI("Way").object:SetActive(self.way ~= nil)
    if self.way then self:Dress("Way", self.way.text, self.way.icon) end
    self:Offer(self.triggers:GetCurrentTrigger())
end

function UI_Travel:OnCloseWindow()
    self:Listen("removeListener")
    GlobalEventListener.RemoveListener(GlobalEventDefine.On_Select_Dynamic_Entity, self.onObject)
    GlobalEventListener.RemoveListener(SelectorEventDefine.On_Select_Entity, self.onSelect)
    GameInputManager.Instance:RemoveSimpleTapListener(self.onTap)
end

-- What the tap has hit was told or selected before this is called.
function UI_Travel:WalkToTap(tap)
    local isTaken, selected = self.isTapTaken, ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
    self.isTapTaken = false
    if isTaken or not EntityAPI.GetMaster() then return end
    if selected then return selected.Type == GameEntityType.CollectionEntity and goTo(selected) end
    local point = CameraManager.Instance:GetCamera():ScreenToWorldPoint(Vector3(tap.position.x, tap.position.y, 0))
    EntityAPI.AutoMove(Vector3(point.x, 0, point.z), 0)
end

function UI_Travel:Dress(button, text, icon)
    local transform = self.window:GetUI(button).transform
    transform:Find("Text").object:GetComponent("XStaticText").languageId = text
    transform:Find("Icon").object:GetComponent("Image").sprite = ResFacade.LoadSpriteByPath("UI/Icon/" .. icon .. ".png")
end

-- Whoever is tapped and serves nobody.
function UI_Travel:FindHireling()
    local selected = ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
    return selected and selected.Type == GameEntityType.MercenaryEntity and selected.MasterId == 0 and selected
end

-- A gate is passed at once, and so is a balloon by an auto path that has come to it and waits.
function UI_Travel:Offer(object)
    local isBuilding = object and (object.Type == GameEntityType.YardBuildingEntity or object.Type == GameEntityType.HomeBuildingEntity)
    local row = object and not isBuilding and rowOf(object)  -- those speak through their bubbles
    local answer = row and #row.AnswerFunction > 0 and row.AnswerFunction[0]
    local isPassed = answer and row.Type == SceneDynamicObjectType.Portal and (not BALLOONS[object.id] or self.paths.IsAutoPath)
    self.offer = answer and not isPassed and (OFFERS[answer.id] or OFFERS[TALK]) or nil
    if isPassed then pass(object, answer) end
    self:ShowOffer()
end

function UI_Travel:ShowOffer()
    local offer = self:FindHireling() and HIRE or self.offer
    self.act.object:SetActive(offer ~= nil)
    if offer then self:Dress("Act", table.unpack(offer)) end
end

function UI_Travel:Act()
    local hireling, object = self:FindHireling(), self.triggers:GetCurrentTrigger()
    if hireling then return hire(hireling) end
    local answer = rowOf(object).AnswerFunction[0]
    if answer.id == PASS then
        pass(object, answer)
    elseif answer.id == TALK then
        talk(object, answer)
    elseif answer.id == GATHER and not EntityAPI.IsCanNpcCollect(object.id) then
        XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetLang("error_picked"))
    else
        ask(object, answer)
    end
end

return UI_Travel
