-- Fixture: DisplayTest

-- The objects are those of rows/sceneDynamicObject.tsv: 900101 has four states, 900102 a condition.

function SharesComeToStages()
    local heap, tower = spawn(CollectionEntity, 2).displayComponent, spawn(BuildingNpcEntity, 3)
    heap:SetObjectShowId(901)
    tower:setDynamicObjectId(900101)
    for _, case in ipairs({{0, 0, 0}, {0.2, 1, 1}, {0.34, 2, 2}, {0.67, 3, 3}, {0.99, 3, 3}, {0.99999, 3, 4}, {1, 3, 4}, {7, 3, 4}, {-1, 0, 0}}) do
        heap:SetCollectionProgress(case[1])
        tower.hpComponent:SetHp(math.floor(case[1] * 1000000 + 0.5), 1000000)
        same(heap.m_ProgressState, case[2])
        same(tower.displayComponent.m_ProgressState, case[3])
    end
    same(EffectResFacade.GetCount(), 0)
end

function AStageThatChangesWhileHiddenIsShownLater()
    local entity = spawn(CollectionEntity, 2)
    entity:setDynamicObjectId(900101)
    entity.displayComponent:SetCollectionProgress(0.5)
    local display, states = loaded(entity), entity:GetComponent("NpcStateComponent")
    same(states:GetState(), 2)
    display:SetIsInAOI(false)
    display:SetCollectionProgress(0.2)
    same(states:GetState(), 2)
    display:SetIsInAOI(true)
    loaded(entity)
    assert(states:GetState() == 1 and logged():find("Anim_state2_1"), "a way that the model lacks")
    display:SetCollectionProgress(0)
    display:SetCollectionProgress(0)
    assert(states.IsChangeSatete and EffectResFacade.GetCount() == 1)
end

function ADelayedRemovalWaitsForItsTransitionButNotForEver()
    for _, case in ipairs({{show = 901, isHidden = false}, {show = 901, isHidden = true}, {show = 902, isHidden = false}}) do
        local entity = spawn(CollectionEntity, 2)
        entity.displayComponent:SetObjectShowId(case.show)
        entity.displayComponent:SetCollectionProgress(0.2)
        local display = loaded(entity)
        display:DelayToRemove()
        display:SetIsInAOI(not case.isHidden)
        entities:RemoveEntity(2)
        frame(0.05, 5)
        assert(not display.IsRelease)
        frame(0.1, 25)
        assert(display.IsRelease)
    end
end

function ACropHasAModelForEachStage()
    local entity = spawn(CollectionEntity, 2, 3, 4)
    local display = shown(entity)
    display:SetObjectShowId(3)
    frame(0.02, 5)
    assert(not modelOf(display), "not before its first progress")
    for _, case in ipairs({{1, "BerriesRipe"}, {0, "BerriesPicked"}}) do
        display:SetCollectionProgress(case[1])
        near(display:GetBonePosition(BoneEnum.Spot1, false), 3, 4)
        assert(modelOf(loaded(entity)):getAvatarObject().name:find(case[2]))
        near(display:GetBonePosition(BoneEnum.Spot1, false), 3, 4 + display:FindChild("spot1").localPosition.y)
    end
    display:DelayToRemove()
    same(logged(), "2:3->不能延迟移除\n")
    entities:RemoveEntity(2)
    assert(display.IsRelease)
end

