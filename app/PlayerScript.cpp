#include "app/PlayerScript.h"

#include <cstdio>
#include <filesystem>

#include "engine/app/Application.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Error.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "script/ScriptState.h"

namespace halcyon {

PlayerScript::PlayerScript(const std::string& file, std::function<void(const std::string&)> saveShot)
    : m_SaveShot(std::move(saveShot)) {
    AddHarness(std::filesystem::absolute(file).parent_path());
    m_Routine = ScriptState::Current()->StartRoutine(Files::Read(file), file);
}

PlayerScript::~PlayerScript() {
    if (ScriptState* scripts = ScriptState::Current()) scripts->SetGlobal("Harness", nullptr);
}

void PlayerScript::AddHarness(const std::string& folder) {
    Ptr<ScriptTable> harness = ScriptState::Current()->NewTable();
    auto add = [&]<class... A>(const char* name, Callback<void(A...)> action) { harness->Set(name, action); };
    harness->Set("folder", folder);
    add("Tap", Callback<void(float, float)>([](float x, float y) {
            Input::Press(0, {x, y});
            Input::Release(0, {x, y});
        }));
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
    add("Type", Callback<void(std::string)>([](const std::string& text) { Input::Type(text); }));
    add("Shot", Callback<void(std::string)>([this](const std::string& file) { m_SaveShot(file); }));
    harness->Set("Listen", Callback<float()>(&Mixer::Listen));
    add("Quit", Callback<void(int)>([](int code) { Application::Quit(code); }));
    ScriptState::Current()->SetGlobal("Harness", harness);
}

void PlayerScript::AfterFrame() {
    if (!m_Routine) return;
    try {
        if (!m_Routine->Resume()) m_Routine = nullptr;
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
        m_Routine = nullptr;
        Application::Quit(1);
    }
}

}  // namespace halcyon
