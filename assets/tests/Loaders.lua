-- Fixture: LoaderTest

function AnAssetComesWithWhatItNeeds()
    local menu = ResFacade.LoadGameObjectByPath("UI/Menu.prefab")
    assert(menu.name == "Menu" and menu:GetComponent("Image").sprite.name == "Gold")
    same(ResFacade.LoadSpriteByPath("ui/icon/gold.png").name:lower(), "gold")
end

function WhatIsCachedCompletesInsideTheCall()
    local texts = {}
    local function keep(text) texts[#texts + 1] = text end
    local loader = XResourceLoader.Instance
    local first = loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep)
    loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep)
    assert(#texts == 0 and not first.IsDone and first.assetPath == "Config/1.bytes")
    waitFor(function() return first.IsDone end)
    assert(#texts == 2 and texts[1] == texts[2])
    assert(loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep) == nil and #texts == 3)
    same(loader:LoadAsset("Config/1.bytes", TextAsset), texts[1])
    loader:UnLoadCacheResource(true)
    assert(loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep) and #texts == 3)
end

function AnAssetThatIsMissingInTheBackgroundStaysMissing()
    local loader, answers = XResourceLoader.Instance, 0
    local function count(asset) assert(asset == nil); answers = answers + 1 end
    loader:LoadAssetAsync("Config/None.bytes", TextAsset, count)
    waitFor(function() return answers == 1 end)
    assert(logged() == "can not find bundle name for:Config/None.bytes, from project:client_bundle\n" ..
        "AssetLoader From Bundle Error:Config/None.bytes\ncan not find asset:Config/None.bytes\n")
    assert(loader:LoadAssetAsync("Config/None.bytes", TextAsset, count) == nil and answers == 2)
    same(loader:LoadAsset("Config/None.bytes", TextAsset), nil)
    same(logged(), "")
    -- At once, it is looked for again.
    for _ = 1, 2 do
        same(loader:LoadAsset("UI/Icon/None.png", Texture), nil)
        assert(logged():find("UI/Icon/None.png is not find! assets/restoclient/UI/Icon/None.png", 1, true))
    end
end

function AnotherClassIsAMiss()
    local loader = XResourceLoader.Instance
    local texture = loader:LoadAsset("UI/Icon/Gold.png", Texture)
    local sprite = loader:LoadAsset("UI/Icon/Gold.png", Sprite)
    assert(texture.width == 4 and sprite ~= nil and sprite ~= texture)
    same(loader:LoadAsset("UI/Icon/Gold.png", Texture), texture)
    same(loader:LoadAllAsset("UI/Icon/Gold.png", Material).Count, 1)
end

function AnotherClassHidesNothing()
    local answers, template = 0
    ResFacade.LoadDataAssetByPathAsync("UI/Menu.prefab", function(asset) answers = answers + (asset and 9 or 1) end)
    ResFacade.LoadPrefabAsyncByPath("UI/Menu.prefab", function(loaded) template = loaded end)
    waitFor(function() return answers > 0 and template end)
    assert(answers == 1 and logged() == "can not find asset:UI/Menu.prefab\n")
    assert(ResFacade.LoadPrefabByPath("UI/Menu.prefab"))
end

function FiveAssetsAreOnTheirWayAndOthersWait()
    local done, doneAtStart = 0, {}
    for i = 1, 6 do
        XResourceLoader.Instance:LoadAssetAsync("Config/" .. i .. ".bytes", TextAsset, function() done = done + 1 end,
            function() doneAtStart[i] = doneAtStart[i] or done end)
    end
    waitFor(function() return done == 6 end)
    assert(doneAtStart[5] == 0 and doneAtStart[6] > 0)
end

function WhoStopsWaitingHearsNothing()
    local loader, heard = XResourceLoader.Instance, ""
    local function wait(path, name)
        return loader:LoadAssetAsync(path, TextAsset, function() heard = heard .. name end)
    end
    wait("Config/1.bytes", "a"):StopRequest()
    local b, c = wait("Config/2.bytes", "b"), wait("Config/2.bytes", "c")
    frame()
    b:StopRequest()
    waitFor(function() return c.IsDone end)
    assert(heard == "c" and not b.IsDone)
    assert(loader:LoadAsset("Config/1.bytes", TextAsset))
end

function ACallbackThatFailsStopsNobody()
    local loader, done = XResourceLoader.Instance, false
    loader:LoadAssetAsync("Config/1.bytes", TextAsset, function() error("oops") end)
    loader:LoadAssetAsync("Config/1.bytes", TextAsset, function() done = true end)
    waitFor(function() return done end)
    local errors = logged()
    assert(errors:find("Asset LoadComplete Callback Error:\n", 1, true) and errors:find("oops"))
end

function ABundleComesWithWhatItNeeds()
    local loader, bundle = XResourceLoader.Instance
    same(loader:GetBundleName("UI/Menu.prefab"), "c_ui.bundle")
    local group = loader:LoadBundleAsync("UI/Menu.prefab", function(loaded) bundle = loaded end)
    waitFor(function() return group.IsDone end)
    assert(bundle and loader:LoadBundleByName("c_ui.bundle") == bundle)
    loader:TestSaveBundleList()
    local names = FileUtils.GetString(folder .. "/BundleLoad_2.log")  -- in the order in which they came
    assert(names == "a_ui_icon.bundle\nc_ui.bundle\n" or names == "c_ui.bundle\na_ui_icon.bundle\n", names)
    bundle = nil
    assert(loader:LoadBundleAsync("ui/menu.prefab", function(loaded) bundle = loaded end) == nil and bundle)
end

function WhoCannotWaitOvertakesWhoCan()
    local loader, late = XResourceLoader.Instance
    loader:LoadBundleAsync("UI/Menu.prefab", function(loaded) late = loaded end)
    frame()
    local bundle = loader:LoadBundleByName("c_ui.bundle")
    waitFor(function() return late end)
    same(late, bundle)
end

function AFailedBundleIsNotTriedAgain()
    local loader = XResourceLoader.Instance
    same(loader:LoadBundleByName("c_none.bundle"), nil)
    same(logged(), "Can not find BundleFile For:c_none.bundle\n")
    same(loader:LoadBundleByName("c_none.bundle"), nil)
end

function FilesComeInOrder()
    local loader, heard = XResourceLoader.Instance, {}
    local function keep(bytes) heard[#heard + 1] = bytes or "nothing" end
    loader:LoadFileAsync("", keep)
    same(heard[1], "")
    loader:WriteFileAsync(folder .. "/a", "old")
    loader:WriteFileAsync(folder .. "/a", "new\0")
    loader:WriteFileAsync(folder .. "/a", nil)
    loader:LoadFileAsync(folder .. "/none", keep)
    for _ = 1, 3 do loader:LoadFileAsync(folder .. "/a", keep) end
    loader:StopLoadFile(folder .. "/a")
    same(#heard, 1)
    waitFor(function() return #heard == 4 end)
    assert(heard[2] == "nothing" and heard[3] == "new\0" and heard[4] == "new\0")
    local errors = logged()
    assert(errors:find("FileLoader: StartLoad Error:\n", 1, true))
    assert(errors:find("FileLoader: Load file error:" .. folder .. "/none", 1, true))
end

function ScenesComeThroughTheEmptyScene()
    local last, done, rises = 0, 0, true
    local function progress(p) rises = rises and p >= last; last = p end
    ResFacade.LoadLevelAsyncMax("Town", progress, function() done = done + 1 end)
    waitFor(function() return done > 0 end)
    frame(0.02, 3)
    assert(rises and last == 1 and done == 1 and SceneObject.Find("Well"))
    -- The active scene is not loaded again.
    SceneObject.Find("Well").name = "Mine"
    last = 0
    ResFacade.LoadSceneAsync("Town", progress, function() done = done + 1 end)
    assert(last == 1 and done == 1)
    frame()
    ResFacade.LoadLevel("Town")
    assert(done == 2 and SceneObject.Find("Mine"))
    ResFacade.LoadLevel("Harbour")
    assert(SceneObject.Find("Pier") and not SceneObject.Find("Mine"))
end

function OnlyTheLastSceneCounts()
    for _ = 1, 2 do  -- with their bundle on its way, and with the scenes themselves
        local heard = ""
        for _, name in ipairs({"Town", "Harbour", "Town", "Harbour"}) do
            ResFacade.LoadSceneAsync(name, nil, function() heard = heard .. name end)
        end
        waitFor(function() return heard ~= "" end)
        frame(0.02, 5)
        assert(heard == "Harbour" and SceneObject.Find("Pier") and not SceneObject.Find("Well"))
        ResFacade.LoadSceneAsync("Lake", nil, function() heard = "Lake" end)
        frame()
        ResFacade.LoadLevel("Town")
        frame(0.02, 5)
        assert(heard == "Harbour" and SceneObject.Find("Well") and not SceneObject.Find("Boat"))
    end
end

function ScenesBesideAnotherAreNotLost()
    for _, pause in ipairs {0, 1} do
        local heard = ""
        local function load(name, mode)
            ResFacade.LoadSceneAsync(name, nil, function() heard = heard .. name end, mode)
            frame(0.02, pause)
        end
        load("Town", 0)
        load("Harbour", 1)
        load("Lake", 1)
        waitFor(function() return heard == "TownHarbourLake" end)
        assert(SceneObject.Find("Well") and SceneObject.Find("Pier") and SceneObject.Find("Boat"))
        ResFacade.LoadLevel("EmptyScene")
    end
end

function AMissingSceneCompletesToo()
    local done = false
    ResFacade.LoadSceneAsync("Nowhere", nil, function() done = true end)
    waitFor(function() return done end)
    assert(logged():find("加载场景失败:Nowhere", 1, true))
    ResFacade.LoadLevel("Nowhere")
    assert(logged():find("加载场景失败:Nowhere", 1, true))
end
