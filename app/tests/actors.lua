-- Actors and their back ends, with the sample's models. A frame is 0.02 s.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Figures = dofile(Harness.folder .. "/support/Figures.lua")

Figures.OpenStage().orthographicSize = 3
local expectErrors = Figures.WatchErrors()
local PUDDLE, MOSSBACK, MIRA, GATE, BRAMBLES, BENCH = 2001, 2002, 1, 2, 4, 5

local function near(a, b) return math.abs(a - b) < 1e-3 end
local function counter()
    local counted = {count = 0}
    counted.call = function() counted.count = counted.count + 1 end
    return counted
end

local function case(name, body)
    local ok, failure = xpcall(function() body() expectErrors() end, debug.traceback)
    assert(ok, name .. ": " .. tostring(failure))
    Steps.Frames(1)
    local pools = SceneObject.Find("ObjectPool").transform:GetChild(0)
    for i = 0, pools.childCount - 1 do
        local pool = pools:GetChild(i).object:GetComponent("GameObjectPool")
        assert(not pool or pool.countActive == 0, name .. ": not all are back in " .. pools:GetChild(i).object.name)
    end
end

case("facings", function()
    for _, row in ipairs {
        {0, 0, "Up"}, {1, 0, "Right"}, {0, -1, "Down"}, {-1, 0, "Left"}, {-1, 1, "LeftUp"}, {1, 1, "RightUp"},
        {0.26, 1, "Up"}, {0.27, 1, "RightUp"}, {1, 0.27, "RightUp"}, {1, -0.27, "RightDown"}, {-1, -1, "LeftDown"}, {-0.26, 1, "Up"},
    } do
        assert(AvatarUtil.Direction2FacingDir(Vector2(row[1], row[2])) == FacingDir[row[3]], row[3])
    end
    for dir = 0, 7 do
        local ground = AvatarUtil.FacingDir2WorldDir(dir)
        assert(AvatarUtil.Direction2FacingDir(Vector2(ground.x, ground.z)) == dir)
        assert(near(AvatarUtil.GetFacingDirRotation(dir), math.deg(math.atan(ground.z, ground.x))))
        assert(AvatarUtil.IsSkelModelNeedMirror(dir) == (ground.x < 0))
    end
    assert(AvatarUtil.FacingDir2WorldDir(9).x == 0 and AvatarUtil.GetFacingDirKeyword(-1) == "Undefined")
    expectErrors("wrong direction：9")

    local hero = Figures.Hero(1, 0, 0)
    local skeleton = hero:GetComponentOnModel("SkeletonRenderer").skeleton
    hero:FaceTo(Vector3(0, 0, 5))
    assert(hero:GetFacingDir() == FacingDir.Left and skeleton.scaleX == -1)
    hero:TurnDirection(3)
    assert(hero:GetFacingDir() == FacingDir.RightUp and skeleton.scaleX == -1, "it is not drawn for that facing")
    hero:FaceTo(-3)
    hero:Destroy()
end)

case("motion names", function()
    for _, row in ipairs {
        {"idle", "getIdle", 1, 5, false}, {"Anim_1_run", "getRun", 1, 5, false}, {"run", "getRun", 0, 5, false},
        {"Anim_100_idle", "getIdle", 10, 0, false}, {"Anim_10_idle", "getIdle", 10, 3, false},
        {"Anim_10_mountIdle", "getIdle", 10, 0, true}, {"Anim_10_mountRun", "getRun", 10, 0, true},
        {"Anim_100_show", "getShow", 20, 0}, {"Anim_20_die", "getDead", 20}, {"dead", "getDead"}, {"aim", "getAim", -1},
    } do
        assert(MotionAnim[row[2]](table.unpack(row, 3)) == row[1], row[1])
    end
end)

case("only the last load completes, and a completion may load again", function()
    local actor, dropped, last = Figures.Place(0, 0), counter(), counter()
    actor:Load(ActorType.Monster, PUDDLE, nil, dropped.call, true)
    assert(not actor:PlayAnimationWeak("die", false) and not actor:PlayAnimationWeak("run", true))
    actor:Load(ActorType.Monster, MOSSBACK, nil, function()
        assert(actor:getCurrentAnimationName() == "run")
        actor:Load(ActorType.Npc, MIRA, nil, last.call, true)
    end, true)
    Steps.Until("the third load", function() return last.count == 1 end)
    actor:Load(ActorType.Building, 1, nil, dropped.call)
    actor:Load(ActorType.Monster, 999, nil, last.call, true)
    assert(last.count == 2 and not actor:getAvatarObject())
    expectErrors("999")
    actor:Load(ActorType.Pet, 1, nil, dropped.call, true)
    actor:Destroy()
    actor:Load(ActorType.Pet, 1, nil, dropped.call)
    Steps.Frames(10)
    assert(dropped.count == 0)
end)

