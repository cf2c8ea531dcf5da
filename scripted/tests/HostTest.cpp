/*
 * Builds the surroundings in which the host tests run: packed content, a UI root with its layers,
 * and the game's own script state with test helpers. The content is written and packed once and
 * then shared, while the root, the UI manager and the resource source are set up for each test.
 * Scripts can only be started after the content is being served, and TearDown lets go of things in
 * a fixed order.
 */
#include "scripted/tests/HostTest.h"

#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/platform/Files.h"
#include "engine/scene/ObjectTemplate.h"
#include "scripted/LuaScriptManager.h"
#include "scripted/XUIResourceImpl.h"
#include "tools/pack/tests/PackedContent.h"
#include "ui/window/XUIManager.h"

namespace halcyon::test {
namespace {

/// Tells the table `told` of its hooks; `onHook[name]` may do more.
constexpr const char* kProbe = R"lua(
    rawset(_G, "told", {})
    rawset(_G, "onHook", {})
    local Probe = Class("Probe")
    local function hook(name)
        Probe[name] = function(self, ...)
            told[#told + 1] = name
            if onHook[name] then return onHook[name](self, ...) end
        end
    end
    for name in ([[InitWindow OnOpenWindow OnSetParent OnUpdateWindow RegistWindow UnRegistWindow OnCloseWindow
        OnSetParam OnDestroyWindow OnInitComponent OnEnableComponent OnDisableComponent OnSetData OnClick
        OnLongPressClick OnClickUp OnClickDown OnRefresh OnSelect OnUnSelect OnStateEnter OnStateExit]]):gmatch("%a+") do
        hook(name)
    end
    return Probe)lua";

// Test content by path. UI_Listed has its template and script at places named in its row, while
// UI_Probe has -1 in both columns and its files stand under its own name. UI_NoScript has a
// template but deliberately no script. The windows, the child window and the Cell widget all
// return the one module Test.Probe, so their hooks report to the same list. A null in a
// componentList keeps its position: in UI_Probe, Cell is 0 and 1 is empty.
const std::vector<TestFile> kFiles{
    {"bundles/c.asset", R"({"class": "XBundleConfig", "dirBundleList": [
        {"dir": "Config"}, {"dir": "Scene"}, {"dir": "UI"}, {"dir": "QuinceLua"}]})"},
    {"builtin/Scene/EmptyScene.scene", "{}"},
    {"content/Scene/Town.scene", "{}"},

    {"content/QuinceLua/Test/Deep/Thing.lua", "local Thing = Class('Thing') return Thing"},
    {"content/QuinceLua/Test/Probe.lua", kProbe},
    {"content/QuinceLua/GameState/ProbeState.lua", "return GetTable('Test.Probe')"},
    {"content/QuinceLua/GameState/PlainState.lua", "return Class('PlainState')"},
    {"content/QuinceLua/UI/Special/Listed.lua", "return GetTable('Test.Probe')"},
    {"content/QuinceLua/UI/UI_Probe.lua", "return GetTable('Test.Probe')"},
    {"content/QuinceLua/UI/UI_Child.lua", "return GetTable('Test.Probe')"},
    {"content/QuinceLua/UICom/Cell.lua", "return GetTable('Test.Probe')"},

    {"content/Config/uiSourceList.tsv",
     "id\tkey\tuiName\tprefabPath\tluaPath\nint\tint\tstring\tstring\tstring\n"
     "1\t1\tUI_Listed\tSpecial/UI_Listed.prefab\tSpecial/Listed\n"
     "2\t2\tUI_Probe\t-1\t-1\n"},
    {"content/UI/Prefab/Special/UI_Listed.prefab",
     R"({"name": "UI_Listed", "rect": {}, "components": [{"class": "XUILuaWindow"}]})"},
    {"content/UI/Prefab/UI_NoScript.prefab",
     R"({"name": "UI_NoScript", "rect": {}, "components": [{"class": "XUILuaWindow"}]})"},
    {"content/UI/Prefab/UI_Child.prefab",
     R"({"name": "UI_Child", "rect": {}, "components": [{"class": "XUILuaChildWindow"}]})"},
    {"content/UI/Prefab/Hud.prefab",
     R"({"name": "Hud", "components": [{"class": "UIRoot", "m_ActorTitleContainer": "Titles"}],
         "children": [{"name": "Titles"}]})"},
    {"content/UI/Prefab/UI_Probe.prefab", R"({
        "name": "UI_Probe", "rect": {},
        "components": [{"class": "XUILuaWindow", "componentList": ["Cell", null], "mCloseBtn": "Close"}],
        "children": [
            {"name": "Close", "rect": {}},
            {
                "name": "Cell", "rect": {},
                "components": [{
                    "class": "XLuaComponent", "luaClassName": "Cell", "componentList": ["Cell/Icon:Image", null, "Cell/Inner:XLuaComponent"],
                    "backgroudGO": "Cell/Off", "checkMarkGO": "Cell/On"
                }],
                "children": [
                    {"name": "Icon", "rect": {}, "components": [{"class": "Image"}]},
                    {"name": "Inner", "rect": {}, "components": [
                        {"class": "Image"}, {"class": "XLuaComponent", "luaClassName": "Cell"}]},
                    {"name": "Off", "rect": {}}, {"name": "On", "rect": {}}
                ]
            }
        ]
    })"},
};

