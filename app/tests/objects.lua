-- Scene objects at work, and all that floats over heads. Leaves pictures in the data folder.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Cast = dofile(Harness.folder .. "/support/Cast.lua")

Cast.OpenMeadow()
local entities = ModuleFacade.entityModule
local function playing(entity) return entity.displayComponent:GetCurrentAnimName() end

local function object(row)
    return Cast.Spawn(DynamicEntity, 0, 0, function(entity) entity:initWithConfig(row) end)
end
local function ownPlayer(x, z)
    local player = Cast.Hero(1, x, z, nil, PlayerRoleEntity)
    entities:SetMasterId(player.id)
    return player
end

---- Two on a bench, and a thicket between two states

Cast.LookAt(0.5, -2.4, 3)
local bench = object(100901)
local riders = {Cast.Hero(1, -2, -4), Cast.Hero(2, -1, -4)}
local thicket = Cast.Spawn(CommonStateNPCEntity, 3, -3, function(entity)
    entity:initWithSummary(Cast.Message("AOICommonStateSummary", {dynamic_object_id = 100902, state = 1}))
end)
riders[1]:GetComponent("RideComponent"):GetOn(bench, 1, true)  -- before either has a model
Cast.AwaitModels({bench, thicket, table.unpack(riders)})
assert(riders[1].displayComponent:GetActorRoot().parent.object.name == "Seat1")
riders[2]:GetComponent("RideComponent"):GetOn(bench, 2, false)
Steps.Until("the swinging", function() return playing(riders[1]) == "swing" and playing(riders[2]) == "swing" end)
local states = thicket:GetComponent("NpcStateComponent")
states:SetState(0)
Steps.Frames(22)
Steps.Shot("seated")
assert(states.IsChangeSatete)
Steps.Until("the state", function() return not states.IsChangeSatete end)
entities:RemoveAllActor()

---- Fishing, until it bites

Cast.LookAt(-6, 4.8, 3)
local angler = Cast.Hero(2, -7.3, 5.15)
Cast.AwaitModels({angler})
local fishing = InteractiveData()
fishing.interactId, fishing.startTime = 1, TimeUtil.GetServerTms()
angler.stateComponent:ChangeState("FishingState", fishing)
Steps.Frames(30)
Steps.Shot("fishing")
TimeUtil.UpdateServerTime(fishing.startTime + 9001)
Steps.Frames(14)
assert(playing(angler) == "fish_fast")
Steps.Shot("bite")
entities:RemoveAllActor()

---- Titles, icons and bubbles, at the game's own distance

local player = ownPlayer(0, 0)
Cast.LookAt(1, 0, 6)
local mira, friend, fallen = object(100101), Cast.Hero(2, -3.5, 0.5), Cast.Hero(1, -6.5, -3)
local monster, whole = Cast.Monster(2002, 5, -3.5), Cast.Monster(2001, 7.8, -2.2)
local pet = Cast.Spawn(FightPetEntity, -3, -3.2, function(entity)
    entity.hpComponent:SetHp(80, 100)
    entity:initWithSummary(Cast.Message("AOIPetSummary", {static_id = 1, level = 2, master_id = player.id, master_name = "Robin"}))
end)
Cast.AwaitModels({player, mira, friend, fallen, monster, whole, pet})
fallen.hpComponent.Hp = 0
EntityAPI.ShowHeadUI(mira, HeadTopIconType.Task, "UI/Prefab/worldUI/UI_TaskIcon.prefab")
for name, language in pairs({english = 3, chinese = 1}) do
    require("Setting.Settings").Set("Language", language)
    for _, hurt in ipairs({monster, player}) do hurt.hpComponent.Hp = 100 end
    EntityAPI.ShowBubble(mira.id, 1, LangFacade.GetLang("bubble_mira_hello"), 0, mira.Name, true, 30)
    EntityAPI.ShowBubble(friend.id, 1, LangFacade.GetLang("bubble_mira_bye"), 0, "", false, 0)
    assert(EntityAPI.IsBubbleOutput(mira.id))
    Steps.Frames(80)
    assert(not EntityAPI.IsBubbleOutput(mira.id))
    monster.hpComponent.Hp, player.hpComponent.Hp = 55, 70
    Steps.Shot("titles-" .. name)
end

-- A tap on the icon of the fallen one asks for its revival.
local asked
GlobalEventListener.AddListener(GlobalEventDefine.On_Revive_Interaction, function(entity) asked = entity end)
local icon = fallen.displayComponent:GetBonePosition(BoneEnum.OverHead_Static, false) + Vector3(0, 0, 0.45)
local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(icon)
Harness.Tap(point.x, point.y)
Steps.Frames()
assert(asked == fallen)
entities:RemoveAllActor()

Harness.Quit(0)
