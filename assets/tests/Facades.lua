-- Fixture: LoaderTest

function ExtensionsAreAddedWhereTheyAreMissing()
    same(ResFacade.LoadTextAssetByPath("Config/1").name, "1")
    same(ResFacade.LoadLuaBytes("Main.lua"), "return 1")
    local copy, source
    ResFacade.LoadPrefabAsyncByPath("UI/Menu", function(loaded) source = loaded end)
    waitFor(function() return source end)
    same(ResFacade.LoadGameObjectAsyncByPath("UI/Menu", function(loaded) copy = loaded end), nil)
    same(copy.name, "Menu")
    same(ResFacade.LoadAnimationClipByPath("UI/Glow.fbx").length, 3)
    same(ResFacade.LoadFont("UI/Bold"), nil)
    assert(logged():find("UI/Bold.fontsettings is not find!", 1, true))
    same(ResFacade.LoadLuaBytes("None.lua"), nil)
    assert(logged():find("LoadLuaBytes Error:QuinceLua/None.lua", 1, true))
end

function OnlyDataAssetsAnswerAlways()
    local answers, templates = 0, 0
    ResFacade.LoadDataAssetByPathAsync("UI/None.asset", function(asset) answers = answers + 1 end)
    ResFacade.LoadPrefabAsyncByPath("UI/None", function() templates = templates + 1 end)
    waitFor(function() return answers == 1 end)
    frame(0.02, 5)
    same(templates, 0)
    logged()
end

function PartsOfScenesAlwaysAnswer()
    local builtIn, window = EngineResource.GetInstance()
    builtIn:LoadUIPrefab("Tip", function(copy) window = copy end)
    same(window.name, "Tip")
    fails("not implemented", function() builtIn:LoadSprite("Gold") end)
    EngineResource.SetInstance(CustomEngineResource())
    local heard = {}
    local function load(path)
        local index = #heard + 1
        heard[index] = false
        EngineResource.GetInstance():LoadSceneObjectAsync(path, function(asset) heard[index] = asset or "nothing" end,
            ObjectTemplate)
        waitFor(function() return heard[index] end)
        return heard[index]
    end
    same(load("Assets/ResToClient/Port/Crate.prefab").name:lower(), "crate")
    same(load("Assets/ResToClient/Port/None.prefab"), "nothing")
    logged()
    same(load("Port/Crate.prefab"), "nothing")
    same(logged(), "Not a path of the content: Port/Crate.prefab\n")
    EngineResource.SetInstance(nil)
end

function SimplePoolsKeepTheirObjectsActive()
    local parent = SceneObject.New("Titles").transform
    local pools = SimplePools(parent)
    local handle = pools:GetPooledObject("Port/Crate.prefab")
    local crate = handle.gameObject
    same(crate.transform.parent, parent)
    pools:ReleasePooledObject(handle)
    pools:ReleasePooledObject(handle)
    assert(crate.activeInHierarchy and crate.transform.localScale == Vector3())
    same(crate.transform.localPosition, Vector3(-3000, -3000, 0))
    local again = pools:GetPooledObject("Port/Crate.prefab")
    assert(again.gameObject == crate and crate.transform.localScale == Vector3(1, 1, 1))
    local other = pools:GetPooledObject("Port/Crate.prefab")
    assert(other.gameObject ~= crate)
    pools:ReleasePooledObject(other)
    pools:Clear()
    frame()
    same(parent.childCount, 1)
    same(pools:GetPooledObject("Port/None.prefab"), nil)
    logged()
end

function WhatIsReleasedTwiceIsTakenOnce()
    local pool = SimplePool("Port/Crate.prefab", nil)
    local crate = pool:GetGameObject()
    pool:Release(crate)
    pool:Release(crate)
    assert(pool:GetGameObject() == crate and pool:GetGameObject() ~= crate)
end

