/*
 * Runs the game from its options to an exit code. The constructor prepares clock, folders, window
 * and GPU device, where later steps rely on earlier ones, and OpenContent ends it by loading the
 * first scene. Run then repeats one cycle: window events pass through Handle, TakeStep waits and
 * gives the frame's length, FrameLoop runs the frame, and a script may look at the picture before
 * it is presented. Much of the state is global (Clock, Folders, Screen, World), so the destructor
 * detaches what points into this object.
 */
#include "app/Client.h"

#include <filesystem>
#include <optional>
#include <thread>

#include "app/PlayerScript.h"
#include "engine/app/Application.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Background.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/ErrorWatch.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/SteppedClock.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"
#include "engine/platform/Device.h"
#include "engine/platform/FileWorker.h"
#include "engine/platform/Files.h"
#include "engine/platform/MemoryUse.h"
#include "engine/platform/WebClient.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Screen.h"
#include "engine/render/UnwatchedDevice.h"
#include "engine/scene/World.h"
#include "engine/ui/FontSet.h"
#include "engine/window/Window.h"
#include "framework/constants/VersionConfig.h"
#include "lua/ScriptState.h"

namespace halcyon {
namespace {

/// When many come into view at once, fresh pages cost more than all else that is made for them. So the heap
/// gets some before the game begins.
void WarmHeap() {
    // 10 MiB in blocks of 64 KiB makes 160 strings. Each is filled, not just reserved, because a
    // page counts as used once it has been written to. All are freed again on return.
    constexpr std::size_t kSize = 10 << 20, kBlock = 64 << 10;
    std::vector<std::string> blocks(kSize / kBlock);
    for (std::string& block : blocks)
        block.assign(kBlock, 1);
}

// Without a script there is nobody to allow an error, so each one counts. The refused ones are
// joined into a single Error, one to a line.
void RefuseErrors(const ErrorWatch& watch, const PlayerScript* script) {
    std::string errors;
    for (const std::string& error : watch.GetErrors())
        if (!script || !script->Allows(error)) errors += "\n" + error;
    if (!errors.empty()) throw Error("Errors were logged:" + errors);
}

}  // namespace

// The lambda holds `options` by reference. That is sound because the other constructor calls it
// before it returns and does not keep it.
Client::Client(const Options& options)
    : Client(options, [&] { return options.offscreen ? MakeUnwatched(MakeGlDevice()) : MakeGlDevice(); }) {}

Client::Client(const Options& options, const std::function<std::unique_ptr<GpuDevice>()>& makeDevice)
    : m_Options(options) {
    GiveLargeBlocksBack();
    // Both are set before anything else can read the time or draw a random number; a later switch
    // would let two runs differ from the start.
    if (options.step > 0) {  // such a run repeats exactly
        Clock::FollowFrames();
        Random::Shared() = Random(1);
    }
    Folders folders = Folders::Get();
    if (!options.content.empty()) folders.streamingAssets = options.content;
    // The path is made absolute, so a later change of the working directory does not move the
    // data. Pictures go below it too, which keeps such a run out of the player's own folders.
    if (!options.data.empty()) {
        folders.persistentData = std::filesystem::absolute(options.data);
        folders.pictures = folders.persistentData + "/Pictures";
    }
    Folders::Set(folders);
    Files::MakeFolder(folders.persistentData);
    // The lock must be held before DeleteUnfinished: without it, a second client could delete
    // files which the first is still writing.
    if (!m_DataLock.Take(folders.persistentData))
        throw Error("Halcyon is running already. A second one needs a folder of its own: --data DIR.");
    Files::DeleteUnfinished(folders.persistentData);
    if (!options.script.empty() && !Files::Exists(options.script))
        throw Error("There is no script " + options.script);

    Mixer::PreferDevice(!options.offscreen);
    m_Window = Window::Open({"Halcyon", options.width, options.height, options.offscreen});
    Screen::SetSize(m_Window->GetWidth(), m_Window->GetHeight());
    // TextInput gets a bare pointer while m_Window keeps the ownership, hence the reset to null in
    // the destructor.
    TextInput::SetWindow(m_Window.get());
    if (options.offscreen)
        Device::SetAddressOpener(
            [](const std::string& address) { Log::Line("Not opened off screen: " + address); });
    // The device is made after the window, as the header promises to those who pass `makeDevice`.
    // The renderer refers to the device, and members are destroyed in reverse order of
    // declaration: renderer, device, window, and the data lock after them.
    m_Device = makeDevice();
    m_Renderer = std::make_unique<FrameRenderer>(*m_Device);
    OpenContent();
    WarmHeap();
}

// This body runs before any member is destroyed, so the objects of the world go while device and
// window still exist.
Client::~Client() {
    World::Clear();
    Mixer::PreferDevice(false);
    FontSet::SetDefault(nullptr);
    TextInput::SetWindow(nullptr);
}

// The order matters: the settings name the certificate file and the version used next, and font,
// pipeline and scene are loaded once the built-in bundle is open.
void Client::OpenContent() {
    const std::string& programFolder = Folders::Get().applicationData;
    const std::string& content = Folders::Get().streamingAssets;
    if (!std::filesystem::is_directory(content))
        throw Error("There is no content in " + content + ". Pack it, or try --content.");
    VersionConfig::Load(m_Options.settings.empty() ? programFolder + "/settings.json" : m_Options.settings);
    WebClient::Trust(VersionConfig::CertificateFile);
    Application::SetInfo({.version = VersionConfig::clientVersion,
                          .identifier = "org.halcyon.client",
                          .productName = "Halcyon"});
    // The two are packed together: this one lists the bundles.
    Assets::OpenBuiltIn(content + "/../halcyon.builtin");
    FontSet::SetDefault(Assets::LoadBuiltIn<FontSet>("Font/Default"));
    RenderPipeline::Use(Assets::LoadBuiltIn<RenderPipeline>("RenderPipeline"));
    if (!Scene::Load("Splash")) throw Error("The program is incomplete: halcyon.builtin has no first scene.");
}

// Events come from the window and also from a script's Harness, through the callback given in Run.
// Both take this path, so a scripted pause hides the picture just as a real one does.
void Client::Handle(const WindowEvent& event) {
    switch (event.kind) {
        case WindowEventKind::Resized:
            // The size is read from the window, not from the event, so after several resizes in
            // one batch the last size holds.
            Screen::SetSize(m_Window->GetWidth(), m_Window->GetHeight());
            break;
        case WindowEventKind::Focus:
            Application::NoteFocused(event.isOn);
            break;
        case WindowEventKind::Pause:
            m_IsHidden = event.isOn;
            Application::NotePaused(event.isOn);
            break;
        case WindowEventKind::Quit:
            Application::Quit();
            break;
        default:
            break;
    }
    Input::Handle(event);  // focus and pause too: they let go of keys and fingers
}

/// Sleeps until the next frame is due and answers how long the last one took.
double Client::TakeStep() {
    // A fixed step neither sleeps nor reads the clock. All loading is waited for first, so that
    // its results arrive in the same frame in every run.
    if (m_Options.step > 0) {
        // Such frames would outrun the loading, and by another number in every run.
        WaitForWorkers();
        FileWorker::WaitForAll();
        return m_Options.step;
    }
    int rate = Application::GetTargetFrameRate();
    // At a rate of 60, a frame begun at 10.000 s makes the next due at about 10.017 s; if 10 ms
    // are used up, the rest of about 7 ms is slept. A rate of 0 or less makes it due at once.
    double due = m_LastFrame + (rate > 0 ? 1.0 / rate : 0);
    if (double rest = due - Clock::RealTime(); rest > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(rest));
    double now = Clock::RealTime();
    // `exchange` stores the new time and hands back the old one, so the time slept is part of the
    // step and no time is lost between frames.
    return now - std::exchange(m_LastFrame, now);
}

void Client::SaveShot(const std::string& file) {
    Files::Write(file, EncodePng(Screen::Capture(), false));
}

int Client::Run(const std::function<void()>& afterFrame) {
    std::unique_ptr<PlayerScript> script;
    std::optional<ErrorWatch> watch;
    // The watch starts before the script and the first frame, so errors from either are counted.
    // Errors logged in the constructor came before it.
    if (m_Options.strict) watch.emplace();
    if (!m_Options.script.empty())
        script = std::make_unique<PlayerScript>(
            m_Options.script, [this](const std::string& file) { SaveShot(file); },
            [this](const WindowEvent& event) { Handle(event); });

    // Set anew here, or the first step would reach back to zero on the clock.
    m_LastFrame = Clock::RealTime();
    for (int frame = 1;; ++frame) {
        for (const WindowEvent& event : m_Window->TakeEvents())
            Handle(event);
        // A hidden window gets no renderer, yet the frame still runs: timers, scripts and loading
        // go on.
        FrameLoop::RunFrame(TakeStep(), m_IsHidden ? nullptr : m_Renderer.get());
        if (script) script->AfterFrame();
        if (afterFrame) afterFrame();
        // Frames count from 1, so with `frames` at 3 the third is the last, and 0 is never
        // reached. An exit code of 0 ends the loop too, since what is tested is whether there is
        // one.
        bool isLast = Application::GetExitCode() || frame == m_Options.frames;
        if (isLast && !m_Options.shot.empty()) SaveShot(m_Options.shot);
        if (!m_IsHidden) m_Window->Present();
        if (isLast) break;
    }
    // The Quit hooks run while all objects are still there; clearing first would leave nobody to
    // notify.
    World::Notify(ComponentHooks::Quit);
    World::Clear();  // whose errors count as well
    // A failure comes before logged errors, as it is the more exact reason. When the frame limit
    // ended the run there is no exit code, and the answer is 0.
    if (!Application::GetFailure().empty()) throw Error(Application::GetFailure());
    if (watch) RefuseErrors(*watch, script.get());
    return Application::GetExitCode().value_or(0);
}

}  // namespace halcyon
