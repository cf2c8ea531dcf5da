-- Fixture: PlayTest

-- Add-shows of the sample: 1 is the homing bolt, 8 the round warning of 1.5 s; 9NN has the type NN. The
-- skills 9001 and 9101 charge a rectangle, 301 throws the net.
spawn(PlayerRoleEntity, 1)
function own() return entities:GetEntity(1) end
own().forceId = 1
own().displayComponent:SetIsInAOI(true)
function monster(id, x, row)
    local foe = spawn(MonsterEntity, id, x, 0)
    foe:initMonsterSummary(message("AOINpcSummary", {static_id = row or 2001}))
    foe.forceId = 2
    foe.displayComponent:SetIsInAOI(true)
    return foe
end
function shoot(id, row, caster, target, x, z, buff)
    return BulletFactory.createBullet(id, row, caster, 0, 0, target, x or 0, z or 0, 10, Vector3(2, 1, 4), buff or 0)
end
function count(name) return #named(name) end
function about(got, wanted, slack) assert(math.abs(got - wanted) <= (slack or 0.01), got .. ", not " .. wanted) end
-- How many of its sounds play: they take places from the others.
function sounds(entity)
    local audio, ids = entity.audioComponent, {}
    repeat ids[#ids + 1] = audio:PlaySound("Click", true) until ids[#ids] == -1
    for i = 1, #ids - 1 do audio:StopSound(ids[i]) end
    return 11 - #ids
end
function show(mainShow, milliseconds)
    local stage = {stage = "CastStage", stage_last = milliseconds, main_show_id = mainShow}
    receive(30012, "CastSkillNotify", {caster_id = 1, skill_id = 601, stages = {stage}})
end
function buff(id, element, layer)
    return own().buffComponent:addBuff(message("SkillElement", {buff_id = id, element_id = element, layer = layer}))
end

function AHomingBulletOutlivesItsTargetAndLandsWhereThatWas()
    local foe = monster(2, 6)
    local bolt = shoot(7, 1, 1, 2)
    same(count("SparkBolt"), 1)
    frame(0.02, 15)
    assert(named("SparkBolt")[1].position.z > 1, "it swings aside")
    foe.moveComponent:TransferToPosition(Vector3(8, 0, 0))
    frame()
    entities:RemoveEntity(2)
    frame(0.02, 40)
    assert(bolt.IsReleased and math.abs(named("SparkHit")[1].position.x - 8) < 0.1)
    same(BulletManager.GetCount(), 0)
end

function AnIdBelongsToItsNewestBullet()
    local first = shoot(7, 903, 1, 0, 50)
    shoot(7, 903, 1, 0, 50)
    assert(first.IsReleased and first.BulletId == 0 and count("SparkHit") == 0)
    BulletManager.RemoveBullet(7)
    same(count("SparkHit"), 1)
    local third, nameless = shoot(7, 903, 1, 0, 50), shoot(0, 903, 1, 0, 50)
    frame()
    BulletManager.RemoveBullet(7)
    BulletManager.RemoveBullet(0)
    assert(third.IsReleased and not nameless.IsReleased)

    shoot(8, 1, 99, 0, 50)  -- still loading
    BulletManager.Clear()
    frame(0.02, 5)
    same(count("SparkBolt"), 0)
end

function AStraightBulletEndsOrStaysBehindItsTarget()
    local ends, stays = shoot(1, 903, 1, 0, 3), shoot(2, 902, 1, 0, 3)
    frame(0.02, 40)
    assert(ends.IsReleased and not stays.IsReleased)
    local x = named("SparkBolt")[1].position.x
    assert(x > 3.3 and x < 3.8, x)

    same(shoot(3, 916, 1, 0), nil)
    assert(logged():find("找不到子弹表现类型：16"))
    fails("finite", shoot, 4, 903, 1, 0, math.huge)
    monster(2, 3).displayComponent:SetVisibleByPlot(false)
    same(shoot(5, 903, 2, 0), nil)
end

function EffectsFollowAnEntityAndOrbsAreShotAtIt()
    local foe = monster(2, 6)
    same(shoot(0, 904, 1, 0), nil)
    local following = shoot(0, 904, 1, 2)
    foe.moveComponent:TransferToPosition(Vector3(4, 0, 0))
    frame()
    near(named("SparkBolt")[1].position, 4, 0)
    same(named("SparkBolt")[1].localScale.x, 2)
    following:Release()

    -- The second is shot at the very point that it starts from.
    for _, target in ipairs({foe, false}) do
        local orb = BulletFactory.CreateElementBullet(own(), Vector3(0, 0, 1), "SparkBolt", "")
        orb:Shoot(target or nil, own().fightPosition, 10, -1, "SparkHit")
        local ticks = 0
        repeat frame() orb:Tick() ticks = ticks + 1 until orb.IsReleased or ticks == 99
        about(ticks, target and 20 or 1, 1)
        about(orb:GetCurrentPos().x, target and 4 or 0)
    end
    assert(count("SparkHit") > 0 and count("SparkBolt") == 0)
end

function LinesJoinTwoEntitiesForTheirTime()
    local function ends(from, to)
        local line = awaitNamed("Tether")
        about(line.position.x, from)
        about(line.right.x, to > from and 1 or -1, 0.1)
    end
    PoolManager.AddGameObjectPool("Effect/SkillEffect/Tether.prefab", ResFacade.LoadGameObjectByPath("Effect/ElementEffect/Tether.prefab"))
    for _, loose in ipairs(named("Tether")) do loose.object:SetActive(false) end
    monster(2, 6)
    receive(30129, "ReboundLineNotify", {add_show_id = 926, owner_id = 1, start_id = 2, target_id = 77, target_x = 9})
    ends(6, 9)
    frame(0.1, 4)
    same(count("Tether"), 0)

    for source, lines in pairs({[2] = 1, [77] = 0}) do
        own().buffComponent:addBuff(message("SkillElement", {buff_id = 1, element_id = 971, buff_source_id = source}))
        same(sounds(own()), 1)
        if lines == 1 then ends(6, 0) end
        frame(0.2, 60)
        same(count("Tether"), lines)
        own().buffComponent:removeBuff(1)
        assert(count("Tether") == 0 and sounds(own()) == 0)
    end
end

function AStagesEffectsOutliveItUnlessTheyFollowItsTime()
    show(901, 300)
    same(sounds(own()), 1)
    frame(0.1, 4)
    assert(count("Gust") == 0 and sounds(own()) == 0)
    frame(0.1, 2)
    same(count("Gust"), 1)
    frame(0.2, 10)

    for _, case in ipairs({{300, 1}, {30, 0}}) do
        show(902, case[1])
        frame(0.02, 8)
        same(count("Gust"), case[2])
        frame(0.02, 10)
        same(count("Gust"), 0)
    end
    own().displayComponent:SetVisibleByPlot(false)
    show(902, 300)
    own().displayComponent:SetVisibleByPlot(true)
    frame(0.02, 8)
    same(count("Gust"), 0)
end

function ADashSoundsWhileItLasts()
    for _, case in ipairs({{913, 2, 1}, {929, 4, 1}, {914, 2, 0}}) do
        receive(30102, "PosChangeNotify", {entity_id = 1, add_show_id = case[1], speed = 10, target_x = case[2]})
        frame(0.1)
        about(math.abs(own().displayPosition.x - case[2]), 1, 0.05)
        same(sounds(own()), case[3])
        frame(0.1, 2)
        same(sounds(own()), 0)
    end
    assert(own().moveComponent.displayDirection.x < 0, "a chase turns")
end

function WarningsLastTheirTimeAndStartAnewFromThePool()
    for _ = 1, 2 do
        shoot(0, 8, 0, 0)
        local fill = awaitNamed("Warning"):Find("Fill")
        assert(fill.localScale.x < 0.02)
        frame(0.05, 15)
        assert(math.abs(fill.localScale.x - 0.125) < 0.02, fill.localScale.x)
        frame(0.05, 16)
        same(count("Warning"), 0)
    end
    shoot(0, 918, 0, 0, 5, 0)
    near(awaitNamed("Warning").forward, 1, 0)
    shoot(0, 919, 0, 0, 0, -5)
    frame(0.1, 3)
    same(count("Warning"), 2)
    frame(0.1, 30)
    near(named("Warning")[1].forward, 0, -1)  -- one without a duration stays
    shoot(0, 8, 0, 0)
    WarningBoxFacade.Clear()
    frame(0.02, 5)
    same(count("Warning"), 0)
end

function BuffsShowAnAuraOrAnOrbForEachLayer()
    buff(1, 201, 1)
    same(count("Burning"), 1)
    own().buffComponent:removeBuff(1)
    assert(count("Burning") == 0 and count("Smoke") == 1)

    for _, step in ipairs({{2, 2}, {9, 4}, {3, 3}}) do
        buff(2, 970, step[1])
        same(count("SparkBolt"), step[2])
    end
    shoot(5, 927, 1, 0, 50, 0, 2)
    BulletManager.Clear()
    same(count("SparkBolt"), 2)  -- the bullet has used one up
    frame(0.02, 3)
    entities:RemoveEntity(1)
    same(count("SparkBolt"), 0)
end

function NoBuffBetraysWhoIsHidden()
    local foe = monster(2, 2)
    local function add(id, element) foe.buffComponent:addBuff(message("SkillElement", {buff_id = id, element_id = element, layer = 3})) end
    local function seen()
        frame(0.02, 5)
        return count("SparkBolt") .. count("Burning")
    end
    add(1, 970)
    add(2, 201)
    same(seen(), "31")
    add(3, 904)  -- it vanishes
    add(1, 970)
    same(seen(), "00")
    foe.buffComponent:removeBuff(2)
    same(seen() .. count("Smoke"), "000")
    foe.buffComponent:removeBuff(3)
    same(seen() .. count("Smoke"), "301")  -- as it comes back

    add(3, 904)
    framesUntil(function() return count("Smoke") == 0 end)
    foe.buffComponent:setBuffChangeCallback(function(_, layer) tell(layer) end)
    foe.buffComponent:getBuff(3):Complete()
    same(seen() .. count("Smoke"), "301")
    same(told(), "0")
end

function TheAimFollowsTheStickAndIsKeptForTheCast()
    local aim = own().skillIndicatorComponent
    own():ShowIndicator(501)
    assert(aim:IsAutoTarget() and count("Indicator_Circle") == 1 and count("Indicator_Range") == 1)
    own():SetIndicatorDirectionOrAim(Vector2(0, 3), false)
    local range = aim:GetTargetDir().z
    assert(range >= 6 and range < 8 and not aim:IsAutoTarget(), range)
    frame(0.02, 40)
    near(named("Indicator_Circle")[1].position - own().fightPosition, 0, range)
    own():SetIndicatorDirectionOrAim(Vector2(0, 0), false)
    near(aim:GetTargetDir(), 0, 0)

    buff(1, 920, 1)  -- confused
    own():SetIndicatorDirectionOrAim(Vector2(0.5, 0), true)
    own():HideIndicator()
    near(aim:GetTargetDir(), -range / 2, 0)
    same(count("Indicator_"), 0)

    own():ShowIndicator(701)
    same(math.floor(named("RightEdge")[1].localEulerAngles.y + 0.5), 45)
    own():HideIndicator()
    aim:ShowRange()
    frame(0.2, 24)
    same(count("Indicator_Range"), 1)
    frame(0.2, 2)
    same(count("Indicator_Range"), 0)
end

function ChargingGrowsToItsFinalSizeAndNoFurther()
    local aim = own().skillIndicatorComponent
    local function sizes(share)
        local range = aim:GetTargetDir():Length()
        about(named("Indicator_Range")[1].localScale.x, range * share, 0.05)
        about(named("Indicator_Rect")[1].localScale.z, range * share, 0.05)
    end
    own():ShowIndicator(9001)
    aim:ShowSkillRange()
    sizes(0.2)
    frame(0.051, 5)
    sizes(0.608)
    frame(0.2, 3)
    sizes(1)
    own():ShowIndicator(9101)  -- in no time
    sizes(0.8)
    frame(0.1, 2)
    sizes(0.8)
end

function ScriptsMayTakeTheIndicatorsStepsAtAnyTime()
    local aim = own().skillIndicatorComponent
    local function steps(ringsThen)
        for step in ("HideSkillRange StopFillTimer UpdateFill SetIndicator SetDefaultDirection ShowSkillRange UpdateFill"):gmatch("%a+") do
            aim[step](aim)
        end
        frame()
        same(count("Indicator_Range"), ringsThen)
    end
    steps(0)
    own():ShowIndicator(9001)
    steps(1)
    entities:RemoveEntity(1)
    steps(0)
end

function AHandAimMarksWhomItFindsAndAsksForPetsThatAreFree()
    local battle, aim = modules:GetModule("BattleModule"), own().skillIndicatorComponent
    local pet, rare, boss = monster(2, 3), monster(3, -3, 911), monster(4, 6, 2002)
    assert(rare:GetComponent("CapturePetComponent"):IsMVPPet() and not pet:GetComponent("CapturePetComponent"):IsMVPPet())
    entities.gridContainer:UpdateGrid(own())
    local function aimAt(skill, x)
        if skill then own():ShowIndicator(skill) end
        own():SetIndicatorDirectionOrAim(Vector2(x / 6.5, 0), true)
        frame()
        return aim:GetAttackTarget()
    end
    same(aimAt(201, 6), boss)
    same(awaitNamed("Selector_Target_Enemy").parent, boss.displayComponent:GetActorRoot():Find("foot"))
    same(aimAt(nil, -3), nil)  -- the rarest ones are only caught
    same(count("Selector_Target"), 0)

    same(aimAt(301, 6), nil)
    same(aimAt(nil, 3), pet)
    local fallen = monster(5, 3.5)
    same(aimAt(nil, 3.5), fallen)
    fallen.hpComponent.Hp = 0
    same(aimAt(nil, 3.5), pet)
    assert(not battle:RequestCapturePetSkill(301))
    EntityAPI.SetCapturePetState(true)
    assert(battle:RequestCapturePetSkill(301) and battle:IsPreCastSkill())
    battle:OnSkillCastResponse(0, nil)
    for source, wanted in pairs({[1] = pet, [77] = false}) do
        pet.buffComponent:addBuff(message("SkillElement", {buff_id = 1, element_id = 929, buff_source_id = source}))
        same(aimAt(nil, 3), wanted or nil)
    end

    receive(41712, "PetCatchNotify", {petUid = 3, timeout = TimeUtil.GetServerTms() + 2500})
    local time = awaitNamed("UI_CaptureBossTime"):Find("Time").object:GetComponent("TextGraphic")
    same(time.text, "00:02")
    same(aimAt(nil, -3), rare)
    own():HideIndicator()
    frame(0.2, 5)
    same(time.text, "00:01")
    frame(0.2, 8)
    same(count("UI_CaptureBossTime"), 0)
    EntityAPI.SetCapturePetState(false)
end

function ScreenEffectsLookTheSameEachTime()
    local screen = BattleUIEffect()
    for _ = 1, 2 do
        screen:playBattleUIEffect(ConfigFacade.getTables.SkillMainShowCTable:getByID(6))
        same(named("role_mask")[1].localPosition.z, 2)
        frame(0.1, 11)
        same(count("role_mask") + count("battle_effect_1") + count("UI_SkillStrikingSmall"), 3)
        frame(0.1, 9)
        same(count("role_mask") + count("battle_effect_1") + count("UI_SkillStrikingSmall"), 0)
    end
    for _ = 1, 2 do  -- the second before the first is over
        screen:playBattleUIEffect(ConfigFacade.getTables.SkillMainShowCTable:getByID(6))
        frame(0.1, 12)
    end
    same(count("battle_effect_1") + count("UI_SkillStrikingSmall"), 2)
end

function EachKindOfNumberHasItsOwnDigits()
    local text = FloatDigitUtil.ConvertToSpriteText
    same(text(1234, FloatDigitType.Damage), "YZ[\\")
    same(text(-24, FloatDigitType.Heal), "<>")
    same(text(0, FloatDigitType.Cumulative), "b")
    same(text(5000000000, FloatDigitType.Critical), "5000000000")
    fails("no digits", text, 1, FloatDigitType.Exp)
end

function ACloseUpRefusesASecondOneAndReturns()
    local camera, closeUp = CameraManager.Instance:GetCamera(), CloseUpEffect()
    local size = camera.orthographicSize
    closeUp:CloseUpCamera({3, 0.2, 0.5, 0.2})
    frame(0.1, 4)
    same(camera.orthographicSize, 3)
    closeUp:CloseUpCamera({2, 0.2, 0.5, 0.2})
    assert(logged():find("相机正在拉近中"))
    frame(0.1, 7)
    same(camera.orthographicSize, size)
end

function TheNetFallsAlsoWhenTheCaughtMonsterHasLeft()
    local function report(id, isCaught, skill)
        receive(41712, "PetCatchNotify", {petUid = id, catchResult = isCaught, skillId = skill})
    end
    monster(2, -3)
    report(2, false, 301)
    frame(0.1, 2)
    same(count("VFX_PetCatch"), 0)
    same(awaitNamed("VFX_PetCatch_0_Failed").localScale.x, -1)

    monster(3, 3)
    report(3, true, 301)
    entities:RemoveEntity(3)
    same(awaitNamed("VFX_PetCatch_0_Success").localScale.x, 1)

    frame(0.2, 10)
    report(2, true, 0)
    report(2, true, 101)  -- a skill without an item
    frame(0.1, 5)
    same(count("VFX_PetCatch"), 0)
end
