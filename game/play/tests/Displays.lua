-- Fixture: DisplayTest

function IsDrawnOnlyWhenAllAgree()
    local display = hero(2).displayComponent
    frame(0.02, 3)
    assert(not display.IsShow and not modelOf(display), "nothing is loaded before the first show")
    local root = loaded(display.gameEntity):GetActorRoot().object
    for _, vote in ipairs({"SetIsInAOI", "SetIsInSameShot", "SetVisibleByPlot", "SetVisibleByFunction", "SetVisibleBySetting"}) do
        display[vote](display, false)
        assert(not display.IsShow and not root.activeSelf, vote)
        display[vote](display, true)
        assert(display.IsShow and root.activeSelf, vote)
    end
    local own = loaded(hero(1))
    SettingFacade.SetOtherPlayerModelShowState(false)
    assert(own.IsShow and not display.IsShow and not shown(hero(3)).IsShow)
    SettingFacade.SetOtherPlayerModelShowState(true)
    assert(display.IsShow and root.transform.parent.object.name == "RoleRoot")
end

function AnUnchangedLookLoadsNothingAndAHiddenChangeWaits()
    local display = loaded(hero(1))
    local model = modelOf(display)
    dress(display, {1, 2})
    same(modelOf(display), model)
    display:SetVisibleByPlot(false)
    dress(display, {1, 3}, 0, 3003)
    assert(not modelOf(display), "no stale one is asked for animations that it lacks")
    display:SetVisibleByPlot(true)
    assert(modelOf(display) and display:getSkinData():GetPartId(AvatarPart.Coat) == 502)
    assert(display.displayJobId == 100 and display:GetWeaponSkinId() == 901)
    same(display:GetCurrentAnimName(), "Anim_100_idle")
end

function IsTurnedIntoOtherShapes()
    local display = loaded(hero(1))
    local radius = display.volumeRadius
    hear(306)
    dress(display, {1, 3}, 1)
    assert(display.displayJobBranch == -1 and display:GetIdleName() == "idle" and display:GetComponentOnModel("GPUAnimation"))
    assert(display.fightOffset == 0 and EffectResFacade.GetCount() == 1)
    near1(display.volumeRadius, 0.4)
    dress(display, {1, 3, 5}, 2)
    local skin = display:GetAvatarSkinData()
    assert(skin:GetPartId(AvatarPart.Coat) == 501 and skin:GetPartId(AvatarPart.Hair) == 202, "the job's clothes, the own face")
    dress(display, {1, 3}, 555, 555)
    assert(logged():find("555") and display.displayJobId == 100 and display.volumeRadius == radius)
    assert(display:GetAvatarSkinData():GetPartId(AvatarPart.Coat) == 502 and display:GetWeaponSkinId() == 0)
    display:playFaceEmotion(555)
    display:MountOn(555)
    logged()
    same(told(), "306 306 306")
end

function FacesRightOrLeftAndRunsBackwardsWhileItAims()
    local entity = hero(2)
    local display, move = loaded(entity), entity.moveComponent
    for _, case in ipairs({{-1, 9, "Left"}, {0, 1, "Left"}, {0.1, -9, "Right"}, {0, 0, "Right"}}) do
        display:ChangeFaceTo(Vector3(case[1], 0, case[2]))
        same(actorOf(display):GetFacingDir(), FacingDir[case[3]])
    end
    local track = function(number) return display:GetComponentOnModel("SkeletonRenderer").tracks:GetCurrent(number) end
    move:MoveToTargetPosition(Vector3(9, 0, 0))
    frame(0.02, 2)
    same(display:GetCurrentAnimName(), "Anim_100_run")
    display:AimAt(Vector2(-1, 0), true)
    move:MoveToTargetPosition(Vector3(8, 0, 0))
    assert(display:GetFacingDir() == FacingDir.Left and track(0).reverse)
    display:StopAim()
    move:MoveToTargetPosition(Vector3(7, 0, 0))
    assert(display:GetFacingDir() == FacingDir.Right and not track(0).reverse)
    frame(0.2, 12)
    near(display:GetActorRoot().position, 7, 0)
    same(display:GetCurrentAnimName(), "Anim_100_idle")
