#include <cstdio>

#include "app/Client.h"
#include "engine/core/Error.h"

int main(int count, char** arguments) {
    using namespace halcyon;
    try {
        Options options = Options::Parse({arguments + 1, arguments + count});
        if (options.help) return std::fputs(Options::Help().c_str(), stdout) < 0;
        if (options.version) return std::puts("Halcyon " HALCYON_VERSION) < 0;
        return Client(options).Run();
    } catch (const Error& error) {
        std::fprintf(stderr, "halcyon: %s\n", error.Message().c_str());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyon: %s\n", error.what());
    }
    return 1;
}
