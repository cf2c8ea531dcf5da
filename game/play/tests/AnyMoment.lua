-- Fixture: DisplayTest

-- The random player. Anything may happen to anybody at any moment, also to those who are gone. Nothing breaks
-- meanwhile, and once all is over, each figure is again like one that has just come.
--
-- Whatever else can happen to a figure becomes a row of `deeds`: its name, what it does, and what ends it if it
-- lasts. What is compared stands in Facts.lua. To play long, or a failure again:
--
--     HALCYON_SEED=17 HALCYON_ROUNDS=500 halcyon_tests --gtest_filter='AnyMoment*'

-- The line is slow: what the server says comes in its order, but up to 0.3 seconds late.

local random = math.random
local function flip() return random(2) == 1 end
local function one(list) return list[random(#list)] end
local function spot() return Vector3(random() * 8 - 4, 0, random() * 8 - 4) end

-- ---- The line ----

local runFrame, takeBytes = frame, receiveBytes
local line, now, lastArrival = {}, 0, 0

local function later(act)
    lastArrival = math.max(lastArrival, now + random() * 0.3)
    line[#line + 1] = {arrival = lastArrival, act = act}
end
function receiveBytes(id, bytes) later(function() takeBytes(id, bytes) end) end

function frame(seconds, count)
    for _ = 1, count or 1 do
        now = now + (seconds or 0.02)
        while line[1] and line[1].arrival <= now do table.remove(line, 1).act() end
        runFrame(seconds)
    end
end

-- ---- Who plays ----

local BENCH, PLACES, OWN = 100901, 10, 1
local cast, effects = {}, {}

local function object(Kind, row)
    return function(id)
        local entity = spawn(Kind, id)
        entity:setDynamicObjectId(row)
        return entity
    end
end
local function filled(Kind, fill)
    return function(id)
        local entity = spawn(Kind, id)
        fill(entity)
        return entity
    end
end
local function foe(row, isBorn) return function(id) return monster(id, row, isBorn) end end
local kinds = {
    hero, hero, hero, object(DynamicEntity, BENCH), object(DynamicEntity, BENCH), object(DynamicEntity, 100101),
    object(CollectionEntity, 900101), object(CollectionEntity, 100103), object(BuildingNpcEntity, 900101),
    foe(2001), foe(2002), foe(2001, true), foe(2002, true),
    filled(FightPetEntity, function(pet) pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = OWN})) end),
    filled(TrapGameEntity, function(trap) trap.displayComponent:setTrapData(message("AOITrapSummary", {add_show_id = 101})) end),
    filled(TriggerGameEntity, function(area) area.displayComponent:SetAddShowId(102) end),
    filled(BulletGameEntity, function(bullet) bullet:initWithSummary(message("AOIBulletSummary", {creator = OWN, add_show_id = 1})) end),
    filled(ObstacleWallEntity, function(wall) wall:initWithSummary(message("AOICircleWallSummary", {add_show_id = 102})) end),
    filled(MercenaryEntity, function(hired) hired:initWithSummary(message("AOIMercenarySummary", {static_id = 1, creator_id = OWN})) end),
    object(CommonStateNPCEntity, 100902), object(RailwayNpcEntity, 100902), filled(PlotDynamicEntity, function(one) one:setObjectShowId(1) end),
}

-- ---- What happens ----

local function part(name, act)
    return function(entity)
        local component = entity:GetComponent(name)
        if component and not entity.IsRelease then act(component, entity) end
    end
end
-- For the displays that can.
local function display(name, arguments)
    return function(entity)
        local it = entity.displayComponent
        if it[name] then it[name](it, (arguments or function() end)()) end
    end
end
local function figure(act)
    return function(entity)
        local it = entity.displayComponent
        if it.setPlayerModel and not entity.IsRelease then act(it) end
    end
end
local function actor(name, arguments)
    return function(entity)
        local it = not entity.IsRelease and entity.displayComponent:GetActorRoot() and actorOf(entity.displayComponent)
        if it then it[name](it, (arguments or function() end)()) end
    end
end
local function tell(id, name, fields)
    return function(entity)
        if not entity.IsRelease then receive(id, name, fields(entity)) end
    end
end
local function own(act)
    return function(entity)
        if entity.id == OWN and not entity.IsRelease then act(entity) end
    end
end
local function always(value) return function() return value end end
-- For objects whose state is nobody's share.
local function numbered(state)
    return part("NpcStateComponent", function(states, entity)
        if not entity.displayComponent.m_ProgressState then states:SetState(state()) end
    end)
end

local BUFFS = {201, 901, 902, 904, 907, 908, 911, 912, 914, 915, 919, 920, 921, 970}
local work = InteractiveData()
work.interactId = 3

