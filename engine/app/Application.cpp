/*
 * Holds the program's identity, target frame rate and exit state as process-wide values, passes
 * window notices on to the World and asks the registered handlers before quitting. Quit and Fail
 * end nothing themselves: they set the exit code that GetExitCode reports.
 */
#include "engine/app/Application.h"

#include <vector>

#include "engine/core/Log.h"
#include "engine/platform/System.h"
#include "engine/scene/World.h"

namespace halcyon::Application {
namespace {

Info g_Info;
int g_TargetFrameRate = 60;
std::optional<int> g_ExitCode;
std::string g_Failure;

std::vector<Callback<bool()>>& QuitRequestHandlers() {
    // Allocated and never freed, so it exists from the first use on and no static destructor takes
    // it away at exit.
    static auto& handlers = *new std::vector<Callback<bool()>>;
    return handlers;
}

bool DoAllAgreeToQuit() {
    bool agreed = true;
    // Walks a copy, as a handler may add or remove handlers. All are asked even after a refusal,
    // and one that is empty or throws counts as agreeing.
    for (const Callback<bool()>& handler : std::vector(QuitRequestHandlers())) {
        try {
            if (handler && !handler()) agreed = false;
        } catch (...) {
            Log::CurrentException("quit request");
        }
    }
    return agreed;
}

}  // namespace

const Info& GetInfo() {
    return g_Info;
}
void SetInfo(Info info) {
    g_Info = std::move(info);
}

SystemLanguage GetSystemLanguage() {
    // The first that fits: Chinese is simplified unless the country says otherwise.
    static constexpr std::pair<const char*, SystemLanguage> kLanguages[] = {
        {"en", SystemLanguage::English},
        {"zh_TW", SystemLanguage::ChineseTraditional},
        {"zh_HK", SystemLanguage::ChineseTraditional},
        {"zh", SystemLanguage::ChineseSimplified},
        {"ko", SystemLanguage::Korean},
        {"th", SystemLanguage::Thai},
        {"id", SystemLanguage::Indonesian},
        {"vi", SystemLanguage::Vietnamese},
        {"es", SystemLanguage::Spanish},
        {"pt", SystemLanguage::Portuguese},
    };
    const std::string locale = System::GetLocale();
    for (auto [prefix, language] : kLanguages)
        if (locale.starts_with(prefix)) return language;
    return SystemLanguage::Unknown;
}

int GetTargetFrameRate() {
    return g_TargetFrameRate;
}
void SetTargetFrameRate(int framesPerSecond) {
    g_TargetFrameRate = framesPerSecond;
}

void NotePaused(bool isPaused) {
    World::Notify(ComponentHooks::Paused, isPaused);
}
void NoteFocused(bool isFocused) {
    World::Notify(ComponentHooks::Focused, isFocused);
}

void AddQuitRequestHandler(Callback<bool()> handler) {
    QuitRequestHandlers().push_back(std::move(handler));
}
void RemoveQuitRequestHandler(const Callback<bool()>& handler) {
    // Takes out every equal entry, so one call undoes repeated adds.
    std::erase(QuitRequestHandlers(), handler);
}

void Quit(int exitCode) {
    // Once an exit code is set, the handlers are not asked again and the code stays, unless Fail
    // replaces it.
    if (!g_ExitCode && DoAllAgreeToQuit()) g_ExitCode = exitCode;
}
std::optional<int> GetExitCode() {
    return g_ExitCode;
}

void Fail(std::string reason) {
    // Keeps the first reason that is not empty; the code becomes 1 even if Quit has set another.
    if (g_Failure.empty()) g_Failure = std::move(reason);
    g_ExitCode = 1;
}
const std::string& GetFailure() {
    return g_Failure;
}

}  // namespace halcyon::Application