case("a live skeleton", function()
    local hero, ends, steps = Figures.Hero(1, 0, 0), counter(), counter()
    hero.EventOnSkelEventEnter:Add(steps.call)
    assert(hero:PlayAnimationForce("Anim_100_run", true, 0, 0, 2, ends.call))
    assert(hero:PlayAnimationWeak("Anim_100_run", false), "which changes nothing")
    Steps.Frames(27)
    assert(ends.count == 2 and steps.count == 5, ends.count .. " loops, " .. steps.count .. " steps")
    hero:PlayAnimationForce("Anim_100_run", true)
    assert(near(hero:getAnimationLength("Anim_100_run"), 0.25) and hero:getAnimationLength("pick") == 0)
    assert(not hero:PlayAnimationWeak("dance", true) and hero:PlayAnimationWeak("dance", true))
    expectErrors("dance.asset", "dance.asset", "dance.asset", "找不到动画：dance")

    hero:FaceTo(FacingDir.Left)
    local cast = hero:GetBonePosition(BoneEnum.Cast)
    assert(near(cast.x, -0.5) and near(cast.z, 0.7 * math.sin(math.rad(85))) and hero:GetBoneTf(BoneEnum.Cast).localScale.x == -1)
    hero:SetFlyHeight(2)
    Steps.Frames(1)
    local shadow = hero:GetBonePosition(BoneEnum.Foot_Shadow)
    assert(near(shadow.y, 0) and near(shadow.z, 0), "the shadow stays on the ground")
    hero:GetBoneTf(BoneEnum.Enter)
    expectErrors("找不到 BoneEnum:Enter bone:enter")
    hero:PlayAnimationForce("attack", false, 0, 0.45, 1, function() hero:Destroy() end)
    Steps.Frames(5)
end)

case("a baked model", function()
    local actor, first, second = Figures.Model(ActorType.Monster, PUDDLE, 0, 0), counter(), counter()
    local baked = actor:GetComponentOnModel("GPUAnimation")
    assert(near(baked:Play("die", false, 0.4, function()
        first.call()
        baked:Play("birth", false, 0.8, second.call)
    end), 0.5))
    Steps.Frames(24)
    assert(first.count == 0)
    Steps.Frames(10)
    assert(first.count == 1 and second.count == 1 and baked:GetCurFrame() == baked:GetCurClip().length - 1)

    actor:PlayAnimationForce("run", true)
    Steps.Frames(36)
    actor:PauseAnimation()
    Steps.Frames(7)
    actor:ContinueAnimation()
    assert(baked:GetCurFrame() == 3)
    actor:PauseAnimation()
    assert(not actor:PlayAnimationForce("idle", true) and baked:GetCurClip().name == "run")
    actor:ContinueAnimation()
    assert(baked:GetCurClip().name == "idle", "what was asked for meanwhile")
    actor:PauseAnimation()
    actor:PlayUpperAnimationForce("birth", true)
    actor:ContinueAnimation()
    assert(baked:GetCurClip().name == "birth", "also for the upper body, which is the whole one here")
    actor:ClearUpperAnimation()
    assert(baked:GetCurClip().name == "idle", "what that had covered")
    actor:PlayAnimationForce("run", true)
    Steps.Frames(18)
    assert(actor:GetBonePosition(BoneEnum.CenterBody).z > 0.5, "its bones hop along")
    baked:Play(99, true)
    assert(baked:Play("birth", true, 5) == 0 and baked:GetCurClip().name == "run", "it plays on")
    assert(actor:PlayAnimationForce("dance", true) and not baked.Valid)
    expectErrors("开始时间不能超过动画时长!", "Can't find animation: dance")
    actor:Destroy()
end)

