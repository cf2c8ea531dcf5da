/*
 * Gives a benchmark a fresh process by running this same program again, filtered down to that one
 * name. The environment variable tells the two sides apart: without it the registered function
 * starts the child and relays its JSON report, with it the function measures directly.
 */
#include "app/bench/OwnProcess.h"

#include <cstdlib>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"

namespace halcyon {
namespace {

constexpr const char* kAlone = "HALCYON_BENCH_ALONE";

/// Answers what the library has reported of it.
Json RunAlone(const std::string& name) {
    const TemporaryFolder folder;
    const std::string report = folder.path + "/report.json";
    // The library appends "/iterations:1" and more to the name, so the closing slash keeps
    // CrowdOf100 from also running CrowdOf1000.
    std::string words[] = {"/proc/self/exe", "--benchmark_filter=^" + name + "/",
                           "--benchmark_out=" + report};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), nullptr};

    posix_spawn_file_actions_t quiet;  // of its own table; its errors are in the report
    posix_spawn_file_actions_init(&quiet);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&quiet, stream, "/dev/null", O_WRONLY, 0);
    // Set just for the spawn, which passes on this environment. Left in place, it would make the
    // benchmarks that follow run in this process.
    setenv(kAlone, "1", true);
    pid_t child = 0;
    int status = posix_spawn(&child, arguments[0], &quiet, nullptr, arguments, environ);
    unsetenv(kAlone);
    posix_spawn_file_actions_destroy(&quiet);
    // If the spawn fails there is no child to wait for. After the wait, 0 means that the child
    // ended by itself with exit code 0.
    if (status != 0 || waitpid(child, &status, 0) < 0 || status != 0)
        throw Error(std::string("Its process has failed. To see why, set ") + kAlone);
    return Json::Parse(Files::Read(report), report)["benchmarks"][std::size_t(0)];
}

void Relay(const Json& run, benchmark::State& state) {
    // A skipped benchmark still ends its process with 0, so its error has to be fetched from the
    // report.
    if (run["error_message"]) throw Error(run["error_message"].Text());
    bool isCounter = false;  // they follow the unit
    for (const JsonMember& member : run.Members()) {
        if (isCounter) state.counters[member.name] = member.value.Number();
        isCounter |= member.name == "time_unit";
    }
    // The report is in milliseconds, as registered below, and the library takes seconds: 16.5
    // becomes 0.0165.
    for (auto _ : state)
        state.SetIterationTime(run["real_time"].Number() / 1000);
}

}  // namespace

void RegisterInOwnProcess(const std::string& name, std::function<void(benchmark::State&)> measure) {
    const auto run = [name, measure](benchmark::State& state) {
        try {
            std::getenv(kAlone) ? measure(state) : Relay(RunAlone(name), state);
        } catch (const Error& error) {
            state.SkipWithError(error.Message().c_str());
        }
    };
    // One iteration, or the library would repeat the pass, and with it the process, to fill its
    // minimum time.
    benchmark::RegisterBenchmark(name.c_str(), run)
        ->Iterations(1)
        ->UseManualTime()
        ->Unit(benchmark::kMillisecond);
}

}  // namespace halcyon
