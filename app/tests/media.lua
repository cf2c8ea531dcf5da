-- What is heard and what glitters: music, clicks, the spark of a tap, a blurred background, and the page "Media".
local Steps = dofile(Harness.folder .. "/support/Steps.lua")

local MEDIA, RIG = "UI_Widgets/Panel/Pages/Media/", "UI/Prefab/Rig.prefab"

local function component(path, class) return Steps.Find(path).object:GetComponent(class) end
local function isLoud() return Harness.Listen() > 0.005 end
local function waitForSilence() Steps.Until("silence", function() return not isLoud() end) end

---- The title screen

Steps.Window("UI_LoginIn")
Steps.Until("the title's music", isLoud)
AudioFacade.SetMusicMute(true)
waitForSilence()
Steps.Tap("UI_LoginIn/Buttons/Quit")
Steps.Until("a click", isLoud)
Steps.Tap("UI_Alert/Panel/Buttons/Cancel")
AudioFacade.SetMusicMute(false)

local sparks = SceneObject.Find("TouchEffectCanvas").transform
local function countSparks()
    local count = 0
    for i = 0, sparks.childCount - 1 do count = count + (sparks:GetChild(i).object.activeSelf and 1 or 0) end
    return count
end
Steps.Frames(60)
assert(countSparks() == 0)
for _, pause in ipairs({4, 12, 4}) do  -- the second tap comes too soon
    Harness.Tap(300 + 20 * pause, 500)
    Steps.Frames(pause)
end
assert(countSparks() == 2 and sparks.childCount == 2, "sparks are used again")
Steps.Shot("spark")

---- A blurred background

Steps.ShowHud()
waitForSilence()  -- the music ends with its window
Steps.Menu("News")
local background = component("UI_Main/Inside/UI_News/Background", "XUIBGUIBlur")
assert(background.texture.width == 512 and background.color.a == 1)
Steps.Frames(40)
Steps.Shot("news")
Steps.Tap("UI_Main/Inside/UI_News/Panel/Ok")

---- The page

XUIManager.OpenWindow("UI_Widgets")
Steps.Window("UI_Widgets")
Steps.Tap("UI_Widgets/Panel/Menu/Tree/Node2/Title")
Steps.Tap("UI_Widgets/Panel/Menu/Tree/Node2/Node0/Title")
assert(Steps.Find(MEDIA:sub(1, -2)).object.activeSelf)

local icon = component(MEDIA .. "A/Icon", "Image")
local first = icon.sprite
Steps.Tap(MEDIA .. "A/Icon")
assert(first and icon.sprite and icon.sprite ~= first)

local figure = component(MEDIA .. "B/Figure", "XUISkelAnimation")
local function playing() return figure.skeletonGraphic.tracks:GetCurrent(0).animation.name end
Steps.Tap(MEDIA .. "B/Poke")
assert(playing() == "birth")
Steps.Until("the figure to calm down", function() return playing() == "idle" end)
assert(figure:GetBoneTf("overHead").localPosition.y > 50 and figure:GetBoneTf("root") == figure.transform)
assert(figure:GetBoneFollower("overHead") == figure:GetBoneFollower("overHead") and not figure:GetBoneFollower("tail?").enabled)

local video, loops = component(MEDIA .. "C/Frame/Video", "XVideo"), 0
video:SetOnLoopPointReachedCallback(function() loops = loops + 1 end)
Steps.Until("the video's end", function() return loops > 0 end)
assert(video:IsPlaying() and math.abs(video:GetLength() - 2) < 0.1)

local turntable = component(MEDIA .. "E/Turntable", "UIModel")
local middle = XUIManager.UICamera:WorldToScreenPoint(turntable.transform.position)
Harness.Press(0, middle.x, middle.y)
for step = 1, 4 do
    Steps.Frames(1)
    Harness.Move(0, middle.x - 20 * step, middle.y)
end
Harness.Release(0, middle.x - 80, middle.y)
Steps.Frames(50)
assert(math.abs(turntable.mModelTransform.localEulerAngles.y - 40) < 11, "half a degree for a pixel")
Steps.Shot("media")

Steps.Tap(MEDIA .. "F/Open")  -- off screen no browser starts
assert(not component(MEDIA .. "F/Page/View", "WebView").isShown, "Escape closes the window, not the page")
local web, view, refused = component(MEDIA .. "F/Page", "XUIWebView"), SceneObject.New("View"), 0
web:AddWebViewErrorReceivedCallBack(function() refused = refused + 1 end)
web:InitWebView(view)
web:OpenWebView("")
web:OpenWebView("file:///etc/passwd")
assert(refused == 1)

-- The video's texture goes to whoever asks next, so nothing may show it any more.
local image = video.m_RawImage
video:PlayVideo()
local texture = image.texture
assert(texture.height == 256)
video:DestroyComponent()
assert(image.texture == nil and RenderTexture.TakeTemporary(256, 256) == texture)

XUIManager.CloseWindow("UI_Widgets")
Steps.Frames()

---- Rigs

local container = SceneObject.Find("RtContainer").transform
assert(container.childCount == 0, "the page has unloaded its rigs")

local textures = {}
local function note(texture)
    for _, known in ipairs(textures) do
        if known == texture then return end
    end
    table.insert(textures, texture)
end
for round = 1, 100 do
    local rigs = {}
    for i = 1, 3 do
        rigs[i] = RtFacade.LoadRt(RIG)
        note(rigs[i]:GetRT())
        assert(rigs[i].transform.position.x == 2950 + 50 * i)
    end
    if round == 1 then
        local crystal = ResFacade.LoadGameObjectByPath("UI/Widgets/Crystal.prefab")
        rigs[2]:setModel(crystal)
        rigs[2]:setModel(crystal.transform)
        Steps.Frames(1)
        assert(not CameraManager.Instance:IsInCameraView(crystal.transform.position))
        for i, rig in ipairs(rigs) do
            local own = rig:GetRT()
            local _, drawn = SceneEvla(rig.m_Camera, 32, 32, 0, 0, 0):GetCameraOverDrawData()
            assert((drawn > 0) == (i == 2), "a rig shows its own model only")
            rig:SetRT(own)
        end
    end
    for _, rig in ipairs(rigs) do
        RtFacade.UnLoadRt(rig)
        RtFacade.UnLoadRt(rig)
    end
    Steps.Frames(1)
end
assert(#textures == 3, "as many textures as were in use together")
assert(not pcall(RtFacade.LoadRt, "UI/Widgets/Crystal.prefab") and container.childCount == 0)
Harness.Quit(0)