require("Condition2.ConditionFacade2")
ConditionFacade.Init()
local STORY = 1001
local plots, nodes = modules:GetModule("PlotModule"), {}
GraphFacade.timelineGraph:SetNodeStartCallback(function(node) nodes[#nodes + 1] = node end)

-- All that the server knows of a player, again and again.
local function summarize(entity)
    local from, to, neighbor = spot(), spot(), one(cast)
    local bytes = message("AOICreatureDetail", {
        summary = {hp = random(0, 2), max_hp = 2, aoiMoveNotify = {
            id = entity.id, current_pos = {x = from.x, y = from.z}, target_pos = {x = to.x, y = to.z}, is_moving = flip(), speed = 4,
        }},
        mercenary_summary = entity.Type == 13 and {mount_id = random(0, 1)} or nil,
        role_summary = entity.Type ~= 13 and {
            gender = 1, jobId = 100, playerModel = {fashion = {1, random(2, 3)}}, replacementId = random(0, 2), mountId = random(0, 1),
            immobileVehicleId = neighbor.StaticID == BENCH and neighbor.id or 0, immobileVehiclePosition = random(2),
            interactId = one({0, 3}), interactTargetId = neighbor.id,
        } or nil,
    })
    later(function() if not entity.IsRelease then takeBytes(30003, bytes) end end)
end

local deeds = {
    {"goes", tell(30005, "Int64Wrapper", function(entity) return {val = entity.id} end)},
    {"is removed", function(entity) if not entity.IsRelease then entities:RemoveEntity(entity.id) end end},
    {"fades away", function(entity) if entity.PrepareToRemove and entity.StaticID == 900101 then entity:PrepareToRemove() end end},
    {"hit points", function(entity) entity.hpComponent:SetHp(random(0, 2), 2) end, function(entity) entity.hpComponent:SetHp(1, 2) end},
    {"blow", tell(30017, "EmptyEffectNotify", function(entity)
        local blow = message("DamageActionNotify", {current_hp = random(0, 2), val = 1, attacker_id = one(cast).id})
        return {effect = {{target_id = entity.id, type = 0, bin = blow}}}
    end)},
    {"revival", function(entity) entity.hpComponent:Revive() end},
    {"a script's death", function(entity)
        if entity.stateComponent and not entity.IsRelease then entity.stateComponent:ChangeState("DeadState") end
    end, function(entity) entity.hpComponent:Revive() end},
    {"hit", display("OnHit")},
    {"buff", tell(30026, "SkillElementNotify", function(entity)
        local element = one(BUFFS)
        return {target_id = entity.id, elements = {{element_id = element, buff_id = element}}}
    end), part("BuffComponent", function(buffs)
        while buffs:getBuffCount() > 0 do buffs:removeBuff(buffs:getBuffAt(0).id) end
    end)},
    {"end of a buff", tell(30034, "BuffRemoveNotify", function(entity) return {target_id = entity.id, buff_id = one(BUFFS)} end)},
    {"cast", part("ActorSkillComponent", function(_, entity)
        receive(30012, "CastSkillNotify", {caster_id = entity.id, skill_id = 201, stages = {
            {stage = "CastStage", stage_last = random(50, 500), main_show_id = 1, moveCastSpeed = random(0, 2)}}})
    end)},
    {"push", tell(30102, "PosChangeNotify", function(entity)
        local to, other = spot(), one(cast)
        return {entity_id = entity.id, add_show_id = one({913, 914, 929}), speed = 10, target_x = to.x, target_y = to.z, target_id = one({0, other.id})}
    end)},
    {"teleport", tell(30115, "Int64Wrapper", function(entity) return {val = entity.id} end)},
    {"charge", part("ActorSkillComponent", function(_, entity)
        receive(30012, "CastSkillNotify", {caster_id = entity.id, skill_id = 9001, stages = {
            {stage = "FillStage", main_show_id = 901}, {stage = "CastStage", stage_last = 200, main_show_id = 902}}})
    end), part("ActorSkillComponent", function(_, entity) modules:GetModule("BattleModule"):OnSkillInteruptNotify(message("SkillInterruptNotify", {id = entity.id})) end)},
    {"end of a charge", tell(30113, "SkillStageCompleteNotify", function(entity) return {id = entity.id, target_id = one(cast).id} end)},
    {"bullet", tell(30031, "CreateBulletNotify", function(entity)
        return {bullet_id = random(9), add_show_id = one({1, 904, 927}), start_id = entity.id, target_id = one(cast).id, speed = 9, buff_id = 970}
    end)},
    {"mood", tell(30101, "MonsterAiStateNotify", function(entity) return {uid = entity.id, state = random(3)} end),
        function(entity) if not entity.IsRelease then takeBytes(30101, message("MonsterAiStateNotify", {uid = entity.id, state = 1})) end end},
    {"net", tell(41712, "PetCatchNotify", function(entity) return {petUid = entity.id, skillId = 301, timeout = random(0, 1) * (TimeUtil.GetServerTms() + 500)} end)},
    {"summary", part("MountComponent", function(_, entity) summarize(entity) end)},
    {"interrupt", tell(30016, "SkillInterruptNotify", function(entity) return {id = entity.id} end)},

    {"walk", function(entity) entity.moveComponent:MoveToTargetPosition(spot()) end},
    {"halt", function(entity) entity.moveComponent:StopMove() end},
    {"jump", function(entity) entity.moveComponent:TransferToPosition(spot()) end},
    {"path", function(entity) if not entity.IsRelease then EntityAPI.AutoPathToTarget(entity, spot(), function() end, flip()) end end},
    {"stick", own(function() EntityAPI.MasterMove(spot(), true) end), own(function() EntityAPI.MasterStopMove(true) end)},
    {"forbidden", own(function() EntityAPI.ForbidOperation(true) end), own(function() EntityAPI.ForbidOperation(false) end)},
    {"skill's aim", own(function(player) player:ShowIndicator(501) end), own(function(player) player:HideIndicator() end)},
    {"pursuit", own(function()
        local foe = one(cast)
        modules:GetModule("BattleModule"):MoveToCastSkill(101, foe.displayPosition, foe.id)
    end), own(function()
        EntityAPI.StopAutoPath(false)
        modules:GetModule("BattleModule"):OnSkillCastResponse(0, nil)
    end)},
    {"server's move", function(entity)
        local to = spot()
        if not entity.IsRelease then receiveBytes(30009, moveNotify(to.x, to.z, {id = entity.id, is_moving = flip(), target_pos = {x = to.z, y = to.x}})) end
    end},

    {"seat", part("RideComponent", function(ride)
        for _, other in pairs(cast) do
            if other.StaticID == BENCH and not other.IsRelease then ride:UpdateState(other.id, random(2), flip()) end
        end
    end), part("RideComponent", function(ride) ride:GetOff() end)},
    {"getting off", part("RideComponent", function(ride) ride:GetOff() end)},
    {"mount", part("MountComponent", function(mount) mount:UpdateMount(random(0, 1)) end), part("MountComponent", function(mount) mount:UpdateMount(0) end)},
    {"work", part("ActorInteractableComponent", function(worker) worker:StartInteract(work) end), part("ActorInteractableComponent", function(worker) worker:StopInteract() end)},
    {"rest from work", part("ActorInteractableComponent", function(worker) worker:StopInteract() end)},

    {"dress", figure(function(it) dress(it, {1, random(2, 3)}, random(0, 2)) end), figure(function(it) dress(it, {1, 2}) end)},
    {"other shape", function(entity) if entity.StaticID == BENCH then entity.displayComponent:SetNpcShowId(5) end end},
    {"aim", display("AimAt", function() return Vector2(random() - 0.5, 1), flip() end), display("StopAim")},
    {"end of aim", display("StopAim")},
    {"idle later", display("gotoIdleAfter", random)},
    {"in view", display("SetIsInAOI", flip), display("SetIsInAOI", always(true))},
    {"in the story", display("SetVisibleByPlot", flip), display("SetVisibleByPlot", always(true))},
    {"story", own(function() plots:PlayPlot(STORY, flip(), function() end) end), function() plots:StopPlot(flip()) end},
    {"next step of the story", function()  -- its player answers, or something cuts it short
        for _, node in ipairs(nodes) do
            if node.isPlaying and node.nodeVo and node.nodeVo.nodeName ~= "ParallelGraphNode" then node:stop() end
        end
    end},
    {"part of a story", part("PlotStateComponent", function(story) story:PlayAnimation(one({"run", "idle"}), flip()) end), part("PlotStateComponent", function(story) story:Clear() end)},
    {"pause", actor("PauseAnimation"), actor("ContinueAnimation")},
    {"script's size", actor("SetScale", always(Vector3(2, 2, 2))), function(entity)
        local it = not entity.IsRelease and entity.displayComponent:GetActorRoot() and actorOf(entity.displayComponent)
        if it then it:SetScale(Vector3(1, 1, 1) * entity.displayComponent.actorScale) end
    end},
    {"fading", actor("SetRendererAlpha", random), actor("SetRendererAlpha", always(1))},
    {"blink", display("playWhiteBlink")},
    {"turn", display("ChangeFaceTo", spot)},
    {"capture", display("CapturingSuccess")},
    {"progress", display("SetCollectionProgress", random), display("SetCollectionProgress", always(0))},
    {"state", numbered(function() return random(0, 2) end), numbered(always(0))},
    {"status", display("ChangeStatus", function() return random(0, 3) end), display("ChangeStatus", always(0))},

    {"bubble", function(entity) EntityAPI.ShowBubble(entity.id, 1, "Good morning", 0.5) end},
    {"emotion", function(entity) EntityAPI.PlayEmotion(entity.id, random(2), 0, 0.3) end},
    {"effect", function(entity)
        effects[#effects + 1] = EntityAPI.PlayEffect(entity, "Effect/" .. one({"ElementEffect/Burning", "CommonEffect/Splash"}) .. ".prefab", true)
    end},
    {"line", function(entity)
        EffectResFacade.CreateLineEffectAsync("Effect/ElementEffect/Tether.prefab", true):SetEndPoint(entity, one(cast), spot(), spot())
    end},
    {"effect moves", function(entity) if #effects > 0 then one(effects):hangEffect(entity.displayComponent, nil, flip()) end end},
    {"effect ends", function() if #effects > 0 then table.remove(effects, random(#effects)):Release() end end},
    {"time", function() frame(0.1, random(20)) end},
}

-- ---- The play ----

local lastId, kindOf, story = OWN, {}, {}

local function appear(place)
    local kind = place == OWN and hero or one(kinds)
    if place ~= OWN then lastId = lastId + 1 end
    cast[place] = kind(place == OWN and OWN or lastId)
    kindOf[cast[place].id] = place == OWN and OWN or kind
    if random(4) > 1 then shown(cast[place]) end
    story[#story + 1] = cast[place].id .. " comes"
end

local function play(steps)
    for _ = 1, steps do
        local place = random(PLACES)
        local entity = cast[place]
        if entity.IsRelease and random(3) == 1 then
            appear(place)
        else
            local deed = one(deeds)
            story[#story + 1] = entity.id .. " " .. deed[1]
            deed[2](entity)
            if flip() then frame(random() * 0.1) end
        end
    end
end

-- All that lasts ends, in any order.
local function settle()
    frame(0.1, 4)  -- the line is empty
    for _, entity in pairs(cast) do
        local first = random(#deeds)
        for i = 1, #deeds do
            local finish = deeds[(first + i) % #deeds + 1][3]
            if finish and not entity.IsRelease then finish(entity) end
            if random(20) == 1 then frame() end
        end
    end
    frame(0.1, 50)
end

local function fresh(kind, id)
    cast = {kind(id)}
    shown(cast[1])
    settle()
    local found = facts(cast[1])
    entities:RemoveEntity(id)
    return found
end

local function newLevel()
    local isLoaded
    ResFacade.LoadSceneAsync("1001", nil, function() isLoaded = true end)
    await(function() return isLoaded end)
end

function AllComeToRest()
    SettingFacade.SetOtherPlayerEffectState(true)
    local wanted = {[OWN] = fresh(hero, OWN)}
    for _, kind in ipairs(kinds) do
        lastId = lastId + 1
        wanted[kind] = wanted[kind] or fresh(kind, lastId)
    end
    local first = tonumber(os.getenv("HALCYON_SEED") or 17)
    for seed = first, first + tonumber(os.getenv("HALCYON_ROUNDS") or 20) - 1 do
        math.randomseed(seed)
        story = {}
        for place = 1, PLACES do appear(place) end
        play(200)
        settle()
        for _, entity in pairs(cast) do
            local isThere = not entity.IsRelease and not entity.displayComponent.IsRelease
            local found = isThere and differences({facts(entity)}, {wanted[kindOf[entity.id]]})
            if found then
                error(("seed %d: %s %d\n%s, after\n%s"):format(seed, entity, entity.id, found, table.concat(story, ", ", #story - 40)))
            end
        end
        if seed % 4 == 0 then
            newLevel()
            play(50)  -- those whom the last one left behind
        end
        entities:RemoveAllActor()
        cast, effects = {}, {}
    end
    GlobalEventListener.DispatchEvent(GlobalEventDefine.On_Leave_Scene)  -- takes the markers of a path along
    -- Not every model has every animation, nor every stage of a cast an early end; no server answers, and there are no windows.
    -- But a baked model is never asked for what it lacks.
    for line in logged():gmatch("[^\n]+") do
        assert(line:find("animation") and not line:find("Can't find") or line:find("找不到动画") or line:find("无法被打断") or line:find("ServerBusy") or line:find("UI_ClickNode"), line)
    end
end
