-- Entities made by hand in the meadow, without a server. There is no own player, so each is put into view.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local protobuf = require("protobuf")

local Cast = {}
local lastId = 1

function Cast.Message(name, fields) return protobuf.encode("scene." .. name, fields) end

function Cast.OpenMeadow()
    XUIManager.CloseAllWindow(false)
    local isLoaded
    ResFacade.LoadSceneAsync("1001", nil, function() isLoaded = true end)
    Steps.Until("the meadow", function() return isLoaded end)
    PathFindingManager.Instance:InitManager()
    PathFindingManager.Instance:InitAstarData(1001)
end

function Cast.LookAt(x, z, viewSize)
    CameraManager.Instance:ChangeViewSize(viewSize)
    CameraManager.Instance:LookAtNow(Vector3(x, 0, z))
end

-- `fill` gives it its summary.
function Cast.Spawn(Kind, x, z, fill)
    lastId = lastId + 1
    local entity = Kind(lastId)
    entity.moveComponent:InitMoveData(Cast.Message("AOIMoveNotify", {current_pos = {x = x, y = z}, speed = 1}))
    fill(entity)
    ModuleFacade.entityModule:AddEntity(entity)
    entity.aoiComponent:OnTargetEnterAOI(entity)
    return entity
end

function Cast.Hero(sex, x, z, replacementId, Kind)
    local look = {fashion = sex == 1 and {1, 2} or {1, 3, 5}, weapon = 3003}
    return Cast.Spawn(Kind or RoleEntity, x, z, function(hero)
        hero.hpComponent:SetHp(100, 100)
        hero:initRoleSummary(Cast.Message("AOIRoleSummary", {
            name = sex == 1 and "Robin" or "Wren", gender = sex, jobId = 100, playerModel = look, replacementId = replacementId,
        }))
    end)
end

function Cast.Monster(row, x, z)
    return Cast.Spawn(MonsterEntity, x, z, function(monster)
        monster.hpComponent:SetHp(100, 100)
        monster:initMonsterSummary(Cast.Message("AOINpcSummary", {static_id = row, level = 3}))
    end)
end

function Cast.AwaitModels(entities)
    for _, entity in ipairs(entities) do
        Steps.Until("a model", function() return entity.displayComponent:GetActorRoot().object:GetComponent("Actor"):getAvatarObject() end)
    end
end

return Cast
