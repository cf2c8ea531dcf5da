-- Pictures, figures, a video and a web page in a window. The two rigs exist only while the page shows.
local ICONS = {"Apple", "Shell", "Potion", "Key", "Gem"}
local RIG = "UI/Prefab/Rig.prefab"
local ADDRESS = "https://example.org/"

local WidgetsMedia = Class("WidgetsMedia")

local function initIcon(icon)
    local shown = 1
    icon:SetData(ICONS[shown])
    icon:SetClickCallback(function()
        shown = shown % #ICONS + 1
        icon:SetData(ICONS[shown])
    end)
    EffectHelper.CreatEffect(1, icon.transform, CanvasBindType.Default, 0)
end

local function initFigure(figure, name, poke)
    name.transform:SetParent(figure:GetBoneTf("overHead"), false)
    poke:SetClickCallback(function()
        figure:PlayAnimation("birth", false, function() figure:PlayAnimation("idle", true) end)
    end)
end

function WidgetsMedia:OnInitComponent(page)
    self.page = page
    initIcon(page:GetUI("Icon"))
    initFigure(page:GetUI("Figure"), page:GetUI("Name"), page:GetUI("Poke"))

    local web = page:GetUI("Page")
    local view = web.transform:Find("View").object
    web:InitWebView(view)
    page:GetUI("Open"):SetClickCallback(function()
        web:OpenWebView(ADDRESS)
        view:GetComponent("WebView"):Hide()  -- the page lies in the browser, so the next Escape is not for it
        -- Nothing tells whether there is a browser.
        XUIManager.OpenWindow("UI_ErrorTips", "Your browser was asked for " .. ADDRESS)
    end)
end

function WidgetsMedia:OnEnableComponent()
    local page = self.page
    local video = page:GetUI("Video")
    video.isLooping = true
    video:SetData("Showcase/Sunrise.mp4")

    local snail = ResFacade.LoadGameObjectByPath("UI/Widgets/Snail.prefab")
    self.portrait = RtFacade.LoadRt(RIG)
    self.portrait.offset = Vector3(-0.15, -0.8, 0)
    self.portrait:setModel(snail, page:GetUI("Portrait"))
    self.portrait:SetCameraData(snail:GetComponent("ModelToUICameraParam"))

    local turntable = page:GetUI("Turntable")
    self.stand = RtFacade.LoadRt(RIG)
    self.stand.m_Container.localEulerAngles = Vector3(-14, 0, 0)
    turntable.object:GetComponent("RawImage").texture = self.stand:GetRT()
    turntable.mModelCamera, turntable.mHeroContainer = self.stand.m_Camera, self.stand.m_Container.object
    turntable:CreatModel(ResFacade.LoadPrefabByPath("UI/Widgets/Crystal.prefab"))
end

function WidgetsMedia:OnDisableComponent()
    RtFacade.UnLoadRt(self.portrait)
    RtFacade.UnLoadRt(self.stand)
end

return WidgetsMedia
