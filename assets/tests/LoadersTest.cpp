/*
 * Runs the loader against packed, downloaded, replaced and damaged bundles, and the file functions
 * that scripts get against paths outside their folder. Most tests tell the version manager what
 * the server lists, load by asset path and look at the content to see which bundle it came from.
 * The version manager and the loader are single instances that a test sets up for itself.
 */
#include <functional>

#include "assets/XBundleUtils.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/MD5Helper.h"
#include "assets/tests/LoaderTest.h"
#include "assets/tests/UpdateTest.h"
#include "assets/update/UI_UpdateTip.h"
#include "engine/asset/Background.h"
#include "engine/asset/TextAsset.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "framework/constants/VersionConfig.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/storage/ScriptPath.h"
#include "tools/pack/tests/PackedContent.h"

namespace halcyon::test {
namespace {

/// Pools and the engine's own look-ups open bundles on demand, too.
TEST_F(LoaderTest, ServesAll) {
    XResourceLoader::ServeAll();
    EXPECT_EQ(PoolManager::LoadGameObject("UI/Menu.prefab")->GetName(), "Menu");
    EXPECT_EQ(Assets::Load<TextAsset>("Config/1.bytes")->GetBytes(), "one");
    // ServeAll has put the loader behind these two process-wide look-ups. They are taken back
    // here, since the fixture's TearDown does not do it.
    TemplateSource::Use(nullptr);
    Assets::OpenWith({});
}

TEST_F(LoaderTest, ScriptsGoNowhereElse) {
    const TemporaryFolder others;
    Files::Write(others.path + "/file", "theirs");
    // The link lies inside the folder but leads out of it, so a look at the path's text alone
    // would let it pass.
    std::filesystem::create_directory_symlink(others.path, m_Folder.path + "/link");
    Files::MakeFolder(m_Folder.path + "/temporary");
    setenv("TMPDIR", (m_Folder.path + "/temporary").c_str(), true);
    m_State->SetGlobal("others", others.path);
    // Every way is tried with three paths: the plain one, one that climbs out by twenty "/.." and
    // one through the link. A way has refused if it raises an error or gives nil or false; an
    // empty string would count as success in Lua. Functions without a useful result are followed
    // by "return true", so for them only an error will do. The asynchronous ones wait for their
    // callback, which must therefore come even after a refusal; LoadFileAsync starts from "none"
    // because nil is a valid answer there.
    m_State->Run(R"lua(
        local bytes, root = "mine", ("/.."):rep(20)
        local ways = {
            WriteFile = function(path) return FileUtils.WriteFile(path, bytes) end,
            WriteFileRange = function(path) return FileUtils.WriteFile(path, bytes, 0, 1) end,
            DeleteFile = FileUtils.DeleteFile,
            CreateDirectory = function(path) return FileUtils.CreateDirectory(path .. "/../new") end,
            DeleteDirectory = function(path) return FileUtils.DeleteDirectory(path .. "/..") end,
            DeleteFiles = function(path) FileUtils.DeleteFiles(path .. "/..") return true end,
            CopyDirectory = function(path) FileUtils.CopyDirectory(folder, path .. "/..", true) return true end,
            WriteFileAsync = function(path) XResourceLoader.Instance:WriteFileAsync(path, bytes) return true end,
            Save = function(path) return LocalStorageFacade.Save(path, bytes, 2, true) end,
            SaveAsync = function(path)
                local isSaved
                LocalStorageFacade.SaveAsync(path, bytes, 2, true, function(result) isSaved = result end)
                waitFor(function() return isSaved ~= nil end)
                return isSaved
            end,
            CreateStorage = function(path) return LocalStorageFacade.CreateDirectory(path .. "/../new", 0) end,
            Delete = LocalStorageFacade.DeleteFileWithFullPath,
            CopyTheirs = function(path) FileUtils.CopyDirectory(path .. "/..", folder .. "/copy", true) return true end,
            GetString = FileUtils.GetString,
            GetBytes = function(path) return FileUtils():GetBytes(path) end,
            ReadStorageFile = function(path) return (LocalStorageFacade.ReadStorageFile(path, 2)) end,
            ReadStorageFileAsync = function(path)
                local isRead
                LocalStorageFacade.ReadStorageFileAsync(path, 2, function(result) isRead = result end)
                waitFor(function() return isRead ~= nil end)
                return isRead
            end,
            LoadFileAsync = function(path)
                local bytes = "none"
                XResourceLoader.Instance:LoadFileAsync(path, function(result) bytes = result end)
                waitFor(function() return bytes ~= "none" end)
                return bytes
            end,
        }
        for name, way in pairs(ways) do
            for _, path in ipairs {others .. "/file", folder .. root .. others .. "/file", folder .. "/link/file"} do
                local ok, result = pcall(way, path)
                assert(not (ok and result), name .. " " .. path)
            end
        end
        fails("no folder", function() BundleInfo().bundleFileName = "../file" end)
        -- What the system would make of it is elsewhere.
        assert(FileUtils.WriteFile(others .. "/new\0" .. root .. folder .. "/file", bytes))
        assert(FileUtils.CreateDirectory(others .. "/new" .. root .. folder .. "/new"))
        assert(FileUtils.GetString(folder .. "/file") == bytes and FileUtils.IsDirectoryExist(folder .. "/new"))
        assert(FileUtils.WriteFile(folder .. "/temporary/file", bytes) and FileUtils.DeleteFiles(folder) == nil))lua",
                 "ways");
    // From here on the temporary folder is one that does not exist, and paths in the script folder
    // must still resolve: "/a/../file" becomes "/file" although nothing has made "a".
    setenv("TMPDIR", (others.path + "/none").c_str(), true);
    EXPECT_EQ(ScriptPath(m_Folder.path + "/a/../file"), m_Folder.path + "/file");
    unsetenv("TMPDIR");
    Logged();
    EXPECT_EQ(Files::Read(others.path + "/file"), "theirs");
    // Just the file written at the start: neither the twenty steps up nor the name cut at its zero
    // byte have left a file here.
    EXPECT_EQ(others.CountFiles(), 1);
}

// Builds a bundle file as the client stores it: a prefix that depends on the bundle's name, then
// the bundle written with the client's key. The name must therefore be the one it is listed under.
// The damage test uses the prefix length to find the first byte of the bundle proper.
std::string PackBundle(const std::string& name, const TestFile& content) {
    BundleWriter writer(XBundleUtils::GetBundleAssetPath(""));
    writer.Add(PackTestFile(content));
    return ABEncryption::getOffsetBytes(name) + writer.Write(VersionConfig::BundleEncryptKey);
}

Ptr<TextAsset> Load(const std::string& path) {
    return XResourceLoader::GetInstance()->LoadAsset<TextAsset>(path);
}

/// What the server has newer than the client is fetched when it is needed, and stored.
TEST_F(LoaderTest, BundlesAreDownloadedOnDemand) {
    const std::string name = "c_config_1.bundle", path = "Config/1.bytes";
    UpdateServer server;
    // The packed content has "one" at this path, so "uno" can only come from the server.
    const Ptr<BundleInfo> info = server.Add(name, PackBundle(name, {path, "uno"}));
    const Ptr<VersionManager> version = VersionManager::GetInstance();
    version->SetVersionCheckInfo(Json::OfMembers({{"ServerCDNURL", server.Mirrors()}}));
    version->SetServerBundleConfig(server.ReadList());
    // Empty means no answer yet, while a null asset inside it means that loading has failed.
    // Without the difference a failure would keep the frames running.
    std::optional<Ptr<Asset>> loaded;
    XResourceLoader::GetInstance()->LoadAssetAsync(path, &TextAsset::StaticType(),
                                                   [&](const Ptr<Asset>& asset) { loaded = asset; });
    RunFramesUntil([&] { return loaded.has_value(); });
    ASSERT_TRUE(*loaded);
    EXPECT_EQ(loaded->As<TextAsset>()->GetBytes(), "uno");
    EXPECT_EQ(version->GetBundlePath(name), m_Folder.path + "/Bundle/" + info->bundleFileName);
}

/// The rules that tell an asset's project ship with the client, and a release may bring others.
TEST_F(LoaderTest, AReleaseMovesFoldersAndAddsNewOnes) {
    const PackedContent release;
    // Config moves from the rules in c.asset to those in a.asset, Garden is new, and UI/Icon is no
    // longer listed by itself, which leaves Plain.mat to the rule for UI.
    release.Write(std::array<TestFile, 5>{{
        {"bundles/a.asset", R"({"class": "XBundleConfig", "bundleProjectType": "art_bundle",
            "dirBundleList": [{"dir": "Config"}, {"dir": "Garden"}]})"},
        {"bundles/c.asset", R"({"class": "XBundleConfig", "dirBundleList": [{"dir": "UI"}]})"},
        {"content/Config/1.bytes", "moved"},
        {"content/Garden/New.bytes", "new"},
        {"content/UI/Icon/Plain.mat", "{}"},
    }});
    release.Pack();
    const std::string files = release.GetFolder() + "/sorrel_bundle/releasebundle";
    const auto version = VersionManager::GetInstance();
    version->SetServerBundleConfig(Files::Read(files + "/BundleList.txt"));
    for (const auto& [name, info] : version->GetServerBundleInfo()) {
        // The file is copied before it is announced as stored, so the version manager does not
        // hear of a file that is not there.
        std::filesystem::copy(files + "/" + info->bundleFileName, m_Folder.path + "/Bundle");
        version->AddPersistFile(info);
    }
    const auto read = [](const char* path) {
        const Ptr<TextAsset> text = Load(path);
        // A failed load becomes an empty text, so that the comparison fails instead of the test
        // crashing on null.
        return text ? text->GetBytes() : "";
    };
    EXPECT_EQ(read("Config/1.bytes"), "moved");
    EXPECT_EQ(read("Garden/New.bytes"), "new");
    EXPECT_TRUE(XResourceLoader::GetInstance()->LoadAsset<Material>("UI/Icon/Plain.mat"));
}

