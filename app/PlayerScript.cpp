/*
 * Plays a Lua file against the running game, one step after each frame. Client calls AfterFrame;
 * until the game has a ScriptState, that agrees to a pending update, and afterwards it starts the
 * file as a routine and resumes it frame by frame. The file acts through the global table Harness,
 * whose functions feed input, take shots and report what is alive. Callbacks into Client save the
 * pictures and handle window events, and Allows lets it sort the logged errors at the end.
 */
#include "app/PlayerScript.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "assets/update/UI_UpdateTip.h"
#include "engine/app/Application.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/input/Input.h"
#include "engine/object/LiveObjects.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/GpuDevice.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "engine/tween/TweenRunner.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/play/world/GameInputManager.h"
#include "lua/ScriptState.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

// Needs a current ScriptState. That holds for its callers, which are reached through Harness and
// so from a running script.
Ptr<ScriptTable> ToTable(const std::map<std::string, int>& counts) {
    Ptr<ScriptTable> table = ScriptState::Current()->NewTable();
    for (const auto& [name, count] : counts)
        table->Set(name, count);
    return table;
}

Ptr<ScriptTable> CountWhatLives() {
    // Three kinds of waiting work in one number: 2 pending calls, 1 routine and 3 tweens give 6. A
    // story that leaves any of them behind shows up as a higher count.
    const int timers =
        World::TimedCalls().CountPending() + Routines::CountRunning() + TweenRunner::Get().CountRunning();
    return ToTable({{"objects", CountLiveObjects()},
                    {"textures", GpuDevice::Current()->CountTextures()},
                    {"timers", timers},
                    {"listeners", CountListeners()},
                    {"scriptBytes", int(ScriptState::Current()->GetMemory() * 1024)}});
}

/// What must be as before after a story, and what scripts cannot ask.
Ptr<ScriptTable> Inspect() {
    // The table takes whole numbers, so the time scale is given in hundredths: 0.5 becomes 50.
    return ToTable({{"timedCalls", World::TimedCalls().CountPending()},
                    {"timeScale", int(100 * Clock::TimeScale())},
                    {"tapListeners", GameInputManager::GetInstance()->CountSimpleTapListeners()},
                    {"windowHistory", XUIManager::GetHistoryDepth()},
                    {"detectsUi", int(Gestures::Get()->detectsUi)}});
}

/// One that runs, with what is seen and heard of it.
std::string DescribeRunning(const Component& component) {
    const Ref<Transform> parent = component.GetTransform()->GetParent();
    // The parent's name goes in front, so that objects of the same name under different parents
    // stay apart.
    std::string text = (parent ? parent->GetObject()->GetName() + "/" : "") + component.ToString();
    auto add = [&](const Value& value) { text += " " + value.ToString(); };
    if (const auto* transform = dynamic_cast<const RectTransform*>(&component)) {
        add(transform->GetLocalScale());
        const bool floatsInWorld = component.GetObject()->GetLayer() == Layer::WorldUI;
        // The position is left out on the WorldUI layer, where it would make descriptions differ
        // for no more than a move in the world.
        if (!floatsInWorld) add(transform->GetLocalPosition());
    }
    // These are separate tests, not a chain, because a component may match several of the types
    // and then gets a value for each.
    if (const auto* graphic = dynamic_cast<const Graphic*>(&component)) add(graphic->GetColor());
    if (const auto* label = dynamic_cast<const TextGraphic*>(&component)) add(label->GetText());
    if (const auto* group = dynamic_cast<const CanvasGroup*>(&component)) add(group->GetAlpha());
    if (const auto* source = dynamic_cast<const AudioSource*>(&component))
        add(source->IsPlaying() && source->clip ? source->clip->GetName() : "silent");
    return text;
}

Ptr<ScriptTable> DescribeAllRunning(Ref<SceneObject> root) {
    std::map<std::string, int> counts;
    // Without a root the whole world is searched.
    for (const Ref<Component>& component :
         root ? root->GetComponentsInChildren<Component>(false) : World::FindAll<Component>()) {
        const bool hasSize = component->GetTransform()->GetWorldScale() != Vector3();  // else idle in a pool
        // Equal descriptions are counted together: two alike under one parent give one entry with
        // the value 2.
        if (component->IsActiveAndEnabled() && hasSize) ++counts[DescribeRunning(*component)];
    }
    return ToTable(counts);
}

// Press and release fall in the same frame, both with finger 0.
void Tap(Vector2 point) {
    Input::Press(0, point);
    Input::Release(0, point);
}

}  // namespace

PlayerScript::PlayerScript(const std::string& file, std::function<void(const std::string&)> saveShot,
                           std::function<void(const WindowEvent&)> handle)
    : m_File(file), m_SaveShot(std::move(saveShot)), m_Handle(std::move(handle)) {}

// Functions in Harness hold `this`, so the global is removed before the object goes. There may be
// no ScriptState, if the scripts never started or have ended.
PlayerScript::~PlayerScript() {
    if (ScriptState* scripts = ScriptState::Current()) scripts->SetGlobal("Harness", nullptr);
}

