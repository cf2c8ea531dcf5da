-- Fixture: PlayTest

function EveryValueBelowOneIsADeath()
    local own, other = spawn(PlayerRoleEntity, 1), spawn(RoleEntity, 2)
    hear(301, 302, 304, 305, 307)
    own.hpComponent:setHpChangeCallback(function() tell(own.hpComponent.MaxHp) error("on purpose") end)
    own.hpComponent:SetHp(100, 200)
    own.hpComponent:SetSp(1, 2)
    own.hpComponent.Hp = 0
    own.hpComponent.Hp = -5
    same(told(), "200 301 302 200 301 304 200 301 304")
    assert(logged():find("on purpose") and own.stateComponent:IsDead())
    other.hpComponent.Hp = 0
    own.hpComponent:Revive()
    other.hpComponent:Revive()
    same(told(), "305 307")
    assert(own.stateComponent:IsIdle())
    local stateless = spawn(GameEntity, 3).hpComponent
    for _, raise in ipairs({{function() stateless.Hp = 5 end, ""}, {function() stateless:Revive() end, "307"}}) do
        stateless.Hp = 0
        raise[1]()
        same(told(), raise[2])
    end
end

function WhomAScriptFellsIsDeadUntilItRaisesHim()
    local npc = spawn(DynamicEntity, 2)
    npc:setDynamicObjectId(100101)
    local states = npc.stateComponent
    for _, raise in ipairs({function() states:ChangeState("IdleState") end, function() npc.hpComponent:Revive() end}) do
        states:ChangeState("DeadState")
        assert(states:IsDead() and not states:IsStateCanMove() and not EntityAPI.CanMove(npc))
        raise()
        assert(states:IsIdle() and not states:IsDead() and EntityAPI.CanMove(npc))
    end
end

function BuffsRaiseTheirFlags()
    local buffs = spawn(RoleEntity, 2).buffComponent
    local function flags()
        for _, flag in ipairs({"isForbidMove", "isForbidSkill", "isFreeze", "isHitFly", "isStealth", "isConfusion", "isImprison", "isBlackScreen"}) do
            if buffs[flag] then tell(flag) end
        end
        return told()
    end
    for element, wanted in pairs({
        [901] = "isForbidMove", [902] = "isForbidSkill", [904] = "isStealth", [907] = "isFreeze", [919] = "isImprison",
        [908] = "isForbidMove isForbidSkill isHitFly", [920] = "isConfusion", [921] = "isBlackScreen", [911] = "",
    }) do
        local buff = buffs:addBuff(message("SkillElement", {buff_id = 7, element_id = element}))
        same(flags(), wanted)
        buff:Complete()
        frame()
        assert(flags() == "" and buffs:getBuffCount() == 0)
    end
end

function TheStoreRefreshesAndPassesOverBuffsWithoutRows()
    local buffs = spawn(RoleEntity, 2).buffComponent
    local function add(id, element, layer)
        return buffs:addBuff(message("SkillElement", {buff_id = id, element_id = element, layer = layer, buff_source_id = 9}))
    end
    buffs:setBuffChangeCallback(function(type, layer) tell(type .. "x" .. layer) end)
    add(1, 555, 1)
    assert(logged():find("555"))
    local first = add(2, 911, 1)
    add(3, 912, 1)
    assert(add(2, 911, 3) == first and buffs:getBuffAt(1) == first and buffs:getBuffCount() == 3)
    assert(buffs.volumeBigBuffId == 3 and buffs:getBuffVolume() == 2)
    assert(buffs:hasBuffByType(40011, 9) and not buffs:hasBuffByType(40011, 8) and not buffs:hasBuffByType(0))
    assert(buffs:GetBuffByGroupId(912).id == 3 and not buffs:getBuffContinueAnimation())
    assert(buffs:removeBuff(3).owner == nil and not buffs:removeBuff(3))
    same(buffs:getBuffVolume(), 1.5)
    same(told(), "0x1 40011x1 40011x1 40011x3 40011x0")

    for id = 10, 207 do add(id, 911, 1) end
    assert(not pcall(add, 208, 911, 1) and add(207, 911, 2) and buffs:getBuffCount() == 200)
    told()
end

function ABuffsAnimationTakesThePlaceOfIdling()
    local role = spawn(MonsterEntity, 2)
    local buffs, states = role.buffComponent, role.stateComponent
    local function state() return states:GetCurrentState():getName() .. buffs.PlayingAnimationElement end
    same(state(), "EmptyState0")
    buffs:addBuff(message("SkillElement", {buff_id = 1, element_id = 914}))
    buffs:addBuff(message("SkillElement", {buff_id = 2, element_id = 915}))
    states:ChangeState("IdleState")
    same(state(), "BuffAnimationState915")
    buffs:removeBuff(2)
    same(state(), "BuffAnimationState914")
    buffs:removeBuff(1)
    same(state(), "IdleState0")

    states:ChangeState("PetIdleState")
    same(logged(), "can not change to null state,stateName:PetIdleState\n")
    fails("row", states.ChangeState, states, "BuffAnimationState")
    frame()
    same(state(), "BuffAnimationState0")
    states:ChangeState("IdleState")
    states.m_StateMachine:RegisterState("DeadState", BaseState())
    same(logged(), "Can not Register RepeatLuaState:DeadState\n")