/// It would be made after all, without what is in the bundles that are closed by then.
TEST_F(LoaderTest, NothingIsLeftOfALevelThatAnotherHasReplaced) {
    const auto loader = XResourceLoader::GetInstance();
    loader->LoadBundleByAssetPath("Scene/Harbour.scene");
    std::atomic<bool> goesOn = false;
    // Keeps up to eight workers busy, so that the level asked for next cannot get ahead while
    // another one replaces it.
    for (int i = 0; i < 8; ++i)
        RunOnWorker([&] { goesOn.wait(false); });
    loader->LoadSceneAsync("Harbour", {}, {});
    loader->LoadScene("EmptyScene");
    const std::string pictures = *loader->GetBundleName("UI/Icon/Gold.png");
    // The level's picture is gone by now. If the waiting load were still carried out, it would
    // make Harbour without its sprite.
    loader->LoadBundleByName(pictures)->Unload();
    // The value has to change before the call that wakes the workers, as they look at it again. A
    // task that starts later sees true and does not wait at all.
    goesOn = true;
    goesOn.notify_all();
    // The tasks hold a reference to goesOn, so they must be done before this test returns. The
    // frame after it gives a leftover of the old load its chance to show up.
    WaitForWorkers();
    FrameLoop::RunFrame(0);
    const Ptr<Bundle> opened = VersionManager::GetInstance()->OpenBundle(pictures);
    loader->LoadScene("Harbour");
    // Harbour is loaded afresh with the picture's bundle open again; a leftover made without it
    // would have no sprite.
    EXPECT_TRUE(SceneObject::Find("Pier")->GetComponent<Image>()->GetSprite());
}

