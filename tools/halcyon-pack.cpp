/*
 * Turns the command line into the fields of a Packer, checks that they fit together and runs it.
 * Options and source folders may come in any order; sources add up, while a repeated option keeps
 * its last value. Every failure is thrown and ends in one of the handlers in main, which print it
 * to the error stream and return 1.
 */
#include <cstdio>

#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/platform/Files.h"
#include "tools/pack/Packer.h"

namespace {

constexpr const char* kHelp =
    "halcyon-pack --output DIR --builtin FILE [--settings FILE] [--sign KEY --version TEXT] [--strict]\n"
    "             SOURCE...\n"
    "\n"
    "Packs the content of the source folders for the client: bundles and their list into DIR, and the\n"
    "built-in file. The settings hold the key of the bundles. What the client could not read is told, and\n"
    "nothing is written. Names in tables that nothing has yet are told too, and fail only with --strict.\n"
    "\n"
    "For clients with a BundleListKey, the list has to be signed with the private half of that key (openssl\n"
    "genpkey -algorithm ed25519), for the ResVersion that the account service will announce.\n";

}  // namespace

int main(int count, char** arguments) {
    using namespace halcyon;
    try {
        Packer packer;
        for (int i = 1; i < count; ++i) {
            const std::string argument = arguments[i];
            // Ends at once, whatever else was given: the comparison yields 0 when the help was
            // written and 1 when writing failed.
            if (argument == "--help") return std::fputs(kHelp, stdout) < 0;
            if (argument == "--strict") {
                packer.isStrict = true;
                continue;
            }
            // Anything without the two dashes counts as a source folder, even when it starts with
            // a single dash.
            if (!argument.starts_with("--")) {
                packer.sources.push_back(argument);
                continue;
            }
            if (i + 1 == count) throw Error(argument + " needs a value. Try --help.");
            // Moves past the value, so it is never read as an option or source, whatever it looks
            // like.
            const std::string value = arguments[++i];
            // The settings and the signing key are files read right here, before packing starts.
            // Only the BundleEncryptKey is taken from the settings, and signKey holds the content
            // of its file, not the path.
            if (argument == "--output")
                packer.output = value;
            else if (argument == "--builtin")
                packer.builtInFile = value;
            else if (argument == "--settings")
                packer.key = Json::Parse(Files::Read(value), value)["BundleEncryptKey"].Text();
            else if (argument == "--sign")
                packer.signKey = Files::Read(value);
            else if (argument == "--version")
                packer.resVersion = value;
            else
                throw Error("Unknown option " + argument + ". Try --help.");
        }
        if (packer.output.empty() || packer.builtInFile.empty() || packer.sources.empty())
            throw Error("Output, built-in file and a source are needed. Try --help.");
        // True when just one of the two is missing; having neither is fine and packs without a
        // signature. As signKey is the content, an empty key file counts as no key.
        if (packer.signKey.empty() != packer.resVersion.empty())
            throw Error("A signature needs both a key and a version. Try --help.");
        const std::string done = packer.Run();
        // An empty result prints nothing.
        if (!done.empty()) std::puts(done.c_str());
        return 0;
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.Message().c_str());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyon-pack: %s\n", error.what());
    }
    return 1;
}
