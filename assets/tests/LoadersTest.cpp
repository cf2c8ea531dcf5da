#include <functional>

#include "assets/XBundleUtils.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/MD5Helper.h"
#include "assets/tests/LoaderTest.h"
#include "assets/tests/UpdateTest.h"
#include "engine/asset/TextAsset.h"
#include "framework/constants/VersionConfig.h"
#include "framework/objectpool/PoolManager.h"

namespace halcyon::test {
namespace {

constexpr Snippet kLoaders[] = {
    {"AnAssetComesWithWhatItNeeds", R"lua(
        local menu = ResFacade.LoadGameObjectByPath("UI/Menu.prefab")
        assert(menu.name == "Menu" and menu:GetComponent("Image").sprite.name == "Gold")
        assert(ResFacade.LoadSpriteByPath("ui/icon/gold.png").name:lower() == "gold"))lua"},
    {"WhatIsCachedCompletesInsideTheCall", R"lua(
        local texts = {}
        local function keep(text) texts[#texts + 1] = text end
        local loader = XResourceLoader.Instance
        local first = loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep)
        loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep)
        assert(#texts == 0 and not first.IsDone and first.assetPath == "Config/1.bytes")
        waitFor(function() return first.IsDone end)
        assert(#texts == 2 and texts[1] == texts[2])
        assert(loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep) == nil and #texts == 3)
        assert(loader:LoadAsset("Config/1.bytes", TextAsset) == texts[1])
        loader:UnLoadCacheResource(true)
        assert(loader:LoadAssetAsync("Config/1.bytes", TextAsset, keep) and #texts == 3))lua"},
    {"AnAssetThatIsMissingInTheBackgroundStaysMissing", R"lua(
        local loader, answers = XResourceLoader.Instance, 0
        local function count(asset) assert(asset == nil); answers = answers + 1 end
        loader:LoadAssetAsync("Config/None.bytes", TextAsset, count)
        waitFor(function() return answers == 1 end)
        assert(logged() == "can not find bundle name for:Config/None.bytes, from project:client_bundle\n" ..
            "AssetLoader From Bundle Error:Config/None.bytes\ncan not find asset:Config/None.bytes\n")
        assert(loader:LoadAssetAsync("Config/None.bytes", TextAsset, count) == nil and answers == 2)
        assert(loader:LoadAsset("Config/None.bytes", TextAsset) == nil)
        assert(logged() == "")
        -- At once, it is looked for again.
        for _ = 1, 2 do
            assert(loader:LoadAsset("UI/Icon/None.png", Texture) == nil)
            assert(logged():find("UI/Icon/None.png is not find! assets/restoclient/UI/Icon/None.png", 1, true))
        end)lua"},
    {"AnotherClassIsAMiss", R"lua(
        local loader = XResourceLoader.Instance
        local texture = loader:LoadAsset("UI/Icon/Gold.png", Texture)
        local sprite = loader:LoadAsset("UI/Icon/Gold.png", Sprite)
        assert(texture.width == 4 and sprite ~= nil and sprite ~= texture)
        assert(loader:LoadAsset("UI/Icon/Gold.png", Texture) == texture)
        assert(loader:LoadAllAsset("UI/Icon/Gold.png", Material).Count == 1))lua"},
    {"FiveAssetsAreOnTheirWayAndOthersWait", R"lua(
        local loader, order, others = XResourceLoader.Instance, {}, 0
        for i = 1, 6 do
            loader:LoadAssetAsync("Config/" .. i .. ".bytes", TextAsset, function() order[#order + 1] = i end)
        end
        waitFor(function() return #order == 6 end)
        assert(order[1] ~= 6))lua"},
    {"WhoStopsWaitingHearsNothing", R"lua(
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
        assert(loader:LoadAsset("Config/1.bytes", TextAsset)))lua"},
    {"ACallbackThatFailsStopsNobody", R"lua(
        local loader, done = XResourceLoader.Instance, false
        loader:LoadAssetAsync("Config/1.bytes", TextAsset, function() error("oops") end)
        loader:LoadAssetAsync("Config/1.bytes", TextAsset, function() done = true end)
        waitFor(function() return done end)
        local errors = logged()
        assert(errors:find("Asset LoadComplete Callback Error:\n", 1, true) and errors:find("oops")))lua"},
    {"ABundleComesWithWhatItNeeds", R"lua(
        local loader, bundle = XResourceLoader.Instance
        assert(loader:GetBundleName("UI/Menu.prefab") == "c_ui.bundle")
        local group = loader:LoadBundleAsync("UI/Menu.prefab", function(loaded) bundle = loaded end)
        waitFor(function() return group.IsDone end)
        assert(bundle and loader:LoadBundleByName("c_ui.bundle") == bundle)
        loader:TestSaveBundleList()
        local names = FileUtils.GetString(folder .. "/BundleLoad_2.log")  -- in the order in which they came
        assert(names == "a_ui_icon.bundle\nc_ui.bundle\n" or names == "c_ui.bundle\na_ui_icon.bundle\n", names)
        bundle = nil
        assert(loader:LoadBundleAsync("ui/menu.prefab", function(loaded) bundle = loaded end) == nil and bundle))lua"},
    {"WhoCannotWaitOvertakesWhoCan", R"lua(
        local loader, late = XResourceLoader.Instance
        loader:LoadBundleAsync("UI/Menu.prefab", function(loaded) late = loaded end)
        frame()
        local bundle = loader:LoadBundleByName("c_ui.bundle")
        waitFor(function() return late end)
        assert(late == bundle))lua"},
    {"AFailedBundleIsNotTriedAgain", R"lua(
        local loader = XResourceLoader.Instance
        assert(loader:LoadBundleByName("c_none.bundle") == nil)
        assert(logged() == "Can not find BundleFile For:c_none.bundle\n")
        assert(loader:LoadBundleByName("c_none.bundle") == nil))lua"},
    {"FilesComeInOrder", R"lua(
        local loader, heard = XResourceLoader.Instance, {}
        local function keep(bytes) heard[#heard + 1] = bytes or "nothing" end
        loader:LoadFileAsync("", keep)
        assert(heard[1] == "")
        loader:WriteFileAsync(folder .. "/a", "old")
        loader:WriteFileAsync(folder .. "/a", "new\0")
        loader:WriteFileAsync(folder .. "/a", nil)
        loader:LoadFileAsync(folder .. "/none", keep)
        for _ = 1, 3 do loader:LoadFileAsync(folder .. "/a", keep) end
        loader:StopLoadFile(folder .. "/a")
        assert(#heard == 1)
        waitFor(function() return #heard == 4 end)
        assert(heard[2] == "nothing" and heard[3] == "new\0" and heard[4] == "new\0")
        local errors = logged()
        assert(errors:find("FileLoader: StartLoad Error:\n", 1, true))
        assert(errors:find("FileLoader: Load file error:" .. folder .. "/none", 1, true)))lua"},
    {"ScenesComeThroughTheEmptyScene", R"lua(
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
        assert(SceneObject.Find("Pier") and not SceneObject.Find("Mine")))lua"},
    {"OnlyTheLastSceneCounts", R"lua(
        for _ = 1, 2 do  -- with their bundle on its way, and with the scenes themselves
            local heard = ""
            for _, name in ipairs({"Town", "Harbour", "Town", "Harbour"}) do
                ResFacade.LoadSceneAsync(name, nil, function() heard = heard .. name end)
            end
            waitFor(function() return heard ~= "" end)
            frame(0.02, 5)
            assert(heard == "Harbour" and SceneObject.Find("Pier") and not SceneObject.Find("Well"))
            ResFacade.LoadLevel("Town")
        end)lua"},
    {"AMissingSceneCompletesToo", R"lua(
        local done = false
        ResFacade.LoadSceneAsync("Nowhere", nil, function() done = true end)
        waitFor(function() return done end)
        assert(logged():find("加载场景失败:Nowhere", 1, true))
        ResFacade.LoadLevel("Nowhere")
        assert(logged():find("加载场景失败:Nowhere", 1, true)))lua"},
};

class LoadersTest : public LoaderTest {};
TEST_P(LoadersTest, Hold) {
    m_State->Run(GetParam().text, GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(, LoadersTest, testing::ValuesIn(kLoaders), NameOfSnippet);

/// Pools and the engine's own look-ups open bundles on demand, too.
TEST_F(LoadersTest, ServesAll) {
    XResourceLoader::ServeAll();
    EXPECT_EQ(PoolManager::LoadGameObject("UI/Menu.prefab")->GetName(), "Menu");
    EXPECT_EQ(Assets::Load<TextAsset>("Config/1.bytes")->GetBytes(), "one");
    TemplateSource::Use(nullptr);
    Assets::OpenWith({});
}

/// What the server has newer than the client is fetched when it is needed, and stored.
TEST_F(LoadersTest, BundlesAreDownloadedOnDemand) {
    const std::string name = "c_config_1.bundle";
    BundleWriter writer(XBundleUtils::GetBundleAssetPath(""));
    writer.Add(PackTestFile({"Config/1.bytes", "uno"}));
    UpdateServer server;
    const Ptr<BundleInfo> info =
        server.Add(name, ABEncryption::getOffsetBytes(name) + writer.Write(VersionConfig::BundleEncryptKey));
    BundleDict list;
    list.Add(name, info);
    Json configuration;
    configuration["ServerCDNURL"] = server.Mirrors();
    const Ptr<VersionManager> version = VersionManager::GetInstance();
    version->SetVersionCheckInfo(configuration);
    version->SetServerBundleConfig(XBundleUtils::ToBundleText(list));

    Ptr<Asset> loaded;
    bool isDone = false;
    XResourceLoader::GetInstance()->LoadAssetAsync("Config/1.bytes", &TextAsset::StaticType(),
                                                   [&](const Ptr<Asset>& asset) {
                                                       loaded = asset;
                                                       isDone = true;
                                                   });
    RunFramesUntil([&] { return isDone; });
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded.As<TextAsset>()->GetBytes(), "uno");
    EXPECT_EQ(version->GetBundlePath(name), m_Folder.path + "/Bundle/" + info->bundleFileName);
}

/// A stored file that has changed but kept its size passes the check at the start.
TEST_F(LoadersTest, ADamagedStoredBundleIsDropped) {
    const Ptr<VersionManager> version = VersionManager::GetInstance();
    LogRecorder log;
    const auto read = [](const std::string& path) {
        return [path] { EXPECT_FALSE(XResourceLoader::GetInstance()->LoadAsset<TextAsset>(path)); };
    };
    const auto enterTown = [this] {
        m_State->Run(R"lua(
            local done = false
            ResFacade.LoadSceneAsync("Town", nil, function() done = true end)
            waitFor(function() return done end))lua",
                     "town");
    };
    const struct {
        std::string name;
        TestFile content;
        bool opens;  // and only its asset is spoilt
        std::function<void()> load;
    } cases[] = {
        {"c_config_1.bundle", {"Config/1.bytes", "stored"}, false, read("Config/1.bytes")},
        {"c_config_2.bundle", {"Config/2.bytes", "stored"}, true, read("Config/2.bytes")},
        {"c_scene.bundle", {"Scene/Town.scene", "{}"}, true, enterTown},
    };
    for (const auto& [name, content, opens, load] : cases) {
        BundleWriter writer(XBundleUtils::GetBundleAssetPath(""));
        writer.Add(PackTestFile(content));
        std::string bytes =
            ABEncryption::getOffsetBytes(name) + writer.Write(VersionConfig::BundleEncryptKey);
        const std::string md5 = MD5Helper::HashString(bytes),
                          file = m_Folder.path + "/Bundle/" + md5 + ".bundle";
        version->SetServerBundleConfig("\n" + name + "," + md5 + "," + Text::From(bytes.size()) + ",9");
        version->AddPersistFile(version->GetServerBundleInfo(name));
        bytes[opens ? bytes.size() - 1 : ABEncryption::getOffsetLength(name)] ^= 1;
        Files::Write(file, bytes);

        load();
        EXPECT_NE(log.Take().find(name + " was damaged"), std::string::npos);
        EXPECT_FALSE(Files::Exists(file));
        EXPECT_EQ(version->CheckUpdateBundleList().size(), 1u);
    }
}

}  // namespace
}  // namespace halcyon::test
