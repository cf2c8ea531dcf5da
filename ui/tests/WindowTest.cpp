/*
 * Builds the world in which window tests run, and ties it to Lua. SetUp makes a UI root from a
 * template, starts the manager, installs a resource service with inline templates and sets the
 * script globals. The test windows report their hooks through one global callback, which a script
 * sets with onHook. Requests for templates queue up in the resource service until Arrive answers
 * them, at once unless the global "late" is true.
 */
#include "ui/tests/WindowTest.h"

#include "engine/asset/tests/TestContent.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/tests/UiStage.h"
#include "ui/window/XUIManager.h"

namespace halcyon::test {
namespace {

// Global because windows come from templates and have no link to their test. TearDown empties it
// before the script state goes.
Callback<void(Ref<WindowBase> window, std::string hook, Value param)> g_OnHook;

/// Tells of its hooks by the names that window scripts have for them.
template <class Base>
class Telling : public Base {
protected:
    void Tell(const char* hook, const Value& param = {}) { g_OnHook(this, hook, param); }
    void OnInitWindow() override { Tell("InitWindow"); }
    void OnSetParam(const Value& param) override { Tell("OnSetParam", param); }
    void OnRegistWindow() override { Tell("RegistWindow"); }
    void OnOpenWindow() override { Tell("OnOpenWindow"); }
    void OnUnRegistWindow() override { Tell("UnRegistWindow"); }
    void OnCloseWindow() override { Tell("OnCloseWindow"); }
    void OnDestroyWindow() override { Tell("OnDestroyWindow"); }
};

class TellingWindow final : public Telling<XUIWindow> {
    HALCYON_CLASS(TellingWindow, XUIWindow)
protected:
    // The test hears of this hook before the base class acts, so a script can still change the
    // layer and type in the config.
    void OnSetParent() override {
        Tell("OnSetParent", GetConfig());
        XUIWindow::OnSetParent();
    }
};
// Empty, but the templates below name the class, so it needs a description.
HALCYON_DESCRIBE(TellingWindow) {}

class TellingChild final : public Telling<XUIChildWindow> {
    HALCYON_CLASS(TellingChild, XUIChildWindow)
protected:
    void OnUpdateWindow() override { Tell("OnUpdateWindow"); }
};
HALCYON_DESCRIBE(TellingChild) {}

// Every text uses the same file name, so the content is unloaded before the next call opens its
// own. The template lives on through the returned pointer.
Ptr<ObjectTemplate> LoadTemplate(const std::string& text) {
    const Ptr<Bundle> content = OpenTestFiles({{"Test.prefab", text}});
    const auto source = Assets::Load<ObjectTemplate>("Test.prefab");
    content->Unload();
    return source;
}

// The alpha 80 is 128 of 255, about 0.502; the backdrop test accepts 0.5 give or take 0.01. It
// also looks for the button at Title/Close_Btn.
constexpr const char* kWindow = R"({
    "name": "copy", "rect": {},
    "components": [{"class": "TellingWindow", "IsModal": true, "mColor": "#00000080"}],
    "children": [{"name": "Title", "rect": {}, "children": [{"name": "Close_Btn", "rect": {}, "components": [
        {"class": "Image"}
    ]}]}]
})";
constexpr const char* kChild = R"({"name": "copy", "rect": {}, "components": [{"class": "TellingChild"}]})";

class TestResource final : public XUIResource {
public:
    explicit TestResource(ScriptState& state) : m_State(state) {}
    void LoadUIPrefab(const std::string& name, const WhenLoaded& then) override {
        // Thrown before the request is queued, so nothing is left that a later Arrive would
        // answer.
        if (name == "Broken") throw Error("The template is broken");
        m_Waiting.emplace_back(name, then);
        if (!m_State.GetGlobal("late")) Arrive();
    }
    void Arrive() {
        // The queue is emptied before the first answer. A callback that asks for another template
        // then adds to a new list, not to the one in this loop, and no request is answered twice.
        for (const auto& [name, then] : std::exchange(m_Waiting, {}))
            then(MakeWindow(name));
    }

private:
    Ref<SceneObject> MakeWindow(const std::string& name) {
        // A text in "templates" wins over the prefixes, so a test can replace the usual window. A
        // name that fits neither, such as "Missing", gives nothing.
        if (const Value own = FromValue<Ptr<ScriptTable>>(m_State.GetGlobal("templates"))->Get(name))
            return LoadTemplate(own.ToText())->Instantiate();
        if (name.starts_with("UI_")) return m_Window->Instantiate();
        if (name.starts_with("Child_")) return m_Child->Instantiate();
        return nullptr;
    }

    const Ptr<ObjectTemplate> m_Window = LoadTemplate(kWindow), m_Child = LoadTemplate(kChild);
    ScriptState& m_State;
    std::vector<std::pair<std::string, WhenLoaded>> m_Waiting;
};

