-- Fixture: DisplayTest

-- Entities are removed, hidden, restyled and left behind by their level while they load, die, ride, sit and
-- speak. Steps go to those that are gone, too.

function IsSafe()
    math.randomseed(17)
    local random, PLACES = math.random, 10
    local function flip() return random(2) == 1 end
    local function spot() return Vector3(random() * 8 - 4, 0, random() * 8 - 4) end
    local function object(Kind, row)
        return function(id)
            local entity = spawn(Kind, id)
            entity:setDynamicObjectId(row)
            return entity
        end
    end
    local function skill(Kind, fill)
        return function(id)
            local entity = spawn(Kind, id)
            fill(entity)
            return entity
        end
    end
    local BENCH = 100901
    local makers = {
        hero, hero, hero, object(DynamicEntity, BENCH), object(DynamicEntity, BENCH), object(DynamicEntity, 100101),
        object(CollectionEntity, 900101), object(CollectionEntity, 100103), object(BuildingNpcEntity, 900101),
        function(id) return monster(id, 2000 + random(2), flip()) end,
        skill(FightPetEntity, function(pet) pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = 1})) end),
        skill(TrapGameEntity, function(trap) trap.displayComponent:setTrapData(message("AOITrapSummary", {add_show_id = 101})) end),
        skill(TriggerGameEntity, function(area) area.displayComponent:SetAddShowId(102) end),
    }
    local cast, effects, seated = {}, {}, 0
    local function anybody() return cast[random(PLACES)] end
    -- For the displays that can.
    local function on(name, arguments)
        return function(_, display)
            if display[name] then display[name](display, arguments()) end
        end
    end
    local function nothing() end

    local steps = {
        function(entity) if not entity.IsRelease then entities:RemoveEntity(entity.id) end end,
        function(entity) if entity.PrepareToRemove and entity.StaticID == 900101 then entity:PrepareToRemove() end end,
        function(entity) entity.hpComponent:SetHp(random(0, 2), 2) end,
        function(entity) entity.hpComponent:Revive() end,
        function(entity) entity.moveComponent:MoveToTargetPosition(spot()) end,
        function(entity) if entity.buffComponent and not entity.IsRelease then buff(entity, ({904, 907, 908, 911})[random(4)]) end end,
        function(entity) EntityAPI.ShowBubble(entity.id, 1, "Good morning", 0.5) end,
        function(entity) EntityAPI.PlayEmotion(entity.id, random(2), 0, 0.3) end,
        function(entity)
            local ride = entity:GetComponent("RideComponent")
            for _, other in ipairs(ride and cast or {}) do
                if other.StaticID == BENCH and not other.IsRelease then ride:UpdateState(other.id, random(2), flip()) end
            end
            if ride and ride:IsRide() then seated = seated + 1 end
        end,
        function(entity) if entity:GetComponent("RideComponent") then entity:GetComponent("RideComponent"):GetOff() end end,
        function(_, display) if display.setPlayerModel then dress(display, {1, random(2, 3)}, random(0, 2)) end end,
        function(entity, display) if entity.StaticID == BENCH then display:SetNpcShowId(5) end end,
        function(entity)
            local name = ({"ElementEffect/Burning", "CommonEffect/Splash"})[random(2)]
            effects[#effects + 1] = EntityAPI.PlayEffect(entity, "Effect/" .. name .. ".prefab", true)
        end,
        function(entity) EffectResFacade.CreateLineEffectAsync("Effect/ElementEffect/Tether.prefab", true):SetEndPoint(entity, anybody(), spot(), spot()) end,
        function(_, display) if #effects > 0 then effects[random(#effects)]:hangEffect(display, nil, flip()) end end,
        function() if #effects > 0 then table.remove(effects, random(#effects)):Release() end end,
        function(_, display) if display.setPlayerModel then display:MountOn(1) end end,
        on("MountOff", nothing), on("OnHit", nothing), on("CapturingSuccess", nothing), on("StopAim", nothing),
        on("SetIsInAOI", function() return true end), on("SetVisibleByPlot", function() return random(3) > 1 end),
        on("AimAt", function() return Vector2(random() - 0.5, 1), flip() end), on("gotoIdleAfter", random),
        on("SetCollectionProgress", random), on("ChangeStatus", function() return random(0, 3) end),
        function() frame(random() * 0.2) end, function() frame(0.02, 2) end,
    }

    local lastId, levels = 1, 0
    for step = 1, 4000 do
        local place = step <= PLACES and step or random(PLACES)
        if not cast[place] or cast[place].IsRelease and random(3) == 1 then
            lastId = lastId + 1
            cast[place] = makers[random(#makers)](lastId)
            if random(4) > 1 then shown(cast[place]) end
        elseif step % 701 == 0 then
            local isLoaded
            ResFacade.LoadSceneAsync("1001", nil, function() isLoaded = true end)
            await(function() return isLoaded end)
            levels = levels + 1
        else
            steps[random(#steps)](cast[place], cast[place].displayComponent)
        end
    end
    assert(seated > 0 and levels > 0)
    entities:RemoveAllActor()
    -- Not every model has every animation.
    for line in logged():gmatch("[^\n]+") do assert(line:find("animation") or line:find("找不到动画"), line) end
end