/// A stored file that has changed but kept its size passes the check at the start.
TEST_F(LoaderTest, ADamagedStoredBundleIsDropped) {
    const Ptr<VersionManager> version = VersionManager::GetInstance();
    // The path is copied into the inner function, which runs long after the parameter is gone.
    const auto read = [](const std::string& path) { return [path] { EXPECT_FALSE(Load(path)); }; };
    // The callback has to come even though the level's bundle is damaged, or the script would wait
    // on.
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
        std::string bytes = PackBundle(name, content);
        // Taken from the bytes before they are spoilt, so the list describes the whole file and
        // only the content on disk disagrees.
        const std::string md5 = MD5Helper::HashString(bytes),
                          file = m_Folder.path + "/Bundle/" + md5 + ".bundle";
        version->SetServerBundleConfig("\n" + name + "," + md5 + "," + Text::From(bytes.size()) + ",9");
        // The info comes from the list set just before, so the order matters. From here on the
        // bundle counts as stored and is not fetched first.
        version->AddPersistFile(version->GetServerBundleInfo(name));
        // One bit flips and the size stays. In the last byte it spoils the asset while the bundle
        // still opens; in the first byte after the prefix it hits the start of the bundle, which
        // then does not open.
        bytes[opens ? bytes.size() - 1 : ABEncryption::getOffsetLength(name)] ^= 1;
        Files::Write(file, bytes);

        // Asked for by another class, an asset is not even read.
        if (opens) EXPECT_FALSE(XResourceLoader::GetInstance()->LoadAsset<Material>(content.path));
        // The damage has not been noticed so far. It takes the load below to find it.
        EXPECT_TRUE(Files::Exists(file));
        load();
        EXPECT_NE(Logged().find(name + " was damaged"), std::string::npos);
        EXPECT_TRUE(UI_UpdateTip::IsShowing());
        // Closed in each round, or the next case would see this tip and not its own.
        UI_UpdateTip::Close();
        EXPECT_FALSE(Files::Exists(file));
        // The dropped bundle is due for download again.
        EXPECT_EQ(version->CheckUpdateBundleList().size(), 1u);
    }
}

}  // namespace
}  // namespace halcyon::test