function TheCacheDropsWhatWasNotUsedForLongest()
    local cache, out = XAssetCache(), ""
    local text = ResFacade.LoadTextAssetByPath("Config/1")
    cache:SetCacheCount(2)
    cache:SetKickoutCallback(function(name) out = out .. name end)
    cache:Add("a", text)
    cache:Add("b", nil)
    cache:Add("a", nil)
    cache:Add("c", text)
    assert(out == "b" and cache:Get("a") == text and not cache:ContainsKey("b"))
    assert(select("#", cache:TryGet("a", Texture)) == 2 and not cache:TryGet("a", Texture))
    fails("has no b", function() cache:Get("b") end)
    cache:UpdateCache()
    frame(0.25, 500)
    cache:UpdateCache()
    same(out, "bc")
end

function FilesAndFolders()
    local file, copy = folder .. "/a/b/file", folder .. "/copy"
    assert(FileUtils.CreateDirectory(folder .. "/a/b") and FileUtils.CreateDirectory(folder .. "/a/b"))
    assert(FileUtils.WriteFile(file, "01234") and FileUtils.WriteFile(file, "abcdef", 2, 3))
    assert(FileUtils.GetString(file) == "cde34" and FileUtils():GetBytes("") == "")
    assert(not FileUtils.WriteFile(file, "abc", 2, 2) and not FileUtils.WriteFile(file, "abc", -1, 2))
    same(FileUtils():GetBytes(folder .. "/none"), nil)
    same(select(2, logged():gsub("\n", "")), 3)
    fails("none", function() FileUtils.GetString(folder .. "/none") end)
    FileUtils.CopyDirectory(folder .. "/a", copy, false)
    same(FileUtils.GetString(copy .. "/b/file"), "cde34")
    fails("exist", function() FileUtils.CopyDirectory(folder .. "/a", copy, false) end)
    FileUtils.CopyDirectory(folder .. "/a", copy, true)
    FileUtils.DeleteFiles(copy)
    assert(FileUtils.IsDirectoryExist(copy) and not FileUtils.IsDirectoryExist(copy .. "/b"))
    assert(FileUtils.DeleteFile(file) and FileUtils.DeleteFile(file) and not FileUtils.IsFileExists(file))
    assert(FileUtils.DeleteDirectory(folder .. "/a") and FileUtils.DeleteDirectory(folder .. "/a"))
end

function DeletingKeepsTheOrderOfTheCalls()
    local file, bytes = folder .. "/a/file", ("x"):rep(4000000)
    for _, delete in ipairs {
        function() FileUtils.DeleteFile(file) end,
        function() FileUtils.DeleteFiles(folder .. "/a") end,
        function() FileUtils.DeleteDirectory(folder .. "/a/") end,
    } do
        XResourceLoader.Instance:WriteFileAsync(FileUtils.CreateDirectory(folder .. "/a") and file, bytes)
        delete()
        assert(not FileUtils.IsFileExists(file))
        frame()
    end
    FileUtils.WriteFile(folder .. "/file", "no folder")
    assert(FileUtils.DeleteDirectory(folder .. "/file") and FileUtils.IsFileExists(folder .. "/file"))
end

function NothingIsNilBothWays()
    assert(VersionManager.Instance:GetBundlePath("none") == nil and XResourceLoader.Instance:GetBundleName("none") == nil)
    logged()
    assert(MD5Helper.HashString(nil) == "" and MD5Helper.HashBytes(nil) == "")
    assert(next(XBundleUtils.toBundleDict(nil)) == nil and XBundleUtils.GetUTF8String(nil) == nil)
    same(XBundleUtils.GetUTF8String("\u{FEFF}a"), "a")
    local bytes
    XResourceLoader.Instance:LoadFileAsync(nil, function(read) bytes = read end)
    UrlList(nil, "Tag"):SetUrlList(nil)
    assert(bytes == "" and logged() == "Tag:UrlList IsEmpty\n")
end

