-- Fixture: PlayTest

world, scenes = WorldManager.Instance, modules:GetModule("SceneModule")
world:InitManager()

-- 30003: somebody at x, z. `detail` has his summary.
function appear(id, x, z, detail)
    detail = detail or {role_summary = {name = "Robin", jobId = 100}}
    if detail.role_summary then detail.role_summary.playerModel = {fashion = {1, 2}} end
    detail.summary = detail.summary or {hp = 10, max_hp = 20, sp = 3, max_sp = 4}
    detail.summary.aoiMoveNotify = {id = id, current_pos = {x = x, y = z}, dir = {x = 1}, speed = 4}
    receive(30003, "AOICreatureDetail", detail)
    return entities:GetEntity(id)
end
function monster() return {force_id = 2, npc_summary = {static_id = 2001, is_monster = true}} end
function prepare(sceneId, more)
    more = more or {currentPos = {x = -1, y = 2}}
    more.scene_static_id, more.max_line_number, more.flags = sceneId, 2, 1
    receive(30006, "ScenePrepareResponse", more)
end
function change(group) receive(30020, "ChangeSceneNotify", {sceneGroupId = group}) end

local heard = {}
for _, event in ipairs({202, 210}) do listen(event, function() heard[event] = true end) end
function awaitEvent(event)
    framesUntil(function() return heard[event] == true end)
    heard[event] = nil
end
function level(name) framesUntil(function() return Scene.GetActive().name == name end) frame(0.02, 3) end
function enter(group, sceneId)
    change(group)
    level(sceneId == 2001 and "2001_hlod" or "1001")
    prepare(sceneId)
    appear(1, -1, 2)
    awaitEvent(210)
    heard = {}
end
function lines() return select(2, logged():gsub("\n", "")) end

function EachRoadHasItsEvents()
    hear(201, 202, 203, 207, 208, 210)
    enter(1, 1002)
    same(told(), "201 202 207 203 210")
    local scene = world:GetCurrentScene()
    assert(world.LineId == 2 and world.MaxLineNum == 2 and world:IsInTypeScene(SceneType.Field))
    prepare(1001)
    same(world:GetSceneId(), 1002)  -- it is entered already

    enter(1, 1001)
    same(told(), "208 207 203 210")
    assert(world:GetCurrentScene() == scene and world.LineId == 1)

    change(2)
    level("2001_hlod")
    frame(0.02, 20)
    same(told(), "208 201")  -- the parts wait for the camera
    prepare(2001, {})
    appear(1, -26, 0)
    awaitEvent(210)
    same(told(), "207 203 202 210")

    change(77)
    assert(logged():find("找不到场景组：77") and world:GetSceneGroupId() == 2 and world:GetCurrentScene():IsReady())
end

function WhatComesBeforeTheLevelWaitsForIt()
    hear(202, 203, 204, 207, 210)
    for group, wanted in ipairs({"202 207 203 203 204 210", "207 203 203 204 202 210"}) do
        change(3 - group)
        change(group)
        prepare(group == 1 and 1001 or 2001)
        appear(1, -1, 2)
        appear(2, 3, 0)
        receive(30005, "Int64Wrapper", {val = 2})
        same(told(), "")
        awaitEvent(210)
        same(told(), wanted)
        assert(entities:GetMaster() and not entities:GetEntity(2))
        heard = {}
    end
end

function AWordThatComesAfterAVisitIsNotOfTheNext()
    enter(2, 2001)
    hear(202, 207, 210)
    for times = 1, 2 do
        world:LeaveCurrentScene()
        told()
        prepare(1001)
        appear(1, -1, 2)
        for _ = 1, times do change(1) end
        prepare(1001)
        appear(1, -1, 2)
        same(told(), "207")
        awaitEvent(210)
        same(told(), "202 207 210")
        heard = {}
    end
end

