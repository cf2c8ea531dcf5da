// halcyon-server [--release CONTENT] -- CLIENT ARGUMENTS: runs the client beside a practice server of its
// own, and ends as it does. The server offers the packed content of a later release as an update.
#include <algorithm>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "framework/constants/VersionConfig.h"
#include "sample/server/PracticeServer.h"
#include "sample/server/PrivateFile.h"

namespace halcyon::practice {
namespace {

using Command = std::vector<std::string>;

constexpr int kCannotRun = 127, kEndedBySignal = 128;  // as the shells do

std::atomic<pid_t> g_Client;

/// The client's own choice, else what lies beside it.
std::string FileOf(const Command& command, const char* option, const char* name) {
    const auto chosen = std::find(command.rbegin() + 1, command.rend(), option);
    if (chosen != command.rend()) return *chosen.base();
    return std::filesystem::path(command.front()).replace_filename(name);
}

/// Answers its exit code.
int Run(Command command) {
    std::vector<char*> words;
    for (std::string& word : command)
        words.push_back(word.data());
    words.push_back(nullptr);

    const pid_t server = getpid(), client = fork();
    if (client < 0) throw Error("No process can be started");
    if (client == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        if (getppid() == server) execvp(words[0], words.data());
        std::perror(words[0]);
        _exit(kCannotRun);
    }
    g_Client = client;
    for (const int request : {SIGINT, SIGTERM})  // the client gets its chance to end in order
        std::signal(request, [](int number) { kill(g_Client, number); });
    int status = 0;
    if (waitpid(client, &status, 0) < 0) throw Error("The client is lost");
    return WIFEXITED(status) ? WEXITSTATUS(status) : kEndedBySignal + WTERMSIG(status);
}

int RunBesideServer(Command command, const std::string& release) {
    const std::string source = FileOf(command, "--settings", "settings.json");
    // What is wrong is told here, while the file still has its name; of unknown settings the client tells.
    Log::SetShown(LogKind::Error, false);
    VersionConfig::Load(source);
    Log::SetShown(LogKind::Error, true);
    Json settings = Json::Parse(Files::Read(source), source);
    if (std::as_const(settings)["EntryURL"]) return Run(command);  // it plays somewhere else

    PracticeServer server;
    if (release.empty())
        server.PublishShipped(FileOf(command, "--content", "content") + "/..");
    else
        server.PublishRelease(release);
    server.AddSettings(settings);
    const PrivateFile file(settings.Write());
    command.insert(command.end(), {"--settings", file.Path()});
    return Run(command);
}

}  // namespace
}  // namespace halcyon::practice

int main(int count, char** arguments) {
    try {
        const bool hasRelease = count > 2 && arguments[1] == std::string_view("--release");
        const int dashes = hasRelease ? 3 : 1;
        if (count < dashes + 2 || arguments[dashes] != std::string_view("--"))
            throw halcyon::Error("Usage: halcyon-server [--release CONTENT] -- CLIENT [ARGUMENTS]");
        return halcyon::practice::RunBesideServer({arguments + dashes + 1, arguments + count},
                                                  hasRelease ? arguments[2] : "");
    } catch (const halcyon::Error& error) {
        std::fprintf(stderr, "halcyon-server: %s\n", error.Message().c_str());
        return 1;
    }
}