function ATemplatePassesWhereCopiesAreMade()
    local crate, parent = ResFacade.LoadPrefabByPath("Port/Crate.prefab"), SceneObject.New("Hold").transform
    ComponentUtil.SetChildCount(parent, crate, 1)
    PoolManager.AddGameObjectPool("Cargo", crate)
    local copies = {
        parent:GetChild(0), ComponentUtil.CreatePrefab(crate, "Crate", parent), XTransformUtil.Clone(crate),
        XTransformUtil.CloneMax(crate, Vector3(), parent), PoolManager.LoadGameObject("Cargo").transform,
        XGOPool(crate):GetObject(), (SceneObject.New("Empty").transform:GetOrAddChild(0, nil, crate)),
    }
    for i = 1, 7 do assert(copies[i].object.name:find("^Crate"), i) end
    assert(not pcall(function() crate.prototype:AddComponent("CanvasGroup").alpha = 0.25 end))
    XTransformUtil.DestroyGameObject(crate)
    assert(logged():find("Unknown obj Type"))
    fails("a template", function() ComponentUtil.CreatePrefab(ValueList(), "Crate", parent) end)
end

function AssetsAreRecordedOnce()
    for _, path in ipairs {"UI/a.png", "Config/1.bytes", "QuinceLua/Main.lua", "UI/a.png", "UI/b.png"} do
        RecordLoadAsset.RecordAsset(path)
    end
    same(RecordLoadAsset.StatLoadCount, 2)
    RecordLoadAsset.ClearAsset()
    RecordLoadAsset.RecordAsset("UI/a.png")
    same(RecordLoadAsset.StatLoadCount, 1)
    MissAssetRecorder.RecordMissAsset("UI/a.png")
    MissAssetRecorder.SaveMissAssetLog()
    assert(not FileUtils.IsFileExists(MissAssetRecorder.GetMissAssetLogPath()))
end

function TheUpdateSpeaksTheChosenLanguage()
    UpdateLangUtil.Init()
    for language, text in pairs {"重试", "重試", "Retry"} do
        PPFacade.SetInt("LanguageTypePrefKey", language)
        same(UpdateLangUtil.GetString("ConfirmTips003"), text)
    end
end

function NamesOfPaths()
    local cases = {
        {"GetFileName", [[UI\Icon.d\a.b.png]], "a.b"}, {"GetFileName", "a.png", "a"},
        {"GetFileNameWithExt", "UI/a.png", "a.png"}, {"GetFileExt", "UI.d/A.BUNDLE", ".bundle"},
        {"GetFileExt", "UI.d/a", ""}, {"GetParentPath", "UI/Icon/a.png", "UI/Icon"}, {"GetParentPath", "a", "a"},
        {"GetResourceAssetPath", [[UI\a.png]], "UI/a"}, {"GetBundleAssetPath", "ui/a.png", "assets/restoclient/ui/a.png"},
        {"GetLuaBundleNameSuffix", "QuinceLua/UI_Bag.lua", "ui"}, {"GetLuaBundleNameSuffix", "Data.lua", "data.lua"},
        {"IsBundleFile", "UI/a.BUNDLE", true}, {"IsBundleFile", "a", true}, {"IsBundleFile", "a.png", false},
        {"IsMaterialFile", "a.Mat", true},
    }
    for _, case in ipairs(cases) do
        local result = XBundleUtils[case[1]](case[2])
        assert(result == case[3], case[1] .. " " .. case[2] .. " gives " .. tostring(result))
    end
    assert(XBundleUtils.GetLuaBundleNameSuffix("Data_Bag.lua"):match("^data_[0-4]$"))
    same(XBundleUtils.GetAssetBundleProject("UI/Icon/Gold.png").projectType, BundleProjectType.art_bundle)
    same(XBundleUtils.GetAssetBundleProject("UI/Menu.prefab").projectType, BundleProjectType.client_bundle)
end