function AnNpcComesAndGoesWithItsCondition()
    local conditions, isFit = require("Condition2.ConditionFacade2"), false
    conditions.AddRule("SexCondition", function() return isFit end)
    ConditionFacade.Init()
    local npc = spawn(DynamicEntity, 2)
    npc:initWithConfig(900102)
    local display = shown(npc)
    assert(not display.IsShow and not display:GetActorRoot())
    for _, fits in ipairs({true, false}) do
        isFit = fits
        conditions.Refresh()
        assert(display.IsShow == fits and display:GetActorRoot().object.activeSelf == fits)
    end
    npc.PlotStateComponent:SetVisible(true, true)
    assert(display.IsShow)
    npc.PlotStateComponent:Clear()
    assert(not display.IsShow, "the story is over")
    display:SetIgnoreCondition(true)
    display:SetVisibleByPlot(true)
    same(loaded(npc):GetCurrentAnimName(), "idle")
    conditions.AddRule("SexCondition", nil)

    local actor = spawn(PlotDynamicEntity, 3)
    actor:setObjectShowId(1)
    assert(modelOf(shown(actor)), "a story's cast stands at once")
    actor.displayComponent:SetVisibleByPlot(false)
    actor:setObjectShowId(5)
    actor.displayComponent:SetVisibleByPlot(true)
    assert(actor.displayComponent:FindChild("Seats"))
end

function ATrapGoesThroughItsPhasesAndOutlivesItsEntity()
    local function trap(id, status)
        local display = spawn(TrapGameEntity, id, 2, 3).displayComponent
        display:setTrapData(message("AOITrapSummary", {add_show_id = 101, status = status}))
        return display, display.m_Effect
    end
    local function looks(effect)
        await(function() return effect:GetComponent("TrapFx") end)
        for _, phase in ipairs({"start", "idle", "trigger", "end"}) do
            if effect:GetComponent("TrapFx")[phase].activeSelf then tell(phase) end
        end
        return told()
    end
    local display, effect = trap(2, 0)
    same(looks(effect), "start")
    near(effect:GetPosition(), 2, 3)
    frame(0.1, 4)
    same(looks(effect), "start idle")
    receive(30033, "AoiTrapStatusChangeNotify", {uid = 2, status = 1})
    same(looks(effect), "start trigger")
    display:ChangeStatus(TrapStatus.Effect)
    frame(0.1, 8)
    same(looks(effect), "start end")
    frame(0.1, 2)
    assert(effect.IsReleased)

    local hasty, second = trap(3, 0)
    same(looks(second), "start")
    display:ChangeStatus(TrapStatus.Timeout)  -- its instance is the other's now
    hasty:ChangeStatus(TrapStatus.Triggered)
    frame(0.1, 12)
    same(looks(second), "start trigger")
    entities:RemoveEntity(3)
    assert(second.IsReleased)

    local _, third = trap(4, 3)
    entities:RemoveEntity(4)
    same(looks(third), "end")
    frame(0.1, 10)
    assert(third.IsReleased)
end

function AnAreaIsSeenOnceItsCasterIsNoOtherPlayer()
    SettingFacade.SetOtherPlayerEffectState(false)
    local role = {jobId = 100, playerModel = {fashion = {1}}}
    for caster, detail in ipairs({{role_summary = role}, {role_summary = role}, {npc_summary = {static_id = 2001, is_monster = true}}}) do
        local area = spawn(TriggerGameEntity, 9)
        area:initTriggerSummary(message("AOITriggerSummary", {caster_id = caster, add_show_id = 102}))
        assert(not shown(area).IsShow, "nobody knows yet")
        detail.summary = {aoiMoveNotify = {id = caster, current_pos = {x = 0}}}
        receive(30003, "AOICreatureDetail", detail)
        same(area.displayComponent.IsShow, caster ~= 2)
        entities:RemoveEntity(9)
    end
end

function ATriggersEffectComesWithItsFirstShowAndStays()
    local area = spawn(TriggerGameEntity, 2, 1, 1)
    area.displayComponent:SetAddShowId(102)
    same(EffectResFacade.GetCount(), 0)
    local effect = shown(area).m_Effect
    area.displayComponent:SetIsInAOI(false)
    area.moveComponent:MoveToTargetPosition(Vector3(2, 0, 1))
    frame(0.1, 5)
    assert(shown(area).m_Effect == effect and not effect.IsReleased)
    near(effect:GetPosition(), 2, 1)
    entities:RemoveEntity(2)
    assert(effect.IsReleased and not shown(area).m_Effect)
end