end

function ABuffWhoseStartFailsEndsAllTheSame()
    local Dance = Class("Dance")
    package.loaded["Game.ActorState.Dance"] = Dance
    function Dance:OnStateExit() error("on purpose") end
    local role = spawn(MonsterEntity, 2)
    local buffs, states = role.buffComponent, role.stateComponent
    states.m_StateMachine:RegisterState("Dance", ActorLuaState(role))
    states:ChangeState("Dance")
    frame(0.02, 2)
    fails("on purpose", buffs.addBuff, buffs, message("SkillElement", {buff_id = 1, element_id = 914}))
    buffs:getBuffAt(0):Complete()
    frame()
    same(buffs:getBuffCount(), 0)
end

function AScriptStateEndsItsTimersAndLetsGo()
    local Dance, stale = Class("Dance")
    package.loaded["Game.ActorState.Dance"] = Dance
    function Dance:OnStateEnter()
        tell("enter" .. self.m_Entity.id .. self.m_Param)
        self.CallLater(0.1, function() tell("soon") end)
        self.CallLater(1, function() tell("late") end)
        if stale then stale(0, function() tell("stale") end) end
        stale = self.CallLater
        if self.m_Param == "short" then self.ChangeState("IdleState") end
    end
    function Dance:OnStateExit()
        tell("exit")
        self.CallLater(0, function() tell("after") end)
        if self.m_Param == "broken" then error("on purpose") end
    end
    local role = spawn(RoleEntity, 2)
    local states, dance = role.stateComponent, ActorLuaState(role)
    watch(dance)
    states.m_StateMachine:RegisterState("Dance", dance)
    states:ChangeState("Dance", "long")
    frame(0.1, 3)
    states:ChangeState("Dance", "short")
    frame(0.2, 8)
    same(told(), "enter2long soon exit enter2short exit")
    assert(states:IsIdle())
    states:ChangeState("Dance", "broken")
    entities:RemoveEntity(2)
    frame(0.2, 8)
    same(told(), "enter2broken exit")
    assert(logged():find("on purpose"))
end

function KindsFillThemselves()
    local role = spawn(RoleEntity, 2)
    role:initRoleSummary(message("AOIRoleSummary", {name = "Wren", level = 4, gender = 1, teamId = 8, jobId = 1}))
    assert(role.Name == "Wren" and role.BaseLevel == 4 and role:GetSex() == 1 and role.teamId == 8 and role.jobId == 1)
    local monster = spawn(MonsterEntity, 3)
    monster:initMonsterSummary(message("AOINpcSummary", {static_id = 2001, pet_catching_role_id = 2, pet_catching_role_name = "Wren"}))
    assert(monster.Name == LangFacade.GetLang("monster_puddle") and monster:IsCapturing() and monster:GetGroupId() == 2001)
    local hired = spawn(MercenaryEntity, 4)
    hired:initWithSummary(message("AOIMercenarySummary", {static_id = 1, creator_id = 2}))
    assert(hired.Name == LangFacade.GetLang("mercenary_oskar") and hired.MasterId == 2 and hired.jobId == 100)
    local pet = spawn(FightPetEntity, 5)
    pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = 2, master_name = "Wren"}))
    assert(pet.MasterName == "Wren" and pet.StaticID == 1)
    for entity, kind in pairs({[role] = 5, [monster] = 2, [hired] = 13, [pet] = 10}) do
        assert(entity.Type == kind and entity.stateComponent:IsIdle())
    end
    pet.stateComponent:ChangeState("EmptyState")
    pet:updateWithSummary(message("AOIPetSummary", {level = 3}))
    assert(pet.BaseLevel == 3 and not pet.stateComponent:IsIdle(), "the same interaction changes nothing")

    fails("row", monster.initMonsterSummary, monster, message("AOINpcSummary", {static_id = 555}))
    fails("row", hired.initWithSummary, hired, message("AOIMercenarySummary", {static_id = 555}))
    fails("row", pet.initWithSummary, pet, message("AOIPetSummary", {static_id = 555}))
    assert(logged():find("555") and monster.Name == "" and monster:GetObjectType() == 0 and pet.Name == "")
end