case("a baked bone that stands still goes with all that moves the model", function()
    local actor, up = Figures.Model(ActorType.Monster, PUDDLE, 0, 0), math.sin(math.rad(85))
    local node, model = actor:GetBoneTf(BoneEnum.OverHead_Static), actor:getAvatarTf()
    local follower = node.object:GetComponent("GPUAnimationSkeletonFollower")
    local height = 1.15 * up
    for _, row in ipairs {
        {"nothing", function() end, height},
        {"size", function() actor:SetScale(Vector3(2, 2, 2)) end, 2 * height},
        {"offset", function() actor:SetAvatarOffset(Vector3(0, 0, 3)) end, 2 * height + 3},
        {"a push of its own", function() node.localPosition = Vector3(9, 9, 9) end, 2 * height + 3},
        {"setting", function() follower.PositionOffset = Vector3(0, -1.15, 0) end, 3},
        {"model", function() model:GetChild(0).localPosition = Vector3(0, 1, 0) end, 3 + 2 * up},
    } do
        local name, change, expected = table.unpack(row)
        Steps.Frames(3)
        change()
        Steps.Frames(1)
        assert(near(node.localPosition.z, expected), name)
    end
    actor:Destroy()
end)

case("the bones of a baked rider go with the seat in every frame", function()
    local actor = Figures.Model(ActorType.Monster, PUDDLE, 0, 0)
    local mount = ActorFacade.loadMount(actor, 1)
    mount:PlayAnimation("mountRun", true, 1)
    local node, model = actor:GetBoneTf(BoneEnum.OverHead_NoRotate), actor:getAvatarTf():GetChild(0)
    Steps.Frames(2)
    for _ = 1, 30 do
        Steps.Frames(1)
        assert(near(node.position.z, model:TransformPoint(Vector3(0, 1.15, 0)).z), "it trembles")
    end
    mount:Release()
    actor:Destroy()
end)

case("a model of several baked meshes has only one layer too", function()
    local actor = Figures.Model(ActorType.Monster, PUDDLE, 0, 0)
    local baked = actor:GetComponentOnModel("GPUAnimation")
    baked.object:AddComponent("MultipleAnimation").gpuAnimations = {baked}
    actor:Load(ActorType.Monster, PUDDLE)
    assert(actor:GetComponentOnModel("GPUAnimation") == baked)
    actor:PlayAnimationForce("idle", true)
    for _, isLoop in ipairs {true, false} do
        actor:PlayUpperAnimationForce("birth", isLoop)
        assert(baked:GetCurClip().name == "birth")
        if isLoop then actor:ClearUpperAnimation() else actor:PlayAnimationWeak("idle", true) end
        assert(baked:GetCurClip().name == "idle", "what that had covered")
    end
    actor:Destroy()
    baked.object:GetComponent("MultipleAnimation"):Destroy()
end)

case("a model of several skeletons tells of its end once", function()
    local actor, first, second = Figures.Model(ActorType.Npc, BRAMBLES, 0, 0), counter(), counter()
    actor:PlayAnimationForce("Anim_closeCast", false, 0, 0, 1, function()
        first.call()
        actor:PlayAnimationWeak("Anim_openCast", true, 0, 0, 1, second.call)
    end)
    Steps.Frames(130)
    assert(first.count == 1 and second.count == 1 and not actor:PlayAnimationForce("dance", true))
    expectErrors("can't find animation dance")
    actor:Destroy()
end)

case("the spin and the flinch end with their actor", function()
    local hero = Figures.Hero(1, 0, 0)
    local spin, flinch = RotateAnimation(hero), HitEffect()
    spin:PlayAnimation("attack", 0.05)
    flinch:Start(hero, 1)
    assert(near(hero:getAvatarTf().localScale.x, 0.92))
    hero:SetScale(Vector3(2, 2, 2))
    assert(near(hero:getAvatarTf().localScale.x, 1.84))
    Steps.Frames(7)
    assert(hero:GetFacingDir() == FacingDir.Up)
    spin:ChangeFinaleDirection(FacingDir.Left)
    spin:stopAnimation()
    Steps.Frames(6)
    assert(hero:GetFacingDir() == FacingDir.Left and hero:getAvatarTf().localScale.x == 2)

    spin:PlayAnimation("attack", 0)
    flinch:Start(hero, 1)
    hero:Destroy()
    local successor = Figures.Hero(2, 0, 0)
    Steps.Frames(4)
    assert(successor == hero and hero:GetFacingDir() == FacingDir.Right and hero:getAvatarTf().localScale.x == 1 and not spin:isPlaying())
    successor:Destroy()
end)

