-- Entities in the real client, without a server: they walk, jump, die and rise, and nothing stays of them.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Cast = dofile(Harness.folder .. "/support/Cast.lua")

Cast.OpenMeadow()
Cast.LookAt(0, 0, 4)

local told = {}
local Bow = Class("Bow")
package.loaded["Game.ActorState.Bow"] = Bow
function Bow:OnStateEnter()
    told[#told + 1] = self.m_Param
    self.CallLater(0.2, function() self.ChangeState("IdleState") end)
end
function Bow:OnStateExit() told[#told + 1] = self.m_Entity.Name end

local entities = ModuleFacade.entityModule
local function addRole(role, name, x, gender, fashion)
    role:initRoleSummary(Cast.Message("AOIRoleSummary",
        {name = name, level = 1, jobId = 100, gender = gender, replacementId = -1, playerModel = {fashion = fashion}}))
    role.moveComponent:InitMoveData(Cast.Message("AOIMoveNotify",
        {current_pos = {x = x, y = 0}, dir = {x = 1, y = -1}, speed = 4}))
    role.hpComponent:SetHp(10, 10)
    entities:AddEntity(role)
    return role
end
local own = addRole(PlayerRoleEntity(1), "Wren", 0, 2, {1, 3, 5})
local other = addRole(RoleEntity(2), "Robin", -2, 1, {1, 2})
local mira = DynamicEntity(100101)
mira:initWithConfig(100101)
entities:AddEntity(mira)
assert(EntityAPI.GetNpcByStaticId(100101) == mira and EntityAPI.GetMaster() == own)

other.stateComponent.m_StateMachine:RegisterState("Bow", ActorLuaState(other))
other.stateComponent:ChangeState("Bow", "deep")
Steps.Until("the end of the bow", function() return other.stateComponent:IsIdle() end)
assert(table.concat(told, " ") == "deep Robin")

local function all(action) for _, entity in ipairs({other, mira}) do action(entity, entity.moveComponent) end end
all(function(entity) EntityAPI.StartMove(entity, Vector3(-2, 0, -1)) end)
Steps.Frames(14)
Steps.Shot("walking")
all(function(_, move) Steps.Until("the end of the walk", function() return not move.IsMoving end) end)
assert(other.displayPosition == Vector3(-4, 0, -1) and mira.displayPosition == Vector3(1, 0, 1))

all(function(entity, move)
    move:TransferToPosition(entity.displayPosition + Vector3(1.5, 0, -1))
    entity.hpComponent.Hp = 0
    assert(entity.stateComponent:IsDead() and not EntityAPI.CanMove(entity))
end)
Steps.Frames(50)
Steps.Shot("dead")

all(function(entity)
    entity.hpComponent.Hp = 10
    entity.hpComponent:Revive()
    assert(entity.stateComponent:IsIdle() and EntityAPI.CanMove(entity))
end)
other:UpdateBaseLevel(2)
Steps.Frames(20)
Steps.Shot("revived")

-- A component does not hold its entity, and so shows when that has gone.
local witnesses = {own.hpComponent, other.hpComponent, mira.hpComponent}
other.stateComponent:ChangeState("Bow", "last")
entities:RemoveAllActor()
assert(own.IsRelease and not EntityAPI.GetMaster() and #entities:GetEntityList() == 0)
own, other, mira = nil
for _, witness in ipairs(witnesses) do
    Steps.Until("the entity to go", function()
        collectgarbage()
        return witness.gameEntity == nil
    end)
end
Harness.Quit(0)