function FriendsSeeThroughStealth()
    local other = spawn(RoleEntity, 2)
    other.buffComponent:addBuff(message("SkillElement", {buff_id = 1, element_id = 904}))
    assert(not entities:needShowStealthEffect(other) and not FightUtil.IsEnemy(other), "before the own player")
    local own = spawn(PlayerRoleEntity, 1)
    own.forceId = 3
    for force, wanted in pairs({[3] = "true false", [4] = "false true", [0] = "false false"}) do
        other.forceId = force
        tell(entities:needShowStealthEffect(other))
        tell(FightUtil.IsEnemy(other))
        same(told(), wanted)
    end
    assert(entities:isFriendEntity(own) and not FightUtil.IsFriendlyForces(own))
    SettingFacade.SetOtherPlayerEffectState(false)
    assert(EntityAPI.IsShowEffectBySetting(own) and EntityAPI.IsShowEffectBySetting(spawn(MercenaryEntity, 3)))
    assert(not EntityAPI.IsShowEffectBySetting(other) and not EntityAPI.IsShowEffectBySetting(nil))
    SettingFacade.SetOtherPlayerEffectState(true)
end

function TheRegistryKnowsTheOwnPlayerAndItsPets()
    assert(not entities:GetMaster())
    for id, master in pairs({[2] = 1, [3] = 9}) do
        local pet = FightPetEntity(id)
        pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = master}))
        entities:AddEntity(pet)
    end
    local first = spawn(PlayerRoleEntity, 1)
    assert(entities:GetEntityList()[0] == first and #entities:GetMyPetList() == 1)
    fails("already", spawn, RoleEntity, 1)
    assert(select(2, entities:TryGetEntity(1)) == first and not entities:TryGetEntity(9) and not EntityAPI.GetEntity(nil))
    entities:RemoveEntity(1)
    entities:RemoveEntity(2)
    assert(entities:GetMaster() == first and first.IsRelease and #entities:GetMyPetList() == 0)
    assert(first.moveComponent and not first:GetComponent("MoveComponent") and not next(first:getComMap()))
    same(spawn(PlayerRoleEntity, 1), entities:GetMaster())
end

function TheLatestObjectOfARowIsFoundByIt()
    for id = 5, 6 do spawn(CommonStateNPCEntity, id):initWithSummary(message("AOICommonStateSummary", {dynamic_object_id = 100902})) end
    for _, wanted in ipairs({6, 6}) do
        same(EntityAPI.GetNpcByStaticId(100902).id, wanted)
        entities:RemoveEntity(5)
    end
    entities:RemoveEntity(6)
    same(EntityAPI.GetNpcByStaticId(100902), nil)
end

function NothingIsLeftOfAnyKind()
    local Linger = Class("Linger")
    package.loaded["Game.ActorState.Linger"] = Linger
    function Linger:OnStateEnter() self.CallLater(100, function() return self end) end
    local kinds = {
        PlayerRoleEntity, RoleEntity, MonsterEntity, FightPetEntity, MercenaryEntity, DynamicEntity, PlotDynamicEntity,
        CollectionEntity, CommonStateNPCEntity, BuildingNpcEntity, RailwayNpcEntity, TriggerGameEntity, BulletGameEntity,
        ObstacleWallEntity, TrapGameEntity, SceneGameEntity,
    }
    for round = 1, 100 do
        for id, Kind in ipairs(kinds) do
            local entity = spawn(Kind, id)
            local buffs, states = entity.buffComponent, entity.stateComponent
            local function holdsIt() return entity == nil end
            local function entangle()
                entity.hpComponent:setHpChangeCallback(holdsIt)
                entity.moveComponent:SetMoveToNextPointFunc(holdsIt)
                EntityAPI.AutoPathToTarget(entity, Vector3(5, 0, 0), holdsIt, false)
                EntityAPI.PlayAnimationWeak(entity, "idle", true, 0, 0, holdsIt)
                if states then states:AddNextState("IdleState", entity) end
                if not buffs then return end
                buffs:setBuffChangeCallback(holdsIt)
                watch(buffs:addBuff(message("SkillElement", {buff_id = 1, element_id = 914})))
            end
            entangle()
            if states then
                local state = ActorLuaState(entity)
                watch(state)
                states.m_StateMachine:RegisterState("Linger", state)
                states:ChangeState("IdleState", entity)
                states:ChangeState("Linger", state)
            end
            if round % 2 == 0 then
                entity:Release()
                entangle()
            end
        end
        frame()
        entities:RemoveAllActor()
    end
    watch(PlayerRoleEntity(1))  -- that nobody has registered or released
end

function IdsGoOnWhenASecondIsUsedUp()
    TimeUtil.UpdateServerTime(4000000000 * 1000)
    local first = GameEntityIDGenerator.newDataId()
    same(first, 0xFFFFA0000000)  -- 14 bits of the second, and their sign
    for i = 1, 16383 do same(GameEntityIDGenerator.newDataId(), first + i) end
    same(GameEntityIDGenerator.newDataId(), first + (1 << 18))
    same(GameEntityIDGenerator.newDataId(), first + (1 << 18) + 1)
    same(logged(), "new too many objectId in one millisecond\n")
end