case("nobody moves a model that serves another", function()
    local former = Figures.Model(ActorType.Npc, BRAMBLES, 0, 0)
    local model = former:getAvatarObject():getAvatarObject()
    ActorFacade.DestroyObject(model)
    local present = Figures.Model(ActorType.Npc, BRAMBLES, 0, 0)
    assert(present:getAvatarObject():getAvatarObject() == model)
    present:PlayAnimationForce("Anim_openCast", true)
    former:PlayAnimationForce("Anim_closeCast", true)
    assert(present:getCurrentAnimationName() == "Anim_openCast")
    former:Destroy()
    present:Destroy()
end)

case("a bone that the next model lacks is where it stands", function()
    local actor = Figures.Hero(1, 0, 0)
    actor:FaceTo(FacingDir.Left)
    local node = actor:GetBoneTf(BoneEnum.Cast)
    assert(node.localPosition.x < -0.4 and node.localScale.x == -1)
    actor:Load(ActorType.Npc, BENCH)
    assert(node.localPosition == Vector3(0, 0, 0) and node.localScale.x == 1)
    actor:Destroy()
end)

case("what plays on after a refusal still tells its own listener", function()
    for _, row in ipairs {
        {Figures.Hero(1, 0, 0), "attack", {"dance.asset", "dance.asset", "dance.asset", "找不到动画：dance"}},
        {Figures.Model(ActorType.Npc, BRAMBLES, 0, 0), "Anim_closeCast", {"can't find animation dance"}},
    } do
        local actor, animation, errors = table.unpack(row)
        local ended, refused = counter(), counter()
        actor:PlayAnimationForce(animation, false, 0, 0, 1, ended.call)
        assert(not actor:PlayAnimationForce("dance", false, 0, 0, 1, refused.call))
        expectErrors(table.unpack(errors))
        Steps.Frames(130)
        assert(ended.count == 1 and refused.count == 0)
        actor:Destroy()
    end
end)

case("a blink outlasts a flinch", function()
    local hero, block = Figures.Hero(1, 0, 0), PropertyBlock()
    local function glow()
        hero:GetComponentOnModel("SkeletonRenderer"):GetPropertyBlock(block)
        return block:GetColor(AvatarUtil.ADDCOLOR_ID)
    end
    hero:playColorBlink(Color(1, 0, 0, 1), 0.4)
    HitEffect():Start(hero, 1)
    assert(glow().g == 1)
    Steps.Frames(12)
    assert(glow().r == 1 and glow().g == 0)
    Steps.Frames(10)
    assert(glow().a == 0)
    hero:Destroy()
end)

case("riders and passengers", function()
    local hero, mount = Figures.Hero(1, 0, 0), Mount()
    mount:MountOn(hero, 1, true)
    hero:setSortOrder(20)
    local parts = hero.transform:Find("Snail").object:GetComponent("RenderSeparator").parts
    assert(parts[0].sortingOrder == 19 and parts[1].sortingOrder == 21 and hero:getAvatarTf().position.z > 0.5)
    hero:SetFlyHeight(2)
    mount:SetRotation(Quaternion())
    assert((hero.transform:Find("Snail").localPosition - Vector3(0, 2, 0)):Length() < 0.01, "it flies as high when it is turned")
    mount:ChangeAlpha(0.3)
    mount:MountOff()
    mount:MountOn(hero, 1, true)
    local block = PropertyBlock()
    hero.transform:Find("Snail").object:GetComponent("RenderSeparator").parts[0]:GetPropertyBlock(block)
    assert(block.isEmpty, "the next vehicle is not as pale")
    mount:Release()
    assert(hero:getAvatarTf().parent == hero.transform and not hero.transform:Find("rider_position"))
    mount:MountOn(hero, 77, false)
    assert(not mount:IsMounting())
    expectErrors("77")

    mount:MountOn(hero, 1, false)
    local splash = PoolManager.LoadGameObject("Effect/CommonEffect/Splash.prefab")
    hero:SetParent(splash.transform)
    PoolManager.DestroyObject(splash)  -- which takes the hero along
    assert(Figures.Hero(1, 0, 0) == hero)
    hero:SetFlyHeight(2)
    assert(hero:getAvatarObject():getAvatarObject().transform.localPosition.y == 2, "he flies by himself")

    local cart, bench = Figures.Model(ActorType.Npc, BENCH, 0, 0), Figures.Model(ActorType.Npc, BENCH, 0, 0)
    local seat = bench:FindChild("Seats/Seat1")
    bench:SetParent(cart:FindChild("Seats/Seat1"))
    hero:SetParent(seat)
    cart:Destroy()
    assert(hero.transform.parent == seat, "only the bench has lost its place")
    bench:Destroy()
    assert(hero.object.activeInHierarchy and hero:getAvatarObject():getAvatarObject().activeInHierarchy)
    hero:Destroy()
end)

