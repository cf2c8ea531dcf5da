#include "assets/tests/LoaderTest.h"

#include "engine/platform/Files.h"
#include "engine/render/Picture.h"
#include "engine/scene/Scene.h"
#include "framework/constants/VersionConfig.h"
#include "tools/pack/Packer.h"

namespace halcyon::test {
namespace {

constexpr const char* kKey = "abcdefghijklmnop";

const std::string& PackedFolder() {
    static const TemporaryFolder folder;
    return folder.path;
}

void WriteContent(const std::string& source) {
    const TestFile files[] = {
        {"bundles/a.asset", R"({"class": "XBundleConfig", "bundleProjectType": "art_bundle",
            "dirBundleList": [{"dir": "UI/Icon"}, {"dir": "Port"}]})"},
        {"bundles/c.asset", R"({"class": "XBundleConfig", "dirBundleList": [
            {"dir": "Config", "mainStrategy": "OneFileOneBundle"}, {"dir": "Scene"}, {"dir": "UI"},
            {"dir": "QuinceLua"}]})"},
        {"builtin/Scene/EmptyScene.scene", "{}"},
        {"builtin/UI/Prefab/Tip.prefab", R"({"name": "Tip"})"},
        {"content/UI/Menu.prefab", R"({"name": "Menu", "rect": {}, "components": [
            {"class": "Image", "sprite": "UI/Icon/Gold.png"}]})"},
        {"content/UI/Icon/Gold.png", EncodePng(Picture(4, 2))},
        {"content/UI/Icon/Plain.mat", "{}"},
        {"content/UI/Glow.anim", R"({"length": 3})"},
        {"content/Port/Crate.prefab", R"({"name": "Crate"})"},
        {"content/Config/1.bytes", "one"},
        {"content/Config/2.bytes", "two"},
        {"content/Config/3.bytes", "three"},
        {"content/Config/4.bytes", "four"},
        {"content/Config/5.bytes", "five"},
        {"content/Config/6.bytes", "six"},
        {"content/Scene/Town.scene", R"({"children": [{"name": "Well"}]})"},
        {"content/Scene/Harbour.scene", R"({"children": [{"name": "Pier"}]})"},
        {"content/QuinceLua/Main.lua", "return 1"},
    };
    for (const TestFile& file : files) {
        const std::string path = source + "/" + file.path;
        Files::MakeFolder(path.substr(0, path.rfind('/')));
        Files::Write(path, file.text);
    }
}

}  // namespace

void LoaderTest::SetUpTestSuite() {
    const std::string &folder = PackedFolder(), source = folder + "/source";
    if (Files::Exists(folder + "/builtin")) return;
    WriteContent(source);
    Packer packer;
    packer.sources = {source};
    packer.output = folder;
    packer.builtInFile = folder + "/builtin";
    packer.key = kKey;
    packer.Run();
}

void LoaderTest::SetUp() {
    ScriptTest::SetUp();
    Folders folders = Folders::Get();
    folders.persistentData = m_Folder.path;
    folders.streamingAssets = PackedFolder();
    Folders::Set(folders);
    VersionConfig::BundleEncryptKey = kKey;
    Assets::OpenBuiltIn(PackedFolder() + "/builtin");
    VersionManager::GetInstance()->InitAppBundleMap();
    Scene::ReplaceAllWith(Scene::Add("Start"));

    m_State->SetGlobal("folder", m_Folder.path);
    m_State->SetGlobal("waitFor",
                       Callback<void(Callback<bool()>)>([](const Callback<bool()>& f) { RunUntil(f); }));
}

void LoaderTest::TearDown() {
    ScriptTest::TearDown();
    VersionManager::DestroyInstance();
    while (!Bundle::AllOpen().empty())
        Bundle::AllOpen().back()->Unload(true);
    Bundle::SetKey({});
}

}  // namespace halcyon::test