end

function NeitherSpinNorTimerReachesTheNextUserOfItsActor()
    local display = loaded(hero(2))
    local actor = actorOf(display)
    display.m_RotationAmation:PlayAnimation("attack", 0.04)
    display:ChangeFaceTo(FacingDir.Up)
    display:ClearSpecialAnimation()
    same(actor:GetFacingDir(), FacingDir.Up)
    display:PlayAnimationForce("sing", true)
    display:gotoIdleAfterAnim("none")
    frame(0.1, 4)
    same(display:GetCurrentAnimName(), "sing")
    frame(0.1, 2)
    same(display:GetCurrentAnimName(), "Anim_100_idle")

    display.m_RotationAmation:PlayAnimation("attack", 0.04)
    display:gotoIdleAfter(0.5)
    entities:RemoveEntity(2)
    local next = loaded(hero(3))
    next:ChangeFaceTo(FacingDir.Right)
    next:PlayAnimationForce("sing", true)
    for _ = 1, 20 do
        frame(0.05)
        assert(actorOf(next) == actor and actor:GetFacingDir() == FacingDir.Right and next:GetCurrentAnimName() == "sing")
    end
end

function ShowsWhatBuffsDo()
    local own, foe = hero(1), hero(2)
    own.forceId, foe.forceId = 1, 2
    local mine, his = loaded(own), loaded(foe)
    local function alpha(display) return painted(display, AvatarUtil.ALPHA_ID) end
    local hidden = {buff(own, 904), buff(foe, 904)}
    assert(mine.IsShow and not his.IsShow)
    near1(alpha(mine), 0.3)
    for _, stealth in ipairs(hidden) do stealth:Complete() end
    frame()
    assert(his.IsShow and alpha(mine) == 0 and alpha(his) == 0, "nothing is painted over")

    local node, offset = SceneObject.New("Mark").transform, his.fightOffset
    his:Hang(node, BoneEnum.Fight_Calculation)
    buff(foe, 911)
    near1(size(his), 1.5)
    near(node.position, 0, offset * 1.5)
    buff(foe, 908)
    frame(0.1, 15)
    near1(foe.moveComponent.FlyHeight, 2.5)
    buff(foe, 921)
    local dark = buff(own, 921)
    same(#named("effect_blackScreen"), 1)
    entities:RemoveEntity(2)
    frame()
    same(#named("effect_blackScreen"), 1)
    dark:Complete()
    frame(0.02, 2)
    same(#named("effect_blackScreen"), 0)
end

function ItsLookFollowsFromAllThatHappensToIt()
    SettingFacade.SetOtherPlayerEffectState(true)
    local entity = hero(2)
    local ice = buff(entity, 907)  -- older than its model
    local display = loaded(entity)
    local function isStill() return display:GetComponentOnModel("SkeletonRenderer").timeScale == 0 end
    assert(isStill())

    display:OnHit()
    frame(0.02, 2)
    local growth = buff(entity, 911)
    frame(0.1, 4)
    near1(size(display), 1.5)
    near1(actorOf(display):GetScale().x, 1.5)
    display:OnHit()
    frame(0.02, 2)
    actorOf(display):SetScale(Vector3(2, 2, 2))
    frame(0.1, 4)
    near1(size(display), 2)
    growth:Complete()
    frame()
    near1(size(display), 1)

    display:setBlendTexture(0.25, ResFacade.LoadTexture2DByPath("Npc/Bench.png"))
    buff(entity, 904)
    entity.forceId = hero(1).forceId
    dress(display, {1, 3})
    loaded(entity)
    near1(painted(display, AvatarUtil.BLENDAMOUNT_ID), 0.5)
    assert(isStill())

    entity.hpComponent.Hp = 0
    assert(not isStill() and display:GetCurrentAnimName() == "Anim_100_die")
    ice:Complete()
    frame()
    entity.hpComponent:Revive()
    assert(not isStill())
    near1(painted(display, AvatarUtil.BLENDAMOUNT_ID), 0.25)
end

function EachBuffIsSeenOnAnyModelWhileItLasts()
    local entity = hero(1)
    buff(entity, 914)  -- older than its model
    local display = loaded(entity)
    local function sings()
        local track = display:GetComponentOnModel("SkeletonRenderer").tracks:GetCurrent(1)
        return track and track.duration > 0
    end
    assert(sings())
    dress(display, {1, 3})
    loaded(entity)
    assert(sings())
    entity.buffComponent:removeBuff(914)
    assert(not sings())

    buff(entity, 907)
    buff(entity, 901)
    for _, step in ipairs({{907, 0.5}, {901, 0}}) do
        entity.buffComponent:removeBuff(step[1])
        near1(painted(display, AvatarUtil.BLENDAMOUNT_ID), step[2])
    end

    buff(monster(2, 2001), 201)  -- before anybody sees it
    same(#named("Burning"), 0)
    for _, isNear in ipairs({true, false, true}) do
        entities:GetEntity(2).displayComponent:SetIsInAOI(isNear)
        frame(0.02, 5)
        same(#named("Burning"), isNear and 1 or 0)
    end
end

function WhatIsHungOnSomebodyUnseenComesWithHim()
    local foe = monster(2, 2001)
    foe.moveComponent:TransferToPosition(Vector3(4, 0, 3))
    local effect = EntityAPI.PlayEffect(foe, "Effect/ElementEffect/Burning.prefab", false)
    await(function() return effect:getResource() end)
    same(#named("Burning"), 0)
    shown(foe)  -- its model still loads
    for _, x in ipairs({4, 6}) do
        foe.moveComponent:TransferToPosition(Vector3(x, 0, 3))
        assert((named("Burning")[1].position - foe.displayPosition):Length() < 1)
        loaded(foe)
    end
    effect:Release()
end

-- What he does and what he wears for a while, whenever his model comes.
function AWorkerIsSeenAtWorkOnEveryModel()
    local entity, work = hero(2), InteractiveData()
    local display, worker = loaded(entity), entity:GetComponent("ActorInteractableComponent")
    work.interactId = 1
    local function worn(part, slot)
        return display:GetComponentOnModel("SkeletonRenderer").skeleton:FindAttachment(slot, part).image.sprite
    end
    local function tool() return worn("weapon", 11) end
    local function eyes() return worn("eyes", 8) end
    local sword, face = tool(), eyes()
    worker:StartInteract(work)
    EntityAPI.PlayEmotion(2, 2, 0, 0)
    local rod, grimace = tool(), eyes()
    assert(rod ~= sword and grimace ~= face)
    for _, change in ipairs({
        function() dress(display, {1, 3}) end,
        function() display:SetIsInAOI(false) dress(display, {1, 2}) end,
        function() display:AimAt(Vector2(1, 0), true) display:StopAim() end,
        function() dress(display, {1, 2}, 1) loaded(entity) dress(display, {1, 2}) end,  -- a Puddle meanwhile
    }) do
        change()
        loaded(entity)
        assert(tool() == rod and eyes() == grimace)
        same(display:GetCurrentAnimName(), "fish")
    end
    worker:StopInteract()
    entity.emotionComponent:stopEmotion()
    assert(tool() == sword and eyes() == face)
    same(display:GetCurrentAnimName(), "Anim_100_idle")
end

-- A Puddle can neither pick, fish nor sit: it idles.
function WhoWearsAMonstersShapeDoesWhatThatCan()
    local entity, bench, work = hero(2), object(100901), InteractiveData()
    local display, worker, ride = shown(entity), entity:GetComponent("ActorInteractableComponent"), entity:GetComponent("RideComponent")
    loaded(bench)
    local function wear(shape)
        dress(display, {1, 2}, shape)
        loaded(entity)
        frame(0.1, 3)
        local baked = display:GetComponentOnModel("GPUAnimation")
        return baked and baked:GetCurClip().name or display:GetCurrentAnimName()
    end
    for name, task in pairs({
        pick = {function() work.interactId = 3 worker:StartInteract(work) end, function() worker:StopInteract() end},
        fish_fast = {function() work.interactId = 1 entity.stateComponent:ChangeState("FishingState", work) end, function() worker:StopInteract() end},
        swing = {function() ride:UpdateState(bench.id, 1, false) end, function() ride:UpdateState(0, 0, false) end},
    }) do
        same(wear(1), "idle")
        task[1]()
        frame(0.1, 20)
        for shape, wanted in pairs({[0] = name, "idle"}) do same(wear(shape), wanted) end
        task[2]()
        frame(0.1, 20)
        same(wear(1), "idle")
    end
end

function WhoIsFrozenInACastKeepsHisPose()
    local entity = hero(2)
    local display = loaded(entity)
    local function hand()
        frame()
        return actorOf(display):GetBonePosition(BoneEnum.Weapon)
    end
    local atRest = hand()
    receive(30012, "CastSkillNotify", {caster_id = 2, skill_id = 201, stages = {{stage = "CastStage", stage_last = 500, main_show_id = 1}}})
    frame(0.02, 5)
    buff(entity, 907)
    local pose = hand()
    assert((pose - atRest):Length() > 0.01)
    frame(0.1, 10)
    assert(entity.stateComponent:IsIdle() and (hand() - pose):Length() < 0.001)
    entity.buffComponent:removeBuff(907)
    frame(0.1, 2)
    assert((hand() - pose):Length() > 0.01)
    same(display:GetCurrentAnimName(), "Anim_100_idle")
end

function WhoHasSatStandsOnHisShadow()
    local entity, bench = hero(2), object(100901)
    local display, ride, mount = loaded(entity), entity:GetComponent("RideComponent"), entity:GetComponent("MountComponent")
    loaded(bench)
    local function heights()
        frame(0.1, 20)
        local function height(bone) return ("%.2f "):format(actorOf(display):GetBonePosition(bone).z) end
        return height(BoneEnum.Foot_Shadow) .. height(BoneEnum.OverHead_Static)
    end
    local before = heights()
    mount:UpdateMount(1)
    ride:UpdateState(bench.id, 1, true)
    dress(display, {1, 3})
    loaded(entity)
    ride:UpdateState(0, 0, true)
    frame(0.1, 20)
    mount:UpdateMount(0)
    same(heights(), before)
end

function WhoCastsAndStopsRunsNoLonger()
    local entity = hero(2)
    local display = loaded(entity)
    entity.moveComponent:MoveToTargetPosition(Vector3(1, 0, 0))
    receive(30012, "CastSkillNotify", {caster_id = 2, skill_id = 201, stages = {{stage = "CastStage", stage_last = 9000, main_show_id = 1, moveCastSpeed = 2}}})
    for _, animation in ipairs({"run", "idle"}) do
        frame(0.1, animation == "run" and 1 or 10)
        assert(display:GetCurrentAnimName() == "Anim_100_" .. animation and not entity.stateComponent:IsIdle())
    end
end

function AVehicleGoesWithItsRiderAndWithoutTheDead()
    local entity = hero(2)
    local display, mount = loaded(entity), entity:GetComponent("MountComponent")
    local function vehicle() return display:GetActorRoot():Find("Snail") end
    local function model() return modelOf(display):getAvatarObject().transform end
    entity.moveComponent:FlyToHeight(2)
    frame(0.1, 20)
    mount:UpdateMount(1)
    near1(vehicle().localPosition:Length(), 2)
    near1(model().localPosition.y, 0)
    buff(entity, 907)
    same(vehicle().object:GetComponent("SkeletonRenderer").timeScale, 0)
    mount:UpdateMount(0)
    near1(model().localPosition.y, 2)

    entity.hpComponent.Hp = 0
    mount:UpdateMount(1)
    assert(not vehicle())
    entity.hpComponent:Revive()
    assert(vehicle())
end

function AVehicleIsAsPaleAsItWasMadeAndTheNextIsNot()
    local rider, mount = actorOf(loaded(hero(2))), Mount()
    local function isPale()
        local block = PropertyBlock()
        rider.transform:Find("Snail").object:GetComponent("RenderSeparator").parts[0]:GetPropertyBlock(block)
        return not block.isEmpty
    end
    mount:ChangeAlpha(0.3)
    mount:MountOn(rider, 1, false)
    assert(isPale())
    PoolManager.DestroyObject(rider.transform:Find("Snail").object)
    mount:MountOff()
    mount:MountOn(rider, 1, false)
    assert(not isPale())
    mount:Release()
end

function APaleVehicleKeepsWhatOthersGiveItsShader()
    local rider, mount, wind, block = actorOf(loaded(hero(2))), Mount(), Material.PropertyToID("_Wind"), PropertyBlock()
    mount:MountOn(rider, 1, false)
    local part = rider.transform:Find("Snail").object:GetComponent("RenderSeparator").parts[0]
    block:SetFloat(wind, 2)
    part:SetPropertyBlock(block)
    for _, alpha in ipairs({0.3, 1}) do
        mount:ChangeAlpha(alpha)
        part:GetPropertyBlock(block)
        same(block:GetFloat(wind), 2)
    end
    mount:Release()
end

function KeepsItsSeatWhileItIsDressedAnew()
    local bench = ActorFacade.loadActor()
    bench:SetPosition(Vector3(4, 0, 4))
    bench:Load(ActorType.Npc, 5)
    local entity, seat = hero(2, 1, 1), Seat(1)
    seat:SetTransform(bench:FindChild("Seats/Seat1"))
    entity.displayComponent:SitDown(seat)
    local display = loaded(entity)
    entity.moveComponent:TransferToPosition(Vector3(2, 0, 2))
    local root = display:GetActorRoot()
    same(root.parent, seat:GetTransform())
    near(root.position, 3.52, 4)
    near(root.forward, 0, 1)
    bench:Destroy()
    display:StandUp()
    assert(root.parent.object.name == "RoleRoot" and root.object.activeInHierarchy)
    near(root.position, 2, 2)
end

function AMonsterIsBornOnceAndLingersToDie()
    local boss = monster(2, 2002, true)
    local display = boss.displayComponent
    assert(not display:GetActorRoot())
    same(loaded(boss):GetCurrentAnimName(), "birth")
    frame(0.2, 15)
    same(display:GetCurrentAnimName(), "idle")
    boss.hpComponent.Hp = 0
    local falling = actorOf(display):getAnimationLength("die")
    entities:RemoveEntity(2)
    boss = nil
    collectgarbage()
    frame((falling + 0.45) / 20, 20)
    assert(display.IsShow and display:GetCurrentAnimName() == "die")
    frame(0.05, 2)
    assert(display.IsRelease and not display:GetActorRoot())

    local unseen, caught = monster(3, 2001), monster(4, 2001, true)
    unseen.hpComponent.Hp = 0
    assert(unseen.displayComponent.IsRelease and not shown(unseen):GetActorRoot())
    display = loaded(caught)
    same(EffectResFacade.GetCount(), 1)
    caught:CapturingSuccessToRemove()
    entities:RemoveEntity(4)
    frame(0.1, 9)
    assert(display.IsShow)
    frame(0.1)
    assert(display.IsRelease)
end

function OnlyOthersPetsFollowTheSetting()
    hero(1)
    local function pet(id, master)
        local entity = spawn(FightPetEntity, id)
        entity:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = master}))
        return loaded(entity)
    end
    local mine, his = pet(2, 1), pet(3, 9)
    near1(size(mine), 0.8)
    SettingFacade.SetOtherPlayerPetState(false)
    assert(mine.IsShow and not his.IsShow)
    EffectResFacade.Clear()
    entities:RemoveEntity(3)
    SettingFacade.SetOtherPlayerPetState(true)
    same(EffectResFacade.GetCount(), 0)
    pet(4, 1).gameEntity.moveComponent:TransferToPosition(Vector3(7, 0, 5))
    EffectResFacade.Clear()
    entities:RemoveEntity(4)
    near(awaitNamed("VFXPet_CallPet").position, 7, 5)
    EffectResFacade.Clear()
    mine:RecallPet()
    assert(EffectResFacade.GetCount() == 1 and not mine.IsShow and not mine.IsRelease)
end

function SceneryFadesWhileItCoversAndComesBack()
    local tree, box, leaves = SceneObject.New("Tree"), SceneObject.New("Cover"), SceneObject.New("Effect")
    box.transform:SetParent(tree.transform)
    leaves.transform:SetParent(tree.transform)
    tree.transform.position, box.layer = Vector3(0, 1, 0), Layer.TransparentCtrl
    box:AddComponent("BoxCollider")
    local picture, shared = tree:AddComponent("SpriteRenderer"), ResFacade.LoadMaterialByPath("Scene/Scenery/Standing.mat")
    picture.sharedMaterial = shared
    SceneObject.Find("Main/UniqueCamera").transform.position = Vector3(0, 10, 0)
    local entity = hero(2, 5, 0)
    local display = shown(entity)
    entity:AddComponent("CoverDetectorComponent", CoverDetectorComponent(entity)):Add()
    local function after(x, tenths)
        entity.moveComponent:TransferToPosition(Vector3(x, 0, 0))
        frame(0.1, tenths)
        return picture.sharedMaterial:GetColor(Material.PropertyToID("_ColorBlend")).a
    end
    near1(after(0, 5), 0.7)
    assert(not leaves.activeSelf)
    near1(after(5, 2), 0.82)
    assert(leaves.activeSelf)
    near1(after(0, 12), 0.4)
    assert(after(5, 11) == 1 and picture.sharedMaterial == shared)
    tree.transform.position = Vector3(4.5, 1, 0)  -- it comes to one who stands still
    near1(after(5, 5), 0.7)
    tree.transform.position = Vector3(0, 1, 0)
    near1(after(0, 12), 0.4)
    display:SetVisibleByPlot(false)
    assert(after(0, 11) == 1 and leaves.activeSelf)
    display:SetVisibleByPlot(true)
    after(0, 5)
    entities:RemoveEntity(2)
    assert(picture.sharedMaterial == shared and leaves.activeSelf)
end

function ALineBeginsAtTheSeatOfARider()
    local rider, bench = hero(2), object(100901)
    loaded(rider)
    loaded(bench)
    rider:GetComponent("RideComponent"):UpdateState(bench.id, 1, true)
    frame(0.1, 20)
    local seat = rider.displayComponent:GetActorRoot().position
    local bone = rider.displayComponent:GetBonePosition(BoneEnum.Root, false)
    assert(math.abs(bone.x - seat.x) < 0.01)
    EffectResFacade.CreateLineEffectAsync("Effect/ElementEffect/Tether.prefab", false):SetEndPoint(rider, nil, Vector3(), Vector3(9, 0, 9))
    frame(0.01, 5)
    local line = named("Tether")[1]
    assert(math.abs(line.position.x - seat.x) < 0.01)
end