case("dresses anew where it stands", function()
    local rig = RtFacade.LoadRt("UI/Roles/Rig.prefab")
    local hero = Figures.Hero(1, 0, 0)
    rig:setModelBoy(hero, nil)
    local place = hero.transform.position
    assert(place:Length() > 1000, "far from the world")
    hero:Load(ActorType.Player, 0, Figures.Skin(2))
    assert(hero.transform.position == place)
    hero:SetPosition(Vector3(0, 0, 0))
    assert(hero.transform.position:Length() < 0.01)
    hero:Destroy()
    RtFacade.UnLoadRt(rig)
end)

-- Each is used roughly, given back in the middle of an animation, and taken again.
for name, take in pairs {
    hero = function() return Figures.Hero(2, 0, 0), "Anim_100_idle", "attack" end,
    live = function() return Figures.Model(ActorType.Monster, MOSSBACK, 0, 0), "idle", "die" end,
    baked = function() return Figures.Model(ActorType.Monster, PUDDLE, 0, 0), "idle", "die" end,
    several = function() return Figures.Model(ActorType.Npc, BRAMBLES, 0, 0), "idle", "Anim_closeCast" end,
    animator = function() return Figures.Model(ActorType.Npc, GATE, 0, 0), "idle", "idle" end,
    static = function() return Figures.Model(ActorType.Npc, BENCH, 0, 0), "idle", "idle" end,
} do
    case(name .. " comes from its pool as new", function()
        local function look()
            local actor, idle, other = take()
            actor:PlayAnimationWeak(idle, true)
            local mount = ActorFacade.loadMount(actor, 1)
            Steps.Frames(12)
            return Figures.Picture(), actor, mount, other
        end
        local fresh, actor, mount, other = look()
        local model, stale = actor:getAvatarObject():getAvatarObject(), counter()
        actor:PlayAnimationForce(other, false, 0, 0, 1, stale.call)
        actor:setColor(Color(1, 0, 0, 1))
        actor:SetRendererAlpha(0.4)
        actor:playWhiteBlink()
        actor:setBlendTexture(1, ResFacade.LoadTexture2DByPath("Npc/Bench.png"))
        actor:FaceTo(FacingDir.Left)
        actor:SetScale(Vector3(2, 2, 2))
        actor:SetFlyHeight(1)
        actor:ChangeAllDirSkin(1, AvatarPart.Coat, 501)
        mount:ChangeAlpha(0.3)
        mount:ChangeDirection(FacingDir.Left)
        Steps.Frames(2)
        actor:PauseAnimation()
        assert(Figures.Picture() ~= fresh)
        actor:Destroy()

        local again, successor = look()
        assert(successor:getAvatarObject():getAvatarObject() == model and again == fresh)
        Steps.Frames(50)
        assert(stale.count == 0)
        successor:Destroy()
    end)
end

case("figures share no colour and no part", function()
    for _, take in ipairs {
        function(x) return Figures.Hero(1, x, 0), "Anim_100_idle" end,
        function(x) return Figures.Model(ActorType.Monster, MOSSBACK, x, 0), "idle" end,
        function(x) return Figures.Model(ActorType.Monster, PUDDLE, x, 0), "idle" end,
    } do
        local seen, idle = take(0)
        local unseen = take(50)
        seen:PlayAnimationForce(idle, true)
        seen:PauseAnimation()
        local before = Figures.Picture()
        unseen:setAddColor(Color(1, 1, 1, 1))
        unseen:SetRendererAlpha(0.5)
        unseen:ChangeAllDirSkin(1, AvatarPart.Hair, 202)
        assert(Figures.Picture() == before)
        seen:setAddColor(Color(1, 1, 1, 1))
        assert(Figures.Picture() ~= before)
        seen:Destroy()
        unseen:Destroy()
    end
end)

