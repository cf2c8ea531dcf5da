-- What all tests of DisplayTest have, beside that of PlayTest, Facts.lua and taken(): the pools that miss objects.

SettingFacade.SetOtherPlayerModelShowState(true)
SettingFacade.SetOtherPlayerPetState(true)

-- For what loads, in steps so short that nothing else happens.
function await(condition)
    for _ = 1, 100000 do if condition() then return end frame(0.001) end
    error("waited in vain", 2)
end

function shown(entity)
    entity.displayComponent:SetIsInAOI(true)
    return entity.displayComponent
end

function loaded(entity)
    local display = shown(entity)
    await(function() return modelOf(display) end)
    return display
end

function dress(display, fashion, replacement, weapon)
    display:setPlayerModel(replacement or 0, require("protobuf").encode("data.PlayerModel", {fashion = fashion, weapon = weapon}), 1, true)
end

function hero(id, x, z)
    local entity = spawn(id == 1 and PlayerRoleEntity or RoleEntity, id, x, z)
    entity:initRoleSummary(message("AOIRoleSummary", {gender = 1, jobId = 100, playerModel = {fashion = {1, 2}}}))
    return entity
end

function monster(id, row, isBorn)
    local entity = spawn(MonsterEntity, id)
    entity.IsBorn = isBorn or false
    entity:initMonsterSummary(message("AOINpcSummary", {static_id = row}))
    return entity
end

function buff(entity, element) return entity.buffComponent:addBuff(message("SkillElement", {buff_id = element, element_id = element})) end

function size(display) return actorOf(display):getAvatarTf().localScale.x end

-- What is painted over the values of the model's materials; 0 where nothing is.
function painted(display, property)
    local block = PropertyBlock()
    display:GetComponentOnModel("SkeletonRenderer"):GetPropertyBlock(block)
    return block:GetFloat(property)
end

function near1(got, wanted) assert(math.abs(got - wanted) < 0.002, got) end

-- A scene object of that row, in view. Its id is the row's, unless there are two.
function object(row, id)
    local entity = DynamicEntity(id or row)
    watch(entity)
    entity:initWithConfig(row)
    entities:AddEntity(entity)
    shown(entity)
    return entity
end

-- What shows in a container of the HUD: all its texts, how many things, and the first of them.
function floating(name)
    local texts, things = {}, {}
    local function visit(node, depth)
        if not node.object.activeSelf or node.localScale.x == 0 then return end
        if depth == 1 then things[#things + 1] = node end
        local label = node.object:GetComponent("TextGraphic")
        texts[#texts + 1] = label and label.text or nil
        for i = 0, node.childCount - 1 do visit(node:GetChild(i), depth + 1) end
    end
    visit(SceneObject.Find("Hud/" .. name).transform, 0)
    return table.concat(texts, " "), #things, things[1]
end