function ALevelThatIsMissingIsToldAndTheWayGoesOn()
    hear(202, 210)
    world:SetLoadFailedCallback(function() tell("failed") end)
    local MISSING = 5
    change(MISSING)
    prepare(5001)  -- a slow server took the arrival before for this one
    framesUntil(function() return #logged() > 0 end)
    frame(0.02, 5)
    same(told(), "failed")
    assert(world:GetCurrentScene() and not world:GetCurrentScene():IsEnterScene())
    enter(1, 1001)
    same(told(), "202 210")
end

function NothingOfAFightOutlastsItsScene()
    enter(1, 1001)
    local battle, own, camera = modules:GetModule("BattleModule"), EntityAPI.GetMaster(), CameraManager.Instance:GetCamera()
    local size, names = camera.orthographicSize, {"SparkBolt", "Warning", "Indicator_", "Selector_", "Blessed", "role_mask", "battle_effect", "UI_SkillS"}
    for _, thing in ipairs({own, appear(2, 4, 2, monster()), appear(3, -8, 2, monster())}) do watch(thing) end
    appear(4, 2, 2, {pet_summary = {static_id = 1, master_id = 1}})  -- it goes in a puff
    own.forceId = 1
    local function cast(id, show)
        receive(30012, "CastSkillNotify", {caster_id = id, skill_id = 201, stages = {{stage = "CastStage", stage_last = 900, main_show_id = show, moveCastSpeed = 1}}})
    end
    local function shoot(from)
        receive(30031, "CreateBulletNotify", {add_show_id = 1, start_id = from, target_id = 3, speed = 0.01})
        receive(30013, "SkillAddShowNotify", {add_show_id = 919, source_id = from, warning_length = 2})
    end
    receive(30026, "SkillElementNotify", {target_id = 1, elements = {{element_id = 601, buff_id = 1}, {element_id = 970, buff_id = 2, layer = 2}}})
    shoot(1)
    own:ShowIndicator(201)
    own:SetIndicatorDirectionOrAim(Vector2(0.8, 0), true)
    framesUntil(function() return #named("Warning") > 0 and #named("Selector_") > 0 end)
    battle:MoveToCastSkill(101, Vector3(), 3)
    cast(1, 6)
    frame(0.1, 2)
    assert(not battle:RequestCastSkill(501) and camera.orthographicSize < size)
    for _, name in ipairs(names) do assert(#named(name) > 0, name) end
    shoot(2)  -- these still load
    local late = StageDelayEffect()
    late:playEffect("Effect/SkillEffect/Gust.prefab", 99000, own, true)
    watch(late)
    late, own = nil

    change(1)
    same(camera.orthographicSize, size)
    names[#names + 1] = "VFXPet"
    for _ = 1, 2 do
        for _, name in ipairs(names) do assert(#named(name) == 0, name) end
        frame(0.02, 5)
    end
    prepare(1002)
    appear(1, -1, 2)
    awaitEvent(210)
    frame(0.02, 10)
    assert(BulletManager.GetCount() == 0 and not battle:IsPreCastSkill() and EntityAPI.CanMove(EntityAPI.GetMaster()))
end

function AnAutoPathThatComesOutOnAnotherLineGivesUp()
    enter(1, 1002)
    EntityAPI.AutoMove(Vector3(2, 0, 0), 1, tell)
    framesUntil(function() return modules:GetModule("BattleModule"):IsPreCastSkill() end)
    enter(1, 1002)
    assert(logged():find("change line faild") and told() ~= "" and not modules:GetModule("AutoPathModule").IsAutoPath)
end

function ACloseUpEndsWithItsScene()
    enter(1, 1001)
    local view = CameraManager.Instance
    local camera, mask = view:GetCamera(), view:GetCurrentLayerMask()
    view:CloseUp(Vector3(3, 0, 3), 4, 0.3)
    frame(0.1, 2)
    assert(camera.orthographicSize < 6 and view:GetCurrentLayerMask() ~= mask)
    change(1)
    prepare(1002)
    appear(1, 9, 2)
    awaitEvent(210)
    for _ = 1, 2 do
        assert(camera.orthographicSize == 6 and view:GetCurrentLayerMask() == mask)
        near(view:GetCurrentLookPosition(), 9, 2.7)
        view:CloseUpRevert()  -- by the window that had asked for it
        frame(0.1, 5)
    end
end

function NothingComesLateOfASceneThatWasLeft()
    local steps = {
        function(group) change(group) end,
        function(group) level(group == 1 and "1001" or "2001_hlod") end,
        function(group) prepare(group == 1 and 1001 or 2001) end,
        function() appear(1, -1, 2) end,
        function(group) if group == 2 then frame() end end,  -- a part is on its way
    }
    hear(202, 210)
    for group = 1, 2 do
        for last = 1, #steps do
            for step = 1, last do steps[step](group) end
            watch(world:GetCurrentScene())
            world:LeaveCurrentScene()
            told()
            level(group == 1 and "1001" or "2001_hlod")
            frame(0.02, 10)
            same(told(), "")
            assert(not world:GetCurrentScene() and world:GetSceneId() == -1 and #entities:GetEntityList() == 0)
            ResFacade.LoadSceneAsync("EmptyScene", nil, nil)
            level("EmptyScene")
        end
    end
    enter(2, 2001)
    world:LeaveCurrentScene()
    enter(2, 2001)  -- on the shell that still stands
end

function TenRoundTripsLeaveNothing()
    local function trip()
        for _, place in ipairs({{2, 2001}, {1, 1001}, {1, 1002}}) do
            enter(table.unpack(place))
            appear(2, 2, 0)
            appear(3, 0, 2, monster())
            appear(4, 1, 1, {pet_summary = {static_id = 1, master_id = 1}})
            for id = 1, 4 do  -- else the pools fill up in whichever trip the workers are quick
                local display = entities:GetEntity(id).displayComponent
                local actor = display:GetActorRoot().object:GetComponent("Actor")
                framesUntil(function() return not display.IsShow or actor:getAvatarObject() ~= nil end)
            end
            frame(0.02, 10)
            entities:ForEach(watch)
        end
        world:LeaveCurrentScene()
        frame(0.25, 8)
        for _ = 1, 3 do
            collectgarbage()
            frame()
        end
        return countObjects()
    end
    trip()  -- fills the caches
    local first = trip()
    for _ = 3, 9 do trip() end
    same(trip() - first, 0)
end

function ListenersMayLeave()
    for _, event in ipairs({201, 202, 207, 208}) do
        local isDue = true
        listen(event, function()
            if not isDue then return end
            isDue = false
            world:LeaveCurrentScene()
        end)
        change(1)
        if event ~= 201 then level("1001") end
        if event > 202 then prepare(1001) appear(1, 0, 0) end
        if event == 208 then change(1) end
        hear(210)
        frame(0.02, 5)
        assert(not isDue and not world:GetCurrentScene() and not entities:GetMaster(), event)
        same(told(), "")
        ResFacade.LoadSceneAsync("EmptyScene", nil, nil)
        level("EmptyScene")
    end
end

function APreloadIsEnteredAtOnceOrDropped()
    local function preload(group)
        local isDone = false
        world:PreLoadFirstScene(group, function() isDone = true end)
        framesUntil(function() return isDone end)
        logged()  -- the sample lacks most of the sixteen
    end
    hear(201, 202, 208)
    for _, wanted in ipairs({"202", "208 202"}) do  -- the second time its level is the active one
        preload(1)
        change(1)
        same(told(), wanted)
        assert(Scene.GetActive().name == "1001" and SceneGridManager.GetInstance())
    end

    enter(2, 2001)
    preload(1)
    world:LeaveCurrentScene()
    enter(2, 2001)
    told()
    enter(1, 1001)
    same(told() .. logged(), "208 201 202")

    preload(2)
    enter(2, 2001)
    same(told() .. logged(), "208 201 202")
    world:PreLoadFirstScene(1)
    enter(1, 1001)
    same(logged(), "Scene Preload UnCompplete: 1\n")
end

-- From a server that goes on after a break.
function TheOwnPlayerMayComeBeforeTheSceneIsPrepared()
    change(1)
    awaitEvent(202)
    appear(1, 0, 0)
    frame(0.02, 3)
    assert(not world:GetCurrentScene():IsReady())
    prepare(1001)
    awaitEvent(210)
    near(CameraManager.Instance:GetCurrentLookPosition(), 0, 0.7)
end

function SummariesMakeAndUpdateTheirKinds()
    hear(203, 204, 207)
    for id, case in ipairs({
        {3, {role_summary = {jobId = 100}}}, {5, {role_summary = {jobId = 100}}}, {2, monster()},
        {10, {pet_summary = {static_id = 1}}}, {13, {mercenary_summary = {static_id = 1}}},
    }) do
        case[2].force_id = 7
        local entity = appear(id, id, 2, case[2])
        assert(entity.Type == case[1] and entity.forceId == 7 and entity.hpComponent.Hp == 10, id)
        near(entity.displayPosition, id, 2)
        same(told(), id == 1 and "207 203" or "203")
        same(appear(id, id, 2, case[2]), entity)
        same(told(), "")
    end
    local role = appear(2, 30, 0, {role_summary = {jobId = 100, teamId = 5, level = 1}, summary = {hp = 7, max_hp = 9}})
    assert(role.teamId == 5 and role.BaseLevel == 1 and role.hpComponent.MaxHp == 9)
    near(role.displayPosition, 30, 0)

    assert(not appear(20, 0, 0, {npc_summary = {static_id = 2001}}) and not appear(21, 0, 0, {}))
    for _, id in ipairs({2, 99}) do receive(30005, "Int64Wrapper", {val = id}) end
    assert(told() == "204 204" and role.IsRelease and not entities:GetEntity(2))

    -- A failed set-up is registered all the same.
    assert(appear(22, 0, 0, {npc_summary = {static_id = 555, is_monster = true}}) and logged():find("555"))
    same(told(), "203")
    assert(appear(23, 0, 0, {role_summary = {jobId = 100}, buff = {{element_id = 902, buff_id = 4}}}).buffComponent:getBuff(4))
end

function TheServersObjectsHaveTheirKinds()
    for index, case in ipairs({
        {14, {wild_dig_summary = {dynamic_object_id = 100103}}}, {7, {trap_summary = {}}}, {8, {trigger_summary = {}}},
        {9, {circle_wall_summary = {}}}, {1, {protected_building_summary = {}}}, {1, {railway_summary = {}}},
        {11, {common_state_summary = {}}}, {12, {bullet_summary = {}}},
    }) do
        local entity = appear(index + 1, index, 2, case[2])
        logged()  -- of the rows that these summaries do not name
        same(entity.Type, case[1])
    end
    near(entities:GetDynamicNpc(100103).displayPosition, 1, 2)
    assert(not appear(20, 0, 0, {wild_dig_summary = {dynamic_object_id = 5}}))
    assert(logged():find("can't find dynamicObjectId by wildDigSummary 5"))
end

function TheTablesPlaceObjectsAndWalls()
    local MIRA, BERRIES, BRAMBLES, BENCH, BOX = 100101, 100103, 100104, 100901, 100902
    local function present()
        for _, id in ipairs({MIRA, BERRIES, BRAMBLES, BENCH, BOX}) do tell(entities:ContainsEntity(id) and id % 1000 or "-") end
        return told()
    end
    enter(1, 1001)
    same(present(), "101 - 104 - -")
    receive(30125, "ShowDynamicObjectNotify", {groupId = {9}})
    same(present(), "101 - 104 901 -")

    -- An id that is taken leaves no second bench in the grid.
    local cell = entities:GetEntity(BENCH).aoiComponent:getGrid()
    local count = cell:GetCount()
    receive(30125, "ShowDynamicObjectNotify", {id = {BENCH, BOX}})
    same(lines() .. " " .. present(), "1 101 - 104 901 902")
    scenes:RemoveTmpNpcById(BOX)
    scenes:RemoveTmpNpcById(MIRA)
    assert(cell:GetCount() == count and present() == "101 - 104 901 -")
    scenes:RemoveTmpNpc()
    receive(30110, "MapFilterFlags", {flags = 3})
    same(present(), "101 - - - -")

    change(1)
    receive(30006, "ScenePrepareResponse", {scene_static_id = 1001, flags = 3})
    same(present(), "101 - - - -")
    receive(30125, "ShowDynamicObjectNotify", {id = {BRAMBLES}})
    same(present(), "101 - - - -")
end

function WhatABoxHoldsDoesNotFallInTheNextScene()
    SettingFacade.SetOtherPlayerModelShowState(true)
    enter(1, 1001)
    receive(30125, "ShowDynamicObjectNotify", {id = {100902}})
    appear(2, 2, -2)  -- he goes after the box
    frame(0.02, 5)
    for _, state in ipairs({1, 0}) do EntityAPI.SetNpcState(100902, state) end
    receive(30105, "DropAoiShowNotify", {sceneDynamicObjectId = 100902, data = {{uid = 2, drops = {{id = 3004}}}}})
    assert(entities:GetEntity(100902):GetComponent("NpcStateComponent").IsChangeSatete and entities:GetEntity(2).displayComponent.IsShow)
    change(2)
    frame(0.1, 5)
    same(#named("DropItem"), 0)
end

function TitlesFollowTheLanguage()
    SettingFacade.SetLanguageType(3)
    SettingFacade.SetOtherPlayerTitleState(true)
    SettingFacade.SetOtherPlayerModelShowState(true)
    appear(1, 0, 0)
    appear(2, 1, 0, monster())
    appear(3, -1, 0, {mercenary_summary = {static_id = 1}})
    local function shows(text, node)
        node = node or SceneObject.Find("Hud").transform
        local label = node.object:GetComponent("Label")
        if label and label.text:find(text, 1, true) then return true end
        for i = 0, node.childCount - 1 do
            if shows(text, node:GetChild(i)) then return true end
        end
        return false
    end
    framesUntil(function() return shows("Puddle") and shows("Oskar") end)
    SettingFacade.SetLanguageType(1)
    assert(not shows("Puddle") and shows(LangFacade.GetLang("monster_puddle")))
    assert(not shows("Oskar") and shows(LangFacade.GetLang("mercenary_oskar")))
end

function NonsenseIsOneLineAndNoChange()
    local role, nan = appear(2, 3, 4), 0 / 0
    local function move(state)
        state.id, state.current_pos, state.speed = state.id or 2, state.current_pos or {x = 50}, state.speed or 4
        return state
    end
    local function enters(state) return {role_summary = {teamId = 9}, summary = {aoiMoveNotify = move(state)}} end
    hear(203)
    for index, case in ipairs({
        {30003, "AOICreatureDetail", {role_summary = {}}},
        {30003, "AOICreatureDetail", {role_summary = {}, summary = {hp = 1}}},
        {30003, "AOICreatureDetail", {pet_summary = {static_id = 1}, summary = {aoiMoveNotify = move({})}}},
        {30003, "AOICreatureDetail", enters({speed = nan})},
        {30003, "AOICreatureDetail", enters({id = 3, current_pos = {y = math.huge}})},
        {30009, "AOIMoveNotify", move({current_pos = {x = nan}})},
        {30009, "AOIMoveNotify", move({speed = math.huge})},
        {30009, "AOIMoveNotify", move({is_moving = true, target_pos = {y = nan}})},
        {30006, "ScenePrepareResponse", {scene_static_id = 1001, currentPos = {x = nan}}},
    }) do
        receive(table.unpack(case))
        frame()
        assert(lines() == 1 and told() == "" and #entities:GetEntityList() == 1, index)
        assert(role.teamId == 0 and role.hpComponent.Hp == 10 and role.moveComponent.Speed == 4 and world:GetSceneId() == -1, index)
        near(role.displayPosition, 3, 4)
    end
end

function EffectsChangeThePoints()
    appear(1, 0, 0)
    local points = appear(2, 1, 0, {force_id = 2, role_summary = {jobId = 100}}).hpComponent
    local function effect(type, name, body, target) return {target_id = target or 2, type = type, bin = message(name, body)} end
    local function after(...)
        receive(30017, "EmptyEffectNotify", {effect = {...}})
        return ("%d/%d %d/%d"):format(points.Hp, points.MaxHp, points.Sp, points.MaxSp)
    end
    same(after(effect(0, "DamageActionNotify", {current_hp = 6, attacker_id = 1, hide_damage = true})), "6/20 3/4")
    same(points.attackerId, 1)
    same(after(effect(1, "HealActionNotify", {current_hp = 1}, 99), effect(1, "HealActionNotify", {current_hp = 8})), "8/20 3/4")
    same(after(effect(6, "ChangeMaxHpNotify", {hp = 5}), effect(0, "DamageActionNotify", {val = 2, current_hp = 3})), "3/0 3/4")
    same(after(effect(7, "ChangeMaxSpNotify", {sp = 1, maxSp = 9}), effect(3, "ChangeSpActionNotify", {current_val = 2})), "3/0 2/9")
    after(effect(6, "ChangeMaxHpNotify", {hp = 0, maxHp = 20}))
    assert(entities:GetEntity(2).stateComponent:IsDead())
    same(after({target_id = 2, bin = "\255"}, effect(2, "ReviveEntityActionNotify", {current_hp = 4})), "4/20 2/9")
    assert(lines() == 1 and entities:GetEntity(2).stateComponent:IsIdle())

    entities:GetEntity(2).buffComponent:addBuff(message("SkillElement", {element_id = 904, buff_id = 4}))
    same(after(effect(1, "HealActionNotify", {current_hp = 8})), "8/20 2/9")
end

function WhoChangesSidesSeesHisNewFriends()
    enter(1, 1001)
    local hidden = appear(2, 1, 1, monster())
    hidden.buffComponent:addBuff(message("SkillElement", {element_id = 904, buff_id = 4}))
    for force, isSeen in ipairs({false, true, false}) do
        appear(1, -1, 2, {force_id = force, role_summary = {name = "Wren", jobId = 100}})
        same(hidden.displayComponent:GetActorRoot().object.activeInHierarchy, isSeen)
    end
end

function TeleportsAlertsAndAreas()
    enter(1, 1001)
    local own, puddle = entities:GetMaster(), appear(2, -1, -2, monster())
    receive(30101, "MonsterAiStateNotify", {uid = 2, state = 3})
    near(puddle.forward, 0, 4)

    scenes:addListener(SceneEventDefine.On_Transport_Notify, function() tell("moved") end)
    receive(30009, "AOIMoveNotify", {id = 1, current_pos = {x = 0, y = 0}, speed = 4})
    near(own.displayPosition, -1, 2)
    for id = 1, 3 do receive(30115, "Int64Wrapper", {val = id}) end
    near(own.displayPosition, 0, 0)
    same(told(), "moved")

    listen(802, function(area) tell(area.z) end)
    scenes:SetCheckPosAndRange(1001, Vector3(0, 0, 9))
    scenes:SetCheckPosAndRange(1001, Vector3(-4, 0, 1))
    scenes:SetCheckPosAndRange(1002, Vector3(0, 0, 8))
    own.moveComponent:MoveToTargetPosition(Vector3(-7, 0, 0), false)
    frame(0.2, 10)
    same(told(), "1.0 1.0 1.0")

    receive(30110, "MapFilterFlags", {flags = -(1 << 31) + 2})
    assert(scenes:IsWallOpen(33) and scenes:IsWallOpen(31) and not scenes:IsWallOpen(0))
    same(scenes:GetNpcFavourLevel(5), 1)

    -- A dash does not carry him back.
    receive(30102, "PosChangeNotify", {entity_id = 1, add_show_id = 101, target_x = 15})
    frame(0.1)
    receive(30009, "AOIMoveNotify", {id = 1, current_pos = {x = -3, y = 0}, speed = 4})
    receive(30115, "Int64Wrapper", {val = 1})
    frame(0.1, 2)
    near(own.displayPosition, -3, 0)
end

function TheViewGoesWithTheCamera()
    local grid = entities.gridContainer
    for x, index in pairs({[12] = 2, [4] = 0, [-4] = 0, [-12] = -2, [4.1] = 1}) do same(grid:GetGridByPos(Vector3(x, 0, 0)).IndexX, index) end
    local corner, beyond, west = appear(2, 16, 16, monster()), appear(3, 24, 0, monster()), appear(4, -16, 0, monster())
    local function seen()
        entities:ForEachInAOI(function(entity) assert(entity.aoiComponent.InAOI) end)
        for _, entity in ipairs({corner, beyond, west}) do tell(entity.aoiComponent.InAOI) end
        return told()
    end
    same(seen(), "false false false")
    local own = appear(1, 0, 0)
    frame(0.1, 20)
    same(seen(), "true false true")
    own.moveComponent:TransferToPosition(Vector3(8, 0, 0))
    frame(0.1, 40)
    same(seen(), "true true false")
    same(#grid:GetAOIGrids(), 25)
    receive(30009, "AOIMoveNotify", {id = 2, current_pos = {x = 16, y = 16}, target_pos = {x = 16, y = 22}, is_moving = true, speed = 4})
    frame(0.1, 20)
    same(seen(), "false true false")
end

function TheSouthIsDrawnLast()
    local figures = {appear(1, 0, 0), appear(5, 1, 3), appear(3, 2, 0), appear(2, 3, -1)}
    frame(0.02, 4)
    for _, entity in ipairs(figures) do tell(entity.displayComponent.SortingOrder) end
    same(told(), "10 5 15 20")
    local plain = spawn(GameEntity, 6)
    plain.moveComponent:TransferToPosition(Vector3(0, 0, -9))
    frame(0.02, 4)
    plain:AddComponent("DisplayComponent", ActorDisplayComponent(plain))
    frame(0.02, 4)
    same(plain.displayComponent.SortingOrder, 25)
end