// The tree that XUIManager works on. Windows are placed below one of the five layers, so an opened
// UI_Probe is found at Root/Layer_PopUp/UI_Probe.
constexpr const char* kRoot = R"({
    "name": "UIRoot", "rect": {"sizeDelta": [1920, 1080]},
    "components": [{"class": "Canvas"}, {"class": "XUIManager", "mCacheRootGO": "Root", "mOverlayCanvas": "."}],
    "children": [{"name": "Root", "rect": {}, "children": [
        {"name": "Layer_Bottom", "rect": {}}, {"name": "Layer_PopUp", "rect": {}}, {"name": "Layer_Top", "rect": {}},
        {"name": "Layer_Effect", "rect": {}}, {"name": "Layer_Alert", "rect": {}}
    ]}]
})";

const PackedContent& Packed() {
    // Made at the first call and kept until the process ends, so all suites use the same packed
    // files.
    static const PackedContent content;
    return content;
}

}  // namespace

void HostTest::SetUpTestSuite() {
    // Googletest calls this once for each suite that uses the fixture; the first one packs and the
    // others find the work done.
    if (Packed().IsPacked()) return;
    Packed().Write(kFiles);
    // Core holds the class module that the script manager requires at its start, Condition2 holds
    // the condition rules, and Define holds the list of widget classes that XUIResourceImpl asks
    // for.
    for (const char* script : {"Core", "Condition2", "Define"})
        std::filesystem::copy(std::string(HALCYON_SOURCE "/sample/content/QuinceLua/") + script,
                              Packed().GetSource() + "/content/QuinceLua/" + script,
                              std::filesystem::copy_options::recursive);
    // The script manager requires Main as well, so there must be one, but the tests want nothing
    // started by it.
    Files::Write(Packed().GetSource() + "/content/QuinceLua/Main.lua", "-- nothing to do");
    // Packing comes last, since files written after it would not be in the bundles.
    Packed().Pack();
}

void HostTest::SetUp() {
    ScriptTest::SetUp();
    // The content must be in use and served before the first script or window is loaded below.
    Packed().Use(Packed().GetFolder());
    XResourceLoader::ServeAll();

    const Ptr<Bundle> bundle = OpenTestFiles({{"Root.prefab", kRoot}});
    const Ref<SceneObject> root = bundle->Load<ObjectTemplate>("Root.prefab")->Instantiate();
    // The manager is a component of the root, so the root has to be instantiated first.
    XUIManager::Init();
    XUIResource::SetInstance(Make<XUIResourceImpl>());

    // The first call makes the LuaScriptManager, whose start scripts come from the packed content.
    ScriptState& scripts = Scripts();
    AddGlobals(scripts);
    // Set before the Lua helpers run, so that they can refer to it.
    scripts.SetGlobal("root", root);
    RunLuaFile(scripts, "scripted/tests/HostTest.lua");
}

void HostTest::TearDown() {
    // XUIResourceImpl may hold a script table, so it is let go before the base class tears down
    // the rest.
    XUIResource::SetInstance(nullptr);
    ScriptTest::TearDown();
    VersionManager::DestroyInstance();
    // Unloading takes a bundle off the list of open ones, so the loop asks for the last one anew
    // each time instead of iterating over a list that shrinks.
    while (!Bundle::AllOpen().empty())
        Bundle::AllOpen().back()->Unload(true);
    Bundle::SetKey({});
}

ScriptState& HostTest::Scripts() {
    // The state is a member of the manager, so the reference is good only as long as the manager
    // lives.
    return LuaScriptManager::GetInstance()->GetMainState();
}

HALCYON_LUA_FIXTURE(HostTest);

}  // namespace halcyon::test