// Windows that are closed but kept count as well, so tests can tell a cached window from a
// destroyed one.
int CountWindows(const std::string& name) {
    return int(std::ranges::count_if(World::FindAll<WindowBase>(true), [&](const Ref<WindowBase>& window) {
        return window->GetUiName() == name;
    }));
}

Ref<Component> MakeComponent(const Type* type, Ref<Component> parent) {
    const Ref<SceneObject> object = SceneObject::New(type->GetName(), RectTransform::StaticType());
    if (parent) object->GetTransform()->SetParent(parent->GetTransform(), false);
    return object->AddComponent(type);
}

// The order of the layers matters: Layer_Guide is the sixth, and the tests expect it from
// GetLayer(5).
constexpr const char* kRoot = R"({
    "name": "UIRoot", "rect": {"sizeDelta": [1920, 1080]},
    "components": [
        {"class": "Canvas", "camera": "UICamera"}, {"class": "EventSystem"},
        {"class": "XUIManager", "mCacheRootGO": "Root", "mOverlayCanvas": ".", "mUICamera": "UICamera"}
    ],
    "children": [{"name": "UICamera", "components": [{"class": "Camera", "orthographic": true}]}, {
        "name": "Root", "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
        "children": [
            {"name": "Layer_Bottom", "rect": {}}, {"name": "Layer_PopUp", "rect": {}},
            {"name": "Layer_Top", "rect": {}}, {"name": "Layer_Effect", "rect": {}},
            {"name": "Layer_Alert", "rect": {}}, {"name": "Layer_Guide", "rect": {}}
        ]
    }]
})";

}  // namespace

void WindowTest::SetUp() {
    ScriptTest::SetUp();
    // The fonts are made once and stay for later tests.
    if (!FontSet::GetDefault()) FontSet::SetDefault(UiStage::MakeFonts());
    Screen::SetSize(1920, 1080);
    LoadTemplate(kRoot)->Instantiate();
    XUIManager::Init();
    const auto resource = Make<TestResource>(*m_State);
    XUIResource::SetInstance(resource);
    // A click arrives like a hook: audio type 1 gives "Click1", with the button's name as the
    // parameter.
    XUIWindow::PlayClickSound = [](int audioType, const std::string& window, const std::string& button) {
        g_OnHook(XUIManager::FindWindow(window), "Click" + std::to_string(audioType), button);
    };

    m_State->SetGlobal("onHook",
                       Callback<void(decltype(g_OnHook))>([](decltype(g_OnHook) hook) { g_OnHook = hook; }));
    m_State->SetGlobal("arrive", Callback<void()>(resource.Get(), &TestResource::Arrive));
    m_State->SetGlobal("windows", Callback<int(const std::string&)>(&CountWindows));
    // Scripts give the place first and may leave out the finger, which is then 0; Input wants the
    // finger first.
    for (const auto& [name, act] :
         {std::pair{"press", &Input::Press}, {"move", &Input::Move}, {"release", &Input::Release}})
        m_State->SetGlobal(name, Callback<void(Vector2, std::optional<int>)>(
                                     [act = act](Vector2 place, std::optional<int> finger) {
                                         act(finger.value_or(0), place);
                                     }));
    m_State->SetGlobal("lose", Callback<void(std::optional<int>)>([](std::optional<int> finger) {
                           Input::Handle({.kind = WindowEventKind::FingerLost, .finger = finger.value_or(0)});
                       }));
    m_State->SetGlobal("screen", Callback<void(int, int)>(&Screen::SetSize));
    m_State->SetGlobal("key", Callback<void(const std::string&, bool)>(
                                  [](const std::string& name, bool isDown) { Input::Key(name, isDown); }));
    m_State->SetGlobal("goBack", Callback<Value()>(&XUIManager::AnswerBackKey));
    m_State->SetGlobal("wheel", Callback<void(Vector2, Vector2)>([](Vector2 place, Vector2 notches) {
                           // The pointer goes there first, so that the wheel turns over that
                           // place.
                           Input::Move(0, place);
                           Input::TurnWheel(notches);
                       }));
    m_State->SetGlobal("load", Callback<Ref<SceneObject>(const std::string&)>([](const std::string& text) {
                           return LoadTemplate(text)->Instantiate();
                       }));
    m_State->SetGlobal("make", Callback<Ref<Component>(const Type*, Ref<Component>)>(&MakeComponent));
    // Comes last, so that the script finds all the globals set above.
    RunLuaFile(*m_State, "ui/tests/WindowTest.lua");
}

void WindowTest::TearDown() {
    XUIResource::SetInstance(nullptr);
    XUIWindow::PlayClickSound = {};
    g_OnHook = {};
    Input::Clear();
    ScriptTest::TearDown();
    // The events belong to the manager's class and not to one test, so listeners left here would
    // hear the next test.
    XUIManager::Events().ClearEvent();
}

HALCYON_LUA_FIXTURE(WindowTest);

}  // namespace halcyon::test