case("dressing and repacking", function()
    local hero = Figures.Hero(1, 0, 0)
    local renderer = hero:GetComponentOnModel("SkeletonRenderer")
    local function materials() return renderer.sharedMaterials.Count end
    local sheet = renderer.sharedMaterials[0]
    hero:ChangeAllDirSkin(1, AvatarPart.Weapon, 12345)
    expectErrors("12345", "皮肤数据不存在：[shortSkinId] = 12345  [FacingDir] = Right")
    hero:ChangeAllDirSkin(1, AvatarPart.Weapon, 901)
    assert(materials() == 1 and renderer.sharedMaterials[0] == sheet, "all that he wears is one draw")

    local avatar = hero:getAvatarObject():GetDirSkeleton(FacingDir.Left)
    avatar:SetVisible(false)
    avatar:TryRepack()
    assert(renderer.sharedMaterials[0] == sheet)
    avatar:SetVisible(true)
    hero:SetRendererAlpha(0.5)
    assert(materials() == 1 and renderer.sharedMaterials[0] ~= sheet)
    hero:ChangeAllDirSkin(1, AvatarPart.Weapon, 902)
    assert(materials() == 3, "it can still be dressed")
    hero:Destroy()
end)

case("a raised queue takes in new parts, and nobody else's", function()
    local hero = Figures.Hero(1, 0, 0)
    local function queue()
        local materials = hero:GetComponentOnModel("SkeletonRenderer").sharedMaterials
        return materials[materials.Count // 2].renderQueue  -- the weapon's, where it has one of its own
    end
    hero:getAvatarObject():GetDirSkeleton(FacingDir.Left):TryRepack()
    hero:getAvatarObject():changeRenderQueue()
    hero:ChangeAllDirSkin(1, AvatarPart.Weapon, 902)
    Steps.Frames(5)
    assert(queue() == 3001)
    hero:ChangeAllDirSkin(1, AvatarPart.Weapon, 901)
    hero:Destroy()
    hero = Figures.Hero(1, 0, 0)
    Steps.Frames(5)
    assert(queue() == 3000)
    hero:Destroy()
end)

case("a crop shows its live or its baked figures", function()
    local crop = SceneObject.New("Crop")
    local plant = crop:AddComponent("Plant")
    local live = ResFacade.LoadGameObjectByPath("Npc/Mira_r.prefab")
    local baked = ResFacade.LoadGameObjectByPath("Monster/Puddle_r.prefab")
    plant.animations, plant.GPUAnimations = {live:GetComponent("SkeletonRenderer")}, {baked:GetComponent("GPUAnimation")}
    plant.EnableGPUAnimation = true
    plant:PlayAnimation("run", true)
    assert(baked.activeSelf and not live.activeSelf and baked:GetComponent("GPUAnimation"):GetCurClip().name == "run")
    plant.EnableGPUAnimation = false
    plant:PlayAnimation("dance", true)
    assert(live.activeSelf and not baked.activeSelf)
    expectErrors("dance")
    for _, object in ipairs {crop, live, baked} do object:Destroy() end
end)

case("parts can be tried on without an actor", function()
    local test = ResFacade.LoadGameObjectByPath("Roles/prefab/player_r.prefab"):AddComponent("AvatarTest")
    test.headPartData, test.eyePartData = AvatarUtil.getAvatarPartData(101), AvatarUtil.getAvatarPartData(301)
    test:updateAvatar()
    assert(test:getSkelAnimation().sharedMaterials.Count == 1)
    test:clearAllAttachment()
    assert(test:getSkelAnimation().sharedMaterials.Count == 0)
    local skeleton = test:getSkelAnimation().skeleton
    local eyes = AttachmentId(skeleton:FindSlot("eyes"), "eyes")
    local worn = AvatarUtil.changeAttachment(skeleton, test.eyePartData, {eyes, AttachmentId(0, "hat")}, nil, {})
    assert(worn.Count == 1 and worn[0] == eyes and skeleton:GetAttachment(eyes.slotIndex))
    AvatarUtil.clearAttachment(skeleton, worn)
    assert(not skeleton:GetAttachment(eyes.slotIndex))
    test.object:Destroy()
end)

Harness.Quit(0)