void PlayerScript::AgreeToUpdate() {
    constexpr int kFramesToLook = 3;  // it is laid out and drawn first
    // Frames without the tip are not counted, as the test stops before the increment. Comparing
    // for equality lets the work be done in the frame that brings the count to 3, and not again in
    // the next ones.
    if (!UI_UpdateTip::IsShowing() || ++m_FramesOfQuestion != kFramesToLook) return;
    m_SaveShot(Folders::Get().persistentData + "/update.png");
    const Ref<SceneObject> button = SceneObject::Find("UI_UpdateTip/Panel/Buttons/Confirm");
    const RectTransform& rect = *button->GetTransform()->AsRect();
    // The middle of the button is taken from its own space to the world, and then through the
    // canvas camera to the screen, where taps are given. So it is hit at any size of the picture.
    const Vector3 middle = rect.TransformPoint(rect.GetRect().Center());
    Tap(button->GetComponentInParent<Canvas>()->GetCamera()->WorldToScreenPoint(middle).XY());
}

void PlayerScript::Begin() {
    m_HasBegun = true;
    // Harness must be there before the file runs, since its first lines may use it. The folder is
    // made absolute, so the script finds its neighbours from any working directory.
    AddHarness(std::filesystem::absolute(m_File).parent_path());
    m_Routine = ScriptState::Current()->StartRoutine(Files::Read(m_File), m_File);
}

void PlayerScript::AddHarness(const std::string& folder) {
    Ptr<ScriptTable> harness = ScriptState::Current()->NewTable();
    // Deduces the argument types from the Callback, and accepts none that returns a value; those
    // are set on the table directly.
    auto add = [&]<class... A>(const char* name, Callback<void(A...)> action) { harness->Set(name, action); };
    harness->Set("folder", folder);
    add("Tap", Callback<void(float, float)>([](float x, float y) { Tap({x, y}); }));
    add("Press", Callback<void(int, float, float)>([](int finger, float x, float y) {
            Input::Press(finger, {x, y});
        }));
    add("Move", Callback<void(int, float, float)>([](int finger, float x, float y) {
            Input::Move(finger, {x, y});
        }));
    add("Release", Callback<void(int, float, float)>([](int finger, float x, float y) {
            Input::Release(finger, {x, y});
        }));
    add("Key", Callback<void(std::string, bool)>(
                   [](const std::string& name, bool down) { Input::Key(name, down); }));
    // The pointer is moved first, so that the wheel turns over what lies at that point.
    add("TurnWheel", Callback<void(float, float, float)>([](float x, float y, float notches) {
            Input::Move(0, {x, y});
            Input::TurnWheel({0, notches});
        }));
    add("Type", Callback<void(std::string)>([](const std::string& text) { Input::Type(text); }));
    // These two go through Client and not straight to Input, so that Application and the drawing
    // of frames learn of them as well.
    for (auto [name, kind] : {std::pair("Focus", WindowEventKind::Focus), {"Pause", WindowEventKind::Pause}})
        add(name, Callback<void(bool)>([this, kind](bool isOn) { m_Handle({.kind = kind, .isOn = isOn}); }));
    add("Shot", Callback<void(std::string)>([this](const std::string& file) { m_SaveShot(file); }));
    harness->Set("Listen", Callback<float()>(&Mixer::Listen));
    harness->Set("GetHandledMessages", Callback<std::vector<int>()>([] {
                     // The set is sorted and free of duplicates, so the list comes out in rising
                     // order and can be compared between runs.
                     const std::set<int> ids = FacadeNet::GetManager()->GetHandledIds();
                     return std::vector<int>(ids.begin(), ids.end());
                 }));
    add("SetTimeScale", Callback(&Clock::SetTimeScale));
    harness->Set("Count", Callback(&CountWhatLives));
    harness->Set("Inspect", Callback(&Inspect));
    harness->Set("Describe", Callback(&DescribeAllRunning));
    harness->Set("CountByClass", Callback([] { return ToTable(CountLiveObjectsByClass()); }));
    add("AllowErrors",
        Callback<void(std::vector<std::string>)>([this](const std::vector<std::string>& texts) {
            // Allowances add up and stay for the whole run. They are looked at when it ends, so
            // one may also be given after its error was logged.
            m_AllowedErrors.insert(m_AllowedErrors.end(), texts.begin(), texts.end());
        }));
    // Client looks for the exit code right after this script's turn, so the current frame becomes
    // the last.
    add("Quit", Callback<void(int)>([](int code) { Application::Quit(code); }));
    ScriptState::Current()->SetGlobal("Harness", harness);
}

// A part of the message is enough: "no clip" allows "There is no clip Rain". Upper and lower case
// must agree.
bool PlayerScript::Allows(const std::string& error) const {
    return std::ranges::any_of(
        m_AllowedErrors, [&](const std::string& text) { return error.find(text) != std::string::npos; });
}

void PlayerScript::AfterFrame() {
    // After Begin the method goes on, so the file's first part runs in the same frame. While there
    // is no ScriptState, there is no routine either, and it returns below.
    if (!m_HasBegun) ScriptState::Current() ? Begin() : AgreeToUpdate();
    if (!m_Routine) return;
    try {
        // One resume per frame: each time the script yields, it waits for the next picture. Once
        // it has finished the routine is dropped, but the game runs on until someone quits or the
        // frame limit is reached.
        if (!m_Routine->Resume()) m_Routine = nullptr;
    } catch (const Error& error) {
        // A script that fails ends the run with exit code 1. The routine is dropped, so that it is
        // not resumed after its Error.
        std::fprintf(stderr, "%s\n", error.what());
        m_Routine = nullptr;
        Application::Quit(1);
    }
}

}  // namespace halcyon
