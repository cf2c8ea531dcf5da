/*
 * Prepares what the loader tests share: a small set of content that is written and packed once,
 * then put into the empty folder of each test. After a test the script state goes first, then the
 * version manager, then the bundles that are still open, so that the next test starts without
 * them.
 */
#include "assets/tests/LoaderTest.h"

#include "assets/tests/UpdateTest.h"
#include "engine/render/Picture.h"
#include "engine/scene/Scene.h"
#include "tools/pack/tests/PackedContent.h"

namespace halcyon::test {
namespace {

// Made at the first call and kept until the process ends, so all tests of the suite use the same
// packed content.
const PackedContent& Packed() {
    static const PackedContent content;
    return content;
}

// Tests rely on names that follow from these rules, such as c_config_1.bundle, so a change of a
// folder or strategy here reaches them. UI/Icon is listed apart from its parent UI, which puts
// Menu.prefab and the picture it shows under different rules.
void WriteContent() {
    const TestFile files[] = {
        {"bundles/a.asset", R"({"class": "XBundleConfig", "bundleProjectType": "art_bundle",
            "dirBundleList": [{"dir": "UI/Icon"}, {"dir": "Port"}]})"},
        {"bundles/c.asset", R"({"class": "XBundleConfig", "dirBundleList": [
            {"dir": "Config", "mainStrategy": "OneFileOneBundle"}, {"dir": "Scene"}, {"dir": "UI"},
            {"dir": "QuinceLua"}]})"},
        {"builtin/Scene/EmptyScene.scene", "{}"},
        {"builtin/UI/Prefab/Tip.prefab", R"({"name": "Tip"})"},
        {"builtin/UI_UpdateTip.prefab", kUpdateTip},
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
        {"content/Scene/Harbour.scene", R"({"children": [{"name": "Pier", "rect": {}, "components": [
            {"class": "Image", "sprite": "UI/Icon/Gold.png"}]}]})"},
        {"content/Scene/Lake.scene", R"({"children": [{"name": "Boat"}]})"},
        {"content/QuinceLua/Main.lua", "return 1"},
    };
    Packed().Write(files);
}

}  // namespace

void LoaderTest::SetUpTestSuite() {
    // The suite can be set up again in one process, as with --gtest_repeat, and content that is
    // packed needs no second round.
    if (Packed().IsPacked()) return;
    WriteContent();
    Packed().Pack();
}

void LoaderTest::SetUp() {
    ScriptTest::SetUp();
    Packed().Use(m_Folder.path);
    Scene::ReplaceAllWith(Scene::Add("Start"));

    m_State->SetGlobal("folder", m_Folder.path);
    m_State->SetGlobal("waitFor",
                       Callback<void(Callback<bool()>)>([](const Callback<bool()>& f) { RunUntil(f); }));
}

void LoaderTest::TearDown() {
    ScriptTest::TearDown();
    VersionManager::DestroyInstance();
    // Unloading must take a bundle off the list, or this would not end.
    while (!Bundle::AllOpen().empty())
        Bundle::AllOpen().back()->Unload(true);
    Bundle::SetKey({});
}

HALCYON_LUA_FIXTURE(LoaderTest);

}  // namespace halcyon::test
