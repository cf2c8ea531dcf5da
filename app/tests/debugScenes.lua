-- A developer's way from the title screen through the overlay into every test scene.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local wait, press = Steps.Frames, Steps.TapOverlay

local SLOTS = {}
for slot, name in ipairs {"Damage", "Title", "Widgets", "SkinAllClothes", "SkinOneClothes", "SkinAtlases", "SkinHair", "Probes", "CameraTest",
                          "Showcase", "Toolkit", "close", "Mine"} do
    SLOTS[name] = slot
end

local function find(name, class) return assert(SceneObject.Find(name), name):GetComponent(class) end
local function choose(button)
    if not XPerformance.instance.isShow then press(0) end
    press(SLOTS[button])
end
local function load(scene)
    choose(scene)
    assert(Scene.GetActive().name == scene, scene)
end
local function tap(control)
    local point = find("ControlsCamera", "Camera"):WorldToScreenPoint(SceneObject.Find(control).transform.position)
    Harness.Tap(point.x, point.y)
    wait()
end
local function textures(figure)
    local seen, count = {}, 0
    for slot = 0, figure.skeleton.slotCount - 1 do
        local shown = figure.skeleton:GetAttachment(slot)
        local texture = shown and shown.image.sprite.texture
        if texture and not seen[texture] then seen[texture], count = true, count + 1 end
    end
    return count
end

---- The overlay

Steps.Window("UI_LoginIn")
local pressed = ""
XPerformance.AddGmButton("Mine", function() pressed = pressed .. "first" end)
XPerformance.AddGmButton("Mine", function() pressed = pressed .. "second" end)
press(SLOTS.Mine)
assert(pressed == "", "the row is folded in")
press(0)
press(SLOTS.Mine)
assert(pressed == "first")
Steps.Until("a frame rate", function() return XPerformance.instance.mFps > 0 end)
Steps.Shot("overlay")

---- The walkers

for scene, class in pairs {SkinAllClothes = "AllClothes_OneDir", SkinOneClothes = "OneClothes_OneDir", SkinAtlases = "OneSkeWithDiffAtlas"} do
    load(scene)
    local walker = find("Walker", "ChangeSkin_" .. class)
    local hasEight = scene == "SkinAllClothes"
    local function visible()
        local count = 0
        for i = 0, walker.transform.childCount - 1 do
            local child = walker.transform:GetChild(i)
            if child.object.name == "Skeleton" and child.object.activeSelf and child.localScale.x > 0 then count = count + 1 end
        end
        return count
    end
    assert(walker.transform.childCount == 1 + (hasEight and 8 or 5))

    walker:ChangeDir(2)
    local left = walker.m_CurrentSkeleton
    assert(left.skeleton.scaleX == 1)
    walker:ChangeDir(6)
    local right = walker.m_CurrentSkeleton
    assert(right.skeleton.scaleX == -1 and (right ~= left) == hasEight and visible() == 1)
    assert(right.tracks:GetCurrent(1).animation.name == "walk")

    Steps.Until("pieces of several sets", function() tap("Mix") return textures(right) > 1 end)
    tap("Done")
    assert(right.skeleton.skin.name == "Repacked skin" and textures(right) == 1)

    tap("SetActive")
    tap("Mount")
    walker:ChangeDir(5)
    assert(visible() == 1 and walker.m_CurrentSkeleton.object.activeSelf, "the other way of hiding shows what the first one hid")
    assert(walker.m_CurrentSkeleton.tracks:GetCurrent(1).animation.name == "ride")
    Steps.Shot(scene)
    tap("Mount")
    assert(not SceneObject.Find("follower"))

    walker:ChangeDir(7)
    tap("AutoDir")
    local from = walker.transform.position
    wait(10)
    assert(tostring(walker.transform.position - from) == tostring(Vector3(0.2, 0, 0.2)))
    tap("AutoSkin")
    Steps.Until("a mix by itself", function() return right.skeleton.skin.name ~= "Repacked skin" end)
end

load("SkinHair")
local figure = find("Walker", "ChangeSkin_HairAnimTest").m_CurrentSkeleton
tap("Mix")
assert(figure.skeleton.skin.name == "Repacked skin" and textures(figure) == 1)
assert(figure.skeleton:GetAttachment(figure.skeleton:FindSlot("hair")) and not figure.skeleton:GetAttachment(figure.skeleton:FindSlot("coat")))
Steps.Shot("SkinHair")

---- The probes

load("Probes")
tap("Mix")
local pool = SceneObject.Find("Pool").transform
assert(pool.childCount == 3 and pool:GetChild(2).object.name == "2", "only the active target is copied")
local stepped = find("Stepped", "SkelAnimTest")
local pose = stepped.currentFrame
wait(10)
assert(stepped.currentFrame == pose + 5, "a pose in two frames: what is left over is dropped")
wait(25)
assert(find("Probes", "FPSShow").strFPSValue == "50.00000 FPS")
assert(find("Probes", "SeperateTest").skeAnim.transform.childCount == 2)
assert(find("Picture", "RawImageProbe").rawImage)
Harness.Key("C", true)
wait(10)
local digits = SceneObject.Find("UIRoot/Digits").transform
local function countActive(transform)
    local count = transform.object:GetComponent("TextGraphic") and transform.object.activeInHierarchy and 1 or 0
    for i = 0, transform.childCount - 1 do count = count + countActive(transform:GetChild(i)) end
    return count
end
assert(countActive(digits) >= 10 and countActive(digits) <= 20, "ten numbers, some with a burst, however long the key is held")
Steps.Shot("Probes")
Harness.Key("C", false)
Steps.Until("a new target", function() return find("Wanderer", "RandomMove").m_targetPos.x > 0 end)

for _, scene in ipairs {"CameraTest", "Showcase", "Toolkit"} do
    load(scene)
    assert(scene ~= "Showcase" or find("Video", "RawImage").texture, "the video is seen")
    Steps.Shot(scene)
end
choose("Title")
Steps.Window("UI_LoginIn")
choose("Damage")
Steps.Tap("UI_FightTool/Buttons/btn_start")  -- there is no own player to measure
Steps.Tap("UI_FightTool/Buttons/btn_zoom")
assert(not Steps.Find("UI_FightTool/Panel").object.activeSelf, "windows take taps as before")

---- "close" closes whichever overlay there is

choose("close")
assert(not XPerformance.instance)
GmUtil.ShowGmTools()
choose("close")
assert(not XPerformance.instance)
GmUtil.ShowGmTools()
GameConsts.ShowDebug = false
GmUtil.ShowGmTools()
assert(not XFacade.xEngineGO:GetComponent("XPerformance"))
Harness.Quit(0)
