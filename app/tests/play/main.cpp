// halcyon_play [the client's options]: the client and a practice server in one process and in step, so that a
// script meets the same game on every machine, as fast as that can play it.
#include <cstdio>
#include <filesystem>

#include "app/Client.h"
#include "engine/core/Error.h"
#include "engine/core/Random.h"
#include "engine/platform/Files.h"
#include "sample/server/PracticeServer.h"
#include "sample/server/ThisProcess.h"

int main(int count, char** arguments) {
    using namespace halcyon;
    using namespace practice;
    try {
        Options options = Options::Parse({arguments + 1, arguments + count});
        if (options.step == 0) throw Error("It needs a --step");
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        if (options.settings.empty()) options.settings = folder / "settings.json";
        Json settings = Json::Parse(Files::Read(options.settings), options.settings);

        PracticeServer server(PracticeServer::Ticks::ByOwner);
        server.PublishShipped(folder);
        server.AddSettings(settings);
        const PrivateFile file(settings.Write());
        options.settings = file.Path();
        LengthenWebTimeOut();
        Random::Shared() = Random(1);
        return Client(options).Run([&] { server.KeepInStep(); });
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "halcyon_play: %s\n", error.what()), 1;
    }
}
