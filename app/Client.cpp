#include "app/Client.h"

#include <cstdlib>
#include <filesystem>
#include <thread>
#include <unistd.h>

#include "app/PlayerScript.h"
#include "engine/app/Application.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/Assets.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"
#include "engine/platform/Files.h"
#include "engine/render/GpuDevice.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"
#include "engine/window/Window.h"
#include "framework/constants/VersionConfig.h"
#include "script/ScriptState.h"

namespace halcyon {
namespace {

std::string ProgramFolder() {
    char path[4096];
    ssize_t length = readlink("/proc/self/exe", path, sizeof path);
    if (length <= 0) throw Error("The folder of the program cannot be found");
    std::string file(path, std::size_t(length));
    return file.substr(0, file.find_last_of('/'));
}

std::string DefaultDataFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return folder + std::string("/halcyon");
    if (const char* home = std::getenv("HOME"); home && *home)
        return home + std::string("/.local/share/halcyon");
    return "halcyon-data";
}

}  // namespace

Client::Client(const Options& options) : m_Options(options) {
    Folders folders = Folders::Get();
    folders.applicationData = ProgramFolder();
    folders.streamingAssets =
        options.content.empty() ? folders.applicationData + "/content" : options.content;
    folders.persistentData = options.data.empty() ? DefaultDataFolder() : options.data;
    Folders::Set(folders);
    Files::MakeFolder(folders.persistentData);
    if (!options.script.empty() && !Files::Exists(options.script))
        throw Error("There is no script " + options.script);

    m_Window = Window::Open({"Halcyon", options.width, options.height, options.offscreen});
    Screen::SetSize(m_Window->GetWidth(), m_Window->GetHeight());
    TextInput::SetWindow(m_Window.get());
    m_Device = MakeGlDevice();
    m_Renderer = std::make_unique<Renderer>(*m_Device);
    m_Draw = [this] { m_Renderer->DrawFrame(); };
    FrameLoop::Add(FramePhase::Rendering, m_Draw);
    OpenContent();
}

Client::~Client() {
    FrameLoop::Remove(FramePhase::Rendering, m_Draw);
    World::Clear();
    TextInput::SetWindow(nullptr);
}

void Client::OpenContent() {
    const std::string& programFolder = Folders::Get().applicationData;
    const std::string& content = Folders::Get().streamingAssets;
    if (!std::filesystem::is_directory(content))
        throw Error("There is no content in " + content + ". Pack it, or try --content.");
    VersionConfig::Load(m_Options.settings.empty() ? programFolder + "/settings.json" : m_Options.settings);
    Assets::OpenBuiltIn(programFolder + "/halcyon.builtin");
    if (!Scene::Load("Splash")) throw Error("The program is incomplete: halcyon.builtin has no first scene.");
}

void Client::HandleEvents() {
    for (const WindowEvent& event : m_Window->TakeEvents()) {
        switch (event.kind) {
            case WindowEventKind::Resized:
                Screen::SetSize(m_Window->GetWidth(), m_Window->GetHeight());
                break;
            case WindowEventKind::Focus:
                Application::NoteFocused(event.isOn);
                break;
            case WindowEventKind::Pause:
                Application::NotePaused(event.isOn);
                break;
            case WindowEventKind::Quit:
                Application::Quit();
                break;
            default:
                Input::Handle(event);
        }
    }
}

/// Sleeps until the next frame is due and answers how long the last one took.
double Client::TakeStep() {
    if (m_Options.step > 0) return m_Options.step;
    int rate = Application::GetTargetFrameRate();
    double due = m_LastFrame + (rate > 0 ? 1.0 / rate : 0);
    if (double rest = due - Clock::RealTime(); rest > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(rest));
    double now = Clock::RealTime();
    return now - std::exchange(m_LastFrame, now);
}

void Client::SaveShot(const std::string& file) {
    Files::Write(
        file, EncodePng(m_Device->Read(GpuTarget::Screen, {0, 0, Screen::Width(), Screen::Height()}), false));
}

int Client::Run() {
    std::unique_ptr<PlayerScript> script;

    m_LastFrame = Clock::RealTime();
    for (int frame = 1;; ++frame) {
        HandleEvents();
        FrameLoop::RunFrame(TakeStep());
        if (!script && !m_Options.script.empty() && ScriptState::Current())  // start-up is done
            script = std::make_unique<PlayerScript>(m_Options.script,
                                                    [this](const std::string& file) { SaveShot(file); });
        if (script) script->AfterFrame();
        bool isLast = Application::GetExitCode() || frame == m_Options.frames;
        if (isLast && !m_Options.shot.empty()) SaveShot(m_Options.shot);
        m_Window->Present();
        if (isLast) break;
    }
    World::Notify(ComponentHooks::Quit);
    if (!Application::GetFailure().empty()) throw Error(Application::GetFailure());
    return Application::GetExitCode().value_or(0);
}

}  // namespace halcyon
