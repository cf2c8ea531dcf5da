/*
 * Turns the command line into options and runs the client with them; an exception that gets this
 * far is told on stderr and makes the exit code 1.
 */
#include <cstdio>
#include <unistd.h>

#include "app/Client.h"
#include "engine/core/Error.h"
#include "engine/window/Window.h"

int main(int count, char** arguments) {
    using namespace halcyon;
    bool hasWindow = false;
    const auto tell = [&](const char* failure) {
        std::fprintf(stderr, "halcyon: %s\n", failure);
        // Who starts the game from a menu would only see it vanish.
        if (hasWindow && !isatty(STDERR_FILENO)) Window::ShowFailure("Halcyon", failure);
    };
    try {
        Options options = Options::Parse({arguments + 1, arguments + count});
        // The comparison is the exit code: 0 once the text is written, 1 if writing failed.
        if (options.help) return std::fputs(Options::Help().c_str(), stdout) < 0;
        if (options.version) return std::puts("Halcyon " HALCYON_VERSION) < 0;
        // Set only after parsing, so that bad options are told on stderr alone and open no window.
        hasWindow = !options.offscreen;
        return Client(options).Run();
    } catch (const Error& error) {
        tell(error.Message().c_str());
    } catch (const std::exception& error) {
        tell(error.what());
    }
    return 1;
}
